/*
 * Packs entity messages into MessagePack and compares the bytes with known rows, then unpacks
 * known rows and checks the fields that come out. PackedHex and UnpackedHex do the two
 * conversions, and ToHex(FromHex(...)) takes the blanks out of an expected row before the texts
 * are compared. The tests share no state, so a change to field order, number width or the
 * treatment of nil shows up as one differing row or field.
 */
#include <gtest/gtest.h>

#include "messages/entities/AppearAnimal.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Attack.h"
#include "messages/entities/Battle.h"
#include "messages/entities/CombatActions.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Drawing.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Music.h"
#include "messages/entities/Pet.h"
#include "messages/entities/PlayerDisplay.h"
#include "messages/entities/Riding.h"
#include "messages/entities/Taming.h"
#include "net/WireTypes.h"
#include "shared/NetworkEnums.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;

// The form of a number depends on its field: 200 goes out as cc c8 in PlayerDrawLine but as d1
// 00c8 in Member. Point2 keeps the low 16 bits, so 70000 becomes 70000 - 65536 = 4464, or 1170.
// ReserveAction rounds its floats, halves going to the even neighbour: 1000.5 gives 1000 (03e8)
// and 2001.5 gives 2002 (07d2). The true passed with Reins puts a kind number in front, so five
// fields make an array of six.
TEST(EntitiesMessages, AreWrittenInTheServersForm) {
    const std::pair<std::string, std::string_view> messages[] = {
        {PackedHex(Depart{}), "90"},
        {PackedHex(MountAirBalloon{}), "91 c0"},
        {PackedHex(EnterBattle{"e", Point2{70000, 5}}), "92 a1 65 92 cd 1170 05"},
        {PackedHex(ReserveAction{"a", {}, {1000.5f, 2001.5f}, true}), "94 a1 61 a0 92 cd 03e8 cd 07d2 c3"},
        {PackedHex(Move{"e", {{"m", 162, 1, 0.5f, {{{2.5f, 3.5f}, -1, 2, 1, 0}}}}}),
         "92 a1 65 91 95 a1 6d cc a2 ca 3f800000 ca 3f000000"
         " 91 95 92 02 04 ca bf800000 cb 4000000000000000 01 ca 00000000"},
        {PackedHex(PlayerDrawLine{"e", {{{1, 0, -1}, 200}}}),
         "92 a1 65 91 92 93 ca 3f800000 ca 00000000 ca bf800000 cc c8"},
        {PackedHex(Musician{"e", {7, 255}, 0, "t", {3, "a"}, {-4, ""}}),
         "96 a1 65 a2 07ff cb 0000000000000000 a1 74 92 03 a1 61 92 fc a0"},
        {PackedHex(Member{"e", {}, "c", 200, {}}), "95 a1 65 a0 a1 63 d1 00c8 c0"},
        {PackedHex(Reins{1, 2, {}, 300, 4}, true), "96 cd 0321 01 02 c0 cd 012c 04"},
    };
    for (const auto& [written, expected] : messages)
        EXPECT_EQ(written, ToHex(FromHex(expected)));
}

