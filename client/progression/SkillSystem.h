/*
 * Holds the parsed skill and reward tables for the player's skills; both pointers are null until
 * their Init method has run, and a later call replaces the table.
 */
#pragma once

#include "core/GameSystem.h"

namespace Yaml {
struct RewardYaml;
struct SkillYaml;
}

namespace Logic {

// The player's skills.
class SkillSystem : public GameSystem<SkillSystem> {
public:
    void InitSkillList(std::shared_ptr<const Yaml::SkillYaml> skills) { _skills = std::move(skills); }
    void InitSkillRewards(std::shared_ptr<const Yaml::RewardYaml> rewards) { _rewards = std::move(rewards); }

private:
    std::shared_ptr<const Yaml::SkillYaml> _skills;
    std::shared_ptr<const Yaml::RewardYaml> _rewards;
};
}
