/*
 * Finds a story portrait in two steps: the id leads to an entry with a rectangle and a material
 * key, and the key leads to the material. Both lists are searched from the back, so a later entry
 * overrides an earlier one with the same id or key.
 */
#include "player/appearance/PortraitMap.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/render/Material.h"
#include "engine/types/AssetType.h"

REFLECT(PortraitMap::PortraitMaterial, Key, Material)
REFLECT(PortraitMap::Portrait, Id, Material, Rect)
REFLECT(PortraitMap, _materials, _portraits)

const PortraitMap::Portrait* PortraitMap::GetPortrait(std::string_view id) const {
    const auto found = std::find_if(_portraits.rbegin(), _portraits.rend(),
                                    [&](const Portrait& portrait) { return portrait.Id == id; });
    return found == _portraits.rend() ? nullptr : &*found;
}

const PortraitMap::PortraitMaterial* PortraitMap::GetMaterial(std::string_view key) const {
    const auto found = std::find_if(_materials.rbegin(), _materials.rend(),
                                    [&](const PortraitMaterial& material) { return material.Key == key; });
    return found == _materials.rend() ? nullptr : &*found;
}

bool PortraitMap::TryGet(std::string_view id, std::shared_ptr<engine::Material>& mat, engine::Rect& rect) {
    const Portrait* portrait = Instance().GetPortrait(id);
    const PortraitMaterial* material = portrait ? Instance().GetMaterial(portrait->Material) : nullptr;
    // An entry whose material pointer is empty counts as missing, just like an unknown id or key.
    const bool isThere = material && material->Material;
    // Both outputs are written on a miss too, so nothing from an earlier lookup stays in them.
    mat = isThere ? material->Material : nullptr;
    rect = isThere ? portrait->Rect : engine::Rect{0, 0, 0, 0};
    return isThere;
}
