#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "shared/Region.h"

namespace Logic::PlayGuide {
class CustomCommand;
class FlowCondition;
class FlowStack;
class GuideEvent;
struct FlowContainer;
struct GuideStorageData;
struct HelperTarget;
}
namespace Messages {
struct NearestPOI;
}

// Leads players through the game. For the island where the player is it reads flows of events: every island has a
// normal one; others wait for something to happen. One event is the current one: its lines are shown, its to-dos stand
// on the to-do list, its pointers point. How far the player has come is kept in his account.
//
// Its operations stand in three files: documents, progress and flows (PlayGuideSystem.cpp), how events begin, take
// turns and end (PlayGuideEvents.cpp), and which of them a player doesn't need (Lessons.cpp).
class PlayGuideSystem : public GameSystem<PlayGuideSystem> {
public:
    using Role = Shared::Region::Role;
    using Storage = engine::OrderedMap<std::string, std::vector<std::uint8_t>>;
    using GuideEvent = Logic::PlayGuide::GuideEvent;
    using EventPtr = std::shared_ptr<GuideEvent>;
    using FlowStack = Logic::PlayGuide::FlowStack;
    using FlowStackPtr = std::shared_ptr<FlowStack>;
    using CustomCommand = Logic::PlayGuide::CustomCommand;

    static constexpr std::string_view NormalFlow = "normal_flow";
    static constexpr std::string_view GuideTooltipSoundName = "ui_guide_pop_up";

    engine::Signal<const EventPtr&, const EventPtr&> EventChanged;  // the one before, the present one
    engine::Signal<Role, Role> Traveled;                            // from, to; as soon as the guide has begun there
    engine::Signal<const std::string&, const std::string&> ExternalEventOccured;

    bool Initialized = false;
    bool IsGuideBegin = false;
    bool PauseUpdate = false;  // a scene is being set: lines wait
    CustomCommand& Command() { return *_command; }

    // Begins anew for an island of that role, with the progress that the account's storage holds.
    void Initialize(Role role, const Storage& storage);
    void ReloadAll();  // as if the player were new
    bool Enabled() const;
    bool AllCompleted() const;

    // Flows, by name.
    void BeginFlow(const std::string& flowName, bool canMoveToNext);
    void ReloadFlow(std::string_view flowName, std::function<void()> finished = {});  // to its start; `finished` hears
                                                                                      // when it is over
    bool IsFlowProgressed(std::string_view flowName) const;
    bool IsFlowRestored(std::string_view flowName) const;  // it began before the last login, and nobody hears its end
    int GetFlowStackCount() const { return static_cast<int>(_flowStacks.size()); }
    const FlowStack& GetFlowStack(int index) const { return *_flowStacks[static_cast<std::size_t>(index)]; }

    // Something that no other signal tells: ("pet", "dead").
    void EventOccured(const std::string& type, const std::string& param) { ExternalEventOccured(type, param); }

    // Events.
    const EventPtr& GetCurrentEvent() const { return _currentEvent; }
    bool IsTimely(const GuideEvent& guideEvent) const;  // what it is about is there, and hasn't passed
    int IndexOfDelayedEvent(std::string_view eventName) const;
    void OnGuideMsgFinished();  // all lines of the current event have been read
    void FinishLines();         // nobody reads on: what comes now has to be seen at once
    void CompleteEvent(GuideEvent& guideEvent);
    void CompleteCurrentEvent();
    void CompleteAllEvents();
    void RefreshHelperTarget();

    static std::string GetMessageVoiceEventName(const GuideEvent& guideEvent, int line);
    static std::string GetQuizAnswerVoiceEventName(const GuideEvent& guideEvent, int answer, int line);

    PlayGuideSystem();
    ~PlayGuideSystem() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    using ConditionPtr = std::shared_ptr<Logic::PlayGuide::FlowCondition>;
    using GuideStorageData = Logic::PlayGuide::GuideStorageData;
    enum class GuideConfig { StorageKey, EventFile, FlowFile };

    static std::string NameOf(GuideConfig config, std::string_view owner);
    static std::string OwnerOf(Role role);
    bool HasCommonGuide() const;

    void ReadFlows();
    bool ReadFlows(std::string_view owner, bool isCommon);
    void ReadEvents();
    bool ReadEvents(std::string_view owner);
    void PrepareVoices() const;
    static GuideStorageData ReadProgress(const Storage& storage, std::string_view owner);
    void InitializeFlow(const std::string& name, const std::vector<std::string>& list, const ConditionPtr& occasion);
    bool IsRecordedFromTheStart(const FlowStack& flow) const;
    void RestoreFlow(FlowStack& flow, const std::vector<std::string>& list);
    void SaveGuideProgress();
    void SaveGuideProgress(std::string_view owner, bool isCommon);
    void ClearAll();

    void MainSceneLoaded();
    void BeginGuide();
    void HideOtherPlayers() const;
    void FactionsUpdated();
    FlowStackPtr FindFlow(std::string_view name) const;

    void MoveToNextEvent(const FlowStackPtr& flowStack);
    void StartEvent(const FlowStackPtr& flowStack, const std::string& eventName);
    void NotifyEvent(const EventPtr& guideEvent);
    void ChangeEvent(const EventPtr& newEvent);
    void SetCurrentEvent(const EventPtr& current);
    void RestoreCurrentEvent();
    void BeginDelayedEvent();
    static void GiveWhatItBrings(const GuideEvent& guideEvent);
    void RemoveToDos(const GuideEvent& guideEvent) const;
    engine::Routine ShowGuideTooltip(EventPtr guideEvent);
    void ApplyHelperTarget(const GuideEvent& guideEvent, const Logic::PlayGuide::HelperTarget& target) const;
    static std::string PointerKeyOf(const GuideEvent& guideEvent);
    static void PointAt(const GuideEvent& guideEvent, const engine::Vec3& position);
    static void RemoveHelperTargets(const GuideEvent& guideEvent);
    engine::Vec3 FindTargetPosition(const Logic::PlayGuide::HelperTarget& target) const;
    void OnNearestPOI(const Messages::NearestPOI& message);

    std::vector<EventPtr> LessonsOf(const FlowStack& flow) const;  // none when it has others
    void WatchLessons();
    void WatchLesson(const GuideEvent& guideEvent, bool isOn) const;
    bool LeaveOut(const GuideEvent& guideEvent);
    void EndLessons(FlowStack& flow);
    void Pass(const std::string& lesson);
    std::string NextEventOf(FlowStack& flow);
    engine::Routine Announce(EventPtr guideEvent);

    static inline Role _prevGuideRole = Role::Tutorial;

    const EventPtr BlankEvent;
    engine::OrderedMap<std::string, EventPtr> _eventDictionary;
    engine::OrderedMap<std::string, std::shared_ptr<const Logic::PlayGuide::FlowContainer>> _flowDict;
    std::vector<ConditionPtr> _remainFlowConditions;  // of flows that have not begun
    std::vector<FlowStackPtr> _flowStacks;
    std::deque<EventPtr> _delayedEventQueue;
    std::vector<std::string> _completedEvents;
    EventPtr _currentEvent;
    bool _isOverlappedEventAllowed = true;  // events of other flows may take over
    Role _currentGuideRole = Role::Tutorial;
    Point2 _lastNearestPoi;
    bool _fixActivatedFactions = false;
    const std::unique_ptr<CustomCommand> _command;
};
