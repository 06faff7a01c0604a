#pragma once

#include "combat/ActionBar.h"

class ActionButton;
class ActionButtonContainer;

// What the player can do in a fight. A tap reserves an action for his next turn; whether and when it comes is up to the
// server.
class ActionButtonGroup : public ActionBar {
public:
    ActionButtonContainer* ActionButtons() const { return _actionButtons; }

    bool IsReserved(std::string_view action) const override;
    void Reserve(std::string_view action) override;
    void ReserveAutoAction(double at) override;
    void UpdateAttackCoolTime(double until) override;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ActionButtonGroup)

private:
    void OnUpdateActiveActions();
    void DoClickButton(ActionButton* button);

    engine::Ref<ActionButtonContainer> _actionButtons;
    float _touchLockTime = 0;
};
