#pragma once

#include <map>
#include <string>
#include <vector>

#include "messages/buildings/Artifact.h"
#include "testservers/Belongings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Who dies leaves some of his things there, in a bundle that lies for a while for whoever comes.
class LossRules : public Rules {
public:
    explicit LossRules(GameServer& server) : _server(server) {}

    void LeaveThings(Session& session);  // where he is; newcomers keep theirs

    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnTakeOut(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) override;
    void OnPoll() override;

private:
    struct Bundle {
        Messages::AppearArtifact Look;
        std::string RegionId;
        Belongings::Items Things;
        double LiesUntil = 0;
    };

    Belongings::Items PickFrom(const Session& session) const;
    Point2 RoomFor(const Session& session) const;
    template <class T>
    void TellAround(const Bundle& bundle, const T& message) const;
    void Remove(const std::string& id);

    GameServer& _server;
    std::map<std::string, Bundle> _bundles;  // by id
    int _made = 0;
};
}
