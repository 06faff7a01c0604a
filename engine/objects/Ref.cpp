/*
 * Gives each Referable a numbered place in one shared table, so that a slot and generation kept
 * elsewhere can still be checked after the object is gone. Construction and destruction both raise
 * the generation, and a freed place is used again.
 */
#include "engine/objects/Ref.h"

#include <vector>

namespace engine {

namespace {
struct Place {
    Referable* Object = nullptr;
    std::uint32_t Generation = 0;
};

struct Places {
    std::vector<Place> All;
    std::vector<std::uint32_t> Free;
};

Places& ThePlaces() {
    static Places* places = new Places;  // outlives every object, also those that end with the process
    return *places;
}
}

Referable::Referable() {
    Places& places = ThePlaces();
    if (places.Free.empty()) {
        places.Free.push_back(static_cast<std::uint32_t>(places.All.size()));
        places.All.emplace_back();
    }
    _slot = places.Free.back();
    places.Free.pop_back();
    Place& place = places.All[_slot];
    place.Object = this;
    // A fresh place gives 1, destruction makes it 2 and the next owner gets 3. Live generations
    // are therefore odd, and the 0 of an empty Ref matches none.
    _generation = ++place.Generation;
}

Referable::~Referable() {
    Places& places = ThePlaces();
    places.All[_slot].Object = nullptr;
    ++places.All[_slot].Generation;
    places.Free.push_back(_slot);
}

Referable* Referable::Find(std::uint32_t slot, std::uint32_t generation) {
    const Place& place = ThePlaces().All[slot];
    return place.Generation == generation ? place.Object : nullptr;
}
}
