#pragma once

#include <memory>

#include "engine/input/FrameInput.h"

union SDL_Event;

namespace engine {

// Turns the window's events into the frame's input. The window passes on every event of a frame, then the frame runs,
// then CurrentInput().EndFrame() makes room for the next.
class SdlInput : public TextEntry {
public:
    SdlInput();
    ~SdlInput() override;

    // The drawn size in pixels, which touches are measured in.
    void SetScreenSize(int width, int height);
    void Take(const SDL_Event& event);

    void Begin() override;
    void End() override;

private:
    struct Devices;
    void TakeTouch(int id, Vec2 position, TouchPhase phase);
    void TakeKey(int key, bool isDown);
    void TakeMouse(const SDL_Event& event);
    void TakePadButton(int button, bool isDown);
    void TakeFocus(bool hasFocus);
    Vec2 ToPixels(float x, float y) const;  // from fractions of the window, measured from its upper left

    std::unique_ptr<Devices> _devices;
    int _width = 1;
    int _height = 1;
};
}
