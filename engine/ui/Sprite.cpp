/*
 * Turns one named entry of an atlas into the quads of a widget. The setters store a value and call
 * MarkChanged; OnFill looks the entry up by name, writes corners, texture coordinates and colours
 * in step, in the shape that the type asks for, and mirrors the corners last. A name that the
 * atlas does not know is logged once and drawn as a full quad with the material of the missing
 * texture, so Material and OnFill both go by IsMissing and have to agree.
 */
#include "engine/ui/Sprite.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "engine/log/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_ENUM(SpriteType, Simple, Sliced, Tiled, Filled)
REFLECT_ENUM(FillDirection, Horizontal, Vertical, Radial)
REFLECT_ENUM(Flip, None, Horizontally, Vertically, Both)
REFLECT_COMPONENT(Sprite, Widget,
                  FIELDS((_atlas, "Atlas"), (_spriteName, "SpriteName"), (_type, "Type"), (_flip, "Flip"),
                         (_fillAmount, "FillAmount"), (_fillDirection, "FillDirection"), (_invert, "Invert")),
                  CALLS(MakePixelPerfect))

void Sprite::SetAtlas(std::shared_ptr<engine::ui::Atlas> atlas) {
    _atlas = std::move(atlas);
    MarkChanged();
}
void Sprite::SetSpriteName(std::string_view name) {
    if (name == _spriteName)
        return;
    _spriteName = name;
    MarkChanged();
}
void Sprite::SetType(SpriteType type) {
    _type = type;
    MarkChanged();
}
void Sprite::SetFlip(engine::ui::Flip flip) {
    _flip = flip;
    MarkChanged();
}
void Sprite::SetFillAmount(float amount) {
    // Clamped before the comparison: on a full sprite an amount of 1.2 becomes 1 and marks nothing
    // as changed.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (amount == _fillAmount)
        return;
    _fillAmount = amount;
    MarkChanged();
}
void Sprite::SetFillDirection(engine::ui::FillDirection direction) {
    _fillDirection = direction;
    MarkChanged();
}

// Asks the atlas anew at each call, so a new atlas or name counts at once. Null also stands for a
// sprite without an atlas.
const AtlasSprite* Sprite::SpriteData() const {
    return _atlas ? _atlas->Sprite(_spriteName) : nullptr;
}

void Sprite::MakePixelPerfect() {
    // The full size includes the margins, because OnFill lays the whole rect over that size.
    // Without an entry the dimensions stay as they are.
    if (const AtlasSprite* data = SpriteData())
        SetDimensions(static_cast<int>(data->FullSize().x), static_cast<int>(data->FullSize().y));
}

namespace {
// Such as "MailGroup/Panel/Close".
std::string PathOf(const SceneObject& object) {
    // Climbs until there is no grandparent, which leaves out the topmost object: Close in Panel in
    // MailGroup in Root gives the path above. An object without a parent gives its own name.
    const SceneObject* parent = object.Parent();
    return parent && parent->Parent() ? Concat(PathOf(*parent), '/', object.Name) : object.Name;
}
}

bool Sprite::IsMissing() const {
    // An empty name or no atlas means that there is nothing to show, which is no error.
    if (_spriteName.empty() || !_atlas || SpriteData())
        return false;
    // Shared by all sprites for the whole run. Material and OnFill both come through here, so
    // without it one missing picture would be logged again and again; the path is that of the
    // sprite that met it first.
    static std::set<std::string> told;
    if (told.insert(Concat(_atlas->Name, ':', _spriteName)).second)
        Log::Error(Concat("The atlas ", _atlas->Name, " has no sprite \"", _spriteName, "\" (", PathOf(Object()), ')'));
    return true;
}

std::shared_ptr<engine::Material> Sprite::Material() const {
    if (IsMissing())
        return MaterialFor(Texture::Missing());
    return _atlas ? _atlas->SpriteMaterial : nullptr;
}

