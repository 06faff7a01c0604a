#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Player.h"
#include "shared/Skill.h"

namespace Yaml {

// How a player fights without a weapon.
struct Barehands {
    std::string attack_type;
    float attack_cooltime = 0;
    std::string accuracy_type;
    std::string weapon_framework;
    engine::OrderedMap<std::string, std::string> action_policies;
    float range = 0;
    float critical = 0;
    engine::OrderedMap<std::string, float> atk_ratio;
    float accuracy_ratio = 0;
    REFLECTED
};

struct BodyParts {
    float dodge_ratio = 0;
    engine::OrderedMap<std::string, float> defense_ratio;
    float max_hp = 0;
    REFLECTED
};

// What all players have as creatures of the world.
struct PlayerEntity {
    Barehands bare_hands;
    std::vector<std::string> actions;
    engine::OrderedMap<std::string, BodyParts> body_parts;
    float bound_radius = 0;

    static inline float BoundRadius = 0;  // of every player, once the data has been loaded
    REFLECTED
};

struct PlayerEntityContainer {
    PlayerEntity player;
    REFLECTED
};

struct PlayerStatistics : Singleton<PlayerStatistics> {
    std::vector<int> level_thresholds;
    REFLECTED
};

// What a new character can have been before.
struct Job {
    engine::OrderedMap<Shared::Skill::Category, int> category_levels;
    Gettext description;
    REFLECTED
};

struct JobsYaml : SingletonDict<Shared::Player::Job, Job> {
    REFLECTED
};
}
