#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {

class Label;
class Widget;

// A field that takes text from the keyboard, the phone's or a real one, while it is selected. Its object needs a
// HitBox; touching it selects it, touching anything else ends the input.
class TextInput : public Component, public TouchHandler {
public:
    Ref<engine::ui::Label> Label;  // shows the text
    int CharacterLimit = 0;        // 0 is no limit
    std::string Allowed;           // the only characters that it takes; empty for all
    bool ReturnInsertsLine = false;
    bool IsSecret = false;  // a password: shows dots

    const std::string& Value() const { return _value; }
    void SetValue(std::string_view value);
    void SetPlaceholder(std::string_view text);  // shown, paler, while there is no text
    bool IsSelected() const;
    void SetIsSelected(bool isSelected);

    Signal<> Submitted;  // by the return key; it is not selected any more by then
    Signal<> Changed;
    Signal<bool> Selected;

    static TextInput* Focused();

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnClick() override { SetIsSelected(true); }
    void OnSelect(bool isSelected) override;

    REFLECTED_COMPONENT(TextInput)

private:
    void Type(std::string_view typed);
    void Show();

    std::string _value;
    std::string _placeholder;
    std::optional<float> _labelAlpha;  // as designed; known once it is created
    int _selectedIn = -1;              // that frame
    double _caretSince = 0;
    std::size_t _typedLength = 0, _hiddenLength = 0;  // bytes; the hidden ones have no room in the label
};
}
