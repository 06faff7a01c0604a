/*
 * Keeps three decorations on a map marker: a circle, a plate with an icon and a text, and a label
 * that fades out. `Set` or `Show` ties one to its marker and fills it in; from then on it takes
 * its place from that marker frame by frame. Circles and plates are moved by `MapIndicators`,
 * after it has placed the markers, while the fading label moves and hides itself in `OnLateFrame`.
 */
#include "map/indicators/IndicatorAddons.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "map/MapContext.h"
#include "map/indicators/MapIndicator.h"
#include "uikit/SpriteData.h"

using engine::Vec2;

REFLECT_COMPONENT(AreaEffectIndicator, engine::Component, FIELDS(_effectSprite), CALLS())
REFLECT_COMPONENT(IndicatorLabel, engine::Component, FIELDS(_icon, _text, _background, _offset), CALLS())
REFLECT_COMPONENT(FadeOutLabel, engine::Component, FIELDS(_label, _showTime, _fadeoutTime, _posOffset), CALLS())

void AreaEffectIndicator::Set(MapIndicator& indicator, const engine::Color& color, float radius, float validRadius,
                              bool fixedScale) {
    Indicator = &indicator;
    _validRadius = validRadius;
    _fixedScale = fixedScale;
    // The sprite is 2 * radius units wide and `Follow` stretches a unit to a tile unless the scale
    // is fixed. The cast cuts fractions: a radius of 2.75 gives 5, not 5.5.
    const int size = static_cast<int>(2 * radius);
    _effectSprite->SetDimensions(size, size);
    _effectSprite->SetColor(color);
}

bool AreaEffectIndicator::Check(const Vec2& playerTile) const {
    return Indicator && Indicator->IsValid() &&
           (_validRadius <= 0 || glm::distance(Indicator->GetTile(), playerTile) <= _validRadius);
}

// Uses the marker without a null test, so `Check` must have returned true just before.
void AreaEffectIndicator::Follow(const MapContext& map) {
    _effectSprite->SetEnabled(!Indicator->IsHiddenBy(MapIndicator::HideFlag::Type));
    // At zoom 2, with 500 units of map for 400 tiles, a tile is 2.5 units wide. `std::max`
    // prevents a division by zero when the map size is 0.
    const float unitsPerTile =
        map.CurrentZoomScale() * static_cast<float>(map.MapUISize()) / static_cast<float>(std::max(map.MapSize(), 1));
    // A fixed circle sits where the marker was drawn, even if that was pushed aside or held at the
    // edge; a scaled one stays on the true tile.
    Place().SetLocalPosition(_fixedScale ? Indicator->Place().LocalPosition()
                                         : engine::Vec3(map.TileToMapPosition(Indicator->GetTile(), true), 0));
    Place().SetLocalScale(engine::Vec3(_fixedScale ? 1 : unitsPerTile));
}

void IndicatorLabel::Set(MapIndicator& indicator, const SpriteData& icon, std::string_view text) {
    // Three gaps of 8. An icon 30 wide and a text 46 wide give a plate of 100, `left` = -42, the
    // icon's centre at -27 and the text at -4.
    constexpr int Padding = 24;
    Indicator = &indicator;
    icon.Set(_icon);
    _text->SetText(text);
    const int textWidth = static_cast<int>(_text->PrintedSize().x);
    _background->SetWidth(_icon->Width() + textWidth + Padding);
    const float left = -_background->LocalSize().x / 2 + static_cast<float>(Padding) / 3;
    _icon->Place().SetLocalPosition({left + _icon->LocalSize().x / 2, 0, 0});
    _text->Place().SetLocalPosition({left + _icon->LocalSize().x + static_cast<float>(Padding) / 3, 0, 0});
}

void IndicatorLabel::Follow() {
    if (Indicator)
        Place().SetLocalPosition(Indicator->Place().LocalPosition() + engine::Vec3(_offset, 0));
}

void FadeOutLabel::Show(MapIndicator& indicator, std::string_view text) {
    _indicator = &indicator;
    _shownAt = engine::Time::Now;
    _label->SetText(text);
    _label->SetAlpha(1);
    Object().SetActive(true);
}

void FadeOutLabel::Hide() {
    Object().SetActive(false);
}

// A released marker goes back to its pool and can be handed out again, so the label must drop it
// here or it would follow the next use.
void FadeOutLabel::Forget(const MapIndicator& indicator) {
    if (_indicator.Get() == &indicator)
        Hide();
}

void FadeOutLabel::OnLateFrame() {
    // Negative while the text stands still, then 0 to 1. With 1.5 s and 0.5 s, 1 s after `Show`
    // gives -1 (alpha capped at 1), 1.75 s gives 0.5, and 2 s hides the label.
    const float faded = (engine::Time::Now - _shownAt - _showTime) / _fadeoutTime;
    if (!_indicator || _indicator->IsHidden() || faded >= 1)
        return Hide();
    _label->SetAlpha(std::min(1 - faded, 1.0f));
    Place().SetLocalPosition(_indicator->Place().LocalPosition() + engine::Vec3(_posOffset, 0));
}
