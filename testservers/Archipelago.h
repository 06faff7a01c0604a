#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "messages/world/Region.h"
#include "shared/System.h"

namespace TestServers {

// A tile, as documents have it: [x, y].
struct Spot : Point2 {
    using Point2::Point2;
};

struct Place {
    Shared::System::PointOfInterest Type = Shared::System::PointOfInterest::Invalid;
    Spot Tile;
    bool IsKnown = false;  // to everybody, from the beginning
    REFLECTED
};

// An island that ships sail to.
struct Isle {
    std::string Id;
    std::string Terrain;
    std::string Template;
    std::string Name;
    int Price = 0;  // in T-Stones, of the voyage
    Spot Landing;
    std::optional<Spot> Cargo;  // its warphole for cargo, where players built none
    std::vector<Place> Places;
    engine::OrderedMap<std::string, bool> Biocoms;  // with whether they are discovered
    engine::OrderedMap<int, bool> Animals;
    REFLECTED

    Messages::Region Region() const;
};

// The islands of the world, as world/voyages.json has them.
namespace Archipelago {
const std::vector<Isle>& All();
const Isle* Find(std::string_view id);
const Isle* OfTemplate(std::string_view id);
const Isle& Like(const Messages::Region& region);  // islands that players find are like those of their template
Shared::Region::Role RoleOf(const std::string& templateId);
}
}
