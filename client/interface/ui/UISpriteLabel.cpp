/*
 * Turns bracket tags in a label's text into empty spaces and lays pictures, templates or
 * registered widgets over them. OnPreProcessText finds the tags with Tag::Find, asks Make for the
 * widget behind each and writes a space marker in the tag's place. Once the toolkit has laid the
 * text out, OnProcessedText walks its quads and moves the widgets onto the spaces. Both steps
 * share _icons, whose order must match the text, since the n-th entry goes to the n-th space.
 */
#include "ui/UISpriteLabel.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "engine/documents/Document.h"
#include "engine/log/Missing.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/text/Markup.h"
#include "ui/UILabelStyleTable.h"
#include "ui/UIUtility.h"

using engine::ui::Atlas;
using engine::ui::AtlasSprite;
using engine::ui::Sprite;
using engine::ui::Widget;

REFLECT(SpriteLabelMeta, Atlases, Presets, Colored)
REFLECT_COMPONENT(UISpriteLabel, engine::ui::Label,
                  FIELDS(IsWrittenByPlayer, _spriteDepthOffset, _maxIconScale, _spriteBBCodeDisable,
                         _defaultSpriteColor),
                  CALLS())

namespace {
// OnPreProcessText finds leftovers in a copied label by this name, so MakeSprite and BuildPreset
// both have to set it.
constexpr std::string_view NameOfMade = "InText";  // of the objects that a text has brought

// The first atlas that has a sprite of the name.
std::shared_ptr<Atlas> FindAtlas(std::string_view sprite) {
    // The order in SpriteLabelMeta decides when two atlases have a sprite of the same name.
    for (const auto& atlas : UISpriteLabel::Atlases())
        if (atlas->Sprite(sprite))
            return atlas;
    return nullptr;
}

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
}

// "[icon=name:scale?value]"
struct UISpriteLabel::Tag {
    std::size_t Begin = 0, End = 0;  // with the brackets
    // Empty for brackets without a known prefix, which may name a picture or be markup of the
    // toolkit.
    std::optional<IconType> Kind;
    // Views into the text given to Find, which must outlive the tag.
    std::string_view Name, Scale, Value;

    // The next pair of brackets; false when there is none.
    static bool Find(std::string_view text, std::size_t from, Tag& tag) {
        // Callers reuse one tag in a loop; a Kind or Scale left from the last one would be taken
        // for this one's.
        tag = {};
        tag.Begin = text.find('[', from);
        if (tag.Begin == std::string_view::npos)
            return false;
        // Brackets may nest, so the tag ends where the depth is back at 0. If the first bracket is
        // never closed, the search ends there.
        int depth = 0;
        std::size_t end = tag.Begin;
        for (; end < text.size(); ++end) {
            depth += text[end] == '[' ? 1 : text[end] == ']' ? -1 : 0;
            if (depth == 0)
                break;
        }
        if (end == text.size())
            return false;
        tag.End = end + 1;
        std::string_view inner = text.substr(tag.Begin + 1, end - tag.Begin - 1);
        // Short pairs such as "[b]" keep an empty Name, but End is set, so callers can step over
        // them.
        if (inner.size() < 4)
            return true;
        // The sizes are those of the prefixes: at least one character must follow, else Kind stays
        // empty.
        if (inner.size() > 5 && inner.starts_with("icon="))
            tag.Kind = IconType::Sprite;
        else if (inner.size() > 5 && inner.starts_with("link="))
            tag.Kind = IconType::Custom;
        else if (inner.size() > 7 && inner.starts_with("preset="))
            tag.Kind = IconType::Preset;
        if (tag.Kind)
            inner.remove_prefix(inner.find('=') + 1);

        // The value begins at the first "?"; a scale follows a ":" with a digit behind it.
        const auto takeScale = [&](std::string_view& part) {
            // A colon without a digit behind it stays part of the name or value.
            for (std::size_t i = 0; i + 1 < part.size(); ++i)
                if (part[i] == ':' && IsDigit(part[i + 1])) {
                    // Must come before the part is cut, as the scale is read from its tail.
                    tag.Scale = part.substr(i + 1);
                    part = part.substr(0, i);
                    return;
                }
        };
        // "round_box:1.5?3 days" gives the value "3 days" here, and takeScale then splits the rest
        // into the name "round_box" and the scale "1.5".
        tag.Name = inner.substr(0, inner.find('?'));
        if (tag.Name.size() < inner.size())
            tag.Value = inner.substr(tag.Name.size() + 1);
        takeScale(tag.Name);
        // The scale may also stand at the end, as in "round_box?3 days:1.5". With a scale behind
        // the name, the value stays whole, colons included.
        if (tag.Scale.empty())
            takeScale(tag.Value);
        return true;
    }

