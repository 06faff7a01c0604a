/*
 * Shows one slot of the character selection in one of four states: locked, free for a new
 * character, loading, or a character's profile. SetLocked and Set choose the state, and
 * ActiveWidget shows the widget that belongs to it. For an existing character the ring shows until
 * the requested info arrives, and then ShowPlayer fills in the profile. _playerId ties that answer
 * to the slot's present character.
 */
#include "login/title/TitlePlayerSelectionNode.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "uikit/Selectable.h"

using L10N::T;

REFLECT_COMPONENT(TitlePlayerSelectionNode, engine::ui::Widget,
                  FIELDS(_button, _lockSlotWidget, _newCharacterWidget, _profileWidget, _loadingRing,
                         _deletedPlayerSymbol, _nameLabel, _levelLabel),
                  CALLS())

std::array<engine::ui::Widget*, 4> TitlePlayerSelectionNode::Widgets() const {
    return {_lockSlotWidget, _newCharacterWidget, _profileWidget, _loadingRing};
}

// Switches the other three off in the same pass, so two states never show together.
void TitlePlayerSelectionNode::ActiveWidget(const engine::ui::Widget* target) {
    for (engine::ui::Widget* widget : Widgets())
        widget->Object().SetActive(widget == target);
}

void TitlePlayerSelectionNode::Clicked() {
    _button->Clicked();
}

void TitlePlayerSelectionNode::SetLocked() {
    // With the id emptied, a late answer for the former character no longer matches and cannot
    // replace the lock.
    _playerId.clear();
    _button->Clicked.Clear();
    ActiveWidget(_lockSlotWidget);
}

void TitlePlayerSelectionNode::Set(const Clusters::PlayerInfo* player, std::function<void()> clicked) {
    _playerId = player ? player->PlayerEntityId : std::string();
    _button->Clicked.Set(std::move(clicked));
    if (!player)
        return ActiveWidget(_newCharacterWidget);
    // Comes before the request, so that an answer given at once is not covered by the ring.
    ActiveWidget(_loadingRing);
    // The record is copied into the callback, because the caller's pointer need not outlive this
    // call.
    PlayerInfoManager::RequestPlayerInfo(
        _playerId, [self = engine::Ref(this), player = *player](const Player::PlayerInfo& info) {
            if (self && self->_playerId == player.PlayerEntityId)  // else the slot shows somebody else by now
                self->ShowPlayer(player, info);
        });
}

void TitlePlayerSelectionNode::ShowPlayer(const Clusters::PlayerInfo& player, const Player::PlayerInfo&) {
    ActiveWidget(_profileWidget);
    SetTextContent(player.PlayerLevel, player.PlayerName, {}, {});
    MarkAsSoftDeleted(player.IsSoftDeleted());
}

void TitlePlayerSelectionNode::SetTextContent(int level, std::string_view playerName, std::string_view,
                                              std::string_view) {
    _nameLabel->SetText(playerName);
    _levelLabel->SetText(T::Format("{0:lv:}", level));
}

void TitlePlayerSelectionNode::MarkAsSoftDeleted(bool isDeleted) {
    _deletedPlayerSymbol->Object().SetActive(isDeleted);
}
