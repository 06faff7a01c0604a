#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Label;
class Sprite;
}

// Whether the player runs after his target or holds his place.
class ChaseSwitch : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<> Clicked;

    void Set(bool chase, bool instant);

    void OnClick() override { Clicked(); }

    REFLECTED_COMPONENT(ChaseSwitch)

private:
    engine::Ref<engine::SceneObject> _upper;  // the knob
    float _moveWidth = 50;                    // from the middle
    engine::Ref<engine::ui::Sprite> _chaseSprite;
    engine::Ref<engine::ui::Sprite> _holdSprite;
    engine::Ref<engine::ui::Label> _chaseLabel;
    engine::Ref<engine::ui::Label> _holdLabel;
};
