/*
 * Runs the terrain in a small scene with a fake server and checks loading, conversion between
 * spaces, plants, roads and blending. A chunk needs two things: a message from the server with its
 * naturals and a file over HTTP; frames then have to pass before it is loaded. A tile is 200 units
 * wide and a chunk 16 tiles, or 3200 units. Appear must come first in a test that loads chunks,
 * since the terrain loads around the local player. Much of the state is static, so the fixture
 * sets it up and clears it again.
 */
#include "world/TerrainA6.h"

#include "core/Session.h"
#include "core/WorldPosition.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "gamedata/Naturals.h"
#include "messages/world/Chunk.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "tests/support/TestApp.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/RoadGrid.h"
#include "world/RoadManager.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainChunk.h"
#include "world/TerrainDataHelper.h"
#include "world/TerrainMeta.h"
#include "world/WindManager.h"

namespace {

using engine::Vec2;
using engine::Vec3;
using Shared::Region::Biome;
using Status = TerrainChunk::TerrainChunkLoadingStatus;
using testing::ElementsAre;

// The inactive objects are patterns that others refer to by id. A random offset of 0 keeps the
// roads at positions that can be worked out, and a grass density of 1 leaves no tile to chance.
constexpr std::string_view Scene = R"([
    {"name": "Sprites", "components": {"SpriteManager": {"NaturalObject": "@natural", "SpriteRenderingObject": "@sprite", "_groups": [
        {"Type": "Grass", "Collections": [{"Path": "sprites/grass", "Names": ["tuft"]}]},
        {"Type": "Shrub", "Collections": [{"Path": "sprites/shrubs", "Names": ["bush", "stump"]}]},
        {"Type": "Tree", "Collections": [{"Path": "sprites/trees", "Names": ["tree"]}]}]}}, "children": [
        {"name": "Natural", "id": "natural", "active": false, "components": {"SpriteRenderer": {}, "BoxCollider": {}, "NaturalSpriteObject": {}}},
        {"name": "Sprite", "id": "sprite", "active": false, "components": {"SpriteRenderer": {}}}]},
    {"name": "Grass", "components": {"TerrainGrassHelper": {"_defaultGrass": [
        {"Biome": "Grassland", "Density": 1, "MaxDepth": 0.05, "Sprites": ["tuft"]}]}}},
    {"name": "Roads", "components": {"RoadManager": {"_randomOffset": 0}}},
    {"name": "Terrain", "components": {"TerrainA6": {"_terrainChunk": "@chunk"}}, "children": [
        {"name": "Chunk", "id": "chunk", "active": false, "components": {"MeshRenderer": {"Materials": ["material:materials/terrain/ground"]}}}]}])";

// An island of 64 by 64 tiles, all grass, and the player on it.
class Terrain : public testing::Test {
protected:
    Terrain() {
        // This flag is static, so a value from an earlier test would still hold.
        KSingletonHelper::IsSceneClosing = false;
        Session::GatewayUrl = "http://gateway";
        Session::Region.TerrainId = "home";
        // The reset has to come before the sizes, or it would undo them. No description is loaded
        // here, so both are set by hand and must agree: 64 / 16 = 4.
        TerrainMeta::Reset();
        TerrainMeta::TileCount = 64;
        TerrainMeta::ChunkCount = 4;
        // The sprite names must be among those of the scene above. Types that are missing here,
        // such as 9999, are unknown to the terrain.
        auto naturals = std::make_shared<Yaml::NaturalDict>();
        (*naturals)[10001].sprite_names = {"tree"};
        (*naturals)[10011].sprite_names = {"bush"};
        TerrainDataHelper::Initialize(naturals);
        // The scene is built once the tables are filled, and the frame lets its components start.
        engine::Document("scene", std::string(Scene)).Build();
        app.Frame();
    }
    ~Terrain() override {
        Connections::Reset();
        TerrainMeta::Reset();
        // One test changes the region's id, which decides whether a new correction is accepted.
        Session::Region.Id.clear();
    }

    static TerrainA6& Ground() { return *TerrainA6::Instance(); }

    // The order matters: MoveTo converts with the correction and needs the local player.
    void Appear(Vec2 worldXZ) {
        Ground().SetCorrectionPostion(worldXZ);
        auto& player = app.Objects().Create("Player").AddComponent<PlayerBehavior>();
        PlayerBehavior::SetLocalPlayer(player);
        MoveTo(worldXZ);
    }
    static void MoveTo(Vec2 worldXZ) {
        PlayerBehavior::LocalPlayer->Place().SetPosition(TerrainA6::WorldPositionToClientPosition(worldXZ));
    }

