// Takes pictures of the home island as players see it, at any place, hour and weather:
//
//   SDL_VIDEODRIVER=offscreen build/debug/tools/shoot-island [--size 1280x720] noon.png 72,34 12 sunny 0.42 ...
//
// Each picture is a file, a tile, an hour, a weather as the server calls it and a zoom.

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <regex>
#include <string>
#include <thread>

#include "core/Session.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "engine/documents/Document.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/render/Device.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/ui/TouchHandler.h"
#include "player/PlayerBehavior.h"
#include "render/CameraController.h"
#include "testservers/ChatServer.h"
#include "testservers/GameServer.h"
#include "testservers/Gateway.h"
#include "text/UIFontSetting.h"
#include "world/TerrainA6.h"
#include "world/TimeGauge.h"
#include "world/WeatherManager.h"

using engine::Concat;

namespace {

// The client and its servers, all in one program.
class Trip {
public:
    Trip(int width, int height)
        : _window({.Width = width, .Height = height}), _services(Folder("data"), Folder("cache")) {
        engine::Platform::Use(engine::Platform::MakeDesktop());
        _gateway.GameServers = {Concat("127.0.0.1:", _game.Port())};
        _gateway.ChatServers = {Concat("127.0.0.1:", _chat.Port())};
        UIFontSetting::Instance().Init();
        engine::Document::SetSource([this](const std::string& path) {
            auto text = engine::ReadFile(Concat("assets/", path));
            if (text && path == "scenes/Title.json")
                text = std::regex_replace(*text, std::regex("http://[0-9.:]+"), _gateway.Url(""));
            return text;
        });
        _app.IsWatched = false;
        engine::LoadScene("Title");
        Until([] { return Session::IsMainScene() && PlayerBehavior::LocalPlayer && IsGroundReady(); });
        if (engine::SceneObject* screens = _app.Objects().Find("UI Root"))
            screens->SetActive(false);
    }
    ~Trip() { engine::Document::SetSource(nullptr); }

    void Shoot(const char* file, Point2 tile, float hour, const char* weather, float zoom) {
        PlayerBehavior::LocalPlayer->Place().SetPosition(TerrainA6::TilePositionToClientPosition(tile, true));
        Run(2);
        Until(IsGroundReady);
        TimeGauge::SetTimeZone(hour, hour);
        WeatherManager::Instance()->SetWeather(weather);
        CameraController::Instance()->ZoomRange(zoom, zoom, 0, CameraController::Ease::Linear);
        constexpr int UntilItRains = 300;
        Run(UntilItRains);
        _app.IsWatched = true;
        Run(2);
        engine::Texture picture(1, 1);
        engine::Device::Current().Read(nullptr, picture);
        engine::ReplaceFile(file, engine::WritePng(picture));
        _app.IsWatched = false;
    }

private:
    static std::string Folder(const char* name) {
        return (std::filesystem::temp_directory_path() / "shoot-island" / name).string();
    }
    static bool IsGroundReady() {
        return TerrainA6::HasInstance() && TerrainA6::Instance()->IsReady() && !TerrainA6::Instance()->IsChunkLoading();
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            _window.TakeEvents();
            TapTitle();
            _app.RunFrame(1.0 / 60);
            _gateway.Poll();
            _game.Poll();
            _chat.Poll();
        }
    }
    // It wants to be tapped before anything happens.
    static void TapTitle() {
        if (engine::SceneObject* content =
                Session::IsTitleScene() ? engine::World::Current().Find("Main Content") : nullptr)
            engine::ui::EventListener::Get(*content).OnClick();
    }
    template <class Test>
    void Until(Test isDone) {
        constexpr int Longest = 20'000;
        for (int i = 0; i < Longest && !isDone(); ++i) {
            Run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(4));  // the sockets work meanwhile
        }
        if (!isDone())
            throw std::runtime_error("the island can't be reached");
    }

    engine::Window _window;
    engine::Services _services;
    engine::App _app;
    TestServers::Gateway _gateway{0};
    TestServers::GameServer _game{0};
    TestServers::ChatServer _chat{0};
};
}

int main(int count, char** arguments) {
    int width = 1280, height = 720, next = 1;
    if (count > 2 && std::string(arguments[1]) == "--size") {
        std::sscanf(arguments[2], "%dx%d", &width, &height);
        next = 3;
    }
    try {
        Trip trip(width, height);
        for (; next + 4 < count; next += 5) {
            Point2 tile;
            std::sscanf(arguments[next + 1], "%d,%d", &tile.x, &tile.y);
            trip.Shoot(arguments[next], tile, std::strtof(arguments[next + 2], nullptr), arguments[next + 3],
                       std::strtof(arguments[next + 4], nullptr));
        }
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        engine::Log::Error(error.what());
        return EXIT_FAILURE;
    }
}
