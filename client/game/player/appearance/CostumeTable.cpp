/*
 * Picks models and colours by weight from lists of costumes, with a hash of the caller's key in
 * place of a random generator, so equal keys and equal tables give equal results. The public
 * methods choose a list and shift the key, GetRandomCandidate draws one costume from it, and
 * LoadColors draws a colour for each slot the type needs.
 */
#include "player/appearance/CostumeTable.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include "engine/types/Reflect.h"
#include "render/materials/ColorTable.h"

using CostumeType = CharacterCostume::CostumeType;
using engine::Color;

REFLECT(CostumeTable::WeightedCostume, Path, ColorTables, Weight)
REFLECT(CostumeTable::CostumeSet, Costumes, ColorTables)
REFLECT(CostumeTable, _body, _head, _hair, _beard, _equipment, _skinColor)

namespace {
// The result is at least min and below max; an empty range gives min, which also avoids a division
// by zero.
std::int64_t Range(std::int64_t min, std::int64_t max, std::int32_t key) {
    return max > min ? min + XXH32(&key, sizeof(key), 0) % (max - min) : min;
}

Color Pick(const std::vector<Color>& palette, std::int32_t key) {
    return palette.empty() ? Color{} : palette[static_cast<std::size_t>(Range(0, std::ssize(palette), key))];
}
}

CostumeTable::Costume CostumeTable::GetRandomCostume(std::int32_t randomKey, CostumeType type) const {
    switch (type) {
        case CostumeType::Body:
            return GetRandomCandidate(randomKey, _body, type);
        case CostumeType::Head:
            // Each part adds its own offset to the key, up to 5 for the skin, because an equal key
            // would give all parts the same hash.
            return GetRandomCandidate(randomKey + 1, _head, type);
        case CostumeType::Hair:
            return GetRandomCandidate(randomKey + 2, _hair, type);
        case CostumeType::Beard:
            return GetRandomCandidate(randomKey + 3, _beard, type);
        default:
            return {};
    }
}

CostumeTable::Costume CostumeTable::GetRandomEquipment(std::int32_t randomKey) const {
    return GetRandomCandidate(randomKey + 4, _equipment, CostumeType::Body);
}

Color CostumeTable::GetRandomSkinColor(std::int32_t randomKey) const {
    const std::string_view palette = _skinColor.empty() ? ColorTableLoader::SkinFile : std::string_view(_skinColor);
    return Pick(ColorTableLoader::GetAll(palette), randomKey + 5);
}

CostumeTable::Costume CostumeTable::GetRandomCandidate(std::int32_t randomKey, const CostumeSet& set,
                                                       CostumeType type) {
    // Starts at 1 because Range leaves out its upper end. Weights 0 and 2 are shares of 1 and 3,
    // so total is 5 and left is 1 to 4: 1 takes the first costume, 2 to 4 the second. An empty set
    // ends in an empty Costume.
    std::int64_t total = 1;
    for (const WeightedCostume& costume : set.Costumes)
        total += costume.Weight + 1;
    std::int64_t left = Range(1, total, randomKey);
    for (const WeightedCostume& costume : set.Costumes) {
        left -= costume.Weight + 1;
        if (left <= 0)
            return {costume.Path,
                    LoadColors(randomKey, costume.Path,
                               costume.ColorTables.empty() ? set.ColorTables : costume.ColorTables, type)};
    }
    return {};
}

std::vector<Color> CostumeTable::LoadColors(std::int32_t randomKey, std::string_view path,
                                            const std::vector<std::string>& tables, CostumeType type) {
    std::vector<Color> colors;
    // The given tables come first, and slots beyond them fall back to the hair or cloth palettes.
    // All slots share one key, so palettes of equal length give the same index.
    for (int slot = 0; slot < CharacterCostume::ToRequiredColorCount(type); ++slot)
        if (slot < std::ssize(tables))
            colors.push_back(Pick(ColorTableLoader::GetAll(tables[static_cast<std::size_t>(slot)]), randomKey));
        else if (type == CostumeType::Hair)
            colors.push_back(Pick(ColorTableLoader::GetAll(ColorTableLoader::HairFile), randomKey));
        else
            colors.push_back(Pick(ColorTableLoader::GetAllClothColor(path, slot), randomKey));
    return colors;
}
