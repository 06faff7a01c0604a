/*
 * Declares a menu button that remembers which menu it was last set to, so that its type and its
 * news can be asked for later without passing the menu again.
 */
#pragma once

#include <optional>

#include "menus/MenuSystem.h"
#include "uikit/Notification.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class NotificationControl;

// A button of the menu.
class MenuWidget : public SelectableWidget {
public:
    void Set(MenuSystem::MenuType type);
    MenuSystem::MenuType Type() const { return _type; }
    std::optional<Logic::Notification::Type> News() const;  // how important they are; none without any

    REFLECTED_COMPONENT(MenuWidget)

private:
    engine::Ref<engine::ui::Sprite> _menuIcon;
    engine::Ref<engine::ui::Label> _menuLabel;
    engine::Ref<NotificationControl> _badge;
    // Holds the zero value until Set runs.
    MenuSystem::MenuType _type{};
};
