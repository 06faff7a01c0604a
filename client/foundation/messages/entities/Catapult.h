#pragma once

#include <string>

#include "core/Point2.h"
#include "core/WorldPosition.h"
#include "engine/types/Reflected.h"

namespace Messages {

struct FireProjectileFromVehicle {
    std::string EntityId;
    Point2 Tile;
    WorldPosition TargetPosition;
    REFLECTED_MESSAGE(203493)
};

// A catapult's shot, with the server times of its steps.
struct VehicleProjectileFired {
    std::string EntityId;
    WorldPosition TargetPosition;
    float ProjectileSpeed = 0;
    double PrepareAnimAt = 0;
    double FireAnimAt = 0;
    double ShootAt = 0;
    double WarnSince = 0;
    double WarnUntil = 0;
    double DmgAt = 0;
    float DmgRadius = 0;  // world units
    double CoolingUntil = 0;
    REFLECTED_MESSAGE(243178)
};

// Nobody sends or handles it.
struct CancelFiredProjectile {
    std::string EntityId;
    REFLECTED_MESSAGE(312098)
};
}
