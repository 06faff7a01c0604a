#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "messages/social/Party.h"
#include "messages/social/Social.h"
#include "player/PlayerInfo.h"
#include "shared/Chat.h"

namespace TestServers {

// Somebody who lives on the islands without a client. His words stand in the world's document "people".
struct Inhabitant {
    Player::PlayerInfoJson Player;
    bool Online = true;
    std::vector<std::string> Lines;    // what he says to the island by himself
    std::vector<std::string> Answers;  // what he says to others
    std::vector<std::string> Notes;    // what he has left on the island's board
    REFLECTED
};

// Who knows whom. The game server and the chat server both change it.
class Society {
public:
    Society();

    std::vector<Inhabitant> Inhabitants;
    std::map<std::string, Inhabitant> Players;  // who have a client, by id; an inhabitant whom one plays is here, too
    void Meet(Player::PlayerInfoJson player);   // he comes into the world
    void Part(const std::string& playerId);

    // Of everybody.
    const Inhabitant* Find(const std::string& id) const;  // null for a stranger
    std::string NameOf(const std::string& id) const;
    int FreqOf(const std::string& id) const;

    // What they have left on the island's board.
    struct Note {
        struct Writer {
            int Freq = 0;
            std::string Name;
            REFLECTED
        };
        std::string Content;
        Writer RadioId;
        std::string Id;
        double At = 0;
        REFLECTED
    };
    struct Board {
        std::vector<Note> Contents;
        REFLECTED
    };
    Board Notes;

    // Whether one hears what the other says in a channel: islands, tribes and parties keep to themselves.
    bool IsHeard(Shared::Chat::ChannelType channel, const std::string& speaker, const std::string& listener) const;
    void Join(const std::string& playerId, const Player::PlayerClanInfoJson& clan);  // empty for none
    std::map<std::string, std::string> Parties;                                      // the leader of each player's

    // How those of a player's party are doing, by his id. The game server writes it, the chat server passes it on.
    std::map<std::string, std::vector<Messages::PartierStatus>> PartyNews;

    // Players whose tribes have changed, for the chat server to tell them.
    std::set<std::string> TribeNews;
    std::set<std::string> TribeEffectNews;  // it has researched something that they feel
    std::set<std::string> TribeRewardNews;  // it has earned something for them

    Messages::Social& Of(const std::string& playerId) { return _relations[playerId]; }

private:
    std::map<std::string, Messages::Social> _relations;
};
}
