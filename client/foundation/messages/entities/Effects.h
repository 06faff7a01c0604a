#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/Pair.h"

namespace Messages {

// All effects that run on a player without end, each with the bone that it follows.
struct VisualEffects {
    std::string EntityId;
    std::vector<Pair<std::string, std::string>> Effects;
    std::optional<std::string> SkinEffect;
    REFLECTED_MESSAGE(123049871)
};

// An effect that a player shows once to those around.
struct ParticleEffect {
    std::string EntityId;
    std::string Path;
    std::string Bone;
    bool Follow = false;
    REFLECTED_MESSAGE(503)
};
}
