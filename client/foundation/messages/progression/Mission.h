#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/RewardInfo.h"
#include "net/ServerText.h"
#include "shared/Faction.h"

namespace Messages {

struct MissionToDo {
    std::string Id;
    Shared::Faction::MissionTodoType Type = Shared::Faction::MissionTodoType::Invalid;
    OptionalServerText Label;
    Shared::Faction::MissionTodoOrder Order = Shared::Faction::MissionTodoOrder::Invalid;
    std::int32_t Progress = 0;
    std::int32_t GoalCount = 0;
    OptionalServerText Tooltip;
    std::optional<Point2> Destination;
    REFLECTED
};

// A reward on top, for a limited number of missions in a period.
struct MissionBonusReward {
    RewardInfo Rewards;
    std::int32_t LeftCount = 0;
    std::int32_t MaxCount = 0;
    double ValidUntil = 0;
    REFLECTED
};

// The mission that a faction offers, or that the player has begun.
struct Mission {
    std::string Id;
    std::string RegionId;
    Shared::Faction::FactionType Faction = Shared::Faction::FactionType::Invalid;
    OptionalServerText Subject;
    OptionalServerText Description;
    std::vector<MissionToDo> Todos;
    std::optional<RewardInfo> Reward;
    std::optional<MissionBonusReward> BonusReward;
    std::optional<double> StartedAt;
    std::optional<std::int32_t> TimeLimit;  // seconds
    REFLECTED
};

struct GetMissions {
    REFLECTED_MESSAGE(3620)
};

// All missions of the player, at most one for each faction.
struct MissionInfos {
    std::vector<Mission> Missions;
    engine::OrderedMap<Shared::Faction::FactionType, double> MissionActivatesAt;  // when a faction offers the next one
    std::optional<engine::OrderedMap<Shared::Faction::FactionType, OptionalServerText>> RecommendFailReasons;
    std::uint8_t ShuffleCount = 0;    // shuffles left at `ShuffleAt`
    std::optional<double> ShuffleAt;  // from when spent shuffles come back
    REFLECTED_MESSAGE(3622)
};

// The requests below name the thing in the world at which the player asks for missions.

struct RecommendMissions {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3621)
};

struct AcceptMission {
    std::string EntityId;
    Point2 Tile;
    std::string MissionId;
    REFLECTED_MESSAGE(3623)
};

struct CancelMission {
    std::string MissionId;
    REFLECTED_MESSAGE(3624)
};

// Replaces the mission that a faction offers by another one.
struct ShuffleMission {
    std::string EntityId;
    Point2 Tile;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3627)
};

struct GetRechargeShuffleCost {
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3625)
};

struct RechargeMissionShuffleCount {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3626)
};

// What it costs to get a faction's next mission without waiting for it.
struct GetRecommendMissionCost {
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3628)
};

struct RecommendMissionImmediately {
    std::string EntityId;
    Point2 Tile;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3629)
};

// Nobody sends or handles it.
struct MissionNotAcceptable {
    REFLECTED_MESSAGE(3630)
};

struct CheckSequenceMissionCleared {
    std::string MissionId;
    REFLECTED_MESSAGE(3631)
};

struct SequenceMissionCleared {
    std::string MissionId;
    bool Cleared = false;
    REFLECTED_MESSAGE(3632)
};
}