    // Goes in where a real message from the server would arrive. The naturals carry tiles of the
    // world, not of the chunk: chunk (1, 1) has tiles 16 to 31.
    static void SendChunk(Point2 coord, std::vector<TerrainData::NaturalInfo> naturals = {}) {
        Connections::Frontend().Handle(
            Messages::Chunk{._Chunk = coord, .Garden = TerrainData::NaturalInfo::ToBytes(naturals)});
    }
    // With grass everywhere.
    static std::string File() {
        // Everything behind the biomes stays zero, so there is no water and no river, and the file
        // ends before any landmark.
        std::string file(1480, '\0');
        std::fill_n(file.begin(), 324, static_cast<char>(Biome::Grassland));
        return file;
    }
    void SendAllAround(Point2 centre) {
        // One answer serves all chunks, whose paths begin like this. Only chunks 0 to 3 exist on
        // the map, so the loops stop at its edge.
        app.Http.Answer("/terrains/home/", File());
        for (int x = std::max(0, centre.x - 1); x <= std::min(3, centre.x + 1); ++x)
            for (int y = std::max(0, centre.y - 1); y <= std::min(3, centre.y + 1); ++y)
                SendChunk({x, y});
    }

    TestApp app;
};

TEST_F(Terrain, ConvertsBetweenTheSpacesOfTheWorld) {
    // Without a correction both spaces are the same.
    EXPECT_EQ(TerrainA6::WorldPositionToClientPosition(Vec3(5000, 3, 7000)), Vec3(5000, 3, 7000));
    Appear({650, 410});
    // The correction is rounded down to a whole tile: 650 becomes 600 and 410 becomes 400, which
    // leaves 50 and 10.
    EXPECT_EQ(TerrainA6::WorldPositionToClientPosition(Vec3(650, 0, 410)), Vec3(50, 0, 10));
    EXPECT_EQ((WorldPosition{650, 410}).ToClientPosition(), Vec3(50, 0, 10));
    EXPECT_EQ(TerrainA6::ClientPositionToWorldPosition({50, 0, 10}), Vec3(650, 0, 410));
    EXPECT_EQ(Ground().CenterChunkCoords(), Point2(0, 0));
    // On the same island the first correction would stay in force. On a new one -50 is rounded
    // down to -200, not to 0.
    Session::Region.Id = "another island";
    Ground().SetCorrectionPostion({-50, 10});
    EXPECT_EQ(TerrainA6::ClientPositionToWorldPosition({}), Vec3(-200, 0, 0));
    EXPECT_EQ(Ground().CenterChunkCoords(), Point2(0, 0)) << "cut towards zero";

    // The middle of the tile: 3 * 200 + 100 and 5 * 200 + 100.
    EXPECT_EQ(TerrainA6::TilePositionToWorldPosition(Point2(3, 5), true), Vec3(700, 0, 1100));
    EXPECT_EQ(TerrainA6::WorldPositionToTilePosition({250, 9, 399}), Vec2(1.25f, 1.995f));
    EXPECT_EQ(TerrainA6::TilePositionToChunkCoords({31, 16}), Point2(1, 1));
    // Division cuts towards zero, so tile -1, just outside the map, also counts as chunk 0.
    EXPECT_EQ(TerrainA6::TilePositionToChunkCoords({15, -1}), Point2(0, 0));
}

TEST_F(Terrain, IsReadyWhenAllChunksAroundThePlayerAreThere) {
    int readies = 0, rounds = 0;
    std::vector<Point2> loaded;
    TerrainA6::OnReady(Ground(), [&] { ++readies; });
    Ground().LoadingChunksFinished.Add([&] { ++rounds; });
    Ground().ChunkLoaded.Add([&](TerrainChunk& chunk) { loaded.push_back(chunk.Coord()); });
    Appear({100, 100});
    app.Frames(40);
    EXPECT_TRUE(Ground().GetLoadedChunk({-1, 0})) << "the sea around the map needs nobody";
    EXPECT_FALSE(Ground().IsReady());

    // In the corner of the map four chunks need the server. The sea around it is loaded too, but
    // ChunkLoaded does not report it.
    SendAllAround({0, 0});
    app.Frames(40);
    EXPECT_TRUE(Ground().IsReady());
    EXPECT_EQ(loaded.size(), 4u);
    // The terrain is ready by now, so this callback runs at once. Each one runs a single time: the
    // next round adds to rounds but not to readies.
    TerrainA6::OnReady(Ground(), [&] { ++readies; });
    EXPECT_EQ(readies, 2);

    // The centre follows only a player who has clearly left it.
    MoveTo({3800, 1600});
    app.Frames(2);
    EXPECT_EQ(Ground().CenterChunkCoords(), Point2(0, 0));
    MoveTo({3801, 1600});
    app.Frame();
    EXPECT_EQ(Ground().CenterChunkCoords(), Point2(1, 0));
    EXPECT_TRUE(Ground().GetLoadedChunk({1, 1})) << "it stays";
    EXPECT_FALSE(Ground().GetLoadedChunk({-1, 0}));
    SendAllAround({1, 0});
    app.Frames(40);
    EXPECT_EQ(readies, 2);
    EXPECT_EQ(rounds, 2);
}

