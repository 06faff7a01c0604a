/*
 * Shows the buttons that fit the state of the fight and the view of the combat screen, and passes
 * taps on to the systems behind them. Both sources announce their changes, and each announcement
 * leads to RefreshButtons, which works out all four buttons afresh from the current state and
 * keeps nothing itself.
 */
#include "combat/ModeButton.h"

#include "combat/CombatGroup.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "interaction/ContextActionButton.h"
#include "pets/PetManager.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

using UI::Combat::CombatGroup;
using ViewMode = CombatGroup::BattleViewMode;

REFLECT_COMPONENT(ModeButton, engine::Component,
                  FIELDS(_counterattackButton, _leaveButton, _leavePreviewButton, _unmountButton), CALLS())

void ModeButton::OnFirstFrame() {
    // Leaves before anything is connected, so in the prologue no later change of state can bring
    // the buttons back.
    if (Session::IsPrologueMode())
        return Object().SetActive(false);
    _counterattackButton->Clicked.Add(*this, &ModeButton::OnClickCounterattackButton);
    _leaveButton->Clicked.Add(*this, [] {
        if (CombatSystem::Instance().CombatState() == CombatSystem::State::Battle)
            CombatSystem::Instance().RequestServerSideBattleLeaving();
    });
    _leavePreviewButton->Clicked.Add(*this,
                                     [] { UIManager::FindScript<CombatGroup>()->BattleZoomView(ViewMode::Normal); });
    _unmountButton->Clicked.Add(*this, [] { PetManager::UnmountVehicle(); });
    CombatSystem::Instance().CombatStateChanged.Add(*this, [this](CombatSystem::State) { RefreshButtons(); });
    if (auto* screen = UIManager::FindScript<CombatGroup>())
        screen->BattleZoomModeChanged.Add(*this, [this](ViewMode) { RefreshButtons(); });
    _besideToDos.Follow(*this, _counterattackButton->Object());
    // The signals tell only of changes, so the state at the start has to be read once.
    RefreshButtons();
}

// Without a combat screen the view counts as normal, which hides the buttons for leaving the
// preview and for getting off.
void ModeButton::RefreshButtons() {
    using enum CombatSystem::State;
    const CombatSystem::State state = CombatSystem::Instance().CombatState();
    const auto* screen = UIManager::FindScript<CombatGroup>();
    const ViewMode view = screen ? screen->BattleView() : ViewMode::Normal;
    if (state == Leaving || state == Waiting)
        _counterattackButton->Show(InteractionMenuData(InteractionData::Interaction::Counterattack));
    else
        _counterattackButton->Hide();
    _leaveButton->Object().SetActive(state == Battle);
    _leavePreviewButton->Object().SetActive(view == ViewMode::Preview);
    _unmountButton->Object().SetActive(view == ViewMode::Mount);
}

// One button with two meanings: while waiting it asks for an attack, while leaving it goes back
// into the battle. The state is read at the tap, and in any other state nothing happens.
void ModeButton::OnClickCounterattackButton() {
    CombatSystem& combat = CombatSystem::Instance();
    if (combat.CombatState() == CombatSystem::State::Waiting)
        combat.RequestAttack();
    else if (combat.CombatState() == CombatSystem::State::Leaving)
        combat.ReEnterBattle();
}
