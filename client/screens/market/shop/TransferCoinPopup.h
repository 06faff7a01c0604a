/*
 * Declares two popups for moving coins between characters of one account: one in which the target
 * and the amount are chosen, and one that names the receiver and the sum afterwards.
 * TransferCoinNode stands for a character in both, with a click handler where he can be picked and
 * without one where he is merely shown. In the first popup the target and the amount are separate
 * pieces of state, and SwitchToConfirmWindow takes the two together as its arguments.
 */
#pragma once

#include <functional>
#include <string>

#include "player/PlayerInfo.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
// Named here without their headers, which is enough for the Ref members below; a source file that
// calls their methods has to include the headers itself.
class Label;
class TextureWidget;
class Tweener;
}
class KScrollView;
class SelectableButton;

namespace UI::Shop {

// A character of the account, who may be given coins.
class TransferCoinNode : public SelectableWidget {
public:
    using PlayerInfo = Player::PlayerInfo;
    using Chosen = std::function<void(const PlayerInfo&)>;

    void Set(const std::string& id, Chosen clicked = {});  // as soon as he is known
    // `clicked` defaults to an empty std::function, and calling an empty one throws
    // std::bad_function_call, so it has to be tested before it is called.
    void SetContent(const PlayerInfo& info, Chosen clicked = {});

    REFLECTED_COMPONENT(TransferCoinNode)

private:
    engine::Ref<engine::SceneObject> _contentArea;
    engine::Ref<engine::SceneObject> _loadingRingArea;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _clanLabel;
    std::string _targetPlayerId;
};

// Says that the coins have gone.
class TransferCoinConfirmPopup : public TooltipBase {
public:
    void Set(const Player::PlayerInfo& playerInfo, int coinAmount);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(TransferCoinConfirmPopup)

protected:
    void OnAwake() override;

private:
    engine::Ref<engine::ui::Label> _sendCoinText;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<TransferCoinNode> _targetPlayerInfo;
};

// Gives coins to another character of the player's own account: he chooses whom and how many, then confirms both.
class TransferCoinPopup : public TooltipBase {
public:
    void Set();  // begins anew; before Show

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(TransferCoinPopup)

protected:
    void OnAwake() override;
    void UpdateLayout() override;

private:
    using PlayerInfo = Player::PlayerInfo;

    void ShowCharacters(const std::vector<std::string>& others);
    void ActiveWidget(const engine::ui::Widget& target);
    void ChooseTarget(const PlayerInfo& info);
    void AskForAmount();
    // Takes 64 bits although `_coinAmount` is an int: an entry of 3000000000 arrives here whole,
    // while an int ends at 2147483647. An amount must therefore lie within the range of int before
    // it is stored.
    bool CheckCoinAmountValidity(std::int64_t amount);
    void SetCoin(std::int64_t amount);
    void PinchSettingCoinAmount(bool on);  // reminds him of the amount
    // The action is handed in and not fixed, so the same button can serve different steps of the
    // transfer.
    void SetConfirmButton(std::function<void()> clicked);
    void RefreshConfirmButton();
    void SwitchToConfirmWindow(const PlayerInfo& playerInfo, int coinAmount);

    engine::Ref<SelectableWidget> _coinInputButton;
    engine::Ref<engine::ui::Label> _selectedCoinAmountLabel;
    engine::Ref<engine::ui::Tweener> _emphasisEffectTweener;
    engine::Ref<KScrollView> _scroll;
    engine::Ref<engine::ui::Widget> _contentArea;
    engine::Ref<engine::ui::Widget> _coinSelectionArea;
    engine::Ref<engine::ui::Widget> _confirmArea;
    engine::Ref<engine::ui::Label> _coinAmountCheckLabel;
    engine::Ref<TransferCoinNode> _transferTargetWidget;
    engine::Ref<engine::ui::Widget> _loadingRingWidget;
    engine::Ref<RectLayoutComponent> _rectLayout;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<SelectableButton> _cancelButton;
    // Together with the flag below this is the state of a new popup: 0 coins and nobody chosen.
    int _coinAmount = 0;
    bool _isSendTargetSelected = false;
};
}
