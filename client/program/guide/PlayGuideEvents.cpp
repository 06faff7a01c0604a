// How the events of the guide begin, take turns and end, and where they point.
#include <algorithm>

#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"
#include "guide/FlowStack.h"
#include "guide/GuideEvent.h"
#include "guide/PlayGuideSystem.h"
#include "guide/Surroundings.h"
#include "guide/conditions/FlowCondition.h"
#include "guide/pointing/ClickTargetFactory.h"
#include "guide/pointing/Locator.h"
#include "guide/pointing/PlayGuideHelperGroup.h"
#include "guide/scenes/CustomCommand.h"
#include "guide/scenes/GuideTooltip.h"
#include "hud/alarms/ChapterGroup.h"
#include "map/navigation/NavigateGroup.h"
#include "messages/progression/Faction.h"
#include "messages/world/PointOfInterest.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "progression/EncyclopediaSystem.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "progression/todos/ToDoListGroup.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"
#include "world/TerrainDataHelper.h"

using engine::Vec3;
using L10N::T;
using Logic::PlayGuide::HelperTarget;
using Logic::PlayGuide::SpotlightTarget;
using Shared::System::PointOfInterest;
namespace ClickTarget = Logic::PlayGuide::ClickTarget;

// --- How events begin

void PlayGuideSystem::MoveToNextEvent(const FlowStackPtr& flowStack) {
    // CompleteEvent hands over whatever flow its event has; an event without one has no successor.
    if (!flowStack)
        return;
    // NextEventOf has recorded the name by the time the progress is saved, so an event counts from
    // its beginning, not from its end.
    StartEvent(flowStack, NextEventOf(*flowStack));
    SaveGuideProgress();
}

// On the first island everything happens at once. Elsewhere the player is told that somebody wants to talk to him.
void PlayGuideSystem::StartEvent(const FlowStackPtr& flowStack, const std::string& eventName) {
    // A name that the dictionary doesn't know plays BlankEvent. That one object serves all flows,
    // so its FlowStack has to be set anew each time: ChangeEvent compares it to tell whose flow
    // has ended.
    const auto* known = _eventDictionary.Find(eventName);
    const EventPtr event = known ? *known : BlankEvent;
    event->FlowStack = flowStack;
    AdvertisingKit::RaiseEventWithGuide(event->Name);
    // An event without lines has nobody who wants to talk, so there is nothing to announce.
    if (event->IsSystem || event->Autorun || _currentGuideRole == Role::Tutorial || event->Messages.empty())
        ChangeEvent(event);
    else
        NotifyEvent(event);
}

// "recipe/axe" or "blueprint/campfire".
static void MarkAsNew(std::string_view made) {
    // For "recipe/axe" the slash is at 6, which gives "recipe" and "axe". Without a slash the
    // position is clamped to the length, and the check below returns before substr could be asked
    // to start past the end, which throws.
    const auto slash = std::min(made.find('/'), made.size());
    const std::string_view kind = made.substr(0, slash);
    const auto type = kind == "recipe"      ? RecipeSystem::RecipeType::Crafting
                      : kind == "blueprint" ? RecipeSystem::RecipeType::Building
                                            : RecipeSystem::RecipeType::None;
    if (type == RecipeSystem::RecipeType::None || slash == made.size())
        return;
    if (const auto item = RecipeSystem::Instance().GetCategoryItem(type, made.substr(slash + 1)))
        item->GetNotification().SetOn(true);
}

// Prepares the notice but doesn't list it: Announce does that once the event is timely and the
// player isn't fighting, and takes it off again when the moment has passed. The event must have a
// flow, since the notice is kept there.
void PlayGuideSystem::NotifyEvent(const EventPtr& guideEvent) {
    const auto notice = std::make_shared<ToDoCollection>();
    notice->SetKey(guideEvent->Name + ".notify");
    notice->NPCType = guideEvent->NPCType;
    notice->Clicked = [this, guideEvent] {
        // Taking the notice out of the flow makes a second click do nothing and ends the loop in
        // Announce, which runs only as long as the flow still holds this notice.
        const auto opened = guideEvent->FlowStack ? std::exchange(guideEvent->FlowStack->Notify, nullptr) : nullptr;
        if (!opened)
            return;
        if (auto* list = UIManager::FindScript<ToDoListGroup>())
            list->ShowIcons(false);
        ChangeEvent(guideEvent);
        ToDoListSystem::Instance().Remove(*opened, false);
    };
    // Has to come before the routine, which reads the notice from the flow.
    guideEvent->FlowStack->Notify = notice;
    StartRoutine(Announce(guideEvent));
    // The to-dos of a lesson count while it is merely announced; SetCurrentEvent ends this watch
    // when the list takes over.
    WatchLesson(*guideEvent, true);
}

