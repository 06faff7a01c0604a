#pragma once

#include "engine/objects/Component.h"

// On templates of natural objects: how much they vary from tile to tile.
class PrefabSettings : public engine::Component {
public:
    int RandomYaw = 0;  // 0 for always the same, 1 for any, else so many directions
    float MinHeight = 0;
    float MaxHeight = 0;
    float MinSizeRatio = 1;
    float MaxSizeRatio = 1;

    REFLECTED_COMPONENT(PrefabSettings)
};
