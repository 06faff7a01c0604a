#pragma once

#include "clans/Clan.h"
#include "uikit/SelectableWidget.h"

namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class SelectableButton;
struct PlayerConnected;

// Somebody who belongs to the tribe, with his role, or who would like to, with what can be answered.
class ClanMemberNode : public SelectableWidget {
public:
    Logic::Clan::Member Member;

    void Set(const Logic::Clan::Member& member);

    REFLECTED_COMPONENT(ClanMemberNode)

protected:
    void OnInit() override;

private:
    void OnPlayerInfo(const Player::PlayerInfo& info);
    void OnConnectedInfo(const PlayerConnected& status);
    void OnRejectClicked();

    engine::Ref<engine::ui::TextureWidget> _portraitTexture;  // a tap tells more of him
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _connectionLabel;
    engine::Ref<engine::ui::Label> _rankLabel;
    engine::Ref<SelectableButton> _acceptButton;
    engine::Ref<SelectableButton> _rejectButton;
};
