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

#include "core/DeveloperMode.h"
#include "core/Session.h"
#include "developer/InputLines.h"
#include "developer/ScriptedHands.h"
#include "developer/TypedSpeech.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/app/SpeechRecognizer.h"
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
#include "text/UIFontSetting.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {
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
  --play STEPS      plays it, such as "open ui://Menu, tap 가방, picture bag.png, end"; see ScriptedHands
  --play -          the same, with steps that come line by line from the standard input while the game runs
  --sound FILE      writes what was heard as WAV, at a player's pace; without a screen
  --developer       also shows what only developers want to see; the button to speak hears what is typed
)";

struct Options {
    engine::Window::Options Window;
    std::string Scene = "Start";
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
    const bool isWaited = Session::IsTitleScene() || (Session::IsMainScene() && UIManager::IsLoadingCurtain());
    if (touches.empty() && isWaited && engine::Time::Frame % FramesBetweenTaps == 0)
        touches.push_back({.Position = engine::Vec2(window.Width(), window.Height()) / 2.0f});
}

// Where desktops keep the files of a program.
std::filesystem::path OwnFolder(const char* variable, const char* belowHome) {
    const char* folder = std::getenv(variable);
    const char* home = std::getenv("HOME");
    return (folder ? std::filesystem::path(folder) : std::filesystem::path(home ? home : ".") / belowHome) / "islands";
}

// The folder of the game's own files: beside the program or somewhere above it, as in a build, or where it was started.
std::filesystem::path FindAssets() {
    namespace fs = std::filesystem;
    std::error_code error;
    const auto holdsThem = [&](const fs::path& folder) { return fs::exists(folder / "assets/scenes", error); };
    fs::path folder = fs::read_symlink("/proc/self/exe", error).parent_path();
    while (!holdsThem(folder) && folder.has_relative_path())
        folder = folder.parent_path();
    if (!holdsThem(folder) && !holdsThem(folder = fs::current_path(error)))
        throw std::runtime_error("The game's files are missing: no folder \"assets\" lies beside the program.");
    return folder / "assets";
}

// Nobody sees the window of a machine without a screen.
bool IsUnseen() {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    return driver && driver == std::string_view("offscreen");
}

// Follows the link, plays the steps and takes the pictures that the options ask for. With a tap, the world is what is
// looked at: all this waits for it.
class Director {
public:
    explicit Director(const Options& options)
        : _options(options),
          _hands(options.Hands),
          _lines(options.IsLed ? std::make_unique<InputLines>() : nullptr),
          _framesLeft(options.Frames) {}

    void Act() {
        constexpr int FramesToSettle = 10;
        if (!IsWorldThere() || ++_settledFrames < FramesToSettle)
            return;
        if (!_options.Link.empty() && _settledFrames == FramesToSettle && !UIUtility::OpenUri("", _options.Link))
            throw std::runtime_error("Nothing is at " + _options.Link);
        if (_lines)
            FollowLines();
        else
            _hands.Play();
    }

    // Pictures show the same moment on every machine, and what nobody looks at isn't drawn.
    void BeginFrame(engine::App& app) {
        constexpr int DrawnFrames = 10;  // the last ones before a picture
        _isPosed = !_options.Picture.empty() || (IsUnseen() && !_lines && !_hands.IsEmpty());
        if (!_options.Picture.empty() && IsWorldThere())
            --_framesLeft;
        if (_isPosed)
            app.IsWatched = _framesLeft < DrawnFrames || _hands.IsLooking();
        else if (_lines)
            app.IsWatched = !IsUnseen() || _hands.IsLooking();
    }

    void TakePictures() {
        if (_framesLeft == 0)
            WritePicture(_options.Picture);
        if (const std::string picture = _hands.TakePictureName(); !picture.empty())
            WritePicture(picture);
    }

    bool IsPosed() const { return _isPosed; }  // nobody waits for the frames
    bool IsFilming() const { return _hands.IsFilming(); }
    bool HasEnded() const { return _framesLeft <= 0 || _hands.HasEnded(); }

private:
    bool IsWorldThere() const {
        return !_options.TapsCurtain || (Session::IsMainScene() && !UIManager::IsLoadingCurtain());
    }

    void FollowLines() {
        try {
            if (const std::string steps = _lines->Take(); !steps.empty())
                _hands.Add(steps);
            _hands.Play();
        } catch (const std::exception& error) {  // the next line may do better
            engine::Log::Error(error.what());
            _hands.Forget();
        }
    }

    const Options& _options;
    ScriptedHands _hands;
    const std::unique_ptr<InputLines> _lines;  // from the standard input; null for steps that are known
    int _framesLeft;                           // until the picture
    int _settledFrames = 0;
    bool _isPosed = false;
};

void RunFrames(engine::App& app, engine::Window& window, Director& director, const Options& options) {
    using Clock = std::chrono::steady_clock;
    constexpr double PosedFrame = 1.0 / 60;
    auto last = Clock::now();
    while (window.TakeEvents() && !director.HasEnded()) {
        const auto now = Clock::now();
        if (options.TapsCurtain)
            TapCurtain(window);
        director.Act();
        director.BeginFrame(app);
        if (director.IsPosed())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // servers answer meanwhile
        app.RunFrame(director.IsPosed() && !director.IsFilming() ? PosedFrame
                                                                 : std::chrono::duration<double>(now - last).count());
        last = now;
        if (!director.IsPosed() || !options.Sound.empty())
            std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / std::max(1, window.FrameRate)));
    }
}

void Run(const Options& options) {
    engine::Assets::UseFolder(FindAssets());
    const std::filesystem::path cache = OwnFolder("XDG_CACHE_HOME", ".cache");
    engine::Services services(OwnFolder("XDG_DATA_HOME", ".local/share"), cache);
    // The driver takes its time to open the window. What the title shows is read meanwhile.
    for (const std::string& picture : {engine::ui::Atlas::PictureOf("ui"), std::string("pictures/title")})
        services.Workers->Run([picture] { engine::Assets::Load<engine::Texture>(picture); });
    engine::Window window(options.Window);
    engine::Platform::Use(engine::Platform::MakeDesktop());
    // Steps name what they touch as it is written in the code, unless a language is wished for.
    const bool isScripted = options.TapsCurtain || options.IsLed || !options.Hands.IsEmpty();
    if (std::string& language = engine::Platform::Current().Language; language.empty() && isScripted)
        language = "ko";
    engine::ProgramCache::UseFolder(cache / "programs");
    if (!IsUnseen())
        engine::SoundOutput::UseSpeakers();

    if (DeveloperMode::IsOn)
        engine::SpeechRecognizer::Use(std::make_unique<TypedSpeech>());

    engine::App app;
    UIFontSetting::Instance().Init();
    Director director(options);
    app.At(engine::Step::Draw, [&director] { director.TakePictures(); });
    engine::LoadScene(options.Scene);
    RunFrames(app, window, director, options);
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
