#pragma once

#include <optional>
#include <string>
#include <vector>

#include <rapidjson/fwd.h>

#include "net/Money.h"

namespace Logic::Shop {

struct ItemContent {
    std::string PrototypeId;
    int Level = 0;
    int Count = 0;
};

// Something that may be in a random box. The heavier, the likelier.
struct RandomBoxContent {
    std::string PrototypeId;
    int Level = 0;
    float Weight = 0;
};

struct StatusEffectContent {
    std::string StatusEffectId;
    int DurationDays = 0;
};

// What somebody gets who buys a commodity. Entries of an unknown form are passed over.
struct CommodityContents {
    CommodityContents() = default;
    explicit CommodityContents(const rapidjson::Value& container);  // an object, or the list of items alone

    std::vector<ItemContent> Items;
    std::vector<RandomBoxContent> RandomBoxList;
    std::vector<::Money> Money;
    std::vector<StatusEffectContent> StatusEffects;
    std::vector<std::string> Motions;

    bool HasContents() const {
        return !Items.empty() || !RandomBoxList.empty() || !Money.empty() || !StatusEffects.empty() || !Motions.empty();
    }

private:
    void ParseItem(const rapidjson::Value& list);
    void ParseMoney(const rapidjson::Value& list);
    void ParseStatusEffect(const rapidjson::Value& list);
};
}