// While the current event is still being told, an event of another flow has to wait in the queue,
// where it is put only once. An event of the same flow takes over directly. The blank end of
// another flow is dropped, as it has nothing to show and must not cut off the one that is
// speaking.
void PlayGuideSystem::ChangeEvent(const EventPtr& newEvent) {
    if (!_isOverlappedEventAllowed && _currentEvent->FlowStack != newEvent->FlowStack) {
        if (!newEvent->IsBlank() && !std::ranges::count(_delayedEventQueue, newEvent))
            _delayedEventQueue.push_back(newEvent);
        return;
    }
    SetCurrentEvent(newEvent);
    // The flow has run out. Waiting events come first; only with an empty queue does the guide go
    // back to an event whose to-dos are still open.
    if (newEvent->IsBlank()) {
        if (_delayedEventQueue.empty())
            RestoreCurrentEvent();
        else
            BeginDelayedEvent();
        return;
    }
    AdvertisingKit::TrackEvent(Utils::Enums<Role>::NameOf(_currentGuideRole), newEvent->Name);
    // With no lines, no duration and no popup, nothing would ever report the end of the telling,
    // so it is reported here. A system event without a duration was given 5 seconds by Create and
    // doesn't pass this test. Comparing with _currentEvent covers a change of event inside
    // SetCurrentEvent, after which the wrong one would be finished.
    if (_currentEvent == newEvent && newEvent->Duration <= 0 && newEvent->Messages.empty() &&
        !newEvent->SpotlightTarget)
        OnGuideMsgFinished();
}

// The queue must not be empty, and overlapping must be allowed already; otherwise ChangeEvent
// could put the event back at the end of the queue.
void PlayGuideSystem::BeginDelayedEvent() {
    const EventPtr next = _delayedEventQueue.front();
    _delayedEventQueue.pop_front();
    ChangeEvent(next);
}

void PlayGuideSystem::SetCurrentEvent(const EventPtr& current) {
    const EventPtr previous = std::exchange(_currentEvent, current);
    // Closes the stage to other flows until OnGuideMsgFinished opens it again. A blank event
    // leaves it open.
    _isOverlappedEventAllowed = current->IsBlank();
    EventChanged(previous, current);
    if (auto* titles = UIManager::FindScript<UI::Alarm::ChapterGroup>(); titles && !current->Chapter.empty())
        titles->Show(std::string(T::_(current->Chapter[0])),
                     current->Chapter.size() > 1 ? std::string(T::_(current->Chapter[1])) : std::string());
    if (UIManager::HasInstance())
        for (const std::string& path : current->HighLightTargets)
            UIManager::Instance()->HighlightSprite(path, true);
    if (current->SpotlightTarget)
        StartRoutine(ShowGuideTooltip(current));
    GiveWhatItBrings(*current);
    for (const std::string& made : current->MakingNew)
        MarkAsNew(made);
    if (!current->TouchToDo.empty())
        ToDoListSystem::Instance().Touch(current->TouchToDo);
    RefreshHelperTarget();
    Command().DispatchCustomCmd(current->CustomCommand);
    WatchLesson(*current, false);  // the list does that now
    if (current->ToDoCollection)
        ToDoListSystem::Instance().Add(current->ToDoCollection, false);
    // Comes last, so that this event is fully set up before another flow begins and brings its
    // own.
    if (!current->SpawnFlow.empty())
        BeginFlow(current->SpawnFlow, true);
}

// Also used by Pass for lessons that are skipped, so only what the player keeps belongs here,
// nothing that needs the event to be shown. Zero and Invalid mean that there is nothing to give.
void PlayGuideSystem::GiveWhatItBrings(const GuideEvent& guideEvent) {
    if (guideEvent.SurvivalMemo != 0)
        EncyclopediaSystem::SetMemoAvailable(EncyclopediaData::MemoType::Survival, guideEvent.SurvivalMemo);
    if (guideEvent.ActivateFaction != Shared::Faction::FactionType::Invalid)
        Connections::Frontend().Send(Messages::ActivateFaction{guideEvent.ActivateFaction});
}

