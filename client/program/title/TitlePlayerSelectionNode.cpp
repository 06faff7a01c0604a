/*
 * Draws one slot in one of four faces: locked, new, loading or profile. Set stores the character's
 * id and the click action, shows the ring and asks PlayerInfoManager twice, once for an answer
 * without valid info and once for a valid one. Both answers end in ShowPlayer, provided the node
 * still stands for the same character.
 */
#include "title/TitlePlayerSelectionNode.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "uikit/PresetColor.h"
#include "uikit/Selectable.h"

using L10N::T;

REFLECT_COMPONENT(TitlePlayerSelectionNode, engine::ui::Widget,
                  FIELDS(_button, _lockSlotWidget, _newCharacterWidget, _profileWidget, _loadingRing,
                         _deletedPlayerSymbol, _nameLabel, _levelLabel, _freqLabel, _clanLabel, _currentRegionLabel,
                         _homeRegionLabel, _portraitTexture, _clanOutlineSprite),
                  CALLS())

std::array<engine::ui::Widget*, 4> TitlePlayerSelectionNode::Widgets() const {
    return {_lockSlotWidget, _newCharacterWidget, _profileWidget, _loadingRing};
}

// Switches all four faces in one pass, so showing one always hides the others.
void TitlePlayerSelectionNode::ActiveWidget(const engine::ui::Widget* target) {
    for (engine::ui::Widget* widget : Widgets())
        widget->Object().SetActive(widget == target);
}

// Runs the button's own click, which lets the group pick this node from code.
void TitlePlayerSelectionNode::Clicked() {
    _button->Clicked();
}

void TitlePlayerSelectionNode::SetLocked() {
    // Without the id, a late answer for the former character no longer matches and can't turn the
    // locked slot back into a profile.
    _playerId.clear();
    _button->Clicked.Clear();
    ActiveWidget(_lockSlotWidget);
}

void TitlePlayerSelectionNode::Set(const Clusters::PlayerInfo* player, std::function<void()> clicked) {
    // Stored before the requests go out, since their answers are compared with it.
    _playerId = player ? player->PlayerEntityId : std::string();
    _button->Clicked.Set(std::move(clicked));
    if (!player)
        return ActiveWidget(_newCharacterWidget);
    ActiveWidget(_loadingRing);
    // Who is not known in time can be chosen all the same; his face comes later.
    const auto showWhen = [self = engine::Ref(this), player = *player](bool isValid) {
        // The copies of the character and the Ref travel with the answer, which may come after the
        // node was filled anew or destroyed.
        return [=](const Player::PlayerInfo& info) {
            if (self && info.Valid == isValid && self->_playerId == player.PlayerEntityId)  // else it shows another one
                self->ShowPlayer(player, info);
        };
    };
    // This answer is drawn only if its info is not valid, and then shows the name and level from
    // the account. The one below is drawn only if valid and adds the rest.
    PlayerInfoManager::RequestPlayerInfo(_playerId, showWhen(false));
    PlayerInfoManager::AwaitPlayerInfo(_playerId, showWhen(true));
}

void TitlePlayerSelectionNode::ShowPlayer(const Clusters::PlayerInfo& player, const Player::PlayerInfo& info) {
    constexpr int FreqSize = 20;
    ActiveWidget(_profileWidget);
    // Name and level come from the account's record, so they can be shown even without valid info.
    SetTextContent(player.PlayerLevel, player.PlayerName, info.Valid ? info.GetFreq(FreqSize) : "", info.ClanName);
    MarkAsSoftDeleted(player.IsSoftDeleted());
    // Portrait, clan and regions depend on `info`. They are switched both ways, because a node may
    // have shown another character before.
    _portraitTexture->Object().SetActive(info.Valid);
    _clanLabel->Object().SetActive(info.Valid);
    _clanOutlineSprite->Object().SetActive(info.Valid);
    _currentRegionLabel->Object().SetActive(info.Valid);
    _homeRegionLabel->Object().SetActive(info.Valid);
    if (!info.Valid)
        return;
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(info.Display, info.IsMale()), *_portraitTexture);
    // A region without a name gets the text for an unknown one, so the icon never stands alone.
    const auto region = [](const char* icon, const std::string& name) {
        return engine::Concat(UIExtension::ToEncodedIcon(icon), ' ',
                              name.empty() ? T::_("알 수 없음") : std::string_view(name));
    };
    _currentRegionLabel->SetText(region("icon_popup_player_island", info.RegionName()));
    _homeRegionLabel->SetText(region("icon_popup_player_house", info.ReturningRegionName()));
}

void TitlePlayerSelectionNode::SetTextContent(int level, std::string_view playerName, std::string_view freq,
                                              std::string_view clanName) {
    _nameLabel->SetText(playerName);
    // The outline is golden for a clan and white without one, where the clan label is also
    // fainter.
    constexpr engine::Color Outlined{0.98f, 0.75f, 0.2f, 0.5f}, Plain{1, 1, 1, 0.5f}, Faint{1, 1, 1, 0.35f};
    _levelLabel->SetText(T::Format("{0:lv:}", level));
    _freqLabel->SetText(freq);
    _clanLabel->SetText(clanName.empty() ? T::_("부족 없음") : clanName);
    _clanLabel->SetColor(clanName.empty() ? Faint : PresetColor::UISunglowYellow);
    _clanOutlineSprite->SetColor(clanName.empty() ? Plain : Outlined);
}

void TitlePlayerSelectionNode::MarkAsSoftDeleted(bool isDeleted) {
    _deletedPlayerSymbol->Object().SetActive(isDeleted);
}
