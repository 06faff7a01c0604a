/*
 * Draws icons of items, dyed by three channel colours, with a shadow and at times a glitch. The
 * SetIcon overloads find colours from prototypes, rewards or text keys and lead to Show, which
 * picks atlas, material and channels. OnFill makes the quads and sees to it that the panel has an
 * ItemIconPanel. That component writes the channel colours into the meshes after the panel has
 * updated them, because the quads themselves carry just one colour per vertex. OnFrame switches
 * the glitch on and off by a timer.
 */
#include "uikit/ItemIconTex.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "core/ColorExtensions.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/text/Concat.h"
#include "engine/ui/Panel.h"
#include "gamedata/Prototypes.h"
#include "messages/progression/RewardInfo.h"
#include "render/materials/ColorTable.h"

REFLECT_COMPONENT(ItemIconTex, engine::ui::TextureWidget, FIELDS(), CALLS())
REFLECT_COMPONENT(ItemIconPanel, engine::Component, FIELDS(), CALLS())

using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::Vec4;
using engine::ui::Atlas;
using engine::ui::AtlasSprite;

namespace {

constexpr Vec2 ShadowOffset{2, -2};
constexpr float ShadowAlpha = 0.6f;
constexpr float WholeOutlineLength = 74;  // a picture of this size shows its whole outline; larger ones keep its width
constexpr std::string_view MaskShader = "UI/ColorMask";

struct AtlasStruct {
    std::shared_ptr<engine::ui::Atlas> Atlas;
    std::shared_ptr<engine::Material> Material;
    bool IsRGBMask = false;
};

// Where the pictures of things are: those that can be dyed, those in colours of their own, and signs.
const std::array<AtlasStruct, 3>& Atlases() {
    static std::array<AtlasStruct, 3> atlases;
    const auto dyed = Atlas::Find("rgb");
    // The table is built anew when the "rgb" atlas has been replaced; a change of the other two
    // alone is not noticed. Its order is also the order of search in Show, so a name found in
    // several atlases is taken from the earliest.
    if (atlases[0].Atlas != dyed) {
        const auto material = std::make_shared<engine::Material>(MaskShader);
        material->Set("_MainTex", dyed->Picture);
        const auto icons = Atlas::Find("icons"), signs = Atlas::Find("ui");
        atlases = {{{dyed, material, true}, {icons, icons->SpriteMaterial}, {signs, signs->SpriteMaterial}}};
    }
    return atlases;
}

// The alpha of the colour is dropped. OnFill later puts the share of the outline into w of the
// first channel.
Vec4 ToVector(const Color& color) {
    return {color.R, color.G, color.B, 1};
}

Rect Moved(Rect rect, Vec2 by) {
    rect.X += by.x;
    rect.Y += by.y;
    return rect;
}

// From and to are fractions of the height, counted from rect.Y.
Rect RowsOf(const Rect& rect, float from, float to) {
    return {rect.X, rect.Y + rect.Height * from, rect.Width, rect.Height * (to - from)};
}
}

void ItemIconTex::SetIcon(std::string_view icon) {
    SetIcon(icon, ItemColor());
}

void ItemIconTex::SetIcon(std::string_view icon, const ItemColor& colors) {
    Show(icon, colors, false);
}

void ItemIconTex::SetIcon(std::string_view prototypeId, int level) {
    if (const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(prototypeId, level))
        SetIcon(prototype->Icon, prototype->ColorR, prototype->ColorG, prototype->ColorB);
    else
        SetIcon("");
}

void ItemIconTex::SetIcon(const Messages::RewardItem& rewardItem) {
    const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(rewardItem.PrototypeId, rewardItem.Level);
    const ItemColor own = ItemColor::Of(rewardItem);
    // Colours of the reward itself go before those of its prototype. Without them, or without a
    // prototype, the overload for id and level decides.
    if (prototype && own.HasValue())
        SetIcon(prototype->Icon, own);
    else
        SetIcon(rewardItem.PrototypeId, rewardItem.Level);
}

namespace {
// A key is a colour in hex digits, or the name of a table whose first colour counts.
std::optional<engine::Color> ColorOfKey(std::string_view key) {
    constexpr std::size_t Digits = 6;
    const bool isMarked = key.starts_with('#');
    if (isMarked)
        key.remove_prefix(1);
    // A marked key must have six digits: "#ff" gives no colour.
    if (key.empty() || (isMarked && key.size() < Digits))
        return std::nullopt;
    const bool isHex = key.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
    // Six hex digits count as a colour even without the mark, and further digits are cut off.
    // "dead" is hex but too short, so it names the table "dead.raw".
    if (isMarked || (isHex && key.size() >= Digits))
        return Utils::Extensions::ToColor(key.substr(0, Digits));
    return ColorTableLoader::GetAll(engine::Concat(key, ".raw")).front();
}
}

