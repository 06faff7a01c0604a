/*
 * Answers where a touchable box lies, on which panel and how deep, and keeps the box in the list
 * of active ones while it is enabled. A box that follows takes its rectangle from the object's
 * widget, else from its scroll view, else from its own Size and Center. Nothing is cached, so each
 * question sees the present state.
 */
#include "engine/ui/HitBox.h"

#include <algorithm>
#include <limits>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

REFLECT_COMPONENT(HitBox, Component, FIELDS(FollowWidget, Size, Center), CALLS())

Rect HitBox::Area() const {
    const Widget* widget = FollowWidget ? Object().Get<Widget>() : nullptr;
    if (const auto* list = FollowWidget && !widget ? Object().Get<DragScrollView>() : nullptr)
        return list->Bounds();
    if (!widget)
        return {Center.x - Size.x / 2, Center.y - Size.y / 2, Size.x, Size.y};
    const Rect covered = widget->LocalRect();
    // Grows around the widget's middle: a 30 by 80 widget with Size 50 by 50 gives 50 by 80.
    const Vec2 size = glm::max(covered.Size(), Size);
    const Vec2 low = covered.Center() - size * 0.5f;
    return {low.x, low.y, size.x, size.y};
}

Panel* HitBox::OnPanel() const {
    if (const auto* widget = Object().Get<Widget>(); widget && widget->CurrentPanel())
        return widget->CurrentPanel();
    return Object().GetInParent<Panel>();
}

int HitBox::Depth() const {
    if (const auto* widget = Object().Get<Widget>())
        return widget->Depth();
    if (Object().Get<DragScrollView>())
        return std::numeric_limits<int>::min();
    int topmost = 0;
    for (const Widget* widget : Object().GetAllInChildren<Widget>())
        topmost = std::max(topmost, widget->Depth());
    return topmost;
}

void HitBox::OnEnable() {
    ActiveList<HitBox>::Enter(*this);
}
void HitBox::OnDisable() {
    ActiveList<HitBox>::Leave(*this);
}
}
