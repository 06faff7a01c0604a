#pragma once

#include <array>
#include <cstddef>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

// Feels how the device is held: whether it lies still, and how it is tilted.
class AccelerationChecker : public KSingleton<AccelerationChecker> {
public:
    using Vec3 = engine::Vec3;

    engine::Signal<> BrokenEquilibrium;    // it is moved
    engine::Signal<> ComebackEquilibrium;  // it is held still
    engine::Signal<> Shaken;               // long and hard

    static Vec3 Acceleration();  // in g, along the device's axes, without the trembling of hands

    void OnPhysicsStep() override;

    REFLECTED_COMPONENT(AccelerationChecker)

protected:
    void OnAwake() override;
    void OnDestroyed() override;

private:
    // The latest readings, and their sum.
    struct Ring {
        std::array<Vec3, 20> Values{};
        std::size_t Next = 0;

        void Add(const Vec3& value);
        Vec3 Sum() const;
    };

    void CheckEquilibrium(const Vec3& change);
    void CheckShake(const Vec3& change);
    void LeanCamera();

    engine::Vec2 _acceleractionCameraLean{4, 4};
    engine::Vec2 _moveDirectionCameraLean{0.6f, 0.6f};
    float _cameraLeanSpeed = 2;           // degrees a second
    float _equilibriumThershold = 0.08f;  // g

    bool _isLoading = true;  // behind the curtain
    bool _isEquilibrium = false;
    int _shakeLevel = 0;
    bool _isShaken = false;
    Vec3 _curAcc{0};
    Vec3 _filteredAcc{0};
    Ring _accFilter;
    Ring _diff;
    Vec3 _moveCamLeanAngle{0};
};
