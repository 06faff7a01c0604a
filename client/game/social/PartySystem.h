#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace Messages {
struct PartierStatus;
struct Party;
}
class PlayerBehavior;

namespace Logic {
namespace Party {
class Member;
}

// The party that the player belongs to, as the server last told it. What the player asks for shows in the next telling;
// how the members are changes without an event.
class PartySystem : public GameSystem<PartySystem> {
public:
    PartySystem();
    ~PartySystem() override;

    engine::Signal<> Invited;  // somebody wants the player in his party
    engine::Signal<> MembersUpdated;

    // The leader first. Those who were invited and have not answered count, too.
    const std::vector<std::shared_ptr<Party::Member>>& Members() const { return _partyMembers; }
    int MemberCount() const { return static_cast<int>(_partyMembers.size()); }
    bool NotInParty() const { return _partyMembers.empty(); }
    const std::string& LeaderName() const { return _leaderName; }
    bool IsLeader() const;  // the player leads it
    bool IsInvited() const { return _isInvited; }
    bool IsAcceptedInParty() const { return _isAcceptedInParty; }
    bool IsInParty(std::string_view entityId, bool checkAccepted) const;
    bool CanInvite(std::string_view entityId) const;

    void GetParty();
    void MakeParty();
    void InviteIntoParty(const std::string& entityId);
    void CancelPartyInvitation(const std::string& entityId);
    void JoinIntoParty();
    void RejectPartyInvitation();
    void LeaveParty();
    void KickMember(const std::string& entityId);
    void ElectPartyLeader(const std::string& entityId);

    void OnCreate() override;

private:
    Party::Member* Find(std::string_view entityId) const;
    void OnParty(const Messages::Party& party);
    void OnPartierStatus(const Messages::PartierStatus& status);
    void ListenToPlayers();

    std::vector<std::shared_ptr<Party::Member>> _partyMembers;
    std::string _leaderEntityId;
    std::string _leaderName;
    bool _isInvited = false;
    bool _isAcceptedInParty = false;
};
}
