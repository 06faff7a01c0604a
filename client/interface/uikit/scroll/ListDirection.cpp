/*
 * Switches the axis of a list that may still be moving, by clearing what the old axis left behind
 * before a fresh layout.
 */
#include "uikit/scroll/ListDirection.h"

#include "engine/math/VectorTypes.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "uikit/scroll/KScrollViewBase.h"

bool Turn(KScrollViewBase& list, engine::ui::ScrollMovement movement) {
    engine::ui::DragScrollView* view = list.ScrollView();
    if (!view || std::exchange(view->Movement, movement) == movement)
        return false;
    // Leftover spring or momentum could carry the list away from its start.
    view->StopSpring();
    view->Momentum = engine::Vec3(0);
    if (engine::ui::Panel* panel = list.Panel()) {
        panel->Place().SetLocalPosition(engine::Vec3(0));
        panel->SetClipOffset(engine::Vec2(0));
        panel->UpdateAnchors();
    }
    list.Reposition(true);
    return true;
}
