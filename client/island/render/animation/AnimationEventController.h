/*
 * Declares the component that performs the events of an object's motions, with the state it keeps
 * between frames. OnFrame leads through Process and EmitAnimEvents to Perform, which hands each
 * event to the method for its command. What outlasts a command is remembered here, as ids of
 * particles and sounds, trails by path and placed props, so that the end of a motion, a later
 * event or OnDestroy can take it back.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "render/animation/AnimationEventData.h"
#include "render/animation/IAnimationEventPlayable.h"

namespace engine {
class Document;
}

// Lets the effects of motions happen: it watches what its object plays, and acts at the frames that have events.
class AnimationEventController : public engine::Component {
public:
    // Raised after the old motion has ended and the new one has begun, but before the first events
    // of the new one.
    engine::Signal<> AnimEventMotionChanged;

    void Load();
    void Reload();  // its documents, after a change
    void ForceApply(std::string_view motionName, std::span<const AnimationEventInfo> events);
    static IAnimationEventPlayable* FindAnimEventPlayable(const engine::SceneObject& object);
    void UnlocateAllProps() {
        RemoveProps([](const LocatedPropInfo&) { return true; });
    }

    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(AnimationEventController)

private:
    using Event = std::shared_ptr<const AnimationEventInfo>;
    // One placed prop, entered when it is requested and not only when it is built.
    struct LocatedPropInfo {
        int Id;
        std::string Path;
        engine::Ref<engine::SceneObject> PropObject;  // null while its template is on its way
        bool AutoRemoveAtMotionChanged;
    };

    void Process();
    void EmitAnimEvents(const std::string& motionName, float fromTime, float toTime);
    void EmitSingleAnimEvent(const Event& event, float timePassed);
    void OnBeginMotion(const std::string& motionName);
    void OnEndMotion(float endTime);
    void StopRemoveEndedEvents();

    // What the commands do.
    void Perform(const Event& event, float timePassed);
    void EmitParticle(const AnimationEventInfo& event, const std::string& path);
    void EmitParticleNew(const AnimationEventInfo& event, const std::string& path);
    void EmitSound(const AnimationEventInfo& event);
    void EmitSoundEvent(const AnimationEventInfo& event);
    void EmitVibrate(const AnimationEventInfo& event);
    void EmitCustomCmd(const AnimationEventInfo& event);
    void EmitLandingEffect(const AnimationEventInfo& event);
    void EmitIntegratedEffect(const Event& event);
    void TurnOnTrail(const Event& event, float timePassed);
    void TrailEmitted(const Event& event, engine::SceneObject& trail, float timePassed);
    void TurnOffTrail(const std::string& path);
    void CameraShake(const AnimationEventInfo& event);
    void CameraZoom(const AnimationEventInfo& event);
    engine::Routine CoModifyPlaybackRatio(float destRatio, float duration);
    void LocateProp(const Event& event);
    engine::SceneObject& BuildProp(const AnimationEventInfo& event, const engine::Document& prefab) const;
    void RemoveProps(const std::function<bool(const LocatedPropInfo&)>& isMeant);

    engine::SceneObject& FindTargetBone(const std::string& boneName) const;
    engine::Quat GetEmitRotation(const AnimationEventInfo& event, bool followTarget,
                                 const engine::SceneObject* bone) const;
    float DistanceToLocalPlayer() const;
    void KeepParticle(int id, bool removeEnded);
    void KeepSound(std::uint32_t id, bool removeEnded);

    std::string AnimationEventResource;        // a document
    std::string AnimationEventResourceShared;  // one that many share

    // Shared with other controllers that use the same documents, hence const; changes go through
    // AnimationEventData.
    std::shared_ptr<const AnimationEventData::MotionTable> _animationEvents;
    IAnimationEventPlayable* _targetPlayable = nullptr;  // on the same object
    // Below zero by more than the interval, so that the first frame is processed even at time 0.
    float _lastProcessTime = -1;
    // The clip as of the last complete pass; its empty name at first makes any clip count as a new
    // motion.
    AnimationClipInfo _prevAnimInfo;
    // IsFinally events of the current motion that have not been performed yet.
    std::vector<Event> _reservedFinallyEvents;
    // IsOnce events already performed in this motion, compared by pointer and not by content.
    std::vector<Event> _onceExcutedEvents;
    // Stopped and forgotten at the end of the motion, like the sounds below.
    std::vector<int> _removeEndedParticleIds;
    std::vector<std::uint32_t> _removeEndedSoundIds;
    std::map<std::string, int> _activeTrails;  // particle ids by path
    std::vector<LocatedPropInfo> _attachedProps;
    int _lastPropId = 0;
    CoroutineBinder _timeScale;
    // True while this controller is answerable for Time::Scale, so that others being disabled do
    // not reset it.
    bool _hasChangedTime = false;
};
