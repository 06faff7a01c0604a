/*
 * Keeps one callback tween on an object: Begin takes the one that is there, so a second call
 * replaces the callback of the first.
 */
#include "uikit/TweenTick.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(TweenTick, engine::ui::Tweener, FIELDS(), CALLS())

TweenTick& TweenTick::Begin(engine::SceneObject& target, float duration, TickCallback callback) {
    TweenTick& tween = target.GetOrAdd<TweenTick>();
    tween._callback = std::move(callback);
    tween.Start(duration);
    // Without a duration the tween is sampled at its end within Begin itself.
    if (duration <= 0) {
        tween.Factor = 1;
        tween.Sample(1, true);
        tween.SetEnabled(false);
    }
    return tween;
}

void TweenTick::Apply(float factor, bool isFinished) {
    // The copy keeps the function alive while it runs, even if Begin replaces the member.
    if (const TickCallback callback = _callback)  // which may begin the next run
        callback(factor, isFinished);
}