// The event is taken by value because the routine outlives the call; the reference to its
// spotlight stays valid through that copy.
engine::Routine PlayGuideSystem::ShowGuideTooltip(EventPtr guideEvent) {
    constexpr float LongestShowing = 3600;
    const SpotlightTarget& spotlight = *guideEvent->SpotlightTarget;
    const auto finish = [this, guideEvent] {
        // The popup may close long after the guide has moved on, and then it must not finish a
        // later event.
        if (_currentEvent == guideEvent)
            OnGuideMsgFinished();
    };
    co_await engine::NextFrame();
    engine::SceneObject* target =
        UIManager::HasInstance() ? UIManager::Instance()->FindTransform(spotlight.id) : nullptr;
    auto* tooltip = target && UIManager::Popup() ? UIManager::Popup()->Tooltip<GuideTooltip>() : nullptr;
    if (!tooltip || (spotlight.title.empty() && spotlight.comment.empty())) {
        // An event that has lines is finished by them, so it can do without the popup.
        if (guideEvent->Messages.empty())
            finish();  // nobody could close what is not shown
        co_return;
    }
    tooltip->Set(std::string(T::_(spotlight.title)), std::string(T::_(spotlight.comment)));
    tooltip->CommentWidth = spotlight.comment_width;
    tooltip->Direction = static_cast<TooltipBase::TooltipDirection>(spotlight.direction);
    tooltip->SetDragLock(true);
    tooltip->Show(target, engine::Vec2(spotlight.x_offset, spotlight.y_offset), LongestShowing);
    tooltip->ModifyDrawPanel(*target);
    tooltip->LockSkip(GuideTooltip::SpotlightGuideUnskippableTime);
    // finish uses the system through a plain pointer, so the reference is asked first whether the
    // system still exists.
    tooltip->AddOnFinished([self = engine::Ref<PlayGuideSystem>(this), finish] {
        if (self)
            finish();
    });
    SoundManager::PlayEvent(GuideTooltipSoundName);
}

// --- How they end

void PlayGuideSystem::OnGuideMsgFinished() {
    // Everything has been said, so other flows may speak from here on. If to-dos are still open,
    // the event stays uncompleted and the next one in the queue takes the stage;
    // RestoreCurrentEvent can bring it back later.
    _isOverlappedEventAllowed = true;
    if (!_currentEvent->HasOpenToDo())
        CompleteEvent(*EventPtr(_currentEvent));
    else if (!_delayedEventQueue.empty())
        BeginDelayedEvent();
}

void PlayGuideSystem::FinishLines() {
    // Finishing one event can put the next on stage, which closes it again. The loop ends at a
    // blank event or at one that waits for its to-dos with nothing queued.
    while (!_isOverlappedEventAllowed)
        OnGuideMsgFinished();
}

// Ends an event and moves its flow on. It needn't be the current one: a to-do can complete it
// while another event is speaking. LeaveOut deals with lessons that haven't been listened to, and
// then nothing is left to do here.
void PlayGuideSystem::CompleteEvent(GuideEvent& guideEvent) {
    const FlowStackPtr flow = guideEvent.FlowStack;
    if (guideEvent.IsBlank() || LeaveOut(guideEvent))
        return;
    // Completed before its turn, it must not be played afterwards.
    std::erase_if(_delayedEventQueue, [&](const EventPtr& event) { return event.get() == &guideEvent; });
    // What comes next has been announced already.
    if (flow && flow->Notify) {
        // This is the second call for an event whose successor is waiting, so it opens that one
        // and returns before the name is recorded twice. The handler is copied because running it
        // takes the notice out of the flow.
        const auto open = flow->Notify->Clicked;
        return open();
    }
    _completedEvents.push_back(guideEvent.Name);
    RemoveToDos(guideEvent);
    // Must precede the next event: the click target and the highlights are switched off without
    // regard to who set them, so doing it later could take away those of the successor.
    RemoveHelperTargets(guideEvent);
    MoveToNextEvent(flow);
}

void PlayGuideSystem::CompleteCurrentEvent() {
    CompleteEvent(*EventPtr(_currentEvent));
}

