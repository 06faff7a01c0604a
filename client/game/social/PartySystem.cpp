/*
 * Mirrors the party on the server. Requests only send messages; nothing here changes until a Party
 * message arrives, from which OnParty rebuilds the whole member list and raises the signals. In
 * between, PartierStatus messages and avatars that appear or disappear are passed on to the member
 * they concern, found by entity id.
 */
#include "social/PartySystem.h"

#include <algorithm>

#include "core/Session.h"
#include "messages/social/Party.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "social/PartyMember.h"
#include "ui/PlayerText.h"

namespace Logic {

PartySystem::PartySystem() = default;
PartySystem::~PartySystem() = default;

void PartySystem::OnCreate() {
    Connections::Frontend().On<Messages::Party>(*this, &PartySystem::OnParty);
    Connections::Radiotower().On<Messages::PartierStatus>(*this, &PartySystem::OnPartierStatus);
    Session::AddOnReady(*this, &PartySystem::GetParty);
    Session::MainSceneLoaded.Add(*this, &PartySystem::ListenToPlayers);
}

// A member made while his avatar is already there fetches it in his constructor; these signals
// cover avatars that come and go afterwards.
void PartySystem::ListenToPlayers() {
    if (!PlayerManager::Exist())
        return;
    PlayerManager& players = *PlayerManager::Instance();
    players.PlayerAppeared.Add(*this, [this](PlayerBehavior& player) {
        if (Party::Member* member = Find(player.EntityId))
            member->SetPlayer(&player);
    });
    players.PlayerDisappeared.Add(*this, [this](PlayerBehavior& player) {
        if (Party::Member* member = Find(player.EntityId))
            member->SetPlayer(nullptr);
    });
}

Party::Member* PartySystem::Find(std::string_view entityId) const {
    const auto found = std::ranges::find(_partyMembers, entityId, [](const auto& member) { return member->EntityId; });
    return found == _partyMembers.end() ? nullptr : found->get();
}

// Members are replaced, not updated, so whoever keeps a pointer to an old one holds a member that
// gets no further status.
void PartySystem::OnParty(const Messages::Party& party) {
    _partyMembers.clear();
    _leaderEntityId.clear();
    _leaderName.clear();
    // Remembers the old state so that Invited is raised once: a second message with the invitation
    // still open finds wasInvited true and stays silent.
    const bool wasInvited = std::exchange(_isInvited, false);
    if (party.Info) {
        _leaderEntityId = party.Info->LeaderStatus.EntityId;
        _leaderName = PlayerText(party.Info->LeaderRadioId.Name);
        _partyMembers.push_back(std::make_shared<Party::Member>(party.Info->LeaderStatus, true, true));
        for (const auto& [status, isAccepted] : party.Info->MemberStatus) {
            _partyMembers.push_back(std::make_shared<Party::Member>(status, false, isAccepted));
            _isInvited |= !isAccepted && status.EntityId == Session::PlayerId;
        }
    }
    // Needs the filled list, and comes before the signals so that listeners find everything up to
    // date.
    _isAcceptedInParty = IsInParty(Session::PlayerId, true);
    MembersUpdated();
    if (_isInvited && !wasInvited)
        Invited();
}

void PartySystem::OnPartierStatus(const Messages::PartierStatus& status) {
    if (Party::Member* member = Find(status.EntityId))
        member->SetStatus(status);
}

bool PartySystem::IsLeader() const {
    // Without a party the leader id is empty, and would equal a PlayerId that is empty, too.
    return !_leaderEntityId.empty() && _leaderEntityId == Session::PlayerId;
}

bool PartySystem::IsInParty(std::string_view entityId, bool checkAccepted) const {
    const Party::Member* member = Find(entityId);
    return member && (member->IsAccepted || !checkAccepted);
}

// Somebody who was invited and has not answered is already in the list, so this is false for him
// as well.
bool PartySystem::CanInvite(std::string_view entityId) const {
    return (NotInParty() || IsLeader()) && !Find(entityId);
}

void PartySystem::GetParty() {
    Connections::Frontend().Send(Messages::GetParty{});
}

void PartySystem::MakeParty() {
    Connections::Frontend().Send(Messages::MakeParty{});
}

void PartySystem::InviteIntoParty(const std::string& entityId) {
    if (NotInParty() || IsLeader())
        Connections::Frontend().Send(Messages::InviteIntoParty{entityId});
}

void PartySystem::CancelPartyInvitation(const std::string& entityId) {
    // The same message as RejectPartyInvitation sends, told apart by the id it carries.
    Connections::Frontend().Send(Messages::RejectPartyInvitation{entityId});
}

void PartySystem::JoinIntoParty() {
    Connections::Frontend().Send(Messages::JoinIntoParty{});
}

void PartySystem::RejectPartyInvitation() {
    Connections::Frontend().Send(Messages::RejectPartyInvitation{});
}

void PartySystem::LeaveParty() {
    Connections::Frontend().Send(Messages::LeaveParty{});
}

void PartySystem::KickMember(const std::string& entityId) {
    Connections::Frontend().Send(Messages::KickPartyMember{entityId});
}

void PartySystem::ElectPartyLeader(const std::string& entityId) {
    Connections::Frontend().Send(Messages::ElectPartyLeader{entityId});
}
}
