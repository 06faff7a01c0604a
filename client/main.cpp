// The program "islands": a window, the frame, and the scene that the player starts in.

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <iostream>
#include <memory>
#include <string>
#include <string_view>
#include <thread>

#include "accountkit/desktop/DesktopAccountKit.h"
#include "core/DeveloperMode.h"
#include "core/LocalServers.h"
#include "developer/Director.h"
#include "developer/TypedSpeech.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/app/SpeechRecognizer.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/render/ProgramCache.h"
#include "engine/render/Texture.h"
#include "engine/sound/Voice.h"
#include "engine/threads/Workers.h"
#include "engine/ui/Atlas.h"
#include "text/UIFontSetting.h"

namespace {
// Printed by main when an option is unknown or lacks its value. The names are compared in Read, so
// a new option needs a line here and a branch there.
constexpr std::string_view Usage = R"(islands [options]
  --scene NAME      the scene to start in, such as Title
  --link LINK       opens a screen in it, such as ui://Menu
  --size WxH        the window's size (1280x720)
  --full-screen
  --picture FILE    writes the screen as PNG and ends; works without a screen: SDL_VIDEODRIVER=offscreen
  --frames N        after so many frames (60)
  --tap             taps the title and the curtain before the world away, as a player would; links and pictures wait
                    for that; it plays Robin, who has lived on the island for a while
  --as GUEST        with --tap: plays another one; "neighbour" is Danbi, for trying what two players do together,
                    "beginner" and "friend" have just been washed ashore
  --servers PORT    the first port of the test servers (7000), when several games are tried at once
  --play STEPS      plays it, such as "open ui://Menu, tap 가방, picture bag.png, end"; see ScriptedHands
  --play -          the same, with steps that come line by line from the standard input while the game runs
  --sound FILE      writes what was heard as WAV, at a player's pace; without a screen
  --developer       also shows what only developers want to see; the button to speak hears what is typed
)";

// What the command line decides for one run. What no option names keeps its default. An empty
// Sound means that nothing is recorded, and both RunFrames and Run go by that.
struct Options {
    engine::Window::Options Window;
    std::string Scene = "Start";
    std::string Sound;
    Director::Script Script;
};

// Starts at 1, as the first argument is the program's own name. Of two equal options the later
// wins. Some options do not end up in the result but in static settings such as
// DeveloperMode::IsOn and LocalServers::Port, so this has to be through before Run begins.
Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        // Moves i on to the next argument, so that the loop does not take the value for an option.
        // Each call uses up one argument, so a branch may call it only once for each value.
        const auto value = [&]() -> std::string {
            if (++i < count)
                return arguments[i];
            throw std::invalid_argument(std::string(option) + " needs a value");
        };
        if (option == "--scene") {
            options.Scene = value();
        } else if (option == "--link") {
            options.Script.Link = value();
        } else if (option == "--size") {
            const std::string size = value();
            // std::stoi stops at the first character that is no digit, so "1280x720" gives 1280,
            // and the rest after the x gives 720. Without an x, npos + 1 wraps round to 0 and the
            // whole text is read again: "800" gives 800 by 800.
            options.Window.Width = std::stoi(size);
            options.Window.Height = std::stoi(size.substr(size.find('x') + 1));
        } else if (option == "--full-screen") {
            options.Window.IsFullScreen = true;
        } else if (option == "--developer") {
            DeveloperMode::IsOn = true;
        } else if (option == "--tap") {
            options.Script.TapsCurtain = true;
            // The order of --tap and --as does not matter: a guest named before is kept here, and
            // one named later replaces this one.
            if (DesktopAccountKit::BorrowedDevice.empty())
                DesktopAccountKit::BorrowedDevice = "developer";
        } else if (option == "--as") {
            DesktopAccountKit::BorrowedDevice = value();
        } else if (option == "--servers") {
            LocalServers::Port = value();
        } else if (option == "--play") {
            const std::string steps = value();
            // A lone dash only marks the script as led. Other text is made into hands at once,
            // while the options are still being read.
            options.Script.IsLed = steps == "-";
            if (!options.Script.IsLed)
                options.Script.Hands = ScriptedHands(steps);
        } else if (option == "--picture") {
            options.Script.Picture = value();
        } else if (option == "--sound") {
            options.Sound = value();
            // Recording is switched on before Run makes the window and the app. The file itself is
            // written after the last frame.
            engine::SoundOutput::Record();
        } else if (option == "--frames") {
            options.Script.Frames = std::stoi(value());
        } else {
            throw std::invalid_argument("unknown option " + std::string(option));
        }
    }
    return options;
}