TEST_F(Terrain, AsksAgainForChunksThatFailed) {
    Appear({4000, 4000});
    // Answers for one path are used in turn: a file that is too short, a failure, and then a good
    // one. The neighbours ask for nothing, as the server has not sent them.
    app.Http.Answer("/terrains/home/1,1", "half a file");
    app.Http.Fail("/terrains/home/1,1");
    app.Http.Answer("/terrains/home/1,1", File());
    SendChunk({1, 1});
    app.Run(2);
    EXPECT_TRUE(Ground().GetLoadedChunk({1, 1}));
    EXPECT_EQ(app.Http.Sent.size(), 3u);
    // The last attempt must not get a bad answer back from a cache. Two attempts failed, but only
    // one error is logged.
    EXPECT_TRUE(app.Http.Last->BypassesCache);
    EXPECT_EQ(app.Log.Errors(), 1);
    EXPECT_TRUE(app.Log.Has("Request Chunk Error: "));
}

TEST_F(Terrain, BelievesTheServersLastWord) {
    Appear({4000, 4000});
    // The second message replaces the whole list of the first, so the tree at (17, 17) is gone.
    SendChunk({1, 1}, {{17, 17, 10001}});
    SendChunk({1, 1}, {{18, 18, 10001}, {19, 19, 10001}});
    // A tree is felled while its chunk is on the way.
    Connections::Frontend().Handle(Messages::GardenDiff{
        .Chunk = {1, 1},
        ._GardenDiff = TerrainData::NaturalInfo::ToBytes(std::vector<TerrainData::NaturalInfo>{{19, 19, 0}})});
    app.Http.Answer("/terrains/home/1,1", File());
    app.Frames(40);
    EXPECT_TRUE(TerrainA6::GetTileObject({17, 17})->IsEmpty());
    EXPECT_FALSE(TerrainA6::GetTileObject({18, 18})->IsEmpty());
    EXPECT_TRUE(TerrainA6::GetTileObject({19, 19})->IsEmpty());
}

TEST_F(Terrain, ShowsWhatGrowsAndWhatTheServerTakesAway) {
    Appear({4000, 4000});
    app.Http.Answer("/terrains/home/1,1", File());
    SendChunk({1, 1}, {{20, 20, 10001}, {21, 20, 10011}, {22, 20, 9999}});
    app.Frames(40);
    // These references stay good while the server empties the tiles, because a tile object remains
    // and only what stands on it goes.
    const TileObject& tree = *TerrainA6::GetTileObject({20, 20});
    const TileObject& bush = *TerrainA6::GetTileObject({21, 20});
    ASSERT_TRUE(tree.NaturalObject() && bush.NaturalObject());
    EXPECT_TRUE(tree.NaturalObject()->Object().IsActive());
    EXPECT_FALSE(tree.GrassSprite());
    const TileObject& grass = *TerrainA6::GetTileObject({22, 20});
    // An unknown type counts as nothing, so grass grows here as on any free tile. Under the tree
    // there is none.
    EXPECT_TRUE(grass.IsEmpty());
    EXPECT_TRUE(grass.GrassSprite());
    EXPECT_EQ(TerrainA6::GetTileMoveType({21.5f * 200, 0, 20.5f * 200}), TerrainA6::TileMoveType::Small);

    // The tree is already there from the chunk; the message only gives it its id.
    Connections::Frontend().Handle(Messages::AppearNatural{.EntityId = "oak", .Tile = {20, 20}});
    EXPECT_EQ(tree.NaturalObject()->EntityId, "oak");

    // Kept by reference because the tile lets go of the tree at once, while the object lives on to
    // fall.
    NaturalObject& felled = *tree.NaturalObject();
    felled.Selected(true);
    Connections::Frontend().Handle(Messages::DisappearEntityOnTile{.Tile = {20, 20}});
    Connections::Frontend().Handle(Messages::DisappearEntityOnTile{.Tile = {21, 20}});
    app.Frames(2);
    EXPECT_TRUE(tree.IsEmpty());
    app.Run(4.5);
    EXPECT_TRUE(felled.Object().IsActive()) << "it takes its time to fall";
    // Angles are read from 0 to 360, so a tilt of -45 degrees appears as 315.
    EXPECT_NEAR(felled.Place().LocalEulerAngles().z, 360 - 45, 0.01f);
    ASSERT_TRUE(app.Objects().Find("Stump"));
    app.Run(4);
    EXPECT_FALSE(felled.Object().IsActive());
    EXPECT_FALSE(app.Objects().Find("Stump"));
    EXPECT_EQ(TerrainA6::GetTileMoveType({21.5f * 200, 0, 20.5f * 200}), TerrainA6::TileMoveType::None);
    // Nothing of this type is left, and the answer for that is zero.
    EXPECT_EQ(Ground().GetNearestNaturalObject(std::vector{10001}, {}), Vec3(0));
}

