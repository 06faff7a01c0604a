/*
 * Runs the party window: it shows the places of the party and turns clicks into requests to
 * PartySystem. No click edits the members here; when PartySystem signals a change, an open window
 * reads everything again in Refresh. That sets the buttons for one of three states, without a
 * party, invited or in one, and ends with ShowPlaces. Choosing a new leader is a mode of this
 * window alone, kept in _electsLeader, which changes what the places offer.
 */
#include "social/PartyGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "hud/alarms/AlarmGroup.h"
#include "player/PlayerInfo.h"
#include "social/PartyMember.h"
#include "social/PartyPlayerInfoWidget.h"
#include "social/PartySystem.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerSearchGroup.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::PartySystem;

namespace UI {

REFLECT_COMPONENT(PartyGroup, UIBase,
                  FIELDS(_partyName, _partyCount, _noPartyLabel, _scrollView, _makeParty, _acceptParty, _rejectParty,
                         _leaveParty, _electLeader, _inviteParty),
                  CALLS())

namespace {

// Takes what the cache holds and waits for nothing, so an unknown player has the name of the empty
// record.
const std::string& NameOf(const std::string& entityId) {
    return PlayerInfoManager::GetCachedPlayerInfoOrEmpty(entityId).Name;
}
}

void PartyGroup::OnFirstFrame() {
    _view = &_scrollView->Initialize<MemberPtr, PartyPlayerInfoWidget>(
        [this](PartyPlayerInfoWidget& place, const MemberPtr& member) {
            constexpr int Narrowest = 220;
            // Each place gets an equal share of the view, less the margin. If there were 4 places,
            // a view of 1000 and a margin of 10 would give 240; a view of 800 would give 190,
            // which is raised to 220, and the row becomes longer than the view.
            const int share = static_cast<int>(_scrollView->ViewLength()) / MaxPartyCount - _scrollView->Margin();
            place.SetWidth(std::max(Narrowest, share));
            place.Set(member, _electsLeader);
        },
        [this](PartyPlayerInfoWidget& place) {
            using ActionMode = PartyPlayerInfoWidget::ActionMode;
            place.Kicked.Add(*this, &PartyGroup::Kick);
            place.EmptyClicked.Add(*this, &PartyGroup::InviteParty);
            place.ButtonClicked.Add(*this, [this](const std::string& id, ActionMode mode) {
                // One button serves two purposes. Any mode but ElectLeader withdraws the
                // invitation of that player.
                if (mode == ActionMode::ElectLeader)
                    Elect(id);
                else
                    PartySystem::Instance().CancelPartyInvitation(id);
            });
        });
    auto& party = PartySystem::Instance();
    // While the window is closed nothing is drawn; TryOpen catches up.
    party.MembersUpdated.Add(*this, [this] {
        if (IsOpened())
            Refresh();
    });
    party.Invited.Add(*this, &PartyGroup::OnInvited);
    _makeParty->Clicked.Add(*this, [] {
        SoundManager::PlayEvent("ui_party_create");
        PartySystem::Instance().MakeParty();
    });
    _acceptParty->Clicked.Add(*this, [] { PartySystem::Instance().JoinIntoParty(); });
    _rejectParty->Clicked.Add(*this, [] { PartySystem::Instance().RejectPartyInvitation(); });
    _leaveParty->Clicked.Add(*this, &PartyGroup::Leave);
    _electLeader->Clicked.Add(*this, [this] {
        // A suppressed button must not start the mode, as there would be nobody to elect.
        if (_electLeader->Suppressed())
            return;
        _electsLeader = !_electsLeader;
        _electLeader->SetSelected(_electsLeader);
        // Only the places are drawn anew. Refresh would switch the mode off again at once.
        ShowPlaces();
    });
    _inviteParty->Clicked.Add(*this, &PartyGroup::InviteParty);
}

bool PartyGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    PartySystem::Instance().GetParty();
    // Draws what is known at this moment; a later MembersUpdated draws it again.
    Refresh();
    return true;
}

