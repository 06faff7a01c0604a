#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/GameSystem.h"

namespace Messages {
struct Region;
}

// What the player knows of the island, and of others.
class MapSystem : public GameSystem<MapSystem> {
public:
    // Asked of the server once. One that it does not know has an empty id.
    void GetRegion(const std::string& id, std::function<void(const Messages::Region&)> onRegion);

    MapSystem();
    ~MapSystem() override;

private:
    struct Regions;
    const std::unique_ptr<Regions> _regions;
};
