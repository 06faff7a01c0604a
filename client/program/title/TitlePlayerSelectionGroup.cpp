/*
 * Fills a grid with one node per slot and lets the player pick one of them. Show lays out existing
 * characters first, then free slots, then locked ones, and picks a first choice by clicking its
 * node. Each click goes through Pick, which moves the marker and gives the confirm button its text
 * and action. Confirming hides the panel and calls the callback that was handed to Show.
 */
#include "title/TitlePlayerSelectionGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "text/T.h"
#include "title/TitlePlayerSelectionNode.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KGridScrollView.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(TitlePlayerSelectionGroup, engine::Component,
                  FIELDS(_serverLabel, _playerCountLabel, _userCountHolder, _slotExceededAlram,
                         _playerCountExceededIcon, _mainContentWidget, _confirmButton, _selectedWidgetMarker, _scroll,
                         _confirmButtonVrtModeLocation, _confirmButtonHozModeLocation),
                  CALLS())

void TitlePlayerSelectionGroup::OnCreate() {
    _selectedWidgetMarker->Object().SetActive(false);
}

void TitlePlayerSelectionGroup::OnFirstFrame() {
    UIManager::AddOnScreenResized(*this, [this] { OnScreenResized(); });
    _slotExceededAlram->ResetToBeginning();
    _slotExceededAlram->Finished.Add(*this, [this] {  // the warning stays for a while
        constexpr float Seconds = 2;
        // Only the end of the fade in starts the wait. The end of the fade back is passed over, or
        // the warning would come and go without end.
        if (!_slotExceededAlram->IsReverse())
            Object().Owner().CallLater(*this, Seconds, [this] { _slotExceededAlram->PlayReverse(); });
    });
}

void TitlePlayerSelectionGroup::OnScreenResized() {
    const bool isPortrait = UIManager::IsPortrait;
    if (isPortrait)
        _mainContentWidget->SetDimensions(590, 900);
    else
        _mainContentWidget->SetDimensions(900, 500);
    // The content has its new size by now, so what is anchored below it can follow before the grid
    // is laid out again.
    engine::ui::UpdateAnchorsBelow(_mainContentWidget->Object());
    if (auto* button = _confirmButton->Widget())
        button->SetAnchor(isPortrait ? _confirmButtonVrtModeLocation.Get() : _confirmButtonHozModeLocation.Get());
    _scroll->Reposition();
}

void TitlePlayerSelectionGroup::Show(Clusters::Account& account, std::string_view serverName, int avaliableSlotCount,
                                     int maxSlotCount, OnExisting startWithExistingId, OnNew startPrlogue) {
    Object().SetActive(true);
    // Empty when no character is recommended; the first free slot is then picked instead.
    const std::string recommended = account.GetRecommendedPlayer().first.value_or(std::string());
    const int count = static_cast<int>(account.Players.size());
    _serverLabel->SetText(serverName);
    ShowCount(count, avaliableSlotCount);

    _scroll->Nodes().BeginLoad();
    bool isNewOnePicked = false;
    // With 2 characters, 3 available slots and 5 at most, slots 0 and 1 show characters, 2 is
    // free, 3 and 4 are locked. Characters come before the check of available slots, so those over
    // the limit are still shown and can be chosen.
    for (int slot = 0; slot < maxSlotCount; ++slot) {
        if (slot < count) {
            const Clusters::PlayerInfo& player = account.Players[static_cast<std::size_t>(slot)];
            AddExisting(player, slot, startWithExistingId, player.PlayerEntityId == recommended);
        } else if (slot < avaliableSlotCount) {
            // Each free node passes `count`, the first free index, whichever of them is clicked.
            // The exchange gives false just once, so no second free slot is picked; it is not
            // reached when a character is recommended.
            AddNew(count, startPrlogue, recommended.empty() && !std::exchange(isNewOnePicked, true));
        } else {
            NextNode().SetLocked();
        }
    }
    _scroll->Nodes().EndLoad();
    _scroll->ResetPosition();
}

void TitlePlayerSelectionGroup::ShowCount(int playerCount, int slotCount) {
    // Using all slots is still fine: 3 of 3 is not exceeded, 4 of 3 is.
    const bool isExceeded = playerCount > slotCount;
    _playerCountExceededIcon->Object().SetActive(isExceeded);
    const std::string players = Concat(playerCount);
    _playerCountLabel->SetText(Concat(isExceeded ? UIExtension::ToEncodedColor(players, "BA2E2DFF") : players,
                                      UIExtension::ToEncodedColor(Concat('/', slotCount), "FFFFFF80")));
    // The handler keeps the result of this call, so ShowCount must run again when the counts
    // change.
    engine::ui::EventListener::Get(_userCountHolder->Object()).Clicked.Set([this, isExceeded](engine::SceneObject*) {
        if (!isExceeded)
            return;
        _slotExceededAlram->PlayForward();
        _slotExceededAlram->ResetToBeginning();
    });
}

TitlePlayerSelectionNode& TitlePlayerSelectionGroup::NextNode() {
    return *_scroll->Nodes().GetNext()->Get<TitlePlayerSelectionNode>();
}

void TitlePlayerSelectionGroup::AddExisting(const Clusters::PlayerInfo& player, int slot, const OnExisting& start,
                                            bool isPicked) {
    TitlePlayerSelectionNode& node = NextNode();
    // The id is copied out of `player`, so a later click does not need the account's list.
    node.Set(&player, [this, &node, id = player.PlayerEntityId, slot, start] {
        Pick(node, T::_("캐릭터 선택"), [id, slot, start] { start(id, slot); });
    });
    // The first choice takes the same way as a tap, so the marker and the confirm button agree
    // with it.
    if (isPicked)
        node.Clicked();
}

void TitlePlayerSelectionGroup::AddNew(int slot, const OnNew& start, bool isPicked) {
    TitlePlayerSelectionNode& node = NextNode();
    node.Set(nullptr, [this, &node, slot, start] { Pick(node, T::_("캐릭터 생성"), [slot, start] { start(slot); }); });
    if (isPicked)
        node.Clicked();
}

void TitlePlayerSelectionGroup::Pick(TitlePlayerSelectionNode& node, std::string_view confirmText,
                                     std::function<void()> confirm) {
    _confirmButton->SetText(confirmText);
    _confirmButton->Clicked.Set([this, confirm = std::move(confirm)] {
        if (_confirmButton->Suppressed())
            return;
        // Hidden before the callback runs, so a callback that shows the panel again is not undone.
        Object().SetActive(false);
        confirm();
    });
    engine::SceneObject& marker = _selectedWidgetMarker->Object();
    marker.SetActive(true);
    // One marker moves from node to node, so no two slots are marked at once. Its position is set
    // to zero after the change of parent, as it is relative to the node.
    marker.SetParent(&node.Object(), false);
    marker.Place().SetLocalPosition(engine::Vec3(0));
    _selectedWidgetMarker->SetAnchor(&node.Object());
}
