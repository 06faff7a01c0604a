/*
 * Keeps the markers on the map in step with the server's messages and the events of the game's
 * managers, and holds the latest points and explored places. OnCreate connects the messages; the
 * loaded main scene adds the listeners for players, animals, pets and buildings; OnReady starts
 * the helpers anew and marks the buildings known to all. Markers are looked up by id and type, so
 * a repeated message changes a marker instead of adding another. The flag _poiUpdaterInitialized
 * is false from OnReady until a list of explored places has been handled, and holds back searches
 * and discovery effects meanwhile.
 */
#include "map/MapSystem.h"

#include <algorithm>
#include <utility>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Regions.h"
#include "interaction/GatheringSystem.h"
#include "map/DiscoverInfo.h"
#include "map/MapContext.h"
#include "map/POIUpdater.h"
#include "map/PointsExtension.h"
#include "map/indicators/MapIndicators.h"
#include "messages/world/Fog.h"
#include "messages/world/Region.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "pets/PetAI.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/particles/ParticleManager.h"
#include "social/PartyMember.h"
#include "social/PartySystem.h"
#include "sound/SoundManager.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/DefaultProgressGauge.h"
#include "uikit/PresetColor.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"
#include "world/TileObject.h"

using Logic::Map::IndicatorType;
using POI = Shared::System::PointOfInterest;

namespace {
constexpr int IconDepth = 10;
constexpr engine::Color White;

// Without a marker from MapIndicators nothing is shown. A marker that is used again gets all its
// values anew, so leaving out the tooltip clears an earlier one.
void ShowIcon(const std::string& id, IndicatorType type, const Point2& tile, std::string_view icon, int size,
              const engine::Color& color = White, std::string tooltip = {}) {
    if (auto* marker = MapIndicators::GetOrAdd<MapIconIndicator>(id, type)) {
        marker->SetTarget(tile);
        marker->SetIcon(icon, color, size, IconDepth);
        marker->Tooltip = std::move(tooltip);
    }
}

// How the kinds of places are marked, and what the player sees when he finds one.
struct PlaceLook {
    POI Type;
    IndicatorType Marker;
    const char* Icon;  // null for one that the server names
    int Size;
    const char* FoundEffect;
};
// OnExploredPOIs searches this by type, so the order is free. A type without a row gets no marker
// and no effect, apart from CargoWarphole, which is looked up as Warphole.
constexpr PlaceLook PlaceLooks[] = {
    {POI::Port, IndicatorType::Dock, "icon_map_port", 35,
     "Particle/Prefabs/Selvora_01/06_Structure/FX_Port_Find_01.prefab"},
    {POI::Warphole, IndicatorType::Warphole, "icon_map_warphole", 30, "Particle/FX_Found_Warphole_01.prefab"},
    {POI::Crater, IndicatorType::POIBiocom, nullptr, 30,
     "Particle/Prefabs/Selvora_01/06_Structure/FX_Crater_Find_01.prefab"},
    {POI::Crack, IndicatorType::POIBiocom, nullptr, 30, "Particle/FX_Found_Warphole_01.prefab"}};

void DoFoundEvent(const char* particle, const Point2& tile) {
    const TileObject* object = TerrainA6::GetTileObject(tile);
    // The effect sits at the centre of the object on the tile; with no object there, or one that
    // is not immovable, it falls back to the tile's own position.
    const ImmovableBase* found = object ? object->GetImmovable() : nullptr;
    ParticleManager::Emit(particle,
                          {.Position = found ? found->Center() : TerrainA6::TilePositionToClientPosition(tile, false)});
    SoundManager::PlayEvent("Prop_Found_Mineral_01");
}
}

MapSystem::MapSystem()
    : _poiUpdater(std::make_unique<Logic::Map::POIUpdater>(*this)),
      _discoverInfo(std::make_unique<Logic::Map::DiscoverInfo>(*this)) {}

// Defined here, where the headers of both helpers are included, because unique_ptr needs the
// complete types to delete them.
MapSystem::~MapSystem() = default;

