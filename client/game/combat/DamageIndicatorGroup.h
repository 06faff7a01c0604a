#pragma once

#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "shared/Battle.h"
#include "ui/UIBase.h"

namespace Messages {
struct Damage;
}
namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

// A number that is thrown off somebody who was hit, away from who struck him.
class DamageLabelIndicator : public engine::Component {
public:
    using BodyPart = Shared::Battle::BodyPart;

    void Begin(std::string_view text, const engine::Color& color, const engine::Vec3& place,
               const engine::Vec3& direction);  // in the scene; where to, along the ground

    void OnLateFrame() override;

    REFLECTED_COMPONENT(DamageLabelIndicator)

private:
    engine::Ref<engine::ui::Label> _damageLabel;
    float _popPower = 170;  // units a second
    float _gravity = 620;
    float _throwRatio = 1.6f;                           // upwards, beside 1 along the ground
    float _fowDepth = 1500;                             // so far behind the place where it began, it would vanish
    std::vector<float> _stateTime{0.12f, 0.5f, 0.35f};  // it grows, stays and fades

    std::size_t _state = 0;
    float _timer = 0;
    engine::Vec3 _initPos{0};
    engine::Vec3 _position{0};
    engine::Vec3 _velocity{0};
};

// A note beside an animal that the own player has hit: from where, which part of it and how hard. Two lines join it to
// that part.
class DamageWidgetIndicator : public engine::Component {
public:
    void Begin(const Messages::Damage& damage, std::string_view damageLabel, engine::SceneObject* target);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(DamageWidgetIndicator)

private:
    void UpdateLayout();
    void ShowAnimation();
    void UpdateLines();

    engine::Ref<engine::ui::Widget> _damageWidget;
    engine::Ref<engine::ui::Label> _expainTextLabel;
    engine::Ref<engine::ui::Label> _damageLabel;
    engine::Ref<engine::ui::Label> _criticalLabel;
    engine::Ref<engine::ui::Sprite> _line1;  // along the note's edge
    engine::Ref<engine::ui::Sprite> _line2;  // from there to the target
    int _padding = 12;
    int _lineMargin = 0;  // between where it hit and how hard
    engine::Color _hitColor;
    engine::Color _missedColor;

    engine::Vec2 _wished{0};  // where the note would be if nothing else was there
    engine::Ref<engine::SceneObject> _targetTransform;
    std::size_t _startCorner = 0;  // of the first line: lower left, upper left, upper right, lower right
    std::size_t _endCorner = 0;
    float _beginTime = 0;
};

// Holds the numbers and notes, and uses them again.
class DamageIndicatorGroup : public UIBase {
public:
    using BodyPart = Shared::Battle::BodyPart;

    void ShowLabel(engine::SceneObject& victim, engine::SceneObject& attacker, BodyPart part, std::string_view text,
                   const engine::Color& color);
    void ShowWidget(engine::SceneObject& victim, const Messages::Damage& damage, std::string_view damageLabel);

    void OnCreate() override;

    REFLECTED_COMPONENT(DamageIndicatorGroup)

private:
    engine::Ref<DamageLabelIndicator> _labelBase;
    engine::Ref<DamageWidgetIndicator> _widgetBase;
    std::vector<engine::Ref<DamageLabelIndicator>> _labels;
    std::vector<engine::Ref<DamageWidgetIndicator>> _widgets;
};
