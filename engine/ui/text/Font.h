#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Pair.h"

namespace engine {
class Material;
class Texture;
}

namespace engine::ui {

class FontFace;

// What labels write with: an ordered list of font names. Each sign comes from the first font that has it, else from any
// that is installed.
class Font {
public:
    static constexpr std::string_view AssetKind = "font";

    // assets/fonts/<name>.json, read once: { "Names": ["NanumSquare", "Noto Sans"], "Weights": { "NanumSquare": [700,
    // 800] } } Weights are those of the normal and the bold face, where they are not 400 and 700.
    static std::shared_ptr<Font> Find(std::string_view name);

    using FaceWeights = OrderedMap<std::string, Pair<int, int>>;
    explicit Font(std::string name, std::vector<std::string> names = {}, FaceWeights weights = {});
    ~Font();

    const std::string Name;
    const std::vector<std::string>& Names() const { return _names; }
    void SetNames(std::vector<std::string> names);  // all labels write themselves anew

    // The size of a text with markup. It wraps at maxWidth; 0 is no limit.
    Vec2 Measure(std::string_view text, int size, int maxWidth = 0, int maxHeight = 0);

    // --- For labels.

    const FontFace& FaceFor(char32_t character, bool isBold);
    // The first that has all signs of a word, so that it is not written in two; null when none has them all.
    const FontFace* FaceForAll(std::u32string_view word, bool isBold);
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

    FaceList& Faces(bool isBold);
    void ResetPicture(int size);

    std::vector<std::string> _names;
    FaceWeights _weights;
    FaceList _faces;
    FaceList _boldFaces;
    std::unordered_set<char32_t> _missing;  // signs that no installed font has
    std::unique_ptr<Page> _page;
    std::shared_ptr<Texture> _picture;
    std::shared_ptr<engine::Material> _material;
};
}
