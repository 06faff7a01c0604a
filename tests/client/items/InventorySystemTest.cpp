/*
 * Feeds server messages into the client's inventory, equipment and warehouse systems and checks
 * the bag, money and worn things that come of them. Handle plays the incoming side of the frontend
 * connection, and the hook keeps what the client sends, so a test can look at either. The systems
 * are singletons reached through Instance(), so the fixture sets the player id and the hook before
 * the first message and resets the connections at the end. A snapshot states a whole inventory, an
 * update only changes it, and both find their inventory by EntityId.
 */
#include "items/InventorySystem.h"

#include <gmock/gmock.h>

#include "core/Session.h"
#include "engine/types/Type.h"
#include "gamedata/Constants.h"
#include "gamedata/Players.h"
#include "items/EquipSystem.h"
#include "items/ItemUtil.h"
#include "messages/items/Equipment.h"
#include "messages/items/Inventory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/ItemUse.h"
#include "messages/items/Warehouse.h"
#include "messages/items/WarehouseSections.h"
#include "net/Connections.h"
#include "tests/support/TestApp.h"

namespace {

using Logic::Item::SafeLevel;
using Logic::Item::UseType;
using Logic::Item::Util;
using Shared::Economy::Currency;
using Shared::Item::EquipSlotType;
using testing::ElementsAre;
using Inventory = Logic::Item::Inventory;

class Belongings : public testing::Test {
protected:
    Belongings() {
        // Messages whose EntityId is "me" are about the player's own bag; other ids mean chests,
        // houses or strangers.
        Session::PlayerId = "me";
        Connections::Frontend().SetHook(hook);
        system.ItemAdded.Add([this](const auto& item) { added.push_back(item->Id); });
    }
    // The destructor body runs before the members are destroyed, so the connections are reset
    // while the hook and the app still exist.
    ~Belongings() override { Connections::Reset(); }

    // Takes what the client sends, which has no server here.
    struct Hook : engine::Referable {
        // Names and Equips grow with each message, so tests can check both the order and that
        // nothing more was sent.
        bool HookSendingMessage(const R7Network::AnyMessage& message) {
            Names.emplace_back(message.Type.Name);
            if (const auto* equip = message.As<Messages::Equip>())
                Equips.push_back(*equip);
            // A later dump overwrites an earlier one, so a test has to read Dump before the next
            // drop.
            if (const auto* dump = message.As<Messages::DumpItems>())
                Dump = *dump;
            return true;
        }
        std::vector<std::string> Names;
        std::vector<Messages::Equip> Equips;
        Messages::DumpItems Dump;
    };

    template <class T>
    static void Handle(const T& message) {
        Connections::Frontend().Handle(message);
    }
    // The MaxSize of 10 is what the chest test counts against when it asks whether more fits.
    static Messages::Inventory Snapshot(std::string owner, std::vector<Messages::Item> items) {
        Messages::Inventory message{.EntityId = std::move(owner)};
        message.InventoryItems.Items = std::move(items);
        message.InventoryInfos.MaxSize = 10;
        return message;
    }
    static Messages::Item Wearable(std::string id, std::string slot) {
        return {.Id = std::move(id), .Performance = {{.Id = "armor", .Strs = {{"slot", std::move(slot)}}}}};
    }
    // The ids come in the order of the bag, so a comparison with ElementsAre checks the order as
    // well.
    std::vector<std::string> Bag() { return Util::ItemsToIds(system.PlayerItemList()); }

