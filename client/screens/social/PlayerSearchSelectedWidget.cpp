/*
 * Shows the portrait and name of one picked player; Set stores his id, which PlayerSearchGroup
 * reads on a tap, and takes the name from the cache without asking for it.
 */
#include "social/PlayerSearchSelectedWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerPortrait.h"

namespace UI {

REFLECT_COMPONENT(PlayerSearchSelectedWidget, SelectableWidget, FIELDS(_portraitTexture, _nameLabel), CALLS())

void PlayerSearchSelectedWidget::Set(const std::string& entityId) {
    EntityId = entityId;
    PlayerPortrait::Set(*_portraitTexture, entityId);
    _nameLabel->SetText(PlayerInfoManager::GetCachedPlayerInfoOrEmpty(entityId).Name);  // his row has asked for him
}
}
