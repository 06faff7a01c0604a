#include "core/Session.h"
#include "start/GameManager.h"

#include <thread>

#include "core/Http.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/World.h"
#include "messages/world/Session.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "social/SocialSystem.h"
#include "tests/client/support/GameTest.h"

namespace {

class Listener : public engine::Component {
public:
    void OnReady() { ++Readies; }
    static inline int Readies = 0;
};

class GameManager_ : public GameTest {
protected:
    GameManager_() { Start(); }
};

TEST_F(GameManager_, EntersTheGameAndLeavesIt) {
    Listener& listener = app.Objects().Create("listener").AddComponent<Listener>();
    app.Objects().KeepAcrossScenes(listener.Object());
    Listener::Readies = 0;
    Session::AddOnReady(listener, &Listener::OnReady);
    Session::AddOnReady(listener, &Listener::OnReady);
    ASSERT_TRUE(Enter({{"chat", 7}}));
    EXPECT_EQ(Listener::Readies, 1);
    Session::AddOnReady(listener, &Listener::OnReady);
    EXPECT_EQ(Listener::Readies, 2) << "he is in the game already";
    EXPECT_EQ(SocialSystem::Instance().Host, "chat");
    EXPECT_TRUE(Session::IsMainScene());

    Manager().MoveToTitle();
    app.Frame();
    EXPECT_TRUE(Session::IsTitleScene());
    EXPECT_FALSE(Session::IsReady());
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();
}

TEST_F(GameManager_, FindsItsWayBackToAServerThatReturns) {
    ASSERT_TRUE(Enter());
    int before = 0, after = 0;
    Session::PreReconnect.Add(Manager(), [&] { ++before; });
    Session::PostReconnect.Add(Manager(), [&] { ++after; });
    server->CloseAll();  // the line is cut, the server goes on
    ASSERT_TRUE(Until([] { return !Session::IsReady(); }));
    EXPECT_TRUE(Until([] { return Session::IsReady(); }));
    EXPECT_EQ(before, 1);
    EXPECT_EQ(after, 1);
    EXPECT_TRUE(Session::IsMainScene());
}

TEST_F(GameManager_, TriesTheNextServerWhenOneIsUnknown) {
    ASSERT_TRUE(Enter());
    Manager().SetConnections({{"no.such.host.invalid", 7}, {"127.0.0.1", server->Port()}}, {});
    for (int time = 1; time <= 2; ++time) {  // they take turns, so that one of the two meets the unknown one
        server->CloseAll();
        ASSERT_TRUE(Until([] { return !Session::IsReady(); }));
        EXPECT_TRUE(Until([] {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // names are looked up in real time
            return Session::IsReady();
        }));
        ASSERT_TRUE(Session::IsMainScene());
    }
}

TEST_F(GameManager_, GoesToTheTitleWhenTheServerIsGoneAndBackInWhenItReturns) {
    ASSERT_TRUE(Enter());
    server.reset();
    ASSERT_TRUE(Until([] { return Session::IsTitleScene(); }));
    EXPECT_FALSE(Session::IsReady());
    EXPECT_EQ(app.Objects().FindAll<GameManager>().size(), 1u);
    server = std::make_unique<TestServers::GameServer>();
    EXPECT_TRUE(Enter());
}

TEST_F(GameManager_, TellsThePlayerWhyTheServerEndedTheStay) {
    ASSERT_TRUE(Enter());
    server->SendAll(Messages::Evicted{Shared::System::EvictionReason::Duplication});
    ASSERT_TRUE(Until([] { return !Session::LastEvictedMsg.empty(); }));
    EXPECT_TRUE(Session::LastEvictedMsg.starts_with("동일한 계정으로"));
    server->CloseAll();
    EXPECT_TRUE(Until([] { return Session::IsTitleScene(); }));
    EXPECT_FALSE(app.Log.Has("Reconnecting"));
}

TEST_F(GameManager_, ReconnectsThoughAnEarlierLoginWasEvicted) {
    Manager().SetConnections({{"127.0.0.1", server->Port()}}, {});
    Manager().TryConnect(false);
    ASSERT_TRUE(Until([] { return Connections::Frontend().Connected(); }));
    server->SendAll(Messages::Evicted{Shared::System::EvictionReason::Maintenance});
    ASSERT_TRUE(Until([] { return !Session::LastEvictedMsg.empty(); }));
    server->CloseAll();
    ASSERT_TRUE(Until([] { return !Connections::Frontend().Connected(); }));

    ASSERT_TRUE(Enter());
    server->CloseAll();
    ASSERT_TRUE(Until([] { return !Session::IsReady(); }));
    EXPECT_TRUE(Until([] { return Session::IsReady(); }));
    EXPECT_TRUE(app.Log.Has("Reconnecting"));
}

TEST_F(GameManager_, AnswersThatComeLateReachNobodyWhoIsGone) {
    ASSERT_TRUE(Enter());
    Listener& listener = app.Objects().Create("window").AddComponent<Listener>();
    int answers = 0;
    Connections::Frontend().Send(Messages::Ready{}).On<Messages::OK>(listener, &Listener::OnReady);
    Connections::Frontend().Send(Messages::Ready{}).On<Messages::OK>([&] { ++answers; });
    const auto count = [&](const std::string*, const engine::HttpResponse*) { ++answers; };
    Utils::Http::Request("http://gateway/clans", count, {.Owner = &listener});
    Utils::Http::Request("http://gateway/clans", count);
    Listener::Readies = 0;
    engine::Destroy(listener.Object());
    app.Frame();
    app.Http.Answer("/clans", "{}");
    EXPECT_TRUE(Until([&] { return answers == 2; }));
    app.Frames(3);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Listener::Readies, 0);
}

TEST_F(GameManager_, HearsOnceThatALoginFailed) {
    for (const bool isLineCut : {false, true}) {
        failure.clear();
        server->On<Messages::Auth>([=](auto& session, const auto&, const R7Network::PacketHeader& header) {
            if (!isLineCut)
                session.Send(Messages::Abort{{"닫힌 섬"}}, header.Seq);
        });
        Manager().SetConnections({{"127.0.0.1", server->Port()}}, {});
        Manager().TryConnect(false);
        ASSERT_TRUE(Until([] { return Connections::Frontend().Connected(); }));
        int failures = 0;
        Manager().SendAuthMessage({}, [&](std::string text) {
            ++failures;
            failure = text;
        });
        if (isLineCut) {
            Until([&] { return !server->Sessions.empty(); });
            server->CloseAll();
        }
        EXPECT_TRUE(Until([&] { return !failure.empty(); }));
        Connections::Frontend().Close(true);
        app.Frames(3);
        EXPECT_EQ(failures, 1);
    }
}

TEST_F(GameManager_, KeepsTheCodesOfTheLastErrors) {
    for (int i = 0; i < 11; ++i)
        Connections::Frontend().Handle(Messages::Error{"",
                                                       {i == 0   ? "오류코드: 000000"
                                                        : i == 5 ? "실패 (오류코드: 123456)"
                                                                 : "실패"}});
    EXPECT_EQ(Session::GetLastErrors(), "(123456)\n");
}
}
