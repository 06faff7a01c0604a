/*
 * Shows a player's face in a widget once his info has arrived: Set stores whom to show and hides
 * the widget, and Draw's callback builds the portrait and reveals it.
 */
#include "social/PlayerPortrait.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"

REFLECT_COMPONENT(PlayerPortrait, engine::Component, FIELDS(), CALLS())

void PlayerPortrait::Set(engine::ui::TextureWidget& widget, const std::string& entityId, Emotion emotion) {
    auto& portrait = widget.Object().GetOrAdd<PlayerPortrait>();
    portrait._entityId = entityId;
    portrait._emotion = emotion;
    // Hidden first, so that the former face is not taken for the new player; for an empty id it
    // stays hidden.
    widget.SetVisible(false);
    if (!entityId.empty())
        portrait.Draw();
}

void PlayerPortrait::Draw() {
    PlayerInfoManager::AwaitPlayerInfo(
        _entityId, [self = engine::Ref(this), entityId = _entityId](const Player::PlayerInfo& info) {
            auto* widget = self ? self->Object().Get<engine::ui::TextureWidget>() : nullptr;
            if (!widget || !info.Valid || self->_entityId != entityId)
                return;  // else it shows somebody else by now
            auto look = PortraitBuilder::MakeArgument(info.Display, info.IsMale());
            // Read when the answer comes, not when it was asked for, so after two Sets for one id
            // both answers draw the latest emotion.
            look.Emotion = self->_emotion;
            PortraitBuilder::Set(look, *widget);
            widget->SetVisible(true);
        });
}
