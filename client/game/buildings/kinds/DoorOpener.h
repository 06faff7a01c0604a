#pragma once

#include "core/CoroutineBinder.h"
#include "engine/objects/Component.h"

// On a door, beside the trigger around it: the leaf swings away from whoever comes, and falls shut behind him.
class DoorOpener : public engine::Component {
public:
    void OnContactBegin(engine::Collider& other) override;
    void OnContact(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;
    void OnDisable() override;

    REFLECTED_COMPONENT(DoorOpener)

private:
    engine::Routine Close();
    void SetYaw(float degrees);

    engine::Ref<engine::SceneObject> _doorTarget;  // the leaf
    int _overlappedCount = 0;                      // players in the doorway
    float _openTargetYaw = 0;
    CoroutineBinder _closeRoutine;
    bool _fullyOpen = false;
};
