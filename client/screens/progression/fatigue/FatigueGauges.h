#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "progression/FatigueSystem.h"

namespace engine::ui {
class Label;
class Panel;
class Sprite;
class TweenColor;
class Widget;
}

// The texture that streams through the gauge of the HUD: upwards while the player tires.
class FatigueGaugeScrollSprite : public engine::Component {
public:
    float Speed = 0;  // units a second

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(FatigueGaugeScrollSprite)

private:
    engine::Ref<engine::ui::Sprite> _scrollSprite;
    engine::Ref<engine::ui::Panel> _parent;
    float _scrollLength = 0;  // one period of the texture
    engine::Vec3 _defaultAngle{0};
};

// The HUD's gauge, which fills upwards. A sign rides on top of it and tells how bad it is.
class HudFatigueGauge : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(HudFatigueGauge)

private:
    void OnUpdateFatigue();
    int GetFatigueLevel(float ratio) const;

    engine::Ref<engine::ui::Widget> _widget;  // as high as a full gauge
    engine::Ref<engine::ui::Sprite> _upper;
    engine::Ref<engine::ui::Sprite> _currentArrow;
    std::vector<std::string> _arrowSprites;  // by level
    engine::Ref<FatigueGaugeScrollSprite> _scrollSprite;
    engine::Ref<engine::ui::TweenColor> _warningAlarm;  // from the colour of danger to the usual one
    float _scrollSpeedModifier = 1;

    float _warningRatio = 0;
    int _prevLevel = -1;
    Logic::Fatigue::State _prevState = Logic::Fatigue::State::None;
};

// A lying gauge with its value. What streams through it shows where the value is going, and how fast.
class FatigueGaugeWidget : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(FatigueGaugeWidget)

private:
    void OnUpdateFatigue();

    engine::Ref<engine::ui::Label> _valueLabel;
    engine::Ref<engine::ui::Panel> _gaugePanel;
    engine::Ref<engine::ui::Sprite> _gaugeFill;
    engine::Ref<engine::ui::TweenColor> _warningAlarm;  // from the usual colour to that of danger
    engine::Ref<engine::ui::Sprite> _gaugeSpeed;        // tiled
    float _gaugeSpeedFactor = 1;                        // units for each point of fatigue

    int _maxValue = -1;
    int _currentValue = -1;
    Logic::Fatigue::State _prevState = Logic::Fatigue::State::Normal;
    float _gaugeSpeedTerm = 0;  // one tile
    float _gaugeSpeedOffset = 0;
};
