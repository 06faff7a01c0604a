/*
 * Starts tweens for alpha, position, scale and colour on its object, all with the same duration
 * and delay. The setters go through Animate; only the alpha tween reports its end to FadedOut,
 * which switches the object off once the alpha is 0.
 */
#include "uikit/AnimationWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(AnimationWidget, engine::Component, FIELDS(Duration, Delay, DeactiveWhenFadeout), CALLS())

using namespace engine::ui;

AnimationWidget* AnimationWidget::Get(engine::SceneObject& object, float duration, float delay,
                                      bool deactiveWhenFadeout) {
    if (!object.Get<engine::ui::Widget>())
        return nullptr;
    // A component that is already there is reused, so the new settings also hold for whoever got
    // it earlier.
    auto& animation = object.GetOrAdd<AnimationWidget>();
    animation.Duration = duration;
    animation.Delay = delay;
    animation.DeactiveWhenFadeout = deactiveWhenFadeout;
    return &animation;
}

Widget* AnimationWidget::Widget() {
    if (!_widget)
        _widget = Object().Get<engine::ui::Widget>();
    return _widget;
}

template <class Tween, class T>
void AnimationWidget::Animate(const T& value, bool useTween) {
    Tween& tween = Tween::Begin(Object(), useTween ? Duration : 0, value);
    tween.Delay = Delay;
    if constexpr (std::is_same_v<Tween, TweenAlpha>)
        tween.Finished.Add(*this, &AnimationWidget::FadedOut);
}

void AnimationWidget::SetAlpha(float alpha, bool useTween) {
    Animate<TweenAlpha>(alpha, useTween);
    // A change without duration switches the object off right here, and Delay does not postpone
    // that.
    if ((!useTween || Duration <= 0) && alpha == 0 && DeactiveWhenFadeout)
        Object().SetActive(false);
}
void AnimationWidget::SetPosition(const engine::Vec3& position, bool useTween) {
    Animate<TweenPosition>(position, useTween);
}
void AnimationWidget::SetScale(const engine::Vec3& scale, bool useTween) {
    Animate<TweenScale>(scale, useTween);
}
void AnimationWidget::SetColor(const engine::Color& color, bool useTween) {
    Animate<TweenColor>(color, useTween);
}

// Runs after fading in as well, hence the test of the alpha. OnFadeOut is called while the object
// has not yet been switched off.
void AnimationWidget::FadedOut() {
    if (!DeactiveWhenFadeout || !Widget() || Widget()->Alpha() != 0)
        return;
    OnFadeOut();
    Object().SetActive(false);
}
