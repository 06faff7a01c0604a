/*
 * Reads an island's guide flows and events from JSON documents, restores from the account's
 * storage how far the player came in each flow, and writes that progress back. Initialize clears
 * the old state, reads the documents, builds one FlowStack per flow and replays its record. The
 * flows begin later, in BeginGuide, once the terrain's chunks have loaded. A flow whose condition
 * has yet to be met keeps it in _remainFlowConditions; BeginFlow takes it out when the flow
 * starts. The current event is never null here: BlankEvent stands for none.
 */
#include "guide/PlayGuideSystem.h"

#include <algorithm>
#include <ranges>

#include <rapidjson/document.h>

#include "core/Enums.h"
#include "core/Json.h"
#include "core/Session.h"
#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "engine/types/Json.h"
#include "factions/FactionSystem.h"
#include "guide/FlowStack.h"
#include "guide/GuideEvent.h"
#include "guide/GuideStorageData.h"
#include "guide/StoreReview.h"
#include "guide/conditions/FlowCondition.h"
#include "guide/scenes/CustomCommand.h"
#include "messages/progression/Faction.h"
#include "messages/world/PointOfInterest.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "player/PlayerManager.h"
#include "progression/QuestSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "sound/SoundManager.h"
#include "world/TerrainA6.h"

using engine::Concat;
using Logic::PlayGuide::FlowCondition;
using Logic::PlayGuide::FlowConditionFactory;
using Logic::PlayGuide::FlowContainer;
using Logic::PlayGuide::GuideEventJson;
using Logic::PlayGuide::QuizData;

namespace {
// The owner of what islands share, as in "PlayGuide/common_play_guide_flow" and
// "common_guide_progress".
constexpr std::string_view CommonGuide = "common";

// One entry of a flow document. The key it stands under is the flow's name, and `flow` lists the
// names of its events in order.
struct FlowJson {
    std::string type;  // of the condition that begins it
    std::string param;
    bool skip_load = false;  // it begins anew each time
    bool is_lesson = false;  // only for who hasn't found out by himself
    std::vector<std::string> flow;
    REFLECTED
};
REFLECT(FlowJson, type, param, skip_load, is_lesson, flow)

// A document of the guide; null, with a line in the log, when there is none that can be read.
std::unique_ptr<engine::JsonDocument> ReadDocument(const std::string& name, std::string_view what) {
    try {
        if (const auto text = engine::Assets::Load<std::string>(name)) {
            auto document = std::make_unique<engine::JsonDocument>(*text);
            // Callers go through the root with GetObject, which rapidjson allows on objects alone,
            // so any other root counts as unreadable.
            if (document->Root().IsObject())
                return document;
        }
    } catch (const std::exception& error) {
        engine::Log::Error(error.what());
    }
    // An exception leaves two lines in the log, its own text and this one; missing text or a wrong
    // root leaves just this one.
    engine::Log::Error(Concat("Deserialize PlayGuide", what, " failed: ", name));
    return nullptr;
}
}

// Members are initialized in the order of their declaration, so BlankEvent has to stay above
// _currentEvent in the header, or _currentEvent would copy a pointer that doesn't exist yet.
PlayGuideSystem::PlayGuideSystem()
    : BlankEvent(std::make_shared<GuideEvent>()),
      _currentEvent(BlankEvent),
      _command(std::make_unique<CustomCommand>(*this)) {
    BlankEvent->Name = GuideEvent::Blank;
}

// Events know their flows, and a flow's notice knows the event.
PlayGuideSystem::~PlayGuideSystem() {
    // Flow, notice and event refer to each other in a circle, so the links are cut by hand before
    // the containers go.
    for (const FlowStackPtr& flow : _flowStacks)
        flow->Notify = nullptr;
    for (const auto& [name, event] : _eventDictionary)
        event->FlowStack = nullptr;
    // ClearAll empties the dictionary and ReadEvents alone puts the blank event back, so it may
    // not have been among the events above.
    BlankEvent->FlowStack = nullptr;
}

