/*
 * Writes numbers with std::to_chars, which ignores the locale, so the decimal point stays a point.
 */
#include "engine/text/Concat.h"

#include <charconv>

namespace engine {

namespace {
template <class T>
void Append(std::string& text, T number) {
    // Enough for the 20 characters of a 64-bit integer and the 24 of the longest shortest-form
    // double.
    char digits[64];
    text.append(digits, std::to_chars(digits, digits + sizeof(digits), number).ptr);
}
}

void AppendNumber(std::string& text, long long number) {
    Append(text, number);
}
void AppendNumber(std::string& text, unsigned long long number) {
    Append(text, number);
}
void AppendNumber(std::string& text, double number) {
    Append(text, number);
}
void AppendNumber(std::string& text, float number) {
    Append(text, number);
}

std::string Fixed(double number, int decimals) {
    // The largest double has 309 digits before the point, which leaves room for about 200
    // decimals.
    char digits[512];
    return {digits, std::to_chars(digits, digits + sizeof(digits), number, std::chars_format::fixed, decimals).ptr};
}
}
