/*
 * Hands the direction of the light and the up direction of the ground to the flat shadow renderer,
 * and holds the one shadow option for all characters, signalling each change of it.
 */
#include "render/shadows/PlaneShadowManager.h"

#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/FlatShadow.h"

REFLECT_COMPONENT(PlaneShadowManager, engine::Component, FIELDS(_plane, _lightDir), CALLS())

void PlaneShadowManager::UpdateShadowMatrix() const {
    if (_lightDir)
        engine::FlatShadow::Set(_lightDir->Place().Forward(), _plane ? _plane->Place().Up() : engine::Vec3(0, 1, 0));
}

void PlaneShadowManager::ChangeOption(ShadowOption shadowOption) {
    if (Session::IsPrologueMode())
        shadowOption = ShadowOption::Normal;
    if (_option == shadowOption)
        return;
    // Stored before the signal, because listeners read Option() again while it runs.
    _option = shadowOption;
    OptionChanged();
}