// Where desktops keep the files of a program.
std::filesystem::path OwnFolder(const char* variable, const char* belowHome) {
    // The variable goes before the home folder. Without it, a HOME of /home/robin and ".cache"
    // give /home/robin/.cache/islands, and without a HOME too the folder lies below the working
    // directory.
    const char* folder = std::getenv(variable);
    const char* home = std::getenv("HOME");
    return (folder ? std::filesystem::path(folder) : std::filesystem::path(home ? home : ".") / belowHome) / "islands";
}

// Each turn takes the window's events, lets the director act on them, and then runs one frame of
// the app. It ends when TakeEvents returns false or the director has ended.
void RunFrames(engine::App& app, engine::Window& window, Director& director, const Options& options) {
    using Clock = std::chrono::steady_clock;
    // A posed frame counts as a sixtieth of a second however long it really took, so that 60
    // frames are one second of the game on a slow machine as on a fast one.
    constexpr double PosedFrame = 1.0 / 60;
    auto last = Clock::now();
    while (window.TakeEvents() && !director.HasEnded()) {
        const auto now = Clock::now();
        director.Act(window);
        director.BeginFrame(app);
        if (director.IsPosed())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // servers answer meanwhile
        // Otherwise the app gets the time that has passed since the last turn began.
        app.RunFrame(director.IsPosed() && !director.IsFilming() ? PosedFrame
                                                                 : std::chrono::duration<double>(now - last).count());
        last = now;
        // Posed frames go on without this wait, unless sound is recorded, which needs real time.
        // The wait counts from the start of the turn, so the work of the frame is part of it: a
        // rate of 60 gives 16666 microseconds, and a longer frame does not wait at all. The max
        // keeps a rate of 0 from dividing by zero.
        if (!director.IsPosed() || !options.Sound.empty())
            std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / std::max(1, window.FrameRate)));
    }
}

// Sets up the parts in the order in which they need each other. The locals go in reverse: the
// director first, then the app, the window and last the services.
void Run(const Options& options) {
    engine::Assets::UseOwnFolders();
    const std::filesystem::path cache = OwnFolder("XDG_CACHE_HOME", ".cache");
    engine::Services services(OwnFolder("XDG_DATA_HOME", ".local/share"), cache);
    // The driver takes its time to open the window. What the title shows is read meanwhile.
    for (const std::string& picture : {engine::ui::Atlas::PictureOf("ui"), std::string("pictures/title")})
        services.Workers->Run([picture] { engine::Assets::Load<engine::Texture>(picture); });
    engine::Window window(options.Window);
    engine::Platform::Use(engine::Platform::MakeDesktop());
    // Steps name what they touch as it is written in the code, unless a language is wished for.
    if (std::string& language = engine::Platform::Current().Language; language.empty() && options.Script.IsPlayed())
        language = "ko";
    engine::ProgramCache::UseFolder(cache / "programs");
    if (!Director::IsUnseen())
        engine::SoundOutput::UseSpeakers();

    if (DeveloperMode::IsOn)
        engine::SpeechRecognizer::Use(std::make_unique<TypedSpeech>());

    engine::App app;
    UIFontSetting::Instance().Init();
    Director director(options.Script);
    // The app keeps a reference to the local director, so no frame may run once Run has returned.
    app.At(engine::Step::Draw, [&director] { director.TakePictures(); });
    engine::LoadScene(options.Scene);
    RunFrames(app, window, director, options);
    // Reached only when the frames ended without an exception; otherwise no recording is written.
    if (!options.Sound.empty())
        engine::ReplaceFile(options.Sound, engine::SoundOutput::Recording());
}
}

// std::invalid_argument is itself a std::exception, so its handler has to stand first, or the
// usage would never be printed.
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
