#pragma once

#include <memory>
#include <optional>
#include <string>

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "messages/entities/Catapult.h"
#include "vehicles/VehicleProp.h"

class AnimatingProp;
class CatapultMagazine;
class ProjectileController;

// The seat of a catapult. Its shots are the server's: it says when the turret turns, draws and throws, and the stone
// lands when the damage is done.
class VehicleCatapult : public VehicleProp {
public:
    VehicleCatapult();
    ~VehicleCatapult() override;

    static engine::Signal<bool> AimingChanged;  // the player sits in one, or has left it

    // For the building that it belongs to.
    void TurnToYaw(float yaw);
    void FireProjectile(const Messages::VehicleProjectileFired& message);
    void UpdateRemainedProjectiles();

    std::string Name() const override;
    bool IsMovable() const override { return false; }
    bool IgnoreWaterFlow() const override { return true; }
    float MoveSpeed() const override { return 0; }
    void SetMoveSpeed(float) override {}
    Vec3 CameraPanOffset() const override;
    bool EnableRidingStabilizer() const override { return false; }
    bool IsInteractionMenuVisible() const override { return false; }  // the building has the verbs
    void AttachDriver(::Driver& driver, engine::SceneObject* saddle) override;
    void DetachDriver(::Driver& driver) override;

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(VehicleCatapult)

private:
    AnimatingProp* Prop() const;
    ProjectileController& Projectiles();
    float Yaw(float yaw) const;
    engine::Routine CoAttack(Messages::VehicleProjectileFired message);
    engine::Routine CoChangeMotion(std::string transition, std::string after);
    static void ShowWave(bool show);

    std::string _transitionToUnmount = "Turret_Catapult_Stand_Unmount";
    std::string _transitionToMount = "Turret_Catapult_Unmount_Stand";
    std::string _standUnmountedMotion = "Turret_Catapult_Stand_Before";
    std::string _standMountedMotion = "Turret_Catapult_Stand";
    std::string _turnMotion = "Turret_Catapult_Turn";
    std::string _prepareAttackMotion = "Turret_Catapult_Reload";
    std::string _attackMotion = "Turret_Catapult_Attack";
    engine::Ref<engine::SceneObject> _attachmentProjectile;  // shots leave from there
    engine::Ref<engine::SceneObject> _attachmentMagazine;
    engine::Ref<engine::SceneObject> _bodyTransform;  // what turns
    float _yawBias = 90;
    std::string _rideMotionSetName = "vehicle_catapult";
    std::string _magazinePrefabPath = "Models/Prop/facility/defence/turret_catapult_01_magazine_set.prefab";
    int _thresholdNumProfectileFullModel = 5;

    std::unique_ptr<ProjectileController> _projectileController;
    engine::Ref<CatapultMagazine> _magazine;
    std::optional<int> _numRemainedProjectiles;
    CoroutineBinder _lastAttackCoroutine;
    CoroutineBinder _motion;
};
