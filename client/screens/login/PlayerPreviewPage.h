#pragma once

#include <optional>
#include <string>

#include "engine/objects/Component.h"
#include "login/Clusters.h"
#include "login/PlayerSlotList.h"

namespace engine::ui {
class Label;
class TextureWidget;
class Widget;
}
namespace Messages {
struct PlayerDisplay;
}

class PlayerBehavior;
class SelectableButton;
class UIModelRender;

namespace UI {

// Shows the selected character as he stands there, and lets the player delete him or think better of it.
class PlayerPreviewPage : public engine::Component {
public:
    void Set(PlayerSlotNode::SlotType slotType, const Clusters::PlayerInfo* player);

    // "3 days 2 hours until the deletion".
    static std::string GetRemainingText(const Clusters::PlayerInfo& player);

    void OnCreate() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PlayerPreviewPage)

private:
    void ShowIslands(const Player::PlayerInfo& info);
    void ShowModel(bool isMale, const Messages::PlayerDisplay& display);
    void OnButton();
    void AskDeletion();
    void Request(bool isDeletion);

    engine::Ref<engine::ui::Label> _playerNameLabel;
    engine::Ref<engine::ui::TextureWidget> _playerPreview;
    engine::Ref<engine::ui::Label> _emptyPlayerLabel;
    engine::Ref<engine::ui::Label> _deleteHelperLabel;
    engine::Ref<engine::ui::Widget> _grassObject;
    engine::Ref<engine::ui::Label> _needMoreSlotLabel;
    engine::Ref<engine::ui::Label> _islandLabel;
    engine::Ref<SelectableButton> _button;

    engine::Ref<UIModelRender> _uiModelRender;
    engine::Ref<PlayerBehavior> _previewModel;
    bool _isMale = true;  // the model
    float _yaw = 0;       // as the player has turned it
    std::optional<Clusters::PlayerInfo> _selectedPlayerInfo;
    bool _isWaitingRequests = false;
};
}