void PlayGuideSystem::OnCreate() {
    Connections::Frontend().On<Messages::NearestPOI>(*this, &PlayGuideSystem::OnNearestPOI);
    Session::MainSceneLoaded.Add(*this, &PlayGuideSystem::MainSceneLoaded);
    Session::MainSceneClosed.Add(*this, [this] {
        // The role left behind is kept in a static member, so it outlives this object; BeginGuide
        // later tells it to Traveled as the place the player comes from.
        if (!Session::IsPrologueMode())
            _prevGuideRole = _currentGuideRole;
    });
    ToDoListSystem::Instance().Added.Add(*this, [this](ToDoCollection& collection, bool) {
        // To-dos of other events don't change where the current event's pointers point.
        if (&collection == _currentEvent->ToDoCollection.get())
            RefreshHelperTarget();
    });
    FactionSystem::Instance().FactionsUpdated.Add(*this, &PlayGuideSystem::FactionsUpdated);
    StatisticsSystem::Instance().ReturnerInfoUpdated.Add(*this, [this] {
        constexpr std::string_view ReturnerGuide = "returner_guide";
        // When the player no longer counts as a returner, a flow that had started or was completed
        // is wound back to its start.
        if (!StatisticsSystem::Instance().IsReturner && IsFlowProgressed(ReturnerGuide))
            ReloadFlow(ReturnerGuide);
    });
    Logic::QuestSystem::Instance().ScoreRewarded.Add(*this, [this](int score) {
        constexpr int StepOfReviews = 100;  // a happy moment to ask for a review
        // Scores of 100 and 200 ask, 150 doesn't. The first test keeps out 0, which 100 divides as
        // well.
        if (score >= StepOfReviews && score % StepOfReviews == 0)
            Object().Owner().CallLater(*this, 1, StoreReview::Request);
    });
    Session::Happened.Add(*this, &PlayGuideSystem::EventOccured);
}

// --- Documents

std::string PlayGuideSystem::NameOf(GuideConfig config, std::string_view owner) {
    // The storage key is the one under which accounts hold their progress: with another spelling,
    // ReadProgress would find nothing and players would start over.
    switch (config) {
        case GuideConfig::EventFile:
            return Concat("PlayGuide/", owner, "_play_guide_event");
        case GuideConfig::FlowFile:
            return Concat("PlayGuide/", owner, "_play_guide_flow");
        default:
            return Concat(owner, "_guide_progress");
    }
}

std::string PlayGuideSystem::OwnerOf(Role role) {
    // The role's name becomes part of document names and storage keys, so renaming a role means
    // renaming its documents and losing sight of saved progress.
    return engine::ToLowerAscii(Utils::Enums<Role>::NameOf(role));
}

bool PlayGuideSystem::HasCommonGuide() const {
    return _currentGuideRole != Role::Tutorial && _currentGuideRole != Role::Safehouse;
}

void PlayGuideSystem::ReadFlows() {
    // The island's own flows come first, so that they win over common ones of the same name. If
    // they can't be read, the common ones are left out too.
    if (ReadFlows(OwnerOf(_currentGuideRole), false) && HasCommonGuide())
        ReadFlows(CommonGuide, true);
}

bool PlayGuideSystem::ReadFlows(std::string_view owner, bool isCommon) {
    const auto document = ReadDocument(NameOf(GuideConfig::FlowFile, owner), "Flow");
    if (!document)
        return false;
    for (const auto& [key, json] : document->Root().GetObject()) {
        const std::string name = key.GetString();
        FlowJson flow = Utils::Json::Read<FlowJson>(json);
        FlowContainer container{isCommon, flow.is_lesson, std::move(flow.flow)};
        // A name that is already taken gets no second condition either.
        if (!_flowDict.Add(name, std::make_shared<FlowContainer>(std::move(container))))
            continue;
        // Without a condition a flow other than the normal one gets no FlowStack, because
        // Initialize builds the others from this list.
        if (auto condition = FlowConditionFactory::Create(flow.type, flow.param, name, flow.skip_load))
            _remainFlowConditions.push_back(std::move(condition));
    }
    return true;
}

void PlayGuideSystem::ReadEvents() {
    // The blank event goes in first: its name can be looked up like any other, and a document
    // can't put another event in its place.
    _eventDictionary.Add(BlankEvent->Name, BlankEvent);
    if (!ReadEvents(OwnerOf(_currentGuideRole)))
        return;
    if (HasCommonGuide())
        ReadEvents(CommonGuide);
    else
        PrepareVoices();
}

