#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace L10N {

struct Culture;

// A number in decimal digits, as people write it: 0.1 has one digit behind the point, not seventeen.
class Decimal {
public:
    explicit Decimal(std::int64_t number);
    explicit Decimal(double number);

    // "N0" with groups, "F1" with so many decimals, "P0" as a percentage, "D2" with so many digits, or a pattern such
    // as "0.#", "#,0", "0.##%", "+0;-0;0". No pattern writes all digits.
    std::string Format(std::string_view pattern, const Culture& culture) const;

private:
    struct Shape {
        int FewestDigits = 1;  // before the point
        int FewestDecimals = 0;
        bool HasGroups = false;
    };
    Decimal RoundedTo(int decimals) const;  // halves away from zero
    bool IsZero() const { return _digits.empty(); }
    std::string Write(const Shape& shape, const Culture& culture) const;  // without its sign
    std::string FormatCustom(std::string_view pattern, const Culture& culture) const;

    std::string _digits;  // without zeros at its ends
    int _point = 0;       // so many of them stand before the point; more or fewer than there are means zeros between
    bool _isNegative = false;
    const char* _name = nullptr;  // of what is no number
};
}
