#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "player/costume/CharacterCostume.h"

// Clothes for people who are no players. The same key dresses them the same on every device.
struct CostumeTable {
    struct WeightedCostume {
        std::string Path;                      // of the model
        std::vector<std::string> ColorTables;  // a palette for each colour; empty for those of its set
        int Weight = 0;                        // one more than that is its share
        REFLECTED
    };
    struct CostumeSet {
        std::vector<WeightedCostume> Costumes;
        std::vector<std::string> ColorTables;
        REFLECTED
    };
    struct Costume {
        std::string Path;  // empty when there is none
        std::vector<engine::Color> Color;
    };

    Costume GetRandomCostume(std::int32_t randomKey, CharacterCostume::CostumeType type) const;
    Costume GetRandomEquipment(std::int32_t randomKey) const;
    engine::Color GetRandomSkinColor(std::int32_t randomKey) const;

    REFLECTED

private:
    static Costume GetRandomCandidate(std::int32_t randomKey, const CostumeSet& set,
                                      CharacterCostume::CostumeType type);
    static std::vector<engine::Color> LoadColors(std::int32_t randomKey, std::string_view path,
                                                 const std::vector<std::string>& tables,
                                                 CharacterCostume::CostumeType type);

    CostumeSet _body, _head, _hair, _beard, _equipment;
    std::string _skinColor;  // its palette; empty for the usual one
};
