/*
 * Builds one button for each slot of the action bar, then spreads the current actions over them.
 * SetActions gives button i action i and moves that button to a slot chosen by the action's group,
 * so a button's index follows the list of actions while its place does not. The calls that take an
 * id look for the button that holds that action, so they depend on an earlier SetActions. A
 * waiting automatic action is kept as a server time until OnFrame turns it into a reserved button.
 */
#include "combat/ActionButtonContainer.h"

#include <algorithm>

#include "combat/ActionButton.h"
#include "combat/ActionTooltip.h"
#include "combat/CombatSystem.h"
#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "net/Connections.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"

using Shared::Battle::ActionGroup;

REFLECT_COMPONENT(ActionButtonContainer, engine::Component,
                  FIELDS(_actionButtonBase, _actionSlotPositionsBattle, _actionButtonStartOrders, _actionButtonDelay),
                  CALLS())

namespace {
// On which slot the actions of a group begin.
std::size_t GetInitialPositionIndex(ActionGroup group) {
    switch (group) {
        case ActionGroup::Normal:
            return 1;
        case ActionGroup::ActiveAction:
            return 2;
        case ActionGroup::Tackle:
            return 5;
        case ActionGroup::Additional:
            return 6;
        default:
            return 0;
    }
}
}

void ActionButtonContainer::OnCreate() {
    _actionButtonBase->Object().SetActive(false);
    // There are as many buttons as slots, and SetActions reuses them. The list of delays gets the
    // same length, so one index serves both.
    for (const engine::Vec3& slot : _actionSlotPositionsBattle) {
        engine::SceneObject& object = engine::Clone(_actionButtonBase->Object(), &Object());
        object.Name = engine::Concat("ActiveAction_", _actionButtons.size());
        object.Place().SetLocalPosition({slot.x, slot.y, 0});
        auto* button = object.Get<ActionButton>();
        button->Clicked.Add(*this, [this](ActionButton& clicked) { ActionClicked(clicked); });
        button->Pressed.Add(*this, &ActionButtonContainer::OnPressActionButton);
        _actionButtons.push_back(button);
    }
    _actionButtonDelays.resize(_actionButtons.size());
}

// Some groups begin on the same slot, or on none of their own: then the next free one serves.
std::size_t ActionButtonContainer::FindSlot(ActionGroup group, std::vector<bool>& taken) const {
    // The remainder keeps the start in range on a short bar: with 4 slots Tackle begins at 5 % 4 =
    // 1. With 7 slots a first Tackle gets 5, a second gets 6, and an Additional after them finds 6
    // taken and wraps round to 0. The list must hold a free slot, or the search would not end;
    // SetActions asks at most once per button, which keeps to that.
    std::size_t slot = GetInitialPositionIndex(group) % taken.size();
    while (taken[slot])
        slot = (slot + 1) % taken.size();
    taken[slot] = true;
    return slot;
}

void ActionButtonContainer::SetActions(const std::vector<const Action*>& actions) {
    std::vector<bool> taken(_actionButtons.size());
    // Actions beyond the number of buttons are dropped, and buttons beyond the number of actions
    // are hidden below.
    const std::size_t count = std::min(actions.size(), _actionButtons.size());
    for (std::size_t i = 0; i < count; ++i) {
        ActionButton& button = *_actionButtons[i];
        button.SetAction(*actions[i]);
        const std::size_t slot = FindSlot(actions[i]->ActionGroup, taken);
        // The order belongs to the slot, but the delay is stored by button because PlayStartAnim
        // walks the buttons. Order 2 with a step of 0.16 gives 0.32; a slot without an order gets
        // no delay.
        const int order = slot < _actionButtonStartOrders.size() ? _actionButtonStartOrders[slot] : 0;
        _actionButtonDelays[i] = static_cast<float>(order) * _actionButtonDelay;
        const engine::Vec3& place = _actionSlotPositionsBattle[slot];
        button.Place().SetLocalPosition({place.x, place.y, 0});
        // The z of a slot is a scale and not a depth, which is why the position above gets 0
        // there.
        button.Place().SetLocalScale(engine::Vec3(place.z));
    }
    for (std::size_t i = count; i < _actionButtons.size(); ++i)
        _actionButtons[i]->Hide();
}

