#include "factions/MissionToDo.h"

#include <algorithm>
#include <utility>

#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "factions/FactionSystem.h"
#include "gamedata/Factions.h"
#include "progression/ToDoListSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "world/Regions.h"

using L10N::T;
using L10N::TimedeltaFormatter;

namespace Logic::Faction {

void MissionToDo::Process() {
    constexpr float UpdatePeriod = 1;  // seconds
    // Without a deadline the text is just the label. A step whose time has run out also ends up
    // here, since ShowTimeLeft drops its deadline.
    if (!ExpiresAt) {
        LocalText = DisplayText;
        return;
    }
    // The countdown shows whole steps of a second at best, so the text is rebuilt and the list
    // told at most once per UpdatePeriod instead of at each call.
    if (engine::Time::Now - _lastUpdatedAt < UpdatePeriod)
        return;
    _lastUpdatedAt = engine::Time::Now;
    ShowTimeLeft();
    ToDoListSystem::Instance().SetUpdated(*this, true);
}

void MissionToDo::ShowTimeLeft() {
    // -1 stands for no deadline, which puts it on the same path as one that has passed. With a
    // deadline of 1000 and a server time of 940, 60 seconds are shown; at 1001 the result is -1,
    // the deadline is reset and the bare label returns.
    const double left = ExpiresAt ? *ExpiresAt - Times::ServerTime() : -1;
    if (left < 0)
        ExpiresAt.reset();
    LocalText = left < 0 ? DisplayText
                         : T::_("{0}\n남은 시간 {1}", DisplayText, TimedeltaFormatter::ColonFormatTimedelta(left));
}

// The faction's number makes the key, so a faction with the value 3 gets "Faction.3". Update and
// FindFactionToDoCollection both look entries up by it, so the format may change only here.
std::string MissionToDoCollection::GenerateKey(FactionType faction) {
    return engine::Concat("Faction.", static_cast<int>(faction));
}

MissionToDoCollection::MissionToDoCollection(FactionType factionType) : _factionType(factionType) {
    NPCType = FactionTypeToNPCType(factionType);
    SetKey(GenerateKey(factionType));
    DetailClicked = [this] { OpenDetails(); };
    if (const auto row = Yaml::Factions::Get(factionType))
        Season = row->Season;
}

void MissionToDoCollection::OpenDetails() const {
    FactionSystem::Instance().MissionDetailsWanted(_mission);
}

void MissionToDoCollection::UpdateMission(const Messages::Mission& mission, bool isNew) {
    _mission = mission;
    Title = mission.Subject;
    // The name of the former island must not stay while the new one is being looked up. Until it
    // arrives, GetDisabledMessage falls back to the general text.
    _regionName.clear();
    IsDisabled = Session::Region.Id != mission.RegionId;
    // The answer may come after the entry has left the list, so the callback holds it weakly.
    // weak_from_this works only when a shared_ptr already owns the object, which is why this must
    // not be called from the constructor.
    if (IsDisabled)
        Regions::GetRegion(mission.RegionId, [weak = weak_from_this()](const Messages::Region& region) {
            const auto self = weak.lock();
            // The mission may have been replaced by one on another island in the meantime; a late
            // answer for the old island is then dropped.
            if (!self || self->_mission.RegionId != region.Id)
                return;
            self->_regionName = region.Name;
            ToDoListSystem::Instance().SetUpdated(*self, true);
        });
    UpdateTodos(isNew);
}

void MissionToDoCollection::UpdateTodos(bool isNew) {
    const std::size_t count = _mission.Todos.size();
    // Has to be worked out before the list is resized below, since afterwards both sizes are
    // equal. A new entry is announced by Add instead and needs no update of its own.
    const bool isOtherList = !isNew && count != ToDoList.size();
    ToDoList.resize(std::min(count, ToDoList.size()));
    while (ToDoList.size() < count)
        ToDoList.push_back(std::make_shared<MissionToDo>());
    for (std::size_t i = 0; i < count; ++i) {
        const Messages::MissionToDo& told = _mission.Todos[i];
        auto& todo = static_cast<MissionToDo&>(*ToDoList[i]);
        // Compared before the fields are overwritten. The text is held against DisplayText, not
        // LocalText, or the running countdown would make each step look changed.
        const bool isChanged = !isNew && (todo.TargetProgress != told.GoalCount ||
                                          todo.CurrentProgress != told.Progress || todo.DisplayText != told.Label);
        todo.Key = Key();
        // All steps share the deadline of the mission. A start at 5000 with a limit of 3600
        // expires at 8600; when either value is missing there is none.
        todo.ExpiresAt = _mission.StartedAt && _mission.TimeLimit
                             ? std::optional(*_mission.StartedAt + *_mission.TimeLimit)
                             : std::nullopt;
        todo.LocalText = todo.DisplayText = told.Label;
        todo.TargetProgress = told.GoalCount;
        todo.CurrentProgress = told.Progress;
        todo.IsCompleted = told.GoalCount == told.Progress;
        if (!todo.IsCompleted)
            todo.ShowTimeLeft();
        todo.Tooltip = told.Tooltip;
        todo.TargetTile = told.Destination;
        todo.MissionType = told.Type;
        todo.MissionOrder = told.Order;
        // Told only once all fields are set, so that a listener finds the step complete.
        if (isChanged)
            ToDoListSystem::Instance().SetUpdated(todo, false);
    }
    if (isOtherList)
        ToDoListSystem::Instance().SetUpdated(*this, false);
}

// Steps that may be done together lead to where the first of them is done.
MissionToDo* MissionToDoCollection::GetCurrentToDo() const {
    // Remembers the step that opened the current group. If step A is done and step B, marked
    // StartWithPrev, is not, the loop stops at B but returns A.
    MissionToDo* first = nullptr;
    for (const auto& step : ToDoList) {
        auto* todo = static_cast<MissionToDo*>(step.get());
        if (todo->MissionOrder != Shared::Faction::MissionTodoOrder::StartWithPrev)
            first = todo;
        if (!todo->IsCompleted)
            return IsDisabled ? nullptr : first;
    }
    return nullptr;
}

std::string MissionToDoCollection::GetDisabledMessage() const {
    return _regionName.empty() ? ToDoCollection::GetDisabledMessage()
                               : T::_("<em>{0}</em> 섬에서 임무를 진행할 수 있습니다.", _regionName);
}

// Updating with an empty list removes all the entries. The flag has to be set afterwards, because
// Update itself resets it; the next Update then passes it on to Add for the entries it makes.
void MissionToDoUpdater::Clear() {
    Update({});
    _isToldAgain = true;
}

void MissionToDoUpdater::Update(const std::vector<Messages::Mission>& missions) {
    auto& list = ToDoListSystem::Instance();
    const bool isToldAgain = std::exchange(_isToldAgain, false);
    // The old entries move to before, and each mission takes its own out again. What remains there
    // at the end has no mission any more and is removed from the list.
    auto before = std::exchange(_collections, {});
    for (const Messages::Mission& mission : missions) {
        // A mission that hasn't begun or has no steps gets no entry. If its faction had one, that
        // one stays in before and is removed below.
        if (!mission.StartedAt || mission.Todos.empty())
            continue;
        const std::string key = MissionToDoCollection::GenerateKey(mission.Faction);
        const auto known = std::ranges::find(before, key, [](const auto& entry) { return entry->Key(); });
        const bool isNew = known == before.end();
        auto entry = isNew ? std::make_shared<MissionToDoCollection>(mission.Faction) : *known;
        // Erasing invalidates known, but entry already holds its own share of the collection.
        if (!isNew)
            before.erase(known);
        // Filled before Add, so the list receives an entry that already has its title and steps.
        entry->UpdateMission(mission, isNew);
        if (isNew)
            list.Add(entry, isToldAgain);
        _collections.push_back(std::move(entry));
    }
    for (const auto& gone : before)
        list.Remove(*gone, true);
}
}
