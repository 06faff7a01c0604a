/*
 * Keeps the buildings around the player in step with the server, whose messages create, update and
 * remove them by entity id. A new building gets its components by the names in its blueprint, then
 * goes into the map and onto its tiles, and state, tags and display follow. Tiles may load later
 * than the building, so each loaded chunk has the placing tried again for those not fully
 * attached. Every removal passes through one method that drops the map entry first, so a second
 * call for the same building does nothing.
 */
#include "buildings/ArtifactManager.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "buildings/kinds/Bridge.h"
#include "buildings/kinds/Deck.h"
#include "buildings/kinds/Defensive.h"
#include "buildings/kinds/EnterableArtifact.h"
#include "buildings/kinds/Farm.h"
#include "buildings/kinds/Fence.h"
#include "buildings/kinds/LandmarkArtifact.h"
#include "buildings/kinds/Landowner.h"
#include "buildings/kinds/MessageBoard.h"
#include "buildings/kinds/ModularArtifact.h"
#include "buildings/kinds/Road.h"
#include "buildings/kinds/Trap.h"
#include "core/KUtility.h"
#include "core/LayerHelper.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "messages/buildings/Artifact.h"
#include "messages/entities/DisappearEntity.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/riding/Driver.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TileObject.h"

using R7Network::PacketHeader;

REFLECT_COMPONENT(ArtifactManager, engine::Component, FIELDS(), CALLS())

namespace {
template <class T>
std::unique_ptr<ArtifactComponent> Make() {
    return std::make_unique<T>();
}
// Maps a component name from a blueprint to the function that makes it. Names that are not here
// are looked up in MoreKinds.
constexpr std::pair<std::string_view, std::unique_ptr<ArtifactComponent> (*)()> Kinds[] = {
    {"Fence", Make<Fence>},
    {"Gate", Make<Gate>},
    {"Growable", Make<Farm>},
    {"Road", Make<Road>},
    {"Trap", Make<Trap>},
    {"Modular", Make<ModularArtifact>},
    {"Defensive", Make<Defensive>},
    {"Landowner", Make<Landowner>},
    {"Scribble", Make<MessageBoard>},
    {"Landmark", Make<LandmarkArtifact>},
    {"Bridge", Make<Bridge>},
    {"Deck", Make<Deck>},
};

constexpr int LongestSide = 8 * TerrainA6::NumTilesInChunkX;  // in tiles; more than is ever seen of an island

// The margin widens the rectangle on all four sides: a building of 2 by 1 tiles gives 2 calls with
// margin 0, and 4 by 3, so 12, with margin 1.
template <class Call>
void EachTile(const Artifact& artifact, int margin, Call call) {
    for (int y = -margin; y < artifact.Size.y + margin; ++y)
        for (int x = -margin; x < artifact.Size.x + margin; ++x)
            call(artifact.WorldTile + Point2(x, y));
}

// One tile in a visible chunk is enough to keep a building, so one that lies across a chunk border
// stays until its last chunk is out of sight.
bool IsFarArtifact(const Artifact& artifact) {
    bool isFar = true;
    EachTile(artifact, 0, [&isFar](const Point2& tile) {
        isFar = isFar && !TerrainA6::Instance()->IsVisibleChunk(TerrainA6::TilePositionToChunkCoords(tile));
    });
    return isFar;
}
}

// The fixed table is asked first, so a maker in MoreKinds under one of its names is not reached.
// Null for a name that neither knows.
std::unique_ptr<ArtifactComponent> ArtifactManager::MakeComponentScript(std::string_view name) {
    const auto kind = std::ranges::find(Kinds, name, [](const auto& entry) { return entry.first; });
    if (kind != std::end(Kinds))
        return kind->second();
    const auto other = MoreKinds().find(name);
    return other == MoreKinds().end() ? nullptr : other->second();
}

// The map is built on the first call, so it can be filled even while other static objects are
// still being set up.
ArtifactManager::Makers& ArtifactManager::MoreKinds() {
    static Makers kinds;
    return kinds;
}