namespace {

// A stretch of one axis: where it lies, and what it shows.
struct Span {
    float From, To;
    float PictureFrom, PictureTo;
};

// Borders keep their size, what lies between them is stretched. Where there is no room they share it.
std::array<Span, 3> Slice(float from, float to, float pictureFrom, float pictureTo, int pixels, int lowBorder,
                          int highBorder) {
    // Fractions of the texture per pixel of the picture: 0.25 to 0.75 over 100 pixels gives 0.005,
    // so a border of 20 ends at 0.35. The lower limit of 1 keeps a picture without pixels from
    // dividing by zero.
    const float perPixel = (pictureTo - pictureFrom) / static_cast<float>(std::max(pixels, 1));
    const auto low = static_cast<float>(lowBorder);
    const auto high = static_cast<float>(highBorder);
    // In a width of 30, borders of 20 and 40 get a share of 0.5 and become 10 and 20; the middle
    // is then empty. Without borders the share is 1, which avoids a division by zero.
    const float share = low + high > 0 ? std::min(1.0f, (to - from) / (low + high)) : 1;
    const float a = from + low * share, b = to - high * share;
    // The picture is cut at the full borders whatever the share, so borders short of room are
    // squeezed, not cropped.
    const float pictureA = pictureFrom + low * perPixel, pictureB = pictureTo - high * perPixel;
    return {Span{from, a, pictureFrom, pictureA}, Span{a, b, pictureA, pictureB}, Span{b, to, pictureB, pictureTo}};
}

// Copies of the picture side by side; the last one is cut off.
std::vector<Span> Tile(float from, float to, float pictureFrom, float pictureTo, float length) {
    std::vector<Span> spans;
    // From 0 to 250 with a length of 100 gives two whole copies and one from 200 to 250 that shows
    // half the picture. A length below 1 gives none; with 0 the loop would not end.
    for (float at = from; at < to && length >= 1; at += length) {
        const float share = std::min(1.0f, (to - at) / length);
        spans.push_back({at, at + length * share, pictureFrom, pictureFrom + (pictureTo - pictureFrom) * share});
    }
    return spans;
}

// Crosses the spans of both axes, so three by three from Slice make up to nine quads. Spans
// without extent are skipped, which drops absent borders and a middle that has been squeezed away.
template <class Columns, class Rows>
void AddGrid(Verts& verts, Uvs& uvs, Colors& colors, const Columns& columns, const Rows& rows, const Color& color) {
    for (const Span& row : rows)
        for (const Span& column : columns)
            if (column.To > column.From && row.To > row.From)
                AddQuad(verts, uvs, colors, Rect::Between({column.From, row.From}, {column.To, row.To}),
                        Rect::Between({column.PictureFrom, row.PictureFrom}, {column.PictureTo, row.PictureTo}), color);
}

// A wedge around the middle, which begins at the top. Each quad is a fan of two triangles.
void AddWedge(Verts& verts, Uvs& uvs, Colors& colors, const Rect& place, const Rect& picture, float amount,
              bool isCounterClockwise, const Color& color) {
    constexpr float Turns[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1};  // the top, the corners, the top again
    std::vector<Vec2> edge;
    const auto add = [&](float turn) {
        const float angle = turn * 6.2831853f;
        // Sine for x and cosine for y let turn 0 point up and grow clockwise. Dividing by the
        // larger part moves the point from the circle onto the edge of the square: turn 0.125
        // becomes (1, 1), the upper right corner.
        Vec2 direction{std::sin(angle), std::cos(angle)};
        direction /= std::max(std::abs(direction.x), std::abs(direction.y));
        edge.push_back({0.5f + (isCounterClockwise ? -direction.x : direction.x) / 2, 0.5f + direction.y / 2});
    };
    // Strictly less, since the end itself is added afterwards: an amount of 0.25 gives the turns
    // 0, 0.125 and 0.25.
    for (const float turn : Turns)
        if (turn < amount)
            add(turn);
    add(amount);
    // Each quad takes three points of the edge and shares one with the next, so their number must
    // be odd. Doubling the last only adds a triangle without area: a full turn has 6 points, then
    // 7, which make 3 quads.
    if (edge.size() % 2 == 0)
        edge.push_back(edge.back());
    for (std::size_t i = 0; i + 2 < edge.size(); i += 2)
        for (const Vec2 corner : {Vec2(0.5f), edge[i], edge[i + 1], edge[i + 2]}) {
            verts.emplace_back(place.At(corner), 0);
            uvs.push_back(picture.At(corner));
            colors.push_back(color);
        }
}
}

