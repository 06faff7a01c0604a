/*
 * Draws a rating as a row of stars made from one base star. OnCreate builds the row with _maxCount
 * stars side by side, and the setters store their value and have Refresh give each star its look
 * again.
 */
#include "progression/learning/StarHolderWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"

REFLECT_COMPONENT(StarHolderWidget, engine::Component,
                  FIELDS(_baseStar, _iconStarOn, _iconStarOff, _iconStarOnDisabled, _iconStarOffDisabled, _maxCount),
                  CALLS())

void StarHolderWidget::OnCreate() {
    _stars.SetBase(_baseStar.Get());
    _stars.SetUseBase(true);
    _stars.Init();
    _stars.Set(_maxCount);
    const engine::Vec3 first = _baseStar->Place().LocalPosition();
    for (int i = 0; i < _maxCount; ++i)
        _stars[i]->Place().SetLocalPosition(first + engine::Vec3(static_cast<float>(i * _baseStar->Width()), 0, 0));
    // Applies a count or enabled state that was stored before the stars existed.
    Refresh();
}

void StarHolderWidget::SetStars(int count) {
    _starCount = count;
    Refresh();
}

void StarHolderWidget::SetIsEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    Refresh();
}

void StarHolderWidget::Refresh() {
    for (int i = 0; i < _stars.Count(); ++i) {
        // A count of 3 lights indices 0 to 2. A count above the row's length lights all stars, and
        // zero or less lights none.
        const bool isLit = i < _starCount;
        const SpriteData& look =
            _isEnabled ? (isLit ? _iconStarOn : _iconStarOff) : (isLit ? _iconStarOnDisabled : _iconStarOffDisabled);
        look.Set(_stars[i]);
    }
}
