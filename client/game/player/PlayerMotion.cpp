// The motions that the avatar of a player shows: clips, and several clips mixed.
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
using Player::Animation::PlayerAnimationBlendTree;

namespace {
// Used when both clips leave their fade time unset, which is a negative number.
constexpr float UsualFade = 0.1f;  // seconds

PlayerAnimationClipManager* Clips() {
    return PlayerAnimationClipManager::Instance();
}
}

// Only queues the motion: LateMotionUpdate starts the clip later, so a second call before then
// replaces the first. Returns false and changes nothing when the name leads to neither a clip nor
// a blend tree. The address of clipInfo is kept, so it must outlive the motion.
bool PlayerBehavior::TryPlayClip(const ClipInfo& clipInfo, float playbackRate) {
    const engine::ClipPlayer* anim = Anim();
    std::string name = engine::Concat(MotionPrefix(), clipInfo.Clip);
    PlayClipArgument argument{.IsValid = true, .Info = &clipInfo, .PlaybackRate = playbackRate};
    // A clip with the prefixed name wins over a blend tree. The tree is looked up by the plain
    // name, since InitAnimationBlendTree adds the prefix to each of its clips.
    if (anim && Anim()->Find(name))
        argument.ClipName = name;
    else if (!anim || !Clips() || !(argument.BlendTree = Clips()->GetBlendTree(clipInfo.Clip)))
        return false;

    // The longer of the two fades counts: a fade out of 0.3 and a fade in of 0.2 give 0.3. With -1
    // for both, UsualFade applies, while -1 and 0 give a hard cut. Nobody sees the fade of a body
    // that is not rendered, so that one changes at once.
    float fade = std::max(_currentClipInfo ? _currentClipInfo->FadeOutTime : -1, clipInfo.FadeInTime);
    fade = !WillBeRendered() ? 0 : fade < 0 ? UsualFade : fade;
    _playClipArgument = std::move(argument);
    SetCurrentAnimClipName(std::move(name));
    // Must come before OnMotionChangeFinished, which overwrites _currentClipInfo. Until the fade
    // ends, _currentClipInfo is still the old clip and _nextClipInfo the new one.
    _prevClipInfo = _currentClipInfo;
    _nextClipInfo = &clipInfo;
    // The timer runs down while the transition time keeps the full length, so that
    // CalcAnimationBlendTree can divide one by the other.
    _motionTransitionTime = _motionFadeTimer = fade;
    _playerEquipment.AnimMotionChanged();
    // CheckMotionState finishes only timers that are above zero, so a change without a fade has to
    // be finished here.
    if (fade <= 0)
        OnMotionChangeFinished();
    return true;
}

// One line for each clip that has a share in the pose, its name followed by its weight. Empty if
// there is no ClipPlayer.
std::string PlayerBehavior::CurrentActiveAnimationClipToString() const {
    std::string text;
    if (const engine::ClipPlayer* anim = Anim())
        for (const auto& state : anim->States())
            if (state->Enabled && state->Weight > 0)
                text += engine::Concat(text.empty() ? "" : "\n", state->Clip->Name, ' ', state->Weight);
    return text;
}

void PlayerBehavior::OnMotionChangeFinished() {
    _currentClipInfo = std::exchange(_nextClipInfo, nullptr);
    RefreshEquipmentModel();
    RefreshEquipmentAnim();
}

// Does nothing in combat mode or for an unknown name. A sequence from PlayMotionsForcely is not
// ended by this, so its next clip still takes over.
void PlayerBehavior::PlayMotionForcely(std::string_view clipName, float playbackRate) {
    if (_isCombatMode || !Clips())
        return;
    if (const ClipInfo* info = Clips()->GetPlayerAnimationClipInfo(clipName))
        TryPlayClip(*info, playbackRate);
}

void PlayerBehavior::PlayMotionsForcely(float playbackRate, std::vector<std::string> clipNames) {
    if (!_isCombatMode)
        _clipsSequence.Start(*this, PlayAnimationClipsSequence(playbackRate, std::move(clipNames)));
}

