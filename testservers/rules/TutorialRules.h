#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "messages/buildings/TutorialBoat.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class TravelRules;

// The way on from the islands where new players begin: a raft that they build on the first one, a balloon on the next.
// Who comes to the raft builds it with
// the others; somebody helps who works alone.
class TutorialRules : public Rules {
public:
    TutorialRules(GameServer& server, TravelRules& travel);

    void OnEnter(Session& session) override;
    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;

private:
    void ShowRaft(Session& session);
    void ShowBalloon(Session& session);
    void Join(const std::string& playerId);
    void Leave(Session& session);
    void PutIn(Session& session, Messages::TutorialSession& crew,
               const Messages::PutMaterialsIntoTutorialBoat& request);
    void Put(Messages::TutorialSession& crew, const std::string& slot, const std::string& who, const std::string& thing,
             int count);
    bool IsComplete(const Session& session);
    Messages::TutorialSession* CrewOf(const std::string& playerId);  // null for who doesn't build
    void TellCrews();

    GameServer& _server;
    TravelRules& _travel;
    std::vector<Messages::TutorialSession> _crews;          // at the raft
    std::map<std::string, std::vector<std::string>> _gone;  // who has left each crew, by its id
    int _crewCount = 0;
    std::set<std::string> _chestOpened;  // players who have looked into what the sea has left
    std::set<std::string> _atTheShore;   // players who see how they can go on
};
}