void ArtifactManager::OnFirstFrame() {
    Session::PreReconnect.Add(*this, [this] {
        StopAllRoutines();
        RemoveAll();
    });
    TerrainA6& terrain = *TerrainA6::Instance();
    terrain.CenterChunkChanged.Add(*this, &ArtifactManager::RemoveFarArtifacts);
    // Tiles that were missing when a building arrived may exist now. Trying again is harmless for
    // the others, as placing skips tiles that already hold the building.
    terrain.ChunkLoaded.Add(*this, [this](TerrainChunk&) {
        for (const auto& [id, artifact] : _artifacts)
            if (artifact && !artifact->IsFullyAttached()) {
                ArtifactIntoTileObject(*artifact);
                TellWhoIsInside(*artifact);
            }
    });
    Session::AddOnReady(*this, &ArtifactManager::ListenToPlayer);

    auto& server = Connections::Frontend();
    server.On<Messages::AppearArtifact>(*this,
                                        [this](const Messages::AppearArtifact& message, const PacketHeader& header) {
                                            AddArtifact(message, header.Time);
                                        });
    server.On<Messages::ArtifactState>(*this,
                                       [this](const Messages::ArtifactState& message, const PacketHeader& header) {
                                           // A state for an id that is not in the map is dropped;
                                           // a building starts only with its appear message.
                                           if (Artifact* artifact = Find(message.EntityId)) {
                                               artifact->SetArtifactState(message, header.Time);
                                               TellWhoIsInside(*artifact);
                                           }
                                       });
    server.On<Messages::Tags>(*this, [this](const Messages::Tags& message, const PacketHeader&) {
        if (Artifact* artifact = Find(message.EntityId))
            artifact->SetTagList(message._Tags);
    });
    server.On<Messages::DisappearEntities>(*this, &ArtifactManager::HandleDisappearEntitiesMsg);
    server.On<Messages::ArtifactDisplay>(*this, [this](const Messages::ArtifactDisplay& message, const PacketHeader&) {
        if (Artifact* artifact = Find(message.EntityId))
            artifact->UpdateDisplay(message);
    });
}

void ArtifactManager::ListenToPlayer() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    player->TileChanged.Remove(*this);  // a new body has the listeners of the one before
    player->TileChanged.Add(*this, [this](const Point2& previous, const Point2&) { OnTileChanged(previous); });
}

// Null stands both for an unknown id and for an entry whose reference is empty.
Artifact* ArtifactManager::Find(std::string_view id) const {
    const auto found = _artifacts.find(id);
    return found == _artifacts.end() ? nullptr : found->second.Get();
}

// Components are added in blueprint order, on which their shared settings depend. A name without a
// maker is skipped, and the building stands without that part.
Artifact& ArtifactManager::Create(const Building::Blueprint& blueprint) {
    engine::SceneObject& object = engine::World::Current().Create(blueprint.Id, &Object());
    object.SetLayer(Utils::LayerHelper::PropLayer);
    auto& artifact = object.AddComponent<Artifact>();
    for (const std::string& name : blueprint.Components)
        if (auto component = MakeComponentScript(name))
            artifact.AddArtifactComponent(std::move(component));
    return artifact;
}

// For an id that is already known, only the placing is repeated: the rotation, size and height
// given with it are not applied. Null for an unknown type or a side longer than the limit.
Artifact* ArtifactManager::Add(const std::string& entityId, const Point2& worldTile, std::uint16_t entityType,
                               Shared::Artifact::Rotation rotation, const Point2& size, int height) {
    const auto blueprint = Building::FindBlueprint(entityType);
    if (!blueprint || size.x > LongestSide || size.y > LongestSide)
        return nullptr;
    Artifact* artifact = Find(entityId);
    if (!artifact) {
        artifact = &Create(*blueprint);
        artifact->SetEntity(entityId, entityType, worldTile);
        artifact->Init(blueprint, blueprint->CanRotate() ? rotation : Shared::Artifact::Rotation::None, size, height);
        // The building can be found by its id before Added runs and before any tile holds it.
        _artifacts[entityId] = artifact;
        Added(*artifact);
    }
    ArtifactIntoTileObject(*artifact);
    return artifact;
}

void ArtifactManager::AddArtifact(const Messages::AppearArtifact& message, double eventTime) {
    Artifact* artifact =
        Add(message.EntityId, message.Tile, message.EntityType, message.Rotation, message.Size, message.Height);
    if (!artifact)
        return;
    artifact->FounderId = message.FounderEntityId;
    artifact->SetArtifactState(message.States, eventTime);
    artifact->SetTagList(message.Tags._Tags);
    artifact->UpdateDisplay(message.Display);
    TellWhoIsInside(*artifact);
}

