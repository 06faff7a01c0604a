/*
 * Serves the fonts installed on the machine: Fontconfig finds the file for a family and weight,
 * HarfBuzz turns text into glyphs, and FreeType draws them. Open keeps what it found, failures
 * included, for each pair of family and weight. OpenFor only asks which family suits a sign, then
 * goes through Open, so both share their faces. The end of the file decides whether these fonts or
 * a source given from outside are in use.
 */
#include "engine/ui/text/SystemFonts.h"

#include <algorithm>
#include <cmath>
#include <map>

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/ui/text/FontFace.h"

namespace engine::ui {

namespace {

// Lets unique_ptr release the objects of C libraries; it does not call this for null.
template <class T, void (*Free)(T*)>
struct Freer {
    void operator()(T* thing) const { Free(thing); }
};
using HbBuffer = std::unique_ptr<hb_buffer_t, Freer<hb_buffer_t, hb_buffer_destroy>>;
using HbFont = std::unique_ptr<hb_font_t, Freer<hb_font_t, hb_font_destroy>>;
using FcPatternPointer = std::unique_ptr<FcPattern, Freer<FcPattern, FcPatternDestroy>>;

// Shared, because faces can outlive the SystemFonts that opened them, and FreeType may be closed
// only after the last one.
std::shared_ptr<FT_LibraryRec_> OpenFreeType() {
    FT_Library library = nullptr;
    FT_Init_FreeType(&library);
    return {library, [](FT_Library opened) { FT_Done_FreeType(opened); }};
}

class FreeTypeFace : public FontFace {
public:
    // Takes over the FreeType face. HarfBuzz reads the same file and index, so the glyph ids that
    // Shape gives are the ones that Draw understands.
    FreeTypeFace(std::shared_ptr<FT_LibraryRec_> library, FT_Face face, const char* file, int index)
        : _library(std::move(library)), _face(face), _buffer(hb_buffer_create()) {
        hb_blob_t* blob = hb_blob_create_from_file(file);
        hb_face_t* shaping = hb_face_create(blob, static_cast<unsigned>(index));
        _font.reset(hb_font_create(shaping));
        // A HarfBuzz font without a scale of its own measures in the units of the face, so
        // dividing by this gives shares of the font size. At least 1, as it is a divisor.
        _unitsPerSize = static_cast<float>(std::max(1u, hb_face_get_upem(shaping)));
        // The font keeps its own references to the face and its data, so these can be let go.
        hb_face_destroy(shaping);
        hb_blob_destroy(blob);

        // Letters stand in the middle of their line: half-way between the top of a capital and the baseline, moved by
        // what hangs below.
        const float top = static_cast<float>(_face->ascender) / _unitsPerSize;
        const float bottom = static_cast<float>(_face->descender) / _unitsPerSize;
        // The descender is negative: 0.9 and -0.3 give 0.5 + 0.6 / 2 = 0.8. The limits hold back
        // fonts with extreme measures.
        _baseline = std::clamp(0.5f + (top + bottom) / 2, 0.6f, 1.0f);
    }
    // Runs before the members are released, so the library is still open when the face is closed.
    ~FreeTypeFace() override { FT_Done_Face(_face); }

    // Index 0 is the glyph for unknown signs.
    bool Has(char32_t character) const override { return FT_Get_Char_Index(_face, character) != 0; }

    void Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const override {
        hb_buffer_t* buffer = _buffer.get();
        // The buffer is used again for each text. Clearing also forgets direction and script,
        // which are guessed anew below. Because of this shared buffer, a face must not shape on
        // two threads at once, although the method is const.
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), static_cast<int>(text.size()),
                            0, static_cast<int>(text.size()));
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(_font.get(), buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
        // After shaping, codepoint holds a glyph id, and cluster the index of the first character
        // behind it. One glyph may stand for several characters, and in right-to-left text the
        // indices run backwards.
        for (unsigned i = 0; i < count; ++i)
            glyphs.push_back({.Id = infos[i].codepoint,
                              .Character = infos[i].cluster,
                              .Advance = static_cast<float>(places[i].x_advance) / _unitsPerSize,
                              .Offset = Vec2(places[i].x_offset, places[i].y_offset) / _unitsPerSize});
    }

