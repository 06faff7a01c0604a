/*
 * Moves one marker object onto a target widget: it becomes a child of the target, takes its centre
 * and size, and starts its tweens from the beginning.
 */
#include "uikit/SelectionMarker.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(SelectionMarker, engine::Component, FIELDS(_tweens, _tweenSize, _startSize), CALLS())

void SelectionMarker::Set(engine::ui::Widget& target, const engine::Vec3& offset) {
    const auto replay = [](engine::ui::Tweener& tween) {
        tween.Factor = 0;
        tween.PlayForward();
    };
    Object().SetParent(&target.Object(), false);
    // Scale and position are local, so they are set after the parent has changed.
    Place().SetLocalScale(engine::Vec3(1));
    Place().SetLocalPosition(offset + engine::Vec3(target.LocalRect().Center(), 0));
    Object().Get<engine::ui::Widget>()->SetDimensions(target.Width(), target.Height());
    for (const auto& tween : _tweens)
        replay(*tween);
    if (_tweenSize) {
        // With the default 1.3, a target 100 wide is tweened from 130 down to 100.
        _tweenSize->From = target.LocalSize() * _startSize;
        _tweenSize->To = target.LocalSize();
        replay(*_tweenSize);
    }
    Object().SetActive(true);
}
