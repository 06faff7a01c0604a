#pragma once

#include "engine/objects/Component.h"

// Fireflies around a plant, at night and if the player wants to see such things.
class Firefly : public engine::Component {
public:
    static void ChangeFireflyOption(bool allow);
    static bool IsActiveTime(float time);  // of the day, from 0 to 1

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(Firefly)

private:
    engine::Routine WatchTime();
    void UpdateParticle();

    int _particleId = 0;
    bool _isActiveTime = false;

    static inline bool _particleAllowed = false;
};