    GlyphPicture Draw(std::uint32_t glyph, float pixelSize, float outline) const override {
        // One face serves all sizes, so the size is set before each glyph. It is in 1/64 point,
        // and at 72 dpi a point is a pixel: 20.5 becomes 1312.
        FT_Set_Char_Size(_face, 0, static_cast<FT_F26Dot6>(std::lround(pixelSize * 64)), 72, 72);
        FT_Glyph drawn = nullptr;
        // Embedded bitmaps are refused because the stroker needs outlines. FT_Get_Glyph makes a
        // copy that has to be freed; when either call fails there is none yet.
        if (FT_Load_Glyph(_face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(_face->glyph, &drawn))
            return {};
        if (outline > 0) {
            FT_Stroker stroker = nullptr;
            FT_Stroker_New(_library.get(), &stroker);
            FT_Stroker_Set(stroker, static_cast<FT_Fixed>(outline * 64), FT_STROKER_LINECAP_ROUND,
                           FT_STROKER_LINEJOIN_ROUND, 0);
            // Takes the outer border only, which gives the whole glyph broadened rather than a
            // ring around it. The last argument frees the glyph that it replaces.
            FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
        GlyphPicture picture;
        // On success the bitmap takes the place of the outline in drawn, on failure the outline
        // stays. Either way, one FT_Done_Glyph below frees what is there.
        if (!FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true)) {
            const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
            const FT_Bitmap& source = bitmap->bitmap;
            picture = {.Left = bitmap->left,
                       .Top = bitmap->top,
                       .Width = static_cast<int>(source.width),
                       .Height = static_cast<int>(source.rows),
                       .Alpha = {}};
            for (unsigned row = 0; row < source.rows; ++row) {
                // Rows can be longer in memory than the picture is wide, so they are copied one by
                // one.
                const std::uint8_t* begin = source.buffer + static_cast<std::ptrdiff_t>(row) * source.pitch;
                picture.Alpha.insert(picture.Alpha.end(), begin, begin + source.width);
            }
        }
        FT_Done_Glyph(drawn);
        return picture;
    }

    float Baseline() const override { return _baseline; }

private:
    std::shared_ptr<FT_LibraryRec_> _library;  // outlives the face
    FT_Face _face;
    HbFont _font;
    HbBuffer _buffer;
    float _unitsPerSize = 1;
    float _baseline = 0.8f;
};

// Fontconfig has a scale of its own, on which 400 is 80 and 700 is 200.
int ToFontconfig(int weight) {
    return FcWeightFromOpenType(weight);
}
}

struct SystemFonts::Library {
    std::shared_ptr<FT_LibraryRec_> FreeType = OpenFreeType();
    std::map<std::pair<std::string, int>, std::shared_ptr<FontFace>> Opened;
};

SystemFonts::SystemFonts() : _library(std::make_unique<Library>()) {}
SystemFonts::~SystemFonts() {
    // The faces are released only after this, which works because they hold nothing of
    // Fontconfig's.
    FcFini();
}

// Fontconfig answers every question with some font, so the family has to be compared.
std::shared_ptr<FontFace> SystemFonts::Open(std::string_view name, int weight) {
    const std::string family(name);
    const auto known = _library->Opened.find({family, weight});
    if (known != _library->Opened.end())
        return known->second;
    // Makes an empty entry first, so that a font that is not there is searched for only once.
    // References into a map stay valid while others are added.
    std::shared_ptr<FontFace>& opened = _library->Opened[{family, weight}];

    const auto text = [](const std::string& value) { return reinterpret_cast<const FcChar8*>(value.c_str()); };
    FcPatternPointer wanted(FcPatternCreate());
    FcPatternAddString(wanted.get(), FC_FAMILY, text(family));
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, ToFontconfig(weight));
    // FcFontMatch expects both substitutions to have been made, in this order.
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result = FcResultNoMatch;
    FcPatternPointer match(FcFontMatch(nullptr, wanted.get(), &result));
    if (!match)
        return nullptr;

    FcChar8* found = nullptr;
    bool isSame = false;
    // A font can carry several family names, for instance in different languages; any of them will
    // do. The strings belong to match and must not be freed.
    for (int i = 0; FcPatternGetString(match.get(), FC_FAMILY, i, &found) == FcResultMatch; ++i)
        isSame |= FcStrCmpIgnoreCase(found, text(family)) == 0;
    FcChar8* file = nullptr;
    int index = 0;
    FcPatternGetInteger(match.get(), FC_INDEX, 0, &index);
    FT_Face face = nullptr;
    // The file is opened only when the family is right. The weight is not compared, so a family
    // without a bold face gives its nearest one.
    if (isSame && FcPatternGetString(match.get(), FC_FILE, 0, &file) == FcResultMatch &&
        !FT_New_Face(_library->FreeType.get(), reinterpret_cast<const char*>(file), index, &face))
        opened = std::make_shared<FreeTypeFace>(_library->FreeType, face, reinterpret_cast<const char*>(file), index);
    return opened;
}

std::shared_ptr<FontFace> SystemFonts::OpenFor(char32_t character, int weight) {
    const std::unique_ptr<FcCharSet, Freer<FcCharSet, FcCharSetDestroy>> needed(FcCharSetCreate());
    FcCharSetAddChar(needed.get(), character);
    FcPatternPointer wanted(FcPatternCreate());
    FcPatternAddCharSet(wanted.get(), FC_CHARSET, needed.get());
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>("sans-serif"));
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, ToFontconfig(weight));
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result = FcResultNoMatch;
    const FcPatternPointer match(FcFontMatch(nullptr, wanted.get(), &result));
    FcChar8* family = nullptr;
    if (!match || FcPatternGetString(match.get(), FC_FAMILY, 0, &family) != FcResultMatch)
        return nullptr;
    auto face = Open(reinterpret_cast<const char*>(family), weight);
    // Fontconfig names the closest font even if it lacks the sign, so the face itself is asked.
    return face && face->Has(character) ? face : nullptr;
}

std::vector<std::string> SystemFonts::Names() {
    // An empty pattern matches all fonts.
    FcPatternPointer any(FcPatternCreate());
    FcObjectSet* wanted = FcObjectSetBuild(FC_FAMILY, nullptr);
    FcFontSet* fonts = FcFontList(nullptr, any.get(), wanted);
    std::vector<std::string> names;
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcChar8* family = nullptr;
        if (FcPatternGetString(fonts->fonts[i], FC_FAMILY, 0, &family) == FcResultMatch)
            names.emplace_back(reinterpret_cast<const char*>(family));
    }
    if (fonts)
        FcFontSetDestroy(fonts);
    FcObjectSetDestroy(wanted);
    // Several fonts can have the same first family name, and unique removes only neighbours, so
    // the names are sorted first.
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

namespace {
// Not owned: whoever gives a source keeps it alive until another one, or null, is set.
FontSource* given = nullptr;
}

FontSource& FontSource::Current() {
    static SystemFonts installed;
    return given ? *given : installed;
}

void FontSource::Use(FontSource* source) {
    given = source;
}
}
