// What players own, on the test servers: nothing vanishes because two acted at once, and what was promised is given.

#include <algorithm>

#include "items/WalletExtension.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Estate.h"
#include "messages/entities/AppearAnimal.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Battle.h"
#include "messages/items/Gathering.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/Purchases.h"
#include "messages/items/Repair.h"
#include "messages/items/Shop.h"
#include "messages/world/Cheat.h"
#include "messages/world/Chunk.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "tests/testservers/TwoPlayers.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"

using Shared::Economy::Currency;
using TestServers::Belongings;
using TestServers::Buildings;

namespace {
struct Things : testing::Test {
    TwoPlayers Players;
    TestServers::GameServer& Server = Players.Play.Server;
    // Both count the answers to either player over the whole test and are not set back in between.
    int Done = 0, Refused = 0;

    void SetUp() override { ASSERT_TRUE(Players.Enter()); }

    template <class T>
    void Ask(R7Network::Connection& client, const T& request) {
        // Every request sent this way ends up in one of the two counts, and a refusal must give
        // its reason in words.
        client.Send(request)
            .template On<Messages::OK>([this](const auto&) { ++Done; })
            .template On<Messages::Error>([this](const Messages::Error& why) {
                EXPECT_FALSE(std::string(why.Text).empty());
                ++Refused;
            });
    }
    // The count is a total since the start of the test: after a second Ask it is Answered(2), not
    // Answered(1) again. Requests sent without Ask do not count unless they add to Done or Refused
    // themselves.
    bool Answered(int count) {
        return Players.Until([=, this] { return Done + Refused == count; });
    }
    Belongings::Items& BagOf(const char* player) { return Server.Things().Of(player).Bag; }
    // Puts new things at the end of the bag, past all requests. Tests rely on that order when they
    // reach for the thing just given with back().
    Belongings::Ids Give(const char* player, const char* thing, int count = 1) {
        Belongings::Ids ids;
        for (int i = 0; i < count; ++i)
            ids.push_back(BagOf(player).emplace_back(Server.Things().Make(thing)).Id);
        return ids;
    }
    bool Has(const char* player, const std::string& id) {
        return std::ranges::count(BagOf(player), id, &Messages::Item::Id) > 0;
    }
    std::int64_t Balance(Currency currency) {
        return WalletExtension::GetBalance(Server.Things().Of("robin").Wallet, currency);
    }
};
}

TEST_F(Things, GoToOneOfTwoWhoHaveAChestOpen) {
    const Buildings::Building& chest = *Server.Buildings->At({86, 54});
    // Taken as copies, since the log is about to leave the chest.
    const std::string id = chest.Look.EntityId, log = chest.Contents.front().Id;
    Belongings::Ids goneForSecond;
    // The second player is told what leaves a chest. Waiting for this news puts her request surely
    // after the first one, so it is clear who must be refused.
    Players.Second->On<Messages::InventoryUpdated>([&](const Messages::InventoryUpdated& news) {
        if (news.EntityId == id)
            goneForSecond = news.RemovedItemIds;
    });
    Ask(Players.First, Messages::TakeOutItem{id, {}, {log}});
    ASSERT_TRUE(Players.Until([&] { return !goneForSecond.empty(); })) << "she sees that it is gone";
    Ask(*Players.Second, Messages::TakeOutItem{id, {}, {log}});
    ASSERT_TRUE(Answered(2));
    EXPECT_EQ(Refused, 1);
    EXPECT_TRUE(Has("robin", log));
    EXPECT_FALSE(Has("neighbour", log));
}

TEST_F(Things, OutliveTheirChest) {
    const Buildings::Building& chest = *Server.Buildings->At({86, 54});
    const std::string id = chest.Look.EntityId, log = chest.Contents.front().Id;
    // Whoever demolishes his chest gets its contents into his bag. From here on only the copied
    // ids are used, as the building behind the reference is gone.
    Players.First.Send(Messages::DestructArtifact{id, chest.Look.Tile});
    ASSERT_TRUE(Players.Until([&] { return !Server.Buildings->Find(id); }));
    EXPECT_TRUE(Has("robin", log));

    const std::string mask = Give("neighbour", "festival_mask").front();
    // Names the chest that no longer exists. The refusal must come before the mask leaves her bag,
    // or it would be lost.
    Ask(*Players.Second, Messages::PutInItem{id, {}, {mask}});
    ASSERT_TRUE(Answered(1));
    EXPECT_EQ(Refused, 1);
    EXPECT_TRUE(Has("neighbour", mask)) << "there is no chest that could take it";
}

