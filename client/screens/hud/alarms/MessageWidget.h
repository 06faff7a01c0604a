#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class UISpriteLabel;
namespace engine::ui {
class Widget;
}

namespace UI::Alarm {

// One line of the system messages.
class MessageWidget : public engine::Component {
public:
    std::string Key;
    std::string Text;
    int Index = -1;  // its place in the column; -1 until it was laid out
    engine::Vec3 TargetPosition{0};

    // A line that is on screen keeps its beginning: only its end moves.
    void Set(std::string_view key, std::string_view text, float duration);
    void Wait(float seconds);  // that don't count, as nobody can read it
    bool UpdateAlpha();        // false when its time is over
    void UpdatePosition(float speed);
    engine::ui::Widget& Widget() const { return *_widget; }

    void OnDisable() override { _init = false; }

    REFLECTED_COMPONENT(MessageWidget)

private:
    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<UISpriteLabel> _textLabel;
    float Since = 0;  // game time
    float Until = 0;
    bool _init = false;  // it is on screen
};
}
