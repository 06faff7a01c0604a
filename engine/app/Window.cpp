/*
 * Opens an SDL window with an OpenGL ES 3.0 context and connects it to the device that draws and
 * the input that listens. Content owns all of these and takes them down in order, also after a
 * failed start. Sizes take one path: a resize event or a new drawn share leads to TakeSize, which
 * passes them on to Device and Input. TakeEvents empties SDL's queue and is what notices a wish to
 * quit.
 */
#include "engine/app/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/input/SdlInput.h"
#include "engine/render/GlDevice.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
Window* currentWindow = nullptr;
}

Window* Window::Current() {
    return currentWindow;
}

struct Window::Content {
    SDL_Window* Window = nullptr;
    SDL_GLContext Context = nullptr;
    std::unique_ptr<GlDevice> Device;
    std::unique_ptr<SdlInput> Input;
    float DrawnShare = 1;

    // Device and Input go while the context still exists, and the context goes before its window.
    // This also runs when the constructor of Window throws halfway, hence the tests for null.
    ~Content() {
        Input.reset();
        Device.reset();
        if (Context)
            SDL_GL_DeleteContext(Context);
        if (Window)
            SDL_DestroyWindow(Window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

Window::Window(const Options& options) : _content(std::make_unique<Content>()) {
    const auto need = [](bool isFine, std::string_view what) {
        if (!isFine)
            throw std::runtime_error(Concat(what, ": ", std::string_view(SDL_GetError())));
    };
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    // Its own cache of programs dies on a full disk, and the game keeps one itself.
    SDL_setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);
    const bool isAskedFor = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    need(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "There is no screen");
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // Where there is no display SDL may settle on a driver that shows nothing. That is accepted
    // only if a driver was asked for by name, which has to be looked up before SDL starts.
    if (!isAskedFor && (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("There is no screen. To play without one, set SDL_VIDEODRIVER=offscreen");
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the device has depths of its own

    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                         (options.IsFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    _content->Window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                        options.Width, options.Height, flags);
    need(_content->Window, "No window could be opened");
    _content->Context = SDL_GL_CreateContext(_content->Window);
    need(_content->Context, "OpenGL ES 3.0 is missing");
    SDL_GL_SetSwapInterval(1);

    // The callback holds the bare SDL window, which outlives the device because Content destroys
    // the device first.
    SDL_Window* window = _content->Window;
    _content->Device =
        std::make_unique<GlDevice>(options.Width, options.Height, [window] { SDL_GL_SwapWindow(window); });
    _content->Input = std::make_unique<SdlInput>();
    // Needs both Device and Input. On a dense screen the window may have more pixels than the
    // options asked for, so the real size is taken at once.
    TakeSize();
    // Comes last, so that a constructor that throws leaves no pointer to a dead window behind.
    currentWindow = this;
}

Window::~Window() {
    // A newer window may have taken the place meanwhile, and it stays.
    if (currentWindow == this)
        currentWindow = nullptr;
}

int Window::Width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(_content->Window, &width, nullptr);
    return width;
}

int Window::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(_content->Window, nullptr, &height);
    return height;
}

// Only swaps the sides; the drawing size follows when TakeEvents meets the resulting event.
void Window::Turn() {
    int width = 0, height = 0;
    SDL_GetWindowSize(_content->Window, &width, &height);
    SDL_SetWindowSize(_content->Window, height, width);
}

void Window::SetDrawnShare(float share) {
    share = std::clamp(share, 0.1f, 1.0f);
    // The exchange stores the new share and compares the old one, so an unchanged share costs no
    // resize.
    if (std::exchange(_content->DrawnShare, share) != share)
        TakeSize();
}

void Window::TakeSize() {
    const auto drawn = [this](int side) {
        // At a share of 0.5, a window of 1280x720 is drawn with 640x360 pixels.
        return static_cast<int>(std::lround(static_cast<float>(side) * _content->DrawnShare));
    };
    _content->Device->Resize(Width(), Height(), drawn(Width()), drawn(Height()));
    _content->Input->SetScreenSize(_content->Device->Width(), _content->Device->Height());
}

bool Window::TakeEvents() {
    bool goesOn = true;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        // Quitting does not break the loop: the rest of the queue is still taken. After a change
        // of size, Input has the new measures before it sees the event.
        if (event.type == SDL_QUIT)
            goesOn = false;
        else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            TakeSize();
        _content->Input->Take(event);
    }
    return goesOn;
}
}
