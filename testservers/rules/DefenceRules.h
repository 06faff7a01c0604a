#pragma once

#include <map>
#include <set>
#include <string>

#include "testservers/Buildings.h"
#include "testservers/rules/AnimalRules.h"

namespace TestServers {

// Buildings that fight: traps, towers and catapults. And what a blow does to a building.
class DefenceRules : public Rules {
public:
    DefenceRules(GameServer& server, AnimalRules& animals);

    bool OnPutIn(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) override;
    void OnPoll() override;
    // "ram": the nearest building takes a blow, or the nearest of a kind: "ram campfire". The fourth brings it down.
    // "lure": an animal runs into the nearest trap.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Building = Buildings::Building;

    bool IsAt(const Session& player, const std::string& catapultId) const;  // he sits there
    void Sit(const Session& session, const std::string& catapultId);        // empty: he gets off
    void Fire(Building& building, const WorldPosition& target);
    void WatchTrap(Building& building);
    void WatchTower(Building& building);
    void Strike(Building& building, const std::string& attackerId);
    Building* Nearest(const Session& session, const std::function<bool(const Building&)>& isMeant);
    float DistanceOf(const Session& player, const Building& building) const;  // in tiles

    GameServer& _server;
    AnimalRules& _animals;
    Buildings& _buildings;
    double _watchAt = 0;
    std::map<std::string, std::set<std::string>> _warned;  // players, by tower
};
}
