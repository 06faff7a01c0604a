#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Tweener;
class Widget;
}

// Fades, moves, scales and recolours its widget in one way, and switches it off when it has faded out.
class AnimationWidget : public engine::Component {
public:
    // Null for an object without a widget.
    static AnimationWidget* Get(engine::SceneObject& object, float duration, float delay, bool deactiveWhenFadeout);

    float Duration = 0.3f;  // seconds; 0 changes at once
    float Delay = 0;
    bool DeactiveWhenFadeout = false;

    void SetAlpha(float alpha, bool useTween = true);
    void SetPosition(const engine::Vec3& position, bool useTween = true);
    void SetScale(const engine::Vec3& scale, bool useTween = true);
    void SetColor(const engine::Color& color, bool useTween = true);
    engine::ui::Widget* Widget();

    REFLECTED_COMPONENT(AnimationWidget)

protected:
    virtual void OnFadeOut() {}

private:
    template <class Tween, class T>
    void Animate(const T& value, bool useTween);
    void FadedOut();

    engine::Ref<engine::ui::Widget> _widget;
};
