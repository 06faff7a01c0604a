/*
 * Answers the messages by which players befriend each other, play emoticons, form parties and
 * write on the pinboard. The constructor registers the handlers on the server, and the On...
 * overrides add what happens on entering, polling, touching and on certain deeds. Friendships and
 * requests live in the server's Society, one record for each person, so a change between two
 * people has to touch both records. Parties live in _parties, and OnPoll copies them into Society
 * every two seconds. Whoever has no session is skipped when messages go out, while the stored
 * state changes all the same. Inhabitants answer through delayed calls that look everything up
 * again, since the state may have changed meanwhile.
 */
#include "testservers/rules/SocialRules.h"

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "gamedata/Social.h"
#include "messages/social/Emotions.h"
#include "messages/social/Friends.h"
#include "messages/social/Pinboard.h"
#include "messages/social/Timeline.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Society.h"
#include "testservers/World.h"
#include "testservers/rules/SurvivalRules.h"

using R7Network::PacketHeader;
using Shared::Player::FriendType;

namespace TestServers {
namespace {
// The delay before an inhabitant accepts, for friend requests and party invitations alike. The
// player can still take either back within it.
constexpr double SecondsToAnswer = 3;
constexpr double SecondsUntilFirstRequest = 40;
}

// The handlers registered here capture this, so the object has to live as long as the server may
// call them.
SocialRules::SocialRules(GameServer& server, SurvivalRules& bodies) : _server(server), _bodies(bodies) {
    AnswerFriends();
    AnswerEmotions();
    AnswerParties();
    _server.On<Messages::WriteToRegionPinboard>([this](Session& session, const Messages::WriteToRegionPinboard& note,
                                                       const PacketHeader& header) {
        const auto& society = *_server.Society;
        _server.Society->Notes.Contents.push_back({note.Content,
                                                   {society.FreqOf(session.PlayerId), society.NameOf(session.PlayerId)},
                                                   session.PlayerId,
                                                   _server.Now()});
        session.Send(Messages::OK{}, header.Seq);
    });
}

// Fills in the name and the personal interactions only for somebody other than the toucher: an
// inhabitant, or an entity the server holds a look for. For anything else the name stays as the
// caller passed it.
void SocialRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    using InteractionData::Interaction;
    const bool isInhabitant = std::ranges::any_of(
        _server.Society->Inhabitants, [&](const Inhabitant& one) { return one.Player.EntityId == touch.EntityId; });
    if (touch.EntityId != session.PlayerId && (isInhabitant || _server.Looks.contains(touch.EntityId))) {
        touched.EntityId = touch.EntityId;
        touched.EntityName = {_server.Society->NameOf(touch.EntityId)};
        for (const Interaction verb : {Interaction::GetProfile, Interaction::Whisper})
            touched.Interactions.push_back(static_cast<int>(verb));
        // The pointers lead into _parties, so comparing them tells whether both belong to the same
        // party. Without a party, the one touched can be invited; in the toucher's own party, he
        // cannot. Somebody in a different party still gets the entry, and the InviteIntoParty
        // handler then refuses.
        if (const Party* party = PartyOf(touch.EntityId); !party || party != PartyOf(session.PlayerId))
            touched.Interactions.push_back(static_cast<int>(Interaction::InviteIntoParty));
    }
    constexpr int PinboardType = 6046;
    if (touch.EntityType == PinboardType)
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::ReadPinboard));
}

// Only a player with neither friends nor open requests is approached, and the one who approaches
// him is the last inhabitant in the list.
void SocialRules::OnEnter(Session& session) {
    const auto& people = _server.Society->Inhabitants;
    Messages::Social& social = _server.Society->Of(session.PlayerId);
    if (people.empty() || !social.ReceivedFriendRequests.empty() || !social.FriendEntities.empty())
        return;
    const std::string friendly = people.back().Player.EntityId;
    // The id and the name are captured by value, because the session may be gone when the call
    // comes 40 seconds later.
    _server.InSeconds(SecondsUntilFirstRequest, [this, id = session.PlayerId, friendly] {
        // The record is fetched afresh: in the meantime the two may have become friends, or
        // another request may have come in, and then this one is dropped.
        Messages::Social& now = _server.Society->Of(id);
        if (now.FriendEntities.Contains(friendly) || !now.ReceivedFriendRequests.empty())
            return;
        // Stored before the session is looked up, so that a player who has left still finds the
        // request in his record later.
        now.ReceivedFriendRequests.push_back(friendly);
        if (Session* player = SessionOf(id))
            player->Send(Messages::FriendRequested{friendly});
    });
}

