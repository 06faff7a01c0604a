#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Utils::Extensions {

// Letter case means the letters A to Z: keys and names in data are written with them.
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool ContainsIgnoreCase(std::string_view source, std::string_view toCheck);

// 0 for what is no number. White space around it does not matter; a float may have commas between its groups.
std::int32_t ToInt(std::string_view source);
float ToFloat(std::string_view source);

std::string_view Trim(std::string_view source);

// The pieces between separators without the white space around them; empty pieces are dropped before that.
std::vector<std::string_view> SplitAndTrim(std::string_view source, char separator);

std::string ToTitleCase(std::string_view source);  // "Axe"
std::string ToCamelCase(std::string_view source);  // "temperate_forest" becomes "TemperateForest"
std::string ToSnakeCase(std::string_view source);  // "VeryHot" becomes "very_hot"
}
