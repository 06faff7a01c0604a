#pragma once

#include "engine/types/Reflected.h"

// What a flat picture in the world stands for.
enum class SpriteObjectType {
    Unspecified = -1,
    Grass,
    Puddle,
    Shrub,
    Rock,
    Pebble,
    Tree,
    TypeCount,
};
REFLECTED_ENUM(SpriteObjectType)

// How much room it takes on its tile. What is larger than Tiny holds up whoever walks through it.
enum class SpriteColliderSize { None, Tiny, Small, Medium, Large };
REFLECTED_ENUM(SpriteColliderSize)
