/*
 * Splits text with markup into pieces of one style each, or takes the markup out. Both ways rest
 * on ReadTag, which alone decides whether a bracket is markup or plain text. ParseMarkup walks
 * through the text with a current style that tags change, and closes a piece at each tag. Colours
 * and sizes are kept on stacks, so they nest; the other styles are mere switches, so one closing
 * tag ends them however often they were opened.
 */
#include "engine/ui/text/Markup.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/text/Utf8.h"

namespace engine::ui {

namespace {

enum class TagKind { None, Color, PopColor, Bold, Italic, Underline, StrikeOut, Raised, Untinted, Size, Space };

struct Tag {
    TagKind Kind = TagKind::None;
    bool IsClosing = false;
    engine::Color Color;
    float Number = 0;
    bool IsTimesSize = false;
    std::size_t Length = 0;
};

// The whole text has to be a number: "30px" fails, and so do "inf" and "nan", which from_chars
// would accept. Negative numbers pass, so callers check the sign.
bool ReadNumber(std::string_view text, float& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(number);
}

bool ReadHexColor(std::string_view text, Color& color) {
    std::uint32_t number = 0;
    if ((text.size() != 6 && text.size() != 8) ||
        std::from_chars(text.data(), text.data() + text.size(), number, 16).ptr != text.data() + text.size())
        return false;
    // Six digits get full alpha: FFD85B becomes FFD85BFF.
    if (text.size() == 6)
        number = number << 8 | 0xFF;
    const auto part = [&](int shift) { return static_cast<float>(number >> shift & 0xFF) / 255; };
    color = {part(24), part(16), part(8), part(0)};
    return true;
}

// In bytes, with both brackets. It bounds the search for the closing bracket, and StripMarkup
// looks back just as far.
constexpr std::size_t LongestTag = 24;

// The markup that `text` begins with; of kind None when it is none.
Tag ReadTag(std::string_view text) {
    const std::size_t end = text.substr(0, LongestTag).find(']');
    if (!text.starts_with('[') || end == std::string_view::npos)
        return {};
    // Length is set even if the kind stays None, so callers have to look at Kind first.
    Tag tag{.Length = end + 1};
    std::string_view inside = text.substr(1, end - 1);
    if (inside == "-") {
        tag.Kind = TagKind::PopColor;
        return tag;
    }
    if (ReadHexColor(inside, tag.Color)) {
        tag.Kind = TagKind::Color;
        return tag;
    }
    if (inside.starts_with('_')) {
        inside.remove_prefix(1);
        tag.IsTimesSize = inside.starts_with('x');
        inside.remove_prefix(tag.IsTimesSize ? 1 : 0);
        // A space may be 0 wide, while a size below has to be above 0.
        tag.Kind = ReadNumber(inside, tag.Number) && tag.Number >= 0 ? TagKind::Space : TagKind::None;
        return tag;
    }
    if (inside.starts_with("size=")) {
        tag.Kind = ReadNumber(inside.substr(5), tag.Number) && tag.Number > 0 ? TagKind::Size : TagKind::None;
        return tag;
    }
    tag.IsClosing = inside.starts_with('/');
    inside.remove_prefix(tag.IsClosing ? 1 : 0);
    constexpr std::pair<std::string_view, TagKind> Names[] = {{"b", TagKind::Bold},      {"i", TagKind::Italic},
                                                              {"u", TagKind::Underline}, {"s", TagKind::StrikeOut},
                                                              {"sup", TagKind::Raised},  {"c", TagKind::Untinted}};
    for (const auto& [name, kind] : Names)
        if (inside == name)
            tag.Kind = kind;
    // An opening size needs its number, so a bare "[size]" stays text.
    if (inside == "size" && tag.IsClosing)
        tag.Kind = TagKind::Size;
    return tag;
}
}

std::size_t MarkupLength(std::string_view text) {
    const Tag tag = ReadTag(text);
    return tag.Kind == TagKind::None ? 0 : tag.Length;
}

std::vector<TextPiece> ParseMarkup(std::string_view text, float fontSize) {
    std::vector<TextPiece> pieces;
    TextStyle style{.Size = fontSize};
    std::vector<std::optional<Color>> colors;
    std::vector<float> sizes;
    TextPiece piece{.Text = {}, .Style = style};
    // The piece took its style when it began, so it can be closed after the style has changed.
    // Empty ones are dropped: "[b][i]x" gives a single piece.
    const auto finish = [&] {
        if (!piece.Text.empty())
            pieces.push_back(std::move(piece));
        piece = {.Text = {}, .Style = style};
    };
    while (!text.empty()) {
        const Tag tag = text.front() == '[' ? ReadTag(text) : Tag{};
        if (tag.Kind == TagKind::None) {
            // A bracket that begins no markup is taken as one character, and reading goes on right
            // behind it.
            piece.Text += TakeCharacter(text);
            continue;
        }
        text.remove_prefix(tag.Length);
        switch (tag.Kind) {
            case TagKind::Color:
                // The colour before may be none at all; that is pushed too, so that [-] can return
                // to it.
                colors.push_back(style.Color);
                style.Color = tag.Color;
                break;
            case TagKind::PopColor:
                // A [-] or [/size] with nothing to return to is swallowed without effect.
                if (!colors.empty()) {
                    style.Color = colors.back();
                    colors.pop_back();
                }
                break;
            case TagKind::Size:
                if (!tag.IsClosing) {
                    sizes.push_back(style.Size);
                    style.Size = tag.Number;
                } else if (!sizes.empty()) {
                    style.Size = sizes.back();
                    sizes.pop_back();
                }
                break;
            case TagKind::Bold:
                style.IsBold = !tag.IsClosing;
                break;
            case TagKind::Italic:
                style.IsItalic = !tag.IsClosing;
                break;
            case TagKind::Underline:
                style.IsUnderlined = !tag.IsClosing;
                break;
            case TagKind::StrikeOut:
                style.IsStruckOut = !tag.IsClosing;
                break;
            case TagKind::Raised:
                style.IsRaised = !tag.IsClosing;
                break;
            case TagKind::Untinted:
                style.IsUntinted = !tag.IsClosing;
                break;
            default:
                break;
        }
        finish();
        // Comes after finish, so that the space stands behind the text before it. At size 20,
        // [_x1.5] is 30 wide.
        if (tag.Kind == TagKind::Space)
            pieces.push_back(
                {.Text = {}, .Style = style, .Space = tag.IsTimesSize ? tag.Number * style.Size : tag.Number});
    }
    finish();
    return pieces;
}

// Taking a tag out can join what stood around it to another one, which goes as well: "[si[b]ze=99]".
std::string StripMarkup(std::string_view text) {
    std::string stripped;
    // Going by bytes is enough, as no byte of a longer UTF-8 character equals a bracket.
    for (const char letter : text) {
        stripped += letter;
        if (letter != ']')
            continue;
        const std::string_view last =
            std::string_view(stripped).substr(stripped.size() - std::min(stripped.size(), LongestTag));
        // Only the nearest opening bracket can belong to this closing one. In the example, "[b]"
        // goes first and leaves "[si"; the next closing bracket then completes "[size=99]", which
        // goes as well.
        const std::size_t begin = last.rfind('[');
        if (begin != std::string_view::npos && MarkupLength(last.substr(begin)) > 0)
            stripped.resize(stripped.size() - last.size() + begin);
    }
    return stripped;
}
}
