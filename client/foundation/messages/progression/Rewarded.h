/*
 * Tells the client what was earned and why. Rewarded joins the two: its variant holds at most one
 * effect, the cause, and its RewardInfo holds the payout. The effects are plain structs that start
 * with the same `Type` field, which is Invalid until somebody sets it, so code should choose by
 * the variant's alternative. ExpGained stands apart from this and reports experience alone.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/entities/Taming.h"
#include "messages/progression/Offer.h"
#include "messages/progression/RewardInfo.h"
#include "messages/progression/Skill.h"
#include "net/ServerText.h"
#include "shared/Faction.h"
#include "shared/Item.h"
#include "shared/Skill.h"
#include "shared/System.h"

namespace Messages {

// What earned a reward. The structure tells the effects apart; their `Type` is only carried along.

struct HuntRewardEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    OptionalServerText TargetAnimal;
    std::int32_t TargetEntityType = 0;
    REFLECTED_MESSAGE(2061)
};

struct LevelUpEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    std::int32_t Level = 0;
    REFLECTED_MESSAGE(2062)
};

struct SkillRewardEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    Skill LearnedSkill;
    REFLECTED_MESSAGE(2063)
};

struct CategoryLevelUpRewardEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    // A map, so one effect can report several categories at once.
    engine::OrderedMap<Shared::Skill::Category, std::int32_t> ChangedLevels;
    REFLECTED_MESSAGE(2064)
};

struct OfferCompletedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    TodoTemplate Offer;
    // Empty when no new offer comes with the completed one, so test it before reading.
    std::optional<TodoTemplate> NewOffer;
    REFLECTED_MESSAGE(2066)
};

struct FactionLevelUpEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    // The field has the same name as its type, which is why the type is written with its full
    // path.
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    OptionalServerText LevelName;
    REFLECTED_MESSAGE(2068)
};

struct MissionCompletedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    std::string MissionId;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(2078)
};

struct ExplorePOIEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    OptionalServerText PoiName;
    REFLECTED_MESSAGE(2079)
};

// An item or a building was repaired.
struct RepairEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    Shared::Item::Result Result = Shared::Item::Result::Invalid;
    // Both ids are optional, and the type itself allows both or neither to be set; test each
    // before reading.
    std::optional<std::string> ItemId;
    std::optional<std::string> EntityId;
    REFLECTED_MESSAGE(2082)
};

struct AdviceCompletedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    std::string TitleId;
    REFLECTED_MESSAGE(2083)
};

// Has no field but `Type`, like the two effects below. The C++ type and the message number are
// what set the three apart.
struct AttendanceTakenEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    REFLECTED_MESSAGE(2084)
};

// The attachments of mails were taken out.
struct AttachmentReceivedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    REFLECTED_MESSAGE(20841)
};

// The day's first mission earned a reward of its own.
struct DailyMissionCompletedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    REFLECTED_MESSAGE(19843572)
};

struct Rewarded {
    // std::monostate comes first, so a default-constructed Rewarded holds no effect, and a visitor
    // has to handle that case too. std::get throws if asked for an alternative that is not the one
    // held.
    std::variant<std::monostate, TamingCompletedEffect, HuntRewardEffect, LevelUpEffect, SkillRewardEffect,
                 CategoryLevelUpRewardEffect, OfferCompletedEffect, FactionLevelUpEffect, MissionCompletedEffect,
                 ExplorePOIEffect, RepairEffect, AdviceCompletedEffect, AttendanceTakenEffect, AttachmentReceivedEffect,
                 DailyMissionCompletedEffect>
        Effect;
    RewardInfo Reward;
    REFLECTED_MESSAGE(2065)
};

struct ExpGained {
    std::int32_t Exp = 0;
    std::int32_t BonusExp = 0;
    REFLECTED_MESSAGE(3707)
};

// Nothing carries it.
struct RewardEffect {
    // The struct shares its name with the enum, so inside this namespace the enum needs its full
    // path.
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    REFLECTED
};
}
