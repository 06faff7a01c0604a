/*
 * Checks chat lines, channels, conversations and the party, from the message that comes in to what
 * the player may see and do. Most tests hand messages straight to the handlers of a connection,
 * without a network, and then read the singletons SocialSystem and PartySystem. The last two go
 * the whole way: they enter a game with a chat server that is polled along with the others, and
 * wait with Until for what comes back.
 */
#include <algorithm>

#include "core/Session.h"
#include "engine/text/Concat.h"
#include "messages/social/Chat.h"
#include "messages/social/Conversation.h"
#include "messages/social/Party.h"
#include "net/Connections.h"
#include "social/PartySystem.h"
#include "social/SocialSystem.h"
#include "start/GameManager.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/TestApp.h"
#include "testservers/ChatServer.h"

namespace {

using ChatData::ChannelType;
using ChatData::ChatFilterType;
using ChatData::ChatStruct;

Messages::Message_ Talk(std::string speaker, double time, std::string text) {
    return {.EntityId = std::move(speaker), .Time = time, .Body = Messages::RadioTalk{std::move(text)}};
}

class Chat : public testing::Test {
protected:
    Chat() {
        GameManager::SetCluster("test", "http://gateway");  // where members of a party are asked for
        Session::PlayerId = "me";
    }
    // The connections and the player id are static and would otherwise reach into the next test.
    ~Chat() override {
        Connections::Reset();
        Session::PlayerId.clear();
    }

    TestApp app;
    SocialSystem& system = SocialSystem::Instance();