const MapSystem::RegionTemplates& MapSystem::UnstableAreaList() {
    using Shared::Region::Role;
    // The list is built on the first call that finds the templates loaded. Before that the call
    // returns an empty list, and a later one tries again.
    if (const auto& all = Yaml::RegionTemplateDict::Instance(); all && _unstableAreaList.empty()) {
        for (const auto& [id, region] : *all)
            if (region.Active && (region.Role == Role::Risky || region.Role == Role::Outpost))
                _unstableAreaList.emplace_back(all, &region);
        // The sort is stable, so regions of the same level keep the order of the dictionary.
        std::ranges::stable_sort(_unstableAreaList, {}, [](const auto& region) { return region->Level; });
    }
    return _unstableAreaList;
}

// Takes the first urban region in the dictionary's order; 0 means that there is none or that the
// templates are not loaded.
int MapSystem::UrbanAvailableLevel() const {
    if (const auto& all = Yaml::RegionTemplateDict::Instance())
        for (const auto& [id, region] : *all)
            if (region.Role == Shared::Region::Role::Urban)
                return region.AvailableLevel;
    return 0;
}

void MapSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::Points>(*this, &MapSystem::OnPointUpdate);
    frontend.On<Messages::ExploredPOIs>(*this, &MapSystem::OnExploredPOIs);
    frontend.On<Messages::DefoggedChunks>(*this, [](const Messages::DefoggedChunks& message) {
        if (MapContext::HasInstance())
            MapContext::Instance()->HandleDefoggedChunks(message.Chunks, message.Biomes);
    });
    // The region id is read when the request is raised, not when this is connected, so the same
    // handler serves one island after another.
    _poiUpdater->GetExploredPOIsRequested.Add(
        *this, [] { Connections::Frontend().Send(Messages::GetExploredPOIs{Session::Region.Id}); });
    Logic::PartySystem::Instance().MembersUpdated.Add(*this, &MapSystem::OnPartyUpdated);
    EstateSystem::Instance().EstateGridUpdated.Add(*this, &MapSystem::ShowClanFlags);
    Session::MainSceneLoaded.Add(*this, &MapSystem::OnMainSceneLoaded);
    Session::AddOnReady(*this, &MapSystem::OnReady);
}

void MapSystem::OnFrame() {
    _discoverInfo->Process();
}

void MapSystem::OnMainSceneLoaded() {
    // In the prologue there is no warp timer, and none of the listeners below are connected.
    if (Session::IsPrologueMode())
        return;
    _warpTimer = std::make_unique<TimerData::PredictTimer>(Session::PlayerId, "warp");
    _warpTimer->Ended.Add(*this, [](TimerData::PredictTimer&) {
        if (auto* motions = PlayerController::MotionUpdater())
            motions->RefreshMotion("Warp_Begin", true, true);
    });
    _warpTimer->Started.Add(
        *this, [](const TimerData::PredictTimer& timer) { TimerSystem::Play<DefaultProgressGauge>(timer.Timer()); });
    ListenToPlayers();
    ListenToAnimals();
    ListenToPets();
    ListenToBuildings();
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->TileChanged.Add(*this, [this](const Point2&, const Point2&) {
            // Before the first list of explored places there is nothing to tell known places from
            // new ones, so walking starts no search yet.
            if (_poiUpdaterInitialized && !CombatSystem::Instance().CombatMode())
                _poiUpdater->SearchPOIProp();
        });
    // Entering combat clears what was nearby. Leaving it starts no search by itself; the next
    // change of tile does.
    CombatSystem::Instance().ChangedCombatMode.Add(*this, [this](bool combatMode) {
        if (combatMode)
            _poiUpdater->ClearNearby();
    });
}

int MapSystem::EntireWarpholeCount() const {
    return _poiUpdater->EntireWarpholeCount();
}

int MapSystem::EntireCraterCount() const {
    return _poiUpdater->EntireCraterCount();
}

