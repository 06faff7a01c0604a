/*
 * Keeps up to three dye colours and works out how they look. The colours are stored with their
 * alpha as the strength of the dye; GetColor blends them towards white for display, while dyeing
 * and bleaching change the stored values. The count limits which slots are read, and it is set on
 * construction only.
 */
#include "gamedata/ItemColor.h"

#include <algorithm>

#include "core/ColorExtensions.h"

using engine::Color;
using Utils::Extensions::ToColor;

ItemColor::ItemColor(std::string_view hex) : ItemColor(ToColor(hex)) {}

ItemColor::ItemColor(std::span<const std::string> hexes) : _count(static_cast<int>(hexes.size())) {
    for (std::size_t i = 0; i < std::min<std::size_t>(hexes.size(), 3); ++i)
        _colors[i] = ToColor(hexes[i]);
}

ItemColor::ItemColor(std::string_view r, std::string_view g, std::string_view b) {
    if (r.empty())
        return;
    // An empty second colour ends the count at 1 even if the third is given. That third is still
    // stored, but GetColor never reaches it.
    _count = g.empty() ? 1 : b.empty() ? 2 : 3;
    _colors[0] = ToColor(r);
    _colors[1] = ToColor(g);
    _colors[2] = ToColor(b);
}

Color ItemColor::GetColor(int index, bool origin) const {
    // An index past the count falls back to the last colour: with two colours, index 2 reads slot
    // 1. With a count of 0 this becomes -1, which the next line turns into slot 0.
    const int channel = index < 0 ? 0 : std::min(index, _count - 1);
    const Color& stored = _colors[channel == 1 || channel == 2 ? channel : 0];
    if (origin)
        return stored;
    const float strength = std::clamp(stored.A, 0.0f, 1.0f);
    // Strength 0 gives 1, which is white, and strength 1 the colour itself. A part of 0.2 at
    // strength 0.5 becomes 1 - 0.8 * 0.5 = 0.6.
    const auto dyed = [&](float part) { return 1 + (part - 1) * strength; };
    return {dyed(stored.R), dyed(stored.G), dyed(stored.B), 1};
}

void ItemColor::SetColor(int index, const Color& color) {
    _colors[index == 1 || index == 2 ? index : 0] = color;
}

void ItemColor::Dyeing(int index, const Color& color, float ratio) {
    const Color now = GetColor(index, true);
    // A linear blend, alpha included: from 0.2 to 0.8 at ratio 0.25 gives 1 - (0.8 * 0.75 + 0.2 *
    // 0.25) = 0.35. The ratio isn't clamped, so callers keep it between 0 and 1.
    const auto mixed = [&](float from, float to) { return 1 - ((1 - from) * (1 - ratio) + (1 - to) * ratio); };
    SetColor(index, {mixed(now.R, color.R), mixed(now.G, color.G), mixed(now.B, color.B), mixed(now.A, color.A)});
}

void ItemColor::Bleaching(int index, float ratio) {
    // The target is the same colour at alpha 0, so only the strength fades: 0.8 at ratio 0.5
    // becomes 0.4.
    Dyeing(index, Utils::Extensions::WithA(GetColor(index, true), 0), ratio);
}

ItemColor ItemColor::ToThreeColor() const {
    if (_count == 3)
        return *this;
    // Two colours become first, second, first; a single one is repeated.
    return {_colors[0], _colors[_count == 2 ? 1 : 0], _colors[0]};
}

std::vector<std::string> ItemColor::ToHexes() const {
    std::vector<std::string> hexes(static_cast<std::size_t>(std::max(_count, 0)));
    for (std::size_t i = 0; i < std::min<std::size_t>(hexes.size(), 3); ++i)
        hexes[i] = Utils::Extensions::ToHex(_colors[i]);
    return hexes;
}

bool operator==(const ItemColor& a, const ItemColor& b) {
    constexpr float Unseen = 9.99999944e-11f;
    if (a._count < 1 && b._count < 1)
        return true;
    if (a._count != b._count)
        return false;
    for (int i = 0; i < a._count; ++i) {
        const Color left = a[i], right = b[i];
        // Alpha needs no comparing, since seen colours have it at 1. Two different dyes at
        // strength 0 are both white and thus equal.
        const float red = left.R - right.R, green = left.G - right.G, blue = left.B - right.B;
        if (red * red + green * green + blue * blue >= Unseen)
            return false;
    }
    return true;
}
