/*
 * Loads atlases by name and answers where a sprite lies in the texture. Find reads the document
 * into an AtlasFile, loads the picture, builds the Atlas from both and keeps it in a static map,
 * so later calls for that name share one object. Sprite and PictureArea then work on the loaded
 * data alone.
 */
#include "engine/ui/Atlas.h"

#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

namespace engine::ui {

REFLECT(AtlasSprite, X, Y, Width, Height, PaddingLeft, PaddingRight, PaddingTop, PaddingBottom, BorderLeft, BorderRight,
        BorderTop, BorderBottom)

// What stands in an atlas' document.
struct AtlasFile {
    // These defaults hold when the document is missing or leaves the field out.
    std::string Shader = "UI/Colored";
    bool IsSmoothWhenSmall = true;  // pictures that lie edge to edge would take colours of their neighbours then
    OrderedMap<std::string, AtlasSprite> Sprites;
    REFLECTED
};
REFLECT(AtlasFile, Shader, IsSmoothWhenSmall, Sprites)

Atlas::Atlas(std::string name, std::shared_ptr<Texture> picture)
    : Name(std::move(name)), Picture(std::move(picture)), SpriteMaterial(std::make_shared<Material>("UI/Colored")) {
    SpriteMaterial->Set("_MainTex", Picture);
}

std::string Atlas::PictureOf(std::string_view name) {
    return Concat("atlases/", name, ".png");
}

std::shared_ptr<Atlas> Atlas::Find(std::string_view name) {
    static std::unordered_map<std::string, std::shared_ptr<Atlas>> known;
    // A reference into an unordered_map outlives rehashing, so it can be filled at the end.
    std::shared_ptr<Atlas>& atlas = known[std::string(name)];
    if (atlas)
        return atlas;
    const auto document = Document::Load(Concat("atlases/", name));
    AtlasFile file;
    if (document) {
        try {
            ReadJson(AtlasFile::Reflection, document->Root(), &file, {.Keys = JsonOptions::KeyStyle::AsNamed});
        } catch (const JsonError& error) {
            // Loading goes on with what `file` holds by then. The result is kept like any other,
            // so a broken atlas is not read again on the next call.
            Log::Error(Concat("The atlas ", name, " is broken: ", std::string_view(error.what())));
        }
    }
    const auto picture = Assets::Load<Texture>(PictureOf(name));
    if (picture) {
        picture->Filter = file.IsSmoothWhenSmall ? TextureFilter::SmoothWithMipmaps : TextureFilter::Smooth;
        picture->Wrap = TextureWrap::Clamp;
    }
    atlas = std::make_shared<Atlas>(std::string(name), picture ? picture : Texture::Missing());
    atlas->SpriteMaterial->SetShader(file.Shader);
    for (auto& [sprite, record] : file.Sprites)
        atlas->Sprites.emplace(sprite, record);
    return atlas;
}

// TextHash and equal_to<> allow the lookup without making a std::string. The pointer leads into
// the map and is good while the entry exists.
const AtlasSprite* Atlas::Sprite(std::string_view name) const {
    const auto found = Sprites.find(name);
    return found == Sprites.end() ? nullptr : &found->second;
}

// Sprites count Y from the top, texture coordinates from the bottom. In a 256 x 128 texture, a 32
// x 32 sprite at (64, 0) gives x 0.25, y 1 - 32/128 = 0.75, width 0.125 and height 0.25.
Rect Atlas::PictureArea(const AtlasSprite& sprite) const {
    const Vec2 size = Picture->Size();
    return {static_cast<float>(sprite.X) / size.x, 1 - static_cast<float>(sprite.Y + sprite.Height) / size.y,
            static_cast<float>(sprite.Width) / size.x, static_cast<float>(sprite.Height) / size.y};
}
}
