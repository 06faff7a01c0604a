#pragma once

#include <memory>
#include <string>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace engine::ui {
class Atlas;
class Sprite;
}

// A picture with its colour, as layouts give it.
struct SpriteData {
    std::shared_ptr<engine::ui::Atlas> atlas;
    std::string sprite;
    engine::Color color{0, 0, 0, 0};  // fully clear keeps the colour of the sprite that shows it

    void Set(engine::ui::Sprite* target) const;

    REFLECTED
};
