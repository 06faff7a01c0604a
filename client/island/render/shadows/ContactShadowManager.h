#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

// Three dark spots that go with a character: one below each foot and one between them. They stand in for its shadow
// where the floor is not the ground.
class ContactShadowModel : public engine::Component {
public:
    engine::Signal<ContactShadowModel&> OnRemove;  // its work is over

    engine::Ref<engine::SceneObject> Target;  // the character
    bool IsRapidUpdateMode = false;           // follows in every frame, also while the feet are on the ground
    bool DestroyIfInvisible = false;          // ends when the character rises too high

    void SetHeight(float height);  // of the floor

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ContactShadowModel)

private:
    engine::Routine CoFollow();
    void Show(bool isShown) const;
    void PutInPlace(const engine::Vec3& left, const engine::Vec3& right);

    engine::Vec3 FootShadowOffset{0, 1, 0};
    float FootShadowRotBiasLeft = 0;   // degrees
    float FootShadowRotRatioLeft = 0;  // the same for each unit that the foot is aside
    float FootShadowRotBiasRight = 0;
    float FootShadowRotRatioRight = 0;
    engine::Vec3 CenterShadowOffset{0, 1, 0};
    engine::Vec3 CenterShadowRot{0};
    float ShadowRemoveHeight = 100;
    engine::Ref<engine::SceneObject> _leftFootShadow;
    engine::Ref<engine::SceneObject> _rightFootShadow;
    engine::Ref<engine::SceneObject> _centerShadow;
};

class ContactShadowManager : public KSingleton<ContactShadowManager> {
public:
    ContactShadowModel* Create(engine::SceneObject& target, bool isRapidUpdateMode, bool destroyIfInvisible);
    void Remove(const engine::SceneObject& target);  // the newest one of that character
    void Remove(const ContactShadowModel& shadow);

    REFLECTED_COMPONENT(ContactShadowManager)

private:
    engine::Ref<engine::SceneObject> _shadowModelPrefab;
    std::vector<engine::Ref<ContactShadowModel>> _shadows;
};