TEST_F(Things, AreNotThrownAwayByStrangers) {
    const Buildings::Building& chest = *Server.Buildings->At({82, 47});  // in Haru's garden
    const std::size_t count = chest.Contents.size();
    // Names the chest as the source, so the server has to ask whose it is before anything is
    // thrown away.
    Ask(Players.First, Messages::DumpItems{.SourceProp = Messages::PropKey{chest.Look.EntityId, chest.Look.Tile},
                                           .ItemIds = {chest.Contents.front().Id}});
    ASSERT_TRUE(Answered(1));
    EXPECT_EQ(Refused, 1);
    EXPECT_EQ(chest.Contents.size(), count);
}

TEST_F(Things, ToRestInHaveRoomForOne) {
    const Messages::RestOn rest{Server.Buildings->At({85, 36})->Look.EntityId, {85, 36}};  // a tent
    Ask(Players.First, rest);
    ASSERT_TRUE(Answered(1));
    Ask(*Players.Second, rest);
    ASSERT_TRUE(Answered(2));
    EXPECT_EQ(Refused, 1);
    // Sent without Ask, so getting up is not counted and the third answer belongs to the next
    // request. Refused staying at 1 shows that the tent was free again.
    Players.First.Send(Messages::Depart{});
    Ask(Players.First, rest);  // after he has got up
    ASSERT_TRUE(Answered(3));
    EXPECT_EQ(Refused, 1);
}

TEST_F(Things, ToRestInKeepWhoeverLosesHisLine) {
    const Buildings::Building& tent = *Server.Buildings->At({85, 36});
    const Messages::RestOn rest{tent.Look.EntityId, {85, 36}};
    // How the server shows Robin to himself: the first movement of his own appearance.
    std::optional<Messages::Movement> shown;
    Players.First.On<Messages::AppearPlayer>([&](const Messages::AppearPlayer& player) {
        if (player.EntityId == "robin")
            shown = player.Move.Movements.front();
    });
    // Stands for a player who comes back after losing his line: Ready makes the server show him
    // anew. The old appearance is cleared first, or the wait would end at once with it.
    const auto comeBack = [&] {
        shown.reset();
        Players.First.Send(Messages::Ready{});
        return Players.Until([&] { return shown.has_value(); });
    };
    const Messages::Location seat{.Position = TestServers::CentreOf({85, 36}), .Yaw = 90, .Height = 40};
    // The server learns of place, direction and height from this move, before he asks for the
    // seat. These are the values it must give back below.
    Players.First.Send(Messages::Move{"robin", {{.MotionName = "Rest_Sit", .Path = {seat}}}});
    Ask(Players.First, rest);
    ASSERT_TRUE(Answered(1));
    ASSERT_TRUE(comeBack());
    EXPECT_EQ(shown->MotionName, "Rest_Sit");
    EXPECT_EQ(shown->Path.front().Yaw, 90);
    EXPECT_EQ(shown->Path.front().Height, 40);

    // Changed behind the server's back, without a message. Robin now has to come back standing on
    // the ground, on a tile that the tent does not cover.
    Server.Buildings->Seats[tent.Look.EntityId] = "neighbour";  // has taken his place meanwhile
    ASSERT_TRUE(comeBack());
    EXPECT_EQ(shown->MotionName, "Barehand_Stand");
    EXPECT_EQ(shown->Path.front().Height, 0);
    EXPECT_FALSE(tent.Covers(TestServers::TileAt(shown->Path.front().Position)));
}

