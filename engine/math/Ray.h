/*
 * A starting point and a direction, which whoever fills it must normalise.
 */
#pragma once

#include "engine/math/Vectors.h"

namespace engine {

struct Ray {
    Vec3 Origin{0};
    Vec3 Direction{0, 0, 1};  // unit length
};
}
