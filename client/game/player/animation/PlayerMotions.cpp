/*
 * Chooses, fades and mixes the clips on a player's body, and turns root motion into movement of
 * the avatar. TryPlay stores a request in _asked and raises Changing, and BeginAsked later starts
 * it as a single clip or a blend tree. Update runs the fade timer, on whose end FinishChange
 * raises Changed, and sets the weights of an active tree. CarryAvatarAway compares the root bone
 * with its place in the frame before, so it has to run after the pose of the frame is set.
 */
#include "player/animation/PlayerMotions.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/RootMotionMovable.h"
#include "player/animation/PlayerAnimationClipManager.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using engine::WrapMode;

namespace {
constexpr float UsualFade = 0.1f;  // seconds

PlayerAnimationClipManager* Clips() {
    return PlayerAnimationClipManager::Instance();
}
}

engine::ClipPlayer* PlayerMotions::Anim() const {
    return _player.Anim();
}

std::string PlayerMotions::NameOf(std::string_view clip) const {
    return engine::Concat(_player.MotionPrefix(), clip);
}

void PlayerMotions::PlaySequence(float playbackRate, std::vector<std::string> clipNames) {
    _sequence.Start(_player, PlayOneByOne(playbackRate, std::move(clipNames)));
}

// Returns false and changes nothing when neither a clip nor a blend tree is found. A second call
// before BeginAsked replaces the first request.
bool PlayerMotions::TryPlay(const ClipInfo& clipInfo, float playbackRate) {
    const engine::ClipPlayer* anim = Anim();
    std::string name = NameOf(clipInfo.Clip);
    Asked argument{.IsValid = true, .Info = &clipInfo, .PlaybackRate = playbackRate};
    if (anim && Anim()->Find(name))
        argument.ClipName = name;
    else if (!anim || !Clips() || !(argument.Tree = Clips()->GetBlendTree(clipInfo.Clip)))
        return false;

    // The longer of the old fade-out and the new fade-in wins: 0.3 and 0.2 give 0.3. Only if the
    // result is negative does UsualFade apply; zero switches at once, as does a body that is not
    // rendered.
    float fade = std::max(_current ? _current->FadeOutTime : -1, clipInfo.FadeInTime);
    fade = !_player.WillBeRendered() ? 0 : fade < 0 ? UsualFade : fade;
    _asked = std::move(argument);
    _player.SetCurrentAnimClipName(std::move(name));
    _previous = _current;
    _next = &clipInfo;
    _fadeTime = _fadeTimer = fade;
    Changing();
    // Update acts only on a timer above zero, so a change without a fade has to be finished here.
    if (fade <= 0)
        FinishChange();
    return true;
}

std::string PlayerMotions::ToString() const {
    std::string text;
    if (const engine::ClipPlayer* anim = Anim())
        for (const auto& state : anim->States())
            if (state->Enabled && state->Weight > 0)
                text += engine::Concat(text.empty() ? "" : "\n", state->Clip->Name, ' ', state->Weight);
    return text;
}

void PlayerMotions::FinishChange() {
    _current = std::exchange(_next, nullptr);
    Changed();
}

// Takes its parameters by value because the routine goes on after PlaySequence has returned. A
// name that is unknown or cannot be played is skipped without a wait.
engine::Routine PlayerMotions::PlayOneByOne(float playbackRate, std::vector<std::string> clipNames) {
    for (const std::string& name : clipNames) {
        const ClipInfo* info = Clips() ? Clips()->GetPlayerAnimationClipInfo(name) : nullptr;
        if (!info || !TryPlay(*info, playbackRate))
            continue;
        const float fade = info->FadeOutTime < 0 ? UsualFade : info->FadeOutTime;
        // Wakes one fade early so that the next clip blends in over the tail: a Length of 2 and a
        // FadeOutTime of 0.25 wait 1.75 seconds.
        co_await engine::Seconds(std::max(info->Length - fade, 0.0f));
    }
}

void PlayerMotions::Update(bool mixesClips) {
    if (_fadeTimer > 0) {
        _fadeTimer -= Time::Delta;
        if (_fadeTimer <= 0)
            FinishChange();
    }
    if (_tree)
        MixTree(mixesClips);
}