ActionButton* ActionButtonContainer::FindActionButton(std::string_view id) const {
    const auto found = std::ranges::find_if(_actionButtons, [&](const auto* button) { return button->Id() == id; });
    // An empty id could match a button that holds no action, so it counts as not found.
    return found == _actionButtons.end() || id.empty() ? nullptr : *found;
}

ActionButton* ActionButtonContainer::FindAutoActionButton() const {
    const auto found = std::ranges::find_if(
        _actionButtons, [](const auto* button) { return !button->Id().empty() && button->IsAutoAction(); });
    return found == _actionButtons.end() ? nullptr : *found;
}

ActionButton* ActionButtonContainer::GetActionButton(int index) const {
    return index >= 0 && index < std::ssize(_actionButtons) ? _actionButtons[static_cast<std::size_t>(index)] : nullptr;
}

void ActionButtonContainer::PlayStartAnim(std::string_view id) {
    for (std::size_t i = 0; i < _actionButtons.size(); ++i)
        if (_actionButtons[i]->Id() == id)
            _actionButtons[i]->PlayStartAnim(_actionButtonDelays[i]);
}

void ActionButtonContainer::SetActionButtonState(std::string_view id, Shared::Battle::ActionState state) {
    if (ActionButton* button = FindActionButton(id))
        button->SetCurState(state);
}

void ActionButtonContainer::SetActionButtonDeactiveTime(std::string_view id, double since, double until) {
    if (ActionButton* button = FindActionButton(id))
        button->SetDeactiveTime(since, until);
}

void ActionButtonContainer::HideAllActionButtons() {
    for (ActionButton* button : _actionButtons) {
        // Stopped before hiding, so that a button used again later does not still look reserved.
        button->PlayOrStopReservedAnim(false);
        button->Hide();
    }
}

void ActionButtonContainer::ReserveAction(std::string_view actionKey) {
    // A reservation made now replaces a waiting automatic one. Each button with an action is
    // switched on or off below, so a key that matches none of them clears the earlier mark.
    _autoActionReservedTime = -1;
    for (ActionButton* button : _actionButtons)
        if (!button->Id().empty())
            button->PlayOrStopReservedAnim(button->Id() == actionKey);
}

// The player strikes on by himself when nothing else is reserved.
void ActionButtonContainer::OnFrame() {
    if (_autoActionReservedTime <= 0 || _autoActionReservedTime > Connections::Frontend().GetPredictedServerTime())
        return;
    // Cleared before the search, so the wait ends at its time even when the bar holds no automatic
    // action.
    _autoActionReservedTime = -1;
    if (const ActionButton* button = FindAutoActionButton())
        ReserveAction(std::string(button->Id()));
}

void ActionButtonContainer::OnPressActionButton(const ActionButton& button, bool isPress) {
    PopupGroup* popups = UIManager::Popup();
    auto* tooltip = popups ? popups->FindTooltip<ActionTooltip>() : nullptr;
    if (!tooltip)
        return;
    const Action* action = CombatSystem::Instance().GetAction(button.Id());
    // Letting go hides the tooltip, and so does a press on a button whose id leads to no action.
    if (!isPress || !action)
        return tooltip->Hide();
    constexpr float Gap = 10;
    tooltip->Set(*action);
    tooltip->Direction =
        UIManager::IsPortrait ? TooltipBase::TooltipDirection::Vertical : TooltipBase::TooltipDirection::Horizontal;
    tooltip->Show(&button.Object(), UIManager::IsPortrait ? engine::Vec2(0, Gap) : engine::Vec2(Gap, 0));
}
