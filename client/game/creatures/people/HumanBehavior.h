#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "creatures/people/PersonBehavior.h"

// Somebody whom the server runs like an animal. It says only who he is; his clothes are made up from that, the same on
// every device.
class HumanBehavior : public PersonBehavior {
public:
    void LoadCostume(int entityType, std::int32_t costumeKey);

    std::int32_t CostumeKey() const { return _curCostumeKey; }  // his face is made up from it, too

    std::string GetAttackNameForDeathMsg() const override;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(HumanBehavior)

private:
    struct CostumePair {
        int EntityType = 0;
        std::string Table;  // the path of a CostumeTable
        REFLECTED
    };

    std::vector<CostumePair> _costumePairs;
    std::int32_t _curCostumeKey = 0;
};
