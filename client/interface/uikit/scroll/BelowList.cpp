/*
 * Compares the length of the view with that of the list's contents in each late frame, and either
 * centres its widget in what is left over or hides it.
 */
#include "uikit/scroll/BelowList.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/Widget.h"
#include "uikit/scroll/KScrollViewBase.h"

REFLECT_COMPONENT(BelowList, engine::Component, FIELDS(_list), CALLS())

void BelowList::OnCreate() {
    _widget = Object().Get<engine::ui::Widget>();
}

void BelowList::OnLateFrame() {
    constexpr float Margins = 24;
    const engine::ui::Panel* panel = _list ? _list->Panel() : nullptr;
    if (!_widget || !panel)
        return;
    const float room = _list->ViewLength() - _list->ContentsLength();
    // Contents no longer than the paddings mean that there is no row.
    const bool hasRows = _list->ContentsLength() > static_cast<float>(2 * _list->Padding() + _list->EndPadding());
    // A view of 600 with contents of 200 leaves 400; a widget 100 high needs more than 124 of it.
    const bool isShown =
        _list->Object().IsActive() && hasRows && room > static_cast<float>(_widget->Height()) + Margins;
    _widget->SetVisible(isShown);
    if (!isShown)
        return;
    const engine::Rect view = panel->LocalRect();
    Place().SetLocalPosition(
        engine::ui::Convert({view.Center().x, view.Y + room / 2, 0}, &panel->Object(), Object().Parent()));
}
