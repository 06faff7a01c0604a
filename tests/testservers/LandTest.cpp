// What the owner of an estate lets others do there, and how he comes back to it.

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Estate.h"
#include "messages/entities/Death.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/items/Gathering.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/Repair.h"
#include "messages/world/Cheat.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "messages/world/Travel.h"
#include "tests/testservers/TwoPlayers.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/Ground.h"

using InteractionData::Interaction;
using Shared::Estate::AccessRights;
using TestServers::Belongings;
using TestServers::Buildings;

namespace {
// A cell is four tiles wide, so Cell covers the tiles from (60, 28) to (63, 31), and Corner is the
// first of them.
constexpr Point2 Cell(15, 7), Corner(60, 28);

// Robin owns a piece of land, on which his neighbour tries this and that.
struct Land : testing::Test {
    TwoPlayers Players;
    TestServers::GameServer& Server = Players.Play.Server;
    std::string Id;
    int Done = 0, Refused = 0;

    // Waits for the licence, because Allow needs the estate's id to change what others may do.
    void SetUp() override {
        ASSERT_TRUE(Players.Enter());
        Players.First.Send(Messages::DeclareEstate{Shared::Estate::OwnerType::Player, Cell})
            .On<Messages::EstateLicense>([this](const Messages::EstateLicense& license) { Id = license.EstateId; });
        ASSERT_TRUE(Players.Until([this] { return !Id.empty(); }));
    }
    // Place alone leaves a building site; Finish completes it without materials or waiting.
    Buildings::Building& Build(const char* what, const Point2& tile) {
        Buildings::Building& building = Server.Buildings->Place(what, tile, {}, {}, "robin");
        Server.Buildings->Finish(building);
        return building;
    }
    // The licence names just this one right, so each call replaces what was allowed before.
    // Waiting for the OK makes sure that the neighbour's next request meets the new licence.
    void Allow(AccessRights right) {
        // Done keeps counting through a test, so only its growth shows that this very licence was
        // taken.
        const int before = Done;
        Players.First.Send(Messages::SetEstateLicense{Id, {.ForOthers = right}}).On<Messages::OK>([this](const auto&) {
            ++Done;
        });
        ASSERT_TRUE(Players.Until([&] { return Done > before; }));
    }
    // How the neighbour fares with that: true when he may.
    template <class Answer = Messages::OK, class T>
    bool Try(const T& request) {
        // Stays empty until one of the two answers comes. Answer names the message that means yes,
        // as not every request is answered with OK: collecting brings a Timer, demolishing a
        // Destructing.
        std::optional<bool> isAllowed;
        Players.Second->Send(request)
            .template On<Answer>([&](const auto&) { isAllowed = true; })
            .template On<Messages::Error>([&](const auto&) { isAllowed = false; });
        EXPECT_TRUE(Players.Until([&] { return isAllowed.has_value(); }));
        // Tests look at the outcome directly after Try, for instance whether a building is gone,
        // so the work must have ended by then. A refusal waits just as long.
        Players.Until([end = Server.Now() + 4, this] { return Server.Now() > end; });  // until the work is done
        return isAllowed.value_or(false);
    }
    Messages::Touched Touch(const Buildings::Building& building) {
        std::optional<Messages::Touched> answer;
        Players.Second->Send(Messages::Touch{building.Look.EntityId, building.Look.Tile, building.Look.EntityType})
            .On<Messages::Touched>([&](const Messages::Touched& touched) { answer = touched; });
        EXPECT_TRUE(Players.Until([&] { return answer.has_value(); }));
        // Without an answer the expectation above has failed already; an empty one lets the test
        // go on instead of reading from nothing.
        return answer.value_or(Messages::Touched());
    }
    static bool Offers(const std::vector<int>& verbs, Interaction verb) {
        return std::ranges::count(verbs, static_cast<int>(verb)) > 0;
    }
    // Goes straight into the bag on the server, with no message sent from here. The id is copied,
    // so it stays good when the bag changes.
    std::string GiveNeighbour(const char* thing) {
        return Server.Things().Of("neighbour").Bag.emplace_back(Server.Things().Make(thing)).Id;
    }
};
}

