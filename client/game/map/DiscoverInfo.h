#pragma once

#include <set>

#include "messages/world/Discovery.h"

namespace engine {
class Component;
}
class AnimalBehavior;

namespace Logic::Map {

// Notices animals of a kind that the player has not met on such islands before, and tells him.
class DiscoverInfo {
public:
    explicit DiscoverInfo(engine::Component& owner) : _owner(owner) {}

    void Init();  // for an island
    void Set(const Messages::DiscoveryInfo& info);
    void Process();  // every frame

private:
    void SearchNearAnimals();
    void Discover(const AnimalBehavior& animal);

    engine::Component& _owner;
    bool _isComplete = true;               // the server knows of no others here
    std::set<int> _discoveredEntityTypes;  // with those that it has been told of
    float _refreshAt = 0;
};
}