void PlayerMotions::BeginAsked() {
    if (!_asked.IsValid)
        return;
    const Asked argument = std::exchange(_asked, {});
    _hasStarted = true;
    if (PlayerController::IsCutScenePlayed())
        return;  // the scene moves everybody
    const bool isLoop = argument.Info && argument.Info->IsLoop;
    if (argument.Tree) {
        BeginTree(*argument.Tree, isLoop);
    } else {
        EndTree();
        // The body has to be moved while the bone still has the old pose, so this comes before
        // PlayAnim.
        if (_isCarrying)
            AnchorToRootMotion();
        PlayAnim(argument.ClipName, isLoop, 0, argument.PlaybackRate, _fadeTime);
    }
}

float PlayerMotions::PlayAnim(const std::string& clipName, bool loop, float beginTime, float playbackRate,
                              float transitionTime) {
    engine::ClipPlayer* anim = Anim();
    engine::ClipState* state = anim ? anim->Find(clipName) : nullptr;
    if (!state)
        return 0;
    if (!loop && state->Enabled)
        anim->Stop(clipName);
    if (transitionTime > 0)
        anim->CrossFade(clipName, transitionTime);
    else
        anim->Play(clipName);
    state->Wrap = loop ? WrapMode::Loop : WrapMode::Once;
    state->Speed = playbackRate;
    if (beginTime > 0)
        state->Time = beginTime;
    return state->Length();
}

// --- Several clips at once

void PlayerMotions::BeginTree(const BlendTree& tree, bool isLoop) {
    engine::ClipPlayer* anim = Anim();
    for (const auto& state : anim->States())
        if (state->Enabled && state->Weight > 0)
            _fading.push_back({state.get(), state->Weight});
    _tree = &tree;
    _mixed.clear();
    for (const auto& node : tree.Clips) {
        engine::ClipState* state = anim->Find(NameOf(node.Clip));
        if (state) {
            state->IsAdditive = false;
            state->Wrap = isLoop ? WrapMode::Loop : WrapMode::Once;
            // A clip that the new tree uses too must leave _fading, or MixTree would set its
            // weight from the fade before blending it.
            std::erase_if(_fading, [&](const auto& fading) { return fading.State == state; });
        }
        _mixed.push_back({state, 0});
    }
}

void PlayerMotions::MixTree(bool mixesClips) {
    // The share of the new tree: with a _fadeTime of 0.2 and 0.05 left it is 0.75, so an old
    // weight of 0.6 sinks to 0.15. A finished fade gives 1 without dividing by a _fadeTime that
    // may be zero.
    const float arrived = _fadeTimer > 0 ? 1 - _fadeTimer / _fadeTime : 1;
    for (const auto& [state, weight] : _fading) {
        state->Weight = (1 - arrived) * weight;
        state->Enabled = arrived < 1;
    }
    if (arrived >= 1)
        _fading.clear();

    PlayerAnimationClipManager::CalcBlendTreeClipWeight(*_tree, _player, _mixed);
    const auto first = std::ranges::find_if(_mixed, [](const auto& blend) { return blend.State != nullptr; });
    if (first == _mixed.end())
        return;
    // All clips go in step.
    const float length = first->State->Length();
    // The first clip found sets the length for all: at a Time::Now of 7.5 and a length of 2, each
    // clip is put at 1.5.
    const float step = length > 0 ? std::fmod(Time::Now, length) : 0;
    for (const auto& [state, weight] : _mixed) {
        if (!state)
            continue;
        const float goal = arrived * (mixesClips ? weight : std::nearbyint(weight));
        state->Enabled = true;
        // A weight moves by at most Time::Delta per frame, so going from 0 to 1 takes at least a
        // second, however short the fade.
        state->Weight += std::clamp(goal - state->Weight, -Time::Delta, Time::Delta);
        state->Time = step;
    }
}

void PlayerMotions::EndTree() {
    if (!std::exchange(_tree, nullptr))
        return;
    // MixTree no longer runs once _tree is null, so clips that were still fading would keep their
    // last weight if they were not disabled here.
    for (const auto& fading : _fading)
        fading.State->Enabled = false;
    _fading.clear();
}

// --- What is known of the motion

bool PlayerMotions::IsPlaying() const {
    const engine::ClipPlayer* anim = Anim();
    return anim && (_asked.IsValid || anim->IsPlaying());
}

