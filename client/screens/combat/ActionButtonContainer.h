#pragma once

#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "shared/Battle.h"

namespace Logic::Combat {
struct Action;
}
class ActionButton;

// The buttons of the action bar, each on a slot that suits its action, and the one that comes next.
class ActionButtonContainer : public engine::Component {
public:
    using Action = Logic::Combat::Action;

    engine::Signal<ActionButton&> ActionClicked;

    void SetActions(const std::vector<const Action*>& actions);  // in the order of the buttons
    ActionButton* FindActionButton(std::string_view id) const;   // null for an action without one
    ActionButton* FindAutoActionButton() const;
    ActionButton* GetActionButton(int index) const;
    void PlayStartAnim(std::string_view id);
    void SetActionButtonState(std::string_view id, Shared::Battle::ActionState state);
    void SetActionButtonDeactiveTime(std::string_view id, double since, double until);
    void HideAllActionButtons();

    void ReserveAction(std::string_view actionKey);                      // it comes next, and no other
    void ReserveAutoAction(double at) { _autoActionReservedTime = at; }  // server time

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ActionButtonContainer)

private:
    std::size_t FindSlot(Shared::Battle::ActionGroup group, std::vector<bool>& taken) const;
    static void OnPressActionButton(const ActionButton& button, bool isPress);

    engine::Ref<ActionButton> _actionButtonBase;
    std::vector<engine::Vec3> _actionSlotPositionsBattle;  // x and y, and how large a button is there
    std::vector<int> _actionButtonStartOrders;             // in which they appear, by slot
    float _actionButtonDelay = 0.16f;

    std::vector<ActionButton*> _actionButtons;
    std::vector<float> _actionButtonDelays;  // by button
    double _autoActionReservedTime = -1;     // -1 for none
};
