#pragma once

#include "ui/UIBase.h"

class ActionButton;
class ActionButtonContainer;

// What the player can do in a fight. A tap reserves an action for his next turn; whether and when it comes is up to the
// server.
class ActionButtonGroup : public UIBase {
public:
    ActionButtonContainer* ActionButtons() const { return _actionButtons; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ActionButtonGroup)

private:
    void OnUpdateActiveActions();
    void DoClickButton(ActionButton* button);

    engine::Ref<ActionButtonContainer> _actionButtons;
    float _touchLockTime = 0;
};