    void Receive(const auto& message) { Connections::Radiotower().Handle(message); }
    // Joins the texts in the order of the list, which need not be the order in which they were
    // heard.
    std::string Log() const {
        std::string texts;
        for (const ChatStruct& chat : system.ChattingList())
            texts += chat.FindText();
        return texts;
    }
};

TEST_F(Chat, KeepsTheLatestLinesInTheirOrder) {
    std::string heard;
    system.ChatAdded.Add([&](const ChatStruct& chat) { heard += chat.FindText(); });
    // The line of time 5 comes before the one of time 3: listeners hear "ba" as it arrives, while
    // the list is sorted by time and reads "ab". The colour markup is dropped from the text.
    Receive(Messages::SayInExclusiveChannel{Talk("a", 5, "[ff0000]b[-]"), ChannelType::Region});
    Receive(Messages::SayInExclusiveChannel{Talk("a", 3, "a"), ChannelType::Region});
    // A message without a body is neither told nor kept.
    Receive(Messages::SayInExclusiveChannel{{.EntityId = "a", .Time = 4}, ChannelType::Region});
    EXPECT_EQ(heard, "ba");
    EXPECT_EQ(Log(), "ab");

    ChatStruct bubble(Talk("a", 9, "c"), ChannelType::Region);
    bubble.IsVolatile = true;
    system.AddChat(bubble);
    EXPECT_EQ(heard, "bac");
    EXPECT_EQ(Log(), "ab") << "it was only a bubble";

    // Together with the two lines above that makes 252, more than the list may hold.
    for (int i = 0; i < 250; ++i)
        Receive(Messages::SayInExclusiveChannel{Talk("a", 10 + i, "."), ChannelType::Region});
    EXPECT_EQ(system.ChattingList().size(), SocialSystem::MaxChatLogCount);
}

TEST_F(Chat, CutsLinesThatNobodyCouldReadThrough) {
    Receive(Messages::SayInExclusiveChannel{Talk("a", 5, std::string(20'000, 'a')), ChannelType::Region});
    EXPECT_EQ(system.ChattingList().back().FindText(), engine::Concat(std::string(1000, 'a'), "..."));
}

TEST_F(Chat, StepsThroughTheChannelsThatThePlayerMayUse) {
    // The channel of the region has an empty id, which is given a name here so that the path can
    // be read.
    const auto at = [this] { return system.CurrentChannel().Id.empty() ? "island" : system.CurrentChannel().Id; };
    system.SwitchChannel(1);
    EXPECT_EQ(at(), "island") << "there is nothing else";
    Receive(Messages::Conversation{.Id = "first", .EntityIds = {"me", "a"}});
    Receive(Messages::Conversation{.Id = "second", .EntityIds = {"me", "b"}});
    std::string way;
    // Steps wrap around at both ends: forward through first and second to the island, back the
    // same way, and two at once from the island to second. The comma operator makes the switch
    // happen before the name is read.
    for (const int step : {1, 1, 1, -1, -1, -1, 2})
        way += (system.SwitchChannel(step), at() + std::string(" "));
    EXPECT_EQ(way, "first second island second first island second ");
}

TEST_F(Chat, CountsWhatThePlayerHasNotReadAndRemembersIt) {
    // The conversation is not known yet, so its first line has to create it.
    Receive(Messages::SayInConversation{Talk("a", 5, "hi"), "talk"});
    // The player's own line does not count as unread, so the count stays at 1.
    Receive(Messages::SayInConversation{Talk("me", 6, "hello"), "talk"});
    const auto talk = system.GetConversation("talk");
    ASSERT_TRUE(talk);
    EXPECT_EQ(talk->RepresentId(), "a");
    EXPECT_EQ(system.ConversationsNewCount.Count(), 1);

    // "a" is a member already and must not be counted twice: me, a and b make three.
    Receive(Messages::JoinRecipients{"talk", {"b", "a"}});
    EXPECT_EQ(talk->EntityCount(), 3);
    EXPECT_EQ(talk->RepresentId(), "") << "a group is nobody's private chat";
    Receive(Messages::ExitRecipient{"talk", "b"});
    // When the player himself goes, the conversation is removed, though "a" is still in it.
    Receive(Messages::ExitRecipient{"talk", "me"});
    EXPECT_FALSE(system.GetConversation("talk")) << "the player has left the last one alone";
}

TEST_F(Chat, KeepsAPrivateChatThatTheServerTellsAgain) {
    Receive(Messages::Conversation{.Id = "talk", .EntityIds = {"me", "a", "b"}});
    const auto talk = system.GetConversation("talk");
    talk->CustomName = "old friends";
    // Of the two lines below, the one of time 5 lies before this and the one of time 9 after it,
    // so one is unread.
    talk->ReadAt = 7;
    // The update fills the object that is there instead of replacing it. The members are taken
    // anew, three becoming two, but the name that the player gave stays.
    Receive(Messages::Conversation{
        .Id = "talk", .Messages = {Talk("a", 5, "hi"), Talk("a", 9, "still there?")}, .EntityIds = {"me", "a"}});
    EXPECT_EQ(system.GetConversation("talk"), talk) << "a window may show it";
    EXPECT_EQ(talk->CustomName, "old friends");
    EXPECT_EQ(talk->EntityCount(), 2);
    EXPECT_EQ(talk->Notification.Count(), 1) << "the first line has been read";
}

TEST_F(Chat, TellsWhatALineIs) {
    using Type = ChatStruct::ChatMsgType;
    // The type follows from the body alone. Markup is removed from what was said, an entry has no
    // text of its own, and a pin becomes a sentence with the name of the island but without the
    // coordinates.
    const std::tuple<ChatStruct::RadioBody, Type, std::string> cases[] = {
        {Messages::RadioTalk{"[b]hi[/b]"}, Type::Talk, "hi"},
        {Messages::RadioDictation{"spoken"}, Type::Dictation, "spoken"},
        {Messages::RadioEntered{{"a"}}, Type::ChannelUpdated, ""},
        {Messages::RadioPin{"r", {"바다"}, {3, 4}}, Type::Ping, "바다 섬의 위치를 공유합니다."}};
    for (const auto& [body, type, text] : cases) {
        ChatStruct chat;
        chat.Body = body;
        EXPECT_EQ(chat.MsgType(), type);
        EXPECT_EQ(chat.FindText(), text);
    }
}

TEST_F(Chat, FollowsTheParty) {
    auto& party = Logic::PartySystem::Instance();
    std::string heard;
    party.MembersUpdated.Add([&] { heard += 'm'; });
    party.Invited.Add([&] { heard += 'i'; });
    const auto receive = [](const auto& message) { Connections::Frontend().Handle(message); };
    // The false beside the member means that he has not accepted yet.
    const Messages::PartyInfo invited{.LeaderRadioId = {"Ada", 7},
                                      .LeaderStatus = {.EntityId = "ada"},
                                      .MemberStatus = {{Messages::PartierStatus{.EntityId = "me"}, false}}};
    receive(Messages::Party{"p", invited});
    // The same message again updates the members, adding an "m", but brings no second "i".
    receive(Messages::Party{"p", invited});
    EXPECT_EQ(heard, "mim") << "one invitation is told once";
    EXPECT_TRUE(party.IsInvited());
    EXPECT_FALSE(party.CanInvite("bo")) << "that is the leader's";
    EXPECT_FALSE(SocialSystem::IsAllowedChannel(ChannelType::Party));

    Messages::PartyInfo accepted = invited;
    accepted.MemberStatus[0].Item2 = true;
    receive(Messages::Party{"p", accepted});
    // The channel opens with the acceptance; the invitation alone was not enough.
    EXPECT_TRUE(SocialSystem::IsAllowedChannel(ChannelType::Party));
    system.AddSystemChat("in the party", "", false, ChannelType::Party);
    // An empty message means that there is no party any more, and the lines of its channel leave
    // the list with it.
    receive(Messages::Party{});
    EXPECT_TRUE(party.NotInParty());
    EXPECT_EQ(Log(), "") << "what the party said is its own";
}

// The whole way: over the chat server and back.
class ChatOnTheIsland : public GameTest {
protected:
    // Called while the tests wait; without the additional poll the chat server would never answer.
    void PollServers() override {
        GameTest::PollServers();
        chat.Poll();
    }
    TestServers::ChatServer chat;
};

TEST_F(ChatOnTheIsland, IsJoinedAtTheNextTryByWhoWasRefused) {
    int tries = 0;
    // Stands before the server's own handling: the first Tune is refused under its sequence
    // number, later ones go on to the normal answer.
    chat.AskBefore<Messages::Tune>([&](TestServers::Session& session, const auto& header, auto answer) {
        if (++tries == 1)
            session.Refuse("busy", header.Seq);
        else
            answer();
    });
    Start();
    ASSERT_TRUE(Enter({{"127.0.0.1", chat.Port()}})) << failure;
    EXPECT_TRUE(Until([] { return SocialSystem::Instance().CheckCanSay(); }));
    // Exactly two: one refusal, and no further try after the success.
    EXPECT_EQ(tries, 2);
}

TEST_F(ChatOnTheIsland, InhabitantsAnswer) {
    Start();
    ASSERT_TRUE(Enter({{"127.0.0.1", chat.Port()}})) << failure;
    auto& system = SocialSystem::Instance();
    ASSERT_TRUE(Until([&] { return system.CheckCanSay(); }));

    std::vector<std::string> speakers;
    // Only the channel of the region is noted, so lines elsewhere do not disturb the counts below.
    system.ChatAdded.Add([&](const ChatStruct& line) {
        if (line.Type == ChannelType::Region)
            speakers.push_back(line.EntityId);
    });
    system.Say("안녕하세요 <em>여러분</em>", false);
    ASSERT_TRUE(Until([&] { return speakers.size() == 1; }));
    // The player's own line comes back from the server under his entity id, and without its tags.
    EXPECT_EQ(speakers[0], "p1");
    EXPECT_EQ(system.ChattingList().back().FindText(), "안녕하세요 여러분");
    // Moves the server's clock on by three seconds, so that the answer falls due without a real
    // wait.
    chat.ClockAhead += 3;
    EXPECT_TRUE(Until([&] { return speakers.size() > 1; }));

    system.RequestConversation({"mina"}, {});
    ASSERT_TRUE(Until([&] { return !system.Conversations().empty(); }));
    const auto talk = system.Conversations().begin()->second;
    system.Say(talk->Id, "?", false);
    ASSERT_TRUE(Until([&] { return talk->Messages.size() == 1; }));
    chat.ClockAhead += 3;
    EXPECT_TRUE(Until([&] { return talk->Messages.size() == 2; }));
    // Two lines but one unread, since the question was the player's own.
    EXPECT_EQ(talk->Notification.Count(), 1);

    // Nothing is polled between these lines and the check, so the warning has to come from Say
    // itself.
    for (int i = 0; i < 8; ++i)
        system.Say("spam", false);
    const auto isWarning = [](const ChatStruct& line) {
        return line.Type == ChannelType::Region && line.EntityId == ChatStruct::SystemId;
    };
    EXPECT_TRUE(std::ranges::any_of(system.ChattingList(), isWarning)) << "five lines in five seconds are enough";
}
}
