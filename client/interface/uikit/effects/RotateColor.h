#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Widget;
}

// A spot of another colour that runs around the border of the widget beside it.
class RotateColor : public engine::Component {
public:
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(RotateColor)

private:
    void Recolor() const;
    float SideToRadian(float way) const;  // where it is after so much of the border, clockwise from the upper left

    float _speed = 100;              // units a second
    float _spotSize = 100;           // along the border
    engine::Color _color1;           // away from the spot
    engine::Color _color2{0, 0, 0};  // in its middle
    engine::Ref<engine::ui::Widget> _widget;
};