bool PlayGuideSystem::ReadEvents(std::string_view owner) {
    const auto document = ReadDocument(NameOf(GuideConfig::EventFile, owner), "Event");
    if (!document)
        return false;
    // Each new event is created with the speaker of the one before it, so the order of entries in
    // the document counts. Skipped entries don't change the speaker, and each document starts with
    // this one.
    NPCType speaker = NPCType::TheFirm;
    for (const auto& [key, json] : document->Root().GetObject()) {
        const std::string name = key.GetString();
        if (name.empty() || _eventDictionary.Contains(name))
            continue;
        EventPtr event = GuideEvent::Create(name, Utils::Json::Read<GuideEventJson>(json), speaker);
        // An entry that is no object is kept as an empty optional, so that the quizzes after it
        // keep their positions.
        if (const auto quizzes = json.FindMember("quiz"); quizzes != json.MemberEnd() && quizzes->value.IsArray())
            for (const rapidjson::Value& quiz : quizzes->value.GetArray())
                event->QuizArray.push_back(quiz.IsObject() ? std::optional(QuizData::Parse(quiz)) : std::nullopt);
        speaker = event->NPCType;
        _eventDictionary.Add(name, std::move(event));
    }
    return true;
}

// One bank has all voices of an island.
void PlayGuideSystem::PrepareVoices() const {
    // The first voice that the sound manager knows is enough, hence the return from within both
    // loops.
    for (const auto& [name, event] : _eventDictionary)
        for (int line = 0; line < std::ssize(event->Messages); ++line) {
            const std::string voice = GetMessageVoiceEventName(*event, line);
            if (SoundManager::HasEvent(voice))
                return SoundManager::PrepareEvent(voice);
        }
}

std::string PlayGuideSystem::GetMessageVoiceEventName(const GuideEvent& guideEvent, int line) {
    return Concat("playguide_", guideEvent.Name, '_', line);
}

std::string PlayGuideSystem::GetQuizAnswerVoiceEventName(const GuideEvent& guideEvent, int answer, int line) {
    return Concat("playguide_", guideEvent.Name, "_quiz_", answer, '_', line);
}

// --- Progress

void PlayGuideSystem::Initialize(Role role, const Storage& storage) {
    // Has to come before anything is read, since it needs the old flows and events to take down
    // their pointers.
    ClearAll();
    Initialized = true;
    // For these roles nothing is read, so Enabled stays false and MainSceneLoaded doesn't begin a
    // guide.
    if (role == Role::Invalid || role == Role::Sandbox)
        return;
    // Set before reading, because document names and HasCommonGuide depend on it.
    _currentGuideRole = role;
    ReadFlows();
    ReadEvents();
    const GuideStorageData own = ReadProgress(storage, OwnerOf(role));
    const GuideStorageData common = HasCommonGuide() ? ReadProgress(storage, CommonGuide) : GuideStorageData();
    // The normal flow waits for no condition, so it is set up by itself, with no occasion.
    InitializeFlow(std::string(NormalFlow), own.CompletedEvents.Get(NormalFlow), nullptr);
    for (const ConditionPtr& condition : _remainFlowConditions) {
        const auto* flow = _flowDict.Find(condition->Name);
        // The same flag decides in SaveGuideProgress which record the flow is written to; the two
        // have to agree.
        const GuideStorageData& record = flow && (*flow)->Common ? common : own;
        InitializeFlow(condition->Name, record.CompletedEvents.Get(condition->Name), condition);
    }
    // Whoever wakes up on the beach once more meets the dog once more.
    const bool beginsAnew = own.CompletedEvents.Get(NormalFlow).empty();
    Command().LoadDogGuideProgress(beginsAnew ? GuideStorageData() : own);
}

PlayGuideSystem::GuideStorageData PlayGuideSystem::ReadProgress(const Storage& storage, std::string_view owner) {
    const auto* bytes = storage.Find(NameOf(GuideConfig::StorageKey, owner));
    // An account without this key is treated like that of a new player.
    return bytes ? Utils::Json::Read<GuideStorageData>(std::string(bytes->begin(), bytes->end())) : GuideStorageData();
}

