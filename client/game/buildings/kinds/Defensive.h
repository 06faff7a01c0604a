#pragma once

#include <memory>

#include "buildings/ArtifactComponent.h"
#include "shared/Battle.h"

class ProjectileController;

// A building that shoots by itself. The server says whom it hits and when; its bolt arrives just then.
class Defensive : public ArtifactComponent {
public:
    Defensive();
    ~Defensive() override;

    void ShootProjectile(engine::SceneObject* target, Shared::Battle::BodyPart part, double hitAt);
    void DamageResultReceived(const Messages::Damage& damage);
    void OnRemoved() override;

private:
    ProjectileController& Projectiles();
    engine::Routine UpdateProjectiles();

    engine::Ref<engine::SceneObject> _aimBasis;
    std::unique_ptr<ProjectileController> _projectileController;  // made with the first shot
    bool _isUpdating = false;
};
