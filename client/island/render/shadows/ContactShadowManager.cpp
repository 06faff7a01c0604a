/*
 * Keeps a shadow under each foot of a target and one between them. The manager's Create makes a
 * model and lists it; from its first frame the model's CoFollow routine moves the pieces after the
 * foot bones. When the routine's loop ends, OnRemove leads back to the manager, which unlists the
 * model and destroys it.
 */
#include "render/shadows/ContactShadowManager.h"

#include <algorithm>
#include <cmath>

#include "core/KUtility.h"
#include "core/Maths.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "render/bones/IPosedBody.h"
#include "world/Viewer.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(ContactShadowModel, engine::Component,
                  FIELDS(FootShadowOffset, FootShadowRotBiasLeft, FootShadowRotRatioLeft, FootShadowRotBiasRight,
                         FootShadowRotRatioRight, CenterShadowOffset, CenterShadowRot, ShadowRemoveHeight,
                         _leftFootShadow, _rightFootShadow, _centerShadow),
                  CALLS())
REFLECT_COMPONENT(ContactShadowManager, engine::Component, FIELDS(_shadowModelPrefab), CALLS())

ContactShadowModel* ContactShadowManager::Create(SceneObject& target, bool isRapidUpdateMode, bool destroyIfInvisible) {
    auto* shadow = KUtility::Instantiate<ContactShadowModel>(_shadowModelPrefab, &Object());
    if (!shadow)
        return nullptr;
    shadow->Object().SetActive(true);
    shadow->Target = &target;
    shadow->IsRapidUpdateMode = isRapidUpdateMode;
    shadow->DestroyIfInvisible = destroyIfInvisible;
    shadow->OnRemove.Add(*this, [this](ContactShadowModel& ended) { Remove(ended); });
    _shadows.emplace_back(shadow);
    return shadow;
}

void ContactShadowManager::Remove(const SceneObject& target) {
    // Goes from the back, so the newest shadow of the target ends, and only that one.
    for (std::size_t i = _shadows.size(); i-- > 0;)
        if (_shadows[i] && _shadows[i]->Target == &target)
            return Remove(*_shadows[i]);
}

void ContactShadowManager::Remove(const ContactShadowModel& shadow) {
    // Destroys only what was still listed, so a model already taken off the list is not destroyed
    // twice.
    if (std::erase_if(_shadows, [&](const auto& known) { return known == &shadow; }) > 0)
        engine::Destroy(shadow.Object());
}

void ContactShadowModel::SetHeight(float height) {
    FootShadowOffset.y = CenterShadowOffset.y = height;
}

void ContactShadowModel::OnFirstFrame() {
    StartRoutine(CoFollow());
}

engine::Routine ContactShadowModel::CoFollow() {
    constexpr float Slow = 0.3f, Rapid = 0.016f;
    constexpr float FootLifted = 2.236f;  // above the ground
    if (!Target)
        co_return;
    const engine::Ref<SceneObject> left = KUtility::FindObjectByName(Target, "Bip001_L_Foot", false);
    const engine::Ref<SceneObject> right = KUtility::FindObjectByName(Target, "Bip001_R_Foot", false);
    const auto* body = Target->Get<IPosedBody>();
    // A target without an IPosedBody or without one of the feet never enters the loop, so its
    // shadow is removed right away.
    while (Target && Target->IsActive() && body && left && right) {
        Show(body->WillBeRendered());
        // Looks again in each frame while hidden, so the shadow returns with the body and not up
        // to 0.3 seconds late.
        if (!body->WillBeRendered()) {
            co_await engine::NextFrame();
            continue;
        }
        if (DestroyIfInvisible && Target->Place().Position().y > ShadowRemoveHeight)
            break;
        PutInPlace(Utils::Maths::Make2D(left->Place().Position()), Utils::Maths::Make2D(right->Place().Position()));
        // A left foot at height 2.5 is above 2.236 and gives a wait of 0.016 seconds; at height 1
        // it gives 0.3, unless IsRapidUpdateMode is set.
        co_await engine::Seconds(IsRapidUpdateMode || left->Place().Position().y > FootLifted ? Rapid : Slow);
    }
    OnRemove(*this);
}

// Who is not to be seen throws no shadow, either.
void ContactShadowModel::Show(bool isShown) const {
    for (SceneObject* piece : {_leftFootShadow.Get(), _rightFootShadow.Get(), _centerShadow.Get()})
        if (piece && piece->OwnActive() != isShown)
            piece->SetActive(isShown);
}

void ContactShadowModel::PutInPlace(const Vec3& left, const Vec3& right) {
    const Vec3 middle = (left + right) * 0.5f;
    // The model moves first: were it moved afterwards, pieces that are its children would be
    // carried along.
    Place().SetPosition(middle);
    const auto putFoot = [this](SceneObject* piece, const Vec3& at, float ratio, float bias) {
        if (!piece)
            return;
        piece->Place().SetPosition(at + FootShadowOffset);
        // Read after the piece was placed: at a local x of 0.2, a ratio of 10 and a bias of 5 turn
        // it by 0.2 * 10 + 5 = 7 about y.
        piece->Place().SetLocalEulerAngles({0, piece->Place().LocalPosition().x * ratio + bias, 0});
    };
    putFoot(_leftFootShadow, left, FootShadowRotRatioLeft, FootShadowRotBiasLeft);
    putFoot(_rightFootShadow, right, FootShadowRotRatioRight, FootShadowRotBiasRight);
    if (_centerShadow) {
        _centerShadow->Place().SetPosition(middle + CenterShadowOffset);
        _centerShadow->Place().SetLocalEulerAngles(CenterShadowRot);
    }
}
