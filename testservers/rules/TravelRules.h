#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "messages/world/Points.h"
#include "shared/Teleport.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class LossRules;
class MapRules;
class SurvivalRules;

// Ways to places far away: through warpholes, home and back, and over the sea to other islands. The long ones cost
// money.
class TravelRules : public Rules {
public:
    TravelRules(GameServer& server, const MapRules& map, SurvivalRules& bodies, LossRules& losses);

    void SailTo(Session& session, const std::string& regionId);  // stays when there is no such island

    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;
    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    void OnPoll() override;

private:
    struct Trip {
        Session* Player = nullptr;
        Messages::RegionTile To;
        Shared::Teleport::TeleportType Type = Shared::Teleport::TeleportType::Invalid;
        double At = 0;
    };

    void AnswerWarps();
    void AnswerVoyages();
    void AnswerTheDead();
    void AnswerRecommendations();
    void Warp(Session& session, Messages::RegionTile to, Shared::Teleport::TeleportType type, std::uint32_t request);
    void Arrive(const Trip& trip);
    bool Pay(Session& session, std::int64_t price, std::uint32_t request);  // tells him when he can't
    Messages::Region FindRegion(const std::string& id) const;
    void ReturnTo(Session& session, Messages::RegionTile place, Shared::Teleport::TeleportType type,
                  std::uint32_t request);  // from where he knows the way back
    void VisitEstate(Session& session, const std::string& ownerId, Shared::Estate::OwnerType type,
                     std::uint32_t request);
    const Buildings::Building* HouseOf(const std::string& player) const;  // null for who lives nowhere
    Messages::RegionTile HomeOf(const std::string& player) const;
    void TellPoints(Session& session);

    GameServer& _server;
    const MapRules& _map;
    SurvivalRules& _bodies;
    LossRules& _losses;
    std::vector<Trip> _trips;                         // those that have begun
    std::map<std::string, Messages::Points> _points;  // by player
    std::map<std::string, Messages::Region> _found;   // islands that players were told of, by id
};
}
