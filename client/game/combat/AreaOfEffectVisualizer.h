#pragma once

#include <memory>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Curve.h"
#include "engine/math/Vectors.h"
#include "render/particles/ParticleType.h"

namespace Messages {
struct AttackAlerted;
struct VehicleProjectileFired;
}
namespace engine {
class Texture;
}
class FillBorderAlert;

// When a warning begins and ends, in game time. Its border fills up from StartAt to FinishAt, when the attack lands.
struct AlertTimes {
    float StartAt = 0;
    float FinishAt = 0;
    float ShowAt = 0;
    float HideAt = 0;
};

// Shows on the ground where an attack is about to land. Lengths are units of the scene; angles are degrees, with 0 for
// +z and 90 for +x.
class AreaOfEffectVisualizer : public KSingleton<AreaOfEffectVisualizer> {
public:
    using Vec3 = engine::Vec3;

    // Each gives the warning's id for Stop, or -1 for an area without a size, of which nothing is shown.
    int ShowArc(const Vec3& position, float radius, float startAngle, float endAngle, const AlertTimes& times);
    int ShowRect(const Vec3& position, float width, float height, float angle, const AlertTimes& times);
    // The landing place of a catapult's shot.
    int ShowCatapult(const Vec3& position, float radius, const AlertTimes& times);
    void Stop(int id, float delay);  // after so many seconds, unless it ends sooner; 0 for at once

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(AreaOfEffectVisualizer)

private:
    void AttackAlert(const Messages::AttackAlerted& message);
    void VehicleProjectileFired(const Messages::VehicleProjectileFired& message);
    FillBorderAlert& TakeAlert();
    int Show(FillBorderAlert& alert, const AlertTimes& times);
    std::shared_ptr<engine::Texture> BorderTexture();

    engine::Curve _borderAlpha;  // across the border, from its inner edge
    engine::Color _backgroundColor{1, 0.2f, 0.1f, 0.25f};
    engine::Color _borderColor{1, 0.3f, 0.2f, 0.9f};
    ParticleType _shortParticle;
    float _shortParticleBaseSize = 0;  // for which radius it was made; 0 never scales it
    ParticleType _longParticle;
    float _longParticleBaseSize = 0;

    struct CatapultAlert {
        int Id;
        float Radius;
        Vec3 Position;
        float ShowAt;
        float HideAt;
        int ParticleId = 0;  // once it is shown
    };
    void Show(CatapultAlert& alert);

    int _idSequence = 0;
    std::vector<engine::Ref<FillBorderAlert>> _alerts;  // idle ones, too
    std::vector<CatapultAlert> _catapultAlerts;
    std::shared_ptr<engine::Texture> _borderTexture;
};
