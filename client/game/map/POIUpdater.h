#pragma once

#include <map>
#include <optional>
#include <set>
#include <utility>

#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "messages/world/PointOfInterest.h"

namespace engine {
class Component;
}
class Artifact;
class ImmovableBase;

namespace Logic::Map {

// Looks for places worth exploring while the player walks: ports, warpholes, craters and cracks. Those that he comes
// close to are reported to the server; of the others, the nearest one is what the player may look for.
class POIUpdater {
public:
    using PointOfInterest = Shared::System::PointOfInterest;

    struct NearbyPOI {
        PointOfInterest Type = PointOfInterest::Invalid;
        engine::Vec3 Position{0};  // in the scene
        friend bool operator==(const NearbyPOI&, const NearbyPOI&) = default;
    };

    explicit POIUpdater(engine::Component& owner) : _owner(owner) {}

    engine::Signal<> GetExploredPOIsRequested;                         // the server knows of a new one
    engine::Signal<const std::optional<NearbyPOI>&> NearbyPOIUpdated;  // none when there is none

    void Init();           // for an island, or for the same one after a lost connection
    void SearchPOIProp();  // around the player
    void ClearNearby();
    bool AddPOI(const Point2& tile, PointOfInterest type);  // an explored one; false when that is known

    const std::optional<NearbyPOI>& Nearby() const { return _nearbyPOI; }
    int EntireWarpholeCount() const { return _count.WarpholeCount; }
    int EntireCraterCount() const { return _count.CraterCount; }

private:
    using Tile = std::pair<int, int>;

    void NearbyPOIFound(const ImmovableBase& place, PointOfInterest type);
    void NearbyBuildingFound(const Artifact& building);
    void NearbyCrackFound(const Artifact& crack);
    void TryExplorePOI(const ImmovableBase& place, PointOfInterest type);
    void SendExplorePOIMsg(const ImmovableBase& place, PointOfInterest type);

    engine::Component& _owner;
    std::map<Tile, PointOfInterest> _exploredPOIs;
    std::set<Tile> _justFoundPOIs;              // reported, and not confirmed yet
    std::map<Tile, bool> _justRefreshedCracks;  // whether the server was told last that they are open
    std::optional<NearbyPOI> _nearbyPOI;
    Messages::POICount _count;
};
}
