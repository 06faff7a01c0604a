#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "uikit/SelectableWidget.h"

namespace ChatData {
class Conversation;
}
namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class TextureWidget;
}

namespace UI {

// A tab of the chat window: a channel with its listeners, or a private chat with what has not been read.
class ChattingTabWidget : public SelectableWidget {
public:
    void Set(std::string_view tabName, std::string_view subText, bool pushOff, bool hided);
    void Set(const std::shared_ptr<ChatData::Conversation>& conversation, bool hided);

    REFLECTED_COMPONENT(ChattingTabWidget)

private:
    void ShowNewCount();
    void ShowPortraits(const std::vector<std::string>& entityIds);
    void ShowPartner(const Player::PlayerInfo& info);

    std::vector<engine::Ref<engine::ui::TextureWidget>> _portraits;  // of those with whom the player talks
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _subLabel;
    engine::Ref<engine::SceneObject> _pushStateSprite;  // no notifications
    engine::Ref<engine::SceneObject> _hideStateSprite;  // not in the line of the HUD
    engine::Ref<engine::SceneObject> _badge;
    engine::Ref<engine::ui::Label> _badgeLabel;
    std::shared_ptr<ChatData::Conversation> _conversation;
};
}