void PlayGuideSystem::InitializeFlow(const std::string& name, const std::vector<std::string>& list,
                                     const ConditionPtr& occasion) {
    const auto* container = _flowDict.Find(name);
    if (!container)
        return;
    _flowStacks.push_back(std::make_shared<FlowStack>(name, *container, nullptr));
    _flowStacks.back()->Occasion = occasion;
    // A flow that skips loading still goes through RestoreFlow, with an empty list, because
    // recording is switched on there.
    RestoreFlow(*_flowStacks.back(), occasion && occasion->SkipLoad ? std::vector<std::string>() : list);
}

// What happens on the first island before the game begins in earnest is not kept.
bool PlayGuideSystem::IsRecordedFromTheStart(const FlowStack& flow) const {
    return _currentGuideRole != Role::Tutorial || flow.Name != NormalFlow;
}

// Goes through the flow as the player did. What follows an event that is not where it was then counts as done.
void PlayGuideSystem::RestoreFlow(FlowStack& flow, const std::vector<std::string>& list) {
    auto& record = flow.Recoder;
    record.Load(list);
    record.IsRecordingEnabled = IsRecordedFromTheStart(flow);
    // Recording starts switched off for the tutorial's normal flow alone. This passes over the
    // part that left no record, until a move has switched recording on or the flow has ended.
    // Without a record the flow stays at its start.
    if (!record.GetFlows().empty())
        while (!record.IsRecordingEnabled && flow.MoveNext(true, false) != GuideEvent::Blank) {
        }
    std::string reached;
    for (std::string entry = record.MoveNext(); !entry.empty(); entry = record.MoveNext()) {
        // An entry counts as completed once another follows it. With a record of A, B just A is
        // added; B is where the player stands.
        if (!reached.empty())
            _completedEvents.push_back(reached);
        reached = flow.MoveNext(false, false);
        if (reached == entry)
            continue;
        // Say the record holds A, B, C but the flow now goes A, B, X, D. At C the flow gives X, so
        // the remaining entries are dropped and X is recorded in their place; then X and D are
        // added to the completed events until the flow reaches its blank end.
        record.RemoveRemains();
        record.Record(reached);
        while (reached != GuideEvent::Blank) {
            _completedEvents.push_back(reached);
            reached = flow.MoveNext(true, false);
        }
        return;
    }
}

void PlayGuideSystem::SaveGuideProgress() {
    SaveGuideProgress(OwnerOf(_currentGuideRole), false);
    if (HasCommonGuide())
        SaveGuideProgress(CommonGuide, true);
}

void PlayGuideSystem::SaveGuideProgress(std::string_view owner, bool isCommon) {
    GuideStorageData data;
    for (const FlowStackPtr& flow : _flowStacks) {
        const auto* container = _flowDict.Find(flow->Name);
        // A flow without a container counts as the island's own.
        if ((container && (*container)->Common) == isCommon)
            data.CompletedEvents.Add(flow->Name, flow->Recoder.GetFlows());
    }
    // The dog's progress belongs to the island's record, from which Initialize loads it.
    if (!isCommon)
        Command().SaveDogGuideProgress(data);
    const std::string json = Utils::Json::Write(data);
    // The whole record is sent each time, under the key that ReadProgress looks for.
    Connections::Frontend().Send(
        Messages::SetStorageItem{NameOf(GuideConfig::StorageKey, owner), {json.begin(), json.end()}});
}

void PlayGuideSystem::ReloadAll() {
    Initialize(_currentGuideRole, {});
    BeginGuide();
}

void PlayGuideSystem::ClearAll() {
    SetCurrentEvent(BlankEvent);
    ToDoListSystem::Instance().RemoveAll();
    PauseUpdate = false;
    StopAllRoutines();
    // The member is emptied before the loop, so whatever unregistering sets off finds no old
    // conditions and can't change the list being walked.
    for (const ConditionPtr& condition : std::exchange(_remainFlowConditions, {}))
        condition->TryUnregister();
    // Needs the event dictionary, which is therefore cleared further down.
    for (const FlowStackPtr& flow : std::exchange(_flowStacks, {}))
        if (const auto* event = _eventDictionary.Find(flow->GetCurrent()))
            RemoveHelperTargets(**event);
    for (const auto& [name, event] : _eventDictionary)
        event->FlowStack = nullptr;
    _eventDictionary.Clear();
    _flowDict.Clear();
    Command().ClearAll();
    _delayedEventQueue.clear();
    _completedEvents.clear();
    _lastNearestPoi = {};  // it was on that island
    IsGuideBegin = false;
}

