/*
 * Lays out a key and a value in one row. The first Init measures the room around the labels as the
 * layout has it, and the setters then store the size of each text before wrapping.
 * GetPreferredSize starts from these stored sizes and wraps a label if the row is over its limit;
 * UpdateLayout sizes the widget by the result and places the labels in it. So the key and the
 * value have to be set before the layout is updated.
 */
#include "uikit/labels/KeyLabelBase.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Space.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(KeyLabelBase, engine::Component,
                  FIELDS(_valueLabel, _keyLabel, _minWidth, _useMinHeight, _minHeight, _keyValueMargin), CALLS())

using engine::Rect;
using engine::Vec2;
using engine::ui::Label;

engine::ui::Widget* KeyLabelBase::Widget() {
    if (!_widget)
        _widget = Object().Get<engine::ui::Widget>();
    return _widget;
}

Label* KeyLabelBase::ValueLabel() const {
    return _valueLabel;
}

// The layout shows how much room there is around the labels.
void KeyLabelBase::Init() {
    // Stands before the early return, so each new key or value resets the ratio;
    // TopBottomPaddingRatio() reads 0 as 1.
    _topBottomPaddingRatio = 0;
    // The room is measured once only, before a text set here can change the area of a label.
    if (std::exchange(_isInit, true) || !Widget() || !_keyLabel || !_valueLabel)
        return;
    // Gives the area of a label in the coordinates of the row, so that the two can be compared.
    const auto placeOf = [this](Label& label) {
        if (label.IsAnchored())
            label.UpdateAnchors();
        const Rect area = label.LocalRect();
        return Rect::Between(Vec2(engine::ui::Convert({area.Min(), 0}, &label.Object(), &Object())),
                             Vec2(engine::ui::Convert({area.Max(), 0}, &label.Object(), &Object())));
    };
    const Rect row = Widget()->LocalRect(), key = placeOf(*_keyLabel), value = placeOf(*_valueLabel);
    _leftPadding = key.X - row.X;
    _topPadding = row.Top() - key.Top();
    _bottomPadding = key.Y - row.Y;
    _rightPadding = row.Right() - value.Right();
    // A label with its pivot at the bottom or top edge has a dependable distance only at that
    // edge, so that one is used for both.
    const float pivot = _keyLabel->PivotOffset().y;
    if (pivot == 0)
        _topPadding = _bottomPadding;
    else if (pivot == 1)
        _bottomPadding = _topPadding;
}

Vec2 KeyLabelBase::SizeOf(Label* label) {
    return !label || label->Text().empty() ? Vec2(0) : label->PrintedSize();
}

// Takes back an earlier wrapping, so that the new text is measured at its full width. Labels with
// another overflow keep theirs.
void KeyLabelBase::Unwrap(Label& label) {
    if (label.Overflow() == engine::ui::Overflow::ResizeFreely)
        label.SetWrapWidth(0);
}

KeyLabelBase& KeyLabelBase::SetKey(const SyncString& key) {
    Init();
    if (_keyLabel) {
        Unwrap(*_keyLabel);
        key.ShowIn(*_keyLabel);
    }
    _defaultKeySize = SizeOf(_keyLabel);
    return *this;
}

void KeyLabelBase::MeasureValue() {
    _defaultValueSize = SizeOf(_valueLabel);
}

Vec2 KeyLabelBase::GetKeyLabelPrintedSize() const {
    return _keyLabel ? _keyLabel->PrintedSize() : Vec2(0);
}

// Wraps the label itself, not just the measurement, and writes the new printed size to `size`. The
// width is kept at 1 or more, as the room left can be negative.
void KeyLabelBase::Narrow(Label& label, Vec2& size, float width) const {
    label.SetWrapWidth(std::max(1, static_cast<int>(width)));
    size = label.PrintedSize();
}

Vec2 KeyLabelBase::GetPreferredSize(int limitWidth) {
    Vec2 key = _defaultKeySize, value = _defaultValueSize;
    // The gap between the two is needed only if both have a text.
    const float margin = key.x > 0 && value.x > 0 ? static_cast<float>(_keyValueMargin) : 0;
    const float around = _leftPadding + _rightPadding + margin;
    const auto limit = static_cast<float>(limitWidth);
    if (limitWidth != 0 && key.x + value.x + around > limit) {
        // Only a label that has a text and resizes freely may be wrapped.
        const auto isFree = [](const Label* label, Vec2 size) {
            return size.x > 0 && label->Overflow() == engine::ui::Overflow::ResizeFreely;
        };
        const bool isKeyFree = isFree(_keyLabel, key), isValueFree = isFree(_valueLabel, value);
        const float room = limit - around;
        if (isKeyFree && isValueFree && std::min(key.x, value.x) >= room) {
            // Neither leaves room for the other: they share it.
            const float share = key.x / (key.x + value.x);
            // Shared by their widths: a key of 300 and a value of 200 with a room of 100 get 60
            // and 40.
            Narrow(*_keyLabel, key, room * share);
            Narrow(*_valueLabel, value, room * (1 - share));
        } else if (isKeyFree && (!isValueFree || key.x > value.x)) {
            // The wider one gives way and the other keeps its line: a key of 300 and a value of
            // 100 with a room of 180 leave the key 80.
            Narrow(*_keyLabel, key, room - value.x);
        } else if (isValueFree) {
            Narrow(*_valueLabel, value, room - key.x);
        }
    }
    const float height = std::max(key.y, value.y) + (_topPadding + _bottomPadding) * TopBottomPaddingRatio();
    return {std::max(static_cast<float>(_minWidth), key.x + value.x + around),
            _useMinHeight ? std::max(static_cast<float>(_minHeight), height) : height};
}

void KeyLabelBase::UpdateLayout(int width) {
    const Vec2 preferred = GetPreferredSize(std::max(width, 0));
    if (!Widget())
        return;
    // A given width is taken as it is, even if the texts need more. The size is set first, as the
    // places below are taken from the new area.
    Widget()->SetDimensions(width > 0 ? width : static_cast<int>(std::ceil(preferred.x)),
                            static_cast<int>(std::ceil(preferred.y)));
    const Rect row = Widget()->LocalRect();
    const float top = row.Top() - _topPadding * TopBottomPaddingRatio();
    const auto place = [](Label* label, Vec2 corner, float side) {
        if (label && label->IsAnchored())
            label->UpdateAnchors();
        else if (label)
            UIUtility::SetPosition(*label, {corner, 0}, {side, 1});
    };
    place(_keyLabel, {row.X + _leftPadding, top}, 0);
    place(_valueLabel, {row.Right() - _rightPadding, top}, 1);
}
