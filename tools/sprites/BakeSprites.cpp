// Paints the plants and rocks of the world: their models, seen as the game's camera sees them, become the sprites of
// assets/sprites, all on one picture. A name with "_light" is what glows of the sprite of that name. Run it after
// changing a model and commit what it writes:
//
//   build/debug/tools/bake-sprites

#include <cmath>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/files/WholeFile.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Model.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"

using namespace engine;

namespace {
// The scale of all the sprites: the camera's size and its height above the ground in main follow
// from it, and so does units_per_pixel in the written files. The canvas shows 1024 / 1.5, about
// 683 units, each way.
constexpr float PixelsPerUnit = 1.5f;
constexpr int CanvasSize = 1024;            // room for the largest
constexpr int FootHeight = CanvasSize / 5;  // where things stand on it, in the middle
// Gap is kept free around each picture in the atlas. SpreadColors fills half of it from either
// side, so the colours of two neighbours meet there but do not run into each other's pixels.
constexpr int AtlasWidth = 1024, Gap = 4;

struct Kind {
    std::string Collection;  // a file for each type of object
    // Names the model to load too, unless LooksLike is set, and is what the LooksLike of others is
    // compared with.
    std::string Name;
    // Only the pairs, without braces around them: main puts this text as it is between the braces
    // of the entry. It may be empty.
    std::string Attributes;      // as JSON
    // Must name a kind that has a model of its own. It may be in another collection, but a name
    // that no picture has leaves this kind out of the files without a word.
    std::string LooksLike = {};  // another one, whose picture it has
};
// What grows in the grass for players to take: nothing that only decorates the ground may look like it, or they would
// tap that in vain. Nobody is held up by it.
constexpr const char* Gathered =
    R"("SpriteColliderSize": "Tiny", "IsShakable": "true", "IsSwayable": "true", "MinSizeRatio": "1.1", "MaxSizeRatio": "1.4")";
const Kind Kinds[] = {
    {"trees", "tree",
     R"("SpriteColliderSize": "Large", "IsSwayable": "true", "StumpName": "stump", "MinSizeRatio": "0.9", "MaxSizeRatio": "1.15")"},
    {"trees", "tree_2",
     R"("SpriteColliderSize": "Large", "IsSwayable": "true", "StumpName": "stump", "MinSizeRatio": "0.9", "MaxSizeRatio": "1.15")"},
    {"trees", "pine",
     R"("SpriteColliderSize": "Large", "IsSwayable": "true", "StumpName": "stump", "MinSizeRatio": "0.85", "MaxSizeRatio": "1.2")"},
    {"trees", "fern",
     R"("SpriteColliderSize": "Large", "IsSwayable": "true", "StumpName": "stump", "MinSizeRatio": "0.9", "MaxSizeRatio": "1.1")"},
    {"trees", "fern_2",
     R"("SpriteColliderSize": "Large", "IsSwayable": "true", "StumpName": "stump", "MinSizeRatio": "0.9", "MaxSizeRatio": "1.1")"},
    {"rocks", "rock", R"("SpriteColliderSize": "Medium", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.2")"},
    {"rocks", "rock_2", R"("SpriteColliderSize": "Small", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.2")"},
    {"rocks", "basalt", R"("SpriteColliderSize": "Medium", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.2")"},
    {"rocks", "basalt_2", R"("SpriteColliderSize": "Small", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.2")"},
    {"rocks", "basalt_light", ""},
    {"rocks", "basalt_2_light", ""},
    {"shrubs", "berry_bush_light", ""},
    {"shrubs", "bush",
     R"("SpriteColliderSize": "Small", "IsShakable": "true", "IsSwayable": "true", "MinSizeRatio": "0.85", "MaxSizeRatio": "1.15")"},
    {"shrubs", "berry_bush",
     R"("SpriteColliderSize": "Small", "IsShakable": "true", "IsSwayable": "true", "MinSizeRatio": "0.85", "MaxSizeRatio": "1.15")"},
    {"shrubs", "stump", R"("SpriteColliderSize": "None")"},
    {"grass", "tuft",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.7", "MaxSizeRatio": "1.4")"},
    {"grass", "tuft_2",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.4")"},
    {"grass", "tuft_3",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.7", "MaxSizeRatio": "1.5")"},
    {"grass", "tall_grass",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.7", "MaxSizeRatio": "1.3")"},
    {"grass", "clover",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.7", "MaxSizeRatio": "1.4")"},
    {"grass", "flowers",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.4")"},
    {"grass", "flowers_2",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.4")"},
    {"grass", "reeds",
     R"("SpriteColliderSize": "None", "IsSwayable": "true", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.4")"},
    {"shrubs", "silvergrass", Gathered, "tall_grass"},
    {"shrubs", "reed_bed", Gathered, "reeds"},
    {"shrubs", "herb_patch", Gathered, "flowers"},
    {"shrubs", "herb_patch_2", Gathered, "flowers_2"},
    {"pebbles", "cobbles", R"("SpriteColliderSize": "Tiny", "MinSizeRatio": "0.8", "MaxSizeRatio": "1.3")"},
    {"grass", "pebbles", R"("SpriteColliderSize": "None", "MinSizeRatio": "0.35", "MaxSizeRatio": "0.6")"},
};

// Keeps the whole canvas. Trim only finds the painted part of it and Arrange the place of that
// part in the atlas; the copying is done in main. Right and Top lie one past the last painted
// pixel, so the sizes are plain differences.
struct Picture {
    const Kind* Of;
    Texture Pixels{1, 1};
    int Left = 0, Bottom = 0, Right = 0, Top = 0;  // what is painted
    int X = 0, Y = 0;                              // in the atlas