// Rebuilds the party data in Society from _parties, at most once in two seconds. Readers of
// PartyNews and Parties may therefore lag behind a change by that long, or until the next poll
// after it.
void SocialRules::OnPoll() {
    constexpr double SecondsBetweenStatuses = 2;
    if (_server.Now() >= _nextStatusAt) {
        _nextStatusAt = _server.Now() + SecondsBetweenStatuses;
        // Both maps are emptied first; otherwise whoever has left a party would keep his old
        // entry.
        _server.Society->PartyNews.clear();
        _server.Society->Parties.clear();
        for (const Party& party : _parties) {
            std::vector<Messages::PartierStatus> statuses{StatusOf(party.Leader)};
            for (const auto& [id, isAccepted] : party.Members)
                statuses.push_back(StatusOf(id));
            // News goes to the invited as well, but only those who have accepted count as
            // belonging to the party below. With leader A, B accepted and C invited, PartyNews
            // holds all three statuses under A, B and C, while Parties holds A to A and B to A.
            for (const Messages::PartierStatus& status : statuses)
                _server.Society->PartyNews[status.EntityId] = statuses;
            _server.Society->Parties[party.Leader] = party.Leader;
            for (const auto& [id, isAccepted] : party.Members)
                if (isAccepted)
                    _server.Society->Parties[id] = party.Leader;
        }
    }
}

Session* SocialRules::SessionOf(const std::string& playerId) const {
    return _server.SessionOf(playerId);
}

// Sends the whole record, not the change. It does nothing for somebody without a session.
void SocialRules::SendSocial(const std::string& playerId) {
    if (Session* player = SessionOf(playerId))
        player->Send(_server.Society->Of(playerId));
}

// Whatever one of the two has asked the other.
void SocialRules::ForgetRequests(const std::string& one, const std::string& other) {
    // Clears one side's record. It runs once for each direction, because a request stands as sent
    // with one and as received with the other. Erasing what is not there does no harm, so callers
    // need not check first.
    const auto forget = [this](const std::string& id, const std::string& about) {
        Messages::Social& social = _server.Society->Of(id);
        std::erase(social.SentFriendRequests, about);
        std::erase(social.ReceivedFriendRequests, about);
    };
    forget(one, other);
    forget(other, one);
}

// He answers whoever has asked him.
void SocialRules::Befriend(Session& session, const std::string& asker, std::uint32_t request) {
    // This comes before the record is sent below, so that the client does not see the asker both
    // as a friend and as an open request.
    ForgetRequests(session.PlayerId, asker);
    Messages::Social& own = _server.Society->Of(session.PlayerId);
    own.FriendEntities[asker] = FriendType::JustFriend;
    session.Send(own, request);
    // Each side keeps its own type for the other, and both begin as JustFriend. SetFriendType
    // later changes one side only.
    _server.Society->Of(asker).FriendEntities[session.PlayerId] = FriendType::JustFriend;
    SendSocial(asker);
    if (Session* other = SessionOf(asker))
        other->Send(Messages::FriendRequestAccepted{session.PlayerId});
}

