#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "player/fights/DamageEffectManager.h"

namespace Messages {
struct WeaponDisplayInfo;
}
namespace engine {
class Document;
}

// Everything that one shooter sends through the air: a player with a bow, a catapult, a turret. The server decides what
// hits; this shows it. The shooter draws, lets go, and is told later how it went:
//
//   _projectiles.OnChargedProjectile(enemy);
//   _projectiles.OnShootProjectile(enemy);
//   _projectiles.DamageResultReceived(damage);
class ProjectileController : public engine::Referable {
public:
    using BodyPart = Shared::Battle::BodyPart;
    using ProjectileSet = DamageEffectManager::ProjectileSet;
    using SceneObject = engine::SceneObject;
    using Vec3 = engine::Vec3;
    using OnDetonated = std::function<void(const Vec3& place)>;

    explicit ProjectileController(SceneObject& aimBasis);  // what it shoots from
    ~ProjectileController();

    engine::Signal<const Vec3&> ProjectileDetonated;
    BodyPart LastAttackBodyPart = BodyPart::Auto;  // what the next shot goes for

    void SetWeaponData(const Messages::WeaponDisplayInfo& info);  // also for weapons that shoot nothing
    void ModifyProjectileSpeed(float speed);
    bool ProjectileWeaponEquipped() const { return _currentProjectileSet.has_value(); }
    float EstimateLaunchingTime(float distance) const;  // seconds in flight

    void OnChargedProjectile(SceneObject* target, const OnDetonated& detonated = {});
    // Without a target it flies to that place on the ground.
    void OnShootProjectile(SceneObject* target, const Vec3& targetPosition = Vec3(0),
                           const OnDetonated& detonated = {});
    void DamageResultReceived(const Messages::Damage& damage);  // of the oldest shot without one
    void ForceRemovUnfiredArrow();

    void UpdateProjectiles();  // once per frame
    void OnRemoved();          // the shooter goes

private:
    struct Projectile;

    bool PrepareArrow();
    bool Fly(Projectile& projectile) const;  // true when it has arrived
    bool FlyInArc(Projectile& projectile) const;
    bool FlyStraight(Projectile& projectile) const;
    static void AttachArrowToTarget(const Projectile& projectile);
    static void Detonate(Projectile& projectile);
    static bool IsOver(const Projectile& projectile);

    engine::Ref<SceneObject> _aimBasis;
    std::optional<ProjectileSet> _currentProjectileSet;
    std::string _arrowPath;
    std::shared_ptr<engine::Document> _arrowObjTemplate;  // null until it is loaded
    engine::Ref<SceneObject> _arrowObj;                   // ready to be shot
    engine::Ref<SceneObject> _arrowObjTrail;
    std::shared_ptr<Projectile> _lastProjectile;  // drawn, not shot yet
    std::vector<std::shared_ptr<Projectile>> _projectileList;
};
