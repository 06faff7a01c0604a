/*
 * Launches bolts so that they land when the server says the hit falls. ShootProjectile measures
 * the distance from the aim point and schedules the launch on server time; the callback hands the
 * victim to the projectile controller and starts the updates for each frame if they are not
 * running yet. The controller and its aim point are made together on first use, by a shot or a
 * damage result.
 */
#include "buildings/kinds/Defensive.h"

#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "messages/entities/PlayerDisplay.h"
#include "net/Connections.h"
#include "player/fights/ProjectileController.h"

Defensive::Defensive() = default;
Defensive::~Defensive() = default;

ProjectileController& Defensive::Projectiles() {
    constexpr Vec3 AboveTower(0, 347, 0);
    if (!_projectileController) {
        // Not below its model, which another one may replace.
        _aimBasis = &engine::World::Current().Create("AimBasis", &Artifact().Object());
        _aimBasis->Place().SetLocalPosition(Artifact().LocalCenter() + AboveTower);
        _projectileController = std::make_unique<ProjectileController>(*_aimBasis);
        _projectileController->SetWeaponData({.Projectile = "TurretBow"});
    }
    return *_projectileController;
}

void Defensive::ShootProjectile(engine::SceneObject* target, Shared::Battle::BodyPart part, double hitAt) {
    if (!target)
        return;
    ProjectileController& projectiles = Projectiles();
    // _aimBasis is set only once Projectiles() has run, so the call above must come first.
    const float distance = glm::distance(target->Place().Position(), _aimBasis->Place().Position());
    // The launch comes earlier by the estimate: a hit at 20 with an estimate of 1.5 starts at
    // 18.5.
    Connections::Frontend().AtServerTime(*this, hitAt - projectiles.EstimateLaunchingTime(distance),
                                         [this, part, victim = engine::Ref<engine::SceneObject>(target)] {
                                             if (!victim)
                                                 return;
                                             _projectileController->LastAttackBodyPart = part;
                                             _projectileController->OnChargedProjectile(victim);
                                             _projectileController->OnShootProjectile(victim);
                                             // The flag is never cleared and the loop has no end
                                             // of its own, so later shots share the one routine.
                                             if (!std::exchange(_isUpdating, true))
                                                 Artifact().StartRoutine(UpdateProjectiles());
                                         });
}

engine::Routine Defensive::UpdateProjectiles() {
    for (;; co_await engine::NextFrame())
        _projectileController->UpdateProjectiles();
}

void Defensive::DamageResultReceived(const Messages::Damage& damage) {
    Projectiles().DamageResultReceived(damage);
}

void Defensive::OnRemoved() {
    if (_projectileController)
        _projectileController->OnRemoved();
}
