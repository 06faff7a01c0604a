/*
 * Ties the motion tables of a creature to their reflected field names, and answers from them which
 * clips they hold, which clip stands under a key, and how long two clips take to blend. Each kind
 * of list element adds its own clips to a shared vector through CollectClips, so that Clips() can
 * walk lists of unrelated types with one generic lambda. The elements hand over their pointers as
 * they are, null or repeated, and the nulls go only at the end.
 */
#include "creatures/AnimalFrameworkResource.h"

#include <algorithm>

#include "engine/animation/Clip.h"
#include "engine/math/VectorTypes.h"
#include "engine/types/AssetType.h"
#include "engine/types/Reflect.h"

namespace AnimalMotions {

REFLECT(AnimationElem, key, motion)
REFLECT(AnimationElem3State, key, begin, during, end)
REFLECT(AnimationElemDirectional, key, front, back, left, right)
REFLECT(WeightedMotion, weight, motion, duration)
REFLECT(AnimationElemWeighted, key, elems)
REFLECT(Weighted3StateMotion, weight, begin, loopings, end)
REFLECT(AnimationElemWeighted3State, key, elems)
REFLECT(Condition, flag, enemy_distance_with_bound)
REFLECT(MoveMotionInfo, motion, rot_motion_cw, rot_motion_ccw, turn_reverse_motion, conditions, base_move_speed,
        rot_speed, playback_rate, rot_playback_rate)
REFLECT(MoveSet, name, motions)
REFLECT(AnimationElemMoveSet, key, elems)
REFLECT(ActionMeta, motion, bound_enemy, rot_speed)
REFLECT_ENUM(DamageType, Invalid, Melee, CircularArea, RectangularArea, Ranged)
REFLECT(AttackInfo, frame, sub_action_id, damage_type, radius, angles, rect_half_size, offset, damage_angle,
        use_target_origin)
REFLECT(AnimationElemAttack, key, meta, attack_info)

void AnimationElem::CollectClips(Clips& clips) const {
    clips.push_back(motion);
}
void AnimationElem3State::CollectClips(Clips& clips) const {
    clips.insert(clips.end(), {begin, during, end});
}
void AnimationElemDirectional::CollectClips(Clips& clips) const {
    clips.insert(clips.end(), {front, back, left, right});
}
void AnimationElemWeighted::CollectClips(Clips& clips) const {
    for (const WeightedMotion& elem : elems)
        clips.push_back(elem.motion);
}
void AnimationElemWeighted3State::CollectClips(Clips& clips) const {
    // The order is begin, loopings, end, so an element with two loopings adds four entries.
    for (const Weighted3StateMotion& elem : elems) {
        clips.push_back(elem.begin);
        for (const WeightedMotion& looping : elem.loopings)
            clips.push_back(looping.motion);
        clips.push_back(elem.end);
    }
}
void AnimationElemMoveSet::CollectClips(Clips& clips) const {
    // Adds four pointers for each motion, set or not: two sets of three motions give 2 × 3 × 4 =
    // 24 entries before Clips() drops the nulls.
    for (const MoveSet& elem : elems)
        for (const MoveMotionInfo& info : elem.motions)
            clips.insert(clips.end(), {info.motion, info.rot_motion_cw, info.rot_motion_ccw, info.turn_reverse_motion});
}
void AnimationElemAttack::CollectClips(Clips& clips) const {
    clips.push_back(meta.motion);
}
}

REFLECT(AnimalFrameworkResource, normal_motions, normal_3states, weighted_motions, weighted_3states, move_sets,
        comabt_motions, combat_directions, combat_3states, combat_attacks, etc_motions)
REFLECT(AnimationBlendingInfo::Data, FadeOutTime, FadeInTime)
REFLECT(AnimationBlendingInfo, Clips)

AnimalMotions::Clips AnimalFrameworkResource::Clips() const {
    AnimalMotions::Clips clips;
    // The fold over the comma runs through the lists from left to right. A list that is added to
    // the resource has to be named in the call below too, or its clips are left out.
    const auto collect = [&](const auto&... lists) {
        (std::ranges::for_each(lists, [&](const auto& elem) { elem.CollectClips(clips); }), ...);
    };
    collect(normal_motions, normal_3states, weighted_motions, weighted_3states, move_sets, comabt_motions,
            combat_directions, combat_3states, combat_attacks, etc_motions);
    // Motions that are not set arrive as null pointers. A clip that two elements share stays in
    // twice.
    std::erase(clips, nullptr);
    return clips;
}

AnimalMotions::ClipPtr AnimalFrameworkResource::FindClipFromKeyName(std::string_view key) const {
    // With duplicate keys the first one wins. The result is also null when the key exists but has
    // no motion, so callers have to test it either way.
    const auto found = std::ranges::find(normal_motions, key, &AnimalMotions::AnimationElem::key);
    return found == normal_motions.end() ? nullptr : found->motion;
}

float AnimationBlendingInfo::GetFadeTime(std::string_view fadeInClip, std::string_view fadeOutClip) const {
    if (fadeInClip.empty() || fadeOutClip.empty())
        return DefaultFadeTime;
    const Data in = Clips.Get(fadeInClip), out = Clips.Get(fadeOutClip);
    // A motion that begins at once overrules the other's fade-out; otherwise the longer time
    // counts. In 0.3 and out 0.5 give 0.5, while in -1 and out 0.5 give 0.
    return in.FadeInTime <= -1 ? 0 : std::max(in.FadeInTime, out.FadeOutTime);
}