TEST_F(Things, StayWithWhoeverBringsThemTooLate) {
    // Only placed and not finished, so the site still waits for its materials.
    const Buildings::Building& site = Server.Buildings->Place("campfire", {62, 30}, {}, {}, "robin");
    // Brings two logs and three stones, which is all the site needs, and returns the first log's
    // id to follow where it ends up.
    const auto bring = [&](R7Network::Connection& client, const char* player) {
        Messages::PutMaterialsIntoArtifact materials{.EntityId = site.Look.EntityId};
        materials.Materials["wood"] = Give(player, "log", 2);
        materials.Materials["stone"] = Give(player, "stone", 3);
        Ask(client, materials);
        return materials.Materials["wood"].front();
    };
    const std::string first = bring(Players.First, "robin");
    ASSERT_TRUE(Answered(1));
    const std::string second = bring(*Players.Second, "neighbour");
    // Either answer will do here; what matters is that the second logs stay with their owner.
    ASSERT_TRUE(Answered(2));
    EXPECT_FALSE(Has("robin", first));
    EXPECT_TRUE(Has("neighbour", second));
    // Three and not six: the latecomer's stones were not added to the site.
    EXPECT_EQ(site.Materials.At("stone").size(), 3u);
}

TEST_F(Things, WearOutAndBreak) {
    constexpr std::uint16_t Oak = 10001;
    const Point2 tile(40, 40);
    const std::string axe = Give("robin", "stone_axe").front();
    // The axe just given is the last in the bag. With 1 left, a single use breaks it.
    Belongings::SetDurability(BagOf("robin").back(), 1);
    bool isBroken = false;
    Players.First.On<Messages::ItemExpired>(
        [&](const Messages::ItemExpired& expired) { isBroken = expired.ItemNames.Contains(axe); });
    // An oak is no building and has no id here; tile and entity type say which one is meant.
    Players.First.Send(Messages::Touch{.Tile = tile, .EntityType = Oak});
    Players.First.Send(Messages::Collect{.Tile = tile, .GeneratorId = "logs", .ToolItemId = axe});
    EXPECT_TRUE(Players.Until([&] { return isBroken; }));
    EXPECT_FALSE(Has("robin", axe));
}

TEST_F(Things, CostTheGemsThatWereNamed) {
    const std::string axe = Give("robin", "stone_axe").front();
    Belongings::SetDurability(BagOf("robin").back(), 10);
    // Both are read before the repair, which changes the axe and the wallet. The price named then
    // must be exactly what is taken.
    const std::int64_t price = BagOf("robin").back().RepairRequirement->RepairPerformance,
                       gems = Balance(Currency::Gem);
    Players.First.Send(Messages::RepairItem{axe, {}});
    // Waits for the axe itself, as no answer is listened for: above 10 means that it has been
    // repaired.
    ASSERT_TRUE(Players.Until([&] { return BagOf("robin").back().Durability->Get(0) > 10; }));
    EXPECT_EQ(Balance(Currency::Gem), gems - price);
}

TEST_F(Things, PaidForLandComeBackWithIt) {
    const std::int64_t before = Balance(Currency::TStone);
    std::string estate;
    Players.First.Send(Messages::DeclareEstate{.OwnerType = Shared::Estate::OwnerType::Player, .Cell = {15, 7}})
        .On<Messages::EstateLicense>([&](const Messages::EstateLicense& license) { estate = license.EstateId; });
    ASSERT_TRUE(Players.Until([&] { return !estate.empty(); }));
    EXPECT_LT(Balance(Currency::TStone), before);
    Ask(Players.First, Messages::RemoveEstate{estate});
    ASSERT_TRUE(Answered(1));
    // One stone more or less is accepted.
    EXPECT_NEAR(static_cast<double>(Balance(Currency::TStone)), static_cast<double>(before), 1);
}