void MapSystem::OnReady() {
    // Reset on the same island too, so the list that follows a reconnection is taken in without
    // effects.
    _poiUpdaterInitialized = false;
    // std::exchange stores the new id and returns the old one. Going from region 3 to 5 compares 3
    // with 5 and clears the list; being ready again in 5 compares 5 with 5 and keeps it.
    if (std::exchange(_regionId, Session::Region.Id) != Session::Region.Id)
        ExploredPOI = {};  // those were on another island; after a cut line they stay until the new list comes
    _poiUpdater->Init();
    _discoverInfo->Init();
    AddGlobalIndicators();
    IndicatorsInitialized();
}

// Some buildings are known to everybody.
void MapSystem::AddGlobalIndicators() {
    for (const TerrainData::Indicator& known : TerrainMeta::Indicators) {
        const auto building = Yaml::ArtifactPrototypeDict::Get(known.EntityType);
        if (!building || !building->indicator || known.Tile.size() < 2)
            continue;
        // A warphole gets the same id and type here as in OnExploredPOIs, its tile's text and
        // Warphole, so exploring it restyles this marker and puts no second one on the tile.
        const bool isWarphole = std::ranges::count(building->components, "Warphole") > 0;
        const Point2 tile(known.Tile[0], known.Tile[1]);
        ShowIcon(tile.ToString(), isWarphole ? IndicatorType::Warphole : IndicatorType::Artifact, tile,
                 building->indicator->icon, building->indicator->size);
    }
}

void MapSystem::ListenToPlayers() {
    PlayerManager* players = PlayerManager::Instance();
    if (!players)
        return;
    players->PlayerAppeared.Add(*this, [](PlayerBehavior& player) { AddPlayer(player); });
    players->PlayerDisappeared.Add(*this, [](PlayerBehavior& player) {
        // Only the type Player is looked up, so the local player's own marker, which has another
        // type, is left alone. A marker that is not found gives null through the cast, and nothing
        // happens.
        if (auto* marker =
                dynamic_cast<MapPlayerIndicator*>(MapIndicators::Get(player.EntityId, IndicatorType::Player)))
            marker->SetPlayer(nullptr);  // those of the party stay
    });
    for (PlayerBehavior* player : players->GetPlayers())
        AddPlayer(*player);
    // Should the local player be among those above as well, the second call finds the same marker
    // and sets the same player again.
    if (PlayerBehavior::LocalPlayer)
        AddPlayer(*PlayerBehavior::LocalPlayer);
}

void MapSystem::ListenToAnimals() {
    AnimalManager* animals = AnimalManager::Instance();
    if (!animals)
        return;
    const auto add = [](AnimalBehavior& animal) {
        if (auto* marker = MapIndicators::GetOrAdd<MapAnimalIndicator>(animal.EntityId, IndicatorType::Animal))
            marker->SetAnimal(animal);
    };
    // The same function serves animals that appear later and, in the loop below, those already
    // there.
    animals->AnimalAppeared.Add(*this, add);
    animals->AnimalDisappeared.Add(
        *this, [](AnimalBehavior& animal) { MapIndicators::Remove(animal.EntityId, IndicatorType::Animal); });
    for (AnimalBehavior* animal : animals->GetAnimals())
        add(*animal);
    GatheringSystem::Instance().CollectiblePermissionChanged.Add(*this, [](const std::string& id, bool isAllowed) {
        constexpr engine::Color Grey = engine::Color::FromBytes(163, 163, 163, 225);
        constexpr int Size = 30, Depth = 20;
        // Without permission, or when the animal is not loaded, body is null and the markers stay
        // as they are. Nothing is removed here; the marker has the animal's id and type, so
        // AnimalDisappeared removes it.
        AnimalBehavior* body =
            isAllowed && AnimalManager::HasInstance() ? AnimalManager::Instance()->GetAnimal(id) : nullptr;
        if (auto* marker = body ? MapIndicators::GetOrAdd<MapIconIndicator>(id, IndicatorType::Animal) : nullptr) {
            marker->SetTarget(&body->Object());
            marker->SetIcon("icon_map_poi_animal_dead", Grey, Size, Depth);
        }
    });
}

