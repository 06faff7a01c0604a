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
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    for (const Inhabitant& person : Inhabitants)
        for (const std::string& note : person.Notes)
            Notes.Contents.push_back({note,
                                      {person.Player.Freq, person.Player.Name},
                                      person.Player.EntityId,
                                      now - 3600 * (1.0 + std::ssize(Notes.Contents))});
}

const Inhabitant* Society::Find(const std::string& id) const {
    if (const auto made = Players.find(id); made != Players.end())
        return &made->second;
    const auto found = std::ranges::find(Inhabitants, id, [](const auto& person) { return person.Player.EntityId; });
    return found == Inhabitants.end() ? nullptr : &*found;
}

void Society::Meet(Player::PlayerInfoJson player) {
    if (const Inhabitant* known = Find(player.EntityId))
        player.Freq = known->Player.Freq;
    else
        player.Freq = 1 + static_cast<int>(std::hash<std::string>()(player.EntityId) % 9998);
    if (player.Name.empty())
        player.Name = NameOf(player.EntityId);
    const std::string id = player.EntityId;
    _travellers[id] = {.Player = std::move(player)};
}

void Society::Part(const std::string& playerId) {
    if (const auto known = _travellers.find(playerId); known != _travellers.end())
        known->second.Online = false;
}

const Inhabitant* Society::Know(const std::string& id) const {
    const auto known = _travellers.find(id);
    return known == _travellers.end() ? Find(id) : &known->second;
}

std::string Society::NameOf(const std::string& id) const {
    const Inhabitant* person = Know(id);
    return person ? person->Player.Name : id;
}

int Society::FreqOf(const std::string& id) const {
    const Inhabitant* person = Know(id);
    return person ? person->Player.Freq : 0;
}
}
