/*
 * Shares one drag between two scroll views. A press goes to both, and the first drag that finds
 * both free bars one of them until the next press.
 */
#include "ui/UICrossDragScrollView.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"

REFLECT_COMPONENT(UICrossDragScrollView, engine::Component, FIELDS(hScrollView, vScrollView), CALLS())

void UICrossDragScrollView::OnPress(bool isDown) {
    if (hScrollView)
        hScrollView->Press(isDown);
    if (vScrollView)
        vScrollView->Press(isDown);
    mMovableH = mMovableV = isDown;
}

// Nobody else tells the views when it goes under the finger.
void UICrossDragScrollView::OnDisable() {
    if (mMovableH || mMovableV)
        OnPress(false);
}

void UICrossDragScrollView::OnScroll(float steps) {
    if (auto* view = vScrollView ? vScrollView.Get() : hScrollView.Get())
        view->OnScroll(steps);
}

void UICrossDragScrollView::OnDrag(engine::Vec2 delta) {
    // Skipped once an axis is barred, so the choice holds for the drag: (5, 2) leaves only the
    // sideways view moving, and a tie such as (3, 3) the vertical one.
    if (mMovableH && mMovableV)
        (std::abs(delta.x) > std::abs(delta.y) ? mMovableV : mMovableH) = false;
    if (hScrollView && mMovableH)
        hScrollView->Drag(delta);
    if (vScrollView && mMovableV)
        vScrollView->Drag(delta);
}