// Some events need two calls: the first announces what comes next, the second opens it. A lesson whose turn comes later
// stays whatever is done.
void PlayGuideSystem::CompleteAllEvents() {
    constexpr int MostCalls = 3;
    int calls = 0;
    for (EventPtr before; !_currentEvent->IsBlank() && calls < MostCalls;) {
        // Counts the calls in a row that leave the same event current: 1, 2, 3, and back to 1 for
        // a new one. At 3 the loop gives up, so an event that doesn't move can't hold it forever.
        calls = _currentEvent == before ? calls + 1 : 1;
        before = _currentEvent;
        CompleteCurrentEvent();
    }
    Command().Event_UnLockPlayerMove();
}

void PlayGuideSystem::RemoveToDos(const GuideEvent& guideEvent) const {
    if (!guideEvent.ToDoCollection)
        return;
    // An event can be completed with to-dos still open, as CompleteAllEvents does. Marking them
    // makes HasOpenToDo false from now on.
    for (const auto& todo : guideEvent.ToDoCollection->ToDoList)
        todo->IsCompleted = true;
    ToDoListSystem::Instance().Remove(*guideEvent.ToDoCollection, false);
}

// Back to an event that waits for its to-dos: everything has been said.
void PlayGuideSystem::RestoreCurrentEvent() {
    for (const FlowStackPtr& flow : _flowStacks) {
        // A flow with a notice stands at an event that the player hasn't opened yet, so there is
        // nothing to return to.
        const bool isOpen = flow->Started && !flow->Notify;
        const auto* event = isOpen ? _eventDictionary.Find(flow->GetCurrent()) : nullptr;
        if (!event || (*event)->IsBlank())
            continue;
        // Set directly and not through SetCurrentEvent, which would show the chapter, give the
        // rewards and add the to-dos a second time. Only the pointers are renewed.
        _currentEvent = *event;
        _currentEvent->FlowStack = flow;
        return RefreshHelperTarget();
    }
}

bool PlayGuideSystem::IsTimely(const GuideEvent& guideEvent) const {
    const FlowStackPtr& flow = guideEvent.FlowStack;
    const auto* container = flow ? _flowDict.Find(flow->Name) : nullptr;
    const bool isFirst = container && (*container)->List.front() == guideEvent.Name;
    // The occasion concerns the first event alone; once the flow is under way, it no longer holds
    // anything back.
    if (isFirst && flow->Occasion && !flow->Occasion->IsPresent())
        return false;
    // A target marked is_needed holds the event back as long as its place is unknown, which
    // FindTargetPosition reports as zero.
    return std::ranges::none_of(guideEvent.HelperTargets, [this](const HelperTarget& target) {
        return target.is_needed && FindTargetPosition(target) == Vec3(0);
    });
}

int PlayGuideSystem::IndexOfDelayedEvent(std::string_view eventName) const {
    const auto found =
        std::ranges::find_if(_delayedEventQueue, [&](const auto& event) { return event->Name == eventName; });
    // 0 is the event that plays next.
    return found == _delayedEventQueue.end() ? -1 : static_cast<int>(found - _delayedEventQueue.begin());
}

// --- Where they point

void PlayGuideSystem::RefreshHelperTarget() {
    const auto& todos = _currentEvent->ToDoCollection;
    // An event without to-dos points at once, one with to-dos only when its collection is ready.
    if (!todos || todos->IsReady())
        for (const HelperTarget& target : _currentEvent->HelperTargets)
            ApplyHelperTarget(*_currentEvent, target);
}

// A type that is none of these is passed over silently, as is a target whose part of the interface
// can't be found.
void PlayGuideSystem::ApplyHelperTarget(const GuideEvent& guideEvent, const HelperTarget& target) const {
    if (target.IsArrow()) {
        PointAt(guideEvent, FindTargetPosition(target));
    } else if (target.type == "click") {
        if (auto* helper = UIManager::FindScript<PlayGuideHelperGroup>())
            helper->EnableClickTarget(ClickTarget::Factory::Create(target.id, target.click_targets));
    } else if (target.type == "tooltip") {
        engine::SceneObject* object =
            UIManager::HasInstance() ? UIManager::Instance()->FindTransform(target.id) : nullptr;
        auto* tooltip = object && UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
        if (!tooltip)
            return;
        tooltip->Set({}, std::string(T::_(target.text)));
        tooltip->Direction = TooltipBase::TooltipDirection::Horizontal;
        tooltip->Show(object, engine::Vec2(0), target.duration);
    }
}