// Takes the names by value: the routine lives on after its caller has returned, and a reference
// would dangle at the first wait.
engine::Routine PlayerBehavior::PlayAnimationClipsSequence(float playbackRate, std::vector<std::string> clipNames) {
    for (const std::string& name : clipNames) {
        const ClipInfo* info = Clips() ? Clips()->GetPlayerAnimationClipInfo(name) : nullptr;
        // A clip that is unknown or cannot play is passed over without a wait.
        if (!info || !TryPlayClip(*info, playbackRate))
            continue;
        // The next clip starts one fade before the end, so that it blends with the tail of this
        // one: a clip of 2 seconds with no fade set waits 1.9. A clip shorter than its fade waits
        // 0, not a negative time.
        const float fade = info->FadeOutTime < 0 ? UsualFade : info->FadeOutTime;
        co_await engine::Seconds(std::max(info->Length - fade, 0.0f));
    }
}

void PlayerBehavior::CheckMotionState() {
    // The change is finished once, in the frame in which the timer reaches zero or passes it. This
    // runs before the blend tree, which reads the timer for its weights.
    if (_motionFadeTimer > 0) {
        _motionFadeTimer -= Time::Delta;
        if (_motionFadeTimer <= 0)
            OnMotionChangeFinished();
    }
    if (_currentBlendTree)
        CalcAnimationBlendTree();
}

void PlayerBehavior::LateMotionUpdate() {
    if (!_playClipArgument.IsValid)
        return;
    // Emptying the request makes sure that it starts one motion only. It is also used up during a
    // cut scene, so it does not start late when the scene is over.
    const PlayClipArgument argument = std::exchange(_playClipArgument, {});
    _motionStarted = true;
    if (PlayerController::IsCutScenePlayed())
        return;  // the scene moves everybody
    const bool isLoop = argument.Info && argument.Info->IsLoop;
    if (argument.BlendTree) {
        InitAnimationBlendTree(*argument.BlendTree, isLoop);
    } else {
        // The tree has to let go first, or CalcAnimationBlendTree would go on setting weights
        // against the new clip.
        ResetAnimationBlendTree();
        // Has to happen before PlayAnim, while the bone still has the place that the old motion
        // gave it.
        if (_rootMotionUpdated)
            AnchorToRootMotion();
        PlayAnim(argument.ClipName, isLoop, 0, argument.PlaybackRate, _motionTransitionTime);
    }
}

