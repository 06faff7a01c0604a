/*
 * Keeps what the server tells of the island and shows it as markers on the map. OnCreate
 * subscribes to the messages, and OnReady asks for the explored places and their count. The
 * handlers store a message first, then set the markers, and raise their events last, so that
 * listeners find the new data. Regions are looked up apart from this, through a cache that asks
 * the server.
 */
#include "map/MapSystem.h"

#include <algorithm>

#include "core/AsyncCachedDictionary.h"
#include "core/GameManager.h"
#include "hud/timers/Timer.h"
#include "map/MapContext.h"
#include "map/PointsExtension.h"
#include "map/indicators/MapIndicators.h"
#include "messages/world/Fog.h"
#include "messages/world/Region.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "uikit/PresetColor.h"

using Logic::Map::IndicatorType;
using POI = Shared::System::PointOfInterest;

namespace {
constexpr int IconDepth = 10;
constexpr engine::Color White;

// Id and type name the marker, so showing it again moves the same one instead of adding a second.
// Where there is no map, GetOrAdd returns null and nothing happens.
void ShowIcon(const std::string& id, IndicatorType type, const Point2& tile, const std::string& icon, int size,
              const engine::Color& color = White) {
    if (auto* marker = MapIndicators::GetOrAdd<MapIconIndicator>(id, type)) {
        marker->SetTarget(tile);
        marker->SetIcon(icon, color, size, IconDepth);
    }
}
}

struct MapSystem::Regions : Utils::AsyncCachedDictionary<std::string, Messages::Region> {
    using AsyncCachedDictionary::AsyncCachedDictionary;
};

// The cache calls this to fetch an island. An error is answered too, with an empty value, so that
// those who asked are not left waiting.
MapSystem::MapSystem()
    : _regions(std::make_unique<Regions>(
          [this](const std::string& id, const Messages::Region&, const Regions::Answer& answer) {
              Connections::Frontend()
                  .Send(Messages::GetRegion{id})
                  .On<Messages::Region>(*this, answer)
                  .On<Messages::Error>(*this, [answer](const Messages::Error&) { answer({}); });
          })) {}

// Stands here because the unique_ptr can delete Regions only where that type is complete; the
// header merely declares it.
MapSystem::~MapSystem() = default;

void MapSystem::GetRegion(const std::string& id, std::function<void(const Messages::Region&)> onRegion) {
    _regions->Request(id, std::move(onRegion));
}

void MapSystem::GetRegions(const std::vector<std::string>& ids, OnRegions onRegions) {
    _regions->Request(ids, std::move(onRegions));
}

void MapSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::Points>(*this, &MapSystem::OnPointUpdate);
    frontend.On<Messages::ExploredPOIs>(*this, &MapSystem::OnExploredPOIs);
    frontend.On<Messages::DefoggedChunks>(*this, [](const Messages::DefoggedChunks& message) {
        // Without a map the message is dropped, as no copy is kept here.
        if (MapContext::HasInstance())
            MapContext::Instance()->HandleDefoggedChunks(message.Chunks, message.Biomes);
    });
    GameManager::MainSceneLoaded.Add(*this, [this] {
        if (!GameManager::IsPrologueMode())
            _warpTimer = std::make_unique<TimerData::PredictTimer>(GameManager::PlayerId, "warp");
        ListenToPlayers();
    });
    GameManager::AddOnReady(*this, &MapSystem::OnReady);
}

// Needs GameManager::Region to be set. The explored places come back through the subscription made
// in OnCreate, the count through the handler below. Both raise ExploredPOIsUpdated, so a listener
// may hear it while the other answer is still on its way.
void MapSystem::OnReady() {
    auto& frontend = Connections::Frontend();
    frontend.Send(Messages::GetExploredPOIs{GameManager::Region.Id});
    frontend.Send(Messages::GetPOICount{GameManager::Region.Id})
        .On<Messages::POICount>(*this, [this](const Messages::POICount& count) {
            _poiCount = count;
            ExploredPOIsUpdated();
        });
}

void MapSystem::ListenToPlayers() {
    PlayerManager* players = PlayerManager::Instance();
    if (!players)
        return;
    players->PlayerAppeared.Add(*this, [](PlayerBehavior& player) { AddPlayer(player); });
    players->PlayerDisappeared.Add(
        *this, [](PlayerBehavior& player) { MapIndicators::Remove(player.EntityId, IndicatorType::Player); });
    // Players who appeared before the subscription raise no event for it, so they are added by
    // hand. Meeting the local player twice does no harm, as his id and type lead to the same
    // marker.
    for (PlayerBehavior* player : players->GetPlayers())
        AddPlayer(*player);
    if (PlayerBehavior::LocalPlayer)
        AddPlayer(*PlayerBehavior::LocalPlayer);
}

void MapSystem::AddPlayer(PlayerBehavior& player) {
    const auto type = player.IsLocalPlayer() ? IndicatorType::LocalPlayer : IndicatorType::Player;
    if (auto* marker = MapIndicators::GetOrAdd<MapPlayerIndicator>(player.EntityId, type))
        marker->SetPlayer(&player);
}

// Each message replaces the earlier points as a whole: a home or death point that it lacks, or
// that lies on another island, loses its marker. HomeAssigned is raised for a home on any island,
// with each message that has one.
void MapSystem::OnPointUpdate(const Messages::Points& points) {
    constexpr int IconSize = 35;
    Points = points;
    if (PointsExtension::HasReachableHomePoint(Points))
        ShowIcon("myhome", IndicatorType::MyHome, Points.HomePoint->Tile, "icon_map_house", IconSize);
    else
        MapIndicators::Remove(IndicatorType::MyHome);
    if (PointsExtension::HasReachableDeathPoint(Points))
        ShowIcon("death", IndicatorType::Death, Points.DeathPoint->Tile, "icon_map_dead", IconSize, PresetColor::UIRed);
    else
        MapIndicators::Remove(IndicatorType::Death);
    PointsUpdated();
    if (PointsExtension::HasHome(Points))
        HomeAssigned();
}

int MapSystem::GetPOICount(POI type) const {
    return static_cast<int>(std::ranges::count(ExploredPOI.POIs, type, &Messages::PointOfInterest::Type));
}

// The tile's text serves as the id, so a place that is sent again keeps its marker. A crater or
// crack shows only if it brings an icon, and other types get no marker but stay in ExploredPOI for
// GetPOICount.
void MapSystem::OnExploredPOIs(const Messages::ExploredPOIs& explored) {
    constexpr int PortSize = 35, IconSize = 30;
    ExploredPOI = explored;
    for (const auto& place : ExploredPOI.POIs) {
        const std::string id = place.Tile.ToString();
        if (place.Type == POI::Port)
            ShowIcon(id, IndicatorType::Dock, place.Tile, "icon_map_port", PortSize);
        else if (place.Type == POI::Warphole || place.Type == POI::CargoWarphole)
            ShowIcon(id, IndicatorType::Warphole, place.Tile, "icon_map_warphole", IconSize);
        else if ((place.Type == POI::Crater || place.Type == POI::Crack) && place.Icon)
            ShowIcon(id, IndicatorType::POIBiocom, place.Tile, *place.Icon, IconSize);
    }
    ExploredPOIsUpdated();
}
