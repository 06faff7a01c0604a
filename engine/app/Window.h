#pragma once

#include <memory>
#include <string>

namespace engine {

class SdlInput;
class Texture;

// The program's window and the device that draws into it. Without a screen it works as well, with
// SDL_VIDEODRIVER=offscreen in the environment.
class Window {
public:
    struct Options {
        std::string Title = "Islands";
        int Width = 1280;
        int Height = 720;
        bool IsFullScreen = false;
    };
    explicit Window(const Options& options);  // throws std::runtime_error where nothing can be drawn
    ~Window();
    static Window* Current();  // null without one, as in most tests

    int FrameRate = 60;  // what the program aims at, in frames a second

    // Takes this frame's events over into CurrentInput. False once the player wants to leave.
    bool TakeEvents();

    int Width() const;  // in pixels
    int Height() const;
    void Turn();  // wide becomes high, as when a phone is turned

    // Draws fewer pixels than the window has, this share of each side; the picture is stretched over it.
    void SetDrawnShare(float share);

private:
    struct Content;
    void TakeSize();

    std::unique_ptr<Content> _content;
};
}
