/*
 * Slides a knob to one of two ends and cross-fades the sprite and label of each side. A click only
 * emits Clicked; the look changes when the owner answers with Set.
 */
#include "combat/ChaseSwitch.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"

using engine::ui::TweenAlpha;
using engine::ui::TweenPosition;
using engine::ui::Widget;

REFLECT_COMPONENT(ChaseSwitch, engine::Component,
                  FIELDS(_upper, _moveWidth, _chaseSprite, _holdSprite, _chaseLabel, _holdLabel), CALLS())

void ChaseSwitch::Set(bool chase, bool instant) {
    constexpr float FadeTime = 0.1f, MoveTime = 0.2f;
    // What goes fades at once and what comes waits 0.1 s for it, so the second fade ends at 0.2 s,
    // together with the knob.
    const auto show = [instant](Widget& part, bool isShown) {
        TweenAlpha::Begin(part.Object(), instant ? 0 : FadeTime, isShown ? 1.0f : 0.0f).Delay =
            isShown && !instant ? FadeTime : 0;
    };
    show(*_chaseSprite, chase);
    show(*_chaseLabel, chase);
    show(*_holdSprite, !chase);
    show(*_holdLabel, !chase);
    TweenPosition::Begin(*_upper, instant ? 0 : MoveTime, {chase ? _moveWidth : -_moveWidth, 0, 0});
}
