/*
 * Holds the text of a field and writes it into a label. A single reference, focused, names the
 * field that gets the keys, so selecting one deselects the one before. While selected, OnFrame
 * passes typed text, Backspace and Return on; changes go through SetValue, which shows and signals
 * them only if the value differs. Show does nothing until OnCreate has noted the label's alpha.
 */
#include "engine/ui/TextInput.h"

#include <cmath>
#include <utility>

#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_COMPONENT(TextInput, Component,
                  FIELDS(Label, (_placeholder, "Placeholder"), CharacterLimit, Allowed, ReturnInsertsLine, IsSecret,
                         (_value, "Value"), Submitted, Changed),
                  CALLS())

namespace {
Ref<TextInput> focused;
constexpr float PlaceholderAlpha = 0.55f;
constexpr double CaretBlinks = 0.5;  // seconds on, seconds off

// TakeCharacter cuts one character off the front, so this counts characters, not bytes: "né" gives
// 2, though it has 3 bytes.
std::size_t CountCharacters(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count)
        TakeCharacter(text);
    return count;
}

std::string Hidden(std::string_view text) {
    std::string dots;
    for (; !text.empty(); TakeCharacter(text))
        dots += "●";
    return dots;
}
}

TextInput* TextInput::Focused() {
    return focused;
}

void TextInput::OnCreate() {
    if (Label) {
        // Noted before the first Show, which may pale the label for the placeholder.
        _labelAlpha = Label->Alpha();
        Label->SetMarkup(false);
    }
    Show();
}

void TextInput::SetValue(std::string_view value) {
    if (value == _value)
        return;
    _value = value;
    Show();
    Changed();
}

void TextInput::SetPlaceholder(std::string_view text) {
    _placeholder = text;
    Show();
}

bool TextInput::IsSelected() const {
    return focused == this;
}

void TextInput::SetIsSelected(bool isSelected) {
    // OnDisable and OnSelect pass false for fields that are not selected as well; without this
    // return they would take the focus from another field.
    if (isSelected == IsSelected())
        return;
    if (isSelected) {
        // The field before ends its input and sends its signal before this one begins.
        if (TextInput* before = focused)
            before->SetIsSelected(false);
        focused = this;
        _selectedIn = Time::Frame;
        _caretSince = RealTime();
    } else {
        focused = nullptr;
    }
    if (TextEntry::Device)
        isSelected ? TextEntry::Device->Begin() : TextEntry::Device->End();
    Show();
    Selected(isSelected);
}

void TextInput::OnSelect(bool isSelected) {
    if (!isSelected)
        SetIsSelected(false);
}

void TextInput::OnDisable() {
    SetIsSelected(false);
}

// Appends what Allowed and CharacterLimit let through. An unwanted character is skipped, a full
// field ends the loop: with digits allowed and a limit of 4, "12" and a typed "3a45" give "1234".
// One SetValue at the end means one Changed for the whole input.
void TextInput::Type(std::string_view typed) {
    std::string value = _value;
    std::size_t count = CountCharacters(value);
    while (!typed.empty()) {
        const std::string_view before = typed;
        TakeCharacter(typed);
        const std::string_view character = before.substr(0, before.size() - typed.size());
        if (!Allowed.empty() && Allowed.find(character) == std::string::npos)
            continue;
        if (CharacterLimit > 0 && count >= static_cast<std::size_t>(CharacterLimit))
            break;
        value += character;
        ++count;
    }
    SetValue(value);
}

void TextInput::OnFrame() {
    if (!IsSelected())
        return;
    const FrameInput& input = CurrentInput();
    if (!input.Typed.empty())
        Type(input.Typed);
    // While text is being composed, Backspace belongs to that text and not to the value.
    if (input.Pressed[Key::Backspace] && input.Composing.empty() && !_value.empty()) {
        std::size_t end = _value.size() - 1;
        while (end > 0 && (_value[end] & 0xC0) == 0x80)  // the later bytes of one character
            --end;
        SetValue(std::string_view(_value).substr(0, end));
    }
    const bool isOpener = _selectedIn == Time::Frame;  // the key that led here is not also the answer
    if (!isOpener && (input.Pressed[Key::Return] || input.Pressed[Key::KeypadEnter])) {
        if (ReturnInsertsLine) {
            Type("\n");
        } else {
            SetIsSelected(false);
            return Submitted();
        }
    }
    // Shown anew in each frame, for the blinking caret and the text being composed.
    Show();
}

void TextInput::Show() {
    if (!Label || !_labelAlpha)
        return;
    if (_value.empty() && !IsSelected()) {
        Label->SetText(_placeholder);
        Label->SetAlpha(*_labelAlpha * PlaceholderAlpha);
        return;
    }
    Label->SetAlpha(*_labelAlpha);
    const std::string shown = IsSecret ? Hidden(_value) : _value;
    if (!IsSelected())
        return Label->SetText(shown);
    // Counted from the selection, so the caret starts out visible: 0.3 seconds later it is on,
    // after 0.7 it is off.
    const bool isCaretOn = std::fmod(RealTime() - _caretSince, 2 * CaretBlinks) < CaretBlinks;
    // An invisible caret keeps its room, so that centred texts stand still.
    const std::string typed = Concat(shown, IsSecret ? std::string() : CurrentInput().Composing);
    const std::string text = Concat(typed, isCaretOn ? "|" : "\u2009");
    // A new length starts the cut again from the front; otherwise the last cut stays, and the
    // blinking does not need the whole text measured again.
    if (std::exchange(_typedLength, typed.size()) != typed.size())
        _hiddenLength = 0;
    std::string_view end = std::string_view(text).substr(_hiddenLength);
    Label->SetText(end);
    // On a single line that is too short, its end is what the player needs to see.
    if (Label->MultiLine() || Label->Overflow() != Overflow::Clamp || Label->Width() <= 0)
        return;
    // Drops whole characters from the front until the rest fits, or nothing is left.
    while (!end.empty() && Label->PrintedSize().x > static_cast<float>(Label->Width())) {
        TakeCharacter(end);
        Label->SetText(end);
    }
    _hiddenLength = text.size() - end.size();
}
}
