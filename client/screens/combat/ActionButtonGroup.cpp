/*
 * Opens and closes the action bar with combat mode, fills it with the current actions and hands
 * the player's choice to CombatSystem. A change of the combat state or of the action list leads to
 * OnUpdateActiveActions, which passes the list on to the button container. Taps and the four
 * combat commands meet in DoClickButton, which checks the choice before sending it. Sending does
 * not mark the button; that happens separately, through Reserve.
 */
#include "combat/ActionButtonGroup.h"

#include "combat/ActionButton.h"
#include "combat/ActionButtonContainer.h"
#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "hud/gauges/PlayerHudGroup.h"
#include "input/InputSystem.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

using L10N::T;
using Shared::Battle::ActionState;

REFLECT_COMPONENT(ActionButtonGroup, ActionBar, FIELDS(_actionButtons), CALLS())

void ActionButtonGroup::OnFirstFrame() {
    _actionButtons->ActionClicked.Add(*this, [this](ActionButton& button) { DoClickButton(&button); });
    CombatSystem& combat = CombatSystem::Instance();
    const auto follow = [this] {
        if (CombatSystem::Instance().CombatMode())
            Open();
        else
            Close();
    };
    const auto update = [this] { OnUpdateActiveActions(); };
    combat.ChangedCombatMode.Add(*this, [follow](bool) { follow(); });
    combat.CombatStateChanged.Add(*this, [update](CombatSystem::State) { update(); });
    combat.ActiveActionsUpdated.Add(*this, update);
    OnOpenSucceed.Add(*this, [this] {
        OnUpdateActiveActions();
        // The time given is now, so the container reserves the automatic action as soon as its
        // OnFrame runs, with the buttons already filled above.
        _actionButtons->ReserveAutoAction(Connections::Frontend().GetPredictedServerTime());
    });
    // A combat mode that was already on would signal no change, so the current mode is applied
    // from here as well.
    TerrainA6::OnReady(*this, follow);
    const InputCommand commands[] = {InputCommand::CombatAction0, InputCommand::CombatAction1,
                                     InputCommand::CombatAction2, InputCommand::CombatAction3};
    for (int i = 0; i < std::ssize(commands); ++i)
        InputSystem::Instance().On(commands[i], *this, [this, i] {
            // The index counts actions in the order of their list, not slots on the screen. Past
            // the last button it yields null, which DoClickButton ignores.
            if (CombatSystem::Instance().CombatMode())
                DoClickButton(_actionButtons->GetActionButton(i));
        });
}

bool ActionButtonGroup::IsReserved(std::string_view action) const {
    const ActionButton* button = _actionButtons->FindActionButton(action);
    return button && button->Reserved();
}

void ActionButtonGroup::Reserve(std::string_view action) {
    _actionButtons->ReserveAction(action);
}

void ActionButtonGroup::ReserveAutoAction(double at) {
    _actionButtons->ReserveAutoAction(at);
}

void ActionButtonGroup::UpdateAttackCoolTime(double until) {
    if (ActionButton* button = _actionButtons->FindAutoActionButton())
        button->UpdateAttackCoolTime(until);
}

void ActionButtonGroup::OnUpdateActiveActions() {
    const CombatSystem& combat = CombatSystem::Instance();
    if (!IsOpened())
        return;
    if (combat.CombatState() != CombatSystem::State::Battle)
        return _actionButtons->HideAllActionButtons();
    // A new list ends the lock left by the last tap, so the player can choose again at once.
    _touchLockTime = 0;
    // This has to come before the calls below, which find their buttons by the ids it sets.
    _actionButtons->SetActions(combat.CurrentActiveActions());
    const double now = Connections::Frontend().GetPredictedServerTime();
    for (const auto* action : combat.CurrentActiveActions()) {
        ActionState state = action->State;
        if (state == ActionState::Cooling && action->Until <= now) {
            // It is ready by now. A button that was there before knows that by itself.
            const ActionButton* button = _actionButtons->FindActionButton(action->Id);
            // With Until at 100 and now at 101, a button whose state is Invalid becomes Activated.
            // One in another state skips the three calls below, so its start animation does not
            // play again.
            if (!button || button->CurState() != ActionState::Invalid)
                continue;
            state = ActionState::Activated;
        }
        _actionButtons->SetActionButtonState(action->Id, state);
        _actionButtons->SetActionButtonDeactiveTime(action->Id, action->Since, action->Until);
        _actionButtons->PlayStartAnim(action->Id);
    }
}

void ActionButtonGroup::DoClickButton(ActionButton* button) {
    constexpr float TouchLock = 0.5f;
    if (engine::Time::Now < _touchLockTime || !button || !button->IsClickable())
        return;
    if (!Session::IsPrologueMode()) {
        const auto* action = CombatSystem::Instance().GetAction(button->Id());
        if (!action)
            return;
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        const GaugePtr stamina = player ? player->GetGauge("stamina") : nullptr;
        // A cost equal to what is left passes: with 10 stamina, 10 is allowed and 11 refused.
        // Without a player or a gauge there is nothing to compare, and the request goes out.
        if (stamina && action->RequiredStamina > stamina->Get()) {
            UIManager::SystemMsg(T::_("스태미나가 부족합니다."), 4);
            button->Shake();
            if (auto* hud = UIManager::FindScript<PlayerHudGroup>())
                hud->VibrateStaminaGauge();
            return;
        }
    }
    CombatSystem::Instance().SendReserveAction(button->Id());
    // Set after sending, so a refused tap does not lock the bar. Further taps are dropped for half
    // a second or until the actions are updated.
    _touchLockTime = engine::Time::Now + TouchLock;
}
