#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"

// A set of movements that several bodies share, each as "models/person_male/M_Barehand_Stand".
struct AnimationClipResource {
    std::vector<std::string> Clips;
    REFLECTED
};
