#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "messages/world/PointOfInterest.h"
#include "messages/world/Points.h"
#include "shared/Region.h"

namespace ExploreData {
struct Route;
}
namespace Logic::Map {
class DiscoverInfo;
class POIUpdater;
}
namespace R7Network {
class ReplyMessageHandlerRegistrar;
}
namespace TimerData {
class PredictTimer;
}
namespace Yaml {
class RegionTemplate;
}
class Artifact;
class PlayerBehavior;

// What the player knows of the island and of others: his own points, the places that he has explored, with their
// markers on the map; and his ways to places far away.
//
// Warps, returns and trips go through TryWarp: it asks before unstable items are lost, gets the player off his mount
// and lets him show the motion of warping until the server answers.
class MapSystem : public GameSystem<MapSystem> {
public:
    using WarpRequest = std::function<R7Network::ReplyMessageHandlerRegistrar()>;  // sends it, when it is time
    using OnRoutes = std::function<void(const std::vector<std::optional<ExploreData::Route>>&)>;

    MapSystem();
    ~MapSystem() override;

    engine::Signal<> PointsUpdated;
    engine::Signal<> HomeAssigned;  // also when the home is elsewhere
    engine::Signal<> ExploredPOIsUpdated;
    engine::Signal<const Point2&> ExploredWarphole;  // just now, by the player
    engine::Signal<const Point2&> ExploredCrater;
    engine::Signal<const Point2&> ExploredCrack;
    engine::Signal<> IndicatorsInitialized;
    engine::Signal<> WhenReturnToHome;
    engine::Signal<> WhenReturnToCamp;
    engine::Signal<Shared::Region::Role> TriedTravelToStableRegion;  // who listens delays the voyage a little

    Messages::Points Points;  // the player's own places
    Messages::ExploredPOIs ExploredPOI;
    int GetPOICount(Shared::System::PointOfInterest type) const;  // explored ones
    int EntireWarpholeCount() const;
    int EntireCraterCount() const;
    Logic::Map::POIUpdater& POIs() { return *_poiUpdater; }

    // The kinds of islands that don't last, the lowest level first; and the level from which on players find towns.
    using RegionTemplates = std::vector<std::shared_ptr<const Yaml::RegionTemplate>>;
    const RegionTemplates& UnstableAreaList();
    int UrbanAvailableLevel() const;

    void TryWarp(WarpRequest onFinished, bool checkUnstable, const Messages::Region& region, bool toCamp, bool toPort);
    void Warp(const Point2& tile);
    void WarpBack();
    void WarpToPort();
    void ReturnToHome();
    void ReturnToCamp();
    void RequestWarpBackCost(std::function<void(std::int64_t)> callback);
    static std::string GetWarpMsg(const Messages::Region& region, bool toCamp, bool toPort);

    // Islands that stay. Routes that the server can't tell more about are missing in the answer, which may be empty.
    static void RecommendStableRegions(OnRoutes onResult);
    void TravelToStableRegion(const std::string& regionId, Shared::Region::Role role);
    static void TravelToStableRegion(const std::string& regionId);

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnReady();
    void OnMainSceneLoaded();
    void AddGlobalIndicators();
    void ListenToPlayers();
    void ListenToAnimals();
    void ListenToPets();
    void ListenToBuildings();
    static void UpdateArtifactIndicator(Artifact& building);
    void OnPartyUpdated();
    void ShowClanFlags();
    void OnPointUpdate(const Messages::Points& points);
    void OnExploredPOIs(const Messages::ExploredPOIs& explored);
    static void AddPlayer(PlayerBehavior& player);
    void UnmountAndDoWarp(WarpRequest onFinished, const std::string& warpMsg);
    void DoWarp(const WarpRequest& onFinished, const std::string& warpMsg);
    void PlayWarp(float duration);

    RegionTemplates _unstableAreaList;
    const std::unique_ptr<Logic::Map::POIUpdater> _poiUpdater;
    const std::unique_ptr<Logic::Map::DiscoverInfo> _discoverInfo;
    bool _poiUpdaterInitialized = false;                  // the server has told what is explored here
    std::string _regionId;                                // of the explored places
    std::unique_ptr<TimerData::PredictTimer> _warpTimer;  // once the main scene is there
};