void SocialRules::AnswerFriends() {
    // The return type is spelled out to give a reference; without it the lambda would return a
    // copy and the handlers' changes would be lost. The handlers take the lambda itself by value,
    // since it ends with this method.
    const auto social = [this](const Session& session) -> Messages::Social& {
        return _server.Society->Of(session.PlayerId);
    };
    _server.On<Messages::GetSocial>([=](Session& session, const Messages::GetSocial&, const PacketHeader& header) {
        session.Send(social(session), header.Seq);
    });
    _server.On<Messages::RequestFriend>(
        [=, this](Session& session, const Messages::RequestFriend& request, const PacketHeader& header) {
            // A reference into the stored record, so the push_back further down changes what the
            // reply then shows.
            auto& sent = social(session).SentFriendRequests;
            // Asking oneself is refused with the same words as asking a friend.
            if (request.EntityId == session.PlayerId || social(session).FriendEntities.Contains(request.EntityId))
                return session.Refuse("이미 친구입니다.", header.Seq);
            if (std::ranges::count(sent, request.EntityId) > 0)
                return session.Refuse("이미 친구 신청을 보냈습니다.", header.Seq);
            // If the other has already asked, no second request is made: the two become friends at
            // once, and Befriend sends the reply.
            if (std::ranges::count(social(session).ReceivedFriendRequests, request.EntityId) > 0)
                return Befriend(session, request.EntityId, header.Seq);  // both want it
            sent.push_back(request.EntityId);
            session.Send(social(session), header.Seq);
            // The check comes after the reply, so a blocked player sees his request as sent, like
            // any other. It stays in his record until he cancels it, and the other is neither told
            // nor given an entry.
            if (std::ranges::count(_server.Society->Of(request.EntityId).BlockedEntityIds, session.PlayerId) > 0)
                return;  // who wants to hear nothing of him
            // A known player decides for himself: the request is stored with him and announced if
            // he has a session. For others the server answers below.
            if (_server.Society->Players.contains(request.EntityId)) {
                _server.Society->Of(request.EntityId).ReceivedFriendRequests.push_back(session.PlayerId);
                if (Session* other = SessionOf(request.EntityId))
                    other->Send(Messages::FriendRequested{session.PlayerId});
                return;  // who is away answers when he comes back
            }
            _server.InSeconds(SecondsToAnswer, [this, id = session.PlayerId, friendId = request.EntityId] {
                Messages::Social& now = _server.Society->Of(id);
                // Nothing erased means that the request was cancelled during the three seconds,
                // and then no friendship follows.
                if (std::erase(now.SentFriendRequests, friendId) == 0)
                    return;
                // Only the player's side is written here; Befriend, between two players, writes
                // both.
                now.FriendEntities[friendId] = FriendType::JustFriend;
                if (Session* player = SessionOf(id))
                    player->Send(Messages::FriendRequestAccepted{friendId});
                SendSocial(id);
            });
        });
    _server.On<Messages::AcceptFriendRequest>(
        [=, this](Session& session, const Messages::AcceptFriendRequest& request, const PacketHeader& header) {
            // The asker may have cancelled, which removes the entry here too through
            // ForgetRequests. Accepting without this check would make friends of people who never
            // asked.
            if (std::ranges::count(social(session).ReceivedFriendRequests, request.EntityId) == 0)
                return session.Refuse("이미 취소된 신청입니다.", header.Seq);
            Befriend(session, request.EntityId, header.Seq);
        });
    _server.On<Messages::RefuseFriendRequest>(
        [=, this](Session& session, const Messages::RefuseFriendRequest& request, const PacketHeader& header) {
            // Refusing and cancelling come to the same thing: the request goes from both records,
            // and both sides get their new record. ForgetRequests works in both directions, so it
            // does not matter who had asked.
            ForgetRequests(session.PlayerId, request.EntityId);
            session.Send(social(session), header.Seq);
            SendSocial(request.EntityId);
        });
    _server.On<Messages::CancelFriendRequest>(
        [=, this](Session& session, const Messages::CancelFriendRequest& request, const PacketHeader& header) {
            ForgetRequests(session.PlayerId, request.EntityId);
            session.Send(social(session), header.Seq);
            SendSocial(request.EntityId);
        });
    _server.On<Messages::RemoveFriend>(
        [=, this](Session& session, const Messages::RemoveFriend& request, const PacketHeader& header) {
            // Friendship ends on both sides at once; the other gets his new record without a
            // separate notice.
            social(session).FriendEntities.Remove(request.EntityId);
            session.Send(social(session), header.Seq);
            _server.Society->Of(request.EntityId).FriendEntities.Remove(session.PlayerId);
            SendSocial(request.EntityId);
        });
    _server.On<Messages::SetFriendType>(
        [=](Session& session, const Messages::SetFriendType& request, const PacketHeader& header) {
            // Find gives a pointer into the record, or null for somebody who is no friend. Then
            // nothing changes, and the reply shows the record as it is.
            if (FriendType* type = social(session).FriendEntities.Find(request.EntityId))
                *type = request.Type;
            session.Send(social(session), header.Seq);
        });
    _server.On<Messages::GetMyFriendType>(
        [this](Session& session, const Messages::GetMyFriendType& request, const PacketHeader& header) {
            // Looks into the other's record, not the asker's own: the answer is what the asker is
            // to him, and Invalid if he has no entry.
            const auto& friends = _server.Society->Of(request.EntityId).FriendEntities;
            session.Send(Messages::FriendType{friends.Get(session.PlayerId, FriendType::Invalid)}, header.Seq);
        });
}

