/*
 * Stands a popup along its parent's right edge, moves one shared marker between its entries and
 * widens the area that takes touches.
 */
#include "uikit/popups/SelectorPopupBase.h"

#include "core/KUtility.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/TableLayout.h"
#include "ui/UIUtility.h"
#include "uikit/SelectionMarker.h"

REFLECT_COMPONENT(SelectorPopupBase, TooltipBase, FIELDS(Table, _selectionMarkerTemplate), CALLS())

void SelectorPopupBase::OnDisable() {
    TooltipBase::OnDisable();
    // Undoes ExpandClickBlockingSize, which stops the box from following the widget.
    if (auto* box = Object().Get<engine::ui::HitBox>())
        box->FollowWidget = true;
}

void SelectorPopupBase::MoveSharingSelector(engine::ui::Widget& target, const engine::Vec3& offset) {
    // The marker is made on first use and then only moved.
    if (!_selectionMarkerCache && _selectionMarkerTemplate)
        _selectionMarkerCache = KUtility::Instantiate<SelectionMarker>(&_selectionMarkerTemplate->Object());
    if (_selectionMarkerCache)
        _selectionMarkerCache->Set(target, offset);
}

void SelectorPopupBase::Reposition(int topPad, int bottomPad) {
    if (Table)
        Table->Reposition();
    engine::SceneObject* parent = Object().Parent();
    engine::ui::Anchors& anchors = Widget().Anchor;
    // Both sides hang on the parent's right edge, so the popup keeps its width.
    anchors.Left.Set(parent, 1, -Widget().Width());
    anchors.Right.Set(parent, 1, 0);
    anchors.Bottom.Set(parent, 0, bottomPad);
    anchors.Top.Set(parent, 1, topPad);
    UIUtility::UpdateAnchors(&Object());
}

void SelectorPopupBase::ExpandClickBlockingSize(int leftPad, int rightPad) {
    auto& box = Object().GetOrAdd<engine::ui::HitBox>();
    // Measured while following the widget, so repeated calls do not add up. Pads of 10 and 30
    // widen the box by 40 and shift its center by 10.
    box.FollowWidget = true;
    const engine::Rect area = box.Area();
    box.FollowWidget = false;
    box.Size = area.Size() + engine::Vec2(leftPad + rightPad, 0);
    box.Center = area.Center() + engine::Vec2(static_cast<float>(rightPad - leftPad) / 2, 0);
}
