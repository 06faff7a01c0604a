#pragma once

#include "buildings/ArtifactComponent.h"
#include "messages/entities/Catapult.h"

class VehicleCatapult;

// A building that players sit in to throw things. What moves is its model's (see VehicleCatapult).
class Catapult : public ArtifactComponent {
public:
    const Messages::VehicleProjectileFired& LastProjectile() const { return _lastProjectile; }
    void FireProjectile(const Messages::VehicleProjectileFired& message);

    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    bool OnUpdateState(double eventTime) override;
    void ResourcesLoadCompleted() override;
    void OnRemoved() override;

private:
    Messages::VehicleProjectileFired _lastProjectile;
    engine::Ref<VehicleCatapult> _vehicleCatapult;  // once its model is there
    float _yawAtAppear = 0;
};

// On the model of a heap of stones beside it.
class CatapultMagazine : public engine::Component {
public:
    enum class Quantity { None, Many, Full };

    void UpdateMagazine(Quantity quantity);

    REFLECTED_COMPONENT(CatapultMagazine)

private:
    engine::Ref<engine::SceneObject> _modelMany;
    engine::Ref<engine::SceneObject> _modelFull;
};
