#pragma once

#include "core/Gauge.h"
#include "ui/UIBase.h"

class AirballoonHudControl;
class AnimationWidget;
class CharacterBehavior;
class ExpGauge;
class HyperGaugeViewer;
class PlayerBehavior;
class StatusEffectsControl;

// How the player is: life, stamina and experience, always in sight. A tap on a gauge explains it.
class PlayerHudGroup : public UIBase {
public:
    void SetLife(const GaugePtr& gauge);
    void SetEnergy(const GaugePtr& gauge);
    void ShowExpBar(bool show);
    void VibrateStaminaGauge();  // there is not enough for what the player wants

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerHudGroup)

private:
    void OnClickHudGauge(engine::SceneObject* gauge);
    void Follow(PlayerBehavior& player);
    void LocalPlayer_SurvivalGaugeUpdated(CharacterBehavior& character);
    void PlaceEventEffects();
    void ShowSelectedBox(const engine::SceneObject& gauge);

    engine::Ref<HyperGaugeViewer> _lifeViewer;
    engine::Ref<HyperGaugeViewer> _energyViewer;
    engine::Ref<AnimationWidget> _selectedBox;  // flashes around a gauge that was tapped
    engine::Ref<ExpGauge> _expBar;
    engine::Ref<engine::SceneObject> _fightSign;  // in its place meanwhile
    engine::Ref<StatusEffectsControl> _statusEffects;
    engine::Ref<StatusEffectsControl> _eventEffects;  // below the others
    engine::Ref<AirballoonHudControl> _airBalloonHudControl;

    engine::Ref<engine::SceneObject> _nextVisibleTooltipHudGauge;
    float _lastClickTime = 0;
};
