#pragma once

#include <vector>

#include "world/NaturalComponent.h"

namespace engine {
class Routine;
}

// Bends in the wind and while somebody pushes through it.
class ShrubComponent : public NaturalComponent {
public:
    using NaturalComponent::NaturalComponent;

    // Who stands in it says so in every frame: true while he moves, false when he stops or leaves.
    void Shake(bool shake);

    // A gust that lasts so many seconds. It comes from the West and reaches the player's place after one.
    void Sway(float windTime);

    void RefreshShakenVertices() { _shakenVertices.clear(); }  // the sprite shows another picture
    void Reset() override;

private:
    engine::Routine SwayInWind(float windTime);
    void SwayVertices(float wind);
    bool PrepareVertices();
    void Restore();

    std::vector<engine::Vec3> _shakenVertices;
    bool _isWindy = false;
    bool _isShaking = false;
};
