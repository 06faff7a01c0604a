/*
 * Plays a client connection against a test server and checks who hears a reply, what happens to
 * waiting requests when the line is cut, and when dated messages run. PlayedConnection holds the
 * client, the server and the log, and counts how often the line closed. Nothing moves by itself: a
 * test sets up handlers, sends, and then lets time pass with Step, Run or Until. That is why
 * handlers can still be added to a request after Send has returned.
 */
#include "net/Connection.h"

#include <chrono>
#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/math/Random.h"
#include "messages/buildings/Cost.h"
#include "messages/social/Clan.h"
#include "messages/social/ClanMembers.h"
#include "messages/world/Storage.h"
#include "messages/world/Weather.h"
#include "messages/world/Welcome.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "tests/client/net/PlayedConnection.h"

namespace {

using namespace R7Network;
using testing::ElementsAre;
using testing::FloatNear;

TEST(Connection, LetsThePlayerInAndGetsReady) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::string name;
    bool isReady = false;
    play.Client->Send(Messages::Auth{.EntityId = "p1"}).On<Messages::Welcome>([&](const Messages::Welcome& welcome) {
        name = welcome.UserId.value();
        // Ready goes out from inside the handler of Welcome, so sending has to work while a
        // message is being handled.
        play.Client->Send(Messages::Ready{}).On<Messages::OK>([&] { isReady = true; });
    });
    EXPECT_TRUE(play.Until([&] { return isReady; }));
    EXPECT_EQ(name, "p1");
    EXPECT_EQ(play.Log.Errors(), 0);
}

TEST(Connection, SaysWhenNobodyAnswers) {
    PlayedConnection play;
    // True means only that the attempt has begun. The failure comes later, as a closed connection.
    EXPECT_TRUE(play.Client->ConnectAsync("no.such.host.invalid", 1)) << "its name is being looked up";
    EXPECT_FALSE(play.Client->Send(Messages::Ready{}));
    EXPECT_TRUE(play.Until([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // a thread looks for it in real time
        return play.TimesClosed == 1;
    }));
    int port;
    {
        // The server lives just long enough to be given a port. After the block nobody listens
        // there, so connecting fails without a lookup of names.
        TestServers::MessageServer gone;
        port = gone.Port();
    }
    EXPECT_TRUE(play.Client->ConnectAsync("127.0.0.1", port));
    EXPECT_TRUE(play.Until([&] { return play.TimesClosed == 2; }));
    EXPECT_FALSE(play.Client->IsAttemptingToConnect());
}

// What each handler of a request and of the connection sees, by their letters: o and e are the request's own for OK and
// Error, O and E the connection's, r and a its Rest and All.
TEST(Connection, BringsEachReplyToItsHandlers) {
    // A request's own handler for OK keeps the reply from the connection's, but an Error reaches E
    // even after e. Rest hears what no own handler took, and All hears everything. With "or" and
    // an Error, o does not fit, so E and then r are called.
    const struct {
        std::string Handlers;
        bool IsError;
        std::string Called;
    } cases[] = {
        {"oe", false, "o"}, {"oe", true, "eE"},  {"r", false, "Or"}, {"or", false, "o"},
        {"or", true, "Er"}, {"oa", false, "oa"}, {"", true, "E"},
    };
    for (const auto& [handlers, isError, called] : cases) {
        PlayedConnection play;
        ASSERT_TRUE(play.Connect());
        std::string calls;
        // The inner lambda takes any arguments, so it serves for handlers of a message and of a
        // packet alike. It copies the letter, which is gone once call returns.
        const auto call = [&calls](char letter) { return [&calls, letter](const auto&...) { calls += letter; }; };
        play.Client->On<Messages::OK>(call('O'));
        play.Client->On<Messages::Error>(call('E'));
        play.Server.On<Messages::Ready>([&](auto& session, const auto&, const PacketHeader& header) {
            // Both replies carry the number of the same request. The first one settles it, so the
            // second finds no request and goes to the connection's handlers.
            for (int i = 0; i < 2; ++i)
                isError ? session.Send(Messages::Error{}, header.Seq) : session.Send(Messages::OK{}, header.Seq);
            // Messages arrive in the order they were sent, so once the weather is there, both
            // replies have been handled.
            session.Send(Messages::Weather{});
        });
        bool isDone = false;
        play.Client->On<Messages::Weather>([&] { isDone = true; });

        const auto request = play.Client->Send(Messages::Ready{});
        for (const char letter : handlers) {
            if (letter == 'o')
                request.On<Messages::OK>(call('o'));
            if (letter == 'e')
                request.On<Messages::Error>(call('e'));
            if (letter == 'r')
                request.Rest(call('r'));
            if (letter == 'a')
                request.All(call('a'));
        }
        ASSERT_TRUE(play.Until([&] { return isDone; }));
        // For "or" with an Error the whole string is "ErE": the first reply gives "Er" and the
        // second one E.
        EXPECT_EQ(calls, called + (isError ? "E" : "O")) << "the second reply is nobody's: " << handlers;
    }
}

