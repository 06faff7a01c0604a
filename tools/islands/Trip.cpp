/*
 * Runs the client and its three servers on one thread, with a clock that moves only by the frame
 * lengths given to Run. The constructor points the client at the local servers, loads the title
 * and steps frames until the player stands on finished ground. Every wait goes through Run, since
 * the servers are polled nowhere else. After that GoTo moves the player and Shoot draws one more
 * frame and reads it back.
 */
#include "tools/islands/Trip.h"

#include <chrono>
#include <filesystem>
#include <regex>
#include <thread>

#include "accountkit/desktop/DesktopAccountKit.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "engine/files/WholeFile.h"
#include "engine/objects/World.h"
#include "engine/render/Device.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/ui/TouchHandler.h"
#include "player/PlayerBehavior.h"
#include "text/UIFontSetting.h"
#include "world/TerrainA6.h"

using engine::Concat;

namespace {

std::string Folder(const char* name) {
    return (std::filesystem::temp_directory_path() / "shoot-island" / name).string();
}

bool IsGroundReady() {
    return TerrainA6::HasInstance() && TerrainA6::Instance()->IsReady() && !TerrainA6::Instance()->IsChunkLoading();
}

// It wants to be tapped before anything happens.
void TapTitle() {
    // Run calls this before each frame, so the title is tapped again and again until its scene is
    // left. While its content isn't there yet, nothing happens.
    if (engine::SceneObject* content =
            Session::IsTitleScene() ? engine::World::Current().Find("Main Content") : nullptr)
        engine::ui::EventListener::Get(*content).OnClick();
}
}

// The start time is read before this object becomes the clock, as its own UtcNow() counts from
// _begin.
Trip::Trip(int width, int height)
    : _begin(engine::UtcNow()),
      _window({.Width = width, .Height = height}),
      _services(Folder("data"), Folder("cache")) {
    engine::Clock::Use(this);
    engine::Platform::Use(engine::Platform::MakeDesktop());
    DesktopAccountKit::BorrowedDevice = "developer";  // who has lived there for a while
    // The servers are created with port 0, so only Port() can tell where they listen.
    _gateway.GameServers = {Concat("127.0.0.1:", _game.Port())};
    _gateway.ChatServers = {Concat("127.0.0.1:", _chat.Port())};
    UIFontSetting::Instance().Init();
    // The source keeps a pointer to this trip, which is why the destructor takes it back.
    engine::Document::SetSource([this](const std::string& path) {
        auto text = engine::ReadFile(Concat("assets/", path));
        // Only addresses written in digits are turned to the gateway; one with a host name would
        // stay as it is.
        if (text && path == "scenes/Title.json")
            text = std::regex_replace(*text, std::regex("http://[0-9.:]+"), _gateway.Url(""));
        return text;
    });
    _app.IsWatched = false;
    engine::LoadScene("Title");
    Until([] { return Session::IsMainScene() && PlayerBehavior::LocalPlayer && IsGroundReady(); });
    constexpr int UntilHeStays = 300;  // servers may still send him to his place
    Run(UntilHeStays);
    if (engine::SceneObject* screens = _app.Objects().Find("UI Root"))
        screens->SetActive(false);
}

Trip::~Trip() {
    // Both would otherwise point to a trip that is gone.
    engine::Document::SetSource(nullptr);
    engine::Clock::Use(nullptr);
}

void Trip::Run(int frames, double length) {
    for (int i = 0; i < frames; ++i) {
        // The clock moves first, so that the frame already sees its own time.
        _now += length;
        _window.TakeEvents();
        TapTitle();
        _app.RunFrame(length);
        _gateway.Poll();
        _game.Poll();
        _chat.Poll();
    }
}

void Trip::Until(const std::function<bool()>& isDone) {
    // With 4 ms of sleep each, 20000 frames give up after 80 seconds or more, while about 333
    // seconds pass on the trip's own clock.
    constexpr int Longest = 20'000;
    for (int i = 0; i < Longest && !isDone(); ++i) {
        Run(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(4));  // the sockets work meanwhile
    }
    // Asked once more, so that success in the very last frame still counts.
    if (!isDone())
        throw std::runtime_error("the island can't be reached");
}

void Trip::GoTo(Point2 tile) {
    PlayerBehavior::LocalPlayer->Place().SetPosition(TerrainA6::TilePositionToClientPosition(tile, true));
    // The terrain needs frames to notice the new place; asked at once, it could still answer for
    // the ground that was left.
    Run(2);
    Until(IsGroundReady);
}

const engine::Texture& Trip::Shoot(double frameLength) {
    // All calls share this picture: the next one overwrites what an earlier reference shows.
    static engine::Texture picture(1, 1);
    _app.IsWatched = true;
    Run(1, frameLength);
    engine::Device::Current().Read(nullptr, picture);
    _app.IsWatched = false;
    return picture;
}