AnimationClipInfo PlayerMotions::CurrentClip() {
    // Worked out once per frame. Later calls in the same frame get the stored answer, even if
    // another clip has begun meanwhile.
    if (std::exchange(_clipFrame, Time::Frame) == Time::Frame)
        return _clip;
    _clip = {};
    engine::ClipPlayer* anim = Anim();
    const engine::ClipState* state =
        anim && !_player.CurrentAnimClipName().empty() ? anim->Find(_player.CurrentAnimClipName()) : nullptr;
    if (state && state->Enabled) {
        const float length = state->Length();
        _clip = {.Name = _player.CurrentAnimKeyName(),
                 .AnimTime = length > 0 ? std::fmod(state->Time, length) : 0,
                 .Length = length,
                 .IsLoop = state->Wrap == WrapMode::Loop,
                 .PlaybackRate = state->Speed};
    }
    return _clip;
}

// --- Motions that carry the avatar away

Vec3 PlayerMotions::RootPosition() const {
    const SceneObject* bone = _player.RootMotionTransform();
    return bone ? bone->Place().LocalPosition() : Vec3(0);
}

// Something of a motion that carried it away is still to be seen.
bool PlayerMotions::IsStillCarried() const {
    if (!_previous || !_previous->HasAnimTag(PlayerAnimationClipTag::RootMotion))
        return false;
    engine::ClipPlayer* anim = Anim();
    const engine::ClipState* state = anim ? anim->Find(NameOf(_previous->Clip)) : nullptr;
    return _fadeTimer > 0 || (state && state->Enabled);
}

// The body stays where the motion before has left it, and the next one begins there.
void PlayerMotions::AnchorToRootMotion() {
    SceneObject* bone = _player.RootMotionTransform();
    SceneObject* body = _player.MeshObjectTransform();
    if (!bone || !body || !(_player.HasAnimTag(PlayerAnimationClipTag::RootMotion) || IsStillCarried()))
        return;
    // The bone's world position is written back because moving the body also moves a bone that
    // hangs below it. With the body at (0, 0, 0) and the bone at (2, 1, 0), the body goes to (2,
    // 0, 0) and the bone stays.
    const Vec3 place = bone->Place().Position();
    body->Place().SetPosition({place.x, body->Place().Position().y, place.z});
    bone->Place().SetPosition(place);
    // Read again after the move, as the old local position would look like a step to
    // CarryAvatarAway.
    _rootPosition = bone->Place().LocalPosition();
    _player.RootMotionMovable().ResetRootMotionOffset(*body);
    _isCarrying = false;
}

void PlayerMotions::CarryAvatarAway() {
    SceneObject* bone = _player.RootMotionTransform();
    SceneObject* body = _player.MeshObjectTransform();
    if (!body || !bone || _player.IsRiding())
        return;
    const bool isCarrying = _player.HasAnimTag(PlayerAnimationClipTag::RootMotion);
    const Vec3 now = RootPosition();
    const engine::ClipState* state = Anim() ? Anim()->Find(_player.CurrentAnimClipName()) : nullptr;
    if (isCarrying && state && state->Enabled && _player.IsLocalPlayer() && !_player.IsServerSideMoveControl()) {
        // Both positions are local to the bone's parent, whose rotation turns the step into world
        // space. Height is left out, and a change of it by PathMovable is undone below.
        Vec3 delta = bone->Parent()->Place().Rotation() * (now - _rootPosition);
        delta.y = 0;
        if (delta != Vec3(0)) {
            _player.RootMotionDeltaUpdated(delta);
            const float height = _player.CurrentPosition().y;
            _player.PathMovable().Process();
            const Vec3 position = _player.CurrentPosition();
            _player.SetCurrentPosition({position.x, height, position.z});
        }
    }
    // Stored even when nothing is carried, so that the first step of a root motion covers just one
    // frame.
    _rootPosition = now;
    // The pose of this frame is from before the next motion begins.
    const bool wasUpdated = std::exchange(_isCarrying, isCarrying || IsStillCarried());
    if (wasUpdated || _isCarrying)
        _player.RootMotionMovable().LateUpdateRootMotion(*body);
    else
        _player.RootMotionMovable().ResetRootMotionOffset(*body);
}
