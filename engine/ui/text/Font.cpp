/*
 * Finds the faces behind a font's names and keeps pictures of their glyphs on one square texture
 * per font. FaceFor and FaceForAll choose from lists that Faces opens at first use. GlyphOf then
 * draws a glyph once, packs it onto the page and afterwards answers from the page's map.
 * ResetPicture throws that page away, and with it all glyph references and texture coordinates
 * handed out before. One counter, shared by all fonts, grows whenever that happens, so users
 * compare it to learn that theirs are out of date.
 */
#include "engine/ui/text/Font.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_rect_pack.h>
#pragma GCC diagnostic pop

#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/FontSource.h"
#include "engine/ui/text/TextLayout.h"

namespace engine::ui {

// What stands in a font's document.
struct FontFile {
    std::vector<std::string> Names;
    Font::FaceWeights Weights;
    REFLECTED
};
REFLECT(FontFile, Names, Weights)

namespace {

constexpr int FirstPageSize = 1024;
constexpr int LargestPageSize = 4096;
constexpr float LargestSign = 1024;  // in pixels; players can write any size
constexpr int SolidSize = 4;         // a filled square in the first corner of each page

float pixelsPerUnit = 1;
int changes = 0;

// Tells glyph pictures apart. Sizes are rounded to whole numbers so that nearly equal ones share a
// picture: 20.3 pixels become 1299.
struct GlyphKey {
    const FontFace* Face;
    std::uint32_t Id;
    int Size;     // in 1/64 pixel
    int Outline;  // likewise