    TestApp app;
    Hook hook;
    InventorySystem& system = InventorySystem::Instance();
    std::vector<std::string> added;
};

TEST_F(Belongings, FollowSnapshotsAndChanges) {
    // The first snapshot only sets the starting point: ItemAdded stays silent for a and b.
    Handle(Snapshot("me", {{.Id = "a"}, {.Id = "b"}}));
    EXPECT_THAT(added, ElementsAre()) << "what he had before is not new";
    // Compared with the snapshot before, a is gone, b is known and c is new. The entry with an
    // empty id is passed over.
    Handle(Snapshot("me", {{.Id = "b"}, {.Id = "c"}, {.Id = ""}}));
    EXPECT_THAT(Bag(), ElementsAre("b", "c"));
    EXPECT_THAT(added, ElementsAre("c"));
    EXPECT_FALSE(system.FindItem("b")->IsNew);
    EXPECT_TRUE(system.FindItem("c")->IsNew);

    // The bag holds b and c. With d and e added and b and e removed, c and d are left, and the
    // order puts d first. The x in the order names nothing in the bag and is skipped, and e, which
    // is both added and removed, ends up absent.
    Handle(Messages::InventoryUpdated{.EntityId = "me",
                                      .Items = {{.Id = "d"}, {.Id = "e"}},
                                      .RemovedItemIds = {"b", "e"},
                                      .ItemOrder = {{"d", "x", "c"}}});
    EXPECT_THAT(Bag(), ElementsAre("d", "c"));
    Handle(Messages::InventoryUpdated{.EntityId = "somebody else", .RemovedItemIds = {"d"}});
    EXPECT_THAT(Bag(), ElementsAre("d", "c"));
}

TEST_F(Belongings, AreKeptFromBeingUsedUpByMistake) {
    Messages::Inventory message = Snapshot("me", {{.Id = "locked"}, {.Id = "needed"}, {.Id = "free"}});
    message.InventoryInfos.LockedItemIds = {"locked"};
    // The item "locked" stands in both lists to show that a lock outranks protection.
    message.InventoryInfos.ProtectedItems.ItemIds = {"locked", "needed"};
    Handle(message);
    EXPECT_EQ(system.FindItem("locked")->SafeLevel, SafeLevel::Locked);
    EXPECT_EQ(system.FindItem("needed")->SafeLevel, SafeLevel::Protected);
    EXPECT_EQ(system.FindItem("free")->SafeLevel, SafeLevel::None);
    // The message carries the whole list of protected items, so an empty one lifts the protection
    // from "needed".
    Handle(Messages::ProtectedItems{});
    EXPECT_EQ(system.FindItem("needed")->SafeLevel, SafeLevel::None);
}

TEST_F(Belongings, TellHowMoneyChanged) {
    std::vector<std::int64_t> changes;
    system.BalanceChanged.Add([&](Currency currency, std::int64_t balance, std::int64_t delta) {
        // Each event adds three numbers in a row: currency, new balance and change.
        changes.insert(changes.end(), {static_cast<std::int64_t>(currency), balance, delta});
    });
    Messages::WalletUpdated message{.EntityId = "me"};
    message.Wallet.PaidBalances[Currency::Coin] = 50;
    Handle(message);
    EXPECT_THAT(changes, ElementsAre()) << "the first wallet is no gain";
    // Paid and unpaid money count as one balance: 50 + 100 = 150, a change of 100.
    message.Wallet.UnpaidBalances[Currency::Coin] = 100;
    Handle(message);
    EXPECT_THAT(changes, ElementsAre(2, 150, 100));
    // This snapshot has no money in its wallet, so the balance falls from 150 to 0 and is reported
    // as -150.
    Handle(Snapshot("me", {}));
    EXPECT_THAT(changes, ElementsAre(2, 150, 100, 2, 0, -150));
}

TEST_F(Belongings, AreAnnouncedToWhoeverWaitsForThem) {
    std::vector<std::string> arrived;
    const auto wait = [&](const char* id) {
        system.AddOnItemEvent(id, [&](const auto& item) { arrived.push_back(item->Id); });
    };
    wait("a");
    // Waiting twice for one id registers two callbacks, and both are called when the item comes.
    wait("a");
    Handle(Messages::InventoryUpdated{.EntityId = "me", .Items = {{.Id = "a"}}});
    EXPECT_THAT(arrived, ElementsAre("a", "a"));
    // For an item already in the bag the callback runs within AddOnItemEvent, without a further
    // message.
    wait("a");
    EXPECT_EQ(arrived.size(), 3u) << "it is there already";
}

TEST_F(Belongings, InAChestAreAskedForOnceAndFollowTheServer) {
    system.SetArtifactInventory("chest", {3, 4}, false, {});
    system.TrackingInventory().Request();
    // The first request is still unanswered, so the second sends nothing.
    system.TrackingInventory().Request();
    EXPECT_THAT(hook.Names, ElementsAre("GetInventory"));
    Handle(Snapshot("chest", {{.Id = "a", .Size = 9}}));
    EXPECT_EQ(system.TrackingInventory().State, Inventory::InventoryState::Loaded);
    // The chest is filled to 9 of 10. One thing of size 5 may go over the edge, to 14, but after
    // it there is no room left for a second.
    const auto big = std::make_shared<Logic::Item::ItemData>(Messages::Item{.Id = "big", .Size = 5});
    EXPECT_TRUE(Inventory::CheckEnableUseType({big}, UseType::PutIn)) << "one thing may stick out";
    EXPECT_FALSE(Inventory::CheckEnableUseType({big, big}, UseType::PutIn));

    system.DropItems(system.TrackingInventory(), {"a"});
    ASSERT_TRUE(hook.Dump.SourceProp);
    EXPECT_EQ(hook.Dump.SourceProp->EntityId, "chest");
    // A drop from the player's own bag names no source, while one from the chest has to say where
    // the thing lies.
    system.DropItems(system.PlayerInventory(), {"b"});
    EXPECT_FALSE(hook.Dump.SourceProp);
}

TEST_F(Belongings, LieInSectionsOfAWarehouse) {
    system.SetWarehouseInventory("house", {1, 1});
    Yaml::Constants::Initialize(std::make_shared<Yaml::Constants>());
    Handle(Messages::Warehouse{"house", {{"tools", 5, 100}, {"food", 0, 100}}});
    // The section's used size goes from 0 to 7 although its items are not kept, as no section is
    // open.
    Handle(Messages::WarehouseUpdated{
        .EntityId = "house", .Items = {{.Id = "a"}}, .SectionName = "food", .UsedSize = 7, .MaxSize = 100});
    const Inventory& house = system.TrackingInventory();
    EXPECT_EQ(house.Categories[1].second, 7);
    EXPECT_TRUE(house.Items.empty()) << "nobody looks into that section";
    system.RemoveWarehouseCategory("food");
    EXPECT_THAT(hook.Names, ElementsAre("GetWarehouse")) << "it is not empty";

    Messages::SectionUpdated change{.EntityId = "house"};
    // A renamed section keeps its place in the list and its used size.
    change.Renamed = {{"food", "fruit"}};
    Handle(change);
    EXPECT_EQ(house.Categories[1], std::pair(std::string("fruit"), 7));
    change = {.EntityId = "house", .Removed = "tools"};
    Handle(change);
    EXPECT_EQ(house.Categories.size(), 1u);
}

TEST_F(Belongings, AreWornByTheRulesOfTheirSlots) {
    EquipSystem& equip = EquipSystem::Instance();
    equip.InitBarehands(std::make_shared<Yaml::PlayerEntityContainer>());
    // The second argument is the slot the thing says it belongs to, and the wearing rules below
    // follow from it.
    Handle(Snapshot("me", {Wearable("bow", "both"), Wearable("hoody", "hoody"), Wearable("hat", "head"),
                           Wearable("shield", "sub"), Wearable("club", "main")}));
    // Owning weapons is not wearing them: until a preset arrives, the bare hands stand in as the
    // weapon.
    EXPECT_EQ(equip.GetCurrentWeapon(), equip.Barehands());
    Messages::Equipments worn{.CurrentType = EquipSlotType::Slot1};
    worn.Presets[EquipSlotType::Slot1].ItemSlots = {{"both", {.Id = "bow"}}, {"hoody", {.Id = "hoody"}}};
    Handle(worn);
    EXPECT_EQ(equip.GetCurrentWeapon()->Id, "bow");
    EXPECT_TRUE(system.FindItem("hoody")->IsEquipments);
    EXPECT_FALSE(system.FindItem("hat")->IsEquipments);

    equip.EquipItem(system.FindItem("hat"));
    equip.EquipItem(system.FindItem("shield"));
    EXPECT_TRUE(hook.Equips.empty()) << "the hood covers the head, and the bow takes both hands";
    // A null item means taking off. The bow lies in "both", so the request for "main" is sent for
    // that slot.
    equip.EquipItem(EquipSlotType::Slot1, "main", nullptr);
    // The bow's own slot decides here too: "main" was asked for, but "both" is sent.
    equip.EquipItem(EquipSlotType::Slot2, "main", system.FindItem("bow"));
    // Unlike the shield, the club may be asked for while the bow is worn, as it goes to the main
    // hand.
    equip.EquipItem(system.FindItem("club"));
    ASSERT_EQ(hook.Equips.size(), 3u);
    EXPECT_EQ(hook.Equips[0].SlotName, "both") << "what he holds in the main hand is for both";
    EXPECT_EQ(hook.Equips[0].Action, "unequip");
    EXPECT_EQ(hook.Equips[1].SlotName, "both");
    EXPECT_EQ(hook.Equips[2].SlotName, "main");
}
}
