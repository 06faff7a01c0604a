/*
 * Sizes a plate around a text, for use inside another text.
 */
#include "uikit/labels/LabelBoxDecoration.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(LabelBoxDecoration, engine::ui::Widget, FIELDS(_label, _background, _hPadding, _vPadding), CALLS())

void LabelBoxDecoration::SetPresetValue(const std::string& value, int fontSize) {
    if (!_label)
        return;
    _label->SetFontSize(fontSize);
    _label->SetText(value);
    // _hPadding is the total for both sides: a text 40 wide with a padding of 10 makes the widget
    // 50 wide.
    SetDimensions(static_cast<int>(_label->PrintedSize().x) + _hPadding, fontSize);
    if (_background)
        _background->SetDimensions(Width(), Height() + _vPadding);
}
