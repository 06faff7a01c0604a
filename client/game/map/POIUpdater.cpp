/*
 * Sorts the immovable things around the local player by distance into places to report and one
 * place to hint at. SearchPOIProp drives it: it collects objects, works out their type and passes
 * over tiles in _exploredPOIs, save for cracks, which are looked at again. An OK to a report
 * raises GetExploredPOIsRequested and leaves the explored map alone; tiles get there through
 * AddPOI. Init forgets the explored and reported tiles and asks for the island's counts.
 */
#include "map/POIUpdater.h"

#include <tuple>

#include "buildings/Artifact.h"
#include "core/LayerHelper.h"
#include "core/Session.h"
#include "engine/objects/SceneObject.h"
#include "gamedata/Constants.h"
#include "interaction/InteractionSystem.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "progression/StatisticsSystem.h"
#include "world/ImmovableBase.h"

namespace Logic::Map {

namespace {
// In world units.
constexpr float DistanceForExplore = 500;
constexpr float DistanceForNearby = 1600;
constexpr float DistanceForSearch = 3200;

// Some players see farther than others.
float Bonus() {
    return StatisticsSystem::Instance().GetModifier("poi_discover_plus", 0);
}

// Finds the ImmovableBase that a hit object belongs to. SearchPOIProp relies on this when it
// dereferences Get<ImmovableBase>() on what was found.
engine::SceneObject* PlaceOf(engine::SceneObject& object) {
    const auto* place = object.GetInParent<ImmovableBase>();
    return place ? &place->Object() : nullptr;
}

// Needs a local player; SearchPOIProp checks for one before it gets here.
float DistanceTo(const engine::Vec3& place) {
    return glm::distance(PlayerBehavior::LocalPlayer->CurrentPosition(), place);
}
}

void POIUpdater::Init() {
    _exploredPOIs.clear();
    _justFoundPOIs.clear();
    ClearNearby();
    GetExploredPOIsRequested();
    Connections::Frontend()
        .Ask(Messages::GetPOICount{Session::Region.Id})
        .On<Messages::POICount>(_owner, [this](const Messages::POICount& count) { _count = count; });
}

void POIUpdater::ClearNearby() {
    if (std::exchange(_nearbyPOI, {}))
        NearbyPOIUpdated(_nearbyPOI);
}

// Settles a reported tile. One that is known already keeps its first type and gives false.
bool POIUpdater::AddPOI(const Point2& tile, PointOfInterest type) {
    _justFoundPOIs.erase({tile.x, tile.y});
    return _exploredPOIs.emplace(Tile(tile.x, tile.y), type).second;
}

void POIUpdater::SearchPOIProp() {
    const auto& constants = Yaml::Constants::Instance();
    if (!PlayerBehavior::LocalPlayer || !constants)
        return;
    InteractionSystem::Objects found;
    InteractionSystem::GetNearObjects(PlayerBehavior::LocalPlayer->CurrentPosition(), Utils::LayerHelper::PropMask,
                                      DistanceForSearch + Bonus(), &PlaceOf, found);
    // Starting from none lets a place that is now out of reach drop out; the old value tells
    // whether there is news for the listeners.
    const auto before = std::exchange(_nearbyPOI, {});
    for (const engine::SceneObject* object : found) {
        const auto& place = *object->Get<ImmovableBase>();
        if (const auto* building = dynamic_cast<const Artifact*>(&place))
            NearbyBuildingFound(*building);
        else if (const auto* info = constants->NaturalComponents.Find(place.EntityType))
            NearbyPOIFound(place, info->POIType);
    }
    if (_nearbyPOI != before)
        NearbyPOIUpdated(_nearbyPOI);
}

void POIUpdater::NearbyPOIFound(const ImmovableBase& place, PointOfInterest type) {
    if (!_exploredPOIs.contains({place.WorldTile.x, place.WorldTile.y}))
        TryExplorePOI(place, type);
}

void POIUpdater::NearbyBuildingFound(const Artifact& building) {
    if (building.ArtifactState.Crack)
        NearbyCrackFound(building);
    if (building.BlueprintId == "dock")
        NearbyPOIFound(building, PointOfInterest::Port);
    else if (building.BlueprintId == "neutral_warphole" || building.BlueprintId == "cargo_warphole_in")
        NearbyPOIFound(building, PointOfInterest::CargoWarphole);
}

// The server hears again of a known crack when it has opened or closed since.
void POIUpdater::NearbyCrackFound(const Artifact& crack) {
    const Tile tile(crack.WorldTile.x, crack.WorldTile.y);
    if (!_exploredPOIs.contains(tile))
        return TryExplorePOI(crack, PointOfInterest::Crack);
    const auto& [since, until] =
        std::tie(crack.ArtifactState.Crack->ActivatedSince, crack.ArtifactState.Crack->ActivatedUntil);
    const double now = Connections::Frontend().GetBufferedServerTime();
    // With since 100 and until 200, it is open at 100 and closed at 200. A missing bound counts as
    // closed.
    const bool isOpen = since && until && *since <= now && now < *until;
    const auto known = _justRefreshedCracks.find(tile);
    if (known != _justRefreshedCracks.end() && known->second == isOpen)
        return;
    // Noted before the answer comes, so that the next search doesn't send the same state again.
    _justRefreshedCracks[tile] = isOpen;
    SendExplorePOIMsg(crack, PointOfInterest::Crack);
}

// Up to 500 units a place is reported; beyond that it competes for the hint, within 1600 plus the
// bonus. With a bonus of 200 that is 1800, while ports count as far as the search goes, 3400. The
// bonus doesn't widen the range for reports.
void POIUpdater::TryExplorePOI(const ImmovableBase& place, PointOfInterest type) {
    const float distance = DistanceTo(place.Center());
    if (distance <= DistanceForExplore) {
        // The tile stays in the set until AddPOI or Init removes it, so further searches nearby
        // don't repeat the report.
        if (_justFoundPOIs.emplace(place.WorldTile.x, place.WorldTile.y).second)
            SendExplorePOIMsg(place, type);
    } else if (type == PointOfInterest::Port || distance <= DistanceForNearby + Bonus()) {
        if (!_nearbyPOI || DistanceTo(_nearbyPOI->Position) >= distance)
            _nearbyPOI = {type, place.Center()};
    }
}

void POIUpdater::SendExplorePOIMsg(const ImmovableBase& place, PointOfInterest type) {
    Connections::Frontend()
        .Send(Messages::ExplorePOI{.Tile = place.WorldTile, .Type = type, .EntityType = place.EntityType})
        .On<Messages::OK>(_owner, [this](const Messages::OK&) { GetExploredPOIsRequested(); });
}
}
