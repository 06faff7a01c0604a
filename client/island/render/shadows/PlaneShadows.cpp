/*
 * Switches the shadow casting of a character's renderers or shows a dark spot at its feet,
 * depending on its visibility and the shadow option. Changes of the option, of the renderer list
 * and of the visibility all end in OnVisibleChanged, which sets everything anew. The spot is
 * requested the first time it is needed, then kept and merely hidden while flat shadows are in
 * use.
 */
#include "render/shadows/PlaneShadows.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "engine/documents/Document.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "render/shadows/PlaneShadowManager.h"
#include "world/Viewer.h"

using engine::ShadowCasting;

REFLECT_COMPONENT(PlaneShadows, engine::Component, FIELDS(), CALLS())

void PlaneShadows::OnEnable() {
    PlaneShadowManager::OptionChanged.Add(*this, [this] { RefreshOption(); });
    RefreshOption();
}

void PlaneShadows::OnDisable() {
    PlaneShadowManager::OptionChanged.Remove(*this);
}

void PlaneShadows::RefreshOption() {
    const Viewer* viewer = Viewer::Current();
    _option = viewer && &viewer->Figure() == &Object() ? ShadowOption::Normal : PlaneShadowManager::Option();
    if (_option == ShadowOption::Simple && !_simpleShadow)
        RequestSimpleShadow();
    OnVisibleChanged(IsVisible());
}

void PlaneShadows::Add(const Renderers& renderers) {
    _renderers.insert(_renderers.end(), renderers.begin(), renderers.end());
    OnVisibleChanged(IsVisible());
}

void PlaneShadows::Remove(const Renderers& renderers) {
    // Switched off here, since OnVisibleChanged no longer reaches a renderer that has left the
    // list.
    for (engine::Renderer* renderer : renderers)
        renderer->Shadows = ShadowCasting::Off;
    std::erase_if(_renderers, [&](const engine::Ref<engine::Renderer>& known) {
        return !known || std::ranges::find(renderers, known.Get()) != renderers.end();
    });
}

void PlaneShadows::OnVisibleChanged(bool visible) {
    const bool isFlat = visible && _option == ShadowOption::Normal;
    for (const auto& renderer : _renderers)
        if (renderer)
            renderer->Shadows = isFlat ? ShadowCasting::On : ShadowCasting::Off;
    if (_simpleShadow)
        _simpleShadow->SetActive(visible && _option == ShadowOption::Simple);
}

void PlaneShadows::RequestSimpleShadow() {
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, "Models/Effect/character_ao.prefab", [this](const std::shared_ptr<engine::Document>& prefab) {
            // The reply can come late: the option may have changed meanwhile, or an earlier
            // request may have built the spot already.
            if (!prefab || _simpleShadow || _option != ShadowOption::Simple)
                return;
            engine::SceneObject& spot = prefab->Build(&Object());
            const auto* capsule = Object().Get<engine::CapsuleCollider>();
            // The spot hangs below the character and takes on its scale, so the division cancels
            // that: a height of 180 at a scale of 2 gives 90, which the parent doubles to 180
            // again.
            const float size = (capsule ? capsule->Height : 200) / Place().LocalScale().x;
            spot.Place().SetLocalScale({size, 1, size});
            _simpleShadow = &spot;
            OnVisibleChanged(IsVisible());
        });
}
