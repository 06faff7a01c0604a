/*
 * Hands the stored tint and the current state to each of its widgets; the tint is kept, so a later
 * state change applies it again.
 */
#include "uikit/SelectableWidget.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(SelectableWidget, Selectable, FIELDS(_states, _tint), CALLS())

void SelectableWidget::SetTint(const engine::Color& tint) {
    _tint = tint;
    Refresh();
}

void SelectableWidget::SetWidgetState(State state) {
    for (ButtonState::ButtonState& widget : _states) {
        widget.SetTint(_tint);
        widget.SetState(state);
    }
}
