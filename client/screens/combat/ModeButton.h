#pragma once

#include "engine/objects/Component.h"
#include "progression/todos/BesideToDos.h"

class ContextActionButton;
class SelectableButton;

// What the player can decide about the fight itself: to strike back, to leave it, to look away.
class ModeButton : public engine::Component {
public:
    void RefreshButtons();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ModeButton)

private:
    static void OnClickCounterattackButton();

    engine::Ref<ContextActionButton> _counterattackButton;
    engine::Ref<SelectableButton> _leaveButton;
    engine::Ref<SelectableButton> _leavePreviewButton;
    engine::Ref<SelectableButton> _unmountButton;
    BesideToDos _besideToDos;
};
