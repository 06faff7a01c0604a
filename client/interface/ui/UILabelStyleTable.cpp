/*
 * Rewrites the table's tags as label markup, or cuts them out. `EachTag` finds the tags and
 * `ReadTag` matches them with rows of the table, while the callers copy the text in between.
 * `ReplaceStyle` also keeps a stack of open tags, each with the style merged from those around it,
 * so inner tags inherit what outer ones set.
 */
#include "ui/UILabelStyleTable.h"

#include <algorithm>
#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/text/Concat.h"
#include "text/T.h"

REFLECT_MEMBER_ENUM(UILabelStyleTable, ReplaceType, None, Replace, Format)
REFLECT(UILabelStyleTable::StyleStruct, Tag, Bold, Italic, Underline, Strikethrough, Color, IgnoreTint, FontScale,
        ReplaceType, Replace, SpriteLabelReplace)
REFLECT(UILabelStyleTable, _styles)

namespace {

using Style = UILabelStyleTable::StyleStruct;
constexpr engine::Color NoColor{0, 0, 0, 0};

// Called once for each side with the same style and font size, so that whatever was opened is also
// closed.
std::string ToMarkup(const Style& style, int fontSize, bool isClosing) {
    std::string markup;
    const auto add = [&](bool isOn, std::string_view opening, std::string_view closing) {
        if (isOn)
            markup += isClosing ? closing : opening;
    };
    add(style.IgnoreTint, "[c]", "[/c]");
    add(style.Bold, "[b]", "[/b]");
    add(style.Italic, "[i]", "[/i]");
    add(style.Underline, "[u]", "[/u]");
    add(style.Strikethrough, "[s]", "[/s]");
    if (style.Color != NoColor) {
        std::string color = "[";
        for (const float part : {style.Color.R, style.Color.G, style.Color.B}) {
            // A part of 0.5 gives 127.5, rounded to 128 and written as "80". The masks below keep
            // the index within the sixteen digits even for parts outside 0 to 1.
            const int value = static_cast<int>(std::lround(part * 255));
            color += "0123456789ABCDEF"[value >> 4 & 15];
            color += "0123456789ABCDEF"[value & 15];
        }
        add(true, color + "]", "[-]");
    }
    // Both 0 and 1 leave the size alone; 1.5 at font size 20 gives "[size=30]".
    if (style.FontScale != 0 && style.FontScale != 1)
        add(true, engine::Concat("[size=", std::lround(style.FontScale * static_cast<float>(fontSize)), "]"),
            "[/size]");
    return markup;
}

// What a tag adds to the style around it.
Style Merge(Style outer, const Style& inner) {
    // Flags only add up: an inner tag cannot switch off bold that an outer one set.
    outer.Bold |= inner.Bold;
    outer.Italic |= inner.Italic;
    outer.Underline |= inner.Underline;
    outer.Strikethrough |= inner.Strikethrough;
    outer.IgnoreTint |= inner.IgnoreTint;
    // The inner scale takes the place of the outer one and is not multiplied with it, so 1.5
    // inside 2 is 1.5 times the label's font size.
    if (inner.FontScale != 0 && inner.FontScale != 1)
        outer.FontScale = inner.FontScale;
    if (inner.Color != NoColor && inner.Color != engine::Color())
        outer.Color = inner.Color;
    // Taken over even when empty, or an inner tag would repeat the replacement of the tag around
    // it.
    outer.ReplaceType = inner.ReplaceType;
    outer.Replace = inner.Replace;
    outer.SpriteLabelReplace = inner.SpriteLabelReplace;
    return outer;
}

struct Tag {
    enum class Kind { Open, Close, Single } Is;
    const Style* Row;
};

// "<em>", "</em>" or "<em/>" of the table; without a row for anything else.
Tag ReadTag(std::string_view inner, const std::vector<Style>& styles) {
    Tag tag{Tag::Kind::Open, nullptr};
    if (inner.starts_with('/')) {
        tag.Is = Tag::Kind::Close;
        inner.remove_prefix(1);
    } else if (inner.ends_with('/')) {
        tag.Is = Tag::Kind::Single;
        inner.remove_suffix(1);
    }
    // The first row with exactly this name wins. An empty name, as in "<>" or "</>", matches none.
    for (const Style& style : styles)
        if (!inner.empty() && style.Tag == inner) {
            tag.Row = &style;
            break;
        }
    return tag;
}

// Calls `handle` for each tag of the table with its place.
template <class Handle>
void EachTag(std::string_view text, const std::vector<Style>& styles, Handle handle) {
    std::size_t open = std::string_view::npos;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '<') {
            // A later '<' starts afresh, so in "a < b <em>" the tag is still found.
            open = i;
        } else if (text[i] == '>' && open != std::string_view::npos) {
            const Tag tag = ReadTag(text.substr(open + 1, i - open - 1), styles);
            if (tag.Row)
                handle(tag, open, i + 1);
            open = std::string_view::npos;
        }
    }
}
}