void SocialRules::TellEmotions(Session& session) {
    // Read on the first call and kept for the life of the process, so later changes to the asset
    // show only after a restart.
    static const auto emotions = World::Read<Yaml::Emotions>("/assets/emotions");
    Messages::AvailableEmotions available;
    for (const Yaml::Emoticon& emoticon : emotions.Emoticons)
        available.Emoticons.push_back(emoticon.Id);
    // A motion is available if it is free, costs at most 30 mileage or has been learned. One at 30
    // is open to everybody; one at 31 has to be learned first.
    for (const auto& [key, motion] : emotions.Motions)
        if (motion.Free || motion.PaybackMileage <= 30 || _server.Things().Of(session).Motions.contains(key))
            available.Motions.push_back(key);
    session.Send(available);
}

// A newly learned motion changes the list, so it is sent again without being asked for.
void SocialRules::OnDeed(Session& session, const std::string& deed, const std::string&) {
    if (deed == "learn_motion")
        TellEmotions(session);
}

void SocialRules::AnswerEmotions() {
    _server.On<Messages::GetAvailableEmotions>([this](Session& session, const Messages::GetAvailableEmotions&,
                                                      const PacketHeader&) { TellEmotions(session); });
    _server.On<Messages::PlayEmoticon>(
        [this](Session& session, const Messages::PlayEmoticon& message, const PacketHeader&) {
            // The id comes from the session, not from the message, so nobody can play an emoticon
            // in another's name. The player gets his own back as well as those around him.
            session.Send(Messages::PlayEmoticon{session.PlayerId, message.EmoticonId});
            for (Session* other : _server.Around(session.PlayerId))
                other->Send(Messages::PlayEmoticon{session.PlayerId, message.EmoticonId});
            _server.Did(session, "greet");
        });
    _server.On<Messages::GetTimelineOption>(
        [this](Session& session, const Messages::GetTimelineOption&, const PacketHeader& header) {
            // Undisturbed holds those who have switched the notifications off, hence the negation.
            // Whoever has never set the option is not in it and gets true.
            session.Send(Messages::TimelineOption{!_server.Undisturbed.contains(session.PlayerId)}, header.Seq);
        });
    _server.On<Messages::SetTimelineOption>(
        [this](Session& session, const Messages::SetTimelineOption& option, const PacketHeader& header) {
            if (option.EstateNotification)
                _server.Undisturbed.erase(session.PlayerId);
            else
                _server.Undisturbed.insert(session.PlayerId);
            session.Send(Messages::OK{}, header.Seq);
        });
}

// An open invitation counts as being in a party, so callers that need a real member must check the
// flag too. The pointer leads into _parties and is valid only until a party is added or removed;
// null means no party.
SocialRules::Party* SocialRules::PartyOf(const std::string& playerId) {
    for (Party& party : _parties)
        if (party.Leader == playerId ||
            std::ranges::any_of(party.Members, [&](const auto& member) { return member.first == playerId; }))
            return &party;
    return nullptr;
}

