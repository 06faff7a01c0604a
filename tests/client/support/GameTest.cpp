#include "tests/client/support/GameTest.h"

#include <thread>

#include "core/Session.h"
#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "net/Connections.h"
#include "text/LocalizeSystem.h"

void GameTest::Start(std::string title) {
    engine::Document::SetSource([title](const std::string& path) -> std::optional<std::string> {
        if (path == "scenes/Title.json")
            return title;
        return R"([
            {"name": "UI Root", "components": {"Panel": {}, "UiRoot": {}, "TemplateLinker": {}}, "children": [
                {"name": "Curtains", "components": {"LoadingCurtainGroup": {}}, "children": [
                    {"name": "Reconnect", "components": {"Widget": {}, "ReconnectLoadingCurtain": {}}}]}]},
            {"name": "Interface", "components": {"UIManager": {}}},
            {"name": "Players", "components": {"ObjectManager": {}, "PlayerManager": {}}}])";
    });
    engine::LoadScene("Title");
    app.Frames(2);
}

void GameTest::Start() {
    app.Http.Answer("/terrains/", R"({"tile_count": [64]})");
    GameManager::SetCluster("test", "http://gateway");
    Start(R"([{"name": "Manager", "components": {"GameManager": {}}}])");
}

bool GameTest::Enter(std::vector<GameManager::Address> radiotowers) {
    Manager().SetConnections({{"127.0.0.1", server->Port()}}, std::move(radiotowers));
    Manager().TryConnect(true);
    if (!Until([] { return Connections::Frontend().Connected(); }))
        return false;
    Session::PlayerId = "p1";
    Manager().SendAuthMessage([] { engine::LoadScene("Main"); }, [this](std::string text) { failure = text; });
    return Until([] { return Session::IsReady(); });
}

GameTest::~GameTest() {
    Connections::Reset();
    engine::Document::SetSource(nullptr);
    LocalizeSystem::SetLocale({});
    Session::Region = ExploreData::Region();
    Session::LastEvictedMsg.clear();
}

void GameTest::TearDownTestSuite() {
    KSingletonHelper::IsSceneClosing = false;  // the last program has ended
}

bool GameTest::Until(const std::function<bool()>& isDone) {
    constexpr int LongestWait = 10'000;  // frames
    for (int frame = 0; frame < LongestWait && !isDone(); ++frame) {
        app.Frame();
        PollServers();
        std::this_thread::sleep_for(std::chrono::microseconds(200));  // the sockets' own thread works meanwhile
    }
    return isDone();
}

void GameTest::PollServers() {
    if (server)
        server->Poll();
}