TEST_F(Terrain, LetsShrubsSwayInTheWindAndStandStillAfterwards) {
    Appear({4100, 4100});
    app.Http.Answer("/terrains/home/1,1", File());
    SendChunk({1, 1}, {{21, 20, 10011}});
    app.Frames(40);
    const auto* bush = dynamic_cast<NaturalSpriteObject*>(TerrainA6::GetTileObject({21, 20})->NaturalObject());
    ASSERT_TRUE(bush);
    // This is a copy, so it keeps the shape from before the wind.
    const std::vector<Vec3> still = bush->KSprite->GetMeshVertices();
    WindManager::Instance()->RiseWind();
    app.Run(6);
    EXPECT_GT(bush->KSprite->GetMeshVertices()[1].x, still[1].x) << "the top";
    EXPECT_EQ(bush->KSprite->GetMeshVertices()[0].x, still[0].x) << "the foot";
    app.Run(8);
    // The vertices must be exactly the old ones. If the sway were added to the last shape each
    // time, small errors would be left over.
    EXPECT_EQ(bush->KSprite->GetMeshVertices(), still);
}

TEST_F(Terrain, JoinsRoadsAlsoOverTheBordersOfChunks) {
    // Tiles 31 and 32 lie on both sides of a border, in chunks 1 and 2, so both chunks have to be
    // loaded.
    Appear({6300, 4000});
    SendAllAround({1, 1});
    app.Frames(40);
    const auto pave = [](Point2 tile) {
        const TerrainChunk* chunk = TerrainA6::GetChunkFromTile(tile);
        // A grid counts tiles from its own chunk's corner, so the tile of the world has to be
        // converted first.
        chunk->RoadGrid().AddRoad(chunk->FromWorldTile(tile), "road");
    };
    const auto pivot = [](Point2 tile) { return RoadManager::GetRoad(tile)->Pivot; };
    pave({31, 20});
    EXPECT_EQ(pivot({31, 20}), Vec2(31.5f, 20.5f)) << "a road by itself";
    pave({32, 20});
    // With one link the pivot moves 0.3 away from the neighbour: 31.5 - 0.3. In a bend it moves
    // 0.3 towards both neighbours, and at a crossing the opposite links cancel out.
    EXPECT_EQ(pivot({31, 20}), Vec2(31.2f, 20.5f)) << "ends reach outwards";
    EXPECT_EQ(pivot({32, 20}), Vec2(32.8f, 20.5f));
    pave({32, 21});
    EXPECT_EQ(pivot({32, 20}), Vec2(32.2f, 20.8f)) << "a bend is cut short";
    pave({33, 20});
    pave({32, 19});
    EXPECT_EQ(pivot({32, 20}), Vec2(32.5f, 20.5f)) << "a crossing";

    const TerrainChunk& chunk = *TerrainA6::GetChunkFromTile({31, 20});
    const auto corners = [&] {
        // The mesh follows a change in the roads only after frames have passed.
        app.Frames(2);
        const auto* roads = chunk.Object().FindBelow("Roads");
        return roads->Get<engine::MeshRenderer>()->Shape->Positions.size();
    };
    // Each chunk draws its own side of a link, so one rectangle with four corners is enough here.
    EXPECT_EQ(corners(), 4u) << "half of the one link";
    const TerrainChunk& beside = *TerrainA6::GetChunkFromTile({32, 20});
    // The removal happens in the other chunk, but the road on this side must lose its link as
    // well.
    beside.RoadGrid().RemoveRoad(beside.FromWorldTile({32, 20}));
    EXPECT_EQ(RoadManager::GetRoad({31, 20})->LinkCount, 0);
    EXPECT_FALSE(RoadManager::HasRoad({32, 20}));
}

