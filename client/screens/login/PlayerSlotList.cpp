/*
 * Fills the character slots and keeps the list's button in step with the selected one.
 * PlayerSlotList::Set deals out the slots, and each slot shows what the account knows at once,
 * then asks PlayerInfoManager for clan, portrait and frequency. A tap and a call of Select both go
 * through OnSlotNodeSelected, which moves the selection, sets up the button and raises
 * SlotSelected. The button reads the selected slot only when it is pressed.
 */
#include "login/PlayerSlotList.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "menus/MenuSystem.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using L10N::T;
using UIExtension::ToEncodedColor;

namespace UI {

REFLECT_MEMBER_ENUM(PlayerSlotNode, SlotType, HasPlayer, Empty, Locked)
REFLECT_COMPONENT(PlayerSlotNode, SelectableWidget,
                  FIELDS(_iconObject, _plusSprite, _lockSprite, _portraitTexture, _redCircle, _playerNameLabel,
                         _levelAndKhzLabel, _clanLabel, _infoLabel),
                  CALLS())
REFLECT_COMPONENT(PlayerSlotList, engine::Component,
                  FIELDS(_scrollView, _button, _countLabel, _countIcon, _exceededIcon, _loading), CALLS())

void PlayerSlotNode::Set(SlotType slotType, const Clusters::PlayerInfo* player) {
    _type = slotType;
    // The slot keeps its own copy, so the caller's vector need not outlive this call. A HasPlayer
    // slot given null is drawn without a character.
    _player = slotType == SlotType::HasPlayer && player ? std::optional(*player) : std::nullopt;
    const bool hasPlayer = _player.has_value();
    _playerNameLabel->Object().SetActive(hasPlayer);
    // These three wait for ShowInfo. Left on, they would show the former character of this slot
    // until the answer came.
    _levelAndKhzLabel->Object().SetActive(false);
    _clanLabel->Object().SetActive(false);
    _portraitTexture->Object().SetActive(false);
    _redCircle->Object().SetActive(hasPlayer && _player->IsSoftDeleted());
    _iconObject->Object().SetActive(!hasPlayer);
    _infoLabel->Object().SetActive(!hasPlayer);
    _plusSprite->Object().SetActive(slotType == SlotType::Empty);
    _lockSprite->Object().SetActive(slotType == SlotType::Locked);
    if (!hasPlayer)
        return _infoLabel->SetText(T::GetName(slotType));
    _playerNameLabel->SetText(_player->PlayerName);
    // Asked last, because an answer that came at once would otherwise have its labels changed
    // again by the steps above.
    PlayerInfoManager::AwaitPlayerInfo(
        _player->PlayerEntityId, [self = engine::Ref(this), id = _player->PlayerEntityId](const auto& info) {
            if (self && self->PlayerEntityId() == id)  // else the slot shows somebody else by now
                self->ShowInfo(info);
        });
}

// Reads _player without a check, so it may be called only while the slot holds a character.
void PlayerSlotNode::ShowInfo(const Player::PlayerInfo& info) {
    constexpr int FreqSize = 20;
    _levelAndKhzLabel->Object().SetActive(true);
    // Without valid info the level from the account is all there is to show; clan and portrait
    // stay hidden as Set left them.
    if (!info.Valid)
        return _levelAndKhzLabel->SetText(T::Format("{0:lv:}", _player->PlayerLevel));
    _clanLabel->Object().SetActive(true);
    _portraitTexture->Object().SetActive(true);
    _levelAndKhzLabel->SetText(
        T::Format("{0:lv:} [icon=bg_line_height] {1}", _player->PlayerLevel, info.GetFreq(FreqSize)));
    _clanLabel->SetText(info.HasClan()
                            ? Concat(UIExtension::ToEncodedIcon("icon_popup_player_clan"), ' ', info.ClanName)
                            : ToEncodedColor(T::_("부족 없음"), "D4CEBEFF"));
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(info.Display, info.IsMale()), *_portraitTexture);
}