// Channels without a colour take the mean of the others.
void ItemIconTex::SetIcon(std::string_view icon, std::string_view r, std::string_view g, std::string_view b) {
    const std::array colors{ColorOfKey(r), ColorOfKey(g), ColorOfKey(b)};
    engine::Color sum{0, 0, 0, 0};
    float count = 0;
    for (const auto& color : colors)
        if (color) {
            sum = {sum.R + color->R, sum.G + color->G, sum.B + color->B, 1};
            ++count;
        }
    // With no colour at all there is no mean to take; the icon goes on without colours, and Show
    // can use its plain ones.
    if (count == 0)
        return SetIcon(icon);
    // With red for r, blue for g and nothing for b, the third channel gets (0.5, 0, 0.5).
    const engine::Color mean{sum.R / count, sum.G / count, sum.B / count, 1};
    SetIcon(icon, ItemColor(colors[0].value_or(mean), colors[1].value_or(mean), colors[2].value_or(mean)));
}

void ItemIconTex::Show(std::string_view icon, const ItemColor& given, bool isUnstable) {
    // A change of mode starts from the still picture. Otherwise an icon whose glitch is disabled
    // in the middle of a burst would stay distorted, as OnFrame no longer ends it.
    if (std::exchange(_glitchEnable, isUnstable) != isUnstable)
        BeStable();
    _icon = icon;
    const auto& atlases = Atlases();
    const auto found =
        std::ranges::find_if(atlases, [&](const AtlasStruct& entry) { return entry.Atlas->Sprite(icon) != nullptr; });
    // An icon that no atlas knows hides the whole object; material and texture area stay those of
    // the icon before.
    Object().SetActive(found != atlases.end());
    if (found == atlases.end())
        return;

    // Things that nobody has given colours are of wood and leather.
    static const ItemColor plain("C08A55", "8C6239", "D9C39A");
    // The plain colours are for pictures with a mask; the other atlases keep what was given.
    const ItemColor& colors = found->IsRGBMask && !given.HasValue() ? plain : given;
    const bool isRaw = icon.starts_with('_');  // it shows the colours of the picture
    engine::Color mean{0, 0, 0, 1};
    for (int channel = 0; channel < 3; ++channel) {
        const engine::Color shown = colors[channel];
        mean = {mean.R + shown.R / 3, mean.G + shown.G / 3, mean.B + shown.B / 3, 1};
        _channels[channel] = isRaw ? Vec4(channel == 0, channel == 1, channel == 2, 1) : ToVector(shown);
    }
    // Masked pictures get their dye through the channels, so their tint is white. The others can
    // take just one colour, the mean of the three.
    _tint = found->IsRGBMask ? engine::Color{1, 1, 1, 1} : mean;

    const AtlasSprite& sprite = *found->Atlas->Sprite(icon);
    const Vec2 full = sprite.FullSize();
    // The place of the content within the full picture, as fractions. With a full width of 100, a
    // left margin of 10 and a content width of 80, it starts at 0.1 and is 0.8 wide.
    _drawRect = {static_cast<float>(sprite.PaddingLeft) / full.x, static_cast<float>(sprite.PaddingBottom) / full.y,
                 static_cast<float>(sprite.Width) / full.x, static_cast<float>(sprite.Height) / full.y};
    SetTextureRect(found->Atlas->PictureArea(sprite));
    SetMaterial(found->Material);
    MarkChanged();
}

void ItemIconTex::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    if (_icon.empty() || !Material())
        return;
    // Icons on the same panel share one such component. Without it nothing here would hand the
    // channel colours to the mesh.
    if (CurrentPanel())
        CurrentPanel()->Object().GetOrAdd<ItemIconPanel>();
    const Rect whole = LocalRect();
    // A width of 148 gives 74 / 148 = 0.5, and widths up to 74 give 1. The inner maximum keeps a
    // width of 0 from being a divisor.
    _channels[0].w = std::min(WholeOutlineLength / std::max(whole.Width, 1.0f), 1.0f);
    const Vec2 corner = whole.At(_drawRect.Min());
    const Rect place{corner.x, corner.y, whole.Width * _drawRect.Width, whole.Height * _drawRect.Height};
    // The opacity is squared, so the icon fades faster than its widget: 0.5 becomes 0.25, and the
    // shadow then has 0.6 * 0.25 = 0.15.
    const float alpha = DrawnAlpha() * DrawnAlpha();
    // The shadow is added first so that the icon lies over it.
    engine::ui::AddQuad(verts, uvs, colors, Moved(place, ShadowOffset), TextureRect(), {0, 0, 0, ShadowAlpha * alpha});
    const engine::Color own = Color();
    const engine::Color tint{own.R * _tint.R, own.G * _tint.G, own.B * _tint.B, alpha};
    if (_glitchEffectOn)
        FillGlitch(verts, uvs, colors, place, tint);
    else
        engine::ui::AddQuad(verts, uvs, colors, place, TextureRect(), tint);
}