void MapSystem::ListenToPets() {
    PetAI::Placed.Add(*this, [](PetAI& pet) {
        const std::string& id = pet.TargetAnimal().EntityId;
        // The id is the animal's own, and the type Pet keeps this marker apart from one of type
        // Animal with the same id.
        if (auto* marker = MapIndicators::GetOrAdd<MapIconIndicator>(id, IndicatorType::Pet)) {
            constexpr int Own = 16, Others = 10, Depth = 30;
            const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
            // While there is no local player, every pet counts as somebody else's and gets the
            // smaller icon.
            const bool isOwn = player && pet.IsMyMaster(&player->Object());
            marker->SetTarget(&pet.Object());
            marker->SetIcon("icon_map_animal", PresetColor::UISkyBlue, isOwn ? Own : Others, Depth);
        }
    });
    PetAI::Gone.Add(*this, [](PetAI& pet) { MapIndicators::Remove(pet.TargetAnimal().EntityId, IndicatorType::Pet); });
}

void MapSystem::ListenToBuildings() {
    // Both events lead to the same method, which decides from the building's present state alone,
    // so their order does not matter.
    Artifact::ArtifactStateChanged.Add(*this, &MapSystem::UpdateArtifactIndicator);
    Artifact::ArtifactDisplayChanged.Add(*this, &MapSystem::UpdateArtifactIndicator);
    if (ArtifactManager* buildings = ArtifactManager::Instance())
        buildings->Removed.Add(
            *this, [](Artifact& building) { MapIndicators::Remove(building.EntityId, IndicatorType::Artifact); });
}

void MapSystem::UpdateArtifactIndicator(Artifact& building) {
    // Global markers have the tile as their id and this one would have the EntityId, so without
    // this return the building would be marked twice.
    if (TerrainMeta::HasGlobalIndicator(building.EntityType, building.WorldTile))
        return;  // everybody knows that one
    const auto prototype = Yaml::ArtifactPrototypeDict::Get(building.EntityType);
    // The test of prototype comes first because the next ones, and SetArtifact below, dereference
    // it. A building that breaks loses its marker and gets it back with the next event after it is
    // whole.
    const bool isMarked = prototype && prototype->indicator && prototype->indicator->active &&
                          building.BuildCompleted() && building.Condition != Shared::Artifact::Condition::Broken;
    if (!isMarked)
        return MapIndicators::Remove(building.EntityId, IndicatorType::Artifact);
    if (auto* marker = MapIndicators::GetOrAdd<MapArtifactIndicator>(building.EntityId, IndicatorType::Artifact))
        marker->SetArtifact(building, *prototype->indicator);
}

void MapSystem::AddPlayer(PlayerBehavior& player) {
    const auto type = player.IsLocalPlayer() ? IndicatorType::LocalPlayer : IndicatorType::Player;
    if (auto* marker = MapIndicators::GetOrAdd<MapPlayerIndicator>(player.EntityId, type))
        marker->SetPlayer(&player);
}

void MapSystem::OnPointUpdate(const Messages::Points& points) {
    constexpr int IconSize = 35;
    // Stored before anything else, because the checks below read the member and listeners of
    // PointsUpdated may do so too.
    Points = points;
    // The fixed id means one home marker that moves with the point. When the point is gone or out
    // of reach, the marker is removed.
    if (PointsExtension::HasReachableHomePoint(Points))
        ShowIcon("myhome", IndicatorType::MyHome, Points.HomePoint->Tile, "icon_map_house", IconSize);
    else
        MapIndicators::Remove(IndicatorType::MyHome);
    if (PointsExtension::HasReachableDeathPoint(Points))
        ShowIcon("death", IndicatorType::Death, Points.DeathPoint->Tile, "icon_map_dead", IconSize, PresetColor::UIRed);
    else
        MapIndicators::Remove(IndicatorType::Death);
    PointsUpdated();
    // Raised with every message while the player has a home, not only when he gets one, so
    // listeners must bear repetition. A home out of reach has no marker but can still raise it.
    if (PointsExtension::HasHome(Points))
        HomeAssigned();
}