// With a session, health and energy come from the real body, which StateOf creates if need be.
// Everybody else shows fixed values, 74 and 52 of 100. The level falls back to 1 for those Society
// does not find, and the tile to the entry point for those without a known place.
Messages::PartierStatus SocialRules::StatusOf(const std::string& id) const {
    constexpr double StatusIsGoodFor = 3600;
    const Inhabitant* person = _server.Society->Find(id);
    const bool isPlayer = SessionOf(id);
    const double now = _server.Now();
    engine::Vec2 health{74, 100}, energy{52, 100};
    if (isPlayer) {
        const Messages::Survival body = _bodies.StateOf(id);
        const GaugePtr stamina = body.Gauges.Get("stamina");
        health = {body.Life->Get(now), body.Life->RealMax()};
        energy = {stamina->Get(now), stamina->RealMax()};
    }
    Point2 tile = _server.EntryPoint;
    if (const auto place = _server.Places.find(id); place != _server.Places.end())
        tile = TileAt(place->second.Position);
    return {.EntityId = id,
            .RegionId = _server.RegionOf(id).Id,
            .Tile = tile,
            .Health = health,
            .Energy = energy,
            .Level = person ? person->Player.Level : 1,
            .IsOnline = isPlayer || (person && person->Online),
            .ExpiresAt = now + StatusIsGoodFor};
}

// Null gives an empty message, which is how a client is told that it has no party.
Messages::Party SocialRules::Describe(const Party* party) const {
    if (!party)
        return {};
    Messages::PartyInfo info{
        .LeaderRadioId = {_server.Society->NameOf(party->Leader), _server.Society->FreqOf(party->Leader)},
        .LeaderStatus = StatusOf(party->Leader)};
    for (const auto& [id, isAccepted] : party->Members)
        info.MemberStatus.push_back({StatusOf(id), isAccepted});
    return {party->Leader, info};
}

// The description is made once and goes to the invited too, whose flag is still false; this is how
// they learn of the invitation.
void SocialRules::SendParty(const Party& party) {
    const Messages::Party described = Describe(&party);
    if (Session* leader = SessionOf(party.Leader))
        leader->Send(described);
    for (const auto& [id, isAccepted] : party.Members)
        if (Session* member = SessionOf(id))
            member->Send(described);
}

// Serves leaving, being kicked and turning down an invitation. A leader who goes is followed by
// the first member who has accepted; if there is none, the party ends.
void SocialRules::Leave(const std::string& playerId) {
    Party* party = PartyOf(playerId);
    if (!party)
        return;
    std::erase_if(party->Members, [&](const auto& member) { return member.first == playerId; });
    if (party->Leader == playerId) {
        // The new leader has to be taken out of Members, since the leader is not listed there.
        // From leader A with B invited and C accepted, A's leaving makes C leader with B still
        // invited. Had there been only B, the leader would be empty and the party would end.
        const auto next = std::ranges::find_if(party->Members, [](const auto& member) { return member.second; });
        party->Leader = next == party->Members.end() ? std::string() : next->first;
        if (next != party->Members.end())
            party->Members.erase(next);
    }
    std::vector<std::string> gone{playerId};
    if (party->Leader.empty()) {  // with him go his invitations
        // The names are collected before the party is erased, because the pointer is no longer
        // valid afterwards.
        for (const auto& [id, isAccepted] : party->Members)
            gone.push_back(id);
        std::erase_if(_parties, [](const Party& other) { return other.Leader.empty(); });
    } else {
        SendParty(*party);
    }
    for (const std::string& id : gone)
        if (Session* player = SessionOf(id))
            player->Send(Messages::Party{});
}

