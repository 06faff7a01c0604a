#pragma once

#include <cstdint>
#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// A skill at one of its levels. Skills come in bundles of a base skill, "__base__", and its sub-skills.
struct Skill {
    std::string SkillId;  // the bundle's id
    std::int32_t Level = 0;
    std::string SubId;
    REFLECTED
};

// Learns the next level of a skill.
struct LearnSkill {
    std::string SkillId;
    std::int32_t Level = 0;
    std::string SubId;
    REFLECTED_MESSAGE(2048)
};

struct UntrainSkill {
    std::string SkillId;
    std::int32_t Level = 0;
    std::string SubId;
    REFLECTED_MESSAGE(2049)
};

// What the player tried to do takes a skill that is still to be learned.
struct SkillNeeded {
    std::string SkillId;
    std::int32_t Level = 0;
    std::string SubId;
    REFLECTED_MESSAGE(2449)
};
}
