#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Widget;
}

// A picture that belongs to the text of the label above it: without a text it isn't seen.
class ShownWithText : public engine::Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ShownWithText)

private:
    engine::Ref<engine::ui::Widget> _picture;
    engine::Ref<engine::ui::Label> _label;
};
