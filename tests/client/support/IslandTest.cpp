#include "tests/client/support/IslandTest.h"

#include <regex>

#include "accountkit/QPAccount.h"
#include "accountkit/ZimAPI.h"
#include "accountkit/desktop/DesktopAccountKit.h"
#include "engine/assets/Assets.h"
#include "engine/assets/DownloadCache.h"
#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "engine/http/CurlClient.h"
#include "engine/text/Concat.h"
#include "engine/ui/TouchHandler.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

OnTheIsland::OnTheIsland() {
    Session::LastEvictedMsg.clear();
    DesktopAccountKit::BorrowedDevice = "developer";  // whose player lives on the island already
    app.Services.Http = std::make_unique<engine::CurlClient>(cache.Path);
    app.Services.Downloads =
        std::make_unique<engine::DownloadCache>(cache.Path / "bundles", *app.Services.Http, *app.Services.Workers);
    gateway.GameServers = {engine::Concat("127.0.0.1:", server->Port())};
    server->EntryPoint = {72, 40};
    engine::Document::SetSource([this](const std::string& path) -> std::optional<std::string> {
        const auto text = engine::Assets::Load<std::string>(path);
        if (!text || path != "scenes/Title.json")
            return text ? std::optional(*text) : std::nullopt;
        // The servers of this test, not those of ./play.
        return std::regex_replace(*text, std::regex("http://[0-9.:]+"), gateway.Url(""));
    });
    engine::LoadScene("Title");
}

OnTheIsland::~OnTheIsland() {
    DesktopAccountKit::BorrowedDevice.clear();
    QPAccount::Instance().UseKit(nullptr);
    ZimAPI::Login().Logout([](bool) {});
}

void OnTheIsland::SetUp() {
    ASSERT_TRUE(Until([] {
        if (auto* content = engine::World::Current().Find("Main Content"))
            engine::ui::EventListener::Get(*content).OnClick();
        return TerrainA6::HasInstance() && TerrainA6::Instance()->IsReady();
    })) << app.Log.Texts();
    Wait(0.5);
}

void OnTheIsland::PollServers() {
    GameTest::PollServers();
    gateway.Poll();
}

void OnTheIsland::LiftCurtain() {
    ASSERT_TRUE(Until([this] {
        app.Tap({640, 360});
        return !UIManager::IsLoadingCurtain();
    }));
}

void OnTheIsland::Wait(double seconds) {
    const float end = engine::Time::Now + static_cast<float>(seconds);
    Until([&] { return engine::Time::Now >= end; });
}
