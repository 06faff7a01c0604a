/*
 * Plays whole sessions of the client against a game server in the same process, over local
 * sockets: title, connection, login, main scene, lost lines and the way back. The fixture serves
 * the scenes from strings and loads the title, which creates the GameManager. EnterGame then leads
 * into the game, after which a test cuts sessions, removes the server or sends a message. Both
 * sides advance while the test waits in Until.
 */
#include "core/GameManager.h"

#include <thread>

#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "messages/world/Session.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "social/SocialSystem.h"
#include "tests/support/TestApp.h"
#include "testservers/GameServer.h"
#include "ui/text/LocalizeSystem.h"

namespace {

class Listener : public engine::Component {
public:
    void OnReady() { ++Readies; }
    int Readies = 0;
};

// The client with its game server, both stepped by the test.
class GameManager_ : public testing::Test {
protected:
    GameManager_() {
        // Has to be in place before the title is loaded. Only the title holds a GameManager; other
        // paths get the main scene, so the manager must survive the change between them.
        engine::Document::SetSource([](const std::string& path) -> std::optional<std::string> {
            if (path == "scenes/Title.json")
                return R"([{"name": "Manager", "components": {"GameManager": {}}}])";
            return R"([
                {"name": "UI Root", "components": {"Panel": {}, "UiRoot": {}, "TemplateLinker": {}}, "children": [
                    {"name": "Curtains", "components": {"LoadingCurtainGroup": {}}, "children": [
                        {"name": "Reconnect", "components": {"Widget": {}, "ReconnectLoadingCurtain": {}}}]}]},
                {"name": "Interface", "components": {"UIManager": {}}},
                {"name": "Players", "components": {"PlayerManager": {}}}])";
        });
        app.Http.Answer("/terrains/", "{}");
        GameManager::SetCluster("test", "http://gateway");
        engine::LoadScene("Title");
        app.Frames(2);
    }
    // This body runs before the members are destroyed, so the connections are reset while app and
    // server still exist.
    ~GameManager_() override {
        Connections::Reset();
        engine::Document::SetSource(nullptr);
        LocalizeSystem::SetLocale({});
    }

    static void TearDownTestSuite() { KSingletonHelper::IsSceneClosing = false; }  // the last program has ended

    // Steps client and server by turns until the condition holds, for at most 3000 frames. With
    // the sleep that is at least 0.6 seconds before it gives up. A server that was reset is
    // skipped, so waiting also works while there is none.
    bool Until(const std::function<bool()>& isDone) {
        for (int frame = 0; frame < 3000 && !isDone(); ++frame) {
            app.Frame();
            if (server)
                server->Poll();
            std::this_thread::sleep_for(std::chrono::microseconds(200));  // the sockets' own thread works meanwhile
        }
        return isDone();
    }

    // Needs a server, since its port is read anew on every call. The order matters: addresses
    // before the attempt, a connection before the login, and PlayerId before the auth message. A
    // refused login leaves its text in failure and makes this return false once Until runs out.
    bool EnterGame() {
        Manager().SetConnections({{"127.0.0.1", server->Port()}}, {{"chat", 7}});
        Manager().TryConnect(true);
        if (!Until([] { return Connections::Frontend().Connected(); }))
            return false;
        GameManager::PlayerId = "p1";
        Manager().SendAuthMessage([] { engine::LoadScene("Main"); }, [this](std::string text) { failure = text; });
        return Until([] { return GameManager::IsReady(); });
    }
    GameManager& Manager() { return *GameManager::Instance(); }

    TestApp app;
    std::unique_ptr<TestServers::GameServer> server = std::make_unique<TestServers::GameServer>();
    std::string failure;
};

