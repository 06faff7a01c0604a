#pragma once

#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "core/GameSystem.h"
#include "core/Gauge.h"
#include "engine/events/Signal.h"
#include "player/PlayerCondition.h"
#include "shared/Survival.h"

namespace Messages {
struct FatigueVelocities;
}
namespace Yaml {
struct FatigueCategory;
}

namespace Logic {

// How tired the player is, and from which point on it hurts him.
class Fatigue {
public:
    enum class State { None = -1, Normal, Warning, Danger };

    float Warning = 0;
    float Max = 0;   // from here on it is dangerous
    GaugePtr Gauge;  // null until the server has told

    float Velocity() const { return Gauge ? Gauge->Velocity() : 0; }  // points a second
    float Get() const;
    float GetRatio(float val) const { return Max > 0 ? val / Max : 1; }
    float Remain(float val) const { return (val - Get()) / Velocity(); }  // seconds until it is that much
    State GetState() const;
};

// One thing that tires the player now, such as the heat.
struct FatigueVelocity {
    Shared::Survival::FatigueCategory Category{};
    std::shared_ptr<const Yaml::FatigueCategory> CategoryData;  // null when the design data has none
    float Value = 0;
};

// What tires the player, and how fast.
class FatigueSystem : public GameSystem<FatigueSystem> {
public:
    engine::Signal<> FatigueUpdated;

    const Logic::Fatigue& Fatigue() const { return _fatigue; }
    const std::string& FatigueEffect() const { return PlayerCondition::FatigueEffect; }
    float FatigueVelocity() const { return _fatigueVelocity; }  // all of them together
    const std::vector<Logic::FatigueVelocity>& FatigueVelocities() const { return _fatigueVelocities; }

    void OnCreate() override;

private:
    void OnFatigueVelocities(const Messages::FatigueVelocities& message);
    void UpdateFatigue();
    engine::Routine CoCheckMaxFatigue();

    Logic::Fatigue _fatigue;
    float _fatigueVelocity = 0;
    std::vector<Logic::FatigueVelocity> _fatigueVelocities;
    CoroutineBinder _maxFatigueCheckBinder;
};
}
