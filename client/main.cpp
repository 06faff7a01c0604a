// The program "islands": a window, the frame, and the scene that the player starts in.

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <iostream>
#include <string>
#include <string_view>
#include <thread>

#include "core/DeveloperMode.h"
#include "developer/InputLines.h"
#include "developer/ScriptedHands.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/files/WholeFile.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/render/Device.h"
#include "engine/render/Pictures.h"
#include "engine/render/ProgramCache.h"
#include "engine/render/Texture.h"
#include "engine/sound/Voice.h"
#include "engine/threads/Workers.h"
#include "engine/ui/Atlas.h"
#include "login/accountkit/desktop/DesktopAccountKit.h"
#include "start/GameManager.h"
#include "text/UIFontSetting.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {
constexpr std::string_view Usage = R"(islands [options]
  --scene NAME      the scene to start in (Title)
  --link LINK       opens a screen in it, such as ui://Menu
  --size WxH        the window's size (1280x720)
  --full-screen
  --picture FILE    writes the screen as PNG and ends; works without a screen: SDL_VIDEODRIVER=offscreen
  --frames N        after so many frames (60)
  --tap             taps the title and the curtain before the world away, as a player would; links and pictures wait
                    for that; it plays Robin, who has lived on the island for a while
  --as GUEST        with --tap: plays another one; "neighbour" is Danbi, for trying what two players do together
  --play STEPS      plays it, such as "open ui://Menu, tap 가방, picture bag.png, end"; see ScriptedHands
  --play -          the same, with steps that come line by line from the standard input while the game runs
  --sound FILE      writes what was heard as WAV, at a player's pace; without a screen
  --developer       also shows what only developers want to see
)";

struct Options {
    engine::Window::Options Window;
    std::string Scene = "Title";
    std::string Link;
    std::string Picture;
    std::string Sound;
    int Frames = 60;
    bool TapsCurtain = false;
    ScriptedHands Hands{""};
    bool IsLed = false;  // by steps from the standard input
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const auto value = [&]() -> std::string {
            if (++i < count)
                return arguments[i];
            throw std::invalid_argument(std::string(option) + " needs a value");
        };
        if (option == "--scene") {
            options.Scene = value();
        } else if (option == "--link") {
            options.Link = value();
        } else if (option == "--size") {
            const std::string size = value();
            options.Window.Width = std::stoi(size);
            options.Window.Height = std::stoi(size.substr(size.find('x') + 1));
        } else if (option == "--full-screen") {
            options.Window.IsFullScreen = true;
        } else if (option == "--developer") {
            DeveloperMode::IsOn = true;
        } else if (option == "--tap") {
            options.TapsCurtain = true;
            if (DesktopAccountKit::BorrowedDevice.empty())
                DesktopAccountKit::BorrowedDevice = "developer";
        } else if (option == "--as") {
            DesktopAccountKit::BorrowedDevice = value();
        } else if (option == "--play") {
            const std::string steps = value();
            options.IsLed = steps == "-";
            if (!options.IsLed)
                options.Hands = ScriptedHands(steps);
        } else if (option == "--picture") {
            options.Picture = value();
        } else if (option == "--sound") {
            options.Sound = value();
            engine::SoundOutput::Record();
        } else if (option == "--frames") {
            options.Frames = std::stoi(value());
        } else {
            throw std::invalid_argument("unknown option " + std::string(option));
        }
    }
    return options;
}

void WritePicture(const std::string& file) {
    engine::Texture screen(1, 1);
    engine::Device::Current().Read(nullptr, screen);
    engine::ReplaceFile(file, engine::WritePng(screen));
}

// Down in one frame and up in the next, twice a second while there is a title or a curtain.
void TapCurtain(const engine::Window& window) {
    constexpr int FramesBetweenTaps = 30;
    auto& touches = engine::CurrentInput().Touches;
    for (engine::FingerTouch& touch : touches)
        touch.Phase = engine::TouchPhase::Ended;
    const bool isWaited = GameManager::IsTitleScene() || (GameManager::IsMainScene() && UIManager::IsLoadingCurtain());
    if (touches.empty() && isWaited && engine::Time::Frame % FramesBetweenTaps == 0)
        touches.push_back({.Position = engine::Vec2(window.Width(), window.Height()) / 2.0f});
}

