/*
 * Collects the curtains among its children, keeps them inactive and activates one on demand,
 * passing its states on as signals. A curtain reports Open as it is enabled, so Show has to attach
 * the handler before it activates the object. Closed also stands for having nothing to show, so
 * both ways end in the same clean-up.
 */
#include "uikit/curtains/LoadingCurtainGroup.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/objects/ReflectComponent.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(LoadingCurtainGroup, engine::Component, FIELDS(_bg), CALLS())

void LoadingCurtainGroup::OnCreate() {
    for (const engine::SceneObject* child : Object().Children())
        if (auto* curtain = child->Get<LoadingCurtainBase>()) {
            curtain->Object().SetActive(false);
            _curtainList.emplace_back(curtain);
        }
    if (_bg)
        _bg->SetActive(true);
}

void LoadingCurtainGroup::OnFirstFrame() {
    if (_curtainVisible)
        return;  // somebody was faster
    if (!TerrainA6::HasInstance())
        return OnLoadingStateChanged(LoadingCurtainBase::LoadingState::Closed);  // no island to wait for
    const auto first =
        std::ranges::find_if(_curtainList, [](LoadingCurtainBase* curtain) { return curtain && curtain->IsFirst(); });
    LoadingCurtainBase* curtain = first == _curtainList.end() ? nullptr : first->Get();
    // Cleared after the search, so that an IsFirst can still read it.
    IsFirstPlayAfterCreatePlayer = false;
    Show(curtain);
}

bool LoadingCurtainGroup::IsVisible() const {
    return Object().IsActive();
}

void LoadingCurtainGroup::Show(LoadingCurtainBase* curtain) {
    // Closed deactivates the whole group, so it has to be switched on again before a child can
    // appear.
    Object().SetActive(true);
    _curtainVisible = true;
    _isFadeoutStarted = false;
    if (_bg)
        _bg->SetActive(false);
    for (const LoadingCurtainBase* other : _curtainList)
        if (other)
            other->Object().SetActive(false);
    // The group hides again and raises FadeOutFinished within this very call.
    if (!curtain)
        return OnLoadingStateChanged(LoadingCurtainBase::LoadingState::Closed);
    curtain->StateChanged = [this](auto state) { OnLoadingStateChanged(state); };
    curtain->Object().SetActive(true);
}

void LoadingCurtainGroup::OnLoadingStateChanged(LoadingCurtainBase::LoadingState state) {
    switch (state) {
        case LoadingCurtainBase::LoadingState::Open:
            return LoadingStarted();
        case LoadingCurtainBase::LoadingState::Closing:
            _isFadeoutStarted = true;
            return FadeOutStarted();
        case LoadingCurtainBase::LoadingState::Closed:
            Object().SetActive(false);
            for (const LoadingCurtainBase* curtain : _curtainList)
                if (curtain)
                    curtain->Object().SetActive(false);  // or it would begin anew together with the next one
            // The flag and the count are settled before the signal goes out, so a listener can
            // show the next curtain straight away.
            _curtainVisible = false;
            ++LoadingCount;
            engine::Assets::DropUnused();
            return FadeOutFinished();
    }
}
