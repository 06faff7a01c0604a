/*
 * A selectable button that Set ties to one menu type. The list that owns it finds it again through
 * Type and asks HasNews for its scroll hints.
 */
#pragma once

#include "hud/MenuSystem.h"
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
    bool HasNews() const;

    REFLECTED_COMPONENT(MenuWidget)

private:
    engine::Ref<engine::ui::Sprite> _menuIcon;
    engine::Ref<engine::ui::Label> _menuLabel;
    engine::Ref<NotificationControl> _badge;
    MenuSystem::MenuType _type{};
};
