/*
 * Binds the player's life and stamina gauges, the effect icons and the balloon display to the
 * game's events. On the first frame it hooks up the listeners, then follows the local player, or
 * waits until he appears. From then on each SurvivalGaugeUpdated passes both gauges on to their
 * viewers. Taps take another path: OnClickHudGauge picks the gauge to explain, opens its tooltip
 * and lets ShowSelectedBox flash a frame around it.
 */
#include "hud/gauges/PlayerHudGroup.h"

#include "combat/StatusEffectsControl.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "hud/gauges/ExpGauge.h"
#include "hud/gauges/HyperGaugeViewer.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/UIVibrator.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "vehicles/AirballoonHudControl.h"
#include "vehicles/VehicleAirBalloon.h"

using engine::Concat;
using engine::ui::EventListener;

REFLECT_COMPONENT(PlayerHudGroup, UIBase,
                  FIELDS((_lifeViewer, Required), (_energyViewer, Required), (_selectedBox, Required), _expBar,
                         _fightSign, (_statusEffects, Required), (_eventEffects, Required), _airBalloonHudControl),
                  CALLS())

void PlayerHudGroup::OnFirstFrame() {
    for (const HyperGaugeViewer* gauge : {_lifeViewer.Get(), _energyViewer.Get()})
        EventListener::Get(gauge->Object()).Clicked.Add(*this, &PlayerHudGroup::OnClickHudGauge);
    _selectedBox->SetAlpha(0, false);
    _statusEffects->ListUpdated.Add(*this, &PlayerHudGroup::PlaceEventEffects);
    // ListUpdated tells only of later changes, so the first placing is done by hand.
    PlaceEventEffects();
    if (_airBalloonHudControl)
        VehicleAirBalloon::HoveringChanged.Add(*_airBalloonHudControl, &AirballoonHudControl::Set);
    // The player may get his first body later. Another one takes over who listens.
    if (PlayerBehavior::LocalPlayer)
        Follow(*PlayerBehavior::LocalPlayer);
    else
        PlayerManager::Instance()->PlayerAppeared.Add(*this, [this](PlayerBehavior& player) {
            // Others may appear before him; the listener stays until the local player comes.
            if (!player.IsLocalPlayer())
                return;
            PlayerManager::Instance()->PlayerAppeared.Remove(*this);
            Follow(player);
        });
}

void PlayerHudGroup::Follow(PlayerBehavior& player) {
    player.SurvivalGaugeUpdated.Add(*this, &PlayerHudGroup::LocalPlayer_SurvivalGaugeUpdated);
    // Fills the gauges at once instead of waiting for the first change.
    LocalPlayer_SurvivalGaugeUpdated(player);
}

void PlayerHudGroup::LocalPlayer_SurvivalGaugeUpdated(CharacterBehavior& character) {
    const GaugePtr stamina = character.GetGauge("stamina");
    SetLife(character.GetGauge("life"));
    // Stamina goes first; the energy gauge is shown only for a character that has no stamina
    // gauge.
    SetEnergy(stamina ? stamina : character.GetGauge("energy"));
}

void PlayerHudGroup::PlaceEventEffects() {
    constexpr float Gap = 4;
    const float height = _statusEffects->GetIconArea().y;
    // With icons 30 high the event effects go to y = -34. With none they sit at 0, without the
    // gap.
    _eventEffects->Place().SetLocalPosition({0, height > 0 ? -height - Gap : 0, 0});  // it lies in the others' place
}

void PlayerHudGroup::SetLife(const GaugePtr& gauge) {
    _lifeViewer->Set(gauge, true);
}

void PlayerHudGroup::SetEnergy(const GaugePtr& gauge) {
    _energyViewer->Set(gauge, true);
}

void PlayerHudGroup::ShowExpBar(bool show) {
    if (_expBar)
        _expBar->Show(show);
    if (_fightSign)
        _fightSign->SetActive(!show);
}

void PlayerHudGroup::VibrateStaminaGauge() {
    if (auto* vibrator = _energyViewer->Object().Get<UIVibrator>())
        vibrator->SetEnabled(true);
}

// Tapped again soon, the other one is explained.
void PlayerHudGroup::OnClickHudGauge(engine::SceneObject* gauge) {
    constexpr float Duration = 5;
    // Within 5 seconds the tapped gauge no longer counts, only which one is next. A tap on life at
    // 10 explains life, one at 14 explains stamina wherever it lands, and one at 18 life again,
    // since each tap starts the time anew.
    if (_nextVisibleTooltipHudGauge && engine::Time::Now <= _lastClickTime + Duration)
        gauge = _nextVisibleTooltipHudGauge;
    // Worked out after the swap above, so that the text, the tooltip's place and the box all
    // belong to the gauge that is explained.
    const bool isLife = gauge == &_lifeViewer->Object();
    _nextVisibleTooltipHudGauge = isLife ? &_energyViewer->Object() : &_lifeViewer->Object();
    _lastClickTime = engine::Time::Now;
    const std::string_view topic = isLife ? "life_health" : "stamina_energy";
    if (auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>()) {
        popup->Sign = 1;
        popup->Set(LocalizeSystem::Get(Concat("#survival_tooltip_title_", topic)),
                   std::string(LocalizeSystem::Get(Concat("#survival_tooltip_", topic))), 480);
        popup->Show(gauge, {10, 0}, Duration);
    }
    ShowSelectedBox(*gauge);
}

void PlayerHudGroup::ShowSelectedBox(const engine::SceneObject& gauge) {
    constexpr int Margin = 10;
    const auto* widget = gauge.Get<engine::ui::Widget>();
    // A gauge of 100 by 50 gets a box of 110 by 60. The starting scale below is then 1 - 10/110
    // across and 1 - 10/60 upright, which is 100 by 50 again.
    const engine::Vec2 size(widget->Width() + Margin, widget->Height() + Margin);
    _selectedBox->Object().SetActive(true);
    _selectedBox->Place().SetPosition(widget->Place().Position());
    _selectedBox->Widget()->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    // The calls with false set where the flash starts, those without it where it goes, so the
    // order within each pair matters.
    _selectedBox->SetAlpha(1, false);
    _selectedBox->SetAlpha(0);
    // It grows from the gauge's own size.
    _selectedBox->SetScale({1 - Margin / size.x, 1 - Margin / size.y, 1}, false);
    _selectedBox->SetScale(engine::Vec3(1));
}
