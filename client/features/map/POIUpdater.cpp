/*
 * Finds points of interest around the local player, reports those he reaches and keeps the nearest
 * of the others as the nearby one. SearchPOIProp collects the props in range and hands the
 * unexplored ones to TryExplorePOI, which decides by distance. Reached places wait in
 * _justFoundPOIs until AddPOI enters them among the explored. NearbyPOIUpdated fires when the
 * nearby place changes.
 */
#include "map/POIUpdater.h"

#include "core/LayerHelper.h"
#include "engine/objects/SceneObject.h"
#include "gamedata/Constants.h"
#include "interaction/InteractionSystem.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "progression/StatisticsSystem.h"
#include "start/GameManager.h"
#include "world/ImmovableBase.h"

namespace Logic::Map {

namespace {
// In world units.
constexpr float DistanceForExplore = 500;
constexpr float DistanceForNearby = 1600;
// Wider than DistanceForNearby because ports count as nearby at whatever distance they are found.
// With a bonus of 200 the search reaches 3400: a port at 3000 counts, but another place must be
// within 1800.
constexpr float DistanceForSearch = 3200;

// Some players see farther than others.
float Bonus() {
    return StatisticsSystem::Instance().GetModifier("poi_discover_plus", 0);
}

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
        .Send(Messages::GetPOICount{GameManager::Region.Id})
        .On<Messages::POICount>(_owner, [this](const Messages::POICount& count) { _count = count; });
}

void POIUpdater::ClearNearby() {
    // Listeners hear of it only if there was a nearby place to clear.
    if (std::exchange(_nearbyPOI, {}))
        NearbyPOIUpdated(_nearbyPOI);
}

bool POIUpdater::AddPOI(const Point2& tile, PointOfInterest type) {
    // From here on _exploredPOIs keeps the tile out of the search, so the mark is no longer
    // needed. The result is false for a tile already known.
    _justFoundPOIs.erase({tile.x, tile.y});
    return _exploredPOIs.emplace(Tile(tile.x, tile.y), type).second;
}

void POIUpdater::SearchPOIProp() {
    const auto& constants = Yaml::Constants::Instance();
    if (!PlayerBehavior::LocalPlayer || !constants)
        return;
    InteractionSystem::Objects found;
    InteractionSystem::GetNearObjects(PlayerBehavior::LocalPlayer->CurrentPosition(), Utils::LayerHelper::PropMask,
                                      DistanceForSearch + Bonus(), &InteractionSystem::PropInteractionObjectFilter,
                                      found);
    // Emptied first, so that the nearest is chosen from this search alone; the old value serves to
    // tell whether anything changed.
    const auto before = std::exchange(_nearbyPOI, {});
    for (const engine::SceneObject* object : found) {
        const auto* place = object->Get<ImmovableBase>();
        const auto* info = place ? constants->NaturalComponents.Find(place->EntityType) : nullptr;
        if (info && !_exploredPOIs.contains({place->WorldTile.x, place->WorldTile.y}))
            TryExplorePOI(*place, info->POIType);
    }
    if (_nearbyPOI != before)
        NearbyPOIUpdated(_nearbyPOI);
}

void POIUpdater::TryExplorePOI(const ImmovableBase& place, PointOfInterest type) {
    const float distance = DistanceTo(place.Center());
    if (distance <= DistanceForExplore) {
        // The insertion succeeds once per tile, so a player who stays within 500 does not send the
        // message with each search.
        if (_justFoundPOIs.emplace(place.WorldTile.x, place.WorldTile.y).second)
            SendExplorePOIMsg(place, type);
    } else if (type == PointOfInterest::Port || distance <= DistanceForNearby + Bonus()) {
        // The nearer place wins, and at equal distance the later one found.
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