    friend bool operator==(const GlyphKey&, const GlyphKey&) = default;
};

struct GlyphHash {
    std::size_t operator()(const GlyphKey& key) const {
        std::size_t hash = reinterpret_cast<std::size_t>(key.Face);
        for (const auto part : {static_cast<std::size_t>(key.Id), static_cast<std::size_t>(key.Size),
                                static_cast<std::size_t>(key.Outline)})
            hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
        // Multiplying carries differences only towards the high bits; this folds them back into
        // the low ones.
        return hash ^ hash >> 29;
    }
};
}

// The packer keeps pointers into Nodes and into itself, so a page must not be moved or copied, nor
// Nodes resized, once the packer is set up.
struct Font::Page {
    stbrp_context Packer;
    std::vector<stbrp_node> Nodes;
    std::unordered_map<GlyphKey, Glyph, GlyphHash> Glyphs;
};

namespace {
std::unordered_map<std::string, std::shared_ptr<Font>>& KnownFonts() {
    static std::unordered_map<std::string, std::shared_ptr<Font>> known;
    return known;
}
}

std::shared_ptr<Font> Font::Find(std::string_view name) {
    // The entry is made before the file is read, and a font is stored whatever comes of it. So a
    // document that is absent or broken is not tried again; without names the font writes boxes.
    std::shared_ptr<Font>& font = KnownFonts()[std::string(name)];
    if (font)
        return font;
    FontFile file;
    if (const auto document = Document::Load(Concat("fonts/", name))) {
        try {
            ReadJson(FontFile::Reflection, document->Root(), &file, {.Keys = JsonOptions::KeyStyle::AsNamed});
        } catch (const JsonError& error) {
            Log::Error(Concat("The font ", name, " is broken: ", std::string_view(error.what())));
        }
    }
    return font = std::make_shared<Font>(std::string(name), file.Names, file.Weights);
}

// The texture is one pixel large until the first glyph is needed. It is later resized in place,
// never replaced, so the material can hold on to it.
Font::Font(std::string name, std::vector<std::string> names, FaceWeights weights)
    : Name(std::move(name)),
      _names(std::move(names)),
      _weights(std::move(weights)),
      _picture(std::make_shared<Texture>(1, 1, TextureFormat::Alpha)),
      _material(std::make_shared<engine::Material>("UI/Colored")) {
    _picture->Name = Concat("font:", Name);
    _material->Set("_MainTex", _picture);
}

Font::~Font() = default;

void Font::SetNames(std::vector<std::string> names) {
    if (names == _names)
        return;
    _names = std::move(names);
    _faces.clear();
    _boldFaces.clear();
    _missing.clear();
    // The page's keys are addresses of faces that may just have been freed, and a new face could
    // get the same address. So the page has to go together with the faces.
    _page = nullptr;
    ++changes;
}

Font::FaceList& Font::Faces(bool isBold) {
    // Another source has other faces.
    static const FontSource* source = nullptr;
    // This check comes before the lists are looked at, because it may empty them. It stores the
    // new source at once, so the fonts are cleared once for each switch.
    if (const FontSource* current = &FontSource::Current(); std::exchange(source, current) != current) {
        for (const auto& [name, font] : KnownFonts()) {
            font->_faces.clear();
            font->_boldFaces.clear();
            font->_page = nullptr;
        }
        ++changes;
    }
    FaceList& faces = isBold ? _boldFaces : _faces;
    if (!faces.empty())
        return faces;
    for (const std::string& name : _names) {
        const auto [normal, bold] = _weights.Get(name, {400, 700});
        if (auto face = FontSource::Current().Open(name, isBold ? bold : normal))
            faces.push_back(std::move(face));
    }
    if (faces.empty()) {
        // Only the normal weight reports it, so that a font is not reported a second time for its
        // bold face. The box face also keeps the list from being empty, which FirstFace and
        // FaceFor rely on.
        if (!isBold)
            Log::Error(Concat("The font ", Name, " is missing: none of its names is installed"));
        faces.push_back(std::make_shared<BoxFace>());
    }
    return faces;
}

const FontFace& Font::FaceFor(char32_t character, bool isBold) {
    FaceList& faces = Faces(isBold);
    for (const auto& face : faces)
        if (face->Has(character))
            return *face;
    // Each sign is noted before the search, so that a vain one is not repeated; the note serves
    // both weights. A face that is found joins the list, where later signs find it without asking
    // the source. A box face has all signs, so with one in the list this is not reached.
    if (_missing.insert(character).second) {
        if (auto other = FontSource::Current().OpenFor(character, isBold ? 700 : 400)) {
            _missing.erase(character);
            return *faces.emplace_back(std::move(other));
        }
    }
    // No face has the sign, so the first one writes whatever it shows for unknown signs.
    return *faces.front();
}

// Looks only through faces that are already in the list, including those that FaceFor added. An
// empty word gets the first face.
const FontFace* Font::FaceForAll(std::u32string_view word, bool isBold) {
    for (const auto& face : Faces(isBold))
        if (std::all_of(word.begin(), word.end(), [&](char32_t character) { return face->Has(character); }))
            return face.get();
    return nullptr;
}

void Font::ResetPicture(int size) {
    _picture->Resize(size, size);
    _page = std::make_unique<Page>();
    // With as many nodes as the page is wide, the packer can work to the exact pixel.
    _page->Nodes.resize(static_cast<std::size_t>(size));
    stbrp_init_target(&_page->Packer, size, size, _page->Nodes.data(), size);
    // The first rectangle on an empty page lands in the corner at 0, 0, where SolidArea expects
    // it. The extra pixel keeps glyphs away from the square.
    stbrp_rect solid{.id = 0, .w = SolidSize + 1, .h = SolidSize + 1};
    stbrp_pack_rects(&_page->Packer, &solid, 1);
    for (int y = 0; y < SolidSize; ++y)
        for (int x = 0; x < SolidSize; ++x)
            _picture->Set(solid.x + x, solid.y + y, {});
    ++changes;
}

Rect Font::SolidArea() const {
    // Leaves out the square's outermost pixels, so that smoothing does not mix in what lies beside
    // it. On a page of 1024 this is 2/1024 wide and begins at 1/1024. It changes with the size of
    // the page.
    const float pixel = 1 / _picture->Size().x;
    return {pixel, pixel, (SolidSize - 2) * pixel, (SolidSize - 2) * pixel};
}

// The reference holds until the page is replaced, which a later call for another glyph can do.
// Copy the glyph, or compare Changes.
const Font::Glyph& Font::GlyphOf(const FontFace& face, std::uint32_t id, float pixelSize, float outline) {
    static const Glyph tooLarge;
    if (pixelSize > LargestSign)
        return tooLarge;
    if (!_page)
        ResetPicture(FirstPageSize);
    const GlyphKey key{&face, id, static_cast<int>(std::lround(pixelSize * 64)),
                       static_cast<int>(std::lround(outline * 64))};
    if (const auto found = _page->Glyphs.find(key); found != _page->Glyphs.end())
        return found->second;

    const GlyphPicture drawn = face.Draw(id, pixelSize, outline);
    // Signs such as spaces are remembered as empty, so they are not drawn again.
    if (drawn.Width == 0 || drawn.Height == 0)
        return _page->Glyphs[key] = {};
    // An empty pixel around each glyph keeps its neighbours out when the picture is shown smoothly.
    stbrp_rect place{.id = 0, .w = drawn.Width + 2, .h = drawn.Height + 2};
    if (!stbrp_pack_rects(&_page->Packer, &place, 1) || !place.was_packed) {
        const int size = _picture->Width();
        // This ends the recursion below. Pages go from 1024 to 2048 to 4096; there a full page is
        // replaced by an empty one, and a glyph that does not fit even that is remembered as
        // empty.
        if (size == LargestPageSize && _page->Glyphs.empty())
            return _page->Glyphs[key] = {};  // too large for any page
        // A larger page, or a fresh one: everybody writes again, so it holds what is needed now.
        ResetPicture(std::min(size * 2, LargestPageSize));
        return GlyphOf(face, id, pixelSize, outline);
    }
    const int left = place.x + 1;
    const int bottom = place.y + 1;
    const auto bytes = _picture->Bytes();
    const auto pitch = static_cast<std::size_t>(_picture->Width());
    // Glyph rows come from the top and texture rows from the bottom: of 10 rows, row 0 goes to
    // bottom + 9.
    for (int row = 0; row < drawn.Height; ++row)
        std::memcpy(
            &bytes[static_cast<std::size_t>(bottom + drawn.Height - 1 - row) * pitch + static_cast<std::size_t>(left)],
            &drawn.Alpha[static_cast<std::size_t>(row) * static_cast<std::size_t>(drawn.Width)],
            static_cast<std::size_t>(drawn.Width));
    _picture->Changed(place.x, place.y, place.w, place.h);

    const auto of = [](int number) { return static_cast<float>(number); };
    const float pixel = 1 / _picture->Size().x;
    // The page is square, so one pixel size serves both directions. Place starts at the lower
    // edge: a glyph with Top 12 and Height 15 reaches 3 pixels below the baseline.
    return _page->Glyphs[key] = {
               .Picture = {of(left) * pixel, of(bottom) * pixel, of(drawn.Width) * pixel, of(drawn.Height) * pixel},
               .Place = {of(drawn.Left), of(drawn.Top - drawn.Height), of(drawn.Width), of(drawn.Height)}};
}

Vec2 Font::Measure(std::string_view text, int size, int maxWidth, int maxHeight) {
    const ShapedText shaped = ShapeText(*this, text, static_cast<float>(size), true);
    return Arrange(shaped, {.MaxWidth = static_cast<float>(maxWidth), .MaxHeight = static_cast<float>(maxHeight)}).Size;
}

float Font::PixelsPerUnit() {
    return pixelsPerUnit;
}

void Font::SetPixelsPerUnit(float pixels) {
    // Setting the same value again costs nobody a new fill. Pages can stay, since the pixel size
    // is part of each glyph's key.
    if (pixels != pixelsPerUnit)
        ++changes;
    pixelsPerUnit = pixels;
}

int Font::Changes() {
    return changes;
}
}
