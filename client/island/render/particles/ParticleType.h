#pragma once

#include <string>
#include <string_view>

#include "engine/types/Reflected.h"

// The path of a particle effect, as scenes and tables give it.
struct ParticleType {
    std::string Path;

    operator std::string_view() const { return Path; }
    REFLECTED
};
