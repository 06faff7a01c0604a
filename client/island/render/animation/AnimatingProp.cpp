/*
 * Plays the clips of a prop by name through the clip player found among its children. CrossFade
 * does the work for Play too and remembers the motion's name; the queries look the state up anew
 * by that name, so no pointer to it is kept.
 */
#include "render/animation/AnimatingProp.h"

#include <cmath>

#include "engine/animation/ClipPlayer.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"

using engine::ClipState;
using engine::WrapMode;

REFLECT_COMPONENT(AnimatingProp, engine::Component, FIELDS(), CALLS())

engine::ClipPlayer* AnimatingProp::Anim() const {
    return Object().GetInChildren<engine::ClipPlayer>();
}

ClipState* AnimatingProp::GetCurAnimState() {
    return Anim() && !_curAnimStateName.empty() ? Anim()->Find(_curAnimStateName) : nullptr;
}

float AnimatingProp::CrossFade(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                               float playbackRate) {
    engine::ClipPlayer* player = Anim();
    ClipState* state = player ? player->Find(motionName) : nullptr;
    // An unknown motion clears the name, so GetCurAnimState then gives null, though the clip that
    // was playing isn't stopped here.
    _curAnimStateName = state ? motionName : std::string_view();
    if (!state)
        return 0;
    if (fadeTime != 0)
        player->CrossFade(motionName, fadeTime);
    else
        player->Play(motionName);
    // Set after the player's own call, so that these values are the ones that hold.
    state->Enabled = true;
    state->Weight = 1;
    state->Wrap = loop ? WrapMode::Loop : WrapMode::Default;
    state->Time = beginTime;
    state->Speed = playbackRate;
    return state->Length();
}

WrapMode AnimatingProp::GetWrapMode(std::string_view motionName) {
    const ClipState* state = Anim() ? Anim()->Find(motionName) : nullptr;
    return state ? state->Clip->Wrap : WrapMode::Default;
}

AnimationClipInfo AnimatingProp::GetCurrentAnimationClipInfo() {
    const ClipState* state = GetCurAnimState();
    // A state that is no longer enabled counts as no motion at all.
    if (!state || !state->Enabled)
        return {};
    const float length = state->Length();
    // Time can run past the length when a clip loops: 2.5 s into a clip of 1 s is reported as 0.5.
    // The check on the length avoids a remainder by zero, which is not a number.
    return {.Name = _curAnimStateName,
            .AnimTime = length > 0 ? std::fmod(state->Time, length) : 0,
            .Length = length,
            .IsLoop = state->Wrap == WrapMode::Loop};
}

engine::Vec3 AnimatingProp::GetCurrentPosition() const {
    return Place().Position();
}
