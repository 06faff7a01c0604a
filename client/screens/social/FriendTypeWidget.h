#pragma once

#include <functional>
#include <string_view>

#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
}
class SelectableButton;

namespace UI {

// How close a friend may be, with what that allows him.
class FriendTypeWidget : public SelectableWidget {
public:
    void Set(std::string_view title, std::string_view description, std::function<void()> clicked);

    REFLECTED_COMPONENT(FriendTypeWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<SelectableButton> _button;  // to change what it allows
};
}
