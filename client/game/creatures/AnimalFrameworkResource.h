#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace engine {
class Clip;
}

// The motions of one kind of creature, by what they are for. The servers' copy decides which one an animal shows; the
// client plays them by name, and looks up only how it stands and how it lies dead. Weights, speeds, conditions and
// what an attack hits are kept for the servers.
namespace AnimalMotions {

using ClipPtr = std::shared_ptr<const engine::Clip>;
using Clips = std::vector<ClipPtr>;

struct AnimationElem {
    std::string key;
    ClipPtr motion;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct AnimationElem3State {
    std::string key;
    ClipPtr begin, during, end;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct AnimationElemDirectional {
    std::string key;
    ClipPtr front, back, left, right;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct WeightedMotion {
    float weight = 1;
    ClipPtr motion;
    engine::Vec2 duration{1, 1};  // from, to; seconds
    REFLECTED
};

struct AnimationElemWeighted {
    std::string key;
    std::vector<WeightedMotion> elems;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct Weighted3StateMotion {
    float weight = 1;
    ClipPtr begin;
    std::vector<WeightedMotion> loopings;
    ClipPtr end;
    REFLECTED
};

struct AnimationElemWeighted3State {
    std::string key;
    std::vector<Weighted3StateMotion> elems;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct Condition {
    std::string flag = "leg_injury";
    std::string enemy_distance_with_bound = "<1000";
    REFLECTED
};

struct MoveMotionInfo {
    ClipPtr motion, rot_motion_cw, rot_motion_ccw, turn_reverse_motion;
    Condition conditions;
    float base_move_speed = 100;  // units a second
    float rot_speed = 60;         // degrees a second
    float playback_rate = 1;
    float rot_playback_rate = 1;
    REFLECTED
};

struct MoveSet {
    std::string name = "default_move_set";
    std::vector<MoveMotionInfo> motions;
    REFLECTED
};

struct AnimationElemMoveSet {
    std::string key;
    std::vector<MoveSet> elems;
    void CollectClips(Clips& clips) const;
    REFLECTED
};

struct ActionMeta {
    ClipPtr motion;
    bool bound_enemy = false;
    float rot_speed = 0;
    REFLECTED
};

enum class DamageType { Invalid = -1, Melee = 0, CircularArea = 1, RectangularArea = 2, Ranged = 3 };
REFLECTED_ENUM(DamageType)

struct AttackInfo {
    int frame = 0;
    std::string sub_action_id;
    DamageType damage_type = DamageType::Melee;
    float radius = 100;
    engine::Vec2 angles{0};
    engine::Vec2 rect_half_size{0};
    engine::Vec2 offset{0};
    float damage_angle = 0;
    bool use_target_origin = false;
    REFLECTED
};

struct AnimationElemAttack {
    std::string key;
    ActionMeta meta;
    std::vector<AttackInfo> attack_info;
    void CollectClips(Clips& clips) const;
    REFLECTED
};
}

struct AnimalFrameworkResource {
    template <class T>
    using List = std::vector<T>;

    List<AnimalMotions::AnimationElem> normal_motions;  // "stand", "idle", "eat", "alert", "dead"
    List<AnimalMotions::AnimationElem3State> normal_3states;
    List<AnimalMotions::AnimationElemWeighted> weighted_motions;
    List<AnimalMotions::AnimationElemWeighted3State> weighted_3states;
    List<AnimalMotions::AnimationElemMoveSet> move_sets;
    List<AnimalMotions::AnimationElem> comabt_motions;  // as the documents spell it
    List<AnimalMotions::AnimationElemDirectional> combat_directions;
    List<AnimalMotions::AnimationElem3State> combat_3states;
    List<AnimalMotions::AnimationElemAttack> combat_attacks;
    List<AnimalMotions::AnimationElem> etc_motions;

    AnimalMotions::Clips Clips() const;  // all of them, those that are missing left out

    AnimalMotions::ClipPtr FindClipFromKeyName(std::string_view key) const;  // among the normal motions; may be null
    AnimalMotions::ClipPtr GetStandMotionClip() const { return FindClipFromKeyName("stand"); }
    AnimalMotions::ClipPtr GetDeadMotionClip() const { return FindClipFromKeyName("dead"); }

    REFLECTED
};

// How long a creature's motions take to pass into each other, by the names of the clips.
struct AnimationBlendingInfo {
    static constexpr float DefaultFadeTime = 0.3f;

    struct Data {
        float FadeOutTime = DefaultFadeTime;
        float FadeInTime = DefaultFadeTime;  // -1 for a motion that begins at once
        REFLECTED
    };
    engine::OrderedMap<std::string, Data> Clips;

    float GetFadeTime(std::string_view fadeInClip, std::string_view fadeOutClip) const;

    REFLECTED
};
