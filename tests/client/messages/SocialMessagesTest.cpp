/*
 * Checks chat, clan, party, mail and timeline messages against known MessagePack rows. Messages
 * are packed and compared in tables, and server rows are unpacked to examine their fields. Further
 * tests pin down what happens to content of unknown kind, to values outside an enumeration and to
 * two keys that become the same. The last one looks at the readable text form of a message instead
 * of its bytes.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/types/TextForm.h"
#include "messages/social/Chat.h"
#include "messages/social/Clan.h"
#include "messages/social/ClanAllies.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Conversation.h"
#include "messages/social/Friends.h"
#include "messages/social/Mail.h"
#include "messages/social/Party.h"
#include "messages/social/Pinboard.h"
#include "messages/social/Social.h"
#include "messages/social/Timeline.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;
using Shared::Chat::ChannelType;
using testing::HasSubstr;
using testing::Not;

TEST(SocialMessages, AreWrittenInTheServersForm) {
    // The row for this ally is kept apart because Party holds the same status twice, once directly
    // and once in its list. The missing pair of floats is written as two zeros, not as nil.
    const PartierStatus ally{"b", "r", {300, 5}, {1, 2}, {}, 200, true, 1.5};
    const std::string allyBytes =
        "98 a162 a172 92cd012c05 92ca3f800000ca40000000 92ca00000000ca00000000 d100c8 c3 cb3ff8000000000000";
    // GetSocial has no fields, so with the true its array holds nothing but the kind number. The
    // fund amount 5'000'000'000 does not fit into 32 bits and takes the 64-bit form d3. In the
    // radio pin, 70000 and -1 are cut to 16 bits and become 1170 and ffff.
    const std::pair<std::string, std::string> messages[] = {
        {PackedHex(GetSocial{}, true), "91 cd0962"},
        {PackedHex(GetLatestChatLog{ChannelType::Region, 10, 200}), "93 00 0a ccc8"},
        {PackedHex(SetClanEmblem{{0x89, 0x50}}), "91 a28950"},
        {PackedHex(SetMemberRoleGrades{{{7, 0}, {2, 1}}}), "91 92 920700 920201"},
        {PackedHex(DonateToClanFund{{{Shared::Economy::Currency::TStone, 5'000'000'000}}}),
         "91 81 00 d3000000012a05f200"},
        {PackedHex(SayInExclusiveChannel{{"e", 2, RadioPin{"r", {}, {70000, -1}}, {}}, ChannelType::Clan}),
         "92 94 a165 cb4000000000000000 94 cd0a2d a172 c0 92cd1170cdffff c0 01"},
        {PackedHex(SayInConversation{{"e", 2, {}, RadioId{"n", 7}}, "c"}),
         "92 94 a165 cb4000000000000000 c0 92a16e07 a163"},
        {PackedHex(Party{"p", PartyInfo{{"n", 7}, ally, {{ally, true}}}}),
         "92 a170 93 92a16e07" + allyBytes + "91 92" + allyBytes + "c3"},
    };
    for (const auto& [written, expected] : messages)
        EXPECT_EQ(written, ToHex(FromHex(expected)));
}

TEST(SocialMessages, WriteWhatIsMissingAsTheServerExpects) {
    // The two InviteToConversation rows show that a missing first value (c0) differs from an empty
    // text (a0), and an empty list (90) from a list holding one empty text (91a0).
    const std::pair<std::string, std::string> messages[] = {
        {PackedHex(Messages::FriendType{}), "91 ff"},
        {PackedHex(Social{}), "95 90 80 90 90 90"},
        {PackedHex(AcceptSuggestion{}), "91 a0"},
        {PackedHex(AllySlot{}), "95 c0 c2 c0 ff c0"},
        {PackedHex(InviteToConversation{}), "92 c0 90"},
        {PackedHex(InviteToConversation{"", {""}}), "92 a0 91a0"},
        {PackedHex(MemberRole{}), "95 00 c0 00 00 ff"},
        {PackedHex(Party{}), "92 c0 c0"},
        {PackedHex(RejectPartyInvitation{}), "91 c0"},
        {PackedHex(WriteToRegionPinboard{}), "94 a0 920000 a0 a0"},
        {PackedHex(Mail{}), "9e a0 cb0000000000000000 a0 ff c0 80 90 90 c2 c2 c0 c0 c0 c2"},
        {PackedHex(TimelineLog{}), "96 ff cb0000000000000000 c0 c0 c0 90"},
    };
    for (const auto& [written, expected] : messages)
        EXPECT_EQ(written, ToHex(FromHex(expected)));
}

TEST(SocialMessages, ReadWhatTheServerSends) {
    // The first conversation has one message, made of sender, time, body and speaker. The body
    // starts with kind number 0a29, which selects RadioTalk.
    const auto conversations = UnpackedHex<Conversations>(
        "91 92"
        "94 a163 91 94 a165 cb4000000000000000 92cd0a29a26869 92a16e07 92a165a166 c3"
        "94 a164 90 90 c2");
    const Conversation& conversation = conversations._Conversations.at(0);
    EXPECT_EQ(std::get<RadioTalk>(conversation.Messages.at(0).Body).Text, "hi");
    EXPECT_EQ(conversation.Messages.at(0).Speaker->Freq, 7);
    EXPECT_THAT(conversation.EntityIds, testing::ElementsAre("e", "f"));
    EXPECT_TRUE(conversation.Notification);
    EXPECT_EQ(conversations._Conversations.at(1).Id, "d");

    // The money map has two entries, 200 under key 0 and 5 under key 3. The whole number 0c is
    // accepted for ExpiresAt and reads as 12.0.
    const auto mail = UnpackedHex<Mail>(
        "9e a16d cb3ff8000000000000 a0 03 a474657874 82 00d100c8 0305 90 91 92a17603 c3 c2 a0 0c c0 c3");
    EXPECT_EQ(mail.MailType, Shared::Mailing::MailType::Event);
    EXPECT_EQ(mail.Text, "text");
    EXPECT_EQ(mail.Money.At(Shared::Economy::Currency::TStone), 200);
    EXPECT_EQ(mail.AttachedVouchers.at(0).Count, 3);
    EXPECT_EQ(mail.ClanId, "");
    EXPECT_EQ(mail.ExpiresAt, 12.0);
    EXPECT_FALSE(mail.AcceptedEntityId);
    EXPECT_TRUE(mail.Highlighted);

    const auto log = UnpackedHex<TimelineLog>("96 32 01 94 a170 a165 a172 920304 c0 a161 92 a178 c0");
    EXPECT_EQ(log.Type, Shared::System::TimelineEvent{50});
    EXPECT_EQ(log.TargetArtifact->Tile, (Point2{3, 4}));
    EXPECT_EQ(log.AgentEntityId, "a");
    // A nil among the parameters becomes an empty text, so the ones after it would keep their
    // positions.
    EXPECT_THAT(log.Params, testing::ElementsAre("x", ""));
}

TEST(SocialMessages, KeepAChatLineWhoseContentIsNewToThisClient) {
    // Kind 0a33 is unknown and the body stays at its first alternative. Its two other elements, a
    // text and a pair, have to be skipped for the speaker to be read correctly.
    const auto line = UnpackedHex<Message_>("94 a165 02 93 cd0a33 a178 920102 92a16e07");
    EXPECT_EQ(line.Body.index(), 0u);
    EXPECT_EQ(line.Speaker->Name, "n");
}

TEST(SocialMessages, KnowTheRangesOfEnumerations) {
    // Permissions are flags, so of ff only the known bits remain, 1f or 31. UserType is a single
    // choice, and the unknown 2 becomes Invalid as a whole.
    const auto role = UnpackedHex<MemberRole>("95 00 c0 00 ccff 02");
    EXPECT_EQ(role.Permissions, Shared::Clan::Permissions{31});
    EXPECT_EQ(role.UserType, Shared::Clan::UserType::Invalid);
    EXPECT_EQ(UnpackedHex<SubscriptionCount>("92 05 01").ChannelType, ChannelType::Party);
    EXPECT_EQ(UnpackedHex<SubscriptionCount>("92 06 01").ChannelType, ChannelType::Invalid);
    // Channels 7 and 9 both turn into Invalid, and the second then counts as a duplicate key.
    EXPECT_THROW(UnpackedHex<ToggleClanNotification>("91 82 07c3 09c2"), engine::PackError)
        << "two channels that this client does not know cannot both be kept";
}

TEST(SocialMessages, KeepTheSessionTokenOutOfLogs) {
    const Tune tune{"player", "secret", 0};
    // TextForm goes through the reflection of Tune, so this fails if the token's field is ever
    // described like an ordinary one. Checking for "player" as well makes sure that the text is
    // not simply empty.
    EXPECT_THAT(engine::TextForm(Tune::Reflection, &tune), AllOf(HasSubstr("player"), Not(HasSubstr("secret"))));
}
}
