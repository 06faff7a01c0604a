#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "shared/Faction.h"

namespace Logic::Faction {
class Faction;
class MissionToDoCollection;
class MissionToDoUpdater;
}
namespace Messages {
struct AcceptedSupportRewards;
struct Costs;
struct FactionDeliveryCondition;
struct Factions;
struct Mission;
struct MissionInfos;
struct Rewarded;
struct SupportRequests;
}
namespace R7Network {
struct Packet;
}

// How the player stands with the factions of the islands, the missions that he does for them, and what he asks of them
// in return. The server owns all of it: requests change nothing here, its answers do.
class FactionSystem : public GameSystem<FactionSystem> {
public:
    using FactionType = Shared::Faction::FactionType;
    using Faction = Logic::Faction::Faction;

    // Whether a mission waits for the player.
    enum class MissionState { Disabled, Idle, Ready };

    // How often the player may ask for another mission.
    struct MissionShuffleCount {
        std::uint8_t Count = 0;  // at the time
        double ShuffleAt = 0;    // from which on they come back, one after the other; 0 when none is missing

        int Now() const;
        double UntilAll() const;  // seconds; 0 when all are there
        static int Max();
    };

    engine::Signal<MissionState> MissionStateUpdated;
    engine::Signal<Faction&, int> FactionPointChanged;  // by how much it rose
    engine::Signal<> FactionsUpdated;
    engine::Signal<> MissionCompleted;
    engine::Signal<const Messages::Mission&> MissionDetailsWanted;  // the player taps it on the to-do list
    engine::Signal<const std::string&> SupportRequestSucceed;       // has begun
    engine::Signal<> SupportRequestFinished;                        // is done
    engine::Signal<const Messages::AcceptedSupportRewards&> SupportRewardsAccepted;

    MissionShuffleCount ShuffleCount;
    double DailyMissionAvailableAt = 0;  // when the day's first mission earns more again

    Faction* GetFaction(FactionType type) const;  // null for Invalid
    const std::vector<std::unique_ptr<Faction>>& GetFactions() const { return _factions; }
    bool IsFactionEnabled(FactionType type) const;  // the player has met it
    void CheckSequenceMissionCleared(const std::string& missionId, std::function<void(bool)> onResult);

    // Missions. They are asked for at a thing in the world, which the first two arguments name.
    void RecommendMissions(const std::string& entityId, const Point2& tile, std::function<void(bool)> onResult);
    void AcceptMission(const std::string& entityId, const Point2& tile, const std::string& id);
    void CancelMission(const std::string& id);
    void CancelAndRecommendMission(const std::string& id, const std::string& entityId, const Point2& tile);
    void RecommendMissionImmediately(const std::string& entityId, const Point2& tile, FactionType type);
    void ShuffleMission(const std::string& entityId, const Point2& tile, FactionType type);
    void RechargeMissionShuffleCount(const std::string& entityId, const Point2& tile);
    using CostsCallback = std::function<void(const Messages::Costs&)>;
    void GetRecommendMissionImmediatelyCost(FactionType type, CostsCallback onCosts);
    void GetRechargeShuffleCost(FactionType type, CostsCallback onCosts);
    void GetFactionDeliveryConditions(const std::string& entityId, const Point2& tile, FactionType type,
                                      std::function<void(const Messages::FactionDeliveryCondition&)> onCondition);
    void DeliveryItems(const std::string& entityId, const Point2& tile, FactionType type,
                       std::vector<std::string> items);
    static std::shared_ptr<Logic::Faction::MissionToDoCollection> FindFactionToDoCollection(FactionType faction);
    static std::string MissionRewardToString(const Messages::Mission& mission);  // a line for labels

    // Support requests: jobs that a faction does for the player. The callbacks hear whether the server agreed.
    void SendFactionSupportRequest(const std::string& requestId, std::function<void(bool)> onSuccess = {});
    void AcceptSupportRewards(const std::string& requestId, std::function<void(bool)> onSuccess = {});
    void CancelSupportRequest(const std::string& requestId, std::function<void(bool)> onSuccess = {});
    bool IsSupportRequestStarted(FactionType type, const std::string& requestId) const;
    bool IsAllSupportRequestStarted() const;

    FactionSystem();
    ~FactionSystem() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    void OnReady();
    void OnFactions(const Messages::Factions& message);
    void OnMissionInfos(const Messages::MissionInfos& infos);
    void UpdateMissionAvailable();
    void OnRewarded(const Messages::Rewarded& rewarded);

    void OnSupportRequests(const Messages::SupportRequests& message);
    void SetSupportRequestUntil(const std::string& id, std::optional<double> until);
    void UpdateSupportRequestNextUntil();

    std::vector<std::unique_ptr<Faction>> _factions;
    std::unique_ptr<Logic::Faction::MissionToDoUpdater> _missionToDoUpdater;
    float _supportRequestNextUntil = 0;  // game time; 0 when nothing runs
    bool _isMissionInitialized = false;
    bool _isFactionInitialized = false;
    std::optional<std::string> _talksOf;  // the character whose talks are marked as read
};
