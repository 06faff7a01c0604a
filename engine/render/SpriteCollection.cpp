/*
 * Finds sprites and attach points by name, and loads whole collections as assets, with a built-in
 * one taking the place of any that fails to load.
 */
#include "engine/render/SpriteCollection.h"

#include "engine/assets/Assets.h"
#include "engine/log/Missing.h"
#include "engine/math/VectorTypes.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"

namespace engine {

REFLECT(AttachPoint, Name, Position)
REFLECT(SpriteDefinition, Name, Pixels, Anchor, AttachPoints, Attributes)
REFLECT(SpriteCollection, Name, UnitsPerPixel, Materials, Sprites)

const AttachPoint* SpriteDefinition::FindAttachPoint(std::string_view name) const {
    for (const AttachPoint& point : AttachPoints)
        if (point.Name == name)
            return &point;
    return nullptr;
}

// An unknown name gives index 0 by default, so the first sprite stands in; pass -1 to get an index
// that IsValid refuses.
int SpriteCollection::IndexOf(std::string_view name, int missing) const {
    const auto found =
        std::find_if(Sprites.begin(), Sprites.end(), [&](const auto& sprite) { return sprite.Name == name; });
    return found == Sprites.end() ? missing : static_cast<int>(found - Sprites.begin());
}

std::shared_ptr<SpriteCollection> SpriteCollection::Find(const std::string& path) {
    if (auto collection = Assets::Load<SpriteCollection>(path))
        return collection;
    Log::Missing("sprites", path);
    // Built at the first failure and then shared by all failed paths, so a change to it shows
    // wherever it is used.
    static const auto missing = [] {
        auto standIn = std::make_shared<SpriteCollection>();
        standIn->Name = "missing";
        standIn->Materials = {std::make_shared<Material>("Unlit/Transparent Colored")};
        standIn->Materials[0]->Set("_MainTex", Texture::Missing());
        standIn->UnitsPerPixel = 12;
        // The whole 8 by 8 picture at 12 units a pixel is 96 units wide and high, with its bottom
        // middle on the object's place.
        standIn->Sprites.push_back({.Name = "missing", .Pixels = {0, 0, 8, 8}, .Anchor = {4, 0}});
        return standIn;
    }();
    return missing;
}
}
