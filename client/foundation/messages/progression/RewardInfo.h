/*
 * Describes what a reward pays out, as plain data without any logic of its own. RewardInfo gathers
 * the kinds of payout, and each of its fields is optional, so a reader has to test a field before
 * using it: an absent one is not the same as a zero or an empty list. RewardItem is the entry type
 * of both item lists. Neither struct has a message number; Rewarded carries a RewardInfo as a
 * member.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Wallet.h"
#include "messages/progression/Skill.h"
#include "net/ServerText.h"
#include "shared/Ability.h"
#include "shared/Economy.h"
#include "shared/Faction.h"

namespace Messages {

struct RewardItem {
    std::string PrototypeId;
    std::int32_t Level = 0;
    std::int32_t Count = 0;
    OptionalServerText NameGettext;  // instead of the prototype's name
    // The three parts are separate optionals, so one can be set without the others; test each.
    std::optional<std::string> ColorR;
    std::optional<std::string> ColorG;
    std::optional<std::string> ColorB;
    REFLECTED
};

// All that a reward pays out.
struct RewardInfo {
    std::optional<std::int32_t> Exp;
    std::optional<engine::OrderedMap<Shared::Economy::Currency, std::int64_t>> Currency;
    std::optional<std::int32_t> SkillPoints;
    std::optional<std::int32_t> UsableSkillPoints;
    std::optional<engine::OrderedMap<Shared::Ability::Basic, std::int32_t>> Abilities;
    std::optional<std::vector<Skill>> UnlockedSkills;
    std::optional<std::vector<std::string>> Titles;
    std::optional<engine::OrderedMap<Shared::Faction::FactionType, std::int32_t>> FriendshipPoint;
    std::optional<std::vector<RewardItem>> Items;
    std::optional<std::vector<RewardItem>> RandomItems;
    std::optional<std::vector<VoucherInfo>> Vouchers;
    std::optional<std::int32_t> QuestScore;
    std::optional<std::vector<std::string>> RecipeIds;
    std::optional<std::vector<std::string>> BlueprintIds;
    REFLECTED
};
}
