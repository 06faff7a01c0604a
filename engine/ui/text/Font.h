#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/math/Rect.h"

namespace engine {
class Material;
class Texture;
}

namespace engine::ui {

class FontFace;

// What labels write with: an ordered list of font names. Each sign comes from the first font that has it.
class Font {
public:
    static constexpr std::string_view AssetKind = "font";

    // assets/fonts/<name>.json, read once: { "Names": ["NanumSquare", "Noto Sans"], "Weight": 700, "BoldWeight": 800 }.
    static std::shared_ptr<Font> Find(std::string_view name);

    explicit Font(std::string name, std::vector<std::string> names = {}, int weight = 400, int boldWeight = 700);
    ~Font();

    const std::string Name;
    const std::vector<std::string>& Names() const { return _names; }
    void SetNames(std::vector<std::string> names);  // all labels write themselves anew

    // The size of a text with markup. It wraps at maxWidth; 0 is no limit.
    Vec2 Measure(std::string_view text, int size, int maxWidth = 0, int maxHeight = 0);

    // --- For labels.

    const FontFace& FaceFor(char32_t character, bool isBold);
    const FontFace& FirstFace(bool isBold) { return *Faces(isBold).front(); }

    // A glyph on the font's texture.
    struct Glyph {
        Rect Picture;  // texture coordinates; empty for signs without a picture
        Rect Place;    // in pixels around the pen
    };
    const Glyph& GlyphOf(const FontFace& face, std::uint32_t id, float pixelSize, float outline);
    Rect SolidArea() const;  // of the texture, for underlines

    const std::shared_ptr<engine::Material>& Material() const { return _material; }
    const std::shared_ptr<Texture>& Picture() const { return _picture; }

    // Pixels of the screen for each unit of the interface: glyphs are drawn as large as they are shown.
    static float PixelsPerUnit();
    static void SetPixelsPerUnit(float pixels);

    // Grows when glyphs moved on their texture, or fonts changed: whoever is written with them has to fill again.
    static int Changes();

private:
    using FaceList = std::vector<std::shared_ptr<FontFace>>;
    struct Page;

    const FaceList& Faces(bool isBold);
    void ResetPicture(int size);

    std::vector<std::string> _names;
    int _weight;
    int _boldWeight;
    FaceList _faces;
    FaceList _boldFaces;
    std::unique_ptr<Page> _page;
    std::shared_ptr<Texture> _picture;
    std::shared_ptr<engine::Material> _material;
};
}
