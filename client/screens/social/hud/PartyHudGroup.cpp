/*
 * Lists the party's members with their gauges or, while an invitation is open, shows that instead.
 * Refresh runs at the start and on MembersUpdated, and hands each member with a number from 1 to a
 * pooled PartyHudPlayerWidget. That widget gets the name through the member's PlayerInfoUpdated
 * signal, but reads life, stamina and status anew in each frame. The two invitation buttons only
 * call PartySystem and leave the display as it is until the next Refresh.
 */
#include "social/hud/PartyHudGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "social/PartyGroup.h"
#include "social/PartyMember.h"
#include "social/PartySystem.h"
#include "social/PlayerPortrait.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::PartySystem;

REFLECT_COMPONENT(PartyHudPlayerWidget, engine::ui::Widget,
                  FIELDS(_portrait, _number, _name, _crown, _gauge, _life, _stamina, _statusLabel), CALLS())
REFLECT_COMPONENT(PartyHudGroup, UIBase, FIELDS(_memberBase, _invitation, _message, _accept, _reject), CALLS())

void PartyHudPlayerWidget::Set(const std::shared_ptr<Logic::Party::Member>& member, int number) {
    // A widget can be given another member later. Without this removal the former member's info
    // would still write its name here, and setting the same member again would subscribe twice.
    if (_member)
        _member->PlayerInfoUpdated.Remove(*this);
    _member = member;
    member->PlayerInfoUpdated.Add(*this, &PartyHudPlayerWidget::ShowPlayer);
    PlayerPortrait::Set(*_portrait, member->EntityId);
    _number->SetText(engine::Concat(number));
    _crown->SetActive(member->IsLeader);
    _gauge->Object().SetActive(member->IsAccepted);
    // This text stands until valid info arrives. Info that is there already is shown right away
    // instead of waiting for the next signal.
    _name->SetText(T::_("불러오는 중..."));
    if (member->PlayerInfo)
        ShowPlayer(*member->PlayerInfo);
    // Draws gauges and status at once, so that no values of the former member stay for a frame.
    OnFrame();
}

void PartyHudPlayerWidget::ShowPlayer(const Player::PlayerInfo& info) {
    if (info.Valid)
        _name->SetText(info.Name);
}

void PartyHudPlayerWidget::OnFrame() {
    constexpr engine::Color Offline = engine::Color::FromBytes(149, 149, 149);
    if (!_member)
        return;
    const bool isOffline = _member->IsOffline();
    // Somebody who has not accepted yet counts as alive, so a life of 0 does not paint him red
    // while he is waiting.
    const bool isAlive = _member->Life() > 0 || !_member->IsAccepted;
    _life->SetFillAmount(_member->Life());
    _stamina->SetFillAmount(_member->Stamina());
    // Being offline wins over having no life for the number but does not touch the name: an
    // accepted, offline member with life 0 has a grey number and a red name.
    _number->SetColor(isOffline ? Offline : isAlive ? PresetColor::PlayerParty : PresetColor::UIPaleRed);
    _name->SetColor(isAlive ? PresetColor::UIWhite : PresetColor::UIPaleRed);
    _gauge->SetAlpha(isOffline ? 0.4f : 1);
    _statusLabel->SetText(!_member->IsAccepted ? T::_("수락 대기") : isOffline ? T::_("오프라인") : std::string_view());
}

void PartyHudPlayerWidget::OnClick() {
    UIManager::Open<UI::PartyGroup>();
}

void PartyHudGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _memberPools.SetBase(_memberBase);
    _memberPools.SetUseBase(true);
    _memberPools.Init();
    PartySystem::Instance().MembersUpdated.Add(*this, &PartyHudGroup::Refresh);
    _accept->Clicked.Add(*this, [] { PartySystem::Instance().JoinIntoParty(); });
    _reject->Clicked.Add(*this, [] { PartySystem::Instance().RejectPartyInvitation(); });
    UIManager::AddOnScreenResized(*this, [this] { PlaceInvitation(); });
    // The signal tells only of later changes, so a party or invitation that exists already is
    // drawn here.
    Refresh();
}

// Between the player's state and the map, or upright below both.
void PartyHudGroup::PlaceInvitation() {
    const bool isUpright = UIManager::IsPortrait;
    _invitation->Anchor.Left.Absolute = isUpright ? 24 : 360;
    _invitation->Anchor.Right.Absolute = isUpright ? -24 : -372;
    _invitation->Anchor.Top.Absolute = isUpright ? -300 : -56;
    _invitation->UpdateAnchors();
}

void PartyHudGroup::Refresh() {
    constexpr int Gap = 8;
    const auto& party = PartySystem::Instance();
    _invitation->Object().SetActive(party.IsInvited());
    if (party.IsInvited())
        _message->SetText(T::_("<em>{0}</em> 님의 파티 초대", party.LeaderName()));
    int number = 0;
    // The load runs even with an invitation, but then takes no widget, so the inviting party is
    // not listed before the player joins.
    _memberPools.BeginLoad();
    if (!party.IsInvited())
        for (const auto& member : party.Members())
            _memberPools.GetNext()->Set(member, ++number);
    _memberPools.EndLoad();
    _memberPools.Reposition({0, -1, 0}, Gap);
}
