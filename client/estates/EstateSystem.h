#pragma once

#include <memory>

#include "core/GameSystem.h"

class EstateInfo;

// Estates and what may be done on them.
class EstateSystem : public GameSystem<EstateSystem> {
public:
    std::shared_ptr<EstateInfo> CurrentEstate;  // where the player stands; null outside of estates
};
