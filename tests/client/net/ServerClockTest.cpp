/*
 * Plays a client against a test server and compares the time it predicts with the server's own.
 * One test delays the messages and moves the clocks, one refuses the first question, and one
 * counts the keepalives of a connection made with false. Messages pass only while the tests step
 * both sides, so a check straight after a change sees what the client knew before it.
 */
#include "net/ServerClock.h"

#include <gtest/gtest.h>

#include "engine/math/Random.h"
#include "net/ProtocolMessages.h"
#include "tests/client/net/PlayedConnection.h"

namespace {

using R7Network::PacketHeader;

double Difference(PlayedConnection& play) {
    return std::abs(play.Client->GetPredictedServerTime() - play.Server.Now());
}

TEST(ServerClock, StaysCloseThroughDelayAndJitter) {
    engine::Random::Seed(3);
    PlayedConnection play;
    play.Server.ClockAhead = -4321;
    play.Server.Latency = [] { return engine::Random::Range(0.02f, 0.25f); };
    ASSERT_TRUE(play.Connect());
    EXPECT_DOUBLE_EQ(play.Client->GetPredictedServerTime(), play.Clock.Utc)
        << "the device's clock, until more is known";
    ASSERT_TRUE(play.Until([&] { return play.Client->IsTimeSynchronized(); }));
    // With trips of 0.02 to 0.25 seconds, the middle of a round trip can miss by (0.25 - 0.02) / 2
    // = 0.115.
    EXPECT_LT(Difference(play), 0.12) << "half of what one answer can be off";

    play.Clock.Utc += 7200;  // the player changes the device's clock
    // Takes the same two hours off the server's lead, so that only the device's clock has jumped.
    play.Server.ClockAhead -= 7200;
    EXPECT_LT(Difference(play), 0.12);
    play.Run(30);
    EXPECT_LT(Difference(play), 0.12);
    EXPECT_GT(play.Client->Ping(), 0.04f);
    // Two trips take 0.04 to 0.5 seconds; the rest leaves room for whole frames.
    EXPECT_LT(play.Client->Ping(), 0.55f);

    play.Server.ClockAhead += 5;
    play.Run(12);
    EXPECT_LT(Difference(play), 0.12) << "a server that jumps is noticed and followed";
}

TEST(ServerClock, AsksAgainAfterARefusal) {
    PlayedConnection play;
    int asked = 0;
    play.Server.On<Messages::GetClock>(
        [&](auto& session, const Messages::GetClock& request, const PacketHeader& header) {
            if (++asked == 1)
                return session.Send(Messages::Failed{}, header.Seq);
            session.Send(Messages::Clock{.ClientTime = request.Time, .ServerTime = 50}, header.Seq);
        });
    ASSERT_TRUE(play.Connect());
    play.Run(4);
    // Four seconds on, the refused question has not been repeated yet.
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(play.Until([&] { return play.Client->IsTimeSynchronized(); }));
    // One refused question and five answered ones: a single answer does not yet count as
    // synchronized.
    EXPECT_EQ(asked, 6);
}

TEST(ServerClock, KeepsTheChatServerInformed) {
    PlayedConnection play;
    // The handlers added by PlayedConnection's constructor stay with the client replaced here, so
    // this one gets no StartReceive call and TimesClosed does not count for it.
    play.Client = std::make_shared<R7Network::Connection>(false);
    int keepalives = 0;
    play.Server.On<Messages::Keepalive>([&](auto&, const auto&, const auto&) { ++keepalives; });
    ASSERT_TRUE(play.Connect());
    // 61 seconds in frames: keepalives fall due at about 0, 30 and 60, and the last has a second
    // to arrive.
    for (int frame = 0; frame < 61 * 60; ++frame) {
        play.Client->MaybeSendKeepalive();
        play.Step();
    }
    EXPECT_EQ(keepalives, 3) << "at once and every 30 seconds";
    EXPECT_FALSE(play.Client->IsTimeSynchronized());
}
}