TEST(Connection, KeepsHandlersWhileAnAnswerHasSeveralMessages) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    int own = 0, others = 0;
    play.Client->On<Messages::OK>([&] { ++others; });
    // The first bracket opens an answer of several messages and the second one closes it. The two
    // OKs between them belong to the request, while the third comes after the end and goes to the
    // connection's handler.
    play.Server.On<Messages::Ready>([](auto& session, const auto&, const PacketHeader& header) {
        session.SendBracket(header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        session.SendBracket(header.Seq);
        session.Send(Messages::OK{}, header.Seq);
    });
    play.Client->Send(Messages::Ready{}).On<Messages::OK>([&] { ++own; });
    EXPECT_TRUE(play.Until([&] { return others == 1; }));
    EXPECT_EQ(own, 2);
}

// Something that owns handlers, as a screen does. Being Referable lets the connection notice that
// it is gone.
struct Window : engine::Referable {
    int Answers = 0;
    void OnAnswer(const Messages::OK&) { ++Answers; }
};

TEST(Connection, SkipsTheRepliesOfClosedWindows) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "p1"});
    int answers = 0;
    Window open;
    {
        // The window ends before time moves on, so both replies arrive for an owner that no longer
        // exists. The handlers count in a variable that outlives it, so a wrong call would show as
        // a number and not as a crash.
        Window closed;
        play.Client->Send(Messages::Ready{}).On<Messages::OK>(closed, [&] { ++answers; });
        play.Client->Send(Messages::Ready{}).Rest(closed, [&](const Packet&) { ++answers; });
    }
    // This request goes last, so when its answer is here, the replies for the closed window have
    // already come by.
    play.Client->Send(Messages::Ready{}).On<Messages::OK>(open, &Window::OnAnswer);
    EXPECT_TRUE(play.Until([&] { return open.Answers == 1; }));
    EXPECT_EQ(answers, 0);
}

// A line that is cut takes the answers with it. What only asked is asked again, what was to change something is never
// sent twice, and everybody who waits hears how it ended.
TEST(Connection, LeavesNobodyWaitingWhenTheLineIsCut) {
    // Ask is for what may be repeated and Send for what may not. The letters in sent are what the
    // server received, those in heard what the callers were told.
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::string sent;
    bool isAnswering = false;
    play.Server.On<Messages::GetClanFund>([&](auto& session, const auto&, const PacketHeader& header) {
        sent += 'f';
        // At first the server keeps silent, so that requests are still open when the line is cut.
        if (isAnswering)
            session.Send(Messages::Costs{}, header.Seq);
    });
    play.Server.On<Messages::LeaveClan>([&](auto&, const auto&, const PacketHeader&) { sent += 'l'; });
    std::string heard;
    const auto ask = [&](char letter) {
        return play.Client->Ask(Messages::GetClanFund{}).On<Messages::Costs>([&heard, letter] { heard += letter; });
    };
    const auto leave = [&](char letter) {
        const auto reply = play.Client->Send(Messages::LeaveClan{});
        // A lost request also reaches Rest, as a packet that is no success. An exclamation mark in
        // heard would mean that an answer came after all.
        reply.Rest([&heard, letter](const Packet& packet) { heard += Packet::IsSuccess(packet) ? '!' : letter; });
        return static_cast<bool>(reply);
    };
    ask('a');
    EXPECT_TRUE(leave('b'));
    ASSERT_TRUE(play.Until([&] { return sent == "fl"; }));

    play.Client->Close(true);
    // Without a line Ask still accepts the question and keeps it for later, while Send refuses.
    // The refused request hears of its failure all the same, which is the d below.
    EXPECT_TRUE(ask('c')) << "it will be asked";
    EXPECT_FALSE(leave('d'));
    play.Step();
    EXPECT_EQ(heard, "bd");

    isAnswering = true;
    // Drops the session of the old line, so that the server does not go on with it beside the new
    // one.
    play.Server.Sessions.clear();
    ASSERT_TRUE(play.Connect());
    // Connecting alone does not repeat the questions; AskAgain does. a and c go out in the order
    // they were asked, which adds two f to "fl", and LeaveClan is not among them.
    play.Client->AskAgain();
    EXPECT_TRUE(play.Until([&] { return heard == "bdac"; })) << heard;
    EXPECT_EQ(sent, "flff");
    play.Client->AskAgain();
    play.Run(1);
    EXPECT_EQ(sent, "flff") << "what was answered is not asked again";
}

