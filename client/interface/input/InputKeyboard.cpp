/*
 * Matches the frame's keys and pad buttons against fixed tables and reports the hits as commands.
 * For the keyboard, Process finds the layer and the modifiers, walks all of Keys and gathers the
 * rows that fit, where a later row may replace an earlier one of the same key, and reports only
 * after that. The pad has no such contest: a button's index picks the row, and IsFighting the
 * column.
 */
#include "input/InputKeyboard.h"

#include <algorithm>
#include <vector>

#include "engine/input/FrameInput.h"
#include "engine/ui/TouchRouter.h"

using engine::FrameInput;
namespace Key = engine::Key;

namespace {
constexpr int LineFeed = 10;  // what some wireless keyboards send for Return

// One bit for each key, so that those held add up to one number: left Alt with left Shift is 1 + 8
// = 9. Left and right differ, so the right Shift does not satisfy a row that asks for LeftShift.
enum Modifier {
    None = 0,
    LeftAlt = 1,
    LeftCommand = 2,
    LeftControl = 4,
    LeftShift = 8,
    RightAlt = 16,
    RightCommand = 32,
    RightControl = 64,
    RightShift = 128,
};

struct KeySet {
    int Code;
    InputCommand Command;
    int Mod = None;  // exactly these have to be held; with None it doesn't matter which are
    int AvailableLayers = InputKeyboard::GamePlay;
    bool IsStream = false;  // for as long as the key is held

    // Whether it takes the place of another one of the same key.
    bool Covers(const KeySet& other) const {
        // True when this row asks for every modifier of the other, or when its layers all lie
        // within the other's. Rows with equal layers thus cover each other either way, so in Keys
        // the plain row of a key has to stand before the one with a modifier.
        return (other.Mod | Mod) == Mod || (AvailableLayers | other.AvailableLayers) == other.AvailableLayers;
    }
};

constexpr KeySet Stream(int code, InputCommand command) {
    return {.Code = code, .Command = command, .IsStream = true};
}

constexpr KeySet Keys[] = {
    Stream(Key::W, InputCommand::Up),
    Stream(Key::Up, InputCommand::Up),
    Stream(Key::S, InputCommand::Down),
    Stream(Key::Down, InputCommand::Down),
    Stream(Key::A, InputCommand::Left),
    Stream(Key::Left, InputCommand::Left),
    Stream(Key::D, InputCommand::Right),
    Stream(Key::Right, InputCommand::Right),
    {Key::Return, InputCommand::PopChatImmediately},
    {Key::KeypadEnter, InputCommand::PopChatImmediately},
    {LineFeed, InputCommand::PopChatImmediately},
    {Key::Return, InputCommand::PopChat, LeftShift},
    {Key::KeypadEnter, InputCommand::PopChat, LeftShift},
    {LineFeed, InputCommand::PopChat, LeftShift},
    {Key::Tab, InputCommand::NextChannel, None, InputKeyboard::All},
    {Key::Tab, InputCommand::PreviousChannel, LeftShift, InputKeyboard::All},
    {Key::Space, InputCommand::PlayerJump},
    {Key::F11, InputCommand::FindMouseOverLabel},
    {Key::E, InputCommand::PlayerInteractionFront},
    {Key::I, InputCommand::Inventory},
    {Key::C, InputCommand::Recipe},
    {Key::F12, InputCommand::ScreenCapture},
    {Key::Keypad0, InputCommand::TestInstrument},
    {Key::R, InputCommand::CameraReset},
    {Key::Escape, InputCommand::Back},
    {Key::Escape, InputCommand::UIFocusOut, None, InputKeyboard::InputText},
};

int GetPressedModifier(const FrameInput& input) {
    static constexpr std::pair<int, Modifier> modifiers[] = {
        {Key::LeftAlt, LeftAlt},           {Key::LeftCommand, LeftCommand}, {Key::LeftControl, LeftControl},
        {Key::LeftShift, LeftShift},       {Key::RightAlt, RightAlt},       {Key::RightCommand, RightCommand},
        {Key::RightControl, RightControl}, {Key::RightShift, RightShift},
    };
    int pressed = None;
    for (const auto& [key, modifier] : modifiers)
        if (input.Held[key] || input.Pressed[key])
            pressed |= modifier;
    return pressed;
}

// What each button of a gamepad does, and in a fight.
struct PadButton {
    InputCommand DefaultCommand;
    InputCommand CombatCommand;
};
constexpr PadButton PadButtons[] = {
    {InputCommand::PlayerInteractionFront, InputCommand::CombatAction2},
    {InputCommand::Back, InputCommand::CombatAction1},
    {InputCommand::Inventory, InputCommand::CombatAction3},
    {InputCommand::Recipe, InputCommand::CombatAction0},
};
}

void InputKeyboard::Process() {
    const FrameInput& input = engine::CurrentInput();
    if (input.Held.none() && input.Pressed.none())
        return;
    const int layer = engine::ui::TouchRouter::FocusedInput() ? InputText : GamePlay;
    const int modifiers = GetPressedModifier(input);
    std::vector<const KeySet*> hits;
    for (const KeySet& keys : Keys) {
        const bool isHit = input.Pressed[keys.Code] || (keys.IsStream && input.Held[keys.Code]);
        // Modifiers have to match exactly: with both Shift keys down the sum is 8 + 128 = 136, not
        // 8, so Tab gives NextChannel.
        if (!isHit || !(keys.AvailableLayers & layer) || (keys.Mod != None && keys.Mod != modifiers))
            continue;
        const auto isSameKey = [&](const KeySet* other) { return other->Code == keys.Code; };
        const bool isFree = std::ranges::none_of(hits, isSameKey);
        // Left Shift with Return while playing: PopChatImmediately gets in first because the key
        // is free, then PopChat covers it (8 includes 0), erases it and takes its place. A row
        // that neither finds its key free nor covers a hit is dropped.
        if (std::erase_if(hits, [&](const KeySet* other) { return isSameKey(other) && keys.Covers(*other); }) || isFree)
            hits.push_back(&keys);
    }
    for (const KeySet* keys : hits)
        _report({.Command = keys->Command});
}

void InputJoystick::Process() {
    const FrameInput& input = engine::CurrentInput();
    for (int i = 0; i < static_cast<int>(std::size(PadButtons)); ++i) {
        // Row i of the table belongs to PadButton0 + i, so the codes of these buttons have to
        // follow one another.
        if (!input.Pressed[Key::PadButton0 + i])
            continue;
        _report({.Command = IsFighting ? PadButtons[i].CombatCommand : PadButtons[i].DefaultCommand});
    }
}
