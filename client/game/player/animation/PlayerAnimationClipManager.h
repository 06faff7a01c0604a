#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "player/animation/PlayerAnimationGraph.h"

class PlayerBehavior;

// Knows all motions of players: what their names mean, which ones fit a state, and what follows them. The documents are
// read when somebody first asks.
class PlayerAnimationClipManager : public KSingleton<PlayerAnimationClipManager> {
public:
    using ClipInfo = Player::Animation::PlayerAnimationClipInfo;
    using StateInfo = Player::Animation::PlayerAnimationStateInfo;
    using Transition = Player::Animation::PlayerAnimationClipTrasitionInfo;
    using BlendTree = Player::Animation::PlayerAnimationBlendTree;
    using BlendState = Player::Animation::PlayerAnimationBlendState;

    void Reload();

    // Null for a name that nobody knows.
    const StateInfo* GetPlayerAnimationStateInfo(std::string_view state);
    const ClipInfo* GetPlayerAnimationClipInfo(std::string_view key, std::string_view state);
    // "Barehand_Stand" is a clip of that name, else the clip "Barehand" of the state "Stand".
    const ClipInfo* GetPlayerAnimationClipInfo(std::string_view motionName);
    const BlendTree* GetBlendTree(std::string_view key);
    static const Transition* GetTransitionCondition(std::span<const Transition> transitions,
                                                    Player::Animation::TransitionCondition type);

    // Whether the clip is meant by a state's name, its own, or both with a blank between them.
    bool CheckClip(const ClipInfo* clip, std::string_view value);
    int GetTagLevel(const ClipInfo* clip);  // a stronger clip does not give way to a weaker one

    // How much of each clip of the tree that player shows now.
    static void CalcBlendTreeClipWeight(const BlendTree& tree, const PlayerBehavior& player,
                                        std::span<BlendState> states);
    static std::optional<float> GetParameterValue(const PlayerBehavior& player, std::string_view parameter);

    REFLECTED_COMPONENT(PlayerAnimationClipManager)

private:
    void Load();

    std::string StateJson = "animation/player_states";
    std::string ClipJson = "animation/player_clips";
    std::string TagLevelJson = "animation/player_tag_levels";
    std::string BlendTreeJson = "animation/player_blend_trees";

    bool _isLoaded = false;
    std::vector<StateInfo> _animStates;
    std::vector<ClipInfo> _animClips;
    std::map<std::string, const ClipInfo*, std::less<>> _animClipsDict;
    std::map<PlayerAnimationClipTag, int> _tagLevel;
    std::vector<BlendTree> _blendTrees;
};