// The answer came, so nobody is told that it is lost, and nothing is asked again.
TEST(Connection, BringsAnAnswerOnceAlsoWhenItsHandlerClosesTheLine) {
    PlayedConnection play;
    std::string sent, heard;
    play.Server.On<Messages::GetClanFund>([&](auto& session, const auto&, const PacketHeader& header) {
        sent += 'f';
        session.Send(Messages::Costs{}, header.Seq);
    });
    play.Server.On<Messages::LeaveClan>([&](auto& session, const auto&, const PacketHeader& header) {
        sent += 'l';
        session.Send(Messages::OK{}, header.Seq);
    });
    // Closes the line while the answer is still being handled. The request must no longer count as
    // waiting by then, or Close would report it as lost and add an r.
    const auto note = [&](char letter) {
        return [&, letter] {
            heard += letter;
            play.Client->Close(true);
        };
    };
    const auto noteRest = [&](const Packet&) { heard += 'r'; };
    ASSERT_TRUE(play.Connect());
    play.Client->Ask(Messages::GetClanFund{}).On<Messages::Costs>(note('f')).Rest(noteRest);
    ASSERT_TRUE(play.Until([&] { return heard == "f"; }));
    play.Server.Sessions.clear();
    ASSERT_TRUE(play.Connect());
    // The fund was answered before the line closed, so this must send nothing. A second f in sent
    // would betray it.
    play.Client->AskAgain();
    play.Client->Send(Messages::LeaveClan{}).On<Messages::OK>(note('l')).Rest(noteRest);
    ASSERT_TRUE(play.Until([&] { return heard == "fl"; })) << heard;
    // Leaves time for a late r or a repeated question to show up.
    play.Run(0.1);
    EXPECT_EQ(heard, "fl");
    EXPECT_EQ(sent, "fl");
}

TEST(Connection, LeavesNobodyWaitingWhenAnAnswerCanNotBeUsed) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::vector<std::uint32_t> heard;
    const auto note = [&](const Packet& packet) { heard.push_back(packet.Header.TypeCode); };
    // Stands for a handler that fails on a good answer.
    const auto fail = [] { throw std::runtime_error("no room for it"); };
    play.Client->Send(Messages::Auth{.EntityId = "p1"});
    // All hears the OK itself, although the handler before it threw. Rest, in the next request, is
    // not for an OK that has its own handler, so it is told of a TimedOut instead; otherwise that
    // caller would wait forever.
    play.Client->Send(Messages::Ready{}).On<Messages::OK>(fail).All(note);
    play.Client->Send(Messages::Ready{}).On<Messages::OK>(fail).Rest(note);
    EXPECT_TRUE(play.Until([&] { return heard.size() == 2; }));
    EXPECT_THAT(heard, ElementsAre(Messages::OK::TypeCode, Messages::TimedOut::TypeCode));
}