int MapSystem::GetPOICount(POI type) const {
    // Compares the type as the server sent it, so a CargoWarphole is not counted as a Warphole
    // here, though both are marked alike.
    return static_cast<int>(std::ranges::count(ExploredPOI.POIs, type, &Messages::PointOfInterest::Type));
}

void MapSystem::OnPartyUpdated() {
    if (!MapIndicators::HasInstance())
        return;
    // All members are cleared first, so that somebody who has left the party does not keep his
    // number.
    for (MapIndicator* marker : MapIndicators::Instance()->Indicators(IndicatorType::Player))
        if (auto* player = dynamic_cast<MapPlayerIndicator*>(marker))
            player->SetMember(nullptr, 0);
    for (int number = 0; const auto& member : Logic::PartySystem::Instance().Members()) {
        // Counted before the player himself is skipped, so the numbers follow the places in the
        // party: if he is second of three, the others get 1 and 3.
        ++number;
        if (member->EntityId == Session::PlayerId)
            continue;
        if (auto* marker = MapIndicators::GetOrAdd<MapPlayerIndicator>(member->EntityId, IndicatorType::Player))
            marker->SetMember(member, number);
    }
}

// One on the land of each tribe around the player.
void MapSystem::ShowClanFlags() {
    // The flags are removed and built anew each time, so land that was given up leaves none
    // behind.
    MapIndicators::Remove(IndicatorType::ClanFlag);
    for (const auto& estate : EstateSystem::Instance().GetEstates()) {
        // The test for empty units guards front() below.
        if (estate->License().Type != Shared::Estate::OwnerType::ClanEstate || estate->Units().empty())
            continue;
        if (auto* flag = MapIndicators::GetOrAdd<MapFlagIndicator>(estate->Id, IndicatorType::ClanFlag)) {
            // A unit is EstateSize tiles wide, so the product is its first tile and the flag
            // stands two tiles further in on both axes: unit (0, 0) gives tile (2, 2).
            flag->SetTarget(estate->Units().front() * EstateInfo::EstateSize + Point2(2, 2));
            flag->SetOwnerClan(estate->License().OwnerId);
        }
    }
}

// The first list on an island is what the player has known; the places that later ones add he has just found.
void MapSystem::OnExploredPOIs(const Messages::ExploredPOIs& explored) {
    // Replaced before the loop, so that listeners of the events below already count the new places
    // with GetPOICount.
    ExploredPOI = explored;
    for (const auto& place : ExploredPOI.POIs) {
        const POI type = place.Type == POI::CargoWarphole ? POI::Warphole : place.Type;
        const auto* look = std::ranges::find(PlaceLooks, type, &PlaceLook::Type);
        if (look == std::end(PlaceLooks))
            continue;
        ShowIcon(place.Tile.ToString(), look->Marker, place.Tile,
                 look->Icon ? std::string_view(look->Icon) : place.Icon.value_or("icon_map_poi_crack"), look->Size,
                 White, look->Icon ? std::string() : std::string(place.Title));
        // AddPOI has to stand first: it must also run for the first list, when the flag is still
        // false. With the operands swapped, those places would never be registered, and the next
        // list would announce them as found.
        if (!_poiUpdater->AddPOI(place.Tile, type) || !_poiUpdaterInitialized)
            continue;
        DoFoundEvent(look->FoundEffect, place.Tile);
        if (type == POI::Warphole)
            ExploredWarphole(place.Tile);
        else if (type == POI::Crater)
            ExploredCrater(place.Tile);
        else if (type == POI::Crack)
            ExploredCrack(place.Tile);
    }
    // Set only after the loop, so that the whole first list passes without effects. An empty list
    // sets it too, and the first place found after that is announced.
    _poiUpdaterInitialized = true;
    ExploredPOIsUpdated();
}
