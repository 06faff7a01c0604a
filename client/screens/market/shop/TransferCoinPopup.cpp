/*
 * Sends coins from the player to another character of the same account. Set shows the loading ring
 * and asks for the account, ShowCharacters lists the others, and then target and amount can be
 * chosen in either order. Confirming leads to a page that shows both once more, and only
 * confirming there sends the coins. The two buttons change their handlers from step to step, while
 * _coinAmount and _isSendTargetSelected decide whether the confirm button looks ready.
 */
#include "market/shop/TransferCoinPopup.h"

#include <algorithm>
#include <limits>

#include "core/ColorExtensions.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/Tweener.h"
#include "items/InventorySystem.h"
#include "items/NumberInputPopup.h"
#include "items/WalletExtension.h"
#include "login/Clusters.h"
#include "market/ShopSystem.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using L10N::T;
using Shared::Economy::Currency;

namespace UI::Shop {

REFLECT_COMPONENT(TransferCoinNode, SelectableWidget,
                  FIELDS(_portrait, _contentArea, _loadingRingArea, _levelLabel, _nameLabel, _clanLabel), CALLS())
REFLECT_COMPONENT(TransferCoinConfirmPopup, TooltipBase, FIELDS(_sendCoinText, _confirmButton, _targetPlayerInfo),
                  CALLS())
REFLECT_COMPONENT(TransferCoinPopup, TooltipBase,
                  FIELDS(_coinInputButton, _selectedCoinAmountLabel, _emphasisEffectTweener, _scroll, _contentArea,
                         _coinSelectionArea, _confirmArea, _coinAmountCheckLabel, _transferTargetWidget,
                         _loadingRingWidget, _rectLayout, _confirmButton, _cancelButton),
                  CALLS())

namespace {
constexpr float MessageTime = 3;

// Read from the wallet each time, so that checks and labels use the present balance.
std::int64_t Balance() {
    return WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::Coin);
}
}

// --- A character

void TransferCoinNode::Set(const std::string& id, Chosen clicked) {
    _loadingRingArea->SetActive(true);
    _contentArea->SetActive(false);
    // A node may be used again for another character, so the old handler must go before the new
    // info arrives.
    Clicked.Clear();
    _targetPlayerId = id;
    PlayerInfoManager::AwaitPlayerInfo(
        id, [self = engine::Ref(this), clicked = std::move(clicked)](const PlayerInfo& info) {
            // Answers may come late. If the node was set to A and then to B, the answer for A no
            // longer fits _targetPlayerId and is dropped. An invalid answer leaves the ring
            // turning and the node without a handler.
            if (self && info.Valid && info.EntityId == self->_targetPlayerId)
                self->SetContent(info, clicked);
        });
}

void TransferCoinNode::SetContent(const PlayerInfo& info, Chosen clicked) {
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(info.Display, info.IsMale()), *_portrait);
    _levelLabel->SetText(T::Format("{0:lv:}", info.Level));
    _nameLabel->SetText(info.GetNameFreq(20, Utils::Extensions::ToHex(PresetColor::UIMoreLightGray)));
    _clanLabel->SetText(UIExtension::ToEncodedColor(
        Concat("[icon=tribalwar_icon_flag] ", info.HasClan() ? std::string_view(info.ClanName) : T::_("부족 미가입")),
        info.HasClan() ? PresetColor::UIMoreLightGray : PresetColor::UIDarkOrange));
    _contentArea->SetActive(true);
    _loadingRingArea->SetActive(false);
    // The info is copied into the handler, since the reference need not last until the tap. The
    // callback may be empty, as when the node only displays someone.
    Clicked.Set([info, clicked = std::move(clicked)] {
        if (clicked)
            clicked(info);
    });
}

// --- The end

void TransferCoinConfirmPopup::OnAwake() {
    _confirmButton->SetText(T::_("확인"));
    _confirmButton->Clicked.Add(*this, [this] { Hide(); });
}

void TransferCoinConfirmPopup::Set(const Player::PlayerInfo& playerInfo, int coinAmount) {
    // The info is at hand already, so the node is filled directly and skips the loading ring.
    _targetPlayerInfo->SetContent(playerInfo);
    _sendCoinText->SetText(T::_("셀보라 코인 {0} <em>{1}</em> 이 전송되었습니다.", "[icon=selvora_coin]", coinAmount));
}

