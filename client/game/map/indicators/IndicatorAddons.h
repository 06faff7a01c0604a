#pragma once

#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Sprite;
}
class MapContext;
class MapIndicator;
struct SpriteData;

// What lies around a marker or beside it. Each follows its marker and goes with it.

// A circle, so many tiles wide; with a fixed scale, so many units of the interface.
class AreaEffectIndicator : public engine::Component {
public:
    engine::Ref<MapIndicator> Indicator;

    // It goes once the player is farther away than `validRadius`, in tiles; 0 keeps it.
    void Set(MapIndicator& indicator, const engine::Color& color, float radius, float validRadius, bool fixedScale);
    bool Check(const engine::Vec2& playerTile) const;
    void Follow(const MapContext& map);

    REFLECTED_COMPONENT(AreaEffectIndicator)

private:
    engine::Ref<engine::ui::Sprite> _effectSprite;
    float _validRadius = 0;
    bool _fixedScale = false;
};

// A plate with a picture and a text, such as the price of a warp.
class IndicatorLabel : public engine::Component {
public:
    engine::Ref<MapIndicator> Indicator;

    void Set(MapIndicator& indicator, const SpriteData& icon, std::string_view text);
    void Follow();

    REFLECTED_COMPONENT(IndicatorLabel)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _text;
    engine::Ref<engine::ui::Sprite> _background;
    engine::Vec2 _offset{0};
};

// The name of a marker that was tapped. It fades away.
class FadeOutLabel : public engine::Component {
public:
    void Show(MapIndicator& indicator, std::string_view text);
    void Hide();
    void Forget(const MapIndicator& indicator);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(FadeOutLabel)

private:
    engine::Ref<engine::ui::Label> _label;
    float _showTime = 1.5f;
    float _fadeoutTime = 0.5f;
    engine::Vec2 _posOffset{0};
    engine::Ref<MapIndicator> _indicator;
    float _shownAt = 0;
};
