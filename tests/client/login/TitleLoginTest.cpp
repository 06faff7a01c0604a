/*
 * Runs the login against a real gateway and game server over local HTTP and sockets, from the
 * title scene into the game and back after a loss. The fixture starts the scene objects, and Until
 * lets time pass until a condition holds.
 */
#include "login/TitleLogin.h"

#include "engine/http/CurlClient.h"
#include "engine/text/Concat.h"
#include "tests/client/support/GameTest.h"
#include "testservers/Gateway.h"

namespace {

using Fault = TestServers::Gateway::Fault;

// Everything that `./play` starts, in one process.
class TitleLogin_ : public GameTest {
protected:
    TitleLogin_() {
        // The real HTTP client and the gateway's server address must be in place before Start,
        // which brings the login to life.
        app.Services.Http = std::make_unique<engine::CurlClient>(cache.Path);
        gateway.GameServers = {engine::Concat("127.0.0.1:", server->Port())};
        Start(engine::Concat(R"([{"name": "Manager", "components": {"GameManager": {"_clusterListUrlFormat": ")",
                             gateway.Url("/clusters"),
                             R"("}}}, {"name": "Login", "components": {"TitleLogin": {}}}])"));
    }
    // The servers share the process with the client and only move on when polled, so the gateway
    // has to be polled along with the others.
    void PollServers() override {
        GameTest::PollServers();
        gateway.Poll();
    }

    TemporaryFolder cache;
    TestServers::Gateway gateway;
};

TEST_F(TitleLogin_, LeadsIntoTheGameAndBackIntoItWhenTheServerReturns) {
    ASSERT_TRUE(Until([] { return GameManager::IsReady(); }));
    EXPECT_TRUE(GameManager::IsMainScene());
    EXPECT_TRUE(app.Log.Has("Design data: 44 documents"));
    EXPECT_TRUE(app.Log.Has("Robin이(가) 섬으로 떠납니다."));
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();

    // The port is noted before the server goes, as the new one must open at the address the
    // gateway hands out.
    const int port = server->Port();
    server.reset();
    ASSERT_TRUE(Until([] { return GameManager::IsTitleScene(); }));
    EXPECT_TRUE(app.Log.Has("Reconnecting, attempt 1"));
    // Waiting for a failed attempt makes sure the client has met the missing server before it
    // returns.
    ASSERT_TRUE(Until([&] { return app.Log.Has("no game server answers"); }));
    server = std::make_unique<TestServers::GameServer>(port);
    EXPECT_TRUE(Until([] { return GameManager::IsReady(); }));
}

TEST_F(TitleLogin_, TriesAgainWhenADocumentStaysBroken) {
    // The document is broken five times, enough for the loading to give up once. After that the
    // faults run out, and the login gets through without being started again.
    gateway.Make({.What = Fault::Broken, .Path = "/assets/titles", .Times = 5});
    ASSERT_TRUE(Until([&] { return app.Log.Has("the design data can't be had: " + gateway.Url("/assets/titles")); }));
    EXPECT_FALSE(GameManager::IsReady());
    EXPECT_TRUE(Until([] { return GameManager::IsReady(); }));
}
}
