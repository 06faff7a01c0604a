#pragma once

#include <functional>
#include <string_view>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}

class SelectableButton;

// The one message of the title scene, with one button.
class TitleMessageBox : public engine::Component {
public:
    // The button calls `onClick`, which may leave the box open; without one it closes the box.
    void Show(std::string_view title, std::string_view message, std::function<void()> onClick);
    void Close();

    REFLECTED_COMPONENT(TitleMessageBox)

private:
    engine::Ref<engine::ui::Label> _title;
    engine::Ref<engine::ui::Label> _message;
    engine::Ref<SelectableButton> _okButton;
};
