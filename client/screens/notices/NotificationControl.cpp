/*
 * Draws one badge from two inputs, a followed notification and a flag for new things; setting
 * either, or a change in the notification, redraws it through Refresh.
 */
#include "notices/NotificationControl.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "uikit/labels/CountableNotificationLabel.h"

REFLECT_COMPONENT(NotificationControl, engine::Component, FIELDS(_sprite, _countable), CALLS())

using Logic::Notification::Type;
using Logic::Notification::ViewType;

void NotificationControl::SetNotification(Logic::Notification::Notification* notification) {
    // Unsubscribes from the old notification first, or its changes would go on redrawing this
    // badge.
    if (_notification)
        _notification->Changed.Remove(*this);
    _notification = notification;
    if (_notification)
        _notification->Changed.Add(*this, &NotificationControl::Refresh);
    Refresh();
}

void NotificationControl::SetNew(bool isNew) {
    _isNew = isNew;
    Refresh();
}

void NotificationControl::Refresh() {
    const int count = _isNew ? 1 : _notification ? _notification->Count() : 0;
    const Type type = _isNew ? Type::Important : _notification ? _notification->GetType() : Type::Normal;
    const bool isNumber = _countable && !_isNew && _notification && _notification->View == ViewType::Count;
    if (_countable) {
        // The label gets 0 when the sprite shows the dot instead. Without a sprite it takes the
        // count in either case, so a new thing shows as 1.
        _countable->Set(isNumber || !_sprite ? count : 0);
        _countable->SetBackgroundColor(GetTypeColor(type));
    }
    if (_sprite) {
        _sprite->Object().SetActive(count > 0 && !isNumber);
        _sprite->SetColor(GetTypeColor(type));
    }
}
