#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Sprite;
class Widget;
}
namespace StatusEffectData {
class StatusEffect;
}

// One status effect in a row of them. It flies in from over the player's head, blinks when it ends soon, and sinks away
// when it is over. One with a progress sprite fills it with the time that is left, and appears in its place.
class StatusEffectIcon : public engine::Component, public engine::ui::TouchHandler {
public:
    using Effect = std::shared_ptr<StatusEffectData::StatusEffect>;

    engine::Signal<StatusEffectIcon&> Clicked;
    engine::Signal<StatusEffectIcon&> FadeEffectFinished;  // it has arrived, or gone

    void Set(const Effect& effect);
    const Effect& Data() const { return _data; }
    void UpdateEffect(float alertRemainTime);
    void SetAlphaRatio(float ratio);  // while its row folds

    int Index = -1;  // its place in the row; -1 when it leaves
    bool IsPlayingEffect() const { return _flight != Flight::None; }
    void MoveTo(const engine::Vec3& position, bool glides);
    void PlayFadeIn(const engine::Vec3& target);
    void PlayFadeOut();

    void OnFrame() override;
    void OnDisable() override;
    void OnClick() override { Clicked(*this); }

    REFLECTED_COMPONENT(StatusEffectIcon)

private:
    enum class Flight { None, Rise, Wait, Arrive, Appear, Sink };

    void Begin(Flight flight);
    void SetAlpha(float alpha);
    void ShowProgress();

    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Sprite> _arrow;           // it helps, or it harms
    engine::Ref<engine::ui::Sprite> _progressSprite;  // may be missing

    Effect _data;
    float _alpha = 1;
    float _alphaRatio = 1;
    Flight _flight = Flight::None;
    float _flightTime = 0;
    engine::Vec3 _start{0};
    engine::Vec3 _target{0};
};
