#pragma once

#include <array>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Sprite;
}

// Two bands along the upper and the lower edge of the screen, whose pattern runs sideways. They run out like a clock
// while the player leaves a fight.
class BattleStateEffect : public engine::Component {
public:
    void SetColor(const engine::Color& color);
    void StartTimer(float duration);
    void ResetTimer();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(BattleStateEffect)

private:
    struct SpriteSet {
        engine::Ref<engine::SceneObject> Parent;
        engine::Vec3 BasePosition{0};
        engine::Ref<engine::ui::Sprite> Base;
        engine::Ref<engine::ui::Sprite> Background;
    };
    SpriteSet MakeBand(bool isTop) const;
    void UpdateSize();
    void UpdateTimer();
    void UpdatePosition();

    engine::Ref<engine::ui::Sprite> _baseSprite;  // one tile wide
    float _speed = 0.5f;                          // tiles a second
    std::array<SpriteSet, 2> _bands;
    float _ratio = 0;  // how far the pattern has run, in tiles
    float _timerBegin = 0;
    float _timerDuration = 0;  // 0 for no countdown
};