// --- Whom

void TransferCoinPopup::OnAwake() {
    RaisePanels();
    _coinInputButton->Clicked.Add(*this, &TransferCoinPopup::AskForAmount);
    _confirmButton->SetText(T::_("확인"));
    _cancelButton->SetText(T::_("취소"));
}

void TransferCoinPopup::UpdateLayout() {
    _rectLayout->UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
}

// Begins the whole choice afresh. Cancelling on the last page comes back here, so everything that
// page changed has to be set again.
void TransferCoinPopup::Set() {
    Object().SetActive(true);
    ActiveWidget(*_loadingRingWidget);
    PinchSettingCoinAmount(false);
    // Cleared before SetConfirmButton, which reads it to suppress the button.
    _isSendTargetSelected = false;
    SetConfirmButton([] { UIManager::SystemMsg(T::_("지금은 코인을 전송할 대상이 없습니다."), MessageTime); });
    _cancelButton->Clicked.Set([this] { Hide(); });
    Clusters::RequestAccounts(Session::GatewayUrl, *this, [this](const std::optional<Clusters::Account>& account) {
        if (!account) {
            UIManager::SystemMsg(Utils::Question::Explanation(), MessageTime);
            return Hide();
        }
        std::vector<std::string> others;
        // The character in play cannot send to itself, and softly deleted ones are left out.
        for (const Clusters::PlayerInfo& player : account->Players)
            if (!player.IsSoftDeleted() && player.PlayerEntityId != Session::PlayerId)
                others.push_back(player.PlayerEntityId);
        ShowCharacters(others);
    });
}

void TransferCoinPopup::ShowCharacters(const std::vector<std::string>& others) {
    // With nobody to send to, the popup stays behind the message and hides once that is answered;
    // the Ref covers the case that it is gone by then.
    if (others.empty())
        return UIManager::MessageBox()->Show(
            T::_("코인은 자기 캐릭터에게만 전송할 수 있습니다.\n지금은 코인을 전송할 대상이 없습니다."),
            [self = engine::Ref(this)] {
                if (self)
                    self->Hide();
            });
    // Drops an amount from an earlier round and shows the present balance beside the 0.
    SetCoin(0);
    ActiveWidget(*_contentArea);
    auto& nodes = _scroll->Nodes();
    nodes.BeginLoad();
    for (const std::string& id : others) {
        auto& node = *nodes.GetNext()->Get<TransferCoinNode>();
        // Nodes are used again, so one may still be marked from the last time.
        node.SetSelected(false);
        node.Set(id, [this](const PlayerInfo& info) { ChooseTarget(info); });
    }
    nodes.EndLoad();
    _scroll->ResetPosition();
}

// Shows one step and hides the others, comparing by address. The list and the amount belong to the
// same step and go together. The layout follows at the end, because other areas take up room now.
void TransferCoinPopup::ActiveWidget(const engine::ui::Widget& target) {
    _contentArea->Object().SetActive(&target == _contentArea.Get());
    _coinSelectionArea->Object().SetActive(&target == _contentArea.Get());
    _confirmArea->Object().SetActive(&target == _confirmArea.Get());
    _loadingRingWidget->Object().SetActive(&target == _loadingRingWidget.Get());
    UpdateLayout();
}

void TransferCoinPopup::ChooseTarget(const PlayerInfo& info) {
    for (const engine::SceneObject* node : _scroll->Nodes()) {
        auto* character = node->Get<TransferCoinNode>();
        // Only the node that is Selectable::Current stays marked, which takes the mark from an
        // earlier choice.
        character->SetSelected(character == Selectable::Current);
    }
    // Draws the eye to the amount if that is what is still missing.
    PinchSettingCoinAmount(_coinAmount < 1);
    _isSendTargetSelected = true;
    // The info is fixed here, but the amount is read at the tap, so it can be entered or changed
    // after choosing the character. It is also checked against the balance again, which may have
    // changed since.
    SetConfirmButton([this, info] {
        if (!CheckCoinAmountValidity(_coinAmount))
            return;
        SwitchToConfirmWindow(info, _coinAmount);
        _coinAmountCheckLabel->SetText(T::_("셀보라 코인 <coin></coin> <em>{0}</em> 을 전송합니다.", _coinAmount));
    });
}

