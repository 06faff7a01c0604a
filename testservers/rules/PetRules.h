#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "messages/entities/Pet.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Item;
}

namespace TestServers {

class GameServer;

// The tamed animals of the players. Newcomers have none yet; one at a time may be out with its owner. They get
// hungry, can be ridden and fed, and come back to life for something to eat. Who beats a wild one of these kinds
// catches it.
class PetRules : public Rules {
public:
    explicit PetRules(GameServer& server);

    // A pet goes into a cage, and out again. Null for one that isn't his, or is in a cage already.
    const Messages::Pet* PutInCage(Session& session, std::string_view id, const Messages::CageInfo& cage);
    const Messages::Pet* TakeOutOfCage(Session& session, std::string_view id);

    Messages::Pet* PetAtHand(Session& session);  // the one that is out; null for none
    bool WouldFight(const Messages::Pet& pet) const;

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    bool OnUse(Session& session, const Messages::Item& item) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Pets = std::vector<Messages::Pet>;

    Pets& PetsOf(const Session& session);
    Messages::Pet* Find(Session& session, std::string_view id);
    Messages::Pet Tame(const Session& session, std::uint16_t kind);
    void Appear(const Messages::Pet& pet, Session& session);
    void GoOut(Session& session, Messages::Pet& pet);
    void GoHome(Session& session, Messages::Pet& pet);
    void Ride(Session& session, Messages::Pet* pet);  // null to get off
    void SetLife(Messages::Pet& pet, float life);
    void SetHungry(Messages::Pet& pet, float food);

    GameServer& _server;
    std::map<std::string, Pets> _pets;  // by player
    int _tamed = 0;
};
}
