/*
 * Keeps everybody the servers know, the inhabitants from the world's documents and the players who
 * come and go, and answers who somebody is and who hears whom. Lookups go through one search that
 * tries the players first, so a player's record hides the inhabitant with the same id. Tribe and
 * presence are written only to players' records, and the hearing rule reads region, tribe and
 * party from the same state.
 */
#include "testservers/Society.h"

#include <algorithm>
#include <chrono>
#include <functional>

#include "engine/types/Reflect.h"
#include "testservers/World.h"

namespace TestServers {

REFLECT(Inhabitant, Player, Online, Lines, Answers, Notes)
REFLECT(Society::Note::Writer, Freq, Name)
REFLECT(Society::Note, Content, RadioId, Id, At)
REFLECT(Society::Board, Contents)

Society::Society() : Inhabitants(World::Read<std::vector<Inhabitant>>("/people")) {
    // Wall-clock seconds. Each note is dated an hour before the previous one: the first gets now -
    // 3600, the second now - 7200.
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    for (const Inhabitant& person : Inhabitants)
        for (const std::string& note : person.Notes)
            Notes.Contents.push_back({note,
                                      {person.Player.Freq, person.Player.Name},
                                      person.Player.EntityId,
                                      now - 3600 * (1.0 + std::ssize(Notes.Contents))});
}

// The pointer leads into Players or Inhabitants, so it holds only while that entry stays in place.
const Inhabitant* Society::Find(const std::string& id) const {
    if (const auto player = Players.find(id); player != Players.end())
        return &player->second;
    const auto found = std::ranges::find(Inhabitants, id, [](const auto& person) { return person.Player.EntityId; });
    return found == Inhabitants.end() ? nullptr : &*found;
}

// Freq and ReturningRegion of a known id win over what the caller brings, so somebody who returns
// keeps them.
void Society::Meet(Player::PlayerInfoJson player) {
    if (const Inhabitant* known = Find(player.EntityId)) {
        player.Freq = known->Player.Freq;
        player.ReturningRegion = known->Player.ReturningRegion;
    } else {
        // Derived from the id, so a stranger gets a number from 1 to 9998 and never the 0 that
        // FreqOf answers for nobody.
        player.Freq = 1 + static_cast<int>(std::hash<std::string>()(player.EntityId) % 9998);
    }
    if (player.Name.empty())
        player.Name = NameOf(player.EntityId);
    // Copied first, because the assignment below moves the player, and his EntityId with him,
    // before the key is looked up.
    const std::string id = player.EntityId;
    Players[id] = {.Player = std::move(player)};
}

// The record stays, so NameOf and FreqOf still know him.
void Society::Part(const std::string& playerId) {
    if (const auto player = Players.find(playerId); player != Players.end())
        player->second.Online = false;
}

std::string Society::NameOf(const std::string& id) const {
    const Inhabitant* person = Find(id);
    return person ? person->Player.Name : id;
}

int Society::FreqOf(const std::string& id) const {
    const Inhabitant* person = Find(id);
    return person ? person->Player.Freq : 0;
}

void Society::Join(const std::string& playerId, const Player::PlayerClanInfoJson& clan) {
    if (const auto player = Players.find(playerId); player != Players.end())
        player->second.Player.Clan = clan;
}

bool Society::IsHeard(Shared::Chat::ChannelType channel, const std::string& speaker,
                      const std::string& listener) const {
    using Shared::Chat::ChannelType;
    if (channel == ChannelType::Region) {
        const auto islandOf = [this](const std::string& id) {
            const Inhabitant* person = Find(id);
            return person && person->Player.Region ? person->Player.Region->Id : std::string();
        };
        const std::string there = islandOf(speaker), here = islandOf(listener);
        // An unknown island on either side doesn't silence anybody.
        return there == here || there.empty() || here.empty();
    }
    const auto groupOf = [&](const std::string& id) {
        if (channel == ChannelType::Party) {
            const auto party = Parties.find(id);
            return party == Parties.end() ? std::string() : party->second;
        }
        const Inhabitant* person = Find(id);
        return person ? person->Player.Clan.ClanId : std::string();
    };
    const bool isClosed =
        channel == ChannelType::Clan || channel == ChannelType::ClanWar || channel == ChannelType::Party;
    // Two players without a tribe or party have equal but empty groups, and still don't hear each
    // other.
    return !isClosed || speaker == listener || (!groupOf(speaker).empty() && groupOf(speaker) == groupOf(listener));
}
}