void PartyGroup::Refresh() {
    const auto& party = PartySystem::Instance();
    // An invited player counts as neither without a party nor in one, so he sees only the buttons
    // to accept and to reject.
    const bool isIn = !party.NotInParty() && !party.IsInvited();
    _makeParty->Object().SetActive(party.NotInParty());
    _acceptParty->Object().SetActive(party.IsInvited());
    _rejectParty->Object().SetActive(party.IsInvited());
    _leaveParty->Object().SetActive(isIn);
    _inviteParty->Object().SetActive(isIn && party.IsLeader());
    // Every refresh ends the election, since the members it was offering may have changed.
    _electsLeader = false;
    _electLeader->SetSelected(false);
    _electLeader->Object().SetActive(isIn && party.IsLeader());
    // It takes a member who has accepted and does not lead already. A leader whose invitations are
    // all still open can elect nobody.
    _electLeader->SetSuppressed(std::ranges::none_of(
        party.Members(), [](const MemberPtr& member) { return member->IsAccepted && !member->IsLeader; }));
    _inviteParty->SetSuppressed(party.MemberCount() >= MaxPartyCount);
    if (isIn)
        _noPartyLabel->SetText("");
    else if (party.IsInvited())
        _noPartyLabel->SetText(
            T::_("<em>{0}</em> 님이 파티에 초대하셨습니다.\n[size=22][FFFFFF90]파티 초대에 응답하기 "
                 "전까지는 새로운 파티를 만들 수 없습니다.[/size]",
                 party.LeaderName()));
    else
        _noPartyLabel->SetText(
            T::_("파티를 생성하고 파티원을 초대할 수 있습니다.\n[size=22][FFFFFF90]무법섬에서 같은 "
                 "파티원은 서로 공격할 수 없습니다.[/size]"));
    _partyName->SetText(isIn ? T::_("<em>{0}</em>의 파티", party.LeaderName()) : std::string());
    _partyCount->SetText(isIn ? T::Format("[E8E5DFDF]{0} / [74716A]{1}", party.MemberCount(), MaxPartyCount)
                              : std::string());
    ShowPlaces();
}

// All places, the free ones behind the others. They share the row; on a narrow screen it scrolls.
void PartyGroup::ShowPlaces() {
    const auto& party = PartySystem::Instance();
    const bool isIn = !party.NotInParty() && !party.IsInvited();
    std::vector<MemberPtr> places = isIn ? party.Members() : std::vector<MemberPtr>();
    // The added entries are null pointers, and these are the free places. Two members with room
    // for four give two nulls. The maximum keeps a longer list from being cut.
    if (isIn)
        places.resize(std::max<std::size_t>(places.size(), MaxPartyCount));
    _view->SetList(std::move(places));
    _scrollView->Reposition(true);
}

void PartyGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        ShowPlaces();
}

void PartyGroup::OnInvited() {
    SoundManager::PlayEvent("ui_notice_pop_up_party");
    if (HasOpendUI())  // else the HUD asks him
        UI::Alarm::AlarmGroup::ShowAlarm(
            T::_("<em>{0}</em>님이 파티에 초대 하셨습니다", PartySystem::Instance().LeaderName()), "icon_mainhud_party",
            5, [this] { Open(); });
}

void PartyGroup::InviteParty() {
    const auto& party = PartySystem::Instance();
    // Checked here again, because a click on an empty place comes this way too and does not pass
    // the suppressed button. With 3 of 4 places taken, one player may be picked.
    const int free = MaxPartyCount - party.MemberCount();
    auto* search = UIManager::FindScript<PlayerSearchGroup>();
    if (free < 1 || !search)
        return;
    std::vector<std::string> members;
    for (const MemberPtr& member : party.Members())
        members.push_back(member->EntityId);
    SoundManager::PlayEvent("ui_party_invite_01");
    // The search is told how many may be picked, and the answer sends one invitation for each id.
    search->OpenForMultiple(free, true, std::move(members), [](const std::vector<std::string>& picked) {
        SoundManager::PlayEvent("ui_party_invite_02");
        for (const std::string& id : picked)
            PartySystem::Instance().InviteIntoParty(id);
    });
}

void PartyGroup::Leave() {
    // Nothing is sent until he agrees, and the window itself changes only when the members are
    // reported anew.
    UIManager::MessageBox()->Show(T::_("파티를 떠나시겠습니까??"), [](bool isSure) {
        if (isSure)
            PartySystem::Instance().LeaveParty();
    });
}

void PartyGroup::Kick(const std::string& entityId) {
    UIManager::MessageBox()->Show(T::_("<em>{0}</em>{0:-을} 파티에서 추방하시겠습니까?", NameOf(entityId)),
                                  [entityId](bool isSure) {
                                      if (isSure)
                                          PartySystem::Instance().KickMember(entityId);
                                  });
}

// Leaves the election mode on, so after a no he can pick another member straight away.
void PartyGroup::Elect(const std::string& entityId) {
    UIManager::MessageBox()->Show(T::_("<em>{0}</em>에게 파티장을 위임하시겠습니까?", NameOf(entityId)),
                                  [entityId](bool isSure) {
                                      if (isSure)
                                          PartySystem::Instance().ElectPartyLeader(entityId);
                                  });
}
}
