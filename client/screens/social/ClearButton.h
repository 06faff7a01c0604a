#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class TextInput;
}
class Selectable;

namespace UI {

// A cross in a search field, as long as something stands there. It takes that away and searches anew.
class ClearButton : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ClearButton)

private:
    void Refresh();

    engine::Ref<engine::ui::TextInput> _input;
    engine::Ref<Selectable> _button;
};
}