TEST_F(Terrain, TakesAnotherGroundWhileItIsShown) {
    Appear({5000, 5000});
    SendAllAround({1, 1});
    app.Frames(40);
    ASSERT_TRUE(Ground().GetLoadedChunk({1, 1}));
    TerrainChunk& chunk = *Ground().GetLoadedChunk({1, 1});
    // Only biomes are handed over. The chunk beside it must keep its grass, so loaded chunks may
    // not share this data.
    std::array<std::uint8_t, ChunkData::BiomesLength> desert;
    desert.fill(static_cast<std::uint8_t>(Biome::Desert));
    chunk.LoadTiles(desert, {}, {});
    EXPECT_EQ(chunk.GetTileBiome(3, 3), Biome::Desert);
    EXPECT_EQ(Ground().GetLoadedChunk({0, 1})->GetTileBiome(3, 3), Biome::Grassland);
}

TEST_F(Terrain, StartsAnewAfterAReconnect) {
    Appear({4000, 4000});
    SendAllAround({1, 1});
    app.Frames(40);
    ASSERT_TRUE(Ground().IsReady());
    Session::PreReconnect();
    // All chunks are dropped, and until they return the ground has no biome and every place blocks
    // movement.
    EXPECT_FALSE(Ground().IsReady());
    EXPECT_FALSE(TerrainA6::GetTileObject({20, 20}));
    EXPECT_EQ(TerrainA6::GetTileBiome({4000, 0, 4000}), Biome::Invalid);
    EXPECT_TRUE(TerrainA6::IsCollidableMasked(Vec3(4000, 0, 4000)));
    // The island is the same, so the new correction is ignored. Otherwise things already placed in
    // client space would shift by 600 and 200.
    Ground().SetCorrectionPostion({4600, 4200});
    EXPECT_EQ(TerrainA6::ClientPositionToWorldPosition({}), Vec3(4000, 0, 4000)) << "fences stand where they stood";
    SendAllAround({1, 1});
    app.Frames(40);
    EXPECT_TRUE(Ground().IsReady());
    EXPECT_EQ(TerrainA6::GetTileBiome({4000, 0, 4000}), Biome::Grassland);
}

TEST_F(Terrain, BlendsTheGroundsOfNeighbouringTiles) {
    Appear({4000, 4000});
    std::string file = File();
    // Columns count the border, so column 8 is tile 7: river on tiles 0 to 7, desert from 8 on.
    // The other five biomes are put into the border row only.
    for (std::size_t i = 0; i < 324; ++i)
        file[i] = static_cast<char>(i % 18 < 9 ? Biome::River : Biome::Desert);
    for (const int other : {0, 1, 3, 4, 5})
        file[static_cast<std::size_t>(other)] = static_cast<char>(other);
    app.Http.Answer("/terrains/home/1,1", file);
    SendChunk({1, 1});
    app.Frames(2);
    const auto* renderer = Ground().GetLoadedChunk({1, 1})->Object().Get<engine::MeshRenderer>();
    // Seven biomes lie here, counting those of the neighbours; six are drawn, in the order in which they come.
    EXPECT_TRUE(renderer->SharedMaterial()->HasKeyword("TILE6"));
    // Row 5, tile 7, with four corners to a tile and 16 tiles to a row: (80 + 7) * 4 = 348.
    const std::size_t tile = (5 * 16 + 7) * 4;  // the last one of the lake's
    const auto lakeAndDesert = [&](std::size_t corner) {
        const engine::Mesh& mesh = *renderer->Shape;
        return std::pair(mesh.Colors[tile + corner].B, mesh.Uvs1[tile + corner].y + mesh.Colors[tile + corner].R);
    };
    EXPECT_EQ(lakeAndDesert(0), std::pair(1.0f, 0.0f));
    // This corner touches the desert tile, so each ground gets half. Corner 0, on the far side,
    // has only lake around it.
    EXPECT_EQ(lakeAndDesert(2), std::pair(0.5f, 0.5f));
}
}
