/*
 * Gives natural objects their name, tint and removal, for one kind drawn by a sprite and one made
 * of a prefab. Disabling deselects the object and puts back its default colour through the virtual
 * SetColor, which tints either the sprite or the materials of the renderers below.
 */
#include "world/NaturalObject.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/text/Concat.h"
#include "world/BiomeSpriteInfo.h"
#include "world/KSprite.h"
#include "world/StaticObjectPool.h"
#include "world/TerrainDataHelper.h"

REFLECT_COMPONENT(NaturalObject, ImmovableBase, FIELDS(), CALLS())
REFLECT_COMPONENT(NaturalSpriteObject, NaturalObject, FIELDS(), CALLS())
REFLECT_COMPONENT(NaturalPrefabObject, NaturalObject, FIELDS(), CALLS())

std::string NaturalObject::GetName() const {
    const BiomeSpriteInfo* info = TerrainDataHelper::GetBiomeSpriteInfo(EntityType);
    // Without an entry, or with an empty name in it, the text of EntityType itself serves as the
    // name.
    return info && !info->Name.empty() ? info->Name : engine::Concat(EntityType);
}

void NaturalObject::OnDisable() {
    Selected(false);
    SetColor(GetDefaultColor());
}

engine::Vec3 NaturalSpriteObject::InteractionPosition() {
    return Place().Position() + InteractionOffset;
}

float NaturalSpriteObject::InteractionDistance() const {
    return KSprite ? DefaultInteractionDistance : DistanceFromCollider(Object());
}

engine::Color NaturalSpriteObject::GetDefaultColor() const {
    // White, but with the sprite's present alpha, so that resetting the tint leaves its
    // transparency as it is.
    return {1, 1, 1, KSprite ? KSprite->GetColor().A : 1};
}

void NaturalSpriteObject::SetColor(const engine::Color& color) {
    if (KSprite)
        KSprite->SetColor(color, false);
}

void NaturalSpriteObject::OnRemoved(bool) {
    if (KSprite)
        KSprite->Hide();
}

void NaturalPrefabObject::SetColor(const engine::Color& color) {
    for (auto* renderer : Object().GetAllInChildren<engine::Renderer>(true))
        for (const auto& material : renderer->OwnMaterials())
            material->Set("_Color", color);
}

void NaturalPrefabObject::OnRemoved(bool) {
    // Takes the name out and leaves PoolName empty, so the object no longer carries it once it is
    // back in the pool.
    const std::string pool = std::exchange(PoolName, {});
    StaticObjectPool::Instance()->ReturnObject(pool, Object());
    Object().SetActive(false);
}
