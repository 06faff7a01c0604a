/*
 * Registers the player's combat values, body parts, level thresholds and jobs for reflection. The
 * static BoundRadius isn't listed, as it belongs to no single record; only the bound_radius of the
 * entity is.
 */
#include "gamedata/Players.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Barehands, attack_type, attack_cooltime, accuracy_type, weapon_framework, action_policies, range, critical,
        atk_ratio, accuracy_ratio)
REFLECT(BodyParts, dodge_ratio, defense_ratio, max_hp)
REFLECT(PlayerEntity, bare_hands, actions, body_parts, bound_radius)
REFLECT(PlayerEntityContainer, player)
REFLECT(PlayerStatistics, level_thresholds)
REFLECT(Job, category_levels, description)
REFLECT_MAP(JobsYaml)
}
