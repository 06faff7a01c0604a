/*
 * Drives client buildings the way the server does: messages go into
 * Connections::Frontend().Handle, and the tests then ask ArtifactManager, the terrain tiles and
 * the artifact's components what came of them. The fixture first fills the static terrain sizes,
 * models and blueprint catalogue, then builds the scene and feeds it four chunks, so that a
 * building has a kind to be looked up and tiles to stand on. Much of this state is static and
 * outlives a test, so the destructor resets the connections, the terrain sizes and the models.
 */
#include "buildings/Artifact.h"

#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "buildings/ModelComponent.h"
#include "buildings/addons/ArtifactAddonController.h"
#include "buildings/kinds/ModularArtifact.h"
#include "buildings/kinds/WallJointGridManager.h"
#include "core/Session.h"
#include "crafting/RecipeSystem.h"
#include "engine/documents/Document.h"
#include "entities/ObjectManager.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Naturals.h"
#include "messages/buildings/Artifact.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/world/Chunk.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "tests/support/TestApp.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainDataHelper.h"
#include "world/TerrainMeta.h"
#include "world/TileObject.h"
#include "world/WallJointGrid.h"

namespace {

using Shared::Artifact::BuildingState;
using Shared::Artifact::Rotation;

// The inactive Chunk object is the one that _terrainChunk names, through its id and "@chunk".
// Renaming either side breaks the link.
constexpr std::string_view Scene = R"([
    {"name": "Grass", "components": {"TerrainGrassHelper": {"_defaultGrass": []}}},
    {"name": "Buildings", "components": {"ArtifactManager": {}, "ObjectManager": {}}},
    {"name": "Terrain", "components": {"TerrainA6": {"_terrainChunk": "@chunk"}}, "children": [
        {"name": "Chunk", "id": "chunk", "active": false, "components": {"MeshRenderer": {"Materials": ["material:materials/terrain/ground"]}}}]}])";

// The numbers are both the keys of the prototypes and the EntityType in the messages. House is 1,
// so Chest is 2 and Fence 3, and 99 stays free as a kind without a prototype.
enum Kind : std::uint16_t { House = 1, Chest, Fence };

// An island of 64 by 64 tiles, and the player on its first chunk.
class Buildings : public testing::Test {
protected:
    Buildings() {
        KSingletonHelper::IsSceneClosing = false;
        Session::GatewayUrl = "http://gateway";
        Session::Region.TerrainId = "home";
        TerrainMeta::Reset();
        TerrainMeta::TileCount = 64;
        TerrainMeta::ChunkCount = 4;
        TerrainDataHelper::Initialize(std::make_shared<Yaml::NaturalDict>());
        // Fences name "wood" as the model of their "wall" part in Appear, so the entry has to
        // exist before a fence arrives.
        auto models = std::make_shared<Yaml::ArtifactModelDict>();
        (*models)["wood"] = {.path = "Buildings", .file_names = {"fence"}};
        Yaml::ArtifactModelDict::Initialize(models);
        engine::OrderedMap<std::string, Yaml::Blueprint> blueprints;
        engine::OrderedMap<int, Yaml::ArtifactPrototype> prototypes;
        // One row ties a kind together: the prototype under its number points by name to the
        // blueprint, and the component string decides what the artifact can do. "Modular", for
        // instance, is what lets the wall tests ask a house for its ModularArtifact.
        for (const auto& [type, name, component] :
             {std::tuple(House, "house", "Modular"), {Chest, "chest", "Inventory"}, {Fence, "fence", "Fence"}}) {
            blueprints[name].category = "home";
            prototypes[type] = {.name = name, .rotatable_directions = 4, .size = {1, 1}, .components = {component}};
        }
        Building::BlueprintContainer& catalogue = RecipeSystem::Instance().BlueprintContainer();
        catalogue.SetBlueprints(blueprints);
        catalogue.SetArtifactPrototypes(prototypes);

        engine::Document("scene", std::string(Scene)).Build();
        app.Frame();
        TerrainA6::Instance()->SetCorrectionPostion({100, 100});
        PlayerBehavior::SetLocalPlayer(app.Objects().Create("Player").AddComponent<PlayerBehavior>());
        // The path ends in the TerrainId set above, so both have to change together.
        app.Http.Answer("/terrains/home/", std::string(1480, '\0'));
        // Four chunks, two by two from the origin, cover the low tile numbers that the tests build
        // on. The frames after them give the terrain time to load and settle before a building
        // appears.
        for (const Point2 coord : {Point2(0, 0), {0, 1}, {1, 0}, {1, 1}})
            Connections::Frontend().Handle(Messages::Chunk{._Chunk = coord});
        app.Frames(40);
    }
    // An empty dictionary takes the place of the one with "wood", so that later tests in the same
    // process don't find this fixture's models.
    ~Buildings() override {
        Connections::Reset();
        TerrainMeta::Reset();
        Yaml::ArtifactModelDict::Initialize(std::make_shared<Yaml::ArtifactModelDict>());
    }

