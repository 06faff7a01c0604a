#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

// Up to three colours that a thing is dyed in. Their alpha says how strongly: 0 leaves it white.
class ItemColor {
public:
    using Color = engine::Color;

    ItemColor() = default;
    explicit ItemColor(int colorCount) : _count(colorCount) {}
    explicit ItemColor(const Color& color) : _count(1), _colors{color, Clear, Clear} {}
    ItemColor(const Color& c1, const Color& c2, const Color& c3) : _count(3), _colors{c1, c2, c3} {}

    // Colours as "RRGGBBAA" or "RRGGBB".
    explicit ItemColor(std::string_view hex);
    explicit ItemColor(std::span<const std::string> hexes);
    ItemColor(std::string_view r, std::string_view g, std::string_view b);  // up to the first empty one
    static ItemColor Of(const auto& message) {                              // of an item
        return {message.ColorR.value_or(""), message.ColorG.value_or(""), message.ColorB.value_or("")};
    }

    int Count() const { return _count; }
    bool HasValue() const { return _count > 0; }
    bool IsMultiColor() const { return _count > 1; }

    Color operator[](int index) const { return GetColor(index, false); }  // as it is seen
    Color GetColor(int index, bool origin) const;                         // with `origin`, as it is stored
    void SetColor(int index, const Color& color);
    void Dyeing(int index, const Color& color, float ratio);
    void Bleaching(int index, float ratio);

    ItemColor ToThreeColor() const;
    std::vector<std::string> ToHexes() const;

    friend bool operator==(const ItemColor& a, const ItemColor& b);  // whether they look alike

private:
    static constexpr Color Clear{0, 0, 0, 0};

    int _count = 0;
    Color _colors[3] = {Clear, Clear, Clear};
};