    explicit Picture(const Kind& kind) : Of(&kind) {}
    int Width() const { return Right - Left; }
    int Height() const { return Top - Bottom; }
};

// Edges were mixed with the empty background; sprites need their full colour and an alpha.
void Trim(Picture& picture) {
    Texture& pixels = picture.Pixels;
    // Starts inside out, with Left and Bottom at the far edge and Right and Top at 0, so that the
    // first painted pixel sets all four.
    picture.Left = picture.Bottom = CanvasSize;
    for (int y = 0; y < CanvasSize; ++y)
        for (int x = 0; x < CanvasSize; ++x) {
            const Pixel pixel = pixels.At(x, y);
            if (!pixel.A)
                continue;
            // Divides the alpha out of a colour: 60 at alpha 128 becomes 60 * 255 / 128 = 119.
            // Where a part is larger than its alpha, as 200 at alpha 100, the result of 510 is
            // held at 255, or it would wrap around in the byte.
            const auto full = [&](int part) { return static_cast<std::uint8_t>(std::min(255, part * 255 / pixel.A)); };
            pixels.Set(x, y, {full(pixel.R), full(pixel.G), full(pixel.B), pixel.A});
            picture.Left = std::min(picture.Left, x);
            picture.Right = std::max(picture.Right, x + 1);
            picture.Bottom = std::min(picture.Bottom, y);
            picture.Top = std::max(picture.Top, y + 1);
        }
}

// Smooth drawing also looks at the empty pixels beside the edge: they take on its colour, so that no dark rim shows.
void SpreadColors(Texture& atlas) {
    // Each round widens the rim by one pixel, so with a Gap of 4 two rounds reach the middle
    // between neighbours.
    for (int round = 0; round < Gap / 2; ++round) {
        // Gathered first and set after the whole atlas was looked at. Written at once, a new pixel
        // would count as a neighbour of the next one, and a colour would run along the row in a
        // single round.
        std::vector<std::pair<Vec2, Pixel>> spread;
        for (int y = 0; y < atlas.Height(); ++y)
            for (int x = 0; x < atlas.Width(); ++x) {
                // Compares the colour as well as the alpha: pixels filled in the round before have
                // alpha 0 too, but must keep their colour and pass it on.
                if (atlas.At(x, y) != Pixel{0, 0, 0, 0})
                    continue;
                for (const auto& [dx, dy] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}})
                    if (const Pixel beside = atlas.At(x + dx, y + dy); beside != Pixel{0, 0, 0, 0}) {
                        // Alpha stays 0, so the sprite does not grow. The first coloured neighbour
                        // wins, in the order of the list above.
                        spread.push_back({Vec2(x, y), {beside.R, beside.G, beside.B, 0}});
                        break;
                    }
            }
        for (const auto& [place, pixel] : spread)
            atlas.Set(static_cast<int>(place.x), static_cast<int>(place.y), pixel);
    }
}

// In rows, the highest first. Gives the height of the atlas.
int Arrange(std::vector<std::unique_ptr<Picture>>& pictures) {
    // Like heights next to each other waste little of a row. A stable sort leaves pictures of the
    // same height in the order of Kinds, so the same pictures give the same atlas. Only the
    // pointers move, not the pixels.
    std::stable_sort(pictures.begin(), pictures.end(),
                     [](const auto& a, const auto& b) { return a->Height() > b->Height(); });
    int x = Gap, y = Gap, rowHeight = 0;
    for (const auto& picture : pictures) {
        // The gap on the right has to fit as well: at x = 900 a width of 120 ends at 1024 and
        // stays, while 121 starts a new row.
        if (x + picture->Width() + Gap > AtlasWidth) {
            x = Gap;
            y += rowHeight + Gap;
            rowHeight = 0;
        }
        picture->X = x;
        picture->Y = y;
        x += picture->Width() + Gap;
        rowHeight = std::max(rowHeight, picture->Height());
    }
    // Rounded up to a multiple of 4: 301 becomes 304, and 300 stays.
    return (y + rowHeight + Gap + 3) / 4 * 4;
}
}