TEST_F(Things, GrowAgain) {
    constexpr std::uint16_t Bush = 10011;
    const auto& island = Server.Home();
    Point2 tile;
    // Goes through the island row by row: with n tiles in a row, step n + 2 looks at (2, 1). It
    // ends at the first bush, so the island must have one.
    for (int i = 0; island.NaturalAt(tile.x, tile.y) != Bush; ++i)
        tile = {i % island.TileCount(), i / island.TileCount()};
    int gathered = 0;
    bool isGone = false;
    std::vector<std::uint8_t> grown;
    Players.Second->On<Messages::DisappearEntityOnTile>([&](const auto& gone) { isGone = gone.Tile == tile; });
    Players.Second->On<Messages::GardenDiff>([&](const Messages::GardenDiff& diff) { grown = diff._GardenDiff; });
    // Each branch is awaited before the next is asked for. The fourth empties the bush, which then
    // disappears for the neighbour as well.
    for (int branch = 1; branch <= 4; ++branch) {
        Players.First.Send(Messages::Touch{.Tile = tile, .EntityType = Bush});
        // Two answers follow: the Timer when the work begins and Collected when the branch is in
        // the bag. Only the second one counts.
        Players.First.Send(Messages::Collect{.Tile = tile, .GeneratorId = "branches"})
            .On<Messages::Timer>([](const auto&) {})
            .On<Messages::Collected>([&](const auto&) { ++gathered; });
        ASSERT_TRUE(Players.Until([&] { return gathered == branch; }));
    }
    ASSERT_TRUE(Players.Until([&] { return isGone; }));
    // Moves the server's clock on instead of waiting for the bush to grow.
    Server.ClockAhead += 3600;
    ASSERT_TRUE(Players.Until([&] { return !grown.empty(); }));
    // What the neighbour is sent must be the same bytes that the island gives for this tile.
    EXPECT_EQ(grown, island.Garden(tile));
}

TEST_F(Things, AreFoughtForTogether) {
    constexpr std::uint16_t Large = 2005;
    std::string animal;
    int begun = 0, merged = 0;
    // Set before the herd is called. Other animals may appear as well, so only the large one is
    // remembered.
    Players.First.On<Messages::AppearAnimal>([&](const Messages::AppearAnimal& appeared) {
        if (appeared.EntityType == Large)
            animal = appeared.EntityId;
    });
    for (R7Network::Connection* client : {&Players.First, Players.Second.get()}) {
        client->On<Messages::BattleBegun>(
            [&](const Messages::BattleBegun& battle) { begun += battle.EnemyId == animal; });
        client->On<Messages::MergeBattleEnded>([&](const auto&) { ++merged; });
    }
    Players.First.Send(Messages::Cheat{"spawn animal herd 200501"});
    ASSERT_TRUE(Players.Until([&] { return !animal.empty(); }));
    // Both attack without waiting for each other, so two fights over one animal have to become
    // one. Each player is told once of the merging, which makes 2, while a beginning may be told
    // more often.
    Players.First.Send(Messages::EnterBattle{animal});
    Players.Second->Send(Messages::EnterBattle{animal});
    EXPECT_TRUE(Players.Until([&] { return begun >= 2 && merged == 2; }));
}

TEST_F(Things, ForAnotherCharacterAreSoldAsLongAsTheAccountHasRoom) {
    // Four of five places are taken up, so there is room for exactly one more.
    Clusters::AccountDocument account;
    account.PlayerSlotCount = 4;
    account.MaxPlayerSlotCount = 5;
    Server.FindAccount = [&account](const std::string&) { return &account; };
    // Enough for two purchases at 400, so the second can fail only for want of room, not of gems.
    Server.Things().Of("robin").Wallet.PaidBalances[Currency::Gem] = 1000;
    const std::int64_t before = Balance(Currency::Gem);
    // The second order goes out before the first is answered, so the server must look at the room
    // again for each.
    for (int i = 0; i < 2; ++i)
        Players.First.Send(Messages::PurchaseCommodity{"additional_player_slot_package_1"})
            .On<Messages::Purchased>([this](const auto&) { ++Done; })
            .On<Messages::Error>([this](const auto&) { ++Refused; });
    ASSERT_TRUE(Answered(2));
    EXPECT_EQ(Done, 1);
    EXPECT_EQ(account.PlayerSlotCount, 5);
    // The price of one: the refused purchase cost nothing.
    EXPECT_EQ(before - Balance(Currency::Gem), 400);
}
