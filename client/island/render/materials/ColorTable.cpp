/*
 * Finds palettes by name or by the model of a piece of clothing. A model path is cut down to a
 * keyword, the keyword finds an entry in the clothes map, and the slot picks a palette name from
 * it. Load keeps one palette for each name, which reads its colours at first use. The map and the
 * palettes stay in memory and are filled without a lock, so calls belong on one thread.
 */
#include "render/materials/ColorTable.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "core/ColorExtensions.h"
#include "core/Json.h"
#include "core/KUtility.h"
#include "core/ListExtensions.h"
#include "core/StringExtensions.h"
#include "engine/assets/Assets.h"
#include "engine/text/Concat.h"

namespace {
constexpr engine::Color Magenta{1, 0, 1};

// Which palette serves each colour of a piece of clothing.
struct ClothesColorTableInfo {
    std::string Keyword;
    std::vector<std::string> ColorTableNames;
    REFLECTED
};
REFLECT(ClothesColorTableInfo, (Keyword, "Keyword"), (ColorTableNames, "ColorTableNames"))

const std::vector<ClothesColorTableInfo>& ColorTableClothesMap() {
    static std::vector<ClothesColorTableInfo> map;
    if (map.empty())
        map = Utils::Json::ReadFromFile<std::vector<ClothesColorTableInfo>>("ColorTable/color_table_clothes_map");
    return map;
}

std::vector<engine::Color> ReadColorTable(const std::string& name) {
    if (!Utils::Extensions::ContainsIgnoreCase(name, ".raw"))
        return {Utils::Extensions::ToColor(name)};
    std::vector<engine::Color> colors;
    const auto bytes = engine::Assets::Load<std::string>(engine::Concat("ColorTable/", name));
    // A char may be signed; without the cast, a byte of 255 could turn into -1.
    const auto part = [&](std::size_t at) { return static_cast<std::uint8_t>((*bytes)[at]); };
    // An incomplete colour at the end is skipped: 7 bytes give two colours. A resource that did
    // not load gives none.
    for (std::size_t i = 0; bytes && i + 2 < bytes->size(); i += 3)
        colors.push_back(engine::Color::FromBytes(part(i), part(i + 1), part(i + 2)));
    // The list is never empty, so GetColor can divide by its size and index it without a check.
    if (colors.empty())
        colors.push_back(Magenta);
    return colors;
}
}

const std::vector<engine::Color>& ColorTable::GetAll() {
    if (_colors.empty())
        _colors = ReadColorTable(_fileName);
    return _colors;
}

engine::Color ColorTable::GetRandom() {
    return Utils::Extensions::Random(GetAll());
}

engine::Color ColorTable::GetRandom(int hashKey) {
    // GetAll comes first because it also fills _colors, which the next line reads directly.
    const int count = static_cast<int>(GetAll().size());
    return _colors[static_cast<std::size_t>(KUtility::GetRandomHashRange(0, count, hashKey))];
}

engine::Color ColorTable::GetColor(float ratio) {
    const auto count = static_cast<float>(GetAll().size());
    // With 4 colours, a ratio of 0.5 gives index 2, and 1.25 gives 5, which wraps to 1. The ratio
    // must not be negative.
    return _colors[static_cast<std::size_t>(count * ratio) % _colors.size()];
}

ColorTable& ColorTableLoader::Load(std::string_view tableName) {
    // A map does not move its entries when it grows, so references handed out earlier stay valid.
    static std::map<std::string, ColorTable, std::less<>> tables;
    const auto known = tables.find(tableName);
    return known != tables.end() ? known->second
                                 : tables.emplace(tableName, ColorTable(std::string(tableName))).first->second;
}

std::string ColorTableLoader::GetRepresentModelName(std::string_view modelPath) {
    // Without a slash, rfind gives npos, and adding 1 makes that 0: the whole path is the name.
    std::string_view name = modelPath.substr(modelPath.rfind('/') + 1);
    name = name.substr(0, name.rfind('.'));
    // This has to be asked before the prefix goes: "m_head_farmer_02" contains "_head_" only
    // thanks to the underscore of "m_".
    const bool isHead = Utils::Extensions::ContainsIgnoreCase(name, "_head_");
    if (name.starts_with("m_") || name.starts_with("f_"))
        name.remove_prefix(2);
    const auto isDigit = [&](std::size_t fromEnd) {
        return std::isdigit(static_cast<unsigned char>(name[name.size() - fromEnd]));
    };
    // Only heads lose a number of two digits: "head_farmer_02" becomes "head_farmer", but
    // "shirt_02" stays as it is.
    if (isHead && name.size() > 3 && name[name.size() - 3] == '_' && isDigit(2) && isDigit(1))
        name.remove_suffix(3);
    return std::string(name);
}

ColorTable* ColorTableLoader::GetColorTablesByPath(std::string_view modelPath, int slot) {
    const std::string key = GetRepresentModelName(modelPath);
    const auto& map = ColorTableClothesMap();
    const auto found = std::ranges::find_if(
        map, [&](const auto& info) { return Utils::Extensions::EqualsIgnoreCase(info.Keyword, key); });
    // A negative slot becomes a huge index and ends as null, like one past the end.
    const auto at = static_cast<std::size_t>(slot);
    return found != map.end() && at < found->ColorTableNames.size() ? &Load(found->ColorTableNames[at]) : nullptr;
}

engine::Color ColorTableLoader::GetRandomClothColor(std::string_view modelPath, int slot) {
    ColorTable* table = GetColorTablesByPath(modelPath, slot);
    return table ? table->GetRandom() : Magenta;
}

std::vector<engine::Color> ColorTableLoader::GetAllClothColor(std::string_view modelPath, int slot) {
    ColorTable* table = GetColorTablesByPath(modelPath, slot);
    return table ? table->GetAll() : std::vector{Magenta};
}