// Where desktops keep the files of a program.
std::filesystem::path OwnFolder(const char* variable, const char* belowHome) {
    const char* folder = std::getenv(variable);
    const char* home = std::getenv("HOME");
    return (folder ? std::filesystem::path(folder) : std::filesystem::path(home ? home : ".") / belowHome) / "islands";
}

void Run(const Options& options) {
    using Clock = std::chrono::steady_clock;

    const std::filesystem::path cache = OwnFolder("XDG_CACHE_HOME", ".cache");
    engine::Services services(OwnFolder("XDG_DATA_HOME", ".local/share"), cache);
    // The driver takes its time to open the window. What the title shows is read meanwhile.
    for (const std::string& picture : {engine::ui::Atlas::PictureOf("ui"), std::string("pictures/title")})
        services.Workers->Run([picture] { engine::Assets::Load<engine::Texture>(picture); });
    engine::Window window(options.Window);
    engine::Platform::Use(engine::Platform::MakeDesktop());
    engine::ProgramCache::UseFolder(cache / "programs");
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    const bool isUnseen = driver && driver == std::string_view("offscreen");
    if (!isUnseen)
        engine::SoundOutput::UseSpeakers();
    engine::App app;
    UIFontSetting::Instance().Init();
    int framesLeft = options.Frames;
    ScriptedHands hands = options.Hands;
    app.At(engine::Step::Draw, [&] {
        if (framesLeft == 0)
            WritePicture(options.Picture);
        if (const std::string picture = hands.TakePictureName(); !picture.empty())
            WritePicture(picture);
    });
    engine::LoadScene(options.Scene);

    // With a tap, the world is what is looked at: links and pictures wait for it.
    const auto isThere = [&options] {
        return !options.TapsCurtain || (GameManager::IsMainScene() && !UIManager::IsLoadingCurtain());
    };
    constexpr int FramesToSettle = 10;
    int settledFrames = 0;
    const std::unique_ptr<InputLines> led = options.IsLed ? std::make_unique<InputLines>() : nullptr;
    const auto play = [&] {
        if (!isThere() || ++settledFrames < FramesToSettle)
            return;
        if (!options.Link.empty() && settledFrames == FramesToSettle)
            UIUtility::OpenUri("", options.Link);
        if (!options.IsLed)
            return hands.Play();
        try {
            if (const std::string steps = led->Take(); !steps.empty())
                hands.Add(steps);
            hands.Play();
        } catch (const std::exception& error) {  // the next line may do better
            engine::Log::Error(error.what());
            hands.Forget();
        }
    };

    constexpr int DrawnFrames = 10;  // the last ones of a picture
    auto last = Clock::now();
    while (window.TakeEvents() && framesLeft > 0 && !hands.HasEnded()) {
        const auto now = Clock::now();
        if (options.TapsCurtain)
            TapCurtain(window);
        play();
        // Pictures show the same moment on every machine, and what nobody looks at isn't drawn.
        const bool isTakingPicture = !options.Picture.empty() || (isUnseen && !options.IsLed && !hands.IsEmpty());
        if (isTakingPicture) {
            framesLeft -= isThere() && !options.Picture.empty() ? 1 : 0;
            app.IsWatched = framesLeft < DrawnFrames || hands.IsLooking();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // servers answer meanwhile
        }
        if (options.IsLed)
            app.IsWatched = !isUnseen || hands.IsLooking();
        app.RunFrame(isTakingPicture && !hands.IsFilming() ? 1.0 / 60
                                                           : std::chrono::duration<double>(now - last).count());
        last = now;
        if (!isTakingPicture || !options.Sound.empty())
            std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / std::max(1, window.FrameRate)));
    }
    if (!options.Sound.empty())
        engine::ReplaceFile(options.Sound, engine::SoundOutput::Recording());
}
}

int main(int count, char** arguments) {
    try {
        Run(Read(count, arguments));
        return EXIT_SUCCESS;
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n" << Usage;
    } catch (const std::exception& error) {
        engine::Log::Error(error.what());
    }
    return EXIT_FAILURE;
}
