#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "testservers/Archipelago.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct DefoggedChunks;
}

namespace TestServers {

class AnimalRules;
class GameServer;

// What players have explored of their islands, and the places there.
class MapRules : public Rules {
public:
    MapRules(GameServer& server, AnimalRules& animals);

    std::vector<Place> KnownPlaces(const std::string& player, const Messages::Region& region) const;

    void OnEnter(Session& session) override;
    void OnPoll() override;

private:
    using Key = std::pair<std::string, std::string>;  // a player and an island

    void AnswerPlaces();
    void AnswerSearches();
    Messages::Region RegionOf(const Session& session, const std::string& id) const;
    Messages::DefoggedChunks Uncovered(const std::string& player, const Messages::Region& region);
    void Explore(const std::string& player, int reach);

    GameServer& _server;
    AnimalRules& _animals;
    std::map<Key, std::set<std::pair<int, int>>> _explored;  // chunks
    std::map<Key, std::set<std::pair<int, int>>> _found;     // tiles of places
    std::map<std::string, std::set<int>> _met;               // kinds of animals, by player
    std::map<std::string, double> _searchedAt;               // by player
};
}
