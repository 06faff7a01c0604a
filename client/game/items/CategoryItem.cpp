/*
 * Joins the badges of items into that of their category, and names both badges and categories by
 * keys made from ids. Init links the items present at that moment.
 */
#include "items/CategoryItem.h"

#include "engine/text/Concat.h"
#include "text/LocalizeSystem.h"

using engine::Concat;

namespace Crafting {

Logic::Notification::Toggle& CategoryItem::GetNotification() {
    if (!_notification) {
        // The key is built just once, so Id must be set before the first call.
        _notification = std::make_unique<Logic::Notification::Toggle>();
        _notification->Key = Concat(KindName(), ':', Id);
    }
    return *_notification;
}

void Category::Init() {
    for (int i = 0; i < ItemCount(); ++i)
        _notification.AddChild(*GetItem(i));
}

void Category::ClearNotification() {
    _notification.BeginSetting();
    for (int i = 0; i < ItemCount(); ++i)
        GetItem(i)->GetNotification().SetOn(false);
    _notification.EndSetting();
}

std::string Category::GetLocalizedName(std::string_view id) {
    // The id "tools" would give the text key "#recipe_category_tools".
    const std::string key = Concat("#recipe_category_", id);
    return std::string(LocalizeSystem::Get(key));
}
}
