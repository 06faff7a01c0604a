/*
 * Shows at most one of the curtains among the object's direct children: Show switches the group on
 * and all curtains off, then hooks up and activates the chosen one. A report of Closed switches
 * the group off and runs the waiting calls; a null curtain takes that same path at once.
 */
#include "uikit/LoadingCurtainGroup.h"

#include <utility>

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(LoadingCurtainGroup, engine::Component, FIELDS(), CALLS())

std::vector<LoadingCurtainBase*> LoadingCurtainGroup::Curtains() const {
    std::vector<LoadingCurtainBase*> curtains;
    for (const engine::SceneObject* child : Object().Children())
        if (auto* curtain = child->Get<LoadingCurtainBase>())
            curtains.push_back(curtain);
    return curtains;
}

// Nothing loads yet when the scene begins.
void LoadingCurtainGroup::OnCreate() {
    for (const LoadingCurtainBase* curtain : Curtains())
        curtain->Object().SetActive(false);
    Object().SetActive(false);
}

bool LoadingCurtainGroup::IsVisible() const {
    return Object().IsActive();
}

void LoadingCurtainGroup::Show(LoadingCurtainBase* curtain) {
    Object().SetActive(true);
    for (const LoadingCurtainBase* other : Curtains())
        other->Object().SetActive(false);
    if (!curtain)
        return OnLoadingStateChanged(LoadingCurtainBase::LoadingState::Closed);
    // Set before activation, because a curtain may change its state as early as OnEnable.
    curtain->StateChanged = [this](auto state) { OnLoadingStateChanged(state); };
    curtain->Object().SetActive(true);
}

void LoadingCurtainGroup::OnLoadingStateChanged(LoadingCurtainBase::LoadingState state) {
    if (state != LoadingCurtainBase::LoadingState::Closed)
        return;
    Object().SetActive(false);
    // The list is emptied before the calls run, so one that adds another leaves it for the next
    // closing and does not disturb this loop.
    for (const auto& call : std::exchange(FadeOutFinished, {}))
        call();
}
