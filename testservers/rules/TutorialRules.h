#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "messages/buildings/TutorialBoat.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class TravelRules;

// The way on from the islands where new players begin: a raft that they build on the first one, a balloon on the next.
// Somebody helps with the raft, so that nobody has to wait for others.
class TutorialRules : public Rules {
public:
    TutorialRules(GameServer& server, TravelRules& travel);

    void OnEnter(Session& session) override;
    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;

private:
    void ShowRaft(Session& session);
    void ShowBalloon(Session& session);
    void PutIn(Session& session, const Messages::PutMaterialsIntoTutorialBoat& request);
    void Put(Session& session, const std::string& slot, const std::string& who, const std::string& thing, int count);
    bool IsComplete(const Session& session) const;
    Messages::TutorialBoatSessions CrewsOf(const Session& session) const;

    GameServer& _server;
    TravelRules& _travel;
    std::map<std::string, Messages::TutorialSession> _crews;  // by player
    std::set<std::string> _atTheShore;                        // players who see how they can go on
};
}
