/*
 * Shows its button only while the input holds text. A click empties the input first and then
 * raises Submitted, so whoever listens finds the empty value.
 */
#include "social/ClearButton.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextInput.h"
#include "uikit/Selectable.h"

namespace UI {

REFLECT_COMPONENT(ClearButton, engine::Component, FIELDS(_input, _button), CALLS())

void ClearButton::OnFirstFrame() {
    _input->Changed.Add(*this, &ClearButton::Refresh);
    _button->Clicked.Add(*this, [this] {
        _input->SetValue("");
        _input->Submitted();
    });
    Refresh();
}

void ClearButton::Refresh() {
    _button->Object().SetActive(!_input->Value().empty());
}
}