TEST_F(Land, GivesItsHarvestToWhoeverMayTake) {
    Buildings::Building& field = Build("field", Corner);
    Server.Buildings->Plant(field, "berry_bush", ServerText("berries"));
    field.Look.Display.Crop = "berry_bush";
    // Ends the growing now, so that the field is ripe without a wait.
    field.Look.States.Farming->GrowsUntil = Server.Now();
    // The refusal comes first and must leave the berries in place, since the second round collects
    // from the same field.
    for (const auto& [right, mayTake] : {std::pair(AccessRights::UseFacility, false), {AccessRights::Take, true}}) {
        Allow(right);
        const Messages::Touched touched = Touch(field);
        ASSERT_FALSE(touched.Collectible.Generators.empty());
        const std::string& berries = touched.Collectible.Generators.front().Id;
        // Whoever may not take still sees what grows there, but switched off.
        EXPECT_EQ(touched.Collectible.Generators.front().Enabled, mayTake);
        EXPECT_EQ(Try<Messages::Timer>(Messages::Collect{
                      .EntityId = field.Look.EntityId, .Tile = field.Look.Tile, .GeneratorId = berries}),
                  mayTake);
    }
}

TEST_F(Land, TakesThingsFromWhoeverMayOnlyGive) {
    Buildings::Building& chest = Build("chest", Corner);
    chest.Contents.push_back(Server.Things().Make("log"));
    // Copied, because the log leaves the chest further down.
    const std::string id = chest.Look.EntityId, log = chest.Contents.front().Id;
    // The rights do not include each other. UseFacility keeps the chest shut, Give lets things in
    // but not out, and Take lets them out but not in.
    Allow(AccessRights::UseFacility);
    EXPECT_TRUE(Offers(Touch(chest).AccessDeniedInteractions, Interaction::Inventory));
    Allow(AccessRights::Give);
    EXPECT_TRUE(Offers(Touch(chest).Interactions, Interaction::Inventory));
    // A new stone for each attempt, so that a refusal cannot come from an empty bag.
    EXPECT_TRUE(Try(Messages::PutInItem{id, Corner, {GiveNeighbour("stone")}}));
    EXPECT_FALSE(Try(Messages::TakeOutItem{id, Corner, {log}}));
    Allow(AccessRights::Take);
    EXPECT_FALSE(Try(Messages::PutInItem{id, Corner, {GiveNeighbour("stone")}}));
    EXPECT_TRUE(Try(Messages::TakeOutItem{id, Corner, {log}}));
}

TEST_F(Land, OfNobodyLeavesWorkToWhoeverHasBegunIt) {
    // This is tile (52, 28), in cell (13, 7) and thus outside Robin's land, where his licence does
    // not count.
    const Point2 tile = Corner + Point2(-8, 0);
    const std::string bench = Build("kiln", tile).Look.EntityId;
    for (const auto& [crafter, mayTake] : {std::pair("robin", false), {"neighbour", true}}) {
        const Messages::Item brick = Server.Things().Make("brick");
        // Robin's brick is still lying there when the neighbour's joins it in the second round, so
        // the answer must depend on who made the piece asked for, not on the workbench.
        Server.Workbenches[bench].Crafteds.push_back({crafter, {brick}});
        Server.Crafters[crafter] = crafter;
        EXPECT_EQ(Try(Messages::TakeOutItem{bench, tile, {brick.Id}}), mayTake) << crafter;
    }
}

TEST_F(Land, LetsWhoeverMayDestroyDoNoMoreThanThat) {
    Buildings::Building& chest = Build("chest", Corner);
    chest.Contents.push_back(Server.Things().Make("log"));
    // The ids are copied, as Find is asked for them after a building may have gone.
    const std::string full = chest.Look.EntityId;
    // Tile (62, 30) still belongs to the same cell: 62 / 4 = 15 and 30 / 4 = 7.
    Buildings::Building& fire = Build("campfire", Corner + Point2(2, 2));
    // Material built into the fire, to show below that demolishing puts none of it into the
    // neighbour's bag.
    fire.Materials["wood"].push_back(Server.Things().Make("log"));
    const std::string burnt = fire.Look.EntityId;
    Allow(AccessRights::UseFacility);
    EXPECT_FALSE(Offers(Touch(fire).Interactions, Interaction::DestructArtifact));
    EXPECT_FALSE(Try<Messages::Destructing>(Messages::DestructArtifact{burnt, fire.Look.Tile}));

    Allow(AccessRights::Destruct);
    const std::size_t things = Server.Things().Of("neighbour").Bag.size();
    EXPECT_TRUE(Offers(Touch(fire).Interactions, Interaction::DestructArtifact));
    EXPECT_TRUE(Try<Messages::Destructing>(Messages::DestructArtifact{burnt, Corner + Point2(2, 2)}));
    EXPECT_FALSE(Server.Buildings->Find(burnt));
    // The right is the same as for the fire; what differs is that something lies in this chest,
    // and that alone must stop it.
    EXPECT_FALSE(Try<Messages::Destructing>(Messages::DestructArtifact{full, Corner}));
    EXPECT_TRUE(Server.Buildings->Find(full)) << "what lies in it belongs to somebody";
    EXPECT_EQ(Server.Things().Of("neighbour").Bag.size(), things);
}

