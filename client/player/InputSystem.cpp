/*
 * Turns the keys pressed in a frame into commands and calls the handlers registered for them, from
 * the highest priority to the lowest.
 */
#include "player/InputSystem.h"

#include "engine/input/FrameInput.h"
#include "engine/ui/TouchRouter.h"

void InputSystem::OnFrame() {
    const engine::FrameInput& input = engine::CurrentInput();
    if (input.Pressed.none())
        return;
    const bool isTyping = engine::ui::TouchRouter::FocusedInput();
    if (input.Pressed[engine::Key::Escape])
        Dispatch(isTyping ? InputCommand::UIFocusOut : InputCommand::Back);
    // Escape is handled before this because it also leaves a text field; the other keys must not
    // trigger commands while the player types.
    if (isTyping)
        return;
    if (input.Pressed[engine::Key::I])
        Dispatch(InputCommand::Inventory);
    if (input.Pressed[engine::Key::F11])
        Dispatch(InputCommand::FindMouseOverLabel);
    if (input.Pressed[engine::Key::F12])
        Dispatch(InputCommand::ScreenCapture);
}

void InputSystem::Dispatch(InputCommand command) {
    // A lookup with find adds no empty entry for a command that nobody listens to.
    if (const auto found = _handlers.find(command); found != _handlers.end())
        for (const auto& callbacks : found->second)
            callbacks();
}
