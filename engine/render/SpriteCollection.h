#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace engine {

class Material;

// A named place on a sprite, in its own units.
struct AttachPoint {
    std::string Name;
    Vec3 Position{0};
    REFLECTED
};

// One picture of a collection.
struct SpriteDefinition {
    std::string Name;
    Rect Pixels;     // in the texture, measured from its lower left
    Vec2 Anchor{0};  // the pixel, from the rectangle's lower left, that lies on the object's place
    std::vector<AttachPoint> AttachPoints;
    OrderedMap<std::string, std::string> Attributes;  // what the game wants to know of it

    const AttachPoint* FindAttachPoint(std::string_view name) const;
    REFLECTED
};

// Pictures for the world that share their materials. In documents: "sprites:sprites/nature".
class SpriteCollection {
public:
    std::string Name;
    float UnitsPerPixel = 1;
    std::vector<std::shared_ptr<Material>> Materials;  // the first is the collection's own
    std::vector<SpriteDefinition> Sprites;

    // The place of a sprite in the list; `missing` when there is none of that name.
    int IndexOf(std::string_view name, int missing = 0) const;
    bool IsValid(int index) const { return index >= 0 && index < static_cast<int>(Sprites.size()); }

    static constexpr std::string_view AssetKind = "sprites";
    static std::shared_ptr<SpriteCollection> Find(const std::string& path);

    REFLECTED
};
}
