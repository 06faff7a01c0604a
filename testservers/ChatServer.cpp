/*
 * Runs the chat: public channels, conversations among chosen members, and who follows or blocks
 * whom. A client's Tune ties its session to a player id, by which the other handlers know who is
 * speaking. Lines pass through SayToAll or SayIn, which sign them, keep them and send them to the
 * sessions that may hear them, leaving out listeners who blocked the speaker. Poll delivers news
 * that waits in the shared Society and lets one of its inhabitants speak now and then; inhabitants
 * also answer players after a short delay.
 */
#include "testservers/ChatServer.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "messages/social/Chat.h"
#include "messages/social/Clan.h"
#include "net/ProtocolMessages.h"
#include "testservers/Archipelago.h"
#include "testservers/Society.h"

using engine::Concat;
using R7Network::PacketHeader;

namespace TestServers {
namespace {

// Lines kept for each channel; conversations have no such limit here.
constexpr std::size_t LogSize = 50;
constexpr double SecondsBetweenLines = 25;
constexpr double SecondsToAnswer = 2;

bool Contains(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::count(ids, id) > 0;
}

// Wraps around the texts, so turn may grow without end: with 3 texts, turn 5 gives the one at
// index 2. The fallback is static because a reference to it is returned.
const std::string& Pick(const std::vector<std::string>& texts, std::size_t turn) {
    static const std::string Nothing = "...";
    return texts.empty() ? Nothing : texts[turn % texts.size()];
}
}

// The type is written as TestServers::Society because plain Society names the member inside this
// class.
ChatServer::ChatServer(int port) : MessageServer(port), Society(std::make_shared<TestServers::Society>()) {
    On<Messages::Keepalive>([](Session&, const Messages::Keepalive&, const PacketHeader&) {});
    On<Messages::Tune>([this](Session& session, const Messages::Tune& tune, const PacketHeader& header) {
        // Set before anything else here, since the search for his conversations and the news to
        // his followers go by this id.
        session.PlayerId = tune.EntityId;
        Messages::Conversations own;
        for (const auto& conversation : _conversations)
            if (Contains(conversation->EntityIds, session.PlayerId)) {
                // A copy, so that taking out the lines of those he blocked leaves the conversation
                // whole for the other members.
                own._Conversations.push_back(*conversation);
                ForgetBlocked(own._Conversations.back().Messages, session.PlayerId);
            }
        session.Send(own, header.Seq);
        TellFollowers(session.PlayerId, true);
        // Inhabitants count as listeners beside the connected sessions: 3 who are online and 2
        // sessions make 5.
        const auto awake = std::ranges::count_if(Society->Inhabitants, &Inhabitant::Online);
        SendAll(
            Messages::SubscriptionCount{ChannelType::Region, static_cast<std::uint32_t>(awake + std::ssize(Sessions))});
    });
    AnswerChannels();
    AnswerConversations();
    AnswerRelations();
}

ChatServer::~ChatServer() = default;

void ChatServer::Poll() {
    // Sessions may change during the base class's Poll, so this copy is what still knows those
    // that closed in it. Whoever never sent Tune has no id and is passed over, and a player who is
    // already back in another session isn't reported as gone.
    const auto before = Sessions;
    MessageServer::Poll();
    for (const auto& session : before)
        if (!session->IsOpen() && !session->PlayerId.empty() && !SessionOf(session->PlayerId))
            TellFollowers(session->PlayerId, false);
    const double now = Now();
    // Taking the entry out of the map while reading it means that each status is sent once. News
    // for a player without a session stays where it is, as only the ids of connected players are
    // looked up.
    for (const auto& session : Sessions)
        if (const auto news = Society->PartyNews.extract(session->PlayerId))
            for (const Messages::PartierStatus& status : news.mapped())
                session->Send(status);
    // The erase is both test and reset: it removes something only when news was waiting, and the
    // client is then told once that there is something new.
    for (const auto& session : Sessions)
        if (Society->TribeNews.erase(session->PlayerId) > 0)
            session->Send(Messages::ClanInfoUpdated{});
    for (const auto& session : Sessions) {
        if (Society->TribeEffectNews.erase(session->PlayerId) > 0)
            session->Send(Messages::ClanStatusEffectsUpdated{});
        if (Society->TribeRewardNews.erase(session->PlayerId) > 0)
            session->Send(Messages::ClanRewardsUpdated{});
    }

    // Zero means that no time was set yet. The first line comes after 25 / 5 = 5 seconds instead
    // of the full 25.
    if (_nextLineAt == 0)
        _nextLineAt = now + SecondsBetweenLines / 5;
    // With nobody connected the due time isn't moved, so a line that fell due meanwhile is spoken
    // in the first Poll that finds a session.
    if (now < _nextLineAt || Sessions.empty() || Society->Inhabitants.empty())
        return;
    // Moved on before a speaker is sought, so when nobody can speak the next try also waits the
    // full interval.
    _nextLineAt = now + SecondsBetweenLines;
    const std::size_t count = Society->Inhabitants.size();
    for (std::size_t i = 0; i < count; ++i) {
        // The remainder chooses the speaker and the quotient his line, so everybody has a turn
        // before anyone moves on to his next line. With 3 inhabitants, turn 7 is the one at index
        // 1 with his line at index 2. Those passed over use up a turn too, and the loop ends after
        // asking each one once.
        const std::size_t turn = _nextSpeaker++;
        const Inhabitant& speaker = Society->Inhabitants[turn % count];
        if (!speaker.Online || speaker.Lines.empty())
            continue;  // the next one speaks instead
        return SayToAll(ChannelType::Region, LineOf(speaker.Player.EntityId, Pick(speaker.Lines, turn / count)));
    }
}

// Whoever follows a player hears when he comes and goes.
void ChatServer::TellFollowers(const std::string& playerId, bool isOnline) {
    for (const auto& session : Sessions)
        if (Contains(Society->Of(session->PlayerId).FollowingEntityIds, playerId))
            session->Send(Messages::FollowingStatus{playerId, isOnline});
}

// Leaves the speaker's name and frequency empty; SayToAll and SayIn fill them in through Sign.
Messages::Message_ ChatServer::LineOf(const std::string& speaker, const std::string& text) const {
    return {.EntityId = speaker, .Time = Now(), .Body = Messages::RadioTalk{text}};
}

// EntityId must be right before this is called, because name and frequency are looked up by it.
// The time is the server's, whatever the sender wrote. A pin gets the name of its isle, and keeps
// what it had when no isle has that id.
void ChatServer::Sign(Messages::Message_& message) const {
    message.Time = Now();
    message.Speaker = {Society->NameOf(message.EntityId), Society->FreqOf(message.EntityId)};
    if (auto* pin = std::get_if<Messages::RadioPin>(&message.Body))
        if (const Isle* isle = Archipelago::Find(pin->RegionId))
            pin->RegionName = ServerText::MessageId(isle->Name);
}

// What those have said from whom he wants to hear nothing.
void ChatServer::ForgetBlocked(std::vector<Messages::Message_>& lines, const std::string& listener) const {
    // Works in place, so callers pass a copy of a log and never the kept one.
    const auto& blocked = Society->Of(listener).BlockedEntityIds;
    std::erase_if(lines, [&blocked](const Messages::Message_& line) { return Contains(blocked, line.EntityId); });
}

// The log keeps the line for everybody, even if some listeners don't get it now; GetLatestChatLog
// filters again for whoever asks. The speaker has no special case and gets his own line back under
// the same conditions as others.
void ChatServer::SayToAll(ChannelType channel, Messages::Message_ message) {
    Sign(message);
    auto& log = _logs[channel];
    log.push_back(message);
    // Only one line is added at a time, so dropping the oldest one is enough to keep the limit:
    // the 51st line pushes out the first.
    if (log.size() > LogSize)
        log.erase(log.begin());
    for (const auto& session : Sessions)
        if (!Contains(Society->Of(session->PlayerId).BlockedEntityIds, message.EntityId) &&
            Society->IsHeard(channel, message.EntityId, session->PlayerId))
            session->Send(Messages::SayInExclusiveChannel{message, channel});
}

void ChatServer::AnswerChannels() {
    On<Messages::SayInExclusiveChannel>(
        [this](Session& session, const Messages::SayInExclusiveChannel& said, const PacketHeader& header) {
            session.Send(Messages::OK{}, header.Seq);
            Messages::Message_ message = said.Message;
            message.EntityId = session.PlayerId;  // nobody speaks for others
            SayToAll(said.ChannelType, message);
            // Only inhabitants who are online, have answers and can hear the player on this
            // channel may reply. Their replies go straight to SayToAll and not through this
            // handler, so an answer never sets off another answer.
            std::vector<const Inhabitant*> awake;
            for (const Inhabitant& person : Society->Inhabitants)
                if (person.Online && !person.Answers.empty() &&
                    Society->IsHeard(said.ChannelType, session.PlayerId, person.Player.EntityId))
                    awake.push_back(&person);
            if (awake.empty())
                return;
            const std::size_t turn = _logs[said.ChannelType].size();
            const Inhabitant& person = *awake[turn % awake.size()];
            // Runs after this handler has returned, so the channel is copied out of the message.
            // The person is held by reference and has to stay in place among the inhabitants until
            // then.
            InSeconds(SecondsToAnswer, [this, &person, turn, channel = said.ChannelType] {
                SayToAll(channel, LineOf(person.Player.EntityId, Pick(person.Answers, turn)));
            });
        });
    On<Messages::GetLatestChatLog>(
        [this](Session& session, const Messages::GetLatestChatLog& request, const PacketHeader& header) {
            // Copied from the log before filtering. A channel on which nothing was said yet gets
            // an empty log here, and the answer is empty too.
            Messages::ChatLogs heard{_logs[request.ChannelType]};
            std::erase_if(heard.Logs, [&](const Messages::Message_& line) {
                return !Society->IsHeard(request.ChannelType, line.EntityId, session.PlayerId);
            });
            ForgetBlocked(heard.Logs, session.PlayerId);
            session.Send(heard, header.Seq);
        });
    On<Messages::GetClanNotificationEnabled>(
        [](Session& session, const Messages::GetClanNotificationEnabled&, const PacketHeader& header) {
            session.Send(Messages::ToggleClanNotification{{{ChannelType::Clan, true}, {ChannelType::ClanWar, true}}},
                         header.Seq);
        });
    On<Messages::ToggleClanNotification>([](Session&, const Messages::ToggleClanNotification&, const PacketHeader&) {});
    On<Messages::ResubscribeClanChannel>([](Session&, const Messages::ResubscribeClanChannel&, const PacketHeader&) {});
}

// Null when there is none. Conversations are held by pointer, so the result stays valid when the
// list grows.
Messages::Conversation* ChatServer::Find(const std::string& id) {
    const auto found = std::ranges::find(_conversations, id, [](const auto& conversation) { return conversation->Id; });
    return found == _conversations.end() ? nullptr : found->get();
}

// Null for whoever isn't connected, which includes inhabitants, as they have no session; callers
// have to check.
Session* ChatServer::SessionOf(const std::string& playerId) const {
    const auto found = std::ranges::find(Sessions, playerId, [](const auto& session) { return session->PlayerId; });
    return found == Sessions.end() ? nullptr : found->get();
}

// Members who aren't connected are skipped and nothing is queued for them; they get their
// conversations with the next Tune.
template <class T>
void ChatServer::SendToMembers(const Messages::Conversation& conversation, const T& message) {
    for (const std::string& id : conversation.EntityIds)
        if (Session* session = SessionOf(id))
            session->Send(message);
}

// The line is kept even for members who are away or have blocked the speaker. Those who blocked
// him are only left out of the sending here, and Tune leaves his lines out later.
void ChatServer::SayIn(Messages::Conversation& conversation, Messages::Message_ message) {
    Sign(message);
    conversation.Messages.push_back(message);
    for (const std::string& id : conversation.EntityIds) {
        Session* listener = SessionOf(id);
        if (listener && !Contains(Society->Of(id).BlockedEntityIds, message.EntityId))
            listener->Send(Messages::SayInConversation{message, conversation.Id});
    }
}

void ChatServer::AnswerConversations() {
    On<Messages::InviteToConversation>(
        [this](Session& session, const Messages::InviteToConversation& invitation, const PacketHeader& header) {
            session.Send(Messages::OK{}, header.Seq);
            // Only a member can bring others into a conversation. When it isn't found or the
            // inviter isn't in it, a new one is begun below instead.
            Messages::Conversation* known = Find(invitation.ConversationId.value_or(""));
            if (known && Contains(known->EntityIds, session.PlayerId)) {
                Messages::JoinRecipients joined{known->Id, {}};
                for (const std::string& id : invitation.RecipientEntityIds)
                    if (!Contains(known->EntityIds, id))
                        joined.EntityIds.push_back(id);
                if (joined.EntityIds.empty())
                    return;
                // Sent before the list of members grows, so only the earlier members hear of the
                // newcomers this way. The newcomers get the conversation itself next, and the line
                // about their entering comes last, when everybody knows the conversation it
                // belongs to.
                SendToMembers(*known, joined);
                known->EntityIds.insert(known->EntityIds.end(), joined.EntityIds.begin(), joined.EntityIds.end());
                Messages::Conversation begun = *known;
                begun.Messages.clear();  // what was said before is not for them
                for (const std::string& id : joined.EntityIds)
                    if (Session* newcomer = SessionOf(id))
                        newcomer->Send(begun);
                SayIn(*known, {.EntityId = session.PlayerId, .Body = Messages::RadioEntered{joined.EntityIds}});
                return;
            }
            // The reference survives later additions, since the list holds pointers. The number
            // only counts up, so the ids are talk-1, talk-2 and so on, and none is used twice
            // while the server runs.
            auto& made = *_conversations.emplace_back(std::make_unique<Messages::Conversation>());
            made.Id = Concat("talk-", ++_lastConversation);
            made.EntityIds = {session.PlayerId};
            made.Notification = true;
            // The inviter is already in the list, so naming himself or somebody twice adds nobody
            // a second time.
            for (const std::string& id : invitation.RecipientEntityIds)
                if (!Contains(made.EntityIds, id))
                    made.EntityIds.push_back(id);
            // The conversation is its own message here: every connected member, the inviter
            // included, gets it whole.
            SendToMembers(made, made);
        });
    On<Messages::SayInConversation>(
        [this](Session& session, const Messages::SayInConversation& said, const PacketHeader& header) {
            Messages::Conversation* conversation = Find(said.ConversationId);
            // An unknown conversation and one he isn't a member of get the same refusal.
            if (!conversation || !Contains(conversation->EntityIds, session.PlayerId))
                return session.Refuse("이미 떠난 대화입니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            Messages::Message_ message = said.Message;
            message.EntityId = session.PlayerId;
            SayIn(*conversation, message);
            // Counted after his line was added, so it grows with the conversation and the answers
            // change: at 4 lines, a person with 3 answers gives the one at index 1.
            const std::size_t turn = conversation->Messages.size();
            for (const std::string& id : conversation->EntityIds) {
                // Null for other players, as only inhabitants answer by themselves. The first
                // member who can answer does, and the break keeps the rest quiet.
                const Inhabitant* person = id == session.PlayerId ? nullptr : Society->Find(id);
                if (person && person->Online && !person->Answers.empty()) {
                    // Keeps the id and not the pointer, and looks the conversation up again when
                    // the time has come; if it isn't there, nothing is said.
                    InSeconds(SecondsToAnswer, [this, person, turn, talk = conversation->Id] {
                        if (Messages::Conversation* still = Find(talk))
                            SayIn(*still, LineOf(person->Player.EntityId, Pick(person->Answers, turn)));
                    });
                    break;
                }
            }
        });
    On<Messages::ExitConversation>(
        [this](Session& session, const Messages::ExitConversation& exit, const PacketHeader&) {
            Messages::Conversation* conversation = Find(exit.ConversationId);
            // The erase also tells whether he was a member; if not, nobody hears anything.
            if (!conversation || std::erase(conversation->EntityIds, session.PlayerId) == 0)
                return;
            // He is off the list by now, so only those who stay are told, both by this and by the
            // line that follows. The conversation remains even when its last member has gone.
            SendToMembers(*conversation, Messages::ExitRecipient{conversation->Id, session.PlayerId});
            SayIn(*conversation, {.EntityId = session.PlayerId, .Body = Messages::RadioLeft{{session.PlayerId}}});
        });
    On<Messages::ToggleConversationNotification>(
        [this](Session&, const Messages::ToggleConversationNotification& toggle, const PacketHeader&) {
            if (Messages::Conversation* conversation = Find(toggle.ConversationId))
                conversation->Notification = toggle.Enabled;
        });
}

void ChatServer::AnswerRelations() {
    // Takes the list as a pointer to a member of Social, so one function serves both following and
    // blocking. The id is erased before it is added, so following somebody twice leaves him in the
    // list once, now at its end. The handlers below copy this function, as they outlive the call
    // that made it.
    const auto change = [this](Session& session, const PacketHeader& header, auto list, const std::string& id,
                               bool add) {
        std::vector<std::string>& ids = Society->Of(session.PlayerId).*list;
        std::erase(ids, id);
        if (add)
            ids.push_back(id);
        session.Send(Messages::OK{}, header.Seq);
    };
    using Messages::Social;
    On<Messages::Follow>([this, change](Session& session, const Messages::Follow& message, const PacketHeader& header) {
        change(session, header, &Social::FollowingEntityIds, message.EntityId, true);
        // The followed player hears of it only while connected; for an inhabitant no session is
        // found and the list alone changes.
        if (Session* followed = SessionOf(message.EntityId))
            followed->Send(Messages::FollowerStatus{session.PlayerId, true});
    });
    On<Messages::Unfollow>(
        [this, change](Session& session, const Messages::Unfollow& message, const PacketHeader& header) {
            change(session, header, &Social::FollowingEntityIds, message.EntityId, false);
            if (Session* followed = SessionOf(message.EntityId))
                followed->Send(Messages::FollowerStatus{session.PlayerId, false});
        });
    // The blocked player isn't told. The list takes effect with the next line, as SayToAll, SayIn
    // and ForgetBlocked read it each time.
    On<Messages::Block>([=](Session& session, const Messages::Block& message, const PacketHeader& header) {
        change(session, header, &Social::BlockedEntityIds, message.EntityId, true);
    });
    On<Messages::Unblock>([=](Session& session, const Messages::Unblock& message, const PacketHeader& header) {
        change(session, header, &Social::BlockedEntityIds, message.EntityId, false);
    });
}
}