    float ScaleOr1(float most) const {
        float scale = 1;
        // Leaves the 1 in place when there is no scale to read. With a `most` of 2, "1.2" gives
        // 1.2 and "3" gives 2.
        std::from_chars(Scale.data(), Scale.data() + Scale.size(), scale);
        return std::min(scale > 0 ? scale : 1, most);
    }
};

const std::vector<std::shared_ptr<Atlas>>& UISpriteLabel::Atlases() {
    // Built on the first call and kept from then on. Names without an atlas are left out, so the
    // list holds no null.
    static const auto atlases = [] {
        std::vector<std::shared_ptr<Atlas>> found;
        for (const std::string& name : SpriteLabelMeta::Instance().Atlases)
            if (auto atlas = Atlas::Find(name))
                found.push_back(std::move(atlas));
        return found;
    }();
    return atlases;
}

void UISpriteLabel::AddLinkWidgets(std::string key, Widget& widget) {
    // Keys may repeat: TakeCustom uses the first entry that still has a widget. It looks when the
    // text is processed, so register before that.
    _customWidgets.push_back({std::move(key), &widget});
}

void UISpriteLabel::SetDepth(int depth) {
    Label::SetDepth(depth);
    // With the default offset of -1, a label at depth 10 has its icons at 9.
    for (const IconStruct& icon : _icons)
        if (icon.Widget)
            icon.Widget->SetDepth(depth + _spriteDepthOffset);
}

// The entry for the next thing in the text: the one at its place if it is of the same kind, else a new one there.
UISpriteLabel::IconStruct& UISpriteLabel::Take(IconType type, const std::string& key, std::size_t index) {
    // A picture or link entry can be given another name, but a template is built from its layout,
    // so its key must match as well.
    const bool fits = index < _icons.size() && _icons[index].Widget && _icons[index].Type == type &&
                      (type != IconType::Preset || _icons[index].Key == key);
    // Inserting moves the older entries back, where they can still fit later tags: if a template
    // is put before two pictures, both pictures are found again at 1 and 2. What is left over goes
    // in ClearUnusedIconObjects. The returned reference holds only until the next insertion.
    if (!fits)
        _icons.insert(_icons.begin() + static_cast<std::ptrdiff_t>(std::min(index, _icons.size())),
                      {type, key, {}, false});
    _icons[index].Key = key;
    return _icons[index];
}

Widget* UISpriteLabel::Make(const Tag& tag, std::size_t index, float& width) {
    if (!tag.Kind || *tag.Kind == IconType::Sprite)
        return MakeSprite(tag, index, width);
    // The tag has a Kind, so OnPreProcessText still takes it out of the text, but shows and logs
    // nothing.
    if (IsWrittenByPlayer)
        return nullptr;
    return *tag.Kind == IconType::Custom ? TakeCustom(tag, index, width) : MakePreset(tag, index, width);
}

Widget* UISpriteLabel::MakeSprite(const Tag& tag, std::size_t index, float& width) {
    std::string name(tag.Name);
    auto atlas = FindAtlas(name);
    // The name is reassigned inside the call, because the lookups below need the one with the
    // prefix. Without "icon=" the brackets may be markup, so no prefix is tried.
    if (!atlas && tag.Kind)  // players send emoticons by their short names
        atlas = FindAtlas(name = engine::Concat("icon_", tag.Name));
    if (!atlas)
        return nullptr;
    const engine::Vec2 size = atlas->Sprite(name)->FullSize();
    // In font sizes: a picture of 64 by 32 takes a space 2 wide.
    width = size.y > 0 ? size.x / size.y : 1;
    IconStruct& icon = Take(IconType::Sprite, name, index);
    // A reused entry keeps its scene object and only changes its picture.
    if (!icon.Widget) {
        engine::SceneObject& object = Object().Owner().Create(std::string(NameOfMade), &Object());
        object.SetLayer(Object().Layer());
        icon.Widget = &object.AddComponent<Sprite>();
    }
    auto& sprite = static_cast<Sprite&>(*icon.Widget);
    sprite.SetAtlas(atlas);
    sprite.SetSpriteName(name);
    icon.Valid = true;
    // Worked out anew each time, since a reused entry may have shown another picture.
    icon.HasColors = std::ranges::count(SpriteLabelMeta::Instance().Colored, name) > 0;
    return &sprite;
}

