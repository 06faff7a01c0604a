#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

// For scenes that others make: a button with an icon and a label that is as wide as its text.
class PrologueCustomButton : public engine::Component {
public:
    const std::string& GetText() const;
    void SetText(std::string_view text);
    // The first text for the first button, and so on. All of them become as wide as the widest needs to be.
    static void SetButtonsText(std::span<const std::string> texts, std::span<PrologueCustomButton* const> buttons);

    engine::Color GetColor() const;
    void SetColor(const engine::Color& color);
    void PressAnimation(bool press);

    REFLECTED_COMPONENT(PrologueCustomButton)

private:
    int Show(std::string_view text);  // gives the width that the label needs
    void SetLabelWidth(int width);

    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Sprite> _labelBg;
    engine::Ref<engine::ui::Widget> _labelWidget;
    engine::Ref<engine::ui::Sprite> _bg, _icon, _colorSprite;
    engine::Color _defaultColor{0, 0, 0, 0};  // the icon's, before it was pressed
};
