/*
 * Holds the one FrameInput that the whole program shares and clears its one-frame parts in
 * EndFrame. Axis reads it by name and gives 0 for a name it doesn't know.
 */
#include "engine/input/FrameInput.h"

namespace engine {

TextEntry* TextEntry::Device = nullptr;

float FrameInput::Axis(std::string_view name) const {
    if (name == "Horizontal")
        return Stick.x;
    if (name == "Vertical")
        return Stick.y;
    if (name == "Horizontal Cross")
        return Cross.x;
    if (name == "Vertical Cross")
        return Cross.y;
    return name == "Mouse ScrollWheel" ? MouseWheel : 0;
}

void FrameInput::EndFrame() {
    // A lifted finger stays listed for the frame that reports it. The others become Stationary,
    // which lets the next motion show as Moved.
    std::erase_if(Touches, [](const FingerTouch& touch) {
        return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Canceled;
    });
    for (FingerTouch& touch : Touches)
        touch.Phase = TouchPhase::Stationary;
    MousePressed.reset();
    MouseReleased.reset();
    Pressed.reset();
    Released.reset();
    MouseWheel = 0;
    Typed.clear();
}

FrameInput& CurrentInput() {
    static FrameInput input;
    return input;
}
}