// Returns the length of the clip, not adjusted for playbackRate, or 0 if there is no such clip. A
// beginTime of 0 leaves the time of the clip as it is.
float PlayerBehavior::PlayAnim(const std::string& clipName, bool loop, float beginTime, float playbackRate,
                               float transitionTime) {
    engine::ClipPlayer* anim = Anim();
    engine::ClipState* state = anim ? anim->Find(clipName) : nullptr;
    if (!state)
        return 0;
    // A motion that plays once is stopped so that it can begin anew. A loop that is already
    // running is not interrupted.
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

void PlayerBehavior::InitAnimationBlendTree(const PlayerAnimationBlendTree& tree, bool isLoop) {
    // Not tested for null: TryPlayClip accepts a tree only if there is a ClipPlayer.
    engine::ClipPlayer* anim = Anim();
    // Notes the weight that each visible clip has now, as the fade scales down from there: 0.8
    // becomes 0.4 halfway through.
    for (const auto& state : anim->States())
        if (state->Enabled && state->Weight > 0)
            _fadeoutStates.push_back({state.get(), state->Weight});
    _currentBlendTree = &tree;
    _currentBlendStates.clear();
    for (const auto& node : tree.Clips) {
        engine::ClipState* state = anim->Find(engine::Concat(MotionPrefix(), node.Clip));
        if (state) {
            state->IsAdditive = false;
            state->Wrap = isLoop ? WrapMode::Loop : WrapMode::Once;
            // A clip that is also in the new tree must not stay in the fading list, which would
            // lower its weight and at last disable it while the tree wants it.
            std::erase_if(_fadeoutStates, [&](const auto& fading) { return fading.State == state; });
        }
        // A clip that was not found still gets an entry, with a null State, so that the entries
        // match tree.Clips one to one.
        _currentBlendStates.push_back({state, 0});
    }
}

void PlayerBehavior::CalcAnimationBlendTree() {
    // Share of the fade that is done, from 0 to 1: with 0.05 left of 0.2 it is 0.75. The timer and
    // the transition time are set together, so the divisor is above zero whenever the timer is.
    const float arrived = _motionFadeTimer > 0 ? 1 - _motionFadeTimer / _motionTransitionTime : 1;
    for (const auto& [state, weight] : _fadeoutStates) {
        state->Weight = (1 - arrived) * weight;
        state->Enabled = arrived < 1;
    }
    if (arrived >= 1)
        _fadeoutStates.clear();

    PlayerAnimationClipManager::CalcBlendTreeClipWeight(*_currentBlendTree, *this, _currentBlendStates);
    const auto first =
        std::ranges::find_if(_currentBlendStates, [](const auto& blend) { return blend.State != nullptr; });
    if (first == _currentBlendStates.end())
        return;
    // All clips go in step.
    const float length = first->State->Length();
    // The time comes from the clock and the length of the first clip found: at 12.5 with a length
    // of 2 it is 0.5. Length 0 is kept out because fmod by zero gives NaN.
    const float step = length > 0 ? std::fmod(Time::Now, length) : 0;
    for (const auto& [state, weight] : _currentBlendStates) {
        if (!state)
            continue;
        // Without interpolation each weight is rounded, so 0.7 counts as 1 and 0.3 as 0.
        const float goal = arrived * (_useAnimBlendTreeInterp ? weight : std::nearbyint(weight));
        state->Enabled = true;
        // A weight changes by at most the frame time, so going from 0 to 1 takes a full second
        // even if the fade is shorter.
        state->Weight += std::clamp(goal - state->Weight, -Time::Delta, Time::Delta);
        state->Time = step;
    }
}

// Disables only what was still fading out. The clips of the tree itself are left to PlayAnim,
// which follows in LateMotionUpdate. Without a tree it does nothing.
void PlayerBehavior::ResetAnimationBlendTree() {
    if (!std::exchange(_currentBlendTree, nullptr))
        return;
    for (const auto& fading : _fadeoutStates)
        fading.State->Enabled = false;
    _fadeoutStates.clear();
}

// --- What is known of the motion

bool PlayerBehavior::HasAnimTag(PlayerAnimationClipTag tag) const {
    const ClipInfo* info = LastPlayerClipInfo();
    return info && info->HasAnimTag(tag);
}

// A motion that still waits for LateMotionUpdate counts as playing, so there is no gap between
// request and start.
bool PlayerBehavior::IsAnimPlaying() const {
    const engine::ClipPlayer* anim = Anim();
    return anim && (_playClipArgument.IsValid || anim->IsPlaying());
}

AnimationClipInfo PlayerBehavior::GetCurrentAnimationClipInfo() {
    // Worked out at most once per frame. Later calls in the same frame get the stored answer, even
    // if another motion was requested in between.
    if (std::exchange(_lastAnimClipInfoCheckFrame, Time::Frame) == Time::Frame)
        return _curInfo;
    _curInfo = {};
    engine::ClipPlayer* anim = Anim();
    const engine::ClipState* state =
        anim && !CurrentAnimClipName().empty() ? anim->Find(CurrentAnimClipName()) : nullptr;
    if (state && state->Enabled) {
        // The time of a state may run past its length, so it is folded back: 5 in a clip of length
        // 2 gives 1.
        const float length = state->Length();
        _curInfo = {.Name = CurrentAnimKeyName(),
                    .AnimTime = length > 0 ? std::fmod(state->Time, length) : 0,
                    .Length = length,
                    .IsLoop = state->Wrap == WrapMode::Loop,
                    .PlaybackRate = state->Speed};
    }
    return _curInfo;
}

// --- Motions that carry the avatar away

Vec3 PlayerBehavior::RootMotionLocalPosition() {
    const SceneObject* bone = RootMotionTransform();
    return bone ? bone->Place().LocalPosition() : Vec3(0);
}

// Something of a motion that carried it away is still to be seen.
bool PlayerBehavior::IsStillCarried() const {
    if (!_prevClipInfo || !_prevClipInfo->HasAnimTag(PlayerAnimationClipTag::RootMotion))
        return false;
    engine::ClipPlayer* anim = Anim();
    const engine::ClipState* state = anim ? anim->Find(engine::Concat(MotionPrefix(), _prevClipInfo->Clip)) : nullptr;
    // The old clip counts while the fade lasts, and after that for as long as it is still enabled.
    return _motionFadeTimer > 0 || (state && state->Enabled);
}

// The body stays where the motion before has left it, and the next one begins there.
void PlayerBehavior::AnchorToRootMotion() {
    SceneObject* bone = RootMotionTransform();
    if (!bone || !_meshObject || !(HasAnimTag(PlayerAnimationClipTag::RootMotion) || IsStillCarried()))
        return;
    // Read before the body moves, since the bone may move along with it. Setting it again
    // afterwards keeps the bone where it was seen, while the body takes over x and z but keeps its
    // own height.
    const Vec3 place = bone->Place().Position();
    _meshObject->Place().SetPosition({place.x, _meshObject->Place().Position().y, place.z});
    bone->Place().SetPosition(place);
    // The local position is different now. With the old value, ProcessRootMotionMovements would
    // take the difference for a step and push the player away.
    _prevRootBoneLocalPos = bone->Place().LocalPosition();
    RootMotionMovable().ResetRootMotionOffset(*_meshObject);
    _rootMotionUpdated = false;
}

void PlayerBehavior::ProcessRootMotionMovements() {
    SceneObject* bone = RootMotionTransform();
    if (!_meshObject || !bone || IsRiding())
        return;
    const bool isCarrying = HasAnimTag(PlayerAnimationClipTag::RootMotion);
    const Vec3 now = RootMotionLocalPosition();
    const engine::ClipState* state = Anim() ? Anim()->Find(CurrentAnimClipName()) : nullptr;
    // Only the own player is moved by his clip, and only while the server does not control him.
    // For others the clip changes what is seen, not their position.
    if (isCarrying && state && state->Enabled && IsLocalPlayer() && !IsServerSideMoveControl()) {
        // The step since the last frame, turned from the space of the bone's parent into that of
        // the world. Its height is dropped, so a hop in the clip does not lift the player.
        Vec3 delta = bone->Parent()->Place().Rotation() * (now - _prevRootBoneLocalPos);
        delta.y = 0;
        if (delta != Vec3(0)) {
            RootMotionDeltaUpdated(delta);
            // Processing the path may change the height, so the one from before is put back.
            const float height = CurrentPosition().y;
            PathMovable().Process();
            const Vec3 position = CurrentPosition();
            SetCurrentPosition({position.x, height, position.z});
        }
    }
    // Stored also when nobody was moved, so that the first step after a change of control is that
    // of one frame and not a leap.
    _prevRootBoneLocalPos = now;
    // The pose of this frame is from before the next motion begins.
    const bool wasUpdated = std::exchange(_rootMotionUpdated, isCarrying || IsStillCarried());
    // The result of the last frame counts too, which gives one more update after the motion has
    // ended before the offset is reset.
    if (wasUpdated || _rootMotionUpdated)
        RootMotionMovable().LateUpdateRootMotion(*_meshObject);
    else
        RootMotionMovable().ResetRootMotionOffset(*_meshObject);
}