TEST_F(GameManager_, EntersTheGame) {
    Listener& listener = app.Objects().Create("listener").AddComponent<Listener>();
    // Without this the listener would vanish with the title scene when Main is loaded.
    app.Objects().KeepAcrossScenes(listener.Object());
    GameManager::AddOnReady(listener, &Listener::OnReady);
    // Registering the same method of the same listener twice counts once, hence a single call
    // below.
    GameManager::AddOnReady(listener, &Listener::OnReady);
    ASSERT_TRUE(EnterGame());
    EXPECT_EQ(listener.Readies, 1);
    GameManager::AddOnReady(listener, &Listener::OnReady);
    EXPECT_EQ(listener.Readies, 2) << "he is in the game already";
    EXPECT_EQ(SocialSystem::Instance().Host, "chat");
    EXPECT_TRUE(GameManager::IsMainScene());
    EXPECT_EQ(app.Log.Errors(), 0);
}

TEST_F(GameManager_, FindsItsWayBackToAServerThatReturns) {
    ASSERT_TRUE(EnterGame());
    int before = 0, after = 0;
    GameManager::PreReconnect.Add([&] { ++before; });
    GameManager::PostReconnect.Add([&] { ++after; });
    server->Sessions.clear();  // the line is cut, the server goes on
    // Waits for the loss to be noticed first; otherwise the next wait would succeed at once on the
    // old, still ready state.
    ASSERT_TRUE(Until([] { return !GameManager::IsReady(); }));
    EXPECT_TRUE(Until([] { return GameManager::IsReady(); }));
    EXPECT_EQ(before, 1);
    EXPECT_EQ(after, 1);
    EXPECT_TRUE(GameManager::IsMainScene());
}

TEST_F(GameManager_, GoesToTheTitleWhenTheServerIsGoneAndBackInWhenItReturns) {
    ASSERT_TRUE(EnterGame());
    server.reset();
    ASSERT_TRUE(Until([] { return GameManager::IsTitleScene(); }));
    EXPECT_FALSE(GameManager::IsReady());
    // Going back loads the title again, which brings another GameManager with it; just one may
    // remain.
    EXPECT_EQ(app.Objects().FindAll<GameManager>().size(), 1u);
    server = std::make_unique<TestServers::GameServer>();
    EXPECT_TRUE(EnterGame());
}

TEST_F(GameManager_, TellsThePlayerWhyTheServerEndedTheStay) {
    ASSERT_TRUE(EnterGame());
    server->SendAll(Messages::Evicted{Shared::System::EvictionReason::Duplication});
    // The reason has to arrive before the line is cut. After an eviction a cut leads to the title
    // and not to the attempt to reconnect that a plain cut starts.
    ASSERT_TRUE(Until([] { return !GameManager::LastEvictedMsg.empty(); }));
    EXPECT_TRUE(GameManager::LastEvictedMsg.starts_with("동일한 계정으로"));
    server->Sessions.clear();
    EXPECT_TRUE(Until([] { return GameManager::IsTitleScene(); }));
    EXPECT_FALSE(app.Log.Has("Reconnecting"));
}

TEST_F(GameManager_, HearsOnceThatALoginFailed) {
    for (const bool isLineCut : {false, true}) {
        failure.clear();
        // The server fails the login in two ways: in the first round it answers the request's
        // sequence number with Abort, in the second it stays silent and the line is cut. The flag
        // is captured by value because the handler outlives the loop's variable.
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
            // The server must have taken the session in before there is one to cut.
            Until([&] { return !server->Sessions.empty(); });
            server->Sessions.clear();
        }
        EXPECT_TRUE(Until([&] { return !failure.empty(); }));
        // Closing is a further occasion to report the pending login as failed; the count must stay
        // at 1 even after three more frames.
        Connections::Frontend().Close(true);
        app.Frames(3);
        EXPECT_EQ(failures, 1);
    }
}

TEST_F(GameManager_, KeepsTheCodesOfTheLastErrors) {
    // Eleven errors come in, the first and the sixth with a code. The first has dropped out of the
    // result by the end, and the nine without a code add no line to it.
    for (int i = 0; i < 11; ++i)
        Connections::Frontend().Handle(Messages::Error{"",
                                                       {i == 0   ? "오류코드: 000000"
                                                        : i == 5 ? "실패 (오류코드: 123456)"
                                                                 : "실패"}});
    EXPECT_EQ(Manager().GetLastErrors(), "(123456)\n");
}
}