// An event without to-dos points under its own name.
std::string PlayGuideSystem::PointerKeyOf(const GuideEvent& guideEvent) {
    // Setting and clearing an arrow both use this key, so they have to agree on it. All arrows of
    // one event share it.
    return guideEvent.ToDoCollection ? guideEvent.ToDoCollection->Key() : guideEvent.Name;
}

void PlayGuideSystem::PointAt(const GuideEvent& guideEvent, const Vec3& position) {
    auto* navigation = UIManager::FindScript<UI::NavigateGroup>();
    // Zero means an unknown place and sets no arrow.
    if (navigation && position != Vec3(0))
        navigation->Point().SetTarget(PointerKeyOf(guideEvent), guideEvent.NPCType, {}, position);
}

void PlayGuideSystem::RemoveHelperTargets(const GuideEvent& guideEvent) {
    auto* navigation = UIManager::FindScript<UI::NavigateGroup>();
    auto* helper = UIManager::FindScript<PlayGuideHelperGroup>();
    // Tooltips aren't taken down here; they were given their duration when shown.
    for (const HelperTarget& target : guideEvent.HelperTargets)
        if (target.IsArrow() && navigation)
            navigation->Point().ClearTarget(PointerKeyOf(guideEvent));
        else if (target.type == "click" && helper)
            helper->DisableClickTarget();
    if (UIManager::HasInstance())
        for (const std::string& path : guideEvent.HighLightTargets)
            UIManager::Instance()->HighlightSprite(path, false);
}

// Zero for a place that is not known.
Vec3 PlayGuideSystem::FindTargetPosition(const HelperTarget& target) const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const TerrainA6* terrain = TerrainA6::HasInstance() ? TerrainA6::Instance() : nullptr;
    // Without a player or a terrain every place is unknown, so an event that needs one isn't
    // timely yet.
    if (!player || !terrain)
        return Vec3(0);
    if (target.type == "biome")
        return terrain->GetNearestBiome(TerrainDataHelper::ParseBiome(target.id), player->CurrentPosition());
    if (target.type == "natural")
        return terrain->GetNearestNaturalObject(TerrainDataHelper::ParseEntityTypes(target.id),
                                                player->CurrentPosition());
    if (target.type == "immovable") {
        // This comes to 200 units a tile.
        constexpr float Reach = 9600;  // 48 tiles
        auto* found = Logic::PlayGuide::Util::GetNearImmovable(TerrainDataHelper::ParseEntityTypes(target.id), Reach);
        return found ? found->InteractionPosition() : Vec3(0);
    }
    if (target.type == "tile") {
        // "12, 34" becomes the tile (12, 34).
        const auto parts = Utils::Extensions::SplitAndTrim(target.id, ',');
        const Point2 tile = parts.size() == 2
                                ? Point2(Utils::Extensions::ToInt(parts[0]), Utils::Extensions::ToInt(parts[1]))
                                : Point2();
        return TerrainA6::TilePositionToClientPosition(tile, true);
    }
    // Reached by "nearest_poi". The answer comes later through OnNearestPOI, so this call returns
    // the place from the last answer, or zero before the first. IsTimely may therefore say no at
    // first and yes when Announce asks again a second later.
    Connections::Frontend().Send(
        Messages::RequestNearestPOI{Utils::Extensions::ToEnum(target.id, PointOfInterest::Port), player->CurrentTile});
    return _lastNearestPoi == Point2() ? Vec3(0) : TerrainA6::TilePositionToClientPosition(_lastNearestPoi, true);
}

void PlayGuideSystem::OnNearestPOI(const Messages::NearestPOI& message) {
    // An answer without a tile leaves the last known place as it is.
    if (!message.Tile)
        return;
    _lastNearestPoi = *message.Tile;
    const auto& targets = _currentEvent->HelperTargets;
    // Only the first target is looked at, so "nearest_poi" has to head the list for the arrow to
    // be set when the answer arrives. The event may have changed since the request; the one that
    // is current now gets the arrow.
    if (!targets.empty() && targets.front().type == "nearest_poi")
        PointAt(*_currentEvent, TerrainA6::TilePositionToClientPosition(_lastNearestPoi, true));
}
