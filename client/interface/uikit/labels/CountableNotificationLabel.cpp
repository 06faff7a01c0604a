/*
 * Writes a count into a label and fits the plate behind it to the text as printed, so the text has
 * to be set before its size is read.
 */
#include "uikit/labels/CountableNotificationLabel.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Sprite.h"

REFLECT_COMPONENT(CountableNotificationLabel, engine::ui::Label,
                  FIELDS(_backgroundSprite, _maxCount, _horizontalMargin, _verticalMargin, _minSize), CALLS())

void CountableNotificationLabel::Set(int count) {
    Object().SetActive(count > 0);
    if (count < 1)
        return;
    // With a _maxCount of 99, 99 is written as "99" and 100 as "99+".
    SetText(_maxCount > 0 && count > _maxCount ? engine::Concat(_maxCount, '+') : engine::Concat(count));
    if (!_backgroundSprite)
        return;
    const engine::Vec2 size = PrintedSize();
    // A margin counts on both sides: a text 20.4 wide with a margin of 5 makes 21 + 10 = 31.
    _backgroundSprite->SetDimensions(std::max(_minSize, static_cast<int>(std::ceil(size.x)) + 2 * _horizontalMargin),
                                     std::max(_minSize, static_cast<int>(std::ceil(size.y)) + 2 * _verticalMargin));
}

void CountableNotificationLabel::SetBackgroundColor(const engine::Color& color) {
    if (_backgroundSprite)
        _backgroundSprite->SetColor(color);
}