TEST_F(Land, IsReachedFromOtherIslands) {
    int voyages = 0;
    // Counts arrivals for both journeys, so the way back is over at 2. The order to return goes
    // out only after the first arrival.
    Players.First.On<Messages::Emigrated>([&](const auto&) { ++voyages; });
    Players.First.Send(Messages::Cheat{"travel volcano"});
    ASSERT_TRUE(Players.Until([&] { return voyages == 1; }));
    Players.First.Send(Messages::ReturnToEstate{});
    ASSERT_TRUE(Players.Until([&] { return voyages == 2; }));
    EXPECT_EQ(Server.RegionOf("robin").Id, TestServers::GameServer::HomeId);
    const Point2 there = TestServers::TileAt(Server.Places["robin"].Position);
    // Dividing whole tiles by 4 gives the cell, so any tile of the estate will do: (62, 30)
    // becomes (15, 7).
    EXPECT_EQ(Point2(there.x / 4, there.y / 4), Cell);
}

TEST_F(Land, HasItsRepairsFinishedForGems) {
    Buildings::Building& fence = Build("fence", Corner);
    const std::string id = fence.Look.EntityId;
    fence.Look.Display.Condition = Shared::Artifact::Condition::Worn;
    // No repair is under way yet, so there is nothing that gems could finish. No Allow comes
    // before this: the neighbour repairs with what a new licence leaves him.
    EXPECT_FALSE(Try(Messages::RepairImmediate{id, Corner, {Shared::Economy::Currency::Gem, 5}}))
        << "nobody repairs it";
    EXPECT_TRUE(Offers(Touch(fence).Interactions, Interaction::RepairArtifact));
    // Try lets some time pass after the Timer, yet the repair must still be running afterwards, or
    // there would be nothing left to pay for.
    EXPECT_TRUE(Try<Messages::Timer>(Messages::RepairArtifact{.EntityId = id, .Tile = Corner}));
    EXPECT_TRUE(Offers(Touch(fence).Interactions, Interaction::RepairArtifactImmediately));
    EXPECT_TRUE(Try(Messages::RepairImmediate{id, Corner, {Shared::Economy::Currency::Gem, 10}}));
    EXPECT_EQ(fence.Look.Display.Condition, Shared::Artifact::Condition::Normal);
}

TEST_F(Land, KeepsWhatSomebodyLeavesWhereHeDies) {
    std::optional<Messages::AppearArtifact> bundle;
    // Set before he dies, so that the bundle's appearance cannot be missed. Other buildings appear
    // too, hence the check of founder and look.
    Players.First.On<Messages::AppearArtifact>([&](const Messages::AppearArtifact& thing) {
        if (thing.FounderEntityId == "robin" && thing.Display.Parts.Get("common") == "lost_bundle")
            bundle = thing;
    });
    const std::size_t before = Server.Things().Of("robin").Bag.size();
    Players.First.Send(Messages::Cheat{"die"});
    Players.First.Send(Messages::Revive{});
    ASSERT_TRUE(Players.Until([&] { return bundle.has_value(); }));
    const std::size_t left = Server.Things().Of("robin").Bag.size();
    EXPECT_LT(left, before);

    std::optional<Messages::Dispenser> things;
    Players.First.Send(Messages::Touch{bundle->EntityId, bundle->Tile, bundle->EntityType})
        .On<Messages::Touched>([&](const Messages::Touched& touched) { things = touched.Dispenser; });
    ASSERT_TRUE(Players.Until([&] { return things.has_value(); }));
    // What he kept and what lies in the bundle add up to what he had: nothing is lost and nothing
    // doubled.
    EXPECT_EQ(left + things->Items.size(), before);
    bool isGone = false;
    // Collects with |=, so that something else disappearing later does not undo it.
    Players.First.On<Messages::DisappearEntity>([&](const auto& gone) { isGone |= gone.EntityId == bundle->EntityId; });
    // Each thing is taken by a request of its own; the bundle has to vanish once the last one is
    // out.
    for (const Messages::Item& item : things->Items)
        Players.First.Send(Messages::TakeOutItem{bundle->EntityId, bundle->Tile, {item.Id}});
    EXPECT_TRUE(Players.Until([&] { return isGone; }));
    EXPECT_EQ(Server.Things().Of("robin").Bag.size(), before);
}