// Five bands, each shifted sideways, over three ghosts of theirs in red, green and blue.
void ItemIconTex::FillGlitch(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors,
                             const Rect& place, const engine::Color& tint) const {
    constexpr float PositionGlitchPower = 0.1f, ColorGlitchPower = 0.15f;
    constexpr std::size_t DivideCount = 5;
    namespace Random = engine::Random;

    // Four random cuts between the fixed ends. Sorted, neighbouring edges bound five bands without
    // gaps, though some may be very thin.
    std::array<float, DivideCount + 1> edges{0, Random::Value(), Random::Value(), Random::Value(), Random::Value(), 1};
    std::ranges::sort(edges);
    std::array<Rect, DivideCount> places, pictures;
    for (std::size_t i = 0; i < DivideCount; ++i) {
        Rect &band = places[i], &picture = pictures[i];
        band = RowsOf(place, edges[i], edges[i + 1]);
        picture = RowsOf(TextureRect(), edges[i], edges[i + 1]);
        const float shift = Random::Range(-PositionGlitchPower, PositionGlitchPower);
        // A shift is cut off at the border of the icon. With 0.1 the band starts a tenth further
        // right, is 0.9 wide and shows the left nine tenths of its picture; with -0.1 it keeps its
        // left edge and the picture loses its first tenth.
        const float left = std::max(shift, 0.0f), right = std::max(-shift, 0.0f);
        band = {band.X + left * band.Width, band.Y, band.Width * (1 - left - right), band.Height};
        picture = {picture.X + right * picture.Width, picture.Y, picture.Width * (1 - left - right), picture.Height};
    }
    // One offset per colour, shared by the five bands, up to 15 percent of the icon's size each
    // way. Unlike the bands, the ghosts may reach beyond the icon's place.
    std::array<Vec2, 3> ghosts;
    for (Vec2& ghost : ghosts)
        ghost = {Random::Range(-ColorGlitchPower, ColorGlitchPower) * place.Width,
                 Random::Range(-ColorGlitchPower, ColorGlitchPower) * place.Height};
    // All fifteen ghosts are added before the first band; in a single loop the ghosts of later
    // bands could cover earlier bands.
    for (std::size_t i = 0; i < DivideCount; ++i)
        for (std::size_t channel = 0; channel < 3; ++channel)
            engine::ui::AddQuad(
                verts, uvs, colors, Moved(places[i], ghosts[channel]), pictures[i],
                {channel == 0 ? 1.0f : 0.0f, channel == 1 ? 1.0f : 0.0f, channel == 2 ? 1.0f : 0.0f, 1.0f / 3});
    for (std::size_t i = 0; i < DivideCount; ++i)
        engine::ui::AddQuad(verts, uvs, colors, places[i], pictures[i], tint);
}

void ItemIconTex::BeStable() {
    _glitchEffectOn = false;
    // The picture stays still for 0.3 to 1 s, while a burst set off in OnFrame lasts 0.05 to 0.1
    // s.
    _timer = engine::Random::Range(0.3f, 1.0f);
    MarkChanged();
}

void ItemIconTex::OnFrame() {
    // The timer runs down only while the glitch is enabled, because the first condition ends the
    // test.
    if (!_glitchEnable || (_timer -= engine::Time::Delta) > 0)
        return;
    if (_glitchEffectOn)
        return BeStable();
    _glitchEffectOn = true;
    _timer = engine::Random::Range(0.05f, 0.1f);
    MarkChanged();
}

void ItemIconPanel::OnCreate() {
    if (auto* panel = Object().Get<engine::ui::Panel>()) {
        // Both events lead to the same writing, as the colours have to match the meshes after
        // either kind of update.
        panel->GeometryUpdated.Add(*this, &ItemIconPanel::WriteColors);
        panel->DrawCallListUpdated.Add(*this, &ItemIconPanel::WriteColors);
    }
}

void ItemIconPanel::WriteColors(engine::ui::Panel* panel) {
    for (engine::ui::DrawCall* call : panel->DrawCalls()) {
        // Meshes with other shaders keep their additional coordinates untouched.
        if (call->Material->Shader().Name != MaskShader)
            continue;
        engine::Mesh& mesh = *call->Mesh;
        const std::array<std::vector<Vec4>*, 3> channels{&mesh.Uvs1, &mesh.Uvs2, &mesh.Uvs3};
        for (int i = 0; i < 3; ++i) {
            // Entry n of each channel belongs to vertex n of the mesh, so the widgets must come in
            // the order of their vertices. An icon repeats its colour DrawnVertices times, a
            // number that grows during a glitch, from 2 quads to 21.
            std::vector<Vec4>& channel = *channels[static_cast<std::size_t>(i)];
            channel.clear();
            for (engine::ui::Widget* widget : call->Widgets)
                if (const auto* icon = dynamic_cast<const ItemIconTex*>(widget))
                    channel.insert(channel.end(), icon->DrawnVertices(), icon->ChannelColor(i));
            // Brings the channel to exactly one entry per vertex, whatever the widgets
            // contributed.
            channel.resize(mesh.Positions.size());
        }
        mesh.Changed();
    }
}
