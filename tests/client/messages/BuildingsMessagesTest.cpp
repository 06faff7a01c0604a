/*
 * Pins down the bytes of the messages about buildings in both directions. Messages are packed and
 * compared with hexadecimal text, or such text is unpacked and the fields are checked. The format
 * is MessagePack with arrays, where a field has no name and is known by its position alone. A
 * changed order or a left-out field would therefore shift all that follows.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "messages/buildings/Access.h"
#include "messages/buildings/Artifact.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Estate.h"
#include "messages/buildings/Scribble.h"
#include "messages/buildings/TutorialBoat.h"
#include "messages/items/Item.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;
using Shared::Artifact::BuildingState;
using Shared::Estate::OwnerType;
using Shared::Player::FriendType;

// The expected form of an artifact state with nothing set. It is shared by the messages that
// contain such a state, as is the display below.
const std::string EmptyState = "dc0016 a0 93000090 ff c0c0c0 c2 c0c0c0c0c0c0c0c0c0c0c0c0 00 ca00000000 c0";
const std::string EmptyDisplay = "9b a0 ff c0 80808080 c0c0c0c0";

TEST(BuildingsMessages, WriteWhatIsMissingAsTheServerExpects) {
    // Default messages show what is written for each field that was never set. Even an absent part
    // needs its placeholder, or the reader would take the next field for it.
    EXPECT_EQ(PackedHex(AppearArtifact{}),
              Hex("9a a0 00 920000 920000 00 ff" + EmptyDisplay + "92a090" + EmptyState + "a0"));
    EXPECT_EQ(PackedHex(Crack{}), "96c0c000000090");
    EXPECT_EQ(PackedHex(Farming{}), Hex("9a c0 cb0000000000000000 cb0000000000000000 920000 ff ca00000000 000000 c0"));
    EXPECT_EQ(PackedHex(AccessRights{}), "9300c0c0");
    EXPECT_EQ(PackedHex(InventoryAccess{}), "9500c0c0c0c0");
    EXPECT_EQ(PackedHex(EstateLicense{}), Hex("9e a0 ff a0 cb0000000000000000 c0c0c0c0 00 a0 920000 c0c0c0"));
    EXPECT_EQ(PackedHex(Scribble{"a1", {3, 4}, Shared::MessageBoard::Drawing::Text, {}}),
              Hex("94 a26131 920304 00 a0"));
    EXPECT_EQ(PackedHex(Rename{"a1", {3, 4}, "hut", {}, true}), Hex("95 a26131 920304 a3687574 c0 c3"));
}

TEST(BuildingsMessages, WriteTheKnownBytes) {
    // With true, the expected bytes have one more element ahead of the id, which the calls without
    // it lack.
    EXPECT_EQ(PackedHex(Wash{"a1", {3, 4}}, true), Hex("93 cd34b9 a26131 920304"));
    // The 260 goes out as 04: only the low byte is left, 260 - 256 = 4.
    EXPECT_EQ(PackedHex(DeclareEstate{OwnerType::ClanEstate, {260, 3}}), Hex("92 02 920403"));
    EXPECT_EQ(PackedHex(VisitEstate{"o", OwnerType::Player, Money{1500, Shared::Economy::Currency::Coin}}),
              Hex("93 a16f 00 92d105dc02"));
    // The rope has no ids and is still written, with an empty list. The entries keep the order in
    // which they were given, wood before rope.
    EXPECT_EQ(PackedHex(PutMaterialsIntoArtifact{"a1", {3, 4}, {{"wood", {"i1", "i2"}}, {"rope", {}}}}),
              Hex("93 a26131 920304 82 a4776f6f64 92a26931a26932 a4726f7065 90"));

    Item capsule;
    capsule.Ext = ArtifactCapsule{};
    // Only the end is compared, as the item's own fields come before the extension.
    EXPECT_THAT(PackedHex(capsule),
                testing::EndsWith(Hex("99 cd0dde a0a0 00 90 90" + EmptyDisplay + EmptyState + "80 c0c0")));
}

TEST(BuildingsMessages, ReadWhatTheServerSends) {
    // Nearly every nested part is filled here, so a part that reads too much or too little would
    // spoil the fields after it. The level and the changed name come near the end and show that
    // the reading is still in step.
    const auto state = UnpackedHex<ArtifactState>(
        "dc0016 a26131 930a0090 02 c0 92cb3ff0000000000000cb4000000000000000 c0 c3"
        "93 01 c40189 a162 c0"
        "9a a36f616b cb0000000000000000 cb3ff0000000000000 920305 03 ca3f800000 010203 c0"
        "c0 93 04 03 9190 c0c0c0c0 94 c3 8101c2 c0 c0 c0c0 ccc8 ca42c80000 81a3687574c0");
    EXPECT_EQ(state.BuildingState, BuildingState::Completed);
    EXPECT_EQ(state.Repairement->Item2, 2);
    EXPECT_THAT(state.Scribble->Data, testing::ElementsAre(0x89));
    EXPECT_EQ(state.Farming->Water.Item2, 5);
    EXPECT_EQ(state.Farming->BiomeFitness, Shared::Artifact::Fitness::Excelent);
    EXPECT_EQ(state.Cage->RemainSize, 3);
    EXPECT_EQ(*state.Access->Friends->Find(FriendType::BestFriend), false);
    EXPECT_EQ(state.Level, 200);
    EXPECT_EQ(state.ChangedName, "hut");

    const auto update = UnpackedHex<TutorialBoatMaterialUpdated>("93 a173 c0 91 92 81a4776f6f64c0 03");
    // The absent name stays unset instead of becoming an empty text.
    EXPECT_FALSE(update.PlayerName);
    EXPECT_EQ(update.Materials.at(0).Item1, "wood");
}

TEST(BuildingsMessages, KeepOnlyKnownRights) {
    const auto rights = UnpackedHex<AccessRights>("93 7f 810205 80");
    // The byte 7f is 127, of which only the six lowest bits are known rights: 127 & 63 = 63. The 5
    // in the next check lies within them and is kept whole.
    EXPECT_EQ(rights.ForOthers, Shared::Estate::AccessRights{63});
    EXPECT_EQ(*rights.ForFriends->Find(FriendType::Invalid), Shared::Estate::AccessRights{5});
    EXPECT_TRUE(rights.ForClanMembers->empty()) << "known to be empty, unlike missing ones";
}
}