// What stands in a house belongs to the house; the tile names the house.
void ArtifactManager::ArtifactIntoTileObject(Artifact& artifact) {
    auto* house = artifact.GetArtifactComponent<EnterableArtifact>();
    bool isPlaced = false;
    EachTile(artifact, 0, [&](const Point2& tile) {
        TileObject* place = TerrainA6::GetTileObject(tile);
        Artifact* other = Artifact::On(place);
        // Skipping a tile that already holds this building leaves isPlaced false, so a repeated
        // call without new tiles ends early.
        if (!place || other == &artifact)
            return;
        auto* around = other ? other->GetArtifactComponent<EnterableArtifact>() : nullptr;
        // The house ends up holding the tile whichever of the two comes first. A later hut goes
        // into the house at a place counted from the house's corner: with the house at (10, 5),
        // tile (12, 6) is (2, 1). A later house takes in what stood on the tile, then takes the
        // tile itself.
        if (!house && around) {
            if (around->GetInterior(tile - other->WorldTile) == &artifact)
                return;
            around->SetInterior(tile - other->WorldTile, &artifact);
        } else {
            if (house)
                house->SetInterior(tile - artifact.WorldTile, other);
            place->SetArtifact(&artifact);
        }
        isPlaced = true;
    });
    if (!isPlaced)
        return;
    // The extra ring of tiles can reach into neighbouring chunks, so the chunk is looked up for
    // each tile and may be missing.
    EachTile(artifact, 1, [](const Point2& tile) {
        if (TerrainChunk* chunk = TerrainA6::GetChunkFromTile(tile))
            chunk->RemoveGrass(chunk->FromWorldTile(tile));
    });
    artifact.ArtifactPlaced();
}

void ArtifactManager::Remove(Artifact& artifact) {
    const auto known = _artifacts.find(artifact.EntityId);
    if (known == _artifacts.end() || !known->second)
        return;
    // The entry goes before anything else happens, which makes the check above stop a repeated
    // removal, such as that of something listed more than once inside a house.
    _artifacts.erase(known);
    TellWhoIsInside(artifact);
    Removed(artifact);
    if (auto* house = artifact.GetArtifactComponent<EnterableArtifact>())
        for (const auto& inside : house->TakeInteriors())
            if (inside)
                Remove(*inside);
    artifact.OnRemoved();
    artifact.Object().SetActive(false);  // it is there until the end of the frame
    engine::Destroy(artifact.Object());
}

// Tells whether there was such a building. After the removal the pointer is only compared with
// null.
bool ArtifactManager::RemoveArtifact(std::string_view id) {
    Artifact* artifact = Find(id);
    if (artifact)
        Remove(*artifact);
    return artifact;
}

void ArtifactManager::RemoveAll() {
    // Removing a house also erases what stands in it, so the loop runs over a copy of the map.
    // Those inner buildings may still turn up in the copy, and Remove then finds no entry and
    // returns.
    for (const auto& [id, artifact] : std::map(_artifacts))
        if (artifact)
            Remove(*artifact);
    _artifacts.clear();
}

void ArtifactManager::RemoveFarArtifacts() {
    for (const auto& [id, artifact] : std::map(_artifacts))
        if (artifact && IsFarArtifact(*artifact))
            Remove(*artifact);
}

bool ArtifactManager::HandleDisappearMsg(const Messages::DisappearEntity& message) {
    return RemoveArtifact(message.EntityId);
}

void ArtifactManager::HandleDisappearEntitiesMsg(const Messages::DisappearEntities& message) {
    for (const std::string& id : message.EntityIds)
        RemoveArtifact(id);
}

// Their surroundings have changed without a step of theirs. What goes is still there until the end of the frame.
void ArtifactManager::TellWhoIsInside(const Artifact& artifact) {
    if (!PlayerManager::Exist())
        return;
    std::vector<PlayerBehavior*> players = PlayerManager::Instance()->GetPlayers();
    // This may add null when there is no local player; the loop skips it.
    players.push_back(PlayerBehavior::LocalPlayer);
    for (PlayerBehavior* player : players)
        if (player && artifact.Covers(player->CurrentTile))
            KUtility::DelayedCall(
                *player, [player] { player->CheckCurrentTile(true); }, 0);
}

void ArtifactManager::OnTileChanged(const Point2& previous) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player || (player->Driver() && player->Driver()->IsHovering()))
        return;
    const auto artifactOn = [](const TileObject* tile) { return Artifact::On(tile); };
    // Buildings are compared, not tiles, so a step between two tiles of the same building tells
    // nobody. Going straight from one building to another, the old one hears of the exit before
    // the new one hears of the entry.
    Artifact* left = artifactOn(TerrainA6::GetTileObject(previous));
    Artifact* entered = artifactOn(player->CurrentTileObject());
    if (left == entered)
        return;
    if (left)
        left->OnPlayerExit();
    if (entered)
        entered->OnPlayerEnter();
}
