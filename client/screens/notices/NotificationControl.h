#pragma once

#include "engine/objects/SceneObject.h"
#include "uikit/Notification.h"

namespace engine::ui {
class Sprite;
}
class CountableNotificationLabel;

// Shows a badge: as a dot, or as a number where the layout has a label for it.
class NotificationControl : public engine::Component {
public:
    // Follows it until another is given; null shows nothing. It has to live as long as this does.
    void SetNotification(Logic::Notification::Notification* notification);
    // The mark of something that the player has only just got.
    void SetNew(bool isNew);

    void OnEnable() override { Refresh(); }

    REFLECTED_COMPONENT(NotificationControl)

private:
    void Refresh();

    engine::Ref<engine::ui::Sprite> _sprite;
    engine::Ref<CountableNotificationLabel> _countable;
    Logic::Notification::Notification* _notification = nullptr;
    bool _isNew = false;
};