void PlayerSlotList::OnCreate() {
    _scrollView->Nodes().Init([this](engine::SceneObject& object) {
        if (auto* node = object.Get<PlayerSlotNode>())
            node->Clicked.Add(*this, [this, node] { OnSlotNodeSelected(*node); });
    });
    _button->Object().SetActive(false);  // until somebody is chosen
    _button->Clicked.Add(*this, [this] {
        // The slot is looked up at the press, so the signal carries what it holds now. A
        // suppressed button still gets here, and this test is what stops it.
        if (const PlayerSlotNode* node = GetSelectedNode(); node && !_button->Suppressed())
            ButtonClicked(node->Type(), node->PlayerEntityId());
    });
}

PlayerSlotNode* PlayerSlotList::Node(int index) const {
    return _scrollView->Nodes().Get<PlayerSlotNode>(index);
}

void PlayerSlotList::ShowLoading(bool isLoading) {
    _loading->Object().SetActive(isLoading);
}

void PlayerSlotList::Set(const std::vector<Clusters::PlayerInfo>& players, int emptyCount, int playerSlotCount,
                         int lockedCount, bool exceeded) {
    const int count = static_cast<int>(players.size());
    // Characters come first, then empty slots, then locked ones. With 3 characters, 2 empty and 1
    // locked, usable is 5 and there are 6 slots: 0 to 2 are characters, 3 and 4 empty, 5 locked.
    // Negative counts are taken as 0.
    const int usable = count + std::max(emptyCount, 0);
    _scrollView->Nodes().Set(usable + std::max(lockedCount, 0));
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        Node(i)->Set(i < count    ? SlotType::HasPlayer
                     : i < usable ? SlotType::Empty
                                  : SlotType::Locked,
                     i < count ? &players[static_cast<std::size_t>(i)] : nullptr);
    _scrollView->ResetPosition();

    const std::string number = Concat(count);
    _countLabel->SetText(Concat(exceeded ? ToEncodedColor(number, "BA2E2DFF") : number, " / ",
                                ToEncodedColor(Concat(playerSlotCount), "D4CEBEFF")));
    engine::Transform& icon = _countIcon->Place();
    constexpr float Margin = 12;
    // Must follow SetText, since the place depends on the width of the new text: printed 80 wide,
    // it puts the icon at x = -12 - 80 = -92.
    icon.SetLocalPosition({-Margin - _countLabel->PrintedSize().x, icon.LocalPosition().y, 0});
    _exceededIcon->Object().SetActive(exceeded);
}

// The first selected slot, or null when nothing has been chosen. OnSlotNodeSelected leaves one
// slot selected at most.
PlayerSlotNode* PlayerSlotList::GetSelectedNode() const {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (Node(i)->Selected())
            return Node(i);
    return nullptr;
}

// Takes the same way as a tap, so the button and the preview follow. An id that no slot holds
// changes nothing, and slots without a character are passed over.
void PlayerSlotList::Select(std::string_view entityId) {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (Node(i)->Type() == SlotType::HasPlayer && Node(i)->PlayerEntityId() == entityId) {
            OnSlotNodeSelected(*Node(i));
            return _scrollView->MoveToVisibleArea(i, true);
        }
}

void PlayerSlotList::OnSlotNodeSelected(PlayerSlotNode& node) {
    // Compared by address, because empty slots have no id to tell them apart.
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        Node(i)->SetSelected(Node(i) == &node);
    const bool isCurrent = node.Type() == SlotType::HasPlayer && node.PlayerEntityId() == Session::PlayerId;
    const bool isShopClosed =
        node.Type() == SlotType::Locked && !MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Shop);
    _button->Object().SetActive(true);
    // The button stays in sight with its text but does nothing for the character already in play,
    // or for a locked slot while the shop menu is not enabled.
    _button->SetSuppressed(isCurrent || isShopClosed);
    _button->SetText(isCurrent                            ? T::_("접속 중")
                     : node.Type() == SlotType::HasPlayer ? T::_("접속")
                     : node.Type() == SlotType::Empty     ? T::_("캐릭터 생성")
                                                          : T::_("캐릭터 슬롯 구매"));
    // Raised last, when selection and button are settled. The pointer leads into the slot's own
    // copy and is null without a character.
    SlotSelected(node.Type(), node.PlayerInfo());
}
}
