#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "social/ChatData.h"

namespace engine::ui {
class TextureWidget;
}

// Shows the drawn face of a player in its widget, as soon as it is known what he looks like.
//
//   PlayerPortrait::Set(*_portrait, entityId);
class PlayerPortrait : public engine::Component {
public:
    using Emotion = ChatData::PortraitEmotion;

    // Nobody's, for an empty id.
    static void Set(engine::ui::TextureWidget& widget, const std::string& entityId, Emotion emotion = Emotion::Normal);

    REFLECTED_COMPONENT(PlayerPortrait)

private:
    void Draw();

    std::string _entityId;
    Emotion _emotion = Emotion::Normal;
};
