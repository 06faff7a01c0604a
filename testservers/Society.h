#pragma once

#include <map>
#include <string>
#include <vector>

#include "messages/social/Social.h"
#include "player/PlayerInfo.h"

namespace TestServers {

// Somebody who lives on the islands without a client. His words stand in the world's document "people".
struct Inhabitant {
    Player::PlayerInfoJson Player;
    bool Online = true;
    std::vector<std::string> Lines;    // what he says to the island by himself
    std::vector<std::string> Answers;  // what he says to others
    REFLECTED
};

// Who knows whom. The game server and the chat server both change it.
class Society {
public:
    Society();

    std::vector<Inhabitant> Inhabitants;
    std::map<std::string, Inhabitant> Players;  // whom players have made, by id
    const Inhabitant* Find(const std::string& id) const;
    std::string NameOf(const std::string& id) const;

    Messages::Social& Of(const std::string& playerId) { return _relations[playerId]; }

private:
    std::map<std::string, Messages::Social> _relations;
};
}
