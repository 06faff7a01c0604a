/*
 * Declares the two buttons of the cheat panels. The small one only passes presses and clicks on as
 * signals. The large one keeps the state and the look, and hands itself to its listeners so that
 * they can read type and command. Its widget refs are used unchecked, so they must be filled
 * before Init is called.
 */
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Label;
class Sprite;
}

// A small button beside the caption of another one.
class CheatCommandMultiplyButton : public engine::Component, public engine::ui::TouchHandler {
public:
    // True when the press begins, false when it ends.
    engine::Signal<bool> Pressed;
    engine::Signal<> Clicked;

    void OnPress(bool isDown) override { Pressed(isDown); }
    void OnClick() override { Clicked(); }

    REFLECTED_COMPONENT(CheatCommandMultiplyButton)
};

// A row of the cheat panels: sends a cheat, switches one, or leads on.
class CheatCommandButton : public engine::Component, public engine::ui::TouchHandler {
public:
    // In the button itself only three types differ: Toggle has a check box, ParentMenu an arrow,
    // and Select steps through its choices. The rest is told apart by listeners.
    enum class ButtonType { Push, Toggle, Select, Confirm, InputNumber, ParentMenu, Page, Macro, Seperator };
    using Choices = std::vector<std::pair<std::string, std::string>>;  // command and caption

    engine::Signal<CheatCommandButton&, int> Clicked;  // with the count of the multiply button, else 0

    void Init(ButtonType type, std::string_view text, std::string_view command, std::string_view message = {});
    void InitToSelectButton(Choices choices, std::string_view group);

    ButtonType Type() const { return _type; }
    // On a select button this changes with the choice shown, so read it at each click and don't
    // keep it.
    const std::string& Command() const { return _command; }
    const std::string& Message() const { return _message; }
    bool IsChecked() const { return _isChecked; }
    // A tap doesn't call this: a toggle keeps its mark until someone reports the new state.
    void SetIsChecked(bool isChecked);
    bool IsDisabled() const { return _isDisabled; }
    // While disabled, presses and clicks are dropped, those of the multiply button too.
    void SetIsDisabled(bool isDisabled);
    // A parent menu's command is the name of the panel it opens; other types give an empty name.
    std::string GetChildPanelName() const { return _type == ButtonType::ParentMenu ? _command : std::string(); }
    void SetMultiplyButton(int count);  // below 1 there is none

    void OnPress(bool isDown) override;
    void OnClick() override;

    REFLECTED_COMPONENT(CheatCommandButton)

private:
    struct Colors {
        engine::Color Foreground, Background;
        REFLECTED
    };
    void RefreshColor();
    static void SetSprite(engine::ui::Sprite& sprite, std::string_view name);

    engine::Ref<engine::ui::Sprite> _border, _background, _icon, _arrow, _checkBox, _multiplyBorder;
    engine::Ref<engine::ui::Label> _label, _multiplyLabel;
    engine::Ref<CheatCommandMultiplyButton> _multiplyButton;
    Colors _defaultColors, _selectColors, _toggleColors, _disabledColors;
    std::string _checkedSprite, _uncheckedSprite;

    ButtonType _type = ButtonType::Push;
    std::string _command;
    std::string _message;
    std::string _group;
    Choices _choices;
    // Outlasts Init, which draws it again for the new type.
    bool _isChecked = false;
    bool _isPressed = false;
    bool _isDisabled = false;
    int _multiplyCount = 0;
};
