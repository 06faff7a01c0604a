#include "testservers/Society.h"

#include <algorithm>

#include "engine/types/Reflect.h"
#include "testservers/World.h"

namespace TestServers {

REFLECT(Inhabitant, Player, Online, Lines, Answers)

Society::Society() : Inhabitants(World::Read<std::vector<Inhabitant>>("/people")) {}

const Inhabitant* Society::Find(const std::string& id) const {
    if (const auto made = Players.find(id); made != Players.end())
        return &made->second;
    const auto found = std::ranges::find(Inhabitants, id, [](const auto& person) { return person.Player.EntityId; });
    return found == Inhabitants.end() ? nullptr : &*found;
}

std::string Society::NameOf(const std::string& id) const {
    const Inhabitant* person = Find(id);
    return person ? person->Player.Name : id;
}
}
