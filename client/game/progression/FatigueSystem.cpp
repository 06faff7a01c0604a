/*
 * Brings together the player's fatigue gauge, his derived abilities, the velocities that the
 * server sends and his status effects. Gauge changes, ability changes and new velocities all end
 * in UpdateFatigue, which renews the limits and the summed velocity, fires FatigueUpdated and
 * starts the wait for the maximum. Fatigue itself stores no level: it reads the gauge whenever it
 * is asked.
 */
#include "progression/FatigueSystem.h"

#include <algorithm>

#include "core/AdvertisingKit.h"
#include "core/Session.h"
#include "engine/routines/Routine.h"
#include "gamedata/Survival.h"
#include "messages/world/Fatigue.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerCondition.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/effects/StatusEffect.h"
#include "progression/StatisticsSystem.h"

namespace Logic {

float Fatigue::Get() const {
    return Gauge ? std::clamp(Gauge->Get(), 0.0f, Max) : 0;
}

// With Warning 70 and Max 100, 70 is still Normal, 80 is Warning, or Danger while fatigue_danger
// is active, and 100 is Danger. Max is tested first, so that where both limits are equal the limit
// itself counts as Danger.
Fatigue::State Fatigue::GetState() const {
    const float value = Gauge ? Gauge->Get() : 0;
    if (Gauge && value >= Max)
        return State::Danger;
    if (!Gauge || value <= Warning)
        return State::Normal;
    return PlayerStatusEffectSystem::Instance().IsActivated("fatigue_danger") ? State::Danger : State::Warning;
}

void FatigueSystem::OnCreate() {
    PlayerCondition::FatigueEffect.clear();
    // This function is kept outside the system and can be called while there is none, hence the
    // HasInstance test.
    PlayerCondition::IsWornOut = [] {
        return HasInstance() && Instance().Fatigue().GetState() == Logic::Fatigue::State::Danger;
    };
    Connections::Frontend().On<Messages::FatigueVelocities>(*this, &FatigueSystem::OnFatigueVelocities);
    Session::MainSceneLoaded.Add(*this, [this] {
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get())
            player->SurvivalGaugeUpdated.Add(*this, [this](CharacterBehavior&) { UpdateFatigue(); });
    });
    StatisticsSystem::Instance().AbilitiesUpdated.Add(*this, [this] { UpdateFatigue(); });  // he may bear more now
}

void FatigueSystem::OnFatigueVelocities(const Messages::FatigueVelocities& message) {
    _fatigueVelocities.clear();
    for (const auto& [category, value] : message.Velocities)
        _fatigueVelocities.push_back({category, Yaml::FatigueCategoryYaml::Get(category), value});
    if (const std::string effect = message.FatigueEffect.value_or(""); effect != FatigueEffect()) {
        PlayerCondition::FatigueEffect = effect;
        PlayerCondition::FatigueEffectChanged();
    }
    UpdateFatigue();
}

void FatigueSystem::UpdateFatigue() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const GaugePtr gauge = player ? player->GetGauge("fatigue") : nullptr;
    if (!gauge)
        return;
    const auto& statistics = StatisticsSystem::Instance();
    const int caution = statistics.GetDerivedAbility(Shared::Ability::Derived::FatigueCaution, -1);
    const int danger = statistics.GetDerivedAbility(Shared::Ability::Derived::FatigueDanger, -1);
    _fatigue.Gauge = gauge;
    // Without a danger ability (-1) the gauge's own maximum is the limit. Without a caution
    // ability Warning equals Max, and the Warning state cannot occur.
    _fatigue.Max = danger == -1 ? gauge->RealMax() : static_cast<float>(danger);
    _fatigue.Warning = caution == -1 ? _fatigue.Max : static_cast<float>(caution);

    _fatigueVelocity = 0;
    for (const Logic::FatigueVelocity& velocity : _fatigueVelocities)
        _fatigueVelocity += velocity.Value;
    for (const auto& effect : PlayerStatusEffectSystem::Instance().StatusEffects())
        _fatigueVelocity += effect->GetEffect(Shared::StatusEffect::EffectType::Survival, "fatigue");
    FatigueUpdated();
    _maxFatigueCheckBinder.Start(*this, CoCheckMaxFatigue());
}

// As soon as the player is worn out, the advertising kit may offer him something.
engine::Routine FatigueSystem::CoCheckMaxFatigue() {
    // Remain divides by the velocity, so it has to be above 0 here. At 60 of 100 with 0.5 points a
    // second the wait is 80 seconds.
    if (_fatigue.Velocity() <= 0 || _fatigue.Get() >= _fatigue.Max)
        co_return;
    co_await engine::Seconds(_fatigue.Remain(_fatigue.Max));
    AdvertisingKit::CreatePlacement("MaxFatigue");
}
}
