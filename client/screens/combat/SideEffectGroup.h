#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Sprite;
class Tweener;
}
class AnimationWidget;

// Tells a player who has died what killed him, and what he was doing.
class DeathEffectControl : public engine::Component {
public:
    // `onFinished` is called when the player goes on, or after a while.
    void Play(std::string_view description, std::function<void()> onFinished);

    void OnCreate() override;

    REFLECTED_COMPONENT(DeathEffectControl)

private:
    void Close();
    void OnTap();

    engine::Ref<engine::SceneObject> _background;
    engine::Ref<engine::ui::Label> _deathDescriptionLabel;
    engine::Ref<AnimationWidget> _widget;
    std::vector<engine::Ref<engine::ui::Tweener>> _tweeners;  // by which it appears

    std::function<void()> _onFinished;
    bool _isShown = false;
    int _plays = 0;
    float _closableAt = 0;
};

// Flashes along the edges of the screen.
class HitEffectPanel : public engine::Component {
public:
    void Play(float duration, const engine::Color& color);

    void OnFrame() override;

    REFLECTED_COMPONENT(HitEffectPanel)

private:
    std::vector<engine::Ref<engine::ui::Sprite>> _sprites;
    float _beginTime = 0;
    float _duration = 0;
    engine::Color _color;
};

// What happens to the player, over the whole screen: he is hit, he dies.
class SideEffectGroup : public UIBase {
public:
    void PlayDeathEffect(std::string_view deathMsg, std::function<void()> finishFunc);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(SideEffectGroup)

private:
    engine::Ref<HitEffectPanel> _hitEffect;
    engine::Ref<DeathEffectControl> _deathEffect;
};