bool PlayGuideSystem::Enabled() const {
    // Once events have been read the dictionary holds at least the blank one, so it is empty just
    // when no guide was set up.
    return !AllCompleted() && !_eventDictionary.empty();
}

bool PlayGuideSystem::AllCompleted() const {
    // With no flows at all this is true.
    return _remainFlowConditions.empty() &&
           std::ranges::all_of(_flowStacks, [](const auto& flow) { return flow->Recoder.IsFinished(); });
}

// --- Flows

void PlayGuideSystem::MainSceneLoaded() {
    if (Session::IsPrologueMode() || !Enabled() || !TerrainA6::HasInstance())
        return;
    // The signal can come again while the player is on the island. The first time begins the
    // guide; later ones merely point anew.
    TerrainA6::Instance()->LoadingChunksFinished.Add(*this, [this] {
        if (IsGuideBegin)
            RefreshHelperTarget();
        else
            BeginGuide();
    });
}

// Flows that the player was in go on; the others wait for their conditions.
void PlayGuideSystem::BeginGuide() {
    if (_currentGuideRole == Role::Tutorial)
        Command().RestoreDogState();
    HideOtherPlayers();
    // The normal flow may move to its first event, which is how a new player's guide starts.
    BeginFlow(std::string(NormalFlow), true);
    // BeginFlow erases from _remainFlowConditions, so the loop runs over a copy, which the
    // reversed view owns. Passing false leaves flows without progress waiting, with their
    // conditions in the list.
    for (const ConditionPtr& condition : std::vector(_remainFlowConditions) | std::views::reverse)
        BeginFlow(condition->Name, false);
    for (const ConditionPtr& condition : std::vector(_remainFlowConditions) | std::views::reverse)
        if (std::ranges::count(_remainFlowConditions, condition))
            condition->TryRegister();
    WatchLessons();
    // Set before Traveled is raised, so its listeners find the guide begun.
    IsGuideBegin = true;
    Traveled(_prevGuideRole, _currentGuideRole);
}

// New players are alone on the first island until the guide introduces them.
void PlayGuideSystem::HideOtherPlayers() const {
    if (!PlayerManager::HasInstance())
        return;
    // RestoreFlow has filled the completed events by now. The command is searched for as part of
    // the text, so it may stand among others. On other islands the result is false and players are
    // shown.
    const bool isAlone =
        _currentGuideRole == Role::Tutorial && std::ranges::none_of(_completedEvents, [this](const std::string& name) {
            const auto* event = _eventDictionary.Find(name);
            return event && (*event)->CustomCommand.find("Event_ShowOtherPlayer") != std::string::npos;
        });
    PlayerManager::Instance()->HideOtherPlayers(isAlone);
}

void PlayGuideSystem::OnFrame() {
    if (!IsGuideBegin || _remainFlowConditions.empty())
        return;
    // Process may begin a flow and so shorten the list, hence the copy; the test below skips
    // conditions that were unregistered during this pass.
    for (const ConditionPtr& condition : std::vector(_remainFlowConditions) | std::views::reverse)
        if (condition->IsRegistered())
            condition->Process();
}

PlayGuideSystem::FlowStackPtr PlayGuideSystem::FindFlow(std::string_view name) const {
    const auto found = std::ranges::find_if(_flowStacks, [&](const auto& flow) { return flow->Name == name; });
    return found == _flowStacks.end() ? nullptr : *found;
}

