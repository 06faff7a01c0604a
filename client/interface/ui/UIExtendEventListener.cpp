/*
 * Reports when its object is enabled, disabled and, if it has a widget, about to be drawn; the
 * render hook lasts from enabling to disabling.
 */
#include "ui/UIExtendEventListener.h"

#include "engine/ui/Widget.h"

void UIExtendEventListener::OnEnable() {
    if (auto* widget = Object().Get<engine::ui::Widget>())
        widget->BeforeRender.Add(*this, [this](engine::MaterialValues&) { onBeforeRender(&Object()); });
    onActivated(&Object());
}

void UIExtendEventListener::OnDisable() {
    if (auto* widget = Object().Get<engine::ui::Widget>())
        widget->BeforeRender.Remove(*this);
    onDeactivated(&Object());
}
