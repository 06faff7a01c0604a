/*
 * Packs messages into MessagePack bytes and reads such bytes back, comparing both ways with hex
 * written out by hand, so a change in the order or form of a field shows up here.
 */
#include "net/ProtocolMessages.h"

#include <gtest/gtest.h>

#include "engine/types/TextForm.h"
#include "messages/world/Welcome.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

TEST(ProtocolMessages, TellMissingTextsApart) {
    EXPECT_EQ(PackedHex(Messages::Auth{.EntityId = "p"}), "94a170a0a0a0");
    // An unset UserId goes out as nil, while the unset plain texts of Auth above go out as empty
    // strings.
    EXPECT_EQ(PackedHex(Messages::Welcome{.Name = "Mia"}),
              Hex("95 c0 a34d6961 96a0a0a0ffc0cb0000000000000000 9180 93909090"));
    EXPECT_EQ(UnpackedHex<Messages::Welcome>("95 c0 c0 96a0a0a0ffc000 9180 93909090").UserId, std::nullopt);
    EXPECT_EQ(PackedHex(Messages::Abort{}), "91c0");
    EXPECT_EQ(PackedHex(Messages::GetClock{1'700'000'000.5}), "91cb41d954fc40200000");
    EXPECT_EQ(PackedHex(Messages::OK{}), "90");
}

TEST(ProtocolMessages, TranslateErrorsButNotNotices) {
    EXPECT_EQ(UnpackedHex<Messages::Error>("92 a145 81 a3617865 c0").Text, "axe");
    // The map form that an Error's text may take is refused in an Info.
    EXPECT_THROW(UnpackedHex<Messages::Info>("91 81 a16e c0"), engine::PackError);
}

TEST(ProtocolMessages, KeepTheSessionTokenOutOfTheLog) {
    const Messages::Auth auth{"player", "token", "1.0", "phone"};
    EXPECT_EQ(engine::TextForm(auth), "<Auth EntityId=player SessionToken=*** ClientVersion=1.0 DeviceModel=phone>");
}
}