// Draws each model alone on the same canvas, reads it back and trims it. Only when all sizes are
// known can the atlas be arranged, and only then do the pictures have the places that the copying
// and the lists need.
int main() {
    // Has to come before the window is made. The 0 leaves a value that is already set in the
    // environment alone.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window({.Width = 64, .Height = 64});
    App app;
    SceneObject& eye = app.Objects().Create("Camera");
    eye.Place().SetEulerAngles({35, 45, 0});
    // How far the camera is moved up so that the origin, where the models stand, lands on
    // FootHeight: (512 - 204) / 1.5, about 205 units, puts it 308 pixels below the middle, on row
    // 204.
    const float abovePlace = (CanvasSize / 2 - FootHeight) / PixelsPerUnit;
    eye.Place().SetPosition(eye.Place().Forward() * -2000.0f + eye.Place().Up() * abovePlace);
    auto& camera = eye.AddComponent<Camera>();
    camera.IsOrthographic = true;
    // Half the height of the view, in units: 1024 / 1.5 / 2, about 341, which makes one unit 1.5
    // pixels.
    camera.OrthographicSize = CanvasSize / PixelsPerUnit / 2;
    // The camera stands 2000 units back, so this reaches as far behind the models as it stands
    // before them.
    camera.FarPlane = 4000;
    // Clear, not just black: Trim takes each pixel with an alpha for a part of the sprite.
    camera.Background = {0, 0, 0, 0};
    camera.Target = std::make_shared<RenderTexture>(CanvasSize, CanvasSize, true, 4);

    std::vector<std::unique_ptr<Picture>> pictures;
    for (const Kind& kind : Kinds) {
        // Kinds that borrow a picture have no model to draw; they are listed after the atlas is
        // filled.
        if (!kind.LooksLike.empty())
            continue;
        SceneObject& object = app.Objects().Create(kind.Name);
        Model::Find("models/" + kind.Name)->AddTo(object);
        for (Renderer* renderer : object.GetAllInChildren<Renderer>())
            renderer->Shadows = ShadowCasting::Off;
        camera.Draw();
        auto& picture = *pictures.emplace_back(std::make_unique<Picture>(kind));
        Device::Current().Read(camera.Target.get(), picture.Pixels);
        Trim(picture);
        // The next model stands on the same spot, so this one must be gone before the next Draw.
        // The frame, in which no time passes, runs in between.
        Destroy(object);
        app.RunFrame(0);
    }

    Texture atlas(AtlasWidth, Arrange(pictures));
    std::map<std::string, std::string> collections;
    const auto list = [&collections](const Kind& kind, const Picture& picture) {
        std::string& sprites = collections[kind.Collection];
        // The anchor is the foot of the object, counted from the lower left corner of the trimmed
        // picture: with Left 400 and Bottom 190 it is 512 - 400 = 112 and 204 - 190 = 14. Parts
        // nearer to the camera may reach below the foot. The comma goes before each entry but the
        // first, as JSON allows none after the last.
        sprites += Concat(sprites.empty() ? "" : ",\n", R"(    { "name": ")", kind.Name, R"(", "pixels": [)", picture.X,
                          ", ", picture.Y, ", ", picture.Width(), ", ", picture.Height(), R"(], "anchor": [)",
                          CanvasSize / 2 - picture.Left, ", ", FootHeight - picture.Bottom,
                          "],\n      \"attributes\": { ", kind.Attributes, " } }");
    };
    for (const auto& picture : pictures) {
        for (int y = 0; y < picture->Height(); ++y)
            for (int x = 0; x < picture->Width(); ++x)
                atlas.Set(picture->X + x, picture->Y + y, picture->Pixels.At(picture->Left + x, picture->Bottom + y));
        list(*picture->Of, *picture);
    }
    // A borrowed picture gets a second entry with the same pixels but its own name, collection and
    // attributes. Kinds with an empty LooksLike match no picture here, as each picture's kind has
    // a name, so nothing is listed twice.
    for (const Kind& kind : Kinds)
        for (const auto& picture : pictures)
            if (picture->Of->Name == kind.LooksLike)
                list(kind, *picture);
    // Only now, with all pictures in place, is it known which pixels of the atlas stay empty.
    SpreadColors(atlas);
    // The path is relative, so the tool has to be started in the folder that holds assets.
    ReplaceFile("assets/sprites/nature.png", WritePng(atlas));
    // The game shows its sprites at half their size, so a pixel counts double.
    for (const auto& [name, sprites] : collections)
        ReplaceFile(Concat("assets/sprites/", name, ".asset"),
                    Concat("{\n  \"type\": \"SpriteCollection\",\n  \"name\": \"", name,
                           "\",\n  \"units_per_pixel\": ", 2 / PixelsPerUnit,
                           ",\n  \"materials\": [\"material:sprites/nature_material\"],\n  \"sprites\": [\n", sprites,
                           "\n  ]\n}\n"));
}
