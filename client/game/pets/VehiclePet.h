#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "player/riding/VehicleBase.h"

class AnimalBehavior;

// The back of an animal that can be tamed. Every model of that kind has one, also those that run wild; saddle and
// bridle come with the tamer.
class VehiclePet : public VehicleBase {
public:
    bool IsRidable = false;  // the server allows it
    float PlaybackRate = 1;  // of all its motions

    // The nearest animal to a place that could be ridden, of those that the player could fight or that belong to him.
    static VehiclePet* GetNearestVehicle(const Vec3& position);

    // How this kind of animal keeps its tamer company.
    const std::string& WalkMotion() const { return _walkMotion; }
    const std::string& RunMotion() const { return _runMotion; }
    const std::string& StandMotion() const { return _standMotion; }
    const std::string& IdleMotion() const { return _idleMotion; }
    const std::string& EatMotion() const { return _eatMotion; }
    const std::string& DeadMotion() const { return _deadMotion; }
    float EatDistance() const { return _eatDistance; }
    float WalkSpeed() const { return _walkSpeed; }
    float FollowDistance() const { return _followDistance; }
    float DistanceThreshould() const { return _distanceThreshould; }
    float MaxFollowDistance() const { return _maxFollowDistance; }

    std::string EntityId() const override;
    std::string Name() const override;
    bool IsAlive() const override;
    bool IsRemoveWithDriver() const override { return true; }
    bool IgnoreWaterFlow() const override;

    void SetDriver(::Driver* driver) override;
    bool SetupSaddle(bool setupSaddle, bool setupHelmet, bool hasRope) override;
    void AttachDriver(::Driver& driver, engine::SceneObject* saddle) override;
    void DetachDriver(::Driver& driver) override;
    void UpdateMovingMotion(bool isMoving) override;
    float GetVehicleMotionLength() const override;

    void AddInteractionMenus(InteractionMenuList& menuList) override;
    void ContextActionFinder(std::vector<InteractionMenuData>& actions) override;

    REFLECTED_COMPONENT(VehiclePet)

private:
    AnimalBehavior* Animal() const;
    std::string PrefabName() const;
    void LookAt(engine::SceneObject* target);
    engine::SceneObject* PutOn(const std::string& model, std::string_view what);

    std::string _walkMotion = "walk";
    std::string _runMotion = "run";
    std::string _standMotion = "stand";
    std::string _idleMotion = "idle";
    std::string _eatMotion = "eat";
    std::string _deadMotion = "dead";
    std::string _saddlePrefab;
    std::string _helmetPrefab;
    float _eatDistance = 250;
    float _walkSpeed = 200;
    float _followDistance = 500;
    float _distanceThreshould = 200;
    float _maxFollowDistance = 3200;

    engine::Ref<engine::SceneObject> _saddle;
    engine::Ref<engine::SceneObject> _helmet;
};
