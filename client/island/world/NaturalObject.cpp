/*
 * Lets natural things be named, coloured and taken away, whether they are drawn as sprites or as
 * models. Switching one off clears its selection and colour, so that it can be shown again as
 * something else. On removal a sprite is hidden or left to its tree component, while a model goes
 * back to its pool.
 */
#include "world/NaturalObject.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "world/BiomeSpriteInfo.h"
#include "world/KSprite.h"
#include "world/StaticObjectPool.h"
#include "world/TerrainDataHelper.h"
#include "world/TreeComponent.h"

REFLECT_COMPONENT(NaturalObject, ImmovableBase, FIELDS(), CALLS())
REFLECT_COMPONENT(NaturalSpriteObject, NaturalObject, FIELDS(), CALLS())
REFLECT_COMPONENT(NaturalPrefabObject, NaturalObject, FIELDS(), CALLS())

std::string NaturalObject::GetName() const {
    const BiomeSpriteInfo* info = TerrainDataHelper::GetBiomeSpriteInfo(EntityType);
    // Without an entry, or a name in it, the entity type itself serves as the name.
    return info && !info->Name.empty() ? info->Name : engine::Concat(EntityType);
}

void NaturalObject::OnDisable() {
    Selected(false);
    SetColor(GetDefaultColor());
}

NaturalSpriteObject::NaturalSpriteObject() = default;
NaturalSpriteObject::~NaturalSpriteObject() = default;

void NaturalSpriteObject::SetNaturalComponent(std::unique_ptr<::NaturalComponent> component) {
    _naturalComponent = std::move(component);
}

void NaturalSpriteObject::OnDisable() {
    NaturalObject::OnDisable();
    if (_naturalComponent)
        _naturalComponent->Reset();
}

engine::Vec3 NaturalSpriteObject::InteractionPosition() {
    return Place().Position() + InteractionOffset;
}

float NaturalSpriteObject::InteractionDistance() const {
    return KSprite ? DefaultInteractionDistance : DistanceFromCollider(Object());
}

engine::Color NaturalSpriteObject::GetDefaultColor() const {
    // The alpha is the sprite's present one, so going back to the default colour doesn't undo a
    // fade.
    return {1, 1, 1, KSprite ? KSprite->GetColor().A : 1};
}

void NaturalSpriteObject::SetColor(const engine::Color& color) {
    if (KSprite)
        KSprite->SetColor(color, false);
}

void NaturalSpriteObject::OnRemoved(bool fastRemove) {
    auto* tree = dynamic_cast<TreeComponent*>(_naturalComponent.get());
    // Only an active tree in a slow removal gets OnLoot, and its sprite is not hidden here in that
    // case.
    if (tree && !fastRemove && Object().IsActive())
        tree->OnLoot();
    else if (KSprite)
        KSprite->Hide();
}

Render::RendererProxy& NaturalPrefabObject::RendererProxy() {
    // The renderers are gathered on first use and kept after that.
    if (_rendererProxy.IsEmpty())
        _rendererProxy.UpdateRenderers(Object(), false, false);
    return _rendererProxy;
}

void NaturalPrefabObject::SetColor(const engine::Color& color) {
    RendererProxy().SetColor(color);
}

void NaturalPrefabObject::SetThreeColor(const ThreeColor& threeColor) {
    RendererProxy().SetThreeColor(threeColor);
}

void NaturalPrefabObject::OnRemoved(bool) {
    // Taken out first, so that the object carries no pool name once it has been returned.
    const std::string pool = std::exchange(PoolName, {});
    StaticObjectPool::Instance()->ReturnObject(pool, Object());
    Object().SetActive(false);
}
