/*
 * Plays the trade between players and the purchases from the shop against a test server within the
 * process. The fixture starts the game, loads the game data, creates both systems and enters the
 * island. The tests then send requests through Commodities, MarketSystem or ShopSystem and poll
 * with Until for the effect on bag, wallet or list. Some of them replace a handler of the server
 * to see what a refusal leaves behind.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "gamedata/Commodities.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Tags.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "market/Commodities.h"
#include "market/MarketSystem.h"
#include "market/SearchOption.h"
#include "market/SellItemWidget.h"
#include "market/ShopSystem.h"
#include "messages/items/Purchases.h"
#include "messages/items/Shop.h"
#include "net/ProtocolMessages.h"
#include "start/GameManager.h"
#include "tests/client/support/GameTest.h"
#include "testservers/Belongings.h"
#include "testservers/World.h"

namespace {

using Logic::Item::ItemPtr;
using Logic::Market::Category;
using Logic::Market::Commodities;
using Logic::Market::ProductType;
using Logic::Market::SearchOption;
using R7Network::PacketHeader;
using Shared::Economy::Currency;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

// A player on an island whose inhabitants trade.
class Trade : public GameTest {
protected:
    Trade() {
        Start();
        using TestServers::World::Read;
        Yaml::TagYaml::Initialize(std::make_shared<Yaml::TagYaml>(Read<Yaml::TagYaml>("/assets/tags")));
        Yaml::PrototypeYaml::Initialize(
            std::make_shared<Yaml::PrototypeYaml>(Read<Yaml::PrototypeYaml>("/assets/item/prototype_data")));
        Yaml::Commodities::Initialize(
            std::make_shared<Yaml::Commodities>(Read<Yaml::Commodities>("/assets/purchaser/commodities")));
        // Called for their effect: both systems exist before the player enters the island.
        MarketSystem::Instance();
        ShopSystem::Instance();
    }
    void SetUp() override {
        // These checks stand here and not in the constructor because the ASSERT macros return from
        // their function, which a constructor does not allow.
        ASSERT_TRUE(Enter()) << failure;
        // Bag and wallet fill only some time after entering. Without this wait, tests would
        // compare against an empty bag or a balance of zero.
        ASSERT_TRUE(Until([] { return !Bag().empty() && Stones() > 0; }));
    }

    static const Logic::Item::ItemDataList& Bag() { return InventorySystem::Instance().PlayerItemList(); }
    static std::int64_t Stones() { return WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::TStone); }
    static bool HasItem(const std::string& id) { return std::ranges::count(Bag(), id, &Logic::Item::ItemData::Id) > 0; }

    // With reset the list starts again from its first page; without it, the next page is added to
    // the goods already there.
    void Load(Commodities& list, bool reset = true) {
        list.Get(reset);
        ASSERT_TRUE(Until([&] { return !list.Request.IsLoading; }));
    }
};

TEST_F(Trade, ListsOfTheMarketComeInPages) {
    Commodities list;
    Load(list);
    ASSERT_EQ(list.Goods.size(), 20u);
    // Without other conditions the dearest goods come first.
    EXPECT_TRUE(std::ranges::is_sorted(list.Goods, std::greater(), [](const auto& item) { return item->FinalPrice; }));
    const auto first = list.Goods.front();
    Load(list, false);
    EXPECT_GT(list.Goods.size(), 20u);
    // This compares the pointers: loading another page must not replace the objects of the earlier
    // ones.
    EXPECT_EQ(list.Goods.front(), first) << "who shows it keeps it";
    while (!list.Request.NoMore)
        Load(list, false);
    const auto all = list.Goods.size();
    // Once NoMore is set, Get returns without starting a request, so the flag can be checked at
    // once.
    list.Get(false);
    EXPECT_FALSE(list.Request.IsLoading) << "there are no others";

    SearchOption search;
    search.MainCategory = Category::Main("weapon");
    search.Level.Max = 20;
    // The list is given the address, so the search has to live as long as the list may load with
    // it.
    list.SearchOption = &search;
    Load(list);
    EXPECT_FALSE(list.Goods.empty());
    EXPECT_LT(list.Goods.size(), all);
    EXPECT_TRUE(std::ranges::all_of(list.Goods, [](const auto& item) { return item->GetItem()->Level <= 20; }));
}

TEST_F(Trade, ARefusedPageCanBeAskedForAgain) {
    server->On<Messages::GetSoldProducts>(
        [](TestServers::Session& session, const Messages::GetSoldProducts&, const PacketHeader& header) {
            // The refusal carries the sequence number of the request, which is what ties an answer
            // to the question it belongs to.
            session.Send(Messages::Failed{}, header.Seq);
        });
    Commodities list;
    list.Request.Type = ProductType::Sold;
    Load(list);
    // A failure must not look like the end of the list. The index stays at 0, so the next request
    // asks for the same page.
    EXPECT_FALSE(list.Request.NoMore);
    EXPECT_EQ(list.Request.Index, 0);
}

TEST_F(Trade, WhatIsBoughtIsPaidForAndLeavesTheMarket) {
    Commodities list;
    list.Request.Condition.Ascending = true;
    Load(list);
    // The order is ascending, so the front is the cheapest offer.
    const auto cheapest = list.Goods.front();
    const std::int64_t before = Stones();
    const std::size_t had = Bag().size();
    list.Buy(cheapest);
    EXPECT_TRUE(cheapest->IsWaiting());
    // Payment, goods and the end of the waiting state are awaited together, so the exact checks
    // below do not depend on the order in which they arrive.
    ASSERT_TRUE(Until([&] { return Stones() < before && Bag().size() > had && !cheapest->IsWaiting(); }));
    EXPECT_EQ(Stones(), before - cheapest->FinalPrice);
    EXPECT_THAT(list.Goods, Each(testing::Ne(cheapest)));
}

TEST_F(Trade, WhatIsOfferedCanBeTakenBack) {
    const auto found = std::ranges::find_if(Bag(), [](const ItemPtr& item) {
        return UI::Market::SellItemWidget::IsTradable(*item) && item->SafeLevel == Logic::Item::SafeLevel::None;
    });
    ASSERT_NE(found, Bag().end());
    // Keeps its own pointer, since the iterator refers to the bag's list, and that list changes
    // when the thing leaves it.
    const ItemPtr thing = *found;
    MarketSystem::RegisterCommodity({thing}, 1'000'000, 3600);
    ASSERT_TRUE(Until([&] { return !HasItem(thing->Id); }));

    Commodities mine;
    mine.Request.Type = ProductType::Registered;
    Load(mine);
    // The offer is found by the id of the item in it, which stays the same while the item is on
    // the market.
    const auto offer =
        std::ranges::find_if(mine.Goods, [&](const auto& item) { return item->GetItem()->Id == thing->Id; });
    ASSERT_NE(offer, mine.Goods.end());
    EXPECT_EQ((*offer)->FinalPrice, 1'000'000) << "without the fee";
    mine.Unregister(*offer);
    EXPECT_TRUE(Until([&] { return HasItem(thing->Id); }));
}

TEST_F(Trade, WhatThePlayerMarksIsKept) {
    auto& market = MarketSystem::Instance();
    Commodities list;
    Load(list);
    market.GetFavoriteProduct();
    // The favourites have to be loaded before they can be toggled.
    ASSERT_TRUE(Until([&] { return market.IsFavoriteSystemOnline(); }));
    const std::string id = list.Goods.front()->Id;
    // The first pass marks the product and the second takes the mark away, as each call turns the
    // state around. A fresh answer per pass keeps the second wait from ending on the first reply.
    for (const bool isMarked : {true, false}) {
        std::optional<bool> answer;
        market.ToggleFavorite(id, [&](bool isDone, bool isFavorite, const std::string&) {
            EXPECT_TRUE(isDone);
            answer = isFavorite;
        });
        ASSERT_TRUE(Until([&] { return answer.has_value(); }));
        EXPECT_EQ(*answer, isMarked);
        EXPECT_EQ(market.IsFavorite(id), isMarked);
    }
}

TEST(Selling, CostsAtLeastSomething) {
    // One percent of 5 is 0.05, which is raised to the least fee of 1. One percent of 12,345 is
    // 123.45, and the fraction is dropped.
    EXPECT_EQ(UI::Market::SellItemWidget::FeeFor(5, 0.01), 1);
    EXPECT_EQ(UI::Market::SellItemWidget::FeeFor(12'345, 0.01), 123);
}

// --- The shop

TEST_F(Trade, PurchasesWaitInTheirBox) {
    // Written straight into the server's books, so that the player can pay for both crates.
    server->Things().Of("p1").Wallet.PaidBalances[Currency::Gem] = 100;
    auto& shop = ShopSystem::Instance();
    bool isListed = false;
    shop.GetCommodities([&](const auto& list) { isListed = !list.empty(); });
    ASSERT_TRUE(Until([&] { return isListed; }));
    // Looked up only after the list has arrived.
    const auto crate = shop.GetCommodity("surprise_crate");
    ASSERT_TRUE(crate);
    const std::size_t had = shop.Purchases().size();
    const auto buy = [&] { shop.PurchaseCommodity(*crate, {}, [] { ADD_FAILURE() << "not sold"; }); };
    buy();
    // Each purchase is awaited before the next step, so the counts show that two purchases of the
    // same crate stay separate entries.
    ASSERT_TRUE(Until([&] { return shop.Purchases().size() == had + 1; }));
    buy();
    ASSERT_TRUE(Until([&] { return shop.Purchases().size() == had + 2; }));

    // A copy of the pointer, because accepting takes the entry out of the list while its id and
    // item are still needed.
    const auto newest = shop.Purchases().front();
    ASSERT_TRUE(newest->Item);
    std::optional<bool> isTaken;
    shop.AcceptPurchase(newest->Id, [&](bool isDone) { isTaken = isDone; });
    // Checked without waiting: the entry leaves the box before the server has answered.
    EXPECT_EQ(shop.Purchases().size(), had + 1) << "at once";
    ASSERT_TRUE(Until([&] { return isTaken.has_value(); }));
    EXPECT_TRUE(*isTaken);
    EXPECT_TRUE(Until([&] { return HasItem(newest->Item->Id); }));

    // From here on the server refuses, so the entry that was taken out early has to be put back at
    // the front.
    server->On<Messages::AcceptPurchase>(
        [](TestServers::Session& session, const Messages::AcceptPurchase&, const PacketHeader& header) {
            session.Send(Messages::Failed{}, header.Seq);
        });
    const auto kept = shop.Purchases().front();
    isTaken.reset();
    shop.AcceptPurchase(kept->Id, [&](bool isDone) { isTaken = isDone; });
    ASSERT_TRUE(Until([&] { return isTaken.has_value(); }));
    EXPECT_FALSE(*isTaken);
    EXPECT_EQ(shop.Purchases().front(), kept) << "back in its place";
}
}