std::string UILabelStyleTable::ReplaceStyle(std::string_view text, int fontSize, bool showsSprites) const {
    struct Opened {
        const Style* Row;
        Style Merged;
        std::size_t BodyStart;  // in the result
    };
    std::vector<Opened> opened;
    std::string result;
    std::size_t copied = 0;
    const auto replacement = [&](const Style& style) -> const std::string& {
        return showsSprites && !style.SpriteLabelReplace.empty() ? style.SpriteLabelReplace : style.Replace;
    };
    const auto closeInnermost = [&] {
        const Opened last = std::move(opened.back());
        opened.pop_back();
        // Inner tags are closed by now, so the body already holds their finished markup. With bold
        // and the replacement "({0})", "<em>5</em>" becomes "[b](5)[/b]".
        if (last.Merged.ReplaceType == ReplaceType::Format && !replacement(last.Merged).empty()) {
            const std::string body = result.substr(last.BodyStart);
            result.resize(last.BodyStart);
            result += L10N::T::Format(replacement(last.Merged), body);
        }
        result += ToMarkup(last.Merged, fontSize, true);
    };

    EachTag(text, _styles, [&](const Tag& tag, std::size_t begin, std::size_t end) {
        if (tag.Is == Tag::Kind::Close) {
            const bool isOpen =
                std::any_of(opened.begin(), opened.end(), [&](const Opened& o) { return o.Row == tag.Row; });
            // Leaves `copied` where it is, so the stray closing tag is later copied as ordinary
            // text.
            if (!isOpen)
                return;
            result += text.substr(copied, begin - copied);
            copied = end;
            // The check above guarantees a match, so the stack cannot run empty here. The row is
            // compared before `closeInnermost` pops it.
            for (bool isFound = false; !isFound;) {
                isFound = opened.back().Row == tag.Row;
                closeInnermost();
            }
            return;
        }
        result += text.substr(copied, begin - copied);
        copied = end;
        const Style merged = Merge(opened.empty() ? Style() : opened.back().Merged, *tag.Row);
        if (merged.ReplaceType == ReplaceType::Replace)
            result += replacement(merged);
        result += ToMarkup(merged, fontSize, false);
        if (tag.Is == Tag::Kind::Single)
            result += ToMarkup(merged, fontSize, true);
        else
            opened.push_back({tag.Row, merged, result.size()});
    });
    result += text.substr(copied);
    // Tags that the text never closed end with it, the innermost first.
    while (!opened.empty())
        closeInnermost();
    return result;
}

std::string UILabelStyleTable::StripStyle(std::string_view text) const {
    std::string result;
    std::size_t copied = 0;
    // Goes by the table alone and not by what is open, so stray closing tags vanish too, and no
    // replacement is inserted.
    EachTag(text, _styles, [&](const Tag&, std::size_t begin, std::size_t end) {
        result += text.substr(copied, begin - copied);
        copied = end;
    });
    result += text.substr(copied);
    return result;
}
