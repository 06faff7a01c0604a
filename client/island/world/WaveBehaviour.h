/*
 * Holds the settings of a repeating wave together with the start time, place and scale from which
 * each frame is worked out.
 */
#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
}

// A wave that rolls in, runs out and comes again.
class WaveBehaviour : public engine::Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(WaveBehaviour)

private:
    void Show(float offset, float scale, float alpha);

    float _FirstStartTime = 0;  // seconds before the first one
    float _HighTideDuration = 4;
    float _HighTideDistance = 800;
    // Scales are factors of the object's own x scale.
    float _HighTideScale = 0.5f;
    // An exponent; 1 would make the motion even.
    float _HighTideVariation = 2;
    float _LowTideDuration = 10;
    // Counted back from the high tide: 800 - 400 leaves the wave at 400.
    float _LowTideDistance = 400;
    float _LowTideScale = 4;
    float _LowTideVariation = 4;
    float _IntervalToNext = 1;

    engine::Vec3 _InitPosition{0};
    engine::Vec3 _InitScale{1};
    double _StartTime = 0;
    std::shared_ptr<engine::Material> _material;
};
