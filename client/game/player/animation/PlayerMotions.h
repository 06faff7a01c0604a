#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "player/animation/PlayerAnimationGraph.h"
#include "render/animation/IAnimationEventPlayable.h"

namespace engine {
class ClipPlayer;
}
class PlayerBehavior;

// What the body of a player plays: one clip after the other, several mixed, and motions that carry the avatar away.
class PlayerMotions {
public:
    using ClipInfo = Player::Animation::PlayerAnimationClipInfo;
    using BlendTree = Player::Animation::PlayerAnimationBlendTree;

    explicit PlayerMotions(PlayerBehavior& player) : _player(player) {}

    engine::Signal<> Changing;  // another one fades in
    engine::Signal<> Changed;   // it has taken the place of the one before

    bool TryPlay(const ClipInfo& clipInfo, float playbackRate);
    void PlaySequence(float playbackRate, std::vector<std::string> clipNames);
    float PlayAnim(const std::string& clipName, bool loop, float beginTime, float playbackRate, float transitionTime);

    // In the order of a frame. Clips of a blend tree mix, or take turns.
    void Update(bool mixesClips);
    void BeginAsked();       // what was asked for in this frame
    void CarryAvatarAway();  // after the pose of this frame

    const ClipInfo* Current() const { return _current; }
    const ClipInfo* Last() const { return _next ? _next : _current; }
    bool HasStarted() const { return _hasStarted; }
    bool IsPlaying() const;
    AnimationClipInfo CurrentClip();
    std::string ToString() const;  // the clips that are mixed now, with their weights

private:
    // What begins to play at the end of the frame.
    struct Asked {
        bool IsValid = false;
        std::string ClipName;             // with "M_" or "F_"
        const BlendTree* Tree = nullptr;  // instead of a clip
        const ClipInfo* Info = nullptr;
        float PlaybackRate = 1;
    };

    engine::ClipPlayer* Anim() const;
    std::string NameOf(std::string_view clip) const;
    void FinishChange();
    engine::Routine PlayOneByOne(float playbackRate, std::vector<std::string> clipNames);
    void BeginTree(const BlendTree& tree, bool isLoop);
    void MixTree(bool mixesClips);
    void EndTree();
    bool IsStillCarried() const;
    void AnchorToRootMotion();
    engine::Vec3 RootPosition() const;

    PlayerBehavior& _player;
    Asked _asked;
    const ClipInfo* _current = nullptr;
    const ClipInfo* _next = nullptr;  // while it fades in
    const ClipInfo* _previous = nullptr;
    float _fadeTimer = 0;
    float _fadeTime = 0;
    bool _hasStarted = false;
    CoroutineBinder _sequence;

    const BlendTree* _tree = nullptr;
    std::vector<Player::Animation::PlayerAnimationBlendState> _mixed;
    std::vector<Player::Animation::PlayerAnimationBlendState> _fading;

    AnimationClipInfo _clip;
    int _clipFrame = -1;
    engine::Vec3 _rootPosition{0};  // in the frame before
    bool _isCarrying = false;
};