void Sprite::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    const engine::Color color = DrawnColor();
    const Rect whole = LocalRect();
    const AtlasSprite* data = SpriteData();
    if (!data) {
        if (IsMissing())
            AddQuad(verts, uvs, colors, whole, {0, 0, 1, 1}, color);
        return;
    }
    const Rect picture = _atlas->PictureArea(*data);
    // At least 1 each way, because the margins are divided by it.
    const Vec2 fullSize = glm::max(data->FullSize(), Vec2(1));
    // The margins as fractions of the full size: 10 pixels on the left of 100 and a width of 80
    // place the picture from 0.1 to 0.9 of the rect.
    const Vec2 low = Vec2(data->PaddingLeft, data->PaddingBottom) / fullSize;
    const Vec2 high = low + Vec2(data->Width, data->Height) / fullSize;
    Rect place = Rect::Between(whole.At(low), whole.At(high));  // the margins stay empty
    Rect shown = picture;

    switch (_type) {
        case SpriteType::Simple:
            AddQuad(verts, uvs, colors, place, shown, color);
            break;
        case SpriteType::Sliced:
            // Sliced and tiled sprites fill the whole rect; the margins count only for the other
            // types.
            AddGrid(verts, uvs, colors,
                    Slice(whole.X, whole.Right(), picture.X, picture.Right(), data->Width, data->BorderLeft,
                          data->BorderRight),
                    Slice(whole.Y, whole.Top(), picture.Y, picture.Top(), data->Height, data->BorderBottom,
                          data->BorderTop),
                    color);
            break;
        case SpriteType::Tiled:
            AddGrid(verts, uvs, colors,
                    Tile(whole.X, whole.Right(), picture.X, picture.Right(), static_cast<float>(data->Width)),
                    Tile(whole.Y, whole.Top(), picture.Y, picture.Top(), static_cast<float>(data->Height)), color);
            break;
        case SpriteType::Filled: {
            if (_fillAmount <= 0)
                break;
            if (_fillDirection == FillDirection::Radial) {
                AddWedge(verts, uvs, colors, place, shown, _fillAmount, _invert, color);
                break;
            }
            const bool isAcross = _fillDirection == FillDirection::Horizontal;
            // Place and picture are cut by the same fractions, so the picture is cropped, not
            // squeezed. An amount of 0.3 across shows x from 0 to 0.3, or from 0.7 to 1 when
            // inverted.
            const Vec2 from = _invert ? Vec2(isAcross ? 1 - _fillAmount : 0, isAcross ? 0 : 1 - _fillAmount) : Vec2(0);
            const Vec2 to = _invert ? Vec2(1) : Vec2(isAcross ? _fillAmount : 1, isAcross ? 1 : _fillAmount);
            AddQuad(verts, uvs, colors, Rect::Between(place.At(from), place.At(to)),
                    Rect::Between(shown.At(from), shown.At(to)), color);
            break;
        }
    }
    if (_flip == engine::ui::Flip::None)
        return;
    // Goes over the whole list, so it must hold only this sprite's corners. The middle is that of
    // the whole rect, so uneven margins change sides too: between -50 and 50, a corner at -40 goes
    // to 40.
    for (Vec3& vert : verts) {  // mirrored about the middle; corners keep their pictures
        if (_flip != engine::ui::Flip::Vertically)
            vert.x = whole.X + whole.Right() - vert.x;
        if (_flip != engine::ui::Flip::Horizontally)
            vert.y = whole.Y + whole.Top() - vert.y;
    }
}
}
