/*
 * Checks the wire form of item messages in both directions: default and filled messages are packed
 * and compared with known bytes, and known bytes are unpacked and their fields examined. The row
 * for an empty item is shared, both as an expected result and as a building block nested in larger
 * inputs. The last tests cover input that is refused or falls outside an enumeration.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "messages/items/Collectible.h"
#include "messages/items/Craft.h"
#include "messages/items/Dye.h"
#include "messages/items/Equipment.h"
#include "messages/items/Inventory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/Products.h"
#include "messages/items/Purchases.h"
#include "messages/items/WarehouseSections.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;
using Shared::Economy::Currency;
using Shared::Item::EquipSlotType;
using testing::ElementsAre;

// An array of 24 (dc0018) with each element at its default. It can be joined into longer rows at
// any point, because FromHex drops blanks wherever they stand. A new field in Item changes the
// count and this row, and with them the item rows spelled out below.
const std::string EmptyItem = "dc0018 a0c0c0a0a0 0000000000 93000090 c0c0c0 c2 c0 a0c0 909090 c0 c0c0";

TEST(ItemsMessages, WriteWhatIsMissingAsTheServerExpects) {
    EXPECT_EQ(PackedHex(Item{}), Hex(EmptyItem));
    EXPECT_EQ(PackedHex(Inventory{}), "94a092a09095a00090909190c0");
    EXPECT_EQ(PackedHex(InventoryUpdated{}), "95a09090c0c0");
    EXPECT_EQ(PackedHex(SectionUpdated{}), "95a0920000c0c0c0");
    EXPECT_EQ(PackedHex(DumpItems{}), "95c0c0c090c0");
    EXPECT_EQ(PackedHex(EstimateCraft{}), "94a080c0c0");
    EXPECT_EQ(PackedHex(SearchProducts{}), "99c0c090c090c0c092ffc200");
    EXPECT_EQ(PackedHex(Generator{}), "99a000c0a000ca00000000ca0000000080c2");
}

TEST(ItemsMessages, WriteTheKnownBytes) {
    const Dye dye{Shared::Item::ColorChannel::ColorG, {{"s1", {"i1"}}}, {}, PropKey{"w", {3, 4}}};
    EXPECT_EQ(PackedHex(dye), Hex("9401 81a2733191a26931 c0 92a177920304"));

    // The slot numbers serve as map keys, 1.5 travels as the double 3ff8000000000000, and the
    // missing value before "t1" keeps its place as c0.
    const Equipments equipments{EquipSlotType::Slot1, {{EquipSlotType::Slot1, {{}, true, 1.5, {}, "t1"}}}};
    EXPECT_EQ(PackedHex(equipments), Hex("9201 8101 9580c3cb3ff8000000000000c0a27431"));

    const SectionUpdated renamed{"w", {300, 5}, {}, {}, Pair<std::string, std::string>{"old", "new"}};
    EXPECT_EQ(PackedHex(renamed), Hex("95a177 92cd012c05 c0c0 92a36f6c64a36e6577"));

    // Only the tail is compared. Ext is the third element from the end: nil in an empty item, but
    // with a Container in it an array of kind number 080a, capacity 20 (14) and an empty list of
    // contents.
    Item bag;
    bag.Ext.emplace<Container>().Capacity = 20;
    EXPECT_THAT(PackedHex(bag), testing::EndsWith(Hex("93cd080a1490 c0c0")));

    Purchase dance;
    dance.Content = EmotionPurchaseContent{"dance"};
    EXPECT_THAT(PackedHex(dance), testing::EndsWith("92ce043fde6fa564616e6365"));
}

TEST(ItemsMessages, ReadWhatTheServerSends) {
    // The nested messages follow each other without lengths in bytes, so a wrong element count in
    // one of them shifts everything read after it.
    const auto inventory = UnpackedHex<Inventory>(
        "94 a170"
        "92 a170 91" +
        EmptyItem +
        "95 a170 d100c8 91a161 92a161a162 9191a162"
        "93 8202d2000186a0 0705 80 9192a17603");
    EXPECT_EQ(inventory.InventoryItems.Items.size(), 1u);
    EXPECT_EQ(inventory.InventoryInfos.MaxSize, 200);
    EXPECT_THAT(inventory.InventoryInfos.ItemOrder, ElementsAre("a", "b"));
    EXPECT_THAT(inventory.InventoryInfos.ProtectedItems.ItemIds, ElementsAre("b"));
    ASSERT_TRUE(inventory.Wallet);
    EXPECT_EQ(*inventory.Wallet->PaidBalances.Find(Currency::Coin), 100000);
    // Key 7 of the balances is outside the enumeration, so its amount of 5 ends up under Invalid
    // instead of being lost.
    EXPECT_EQ(*inventory.Wallet->PaidBalances.Find(Currency::Invalid), 5)
        << "a currency that this client does not know";
    EXPECT_EQ(inventory.Wallet->Vouchers.at(0).Count, 3);

    // The third element is a map, {"id": nil}, and reads as the text "id". The tag level ff is the
    // one-byte form of -1.
    const auto item = UnpackedHex<Item>(
        "dc0018 a169 a3617865 81a26964c0 a0 a170 0102030405 930a0090 a3726564c0c0 c3 92a16b07 a0c0"
        "9192a173ff 90 9195a170c0a081a177ca3f00000080"
        "93 cd080a 08 91" +
        EmptyItem + "a163 c0");
    EXPECT_EQ(item.Description, "id");
    EXPECT_EQ(item.ColorR, "red");
    EXPECT_EQ(item.RepairRequirement->RepairPerformance, 7);
    EXPECT_EQ(item.Tags.at(0).Level, -1);
    EXPECT_EQ(*item.Performance.at(0).Nums.Find("w"), 0.5f);
    EXPECT_EQ(std::get<Container>(item.Ext).Contents.size(), 1u);
    EXPECT_EQ(item.CollectibleId, "c");

    const auto package =
        UnpackedHex<Item>("dc0018 a169 c0c0a0a0 0000000000 93000090 c0c0c0 c2 c0 a0c0 909090 94 cd0e6e 14 01 90 c0c0");
    // The kind number 0e6e at the head of Ext selects the alternative. std::get throws if another
    // one was chosen, which fails the test.
    EXPECT_EQ(std::get<ArtifactPackage>(package.Ext).Status, Shared::Artifact::PackageStatus::Sealed);

    const auto estimation =
        UnpackedHex<CraftEstimation>("98 a161 03 a3617865 92ca40400000ca40a00000 81a17402 01 02 ca3f000000");
    EXPECT_EQ(estimation.Durability.y, 5);
    EXPECT_EQ(estimation.SuccessRate, 0.5f);
}

// A repeated key makes the whole message fail instead of letting one entry replace the other.
TEST(ItemsMessages, RefuseAnItemThatExpiresTwice) {
    EXPECT_EQ(*UnpackedHex<ItemExpired>("91 81 a161 a3617865").ItemNames.Find("a"), "axe");
    EXPECT_THROW(UnpackedHex<ItemExpired>("91 82 a161 a3617865 a161 a3617865"), engine::PackError);
}

TEST(ItemsMessages, KnowTheRangesOfEnumerations) {
    using Shared::Market::ProductState;
    // Known states from 1 to 11 are kept, while 0 and 12 on either side become -1.
    const std::pair<const char*, int> states[] = {{"00", -1}, {"01", 1}, {"04", 4}, {"0b", 11}, {"0c", -1}};
    for (const auto& [byte, state] : states)
        EXPECT_EQ(UnpackedHex<ProductState>(byte), ProductState{state}) << byte;
    EXPECT_EQ(UnpackedHex<Shared::Ability::Derived>("d1013c"), Shared::Ability::Derived::Invalid);
}
}