Widget* UISpriteLabel::TakeCustom(const Tag& tag, std::size_t index, float& width) {
    const auto custom = std::ranges::find_if(
        _customWidgets, [&](const CustomWidget& known) { return known.Key == tag.Name && known.Widget; });
    if (custom == _customWidgets.end())
        return nullptr;
    IconStruct& icon = Take(IconType::Custom, custom->Key, index);
    // Take reuses a link entry whatever its key, so the widget has to be set again.
    icon.Widget = custom->Widget;
    icon.Valid = true;
    width = 0;
    return icon.Widget;
}

Widget* UISpriteLabel::MakePreset(const Tag& tag, std::size_t index, float& width) {
    const std::string name(tag.Name);
    // Only the listed names are loaded, so a text can't reach other layouts.
    if (std::ranges::count(SpriteLabelMeta::Instance().Presets, name) == 0)
        return nullptr;
    IconStruct& icon = Take(IconType::Preset, name, index);
    if (!icon.Widget)
        icon.Widget = BuildPreset(name);
    // The entry stays without Valid, and ClearUnusedIconObjects removes it.
    if (!icon.Widget)
        return nullptr;
    // Comes before the width is read, so that a template which resizes itself to its value is
    // measured with it.
    if (auto* preset = icon.Widget->Object().Get<ISpriteLabelPreset>(); preset && !tag.Value.empty())
        preset->SetPresetValue(std::string(tag.Value), FontSize());
    icon.Valid = true;
    // A template of 150 by 50 takes a space 3 wide; a height of 0 counts as 1 to avoid dividing by
    // it.
    width = static_cast<float>(icon.Widget->Width()) / static_cast<float>(std::max(icon.Widget->Height(), 1));
    return icon.Widget;
}

Widget* UISpriteLabel::BuildPreset(std::string_view name) {
    const auto document = engine::Document::Load(engine::Concat("layouts/preset/", name));
    if (!document)
        return nullptr;
    engine::SceneObject& made = document->Build(&Object());
    made.Name = NameOfMade;
    made.SetLayerOfAll(Object().Layer());
    // Adding to each depth keeps the order of the parts among themselves, which setting one depth
    // would lose.
    for (Widget* widget : made.GetAllInChildren<Widget>(true))
        widget->SetDepth(widget->Depth() + Depth() + _spriteDepthOffset);
    return made.Get<Widget>();
}

std::string UISpriteLabel::OnPreProcessText(const std::string& text) {
    // Make marks the entries that the new text still uses; ClearUnusedIconObjects drops the
    // others.
    for (IconStruct& icon : _icons)
        icon.Valid = false;
    if (_icons.empty())  // a copied label has copies of what belongs to the other one's text
        for (engine::SceneObject* child : Object().Children())
            if (child->Name == NameOfMade)
                engine::Destroy(*child);
    std::string result;
    // `copied` is the end of the text already taken over into the result; `count` is the place of
    // the next widget in _icons.
    std::size_t copied = 0, count = 0;
    Tag tag;
    for (std::size_t from = 0; Tag::Find(text, from, tag); from = tag.End) {
        if (tag.Name.empty())
            continue;
        float width = 0;
        Widget* widget = Make(tag, count, width);
        // `copied` stays where it is, so the brackets go into the result with the next piece of
        // text.
        if (!widget && !tag.Kind)
            continue;  // the toolkit's own markup
        result += text.substr(copied, tag.Begin - copied);
        copied = tag.End;
        // Tags of players and links without a registered widget vanish silently.
        if (!widget && !IsWrittenByPlayer && *tag.Kind != IconType::Custom)
            engine::Log::Missing(*tag.Kind == IconType::Preset ? "text preset" : "icon", tag.Name);
        if (!widget)
            continue;
        ++count;
        if (tag.Kind != IconType::Preset)  // its parts have depths of their own
            widget->SetDepth(Depth() + _spriteDepthOffset);
        widget->SetAlpha(0);  // until it has its place
        // A link reserves its own width, the others a multiple of the font size with two decimals:
        // a width of 1.5 at scale 1.25 is 1.875 and becomes "[_x1.88]".
        result += tag.Kind == IconType::Custom
                      ? engine::Concat("[_", widget->Width(), ']')
                      : engine::Concat("[_x", std::round(width * tag.ScaleOr1(_maxIconScale) * 100) / 100, ']');
    }
    // Only after the loop, as an entry that was moved back may still have fitted a later tag.
    ClearUnusedIconObjects();
    return copied == 0 ? text : result + text.substr(copied);
}