void PlayGuideSystem::BeginFlow(const std::string& flowName, bool canMoveToNext) {
    const FlowStackPtr flow = FindFlow(flowName);
    const std::string event = flow ? flow->GetCurrent() : std::string();
    // Restored means that the flow is over or already stands at an event, as RestoreFlow left it.
    const bool isRestored = flow && (flow->Completed() || !event.empty());
    if (flow && !flow->Started) {
        // Leaves before the condition is erased below, so the flow goes on waiting for it.
        if (!isRestored && !canMoveToNext)
            return;
        // Set before any event starts, so a nested call for this flow doesn't start it twice.
        flow->Started = true;
        if (flow->Completed())
            ChangeEvent(BlankEvent);
        else if (isRestored)
            StartEvent(flow, event);
        else
            MoveToNextEvent(flow);
    }
    // Also reached when the flow has already started or has no stack: either way its condition is
    // no longer needed.
    std::erase_if(_remainFlowConditions, [&](const ConditionPtr& condition) {
        if (condition->Name != flowName)
            return false;
        condition->TryUnregister();
        return true;
    });
}

void PlayGuideSystem::ReloadFlow(std::string_view flowName, std::function<void()> finished) {
    // The place is written to further down, so nothing called in between may add or remove flow
    // stacks. Replacing the stack there keeps its index for GetFlowStack.
    const auto place = std::ranges::find_if(_flowStacks, [&](const auto& flow) { return flow->Name == flowName; });
    if (place == _flowStacks.end())
        return;
    // Held until the end: events are compared with it after its place has been taken.
    const FlowStackPtr old = *place;
    const auto container = _flowDict.At(old->Name);
    if (const auto notice = std::exchange(old->Notify, nullptr))
        ToDoListSystem::Instance().Remove(*notice, false);
    if (const auto* event = _eventDictionary.Find(old->GetCurrent())) {
        RemoveToDos(**event);
        RemoveHelperTargets(**event);
    }
    // Event objects outlive the flow's stack, so without this the new run would find its to-dos
    // already done.
    for (const std::string& name : container->List)
        if (const auto* event = _eventDictionary.Find(name); event && (*event)->ToDoCollection)
            for (const auto& todo : (*event)->ToDoCollection->ToDoList) {
                todo->IsCompleted = false;
                todo->CurrentProgress = 0;
            }
    *place = std::make_shared<FlowStack>(old->Name, container, std::move(finished));
    (*place)->Occasion = old->Occasion;
    (*place)->Recoder.IsRecordingEnabled = IsRecordedFromTheStart(**place);
    std::erase_if(_delayedEventQueue, [&](const EventPtr& event) { return event->FlowStack == old; });
    // The links to the old stack are cut before the change, so that ChangeEvent doesn't meet a
    // flow that is gone from the list.
    if (_currentEvent->FlowStack == old) {
        _currentEvent->FlowStack = nullptr;
        BlankEvent->FlowStack = nullptr;
        ChangeEvent(BlankEvent);
    }
    // Saved at once, or the next login would restore the progress from before.
    SaveGuideProgress();
}

bool PlayGuideSystem::IsFlowProgressed(std::string_view flowName) const {
    const FlowStackPtr flow = FindFlow(flowName);
    // Completed is asked as well because a flow restored as finished isn't marked as started until
    // BeginFlow has run.
    return flow && (flow->Completed() || flow->Started);
}

bool PlayGuideSystem::IsFlowRestored(std::string_view flowName) const {
    const FlowStackPtr flow = FindFlow(flowName);
    return flow && !flow->IsAwaited() && !flow->Recoder.GetFlows().empty();
}

// Accounts that met a faction before the server kept that.
void PlayGuideSystem::FactionsUpdated() {
    using Shared::Faction::FactionType;
    // Lets the first update through and no later one.
    if (std::exchange(_fixActivatedFactions, true))
        return;
    const auto activate = [](FactionType faction) {
        if (faction != FactionType::Invalid && !FactionSystem::Instance().IsFactionEnabled(faction))
            Connections::Frontend().Send(Messages::ActivateFaction{faction});
    };
    for (const std::string& name : _completedEvents)
        if (const auto* event = _eventDictionary.Find(name))
            activate((*event)->ActivateFaction);
    // The completed events cover this island and the common guide; for factions met on earlier
    // islands the region has to tell.
    if (Session::Region.IsAfterSafeHouse())
        activate(FactionType::TheFirm);
    if (Session::Region.IsAfterRural())
        activate(FactionType::Lama);
}
