#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "messages/buildings/Estate.h"
#include "testservers/rules/Rules.h"

namespace R7Network {
struct PacketHeader;
}

namespace TestServers {

class GameServer;

// Whose land it is. A player may declare an estate, make it larger and smaller, and pay in advance for it; his
// neighbour is there already.
class EstateRules : public Rules {
public:
    explicit EstateRules(GameServer& server);

    bool IsOfHome() const override { return true; }
    void OnChunk(Session& session, const Point2& chunk) override;

private:
    struct Estate {
        Messages::EstateLicense License;
        std::vector<Point2> Cells;
    };

    Estate* Find(const std::string& id);
    Estate* OwnedBy(const std::string& playerId);
    const Estate* At(const Point2& cell) const;
    void Declare(Session& session, const Messages::DeclareEstate& message, std::uint32_t request);
    bool Charge(Session& session, std::int64_t amount, std::uint32_t request);  // tells him when he can't pay
    void Pay(Estate& estate, std::int64_t amount);  // or keep what is left, for another size
    void Tell(Session& session, Estate& estate, std::uint32_t request);
    void TellRegion(Session& session);
    void Return(Session& session, std::uint32_t request);

    GameServer& _server;
    std::map<std::string, Estate> _estates;
    std::map<std::string, int> _largestSizes;  // by player
    std::map<std::string, Point2> _chunks;     // where each player is
};
}
