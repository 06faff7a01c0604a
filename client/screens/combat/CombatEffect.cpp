/*
 * Fades a frame in and out around fights and sets how visible the combat button and the battle
 * state are. Signals from CombatSystem, from the view of CombatGroup and from opened or closed
 * screens lead to UpdateState or UpdateButtonState, which read the current values anew instead of
 * relying on what the signal carried. UpdateState ends in UpdateButtonState, so a change of state
 * settles both.
 */
#include "combat/CombatEffect.h"

#include "combat/BattleStateEffect.h"
#include "combat/CombatGroup.h"
#include "combat/ModeButton.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "hud/gauges/PlayerHudGroup.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"

using UI::Combat::CombatGroup;
using ViewMode = CombatGroup::BattleViewMode;

REFLECT_COMPONENT(CombatEffect, UIBase, FIELDS(_frame, _combatButton, _stateEffect), CALLS())

void CombatEffect::OnFirstFrame() {
    _frame->DeactiveWhenFadeout = true;
    _frame->SetAlpha(0, false);
    // Nothing is subscribed in the prologue, so the frame keeps the alpha of 0 set above.
    if (Session::IsPrologueMode())
        return;
    CombatSystem& combat = CombatSystem::Instance();
    combat.CombatStateChanged.Add(*this, [this](CombatSystem::State) { UpdateState(); });
    combat.ChangedCombatMode.Add(*this, [this](bool isOn) {
        if (isOn)
            _stateEffect->ResetTimer();
        UpdateButtonState();
    });
    combat.LeavingBattleStarted.Add(
        *this, [this](float remaining, engine::SceneObject*) { _stateEffect->StartTimer(remaining); });
    combat.ServerSideBattleBegun.Add(*this, [this] { _stateEffect->ResetTimer(); });
    if (auto* screen = UIManager::FindScript<CombatGroup>())
        screen->BattleZoomModeChanged.Add(*this, [this](ViewMode) { UpdateState(); });
    UIOpened.Add(*this, &CombatEffect::UpdateButtonState);
    UIClosed.Add(*this, &CombatEffect::UpdateButtonState);
    // Signals tell only of changes, so the state that already holds is read once here.
    UpdateState();
}

void CombatEffect::UpdateState() {
    constexpr engine::Color Amber = engine::Color::FromBytes(255, 216, 91), Red = engine::Color::FromBytes(199, 28, 28);
    const auto* screen = UIManager::FindScript<CombatGroup>();
    const ViewMode view = screen ? screen->BattleView() : ViewMode::Normal;
    const CombatSystem::State state = CombatSystem::Instance().CombatState();
    const bool isFighting = view == ViewMode::Battle && state == CombatSystem::State::Battle;
    // The battle view alone stays amber until the state is Battle too; the mount view is red in
    // any state.
    _stateEffect->SetColor(isFighting || view == ViewMode::Mount ? Red : Amber);

    const bool isShown = state != CombatSystem::State::None || view != ViewMode::Normal;
    // Several signals can report the same outcome; only a real change starts a fade or touches the
    // experience bar.
    if (std::exchange(_showEffect, isShown) != isShown) {
        if (isShown)
            _frame->Object().SetActive(true);
        _frame->SetAlpha(isShown ? 1.0f : 0.0f);
        if (auto* hud = UIManager::FindScript<PlayerHudGroup>())
            hud->ShowExpBar(!isShown);
    }
    UpdateButtonState();
}

void CombatEffect::UpdateButtonState() {
    const float behindScreens = HasOpendUI() ? 0.0f : 1.0f;
    const auto setAlpha = [](const engine::Component& part, float alpha) {
        part.Object().Get<engine::ui::Widget>()->SetAlpha(alpha);
    };
    setAlpha(*_combatButton, behindScreens);
    // In combat mode the battle state stays visible even while a screen is open; the button does
    // not.
    setAlpha(*_stateEffect, CombatSystem::Instance().CombatMode() ? 1 : behindScreens);
}
