/*
 * Shows one place of the party, taken or free, and reports taps on its buttons as signals instead
 * of changing the party itself. Set is the way in: it moves the subscription from the old member
 * to the new one, chooses what is visible and puts up a loading text. ShowPlayer replaces that
 * text as soon as valid player data is there, at once or through the member's signal. OnFrame
 * keeps the gauges and the offline mark up to date by polling the member.
 */
#include "social/PartyPlayerInfoWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "market/shop/UIModelViewer.h"
#include "player/PlayerInfo.h"
#include "social/PartyMember.h"
#include "social/PartySystem.h"
#include "social/PlayerInfoPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;
using Logic::PartySystem;

namespace UI {

REFLECT_COMPONENT(PartyPlayerInfoWidget, engine::ui::Widget,
                  FIELDS(_contents, _empty, _wait, _offline, _preview, _playerName, _levelAndFreq, _clanAndRegion,
                         _gauge, _life, _stamina, _kickButton, _actionButton),
                  CALLS())

void PartyPlayerInfoWidget::OnCreate() {
    _kickButton->Clicked.Add(*this, [this] { Kicked(_member->EntityId); });
    _actionButton->Clicked.Add(*this, [this] {
        // A suppressed button still reports its clicks, so the check is made here: whoever does
        // not lead gets a message and no signal goes out.
        if (_actionButton->Suppressed())
            return UIManager::SystemMsg(T::_("파티장만 이용가능한 기능입니다."), 3);
        ButtonClicked(_member->EntityId, _mode);
    });
}

void PartyPlayerInfoWidget::OnClick() {
    if (_member)
        PlayerInfoPopup::RequestShow(_member->EntityId);
    else
        EmptyClicked();
}

void PartyPlayerInfoWidget::Set(const MemberPtr& member, bool electsLeader) {
    const bool isLeading = PartySystem::Instance().IsLeader();
    // Must come before _member is replaced, also when the new one is null. Otherwise the old
    // member would go on writing his data into a place that now belongs to somebody else.
    if (_member)
        _member->PlayerInfoUpdated.Remove(*this);
    _member = member;
    _contents->SetActive(member != nullptr);
    // Only a leader sees a free place as one to fill; for the others both parts are hidden.
    _empty->SetActive(!member && isLeading);
    if (!member)
        return;
    member->PlayerInfoUpdated.Add(*this, &PartyPlayerInfoWidget::ShowPlayer);
    _wait->SetActive(!member->IsAccepted);
    _gauge->Object().SetActive(member->IsAccepted);
    // Somebody who has not accepted yet cannot be kicked; his invitation is cancelled with the
    // action button instead.
    _kickButton->Object().SetActive(isLeading && !member->IsLeader && member->IsAccepted);
    // A pending invitation goes first: with electsLeader set, a waiting member still gets the
    // cancel button, an accepted one gets the handover and the leader himself gets none.
    SetActionMode(!member->IsAccepted                 ? ActionMode::CancelInvitaion
                  : electsLeader && !member->IsLeader ? ActionMode::ElectLeader
                                                      : ActionMode::None);
    _actionButton->SetSuppressed(!isLeading);
    // The widget may have shown another member before, so his texts are wiped until the new data
    // comes.
    _playerName->SetText(T::_("불러오는 중..."));
    _levelAndFreq->SetText("");
    _clanAndRegion->SetText("");
    if (member->PlayerInfo)
        ShowPlayer(*member->PlayerInfo);
    // Run once right away, so that the gauges and the offline mark of the previous member are not
    // left standing until the next frame.
    OnFrame();
}

void PartyPlayerInfoWidget::SetActionMode(ActionMode mode) {
    const bool isForLead = mode == ActionMode::ElectLeader;
    _mode = mode;
    _actionButton->Object().SetActive(mode != ActionMode::None);
    _actionButton->SetText(isForLead ? T::_("파티장 위임") : T::_("초대 취소"));
    _actionButton->SetStyle(isForLead ? PresetButton::Style::SolidSmall : PresetButton::Style::BorderSmall);
}

// Needs _member, which knows the leadership and the region that info does not give here. Invalid
// data leaves the loading text in place.
void PartyPlayerInfoWidget::ShowPlayer(const Player::PlayerInfo& info) {
    if (!info.Valid)
        return;
    _playerName->SetText(_member->IsLeader ? Concat("[icon=crown] ", info.Name) : info.Name);
    _levelAndFreq->SetText(T::Format("{0:lv:} | {1}", info.Level, info.GetFreq(18)));
    // The line break belongs to the clan part, so without a clan the region moves up to the first
    // line.
    const std::string clan = info.HasClan() ? Concat("[icon=icon_mainhud_guild] ", info.ClanName, "\n") : std::string();
    _clanAndRegion->SetText(Concat(clan, "[icon=icon_popup_player_island] ", _member->RegionName));
    _preview->SetPlayerModel(info);
}

void PartyPlayerInfoWidget::OnFrame() {
    if (!_member)
        return;
    _life->SetFillAmount(_member->Life());
    _stamina->SetFillAmount(_member->Stamina());
    const bool isOffline = _member->IsAccepted && _member->IsOffline();
    _offline->SetActive(isOffline);
    _gauge->SetAlpha(isOffline ? 0.4f : 1);
}
}
