#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/math/Rect.h"
#include "engine/types/Reflected.h"

namespace engine {
class Material;
class Texture;
}

namespace engine::ui {

// One picture of an atlas, in pixels from the upper left of its texture.
struct AtlasSprite {
    int X = 0, Y = 0, Width = 0, Height = 0;
    int PaddingLeft = 0, PaddingRight = 0, PaddingTop = 0, PaddingBottom = 0;  // empty margins that were cut off
    int BorderLeft = 0, BorderRight = 0, BorderTop = 0, BorderBottom = 0;      // what a sliced sprite does not stretch

    Vec2 FullSize() const {
        return {static_cast<float>(PaddingLeft + Width + PaddingRight),
                static_cast<float>(PaddingTop + Height + PaddingBottom)};
    }

    REFLECTED
};

// Many small pictures in one texture, by name, so that widgets which show them are drawn together.
class Atlas {
public:
    static constexpr std::string_view AssetKind = "atlas";

    // assets/atlases/<name>.json and .png, read once. A missing one is logged, and its sprites show as missing.
    static std::shared_ptr<Atlas> Find(std::string_view name);
    static std::string PictureOf(std::string_view name);  // its path, for those who load it ahead on another thread

    Atlas(std::string name, std::shared_ptr<Texture> picture);

    std::string Name;
    std::shared_ptr<Texture> Picture;
    std::shared_ptr<Material> SpriteMaterial;
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    std::unordered_map<std::string, AtlasSprite, TextHash, std::equal_to<>> Sprites;

    const AtlasSprite* Sprite(std::string_view name) const;  // null when there is none
    Rect PictureArea(const AtlasSprite& sprite) const;       // as texture coordinates
};
}
