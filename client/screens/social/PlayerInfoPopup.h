#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "player/PlayerInfo.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class TextureWidget;
}
class SelectableButton;
class UIModelViewer;

namespace UI {

// Who a player is, and what the local one can do with him.
class PlayerInfoPopup : public TooltipBase {
public:
    enum class ButtonType { Chat, Timeline, Friend, Follow, Block, Report, ViewClan, VisitEstate, Invite };

    static void RequestShow(const std::string& entityId);  // nothing for somebody unknown

    // Also for lists of players.
    static void AskToBlock(const Player::PlayerInfo& info);
    static void AskToCancelRequest(const Player::PlayerInfo& info);
    // Says what has been done, to be called once the server has agreed: "{0}" is the player.
    static std::function<void()> Tell(std::string_view format, const std::string& entityId);

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PlayerInfoPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    std::vector<ButtonType> FindButtons() const;
    std::string GetButtonText(ButtonType type) const;
    void DoButtonClick(ButtonType type);
    void DoFriend();
    void DoFollow();

    engine::Ref<UIModelViewer> _preview;  // his figure, which a drag turns
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _textLevel;
    engine::Ref<engine::ui::Label> _textClanName;
    engine::Ref<engine::ui::Label> _textCurrentRegionName;
    engine::Ref<engine::ui::Label> _textReturningRegionName;  // where he has settled
    engine::Ref<SelectableButton> _buttonBase;
    int _buttonsCountPerLine = 3;
    int _headHeight = 170;
    ListObjectPool<SelectableButton> _buttons;
    std::vector<ButtonType> _buttonTypes;
    Player::PlayerInfo _playerInfo;
    double _lastButtonClickedAt = 0;
};
}