    // Sends a finished, unrotated building and looks it up by its id rather than keeping what was
    // made. The result is therefore null if the message made nothing, and the old artifact if the
    // id was there already.
    Artifact* Appear(const std::string& id, Kind kind, const Point2& tile, const Point2& size = {1, 1}) {
        Messages::AppearArtifact message{
            .EntityId = id, .EntityType = kind, .Tile = tile, .Size = size, .Rotation = Rotation::None};
        message.States.BuildingState = BuildingState::Completed;
        if (kind == Fence)
            message.Display.Parts["wall"] = "wood";
        Connections::Frontend().Handle(message);
        return ArtifactManager::Instance()->Find(id);
    }
    // Gives the artifact that holds the tile, or null if the tile is free.
    static Artifact* On(const Point2& tile) { return Artifact::On(TerrainA6::GetTileObject(tile)); }

    TestApp app;
};

TEST_F(Buildings, StandOnTheirTilesUntilTheyDisappear) {
    // The size is in tiles from the given corner: {2, 1} at {3, 4} takes {3, 4} and {4, 4}, and
    // {5, 4} is the first free one.
    Artifact* chest = Appear("a", Chest, {3, 4}, {2, 1});
    ASSERT_TRUE(chest);
    EXPECT_EQ(On({3, 4}), chest);
    EXPECT_EQ(On({4, 4}), chest);
    EXPECT_FALSE(On({5, 4}));
    EXPECT_TRUE(chest->IsFullyAttached());
    EXPECT_EQ(Appear("a", Chest, {3, 4}, {2, 1}), chest) << "it is there already";
    EXPECT_FALSE(Appear("b", static_cast<Kind>(99), {7, 7})) << "nobody knows what that is";

    // "x" has never appeared, so an unknown id in the list must not keep "a" from being removed.
    // The manager forgets "a" at once, while the tile is checked only after a frame has passed.
    Connections::Frontend().Handle(Messages::DisappearEntities{.EntityIds = {"a", "x"}});
    EXPECT_FALSE(ArtifactManager::Instance()->Find("a"));
    app.Frame();
    EXPECT_FALSE(On({3, 4}));
}

TEST_F(Buildings, AreFoundAgainByWhoeverNeedsThemAfterACutLine) {
    // The two references differ on purpose. EntityRef remembers the id and looks the artifact up
    // again, so it finds the new "a"; engine::Ref is bound to one object and stays empty once that
    // is gone.
    const EntityRef<Artifact> chest = Appear("a", Chest, {3, 4});
    const engine::Ref<Artifact> body = chest.Get();
    Session::PreReconnect();
    app.Frame();
    EXPECT_FALSE(chest) << "it is out of view";
    EXPECT_EQ(chest.Id(), "a");
    Artifact* anew = Appear("a", Chest, {3, 4});
    ASSERT_TRUE(anew);
    EXPECT_EQ(chest.Get(), anew);
    EXPECT_FALSE(body);
}

// One chest comes before the house and one after it, because the server's messages can arrive in
// either order. Both times the house must end up holding the tile, with the chest as its interior.
TEST_F(Buildings, HoldWhatStandsInThem) {
    Artifact* before = Appear("before", Chest, {5, 5});
    Artifact* house = Appear("house", House, {4, 4}, {3, 3});
    Artifact* after = Appear("after", Chest, {6, 6});
    ASSERT_TRUE(house && before && after);
    EXPECT_EQ(On({5, 5}), house);
    EXPECT_EQ(On({6, 6}), house);
    const auto& rooms = *house->GetArtifactComponent<EnterableArtifact>();
    // Interior places count from the corner of the house: {5, 5} less {4, 4} is {1, 1}, and {6, 6}
    // gives {2, 2}.
    EXPECT_EQ(rooms.GetInterior({1, 1}), before);
    EXPECT_EQ(rooms.GetInterior({2, 2}), after);
    EXPECT_TRUE(rooms.HasInterior());
}