void UISpriteLabel::ClearUnusedIconObjects() {
    std::erase_if(_icons, [](const IconStruct& icon) {
        if (icon.Valid && icon.Widget)
            return false;
        // The label made its pictures and templates and destroys them; links are only borrowed.
        if (icon.Widget && icon.Type != IconType::Custom)
            engine::Destroy(icon.Widget->Object());
        else if (icon.Widget)
            icon.Widget->SetAlpha(0);  // its owner may show it elsewhere
        return true;
    });
}

// The toolkit marks each empty space by a quad whose texture coordinates are all the same.
void UISpriteLabel::OnProcessedText() {
    if (_icons.empty())
        return;
    // Counts vertices, four to a quad, and goes on behind the last space found, which keeps icons
    // and spaces in step.
    std::size_t quad = 0;
    for (const IconStruct& icon : _icons) {
        const auto isSpace = [&](std::size_t i) {
            return Geo.Uvs[i] == Geo.Uvs[i + 1] && Geo.Uvs[i] == Geo.Uvs[i + 2] && Geo.Uvs[i] == Geo.Uvs[i + 3];
        };
        while (quad + 4 <= Geo.Uvs.size() && !isSpace(quad))
            quad += 4;
        // With fewer spaces than icons, the rest keep the alpha of 0 from OnPreProcessText.
        if (quad + 4 > Geo.Uvs.size())
            return;
        const engine::Vec2 low(Geo.Verts[quad]), high(Geo.Verts[quad + 2]);
        const float finalAlpha = FinalAlpha();
        engine::Color color = Geo.Colors[quad];
        // Vertex alpha 0.4 under a final alpha of 0.5 gives 0.8; the fade would otherwise count
        // twice.
        color.A = finalAlpha > 0 ? std::min(1.0f, color.A / finalAlpha) : 0;  // the children fade by themselves
        for (std::size_t corner = 0; corner < 4; ++corner)
            Geo.Colors[quad + corner].A = 0;  // the space itself stays empty
        // Comes before the check for a widget: an entry that lost its widget still uses up its
        // space.
        quad += 4;
        if (!icon.Widget)
            continue;
        Widget& widget = *icon.Widget;
        const float width = high.x - low.x;
        // A picture is resized to the space. A template is scaled as a whole, so that its parts
        // keep their layout: 150 wide over a space of 75 gives 0.5. A link keeps its size.
        if (icon.Type == IconType::Sprite)
            widget.SetDimensions(static_cast<int>(std::round(width)), static_cast<int>(std::round(high.y - low.y)));
        else if (icon.Type == IconType::Preset && widget.Width() > 0)
            widget.Place().SetLocalScale(engine::Vec3(width / static_cast<float>(widget.Width())));
        const engine::Vec3 at(low + (high - low) * widget.PivotOffset(), 0);
        // A link may hang under any parent, so it is placed in world space; the others are
        // children of this label.
        if (icon.Type == IconType::Custom)
            widget.Place().SetPosition(Place().ToWorld(at));
        else
            widget.Place().SetLocalPosition(at);
        // Pictures with colours of their own take only the text's alpha. Templates and links just
        // get back the alpha that OnPreProcessText set to 0.
        if (icon.Type == IconType::Sprite && icon.HasColors)
            widget.SetColor({1, 1, 1, color.A});
        else if (icon.Type == IconType::Sprite)
            widget.SetColor(_spriteBBCodeDisable ? _defaultSpriteColor : color);
        else
            widget.SetAlpha(1);
    }
}

bool UISpriteLabel::HasCharacter(std::string_view text) {
    const std::string stripped = UILabelStyleTable::Instance().StripStyle(text);
    std::size_t from = 0;
    Tag tag;
    while (Tag::Find(stripped, from, tag)) {
        // Any text before a tag counts, even a space.
        if (tag.Begin > from)
            return true;
        // Unknown brackets without a prefix count as text, while tags with a prefix don't, even if
        // nothing stands behind them.
        if (!tag.Name.empty() && !tag.Kind && !FindAtlas(tag.Name))
            return true;
        from = tag.End;
    }
    return from < stripped.size();
}
