#pragma once

#include <bitset>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct FingerTouch {
    int Id = 0;
    Vec2 Position{0};  // pixels from the lower left of the screen
    TouchPhase Phase = TouchPhase::Began;
    int TapCount = 1;  // taps in quick succession at one place
};

// Keys by their numbers: the character for printable and control keys, from 256 on for the others.
namespace Key {
constexpr int Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127;
constexpr int A = 97, C = 99, D = 100, E = 101, I = 105, R = 114, S = 115, V = 118, W = 119, X = 120;
constexpr int Keypad0 = 256, KeypadEnter = 271, Up = 273, Down = 274, Right = 275, Left = 276;
constexpr int Insert = 277, Home = 278, End = 279, PageUp = 280, PageDown = 281, F1 = 282, F11 = 292, F12 = 293;
constexpr int RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308;
constexpr int RightCommand = 309, LeftCommand = 310;
constexpr int PadButton0 = 330;  // and those that follow
constexpr int Count = 350;
}

// What the player's hands did in one frame, whatever device it came from.
struct FrameInput {
    std::vector<FingerTouch> Touches;

    Vec2 MousePosition{0};        // pixels from the lower left
    std::bitset<3> MouseHeld;     // left, right, middle
    std::bitset<3> MousePressed;  // went down in this frame
    std::bitset<3> MouseReleased;
    float MouseWheel = 0;

    std::bitset<Key::Count> Held;
    std::bitset<Key::Count> Pressed;
    std::bitset<Key::Count> Released;
    std::string Typed;      // text from a keyboard of either kind
    std::string Composing;  // the part that an input method still changes, such as an unfinished syllable

    Vec2 Stick{0};                   // "Horizontal" and "Vertical", from -1 to 1
    Vec2 Cross{0};                   // "Horizontal Cross" and "Vertical Cross"
    Vec3 Acceleration{0};            // in g, along the device's axes
    float ScreenKeyboardHeight = 0;  // pixels that the on-screen keyboard covers; 0 while it is hidden
    bool HasFocus = true;

    float Axis(std::string_view name) const;

    // Forgets what belongs to one frame alone; what is held stays.
    void EndFrame();
};

// This frame's input. The window fills it, or a test.
FrameInput& CurrentInput();

// Shows or hides the on-screen keyboard; typed text arrives only while it is asked for.
class TextEntry {
public:
    virtual ~TextEntry() = default;
    virtual void Begin() = 0;
    virtual void End() = 0;

    static TextEntry* Device;  // null without a window
};
}
