#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace engine {
class ClipState;
}

// What sort of motion a clip is, as a set.
enum class PlayerAnimationClipTag {
    Default = 0,
    Irrevocable = 1,  // others have to wait until it ends
    Run = 2,
    LookAtTarget = 4,
    Dead = 8,
    RootMotion = 16,  // it carries the player away
    Once = 32,
    WaterFlowResist = 64,  // rivers don't carry him along
    Riding = 128,
    Jump = 256,
    BushResist = 512,  // bushes don't slow him down
};
REFLECTED_ENUM(PlayerAnimationClipTag)

// The motions of players, as the documents in resources/animation describe them.
namespace Player::Animation {

enum class TransitionCondition { OnFinished = 0 };
REFLECTED_ENUM(TransitionCondition)

// What a state asks before it chooses a clip.
enum class StateClipCondition {
    Framework = 0,
    StandState = 1,
    PrevState = 2,
    IsMoving = 3,
    RunState = 4,
    IsInWater = 5,
    IsSwimming = 6,
    TargetSize = 7,
    Random = 8,
    IsWaterCarried = 9,
    IsBushWhack = 10,
    IsTired = 11,
    IsRoadRunning = 12,
    IsSleep = 13,
    IsNovice = 14,
};
REFLECTED_ENUM(StateClipCondition)

struct PlayerAnimationCondition {
    std::string Type;
    std::string Value;

    // What the texts mean, once they are read.
    int _conditionType = 0;
    std::vector<int> _values;
    REFLECTED

    int GetConditionType() const { return _conditionType; }  // a StateClipCondition or a TransitionCondition
    // Numbers of the enumeration that the condition is about, or a single number.
    const std::vector<int>& GetValues() const { return _values; }

    void InitForStateClip();
    void InitForTransition();
};

// What follows a clip: another one, or whatever a state chooses then. The condition's value is in seconds.
struct PlayerAnimationClipTrasitionInfo {
    std::string State;
    std::string Clip;
    std::vector<PlayerAnimationCondition> Conditions;
    REFLECTED
};

struct PlayerAnimationClipInfo {
    std::string Clip;  // without "M_" and "F_"; also the name of a blend tree
    bool IsLoop = false;
    float Length = 0;  // seconds
    PlayerAnimationClipTag Tag = PlayerAnimationClipTag::Default;
    float FadeOutTime = -1;  // -1 for the usual
    float FadeInTime = -1;
    std::string EquipAnimation;  // what the thing in hand plays meanwhile
    std::vector<PlayerAnimationClipTrasitionInfo> Transitions;

    // For a clip that a state may choose.
    std::vector<PlayerAnimationCondition> Conditions;
    std::string Parent;  // the state
    REFLECTED

    bool HasAnimTag(PlayerAnimationClipTag tag) const { return static_cast<int>(Tag) & static_cast<int>(tag); }
};
using PlayerAnimationStateClip = PlayerAnimationClipInfo;

struct PlayerAnimationStateInfo {
    std::string State;
    std::vector<PlayerAnimationStateClip> Clips;
    REFLECTED
};

struct PlayerAnimationBlendTreeNode {
    std::string Clip;
    float Param = 0;  // where the clip shows alone
    float Min = 0;    // where it has vanished, on either side
    float Max = 0;
    REFLECTED
};

// Several clips that are mixed by one number, such as the direction in which a fighter steps.
struct PlayerAnimationBlendTree {
    std::string Name;
    std::vector<PlayerAnimationBlendTreeNode> Clips;
    std::string Parameter;
    float ParamMin = 0;  // the range goes round, as angles do
    float ParamMax = 0;
    REFLECTED

    void CalcParameter();  // each clip vanishes where its neighbours show alone
};

struct PlayerAnimationBlendState {
    engine::ClipState* State = nullptr;
    float Weight = 0;
};
}
