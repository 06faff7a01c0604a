/*
 * Fills the interaction menu of a laboratory with the research it offers and shows how far the
 * clan's research is. A touch asks for the offer, AddMenus enters it in the menu, and ShowProgress
 * adds timers and removes entries once the clan's list is there. Either answer may come late, so
 * it is used only while the player still deals with the same laboratory. The clan's list is cached
 * and shared between callers; StartResearch voids it.
 */
#include "buildings/ResearchSystem.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "clans/ClanSystem.h"
#include "core/AsyncCachedDictionary.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/log/Guarded.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Clans.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "net/Connections.h"
#include "net/Packet.h"

using Interaction = InteractionData::Interaction;
using Messages::ClanResearch;

namespace Logic {
namespace {
constexpr float ListIsFreshFor = 60;  // seconds

// A building under construction does not count; otherwise the prototype must list the component
// "Laboratory".
bool IsLaboratory(const InteractionObject& target) {
    const auto* building = target.Target() ? target.Target()->Get<Artifact>() : nullptr;
    if (building && !building->BuildCompleted())
        return false;
    const auto prototype = Yaml::ArtifactPrototypeDict::Get(target.EntityType);
    return prototype && std::ranges::count(prototype->components, "Laboratory") > 0;
}

// Null when the player deals with something else by now.
const InteractionObject* CurrentLaboratory(const std::string& id) {
    const InteractionObject* target = InteractionSystem::Instance().Target.get();
    return target && target->EntityId == id ? target : nullptr;
}
}

struct ResearchSystem::Offers : Utils::AsyncCachedDictionary<std::string, std::vector<std::string>> {
    using AsyncCachedDictionary::AsyncCachedDictionary;
};

ResearchSystem::ResearchSystem()
    : _availableResearchs(
          std::make_unique<Offers>([](const std::string& id, const auto&, const Offers::Answer& answer) {
              if (const InteractionObject* laboratory = CurrentLaboratory(id))
                  Connections::Frontend()
                      .Ask(Messages::GetAvailableResearch{id, laboratory->Tile})
                      .On<Messages::AvailableResearch>(
                          [answer](const Messages::AvailableResearch& reply) { answer(reply.ResearchList); });
          })) {}

ResearchSystem::~ResearchSystem() = default;

void ResearchSystem::OnCreate() {
    auto& interactions = InteractionSystem::Instance();
    interactions.PostTouched.Add(*this, &ResearchSystem::OnPostTouched);
}

// Without a clan the answer is an empty list, at once. A list received at time 100 counts as fresh
// until 160; at 170 a caller with lazeSync still gets the old one, while others wait for a new
// one. After StartResearch has set the time to 0, even lazeSync waits.
void ResearchSystem::GetClanResearchList(OnList result, bool lazeSync) {
    ResearchSystem& self = Instance();
    if (!ClanSystem::HasClan())
        return result({});
    const bool isKnown = self._clanResearchCachedUntil > 0;
    if (isKnown && (lazeSync || engine::Time::Now < self._clanResearchCachedUntil))
        return result(self._clanResearchList);
    self._clanResearchListResult.push_back(std::move(result));
    // One question serves all who wait: the first caller sends it, later ones only join the queue.
    if (std::exchange(self._isWaitClanResearchList, true))
        return;
    const auto reply = Connections::Frontend().Ask(Messages::GetClanResearch{});
    reply.On<Messages::ClanResearchList>(self, [&self](const Messages::ClanResearchList& list) {
        self._clanResearchCachedUntil = engine::Time::Now + ListIsFreshFor;
        self._clanResearchList = list;
        // The cache is filled and the queue taken out before the callbacks run, so a callback that
        // asks again is answered from the cache and does not change the list being walked.
        engine::CallAll(std::exchange(self._clanResearchListResult, {}), list);
    });
    // Ends the wait, so that the next caller can send a question again. When a list came, the
    // handler above must have served the queue before it is cleared here.
    reply.All(self, [&self](const R7Network::Packet&) {
        self._isWaitClanResearchList = false;
        self._clanResearchListResult.clear();  // refused: who still wants to know asks again
    });
}

void ResearchSystem::StartResearch(const std::string& laboratoryId, const Point2& tile, const std::string& researchId) {
    Instance()._clanResearchCachedUntil = 0;
    Connections::Frontend().Send(Messages::StartClanResearch{laboratoryId, tile, researchId});
}

void ResearchSystem::OnPostTouched(InteractionMenuList&, const InteractionObject& target) {
    if (!IsLaboratory(target))
        return;
    _availableResearchs->Request(target.EntityId, [this, id = target.EntityId](const std::vector<std::string>& offer) {
        if (CurrentLaboratory(id) && !offer.empty())
            AddMenus(id, offer);
    });
}

void ResearchSystem::AddMenus(const std::string& laboratoryId, const std::vector<std::string>& researchIds) {
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    for (const std::string& id : researchIds) {
        const auto research = Yaml::ResearchYaml::Get(id);
        if (!research)
            continue;
        InteractionMenuData entry(Interaction::Research);
        entry.Id = id;
        entry.Name = research->Name;
        if (!research->Icon.empty())
            entry.Icon = research->Icon;
        entry.Duration = static_cast<float>(research->Duration);
        menu.Add(std::move(entry));
    }
    // Applied without waiting for the clan's list; ShowProgress refines the entries when it comes.
    menu.Apply();
    GetClanResearchList(
        [this, laboratoryId](const Messages::ClanResearchList& list) {
            if (CurrentLaboratory(laboratoryId))
                ShowProgress(laboratoryId, list);
        },
        false);
}

// A laboratory that is busy offers nothing else. What any of them researches shows how far that is.
void ResearchSystem::ShowProgress(const std::string& laboratoryId, const Messages::ClanResearchList& list) {
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    const double now = Times::ServerTime();
    const auto active = std::ranges::find_if(list.ResearchList, [&](const ClanResearch& research) {
        return research.LabEntityId == laboratoryId && (now < research.Until || now < research.CooltimeUntil);
    });
    // The entries are copied, since Remove changes the menu being walked. The research that keeps
    // the laboratory busy, running or cooling down, keeps its entry.
    if (active != list.ResearchList.end())
        for (const InteractionMenuData& entry : std::vector(menu.Entries()))
            if (entry.Action == Interaction::Research && entry.Id != active->ResearchId)
                menu.Remove(Interaction::Research, entry.Id);
    for (const ClanResearch& research : list.ResearchList) {
        const auto row = Yaml::ResearchYaml::Get(research.ResearchId);
        const InteractionMenuData* known = menu.Find(Interaction::Research, research.ResearchId);
        const bool isRunning = now < research.Until;
        // Only entries already in the menu are changed, so research of other laboratories shows up
        // just where this one offers it too.
        if (!row || !known || (!isRunning && now >= research.CooltimeUntil))
            continue;
        InteractionMenuData entry = *known;
        const float until = Times::UnixTimeToFrameTime(research.Until);
        entry.Disabled = !isRunning;
        entry.Timer = std::make_shared<TimerData::Timer>();
        // With a Duration of 300 and an end at frame time 1000, a running research gets a timer
        // from 700 to 1000; one that cools down gets a timer from 1000 to the end of its cooldown.
        entry.Timer->Set({}, {}, isRunning ? until - static_cast<float>(row->Duration) : until,
                         isRunning ? until : Times::UnixTimeToFrameTime(research.CooltimeUntil),
                         TimerData::InterruptCondition::None);
        menu.Add(std::move(entry));
    }
    menu.Apply();
}
}
