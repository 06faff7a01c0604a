/*
 * Describes a desktop to the program and carries out its requests, using SDL, uname and a few
 * system files. Desktop gathers its facts once, when it is constructed, while the battery is asked
 * anew on each call. One Platform is held at a time: Use replaces it, and Current falls back on
 * the plain base class. Requests that concern the window go indirectly, as a drawn share or as an
 * event in SDL's queue.
 */
#include "engine/app/Platform.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "engine/app/Window.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
std::unique_ptr<Platform> currentPlatform;

// A file that is missing or unreadable gives an empty string, not an exception; the fallback for
// Model relies on that.
std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

class Desktop : public Platform {
public:
    Desktop() {
        // The base class presets a language, which must not pass for the device's own answer.
        Language.clear();
        if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
            // SDL lists the locales by preference, so the first is the one wanted; one SDL_free
            // releases the whole list.
            if (locales->language)
                Language = locales->language;
            SDL_free(locales);
        }
        utsname system{};
        uname(&system);
        OperatingSystem = Concat(std::string_view(system.sysname), ' ', std::string_view(system.release));
        Processor = system.machine;
        Name = system.nodename;
        Model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
        if (Model.empty())
            Model = OperatingSystem;
        UniqueId = FirstLine("/etc/machine-id");
        ProcessorCount = SDL_GetCPUCount();
        MemoryMegabytes = SDL_GetSystemRAM();
        SDL_DisplayMode mode{};
        // Before SDL's video is started the screen can't be asked, and size and Dpi keep the
        // defaults of the base class.
        if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDesktopDisplayMode(0, &mode) == 0) {
            ScreenWidth = mode.w;
            ScreenHeight = mode.h;
            float dpi = 0;
            if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0)
                Dpi = dpi;
        }
    }

    engine::Battery Battery() const override {
        int percent = -1;
        const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
        // SDL leaves the percentage at -1 when it can't tell. 80 percent while charging becomes
        // {0.8, true}; a full battery on mains counts as not charging, since SDL has a separate
        // state for that.
        const bool isThere = percent >= 0 && state != SDL_POWERSTATE_NO_BATTERY && state != SDL_POWERSTATE_UNKNOWN;
        return isThere ? engine::Battery{static_cast<float>(percent) / 100, state == SDL_POWERSTATE_CHARGING}
                       : engine::Battery{};
    }
    void OpenAddress(std::string_view url) override {
        if (SDL_OpenURL(std::string(url).c_str()) != 0)
            Log::Warning(Concat("No browser opens the address: ", std::string_view(SDL_GetError())));
    }
    void CopyText(std::string_view text) override { SDL_SetClipboardText(std::string(text).c_str()); }
    bool SavePicture(const std::string& album, const std::string& name, std::string_view png) override {
        const char* pictures = std::getenv("XDG_PICTURES_DIR");
        const char* home = std::getenv("HOME");
        const std::filesystem::path folder =
            (pictures ? std::filesystem::path(pictures) : std::filesystem::path(home ? home : ".") / "Pictures") /
            album;
        try {
            std::filesystem::path file = folder / (name + ".png");
            // Looks for a free name: if "cat.png" exists, "cat (2).png" is tried, then "cat
            // (3).png". The file system may throw here too, hence the place inside the try.
            for (int copy = 2; std::filesystem::exists(file); ++copy)
                file = folder / Concat(name, " (", copy, ").png");
            ReplaceFile(file, png);
            return true;
        } catch (const std::exception& error) {
            Log::Warning(Concat("A picture could not be saved: ", std::string_view(error.what())));
            return false;
        }
    }
    void Vibrate() override {}  // desktops have nothing to shake
    // Meant for the whole screen; a window is drawn smaller by the same ratio.
    void SetDrawingSize(int width, int height) override {
        // Compares the longer sides, so it doesn't matter which way round the size is given:
        // 960x540 on a 1920x1080 screen gives 0.5. The 1 keeps the divisor above zero.
        if (Window* window = Window::Current())
            window->SetDrawnShare(static_cast<float>(std::max(width, height)) /
                                  static_cast<float>(std::max({ScreenWidth, ScreenHeight, 1})));
    }
    void Quit() override {
        // Nothing ends here: Window::TakeEvents finds the event later and returns false.
        SDL_Event event{};
        event.type = SDL_QUIT;
        SDL_PushEvent(&event);
    }
    void KeepAwake(bool isAwake) override { isAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
};
}

bool Platform::SavePicture(const std::string& album, const std::string& name, std::string_view) {
    if (!IsGalleryFull)
        SavedPictures.push_back(Concat(album, '/', name));
    return !IsGalleryFull;
}

Platform& Platform::Current() {
    if (!currentPlatform)
        currentPlatform = std::make_unique<Platform>();
    return *currentPlatform;
}

void Platform::Use(std::unique_ptr<Platform> platform) {
    currentPlatform = std::move(platform);
}
std::unique_ptr<Platform> Platform::MakeDesktop() {
    return std::make_unique<Desktop>();
}
}