TEST(Connection, RecoversWhenTheServerDiesInTheMiddleOfAFrame) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::vector<std::string> weathers;
    bool isAnswered = false;
    play.Client->On<Messages::Weather>([&](const Messages::Weather& weather) { weathers.push_back(weather._Weather); });
    // Takes the place of the server's usual answer, so this request stays open until the
    // connection dies.
    play.Server.On<Messages::Ready>([](auto&, const auto&, const PacketHeader&) {});
    play.Client->Send(Messages::Ready{}).On<Messages::OK>([&] { isAnswered = true; });
    play.Step();

    std::vector<std::uint8_t> frame = play.Session().Frame(Messages::Weather{"rain"});
    play.Session().SendBytes(frame);
    // One whole frame is followed by one that lacks its last three bytes. The first must still be
    // delivered, and the rest of the second must be forgotten, or the first bytes of the next
    // connection would be taken for its end.
    frame.resize(frame.size() - 3);
    play.Session().SendBytes(frame);
    play.Server.Poll();
    play.Session().Close();
    ASSERT_TRUE(play.Until([&] { return play.TimesClosed == 1; }));

    ASSERT_TRUE(play.Connect());
    std::uint32_t seq = 0;
    play.Server.On<Messages::Keepalive>([&](auto& session, const auto&, const PacketHeader& header) {
        seq = header.Seq;
        session.Send(Messages::Weather{"sun"});
        // Request numbers start again with each connection, so a low number can belong to an old
        // request as well as to a new one. This OK must not settle the Ready that was sent before
        // the break.
        session.Send(Messages::OK{}, 1);
    });
    play.Client->Send(Messages::Keepalive{});
    EXPECT_TRUE(play.Until([&] { return weathers.size() == 2; }));
    EXPECT_THAT(weathers, ElementsAre("rain", "sun"));
    EXPECT_LT(seq, 4u) << "numbers start again";
    play.Run(0.1);
    EXPECT_FALSE(isAnswered) << "requests of the old connection stay unanswered";
    EXPECT_EQ(play.Log.Errors(), 0);
}

TEST(Connection, LosesOnlyTheMessageThatCannotBeRead) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::vector<std::string> weathers;
    play.Client->On<Messages::Weather>([&](const Messages::Weather& weather) {
        weathers.push_back(weather._Weather);
        if (weather._Weather == "storm")
            throw std::runtime_error("the roof is gone");
    });
    std::vector<std::uint8_t> broken = play.Session().Frame(Messages::Weather{"hail"});
    broken.back() ^= 0xff;
    // ff is the number -1 in MessagePack where the array of fields should begin, so reading fails
    // at once. The header stays whole, and its size tells where the next message starts.
    broken[Packet::HeaderSize] = 0xff;
    play.Session().SendBytes(broken);
    play.Session().Send(Messages::Weather{"storm"});
    play.Session().Send(Messages::Weather{"sun"});
    EXPECT_TRUE(play.Until([&] { return weathers.size() == 2; }));
    EXPECT_THAT(weathers, ElementsAre("storm", "sun"));
    // One error is for the hail that could not be read, the other for the handler that threw at
    // the storm. Neither stops the sun from arriving.
    EXPECT_EQ(play.Log.Errors(), 2);
    EXPECT_TRUE(play.Client->Connected());
}

TEST(Connection, ClosesWhenAPacketAnnouncesTooMuch) {
    // The first sizes beyond either end of what is allowed. Only the header is sent, so the client
    // has to close on the announcement without waiting for a payload.
    for (const std::int32_t size : {-1, Packet::LargestPayload + 1}) {
        PlayedConnection play;
        ASSERT_TRUE(play.Connect());
        std::vector<std::uint8_t> header(Packet::HeaderSize);
        Packet::WritePacketHeader({.TypeCode = 1, .PayloadSize = size}, header);
        play.Session().SendBytes(header);
        EXPECT_TRUE(play.Until([&] { return play.TimesClosed == 1; }));
        EXPECT_EQ(play.Log.Errors(), 1);
    }
}

