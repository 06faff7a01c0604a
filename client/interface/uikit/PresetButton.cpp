/*
 * Lays out a button's label and icon inside its padding and tells how large the button would like
 * to be. SetText and SetIcon each bring their own part to the front and then call UpdateContent,
 * which also runs when the widget's size changes. GetPreferredSize only measures the part that is
 * active; it changes nothing, so applying the result is up to the caller.
 */
#include "uikit/PresetButton.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/text/Font.h"
#include "ui/UIUtility.h"

REFLECT_MEMBER_ENUM(PresetButton, Style, Solid, SolidSmall, SolidPopup, Border, BorderSmall, BorderPopup, Alert)
REFLECT_MEMBER_ENUM(PresetButton, Effect, None, Emphasis)
REFLECT_COMPONENT(PresetButton, SelectableWidget,
                  FIELDS(_iconSprite, _textLabel, _border, _leftPadding, _rightPadding, _bottomPadding, _topPadding,
                         _clickSoundType, _iconSize),
                  CALLS())

void PresetButton::OnInit() {
    SelectableWidget::OnInit();
    if (engine::ui::Widget* widget = Widget())
        widget->Changed.Add(*this, [this](engine::ui::Widget* changed) {
            const Point2 size{changed->Width(), changed->Height()};
            // Changes that leave the size alone are ignored, because the layout depends on nothing
            // else in the widget that is worth a new pass.
            if (std::exchange(_prevSize, size) != size)
                UpdateContent();
        });
}

bool PresetButton::SetText(std::string_view text, int fontSize) {
    if (!_textLabel)
        return false;
    // An empty text is stored but switches nothing, so clearing the label does not hide an icon
    // that is on show.
    if (!text.empty()) {
        _textLabel->Object().SetActive(true);
        if (_iconSprite)
            _iconSprite->Object().SetActive(false);
    }
    _textLabel->SetText(text);
    if (fontSize > 0)
        _textLabel->SetFontSize(fontSize);
    UpdateContent();
    return true;
}

bool PresetButton::SetIcon(std::string_view icon, int size) {
    if (!_iconSprite)
        return false;
    if (!icon.empty()) {
        _iconSprite->Object().SetActive(true);
        if (_textLabel)
            _textLabel->Object().SetActive(false);
    }
    _iconSprite->SetSpriteName(icon);
    // The size is an upper limit for the layout; 0 lets the icon fill the room there is.
    _iconSize = size;
    UpdateContent();
    return true;
}

void PresetButton::SetBorderless(bool isBorderless) {
    if (_border)
        _border->Object().SetActive(!isBorderless);
}

void PresetButton::UpdateContent() {
    const engine::ui::Widget* widget = Widget();
    if (!widget)
        return;
    const engine::Rect area = widget->LocalRect();
    // A widget of 200 by 60 with paddings of 10 leaves 180 by 40.
    const int width = widget->Width() - _leftPadding - _rightPadding;
    const int height = widget->Height() - _bottomPadding - _topPadding;
    // The middle of the padded room, not of the widget: 200 wide from X = -100, with 30 left and
    // 10 right, it lies at -100 + 30 + 80 = 10.
    const engine::Vec3 middle{area.X + static_cast<float>(_leftPadding) + static_cast<float>(width) / 2,
                              area.Y + static_cast<float>(_bottomPadding) + static_cast<float>(height) / 2, 0};
    if (_textLabel) {
        // Paddings larger than the widget make the room negative, hence the floor of 0.
        _textLabel->SetDimensions(std::max(width, 0), std::max(height, 0));
        UIUtility::SetPosition(*_textLabel, middle, {0.5f, 0.5f});
    }
    if (_iconSprite) {
        // In a room of 180 by 40 the icon becomes 40 square, or 32 when _iconSize is 32.
        int side = std::min(width, height);
        if (_iconSize > 0)
            side = std::min(side, _iconSize);
        // Without room the icon keeps its former size and is only moved.
        if (side > 0)
            UIUtility::ResizeToSquare(*_iconSprite, side);
        UIUtility::SetPosition(*_iconSprite, middle, {0.5f, 0.5f});
    }
}

Point2 PresetButton::GetPreferredSize(int minWidth, int maxWidth, int minHeight, int maxHeight) {
    // The lower bound wins where the two cross.
    const auto bound = [](int length, int least, int most) {
        // A length of 250 with a most of 200 becomes 200; with a most of 0 it stays 250.
        if (most >= 1)
            length = std::min(length, most);
        return std::max(length, least);
    };
    if (_textLabel && _textLabel->Object().OwnActive()) {
        // A text gets a whole unit for its last fraction, or its last word would wrap.
        const engine::Vec2 printed = _textLabel->Font()->Measure(_textLabel->ProcessedText(), _textLabel->FontSize());
        // A text printed 83.2 wide counts as 84, and paddings of 10 make it 104 before the bounds.
        return {bound(static_cast<int>(std::ceil(printed.x)) + _leftPadding + _rightPadding, minWidth, maxWidth),
                bound(static_cast<int>(std::ceil(printed.y)) + _bottomPadding + _topPadding, minHeight, maxHeight)};
    }
    // An icon without a set size gives nothing to measure, so the widget's present size is the
    // answer then.
    if (_iconSprite && _iconSprite->Object().OwnActive() && _iconSize > 0)
        return {_iconSize + _leftPadding + _rightPadding, _iconSize + _topPadding + _bottomPadding};
    const engine::ui::Widget* widget = Widget();
    return widget ? Point2{widget->Width(), widget->Height()} : Point2();
}