TEST_F(Buildings, CountTheWallsOfAHouseAroundIt) {
    const auto& house = *Appear("house", House, {4, 4}, {3, 2})->GetArtifactComponent<ModularArtifact>();
    // The walls are the tile sides along the outline: 2 * (3 + 2) = 10.
    ASSERT_EQ(house.WallCount(), 10);
    for (int i = 0; i < house.WallCount(); ++i) {
        Point2 tile;
        ArtifactUtil::Direction side;
        // Going from index to tile and side and back must give the same index, which also proves
        // that no two indices share a wall.
        house.WallIndexToPos(i, tile, side);
        EXPECT_EQ(house.WallPosToIndex(tile, side), i);
    }
    // In a house of 3 by 2 the tile {1, 1} has only one outer side, and this one faces another
    // tile of the house.
    EXPECT_EQ(house.WallPosToIndex({1, 1}, ArtifactUtil::Direction::SouthEast), -1) << "that is inside";
}

TEST_F(Buildings, FindTheWallUnderAFinger) {
    const auto& house = *Appear("house", House, {4, 4}, {2, 1})->GetArtifactComponent<ModularArtifact>();
    const engine::Vec3 corner(1000, 0, 2000);
    // Places are relative to the corner of the house. The ray starts 500 units before the place
    // and runs through it, so the place itself is what the finger points at, whatever the
    // direction. The direction is normalized first, or the 500 would be stretched by its length.
    const auto touched = [&](const engine::Vec3& place, const engine::Vec3& way) {
        const engine::Vec3 direction = glm::normalize(way);
        return ArtifactAddonController::GetTouchedWall(house, corner, {corner + place - direction * 500.0f, direction});
    };
    const engine::Vec3 down(0.3f, -1, 1), along(1, -1, 0.3f);
    // A house of 2 by 1 has six walls, 0 to 5. The first two touches lie on the same long side,
    // one tile apart, and the third on the short side at x = 0, which has the last index.
    EXPECT_EQ(touched({50, 100, 0}, down), 0);
    EXPECT_EQ(touched({350, 100, 0}, down), 1);
    EXPECT_EQ(touched({0, 100, 100}, along), 5);
    EXPECT_EQ(touched({50, 500, 0}, {0, 0, 1}), -1) << "above the roof";
    EXPECT_EQ(touched({-300, 100, 0}, {0, 0, 1}), -1) << "beside the house";
}

TEST_F(Buildings, KeepWhatIsKnownOfTheirAddOns) {
    ModularAddons addons;
    addons.Set({{0, {"round", "window"}}, {1, {"oak", "door"}}});
    EXPECT_FALSE(addons.GetAddonIds()) << "nobody has told yet which items they are";
    // GetAddonIds gives nothing as long as the items are missing, so both walls get one here
    // before the add-ons are set again.
    for (const int wall : {0, 1}) {
        addons.Get(wall)->Item = std::make_shared<Logic::Item::ItemData>();
        addons.Get(wall)->Item->Id = std::to_string(wall);
    }
    // Setting the add-ons again keeps the item of a wall whose add-on is the same, and drops it
    // where the add-on differs: the window stays, while oak has become pine.
    addons.Set({{0, {"round", "window"}}, {1, {"pine", "door"}}});
    EXPECT_TRUE(addons.Get(0)->Item);
    EXPECT_FALSE(addons.Get(1)->Item) << "that is another door";
}

TEST_F(Buildings, JoinFencesThatStandSideBySide) {
    // The joint grid belongs to a chunk and counts from its corner. So the chunk is found for each
    // tile anew and the world tile is turned into the chunk's own.
    const auto joint = [](const Point2& tile) {
        TerrainChunk* chunk = TerrainA6::GetChunkFromTile(tile);
        return chunk->WallJointGrid().IsJoint(chunk->FromWorldTile(tile));
    };
    Appear("a", Fence, {15, 3});
    Appear("b", Fence, {16, 3});
    EXPECT_TRUE(joint({15, 3}) && joint({16, 3}));
    EXPECT_FALSE(joint({17, 3}));
    // With its neighbour gone, the joint at {15, 3} has to go too, not only the fence.
    ArtifactManager::Instance()->RemoveArtifact("a");
    EXPECT_FALSE(joint({15, 3}));
}
}
