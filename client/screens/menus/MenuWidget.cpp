/*
 * Fills a menu button with the icon, name and badge of one menu, and grades that menu's news from
 * the same two sources the badge uses: the recent unlock and the notification.
 */
#include "menus/MenuWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "notices/NotificationControl.h"
#include "text/T.h"

REFLECT_COMPONENT(MenuWidget, SelectableWidget, FIELDS(_menuIcon, _menuLabel, _badge), CALLS())

void MenuWidget::Set(MenuSystem::MenuType type) {
    _type = type;
    SetClickSound(UISound::ClickType::ButtonMedium);
    if (_menuIcon)
        _menuIcon->SetSpriteName(MenuSystem::GetIcon(type));
    if (_menuLabel)
        _menuLabel->SetText(L10N::T::GetName(type));
    if (_badge) {
        _badge->SetNotification(MenuSystem::GetNotification(type));
        _badge->SetNew(MenuSystem::Instance().IsRecentlyUnlocked(type));
    }
}

std::optional<Logic::Notification::Type> MenuWidget::News() const {
    // A recent unlock wins over the notification, so a menu just unlocked counts as Important even
    // while its notification is off.
    if (MenuSystem::Instance().IsRecentlyUnlocked(_type))
        return Logic::Notification::Type::Important;
    const auto* notification = MenuSystem::GetNotification(_type);
    return notification && notification->On() ? std::optional(notification->GetType()) : std::nullopt;
}