void SocialRules::AnswerParties() {
    _server.On<Messages::GetParty>([this](Session& session, const Messages::GetParty&, const PacketHeader&) {
        session.Send(Describe(PartyOf(session.PlayerId)));
    });
    _server.On<Messages::MakeParty>([this](Session& session, const Messages::MakeParty&, const PacketHeader&) {
        // Whoever is already in a party, even if only invited, gets that one sent again instead of
        // a second.
        if (!PartyOf(session.PlayerId))
            _parties.push_back({session.PlayerId, {}});
        SendParty(*PartyOf(session.PlayerId));
    });
    _server.On<Messages::InviteIntoParty>(
        [this](Session& session, const Messages::InviteIntoParty& invitation, const PacketHeader& header) {
            const std::string invitee = invitation.InviteeEntityId;
            // One open invitation is enough to be refused, so nobody is in two parties through
            // this handler.
            if (PartyOf(invitee))
                return session.Refuse("이미 파티에 있는 사람입니다.", header.Seq);
            if (!PartyOf(session.PlayerId))
                _parties.push_back({session.PlayerId, {}});
            // Fetched only after the push_back above, which may move the parties in memory.
            Party& party = *PartyOf(session.PlayerId);
            // Also stops a player who is himself only invited: his party is then the one that
            // invited him.
            if (party.Leader != session.PlayerId)
                return session.Refuse("파티장만 초대할 수 있습니다.", header.Seq);
            party.Members.emplace_back(invitee, false);
            SendParty(party);
            // An inhabitant without a session accepts by himself after a moment; a player has to
            // send JoinIntoParty.
            if (_server.Society->Find(invitee) && !SessionOf(invitee))
                _server.InSeconds(SecondsToAnswer, [this, invitee] {
                    if (Party* joined = PartyOf(invitee)) {
                        // The flag is only ever switched on, and only for the one with this id;
                        // the others keep theirs.
                        for (auto& [id, isAccepted] : joined->Members)
                            isAccepted |= id == invitee;
                        SendParty(*joined);
                    }
                });
        });
    _server.On<Messages::JoinIntoParty>([this](Session& session, const auto&, const PacketHeader& header) {
        Party* party = PartyOf(session.PlayerId);
        // The invitation has been withdrawn, or the party has ended, since the client showed it.
        if (!party)
            return session.Refuse("이미 취소된 초대입니다.", header.Seq);
        for (auto& [id, isAccepted] : party->Members)
            isAccepted |= id == session.PlayerId;
        SendParty(*party);
    });
    _server.On<Messages::RejectPartyInvitation>(
        [this](Session& session, const Messages::RejectPartyInvitation& message, const PacketHeader&) {
            // Without an id the player turns down his own invitation; with one, the leader takes
            // back an invitation he has sent.
            const std::string invitee = message.InviteeEntityId.value_or(session.PlayerId);
            const Party* party = PartyOf(invitee);
            const bool isInvited = party && std::ranges::count(party->Members, std::pair(invitee, false)) > 0;
            if (isInvited && (invitee == session.PlayerId || party->Leader == session.PlayerId))
                Leave(invitee);  // who has joined meanwhile stays
        });
    _server.On<Messages::LeaveParty>(
        [this](Session& session, const Messages::LeaveParty&, const PacketHeader&) { Leave(session.PlayerId); });
    _server.On<Messages::KickPartyMember>(
        [this](Session& session, const Messages::KickPartyMember& message, const PacketHeader&) {
            const Party* party = PartyOf(message.MemberEntityId);
            // Only the leader may do this. If he names himself, he leaves like anybody else and
            // the lead passes on.
            if (party && party->Leader == session.PlayerId)
                Leave(message.MemberEntityId);
        });
    _server.On<Messages::ElectPartyLeader>(
        [this](Session& session, const Messages::ElectPartyLeader& message, const PacketHeader&) {
            Party* party = PartyOf(session.PlayerId);
            if (!party || party->Leader != session.PlayerId)
                return;
            for (auto& [id, isAccepted] : party->Members)
                if (id == message.MemberEntityId && isAccepted) {
                    // The swap puts the old leader into the place of the new one, where the flag
                    // is already true. A leading with B accepted becomes B leading with A
                    // accepted. Somebody who is only invited cannot be elected, and then nothing
                    // is sent.
                    std::swap(id, party->Leader);
                    return SendParty(*party);
                }
        });
}
}