// --- How many

void TransferCoinPopup::AskForAmount() {
    constexpr std::int64_t Highest = 999'999'999'999;
    auto* popup = UIManager::Popup()->Tooltip<NumberInputPopup>();
    popup->Show(
        _coinAmount, Currency::Coin, T::_("금액 설정"),
        [self = engine::Ref(this)](std::int64_t amount) {
            if (!self)
                return;
            // The result is not needed: a refused amount has become 0 by then, and the next two
            // lines bring back the highlight and suppress the button.
            self->CheckCoinAmountValidity(amount);
            self->PinchSettingCoinAmount(self->_coinAmount < 1);
            self->RefreshConfirmButton();
        },
        Highest);
}

// Keeps a good amount and sets any other to 0, so _coinAmount is never left at a refused value.
// With a balance of 500, 600 brings the message that coins are lacking and 0 the one about zero.
bool TransferCoinPopup::CheckCoinAmountValidity(std::int64_t amount) {
    const bool isTooMuch = amount > Balance();
    if (isTooMuch || amount <= 0) {
        UIManager::SystemMsg(isTooMuch ? T::_("셀보라 코인이 부족합니다.") : T::_("보낼 코인으로 0 을 지정하셨습니다."),
                             MessageTime);
        SetCoin(0);
        return false;
    }
    SetCoin(amount);
    return true;
}

void TransferCoinPopup::SetCoin(std::int64_t amount) {
    // The input allows more than an int holds, so it is compared with the balance in 64 bits first
    // and cut only here. With a 32-bit int, 3,000,000,000 becomes 2,147,483,647.
    _coinAmount = static_cast<int>(std::min<std::int64_t>(amount, std::numeric_limits<int>::max()));
    _selectedCoinAmountLabel->SetText(
        Concat(_coinAmount, UIExtension::ToEncodedColor(Concat('/', Balance()), PresetColor::UIMoreLightGray)));
}

void TransferCoinPopup::PinchSettingCoinAmount(bool on) {
    engine::SceneObject& effect = _emphasisEffectTweener->Object();
    // Leaves a running effect alone, so that it does not jump back with every call.
    if (effect.OwnActive() == on)
        return;
    effect.SetActive(on);
    if (on) {
        _emphasisEffectTweener->PlayForward();
        _emphasisEffectTweener->ResetToBeginning();
    }
}

// --- Both together

// It answers also while it is suppressed, and says what is missing.
void TransferCoinPopup::SetConfirmButton(std::function<void()> clicked) {
    // Set puts the new handler in place of the last one; with Add, the handlers of earlier steps
    // would run as well.
    _confirmButton->Clicked.Set(std::move(clicked));
    RefreshConfirmButton();
}

void TransferCoinPopup::RefreshConfirmButton() {
    _confirmButton->SetSuppressed(!_isSendTargetSelected || _coinAmount <= 0);
}

void TransferCoinPopup::SwitchToConfirmWindow(const PlayerInfo& playerInfo, int coinAmount) {
    ActiveWidget(*_confirmArea);
    // Passes only the id, so the info is fetched again and the ring shows until it is there.
    _transferTargetWidget->Set(playerInfo.EntityId);
    // Target and amount are captured by value, so what is sent is what this page shows.
    SetConfirmButton([this, playerInfo, coinAmount] {
        // The popup hides without waiting for the answer, so the answer captures no this and looks
        // up the popup group anew, which may be missing by then.
        ShopSystem::SendSelvoraCoin(playerInfo.EntityId, coinAmount, [playerInfo, coinAmount] {
            auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<TransferCoinConfirmPopup>() : nullptr;
            if (!popup)
                return;
            popup->Set(playerInfo, coinAmount);
            popup->Show(engine::Vec2(0));
        });
        Hide();
    });
    // Goes back to the start and not just one step: the characters are loaded again, and target
    // and amount have to be chosen anew.
    _cancelButton->Clicked.Set([this] { Set(); });
}
}
