/*
 * Turns the playback of motions into events: about thirty times a second of game time it compares
 * the clip and time of its target with those of the last pass and performs the events in between.
 * A change of clip, or a jump back in one that does not loop, ends one motion and begins another.
 * Ending performs the IsFinally events that were not reached and then stops the particles and
 * sounds marked RemoveEnded. _prevAnimInfo carries the state from pass to pass, and the lists of
 * reserved and spent events belong to the current motion.
 */
#include "render/animation/AnimationEventController.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "render/animation/AnimationEventInfo.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

using engine::Time;

REFLECT_COMPONENT(AnimationEventController, engine::Component,
                  FIELDS(AnimationEventResource, AnimationEventResourceShared), CALLS())

namespace {
constexpr float Interval = 0.033f;       // of game time
constexpr float BeforeTheStart = -0.1f;  // so that events at the very start count
}

// Leaves the table null if no resource is named or the data does not exist yet; Process then tries
// again on each pass.
void AnimationEventController::Load() {
    if (AnimationEventData* data = AnimationEventResource.empty() ? nullptr : AnimationEventData::Instance())
        _animationEvents = data->LoadAnimationEvent(AnimationEventResource, AnimationEventResourceShared);
}

void AnimationEventController::Reload() {
    if (AnimationEventData* data = AnimationEventResource.empty() ? nullptr : AnimationEventData::Instance())
        _animationEvents = data->Reload(AnimationEventResource, AnimationEventResourceShared);
}

void AnimationEventController::ForceApply(std::string_view motionName, std::span<const AnimationEventInfo> events) {
    if (_animationEvents)
        AnimationEventData::Instance()->ForceApply(*_animationEvents, motionName, events);
}

// The first fitting component wins, in the order in which the object holds them.
IAnimationEventPlayable* AnimationEventController::FindAnimEventPlayable(const engine::SceneObject& object) {
    for (const auto& component : object.Components())
        if (auto* playable = dynamic_cast<IAnimationEventPlayable*>(component.get()))
            return playable;
    return nullptr;
}

void AnimationEventController::OnFrame() {
    // At 60 frames a second this lets every second frame through. Events are therefore performed
    // slightly late, and timePassed says by how much.
    if (Time::Now - _lastProcessTime < Interval)
        return;
    Process();
    _lastProcessTime = Time::Now;
}

void AnimationEventController::Process() {
    if (!_animationEvents)
        Load();
    if (!_targetPlayable)
        _targetPlayable = FindAnimEventPlayable(Object());
    // _prevAnimInfo is left alone here, so if the same clip is still playing when events are
    // allowed again, those in the gap are made up for.
    if (!_animationEvents || !_targetPlayable || _targetPlayable->AnimationEventProhibited())
        return;
    const AnimationClipInfo info = _targetPlayable->GetCurrentAnimationClipInfo();
    if (info.Name.empty())
        return;
    const float toTime = info.OriginalTime();
    float fromTime = _prevAnimInfo.OriginalTime();
    if (info.Name != _prevAnimInfo.Name) {
        // The order matters: the old motion ends at its last known time before the new one
        // reserves its own events in the same list.
        OnEndMotion(fromTime);
        RemoveProps([](const LocatedPropInfo& prop) { return prop.AutoRemoveAtMotionChanged; });
        OnBeginMotion(info.Name);
        AnimEventMotionChanged();
        fromTime = BeforeTheStart;
    } else if (toTime < fromTime) {
        // With a length of 1, going from 0.9 to 0.1 performs what lies after 0.9 up to 1 and then
        // what lies up to 0.1. A new round is not a new motion, so IsOnce events stay spent.
        if (info.IsLoop) {
            EmitAnimEvents(info.Name, fromTime, _prevAnimInfo.Length);
        } else {
            OnEndMotion(fromTime);
            OnBeginMotion(info.Name);
        }
        fromTime = BeforeTheStart;
    }
    EmitAnimEvents(info.Name, fromTime, toTime);
    _prevAnimInfo = info;
}

void AnimationEventController::EmitAnimEvents(const std::string& motionName, float fromTime, float toTime) {
    const auto motion = _animationEvents->find(motionName);
    if (motion == _animationEvents->end())
        return;
    for (const Event& event : motion->second) {
        // The events are sorted by frame, so the first one beyond the span ends the search.
        const float time = event->Time();
        if (time > std::max(fromTime, toTime))
            break;
        // The lower end is excluded and the upper included, so an event on the border of two
        // passes happens once. One at 0.50 in a span from 0.48 to 0.52 gets a timePassed of 0.02.
        if (time > std::min(fromTime, toTime)) {
            EmitSingleAnimEvent(event, std::max(fromTime, toTime) - time);
            // Reached in the ordinary way, it must not come again when the motion ends.
            std::erase(_reservedFinallyEvents, event);
        }
    }
}

void AnimationEventController::EmitSingleAnimEvent(const Event& event, float timePassed) {
    if (event->IsOnce) {
        if (std::ranges::count(_onceExcutedEvents, event))
            return;
        _onceExcutedEvents.push_back(event);
    }
    Perform(event, timePassed);
}

void AnimationEventController::OnBeginMotion(const std::string& motionName) {
    _onceExcutedEvents.clear();
    const auto motion = _animationEvents->find(motionName);
    if (motion != _animationEvents->end())
        std::ranges::copy_if(motion->second, std::back_inserter(_reservedFinallyEvents), &AnimationEventInfo::IsFinally,
                             [](const Event& event) -> const AnimationEventInfo& { return *event; });
}

void AnimationEventController::OnEndMotion(float endTime) {
    // The list is emptied before anything is performed. Events with RemoveEnded are left out
    // because they would be stopped again just below. For one at 0.9 in a motion cut off at 0.4,
    // timePassed is -0.5.
    for (const Event& event : std::exchange(_reservedFinallyEvents, {}))
        if (!event->RemoveEnded)
            EmitSingleAnimEvent(event, endTime - event->Time());
    _onceExcutedEvents.clear();
    StopRemoveEndedEvents();
}

void AnimationEventController::StopRemoveEndedEvents() {
    for (const int id : std::exchange(_removeEndedParticleIds, {}))
        ParticleManager::Stop(id, true);
    for (const std::uint32_t id : std::exchange(_removeEndedSoundIds, {}))
        SoundManager::StopEvent(id, 0);
}

void AnimationEventController::KeepParticle(int id, bool removeEnded) {
    if (id != ParticleManager::Invalid && removeEnded)
        _removeEndedParticleIds.push_back(id);
}

void AnimationEventController::KeepSound(std::uint32_t id, bool removeEnded) {
    if (id != SoundManager::InvalidInstanceId && removeEnded)
        _removeEndedSoundIds.push_back(id);
}

// Whoever slowed the world down and goes lets it run again.
void AnimationEventController::OnDisable() {
    if (_hasChangedTime)
        Time::Scale = 1;
    _hasChangedTime = false;
}

void AnimationEventController::OnDestroy() {
    UnlocateAllProps();
    StopRemoveEndedEvents();
}
