#pragma once

#include "engine/objects/Component.h"

namespace engine {
class SpriteRenderer;
}

// The layer of a sprite that glows, more so at night.
class AdditiveSpriteModifier : public engine::Component {
public:
    void Initialize(engine::SpriteRenderer& sprite);
    void OnFrame() override;

    REFLECTED_COMPONENT(AdditiveSpriteModifier)

private:
    engine::Ref<engine::SpriteRenderer> _sprite;
    float _ratio = 0;
    float _direction = 1;
};