TEST(Connection, CarriesMessagesThatFillItsBuffer) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    play.Server.LargestPiece = 50'000;
    std::vector<std::uint8_t> noise(200'000);
    // With random bytes, a piece that is lost, doubled or out of place makes the comparison fail.
    for (std::uint8_t& byte : noise)
        byte = static_cast<std::uint8_t>(engine::Random::Next());
    play.Server.On<Messages::SetStorageItem>([](auto& session, const Messages::SetStorageItem& item, const auto&) {
        session.Send(Messages::StorageItem{item.Key, item.Value});
    });
    int returned = 0;
    play.Client->On<Messages::StorageItem>([&](const Messages::StorageItem& item) { returned += item.Value == noise; });
    EXPECT_TRUE(play.Client->Send(Messages::SetStorageItem{"noise", noise}));
    EXPECT_TRUE(play.Until([&] { return returned == 1; }));

    // 300,000 bytes are too many for a single message. That is found while packing, so nothing of
    // it goes out and the line stays usable.
    EXPECT_FALSE(play.Client->Send(Messages::SetStorageItem{"noise", std::vector<std::uint8_t>(300'000)}));
    EXPECT_TRUE(play.Client->Connected()) << "a message that can't be packed is left out";
    // No time passes between these two sends, so the first 200,000 bytes are still waiting when
    // the second message needs as much room again.
    play.Client->Send(Messages::SetStorageItem{"noise", noise});
    EXPECT_FALSE(play.Client->Send(Messages::SetStorageItem{"noise", noise}));
    EXPECT_FALSE(play.Client->Connected()) << "more than fits between two frames ends the connection";
}

TEST(Connection, LetsHandlersCloseIt) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    int weathers = 0;
    // The handler gives up the last reference the test holds while the connection is still calling
    // it. The connection has to stay alive until the call returns, and then must not deliver the
    // two messages left.
    play.Client->On<Messages::Weather>([&](const Messages::Weather&) {
        ++weathers;
        play.Client->Close(true);
        play.Client.reset();
    });
    // Shows that the connection is really destroyed: a handler or a queue that kept it alive would
    // keep this from expiring.
    const std::weak_ptr<Connection> client = play.Client;
    for (int i = 0; i < 3; ++i)
        play.Session().Send(Messages::Weather{"rain"});
    // The loop looks at play.Client itself, since the handler empties it, and gives up after 600
    // steps.
    for (int i = 0; i < 600 && play.Client; ++i)
        play.Step();
    EXPECT_EQ(weathers, 1);
    EXPECT_EQ(play.TimesClosed, 1);
    EXPECT_TRUE(client.expired());
}

TEST(Connection, LetsHandlersReplaceThemselves) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    std::string calls;
    // The name is stored in the handler and read after the handler was replaced, so the old one
    // has to live until its call ends. The new one gets the second message, not the first.
    play.Client->On<Messages::Weather>([&, name = std::string("the first of two handlers")] {
        play.Client->On<Messages::Weather>([&] { calls += ", then the second"; });
        calls += name;
    });
    play.Session().Send(Messages::Weather{});
    play.Session().Send(Messages::Weather{});
    EXPECT_TRUE(play.Until([&] { return calls == "the first of two handlers, then the second"; })) << calls;
}

// Answers from within the program what would otherwise go to a server: it sees a message as it is
// sent and hands the reply straight to the client.
struct Prologue : engine::Referable {
    explicit Prologue(Connection& client) : Client(client) {}

    Connection& Client;
    bool HookSendingMessage(const AnyMessage& message) {
        if (message.As<Messages::Ready>())
            Client.Handle(Messages::Weather{"rain"});
        return true;
    }
};

TEST(Connection, LetsTheProloguePlayAlone) {
    Connection client(true);
    std::string weather;
    client.On<Messages::Weather>([&](const Messages::Weather& message) { weather = message._Weather; });
    {
        Prologue prologue(client);
        client.SetHook(prologue);
        // Send reports false because there is no line, yet the reply has already been handled when
        // it returns, without any step.
        EXPECT_FALSE(client.Send(Messages::Ready{}));
        EXPECT_EQ(weather, "rain");
    }
    weather = "";
    // The hook is not taken off by hand. The connection has to notice that the prologue is gone
    // and not call it.
    EXPECT_FALSE(client.Send(Messages::Ready{}));
    EXPECT_EQ(weather, "") << "the prologue is over";
}

TEST(Connection, RunsRelayedMessagesAtTheirTime) {
    PlayedConnection play;
    // Puts the server's clock far from the client's, so a comparison with the client's own time
    // would run nothing at the right moment.
    play.Server.ClockAhead = 1000;
    ASSERT_TRUE(play.Connect());
    ASSERT_TRUE(play.Until([&] { return play.Client->IsTimeSynchronized(); }));
    std::vector<std::string> run;
    std::vector<float> latenesses;
    play.Client->RegisterRelayHandler<Messages::Weather>([&](const Messages::Weather& weather, float lateness) {
        run.push_back(weather._Weather);
        latenesses.push_back(lateness);
        if (weather._Weather == "storm")
            throw std::runtime_error("the roof is gone");
    });
    const double now = play.Server.Now();
    for (const auto& [weather, ahead] : {std::pair("late", -1.0), {"storm", 1.0}, {"sun", 0.5}}) {
        std::vector<std::uint8_t> frame = play.Session().Frame(Messages::Weather{weather});
        PacketHeader header = Packet::ReadPacketHeader(std::span(frame).first<Packet::HeaderSize>());
        // The frame has its time already, so the header is read, dated anew and written back over
        // the same bytes.
        header.Time = now + ahead;
        Packet::WritePacketHeader(header, frame);
        play.Session().SendBytes(frame);
    }
    // By now the time of the sun has passed, but it waits behind the storm, which came first and
    // is not due yet.
    play.Run(0.9);
    EXPECT_THAT(run, ElementsAre("late"));
    play.Run(0.3);
    EXPECT_THAT(run, ElementsAre("late", "storm", "sun")) << "in the order in which they came";
    // The client follows the server about 0.1 seconds behind, so what is dated a second ago is 0.9
    // late. The sun is due at 0.5 but runs with the storm at 1.0, hence 0.5 late. That the storm's
    // handler throws does not hold it up.
    EXPECT_THAT(latenesses, ElementsAre(FloatNear(0.9f, 0.05f), FloatNear(0, 0.05f), FloatNear(0.5f, 0.05f)));
    EXPECT_EQ(play.Log.Errors(), 1);
}

TEST(Connection, RunsWhatIsDatedInTheOrderOfItsTimes) {
    PlayedConnection play;
    ASSERT_TRUE(play.Connect());
    ASSERT_TRUE(play.Until([&] { return play.Client->IsTimeSynchronized(); }));
    std::string run;
    Window open;
    auto closed = std::make_unique<Window>();
    const double now = play.Client->GetBufferedServerTime();
    const auto at = [&](Window& owner, double ahead, char letter) {
        play.Client->AtServerTime(owner, now + ahead, [&run, letter] { run += letter; });
    };
    // What is already due runs within the call, before any step.
    at(open, -1, 'a');
    EXPECT_EQ(run, "a") << "its moment has passed";
    // d is added first but is due last, so here the time decides, unlike with relayed messages. b
    // and c share a time and keep the order in which they were added.
    at(open, 1, 'd');
    at(*closed, 0.6, 'x');
    at(open, 0.5, 'b');
    at(open, 0.5, 'c');
    // x would be due at 0.6, within the next 0.8 seconds, but its owner is gone by then.
    closed = nullptr;
    play.Run(0.8);
    EXPECT_EQ(run, "abc");
    // d is still waiting at this point, and closing drops it.
    play.Client->Close(true);
    play.Run(1);
    EXPECT_EQ(run, "abc") << "the server tells it anew";
}

TEST(Connections, AreMadeAnewAfterAReset) {
    Connection& first = Connections::Frontend();
    EXPECT_EQ(&first, &Connections::Frontend());
    int closed = 0;
    first.ConnectionClosed.Add([&] { ++closed; });
    Connections::Reset();
    // The listener was added to the old connection, so whoever wants to hear of the new one has to
    // add himself again after a reset. The reset itself does not count as a closing.
    EXPECT_TRUE(Connections::Frontend().ConnectionClosed.IsEmpty());
    EXPECT_EQ(closed, 0);
    Connections::Reset();
}

TEST(Connection, ParsesAddresses) {
    // The last colon separates the port, so "a:b:99" has the host "a:b". With "host:x" the host is
    // already set when the port turns out to be no number.
    const struct {
        const char* Address;
        bool IsParsed;
        const char* Host;
        int Port;
    } cases[] = {{"example:8080", true, "example", 8080},
                 {"a:b:99", true, "a:b", 99},
                 {"", false, "", 0},
                 {"example", false, "", 0},
                 {"host:x", false, "host", 0}};
    for (const auto& [address, isParsed, expectedHost, expectedPort] : cases) {
        std::string host;
        // Left without a value on purpose: TryParse has to set the port to 0 also when it fails.
        int port;
        EXPECT_EQ(Connection::TryParse(address, host, port), isParsed) << address;
        EXPECT_EQ(host, expectedHost);
        EXPECT_EQ(port, expectedPort);
    }
}
}
