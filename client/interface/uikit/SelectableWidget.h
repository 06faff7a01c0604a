#pragma once

#include "uikit/ButtonState.h"

// A selectable whose widgets change their looks with its state, under one tint: tabs, rows, the preset buttons.
class SelectableWidget : public Selectable {
public:
    void SetTint(const engine::Color& tint);
    void SetWidgetState(State state);

    REFLECTED_COMPONENT(SelectableWidget)

protected:
    void OnInit() override {}
    void OnRefresh(State state) override { SetWidgetState(state); }

private:
    ButtonState::ButtonStates _states;
    engine::Color _tint;
};
