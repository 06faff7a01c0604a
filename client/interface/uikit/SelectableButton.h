#pragma once

#include <string>
#include <string_view>

#include "core/Point2.h"
#include "uikit/PresetButton.h"

namespace engine {
class Document;
}

// The standard button. A layout says where it is and what it says; the visible button is made from the template of its
// style and drawn over it. Changing the style makes a new one, everything else is kept.
class SelectableButton : public Selectable {
public:
    struct Padding {  // of the visible button inside this one
        int Top = 0, Bottom = 0, Left = 0, Right = 0;
        REFLECTED
    };

    engine::Signal<> SubClicked;  // of the second, smaller button that some styles have
    void ShowSub(bool show);      // it isn't there until then

    // The last of the two that is set is shown.
    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    const std::string& Icon() const { return _icon; }
    void SetIcon(std::string_view icon);

    void SetBorderless(bool isBorderless);
    const engine::Color& Color() const { return _color; }
    void SetColor(const engine::Color& color);
    PresetButton::Style GetStyle() const { return _style; }
    void SetStyle(PresetButton::Style style);
    void SetEffect(PresetButton::Effect effect);
    void ClearEffect() { SetEffect(PresetButton::Effect::None); }
    void ShowLoadingRing(bool show, const engine::Vec3& offset = engine::Vec3(0));  // while a server thinks about it

    std::string Value;  // whatever the screen wants to find again in Selectable::Current

    int MinWidth = 0, MaxWidth = 0, MinHeight = 0, MaxHeight = 0;  // of the preferred size; below 1 for no limit
    Point2 GetPreferredSize();
    Point2 ToPreferredSize();
    void SetDimensions(int width, int height);

    REFLECTED_COMPONENT(SelectableButton)

protected:
    void OnInit() override;
    void OnRefresh(State state) override;

private:
    void MakeButton();
    engine::SceneObject& Build(const engine::Document& pattern);

    std::string _initText;
    int _fontSize = 0;
    std::string _initIcon;
    int _iconSize = 0;
    SelectableButton::Padding _padding;
    PresetButton::Style _style = PresetButton::Style::Border;
    bool _isIcon = false;
    bool _borderless = false;
    engine::Ref<PresetButton> _button;
    engine::Ref<Selectable> _subButton;
    bool _hasSub = false;
    PresetButton::Effect _effect = PresetButton::Effect::None;
    engine::Ref<engine::SceneObject> _effectObject;
    std::string _text;
    std::string _icon;
    engine::Color _color;
    int _prevStyle = -1;
};
