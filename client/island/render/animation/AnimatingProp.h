#pragma once

#include <string>
#include <string_view>

#include "engine/animation/Clip.h"
#include "engine/objects/Component.h"
#include "render/animation/IAnimationEventPlayable.h"

namespace engine {
class ClipPlayer;
class ClipState;
}

// Something that plays motions by name. Lengths are in seconds, 0 for a motion that it does not have.
class IMotionPlayable {
public:
    virtual ~IMotionPlayable() = default;

    virtual engine::ClipState* GetCurAnimState() = 0;
    virtual float Play(std::string_view motionName, bool loop, float beginTime, float playbackRate) = 0;
    virtual float CrossFade(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                            float playbackRate) = 0;
    virtual engine::WrapMode GetWrapMode(std::string_view motionName) = 0;
    virtual void SetServerSideRootMotionEnable(bool /*enabled*/) {}
};

// A thing with clips of its own: a trap, a catapult, the box of a shop.
class AnimatingProp : public engine::Component, public IMotionPlayable, public IAnimationEventPlayable {
public:
    engine::ClipPlayer* Anim() const;

    engine::ClipState* GetCurAnimState() override;
    float Play(std::string_view motionName, bool loop, float beginTime, float playbackRate) override {
        return CrossFade(motionName, 0, loop, beginTime, playbackRate);
    }
    float CrossFade(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                    float playbackRate) override;
    engine::WrapMode GetWrapMode(std::string_view motionName) override;

    AnimationClipInfo GetCurrentAnimationClipInfo() override;
    engine::SceneObject& GetGameObject() override { return Object(); }
    engine::Vec3 GetCurrentPosition() const override;

    REFLECTED_COMPONENT(AnimatingProp)

private:
    std::string _curAnimStateName;
};
