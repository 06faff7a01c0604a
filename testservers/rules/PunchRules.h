#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "messages/progression/Leaderboard.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// The punching machine: a coin, one blow, and who hit hardest.
class PunchRules : public Rules {
public:
    explicit PunchRules(GameServer& server);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    void OnPoll() override;

private:
    struct Blow {
        std::string PlayerId;
        double At = 0;
    };
    void SendLeaderboards(Session& session) const;

    GameServer& _server;
    std::set<std::string> _machines;  // those that were touched
    std::vector<Messages::LeaderboardContent> _results;
    std::vector<Blow> _blows;  // under way
};
}
