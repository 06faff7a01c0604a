/*
 * Declares the cargo service, which keeps its stations and running occupations in memory and
 * advances them when it is polled or asked.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "messages/buildings/Cargo.h"
#include "testservers/Tribes.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct ReceiveCargoImmediately;
}
namespace R7Network {
struct PacketHeader;
}

namespace TestServers {

class GameServer;

// Warpholes that carry things home, and the stations where they arrive. A tribe can take the warphole for its base.
class CargoRules : public Rules {
public:
    explicit CargoRules(GameServer& server);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    // The things are sought in the stations the player may use, whatever owner is named.
    bool OnTakeOut(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) override;
    void OnPoll() override;

private:
    struct Occupation {
        std::string PlayerId;
        Point2 Tile;
        // Server time at which the attempt is decided; an entry stays in the list until a poll
        // reaches it.
        double Until = 0;
    };

    void AnswerCargo();
    void Hurry(Session& session, const Messages::ReceiveCargoImmediately& request,
               const R7Network::PacketHeader& header);
    void AnswerTribes();
    void ShareTax(int fee);
    bool CanOccupy(const Tribes::Tribe& tribe) const;
    void Announce(const Tribes::Tribe& owner);
    std::vector<std::string> OwnersFor(const std::string& playerId) const;
    Messages::CargoReceiver ReceiverOf(const std::string& owner);
    // Use this instead of reading _stations directly, or landed things still count as travelling
    // and the sizes are out of date.
    Messages::ReceivedItems& Arrived(const std::string& owner);

    GameServer& _server;
    std::map<std::string, Messages::ReceivedItems> _stations;  // by player or tribe
    std::vector<Occupation> _occupations;                      // that go on
};
}
