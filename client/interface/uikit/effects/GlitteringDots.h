#pragma once

#include <vector>

#include "uikit/CustomFillSprite.h"

// Dots of light that run around an outline.
class GlitteringDots : public CustomFillSprite {
public:
    enum class PresetShape { Rect, Hexagon };
    REFLECTED_MEMBER_ENUM(PresetShape)
    struct Position {  // on the outline
        int Index = 0;
        float Ratio = 0;
        REFLECTED
    };

    void Play() { Show(_duration, _delay); }
    void Show(float duration, float delay);  // a duration of 0 is without end
    void Hide();
    bool IsShow() const { return _isShow; }

    // The closed outline, clockwise, in the widget's own space. Call Initialize after changing it.
    std::vector<engine::Vec3> Points;
    void Initialize();

    PresetShape Preset() const { return _preset; }
    void SetPreset(PresetShape preset) { _preset = preset; }

    static engine::Vec3 GetCenter(const std::vector<engine::Vec3>& points);
    static void Resize(float ratio, std::vector<engine::Vec3>& points);  // from its centre

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(GlitteringDots)

private:
    void MakePreset();
    float LengthUntil(std::size_t segment) const;
    float ToRatio(const Position& position) const;
    void BuildBand();
    void AddStraight(engine::Vec2 from, engine::Vec2 to);
    void AddCorner(engine::Vec2 corner, engine::Vec2 along, engine::Vec2 after, float angle);
    engine::Vec2 PointAt(float ratio) const;
    void FillStrip(float place, const engine::Color& color, engine::ui::Verts& verts, engine::ui::Uvs& uvs,
                   engine::ui::Colors& colors);

    PresetShape _preset = PresetShape::Rect;
    bool _fixedSpriteSize = false;  // upright pictures; otherwise strips that bend with the outline
    float _duration = 0;
    float _delay = 0;
    float _speed = 100;  // units a second
    float _fadeDuration = 0.3f;
    std::vector<Position> _initPos;

    float _dotAlpha = 0;
    float _enableAt = 0;
    float _hideAt = 0;
    float _totalLength = 0;
    std::vector<float> _dotPositions;  // shares of the way around
    std::vector<engine::Vec2> _right;  // the band's inner edge, and its outer one
    std::vector<engine::Vec2> _left;
    bool _isShow = false;
};
