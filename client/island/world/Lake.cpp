/*
 * Picks the water material by the lake type of the terrain and feeds it the light direction and
 * the tiling period in every frame.
 */
#include "world/Lake.h"

#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "world/TerrainMeta.h"

REFLECT(Lake::LakeSet, LakeType, Material)
REFLECT_COMPONENT(Lake, WaterBase, FIELDS(_lakeSets), CALLS())

Lake* Lake::FindLake() {
    return engine::World::Current().Find<Lake>();
}

void Lake::InitMaterial() {
    SetMaterialType(TerrainMeta::LakeType);
}

void Lake::SetMaterialType(const std::string& type) {
    for (const LakeSet& set : _lakeSets)
        if (set.LakeType == type)
            return SetSharedMaterial(set.Material);
    // An unknown type leaves the material as it was; when two sets share a type, the first one
    // wins.
    engine::Log::Error(engine::Concat("Lake Type not found - ", type));
}

void Lake::OnFrame() {
    if (!SharedMaterial())
        return;
    SharedMaterial()->Set("_WorldLightDir", LightDirection());
    UpdateTilingPeriod("_LakeTilingPeriod");
}