TEST(EntitiesMessages, TellMissingValuesFromEmptyOnes) {
    // A player without anything: some missing texts travel as empty ones, others as nil.
    EXPECT_EQ(PackedHex(PlayerDisplay{}),
              ToHex(FromHex("dc 001d a0 a0 a0 a0 a0 a0 a0 c0 c0 c0 c0 c0 c0 c0 c0 c0 c0 00 00 c0 c0 00"
                            " ca 00000000 c2 94 c0 c0 c0 c0 00 92 c0 c0 a0 c0")));

    // A nil Life reads as a null pointer and is written as nil again, but a null gauge under a map
    // key goes out as the empty gauge 93 00 00 90.
    const auto survival = UnpackedHex<Survival>("93 a1 65 c0 81 a1 6c 93 05 00 90");
    EXPECT_EQ(survival.Life, nullptr);
    EXPECT_EQ(survival.Gauges.At("l")->_max, 5);
    EXPECT_EQ(PackedHex(Survival{"e", {}, {{"l", nullptr}}}), ToHex(FromHex("93 a1 65 c0 81 a1 6c 93 00 00 90")));

    const auto player = UnpackedHex<AppearPlayer>(
        "9b a1 65 cd 03e9 a1 6e 07 02 93 a1 65 a0 a1 74 95 a1 65 a0 a0 ff c0"
        " dc 001d a0 a0 a0 a0 a0 a0 a0 c0 c0 c0 c0 91 a1 63 c0 c0 c0 c0 c0 00 00 c0 c0 00"
        " ca 3f800000 c2 94 c0 c0 c0 c0 02 92 c0 01 a0 c0"
        " 92 a1 65 90 93 a1 65 c0 80 c0");
    EXPECT_EQ(player.EntityType, NetworkEnums::FEMALE);
    EXPECT_EQ(player.Title._Title, "t");
    EXPECT_FALSE(player.Member.ApplyingClanId);
    EXPECT_FALSE(player.Display.BodyColor);
    EXPECT_EQ(player.Display.HeadColor, std::vector<std::string>{"c"});
    EXPECT_EQ(player.Display.BoardingOn, Shared::Display::BoardingOn::AirBalloon);
    EXPECT_EQ(player.Display.BoardingTime.Until, 1.0);
    EXPECT_EQ(player.Move.EntityId, "e");
    EXPECT_FALSE(player.Musician);

    const auto animal = UnpackedHex<AnimalDisplay>("93 a1 65 ca 3f800000 c0");
    EXPECT_FALSE(animal.CollectibleDisplay);
    // The nil after 2001 (cd 07d1) reads as an empty name, while the nil in the place of Stat
    // leaves that unset.
    const auto pet = UnpackedHex<Pet>("99 a1 65 01 a1 74 cd 07d1 c0 c2 c3 c0 93 a0 c0 92 00 00");
    EXPECT_EQ(pet.AnimalEntityType, 2001);
    EXPECT_EQ(pet.Name, "");
    EXPECT_TRUE(pet.IsSpawned);
    EXPECT_FALSE(pet.Stat);
}

TEST(EntitiesMessages, ReadUnknownKindsAsInvalid) {
    using namespace Shared::Battle;
    // The kinds here are one past the highest known: 9, 8, 4 and 16, against 8, 7, 3 and 15 below.
    // Effects is a set of flags, so only its unknown bits are dropped: ff loses 20 and 80 and
    // leaves 5f.
    const auto damage = UnpackedHex<Damage>("96 09 05 08 04 10 cc ff");
    EXPECT_EQ(damage.Result, DamageResult::Invalid);
    EXPECT_EQ(damage.Value, 5);
    EXPECT_EQ(damage.Part, BodyPart::Invalid);
    EXPECT_EQ(damage.Direction, DamageDirection::Invalid);
    EXPECT_EQ(damage.AttackType, AttackType::Invalid);
    EXPECT_EQ(static_cast<int>(damage.Effects), 0x5f);

    // The highest known values must survive. Of the effects 60, bit 20 is dropped and 40 remains.
    const auto highest = UnpackedHex<Damage>("96 08 00 07 03 0f 60");
    EXPECT_EQ(highest.Result, DamageResult::AutoCountered);
    EXPECT_EQ(highest.Part, BodyPart::Count);
    EXPECT_EQ(highest.AttackType, AttackType::Count);
    EXPECT_EQ(highest.Effects, DamageEffects::Incapacitate);
}

TEST(EntitiesMessages, ReadAttackedAreasOfAnyShape) {
    // Both shapes use the same nine elements, with nil for what a shape lacks: the circle has no
    // half sizes, yaw or angles, the rectangle no radius.
    const auto circle = UnpackedHex<AttackAlerted>("99 a1 65 01 02 01 ca 43480000 c0 92 0c 0e c0 c0");
    EXPECT_EQ(circle.DamageType, Shared::Battle::DamageType::CircularArea);
    EXPECT_EQ(circle.Radius, 200.0f);
    EXPECT_FALSE(circle.RectSizeHalves);
    // The parentheses keep the macro from splitting its arguments at the comma inside the braces.
    EXPECT_EQ(circle.Center, (WorldPosition{12, 14}));
    EXPECT_FALSE(circle.Yaw);

    const auto rectangle = UnpackedHex<AttackAlerted>("99 a1 65 01 02 02 c0 92 01 02 92 0c 0e 5a 92 03 04");
    EXPECT_EQ(rectangle.RectSizeHalves, (engine::Vec2{1, 2}));
    EXPECT_EQ(rectangle.Yaw, 90.0f);
    EXPECT_EQ(rectangle.Angles, (engine::Vec2{3, 4}));
}
}
