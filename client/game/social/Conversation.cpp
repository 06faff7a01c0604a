/*
 * Keeps the members, lines and unread count of one private chat. The number of members, the player
 * included, decides whether it is empty, between two or a group, and with that its title. New
 * lines raise the count one by one, while UpdateNewCount works it out afresh from ReadAt. The
 * clock is the predicted time of the server, so that it compares with the times of the lines.
 */
#include "social/Conversation.h"

#include <algorithm>

#include "core/Session.h"
#include "messages/social/Conversation.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"

using L10N::T;

namespace ChatData {

engine::Signal<Conversation&> Conversation::MessagesUpdated;

Conversation::Conversation(std::string id, const std::string& entityId)
    : Id(std::move(id)), _makeAt(Connections::Frontend().GetPredictedServerTime()) {
    AddEntityIds({Session::PlayerId, entityId});
}

Conversation::Conversation(const Messages::Conversation& message)
    : Id(message.Id), _makeAt(Connections::Frontend().GetPredictedServerTime()) {
    Set(message);
}

// Members and lines are replaced, but ReadAt, CustomName and the unread count stay. The count fits
// the new lines only after UpdateNewCount.
void Conversation::Set(const Messages::Conversation& message) {
    PushEnabled = message.Notification;
    _entityIds.clear();
    AddEntityIds(message.EntityIds);
    Messages.clear();
    for (const Messages::Message_& line : message.Messages)
        Messages.emplace_back(line, ChannelType::Conversation);
}

bool Conversation::Contains(std::string_view entityId) const {
    return std::ranges::count(_entityIds, entityId) > 0;
}

void Conversation::AddEntityIds(const std::vector<std::string>& ids) {
    // An id that came twice would make a chat of two count as a group of three.
    for (const std::string& id : ids)
        if (!Contains(id))
            _entityIds.push_back(id);
}

void Conversation::RemoveEntityId(std::string_view id) {
    std::erase(_entityIds, id);
}

std::string Conversation::RepresentId() const {
    if (IsGroup())
        return {};
    const auto other = std::ranges::find_if(_entityIds, [](const auto& id) { return id != Session::PlayerId; });
    // Empty as well when the player is the only member.
    return other == _entityIds.end() ? std::string() : *other;
}

bool Conversation::GetTitle(std::function<void(const std::string&)> onResult) const {
    // A name given by the player wins at any size. Only an unnamed chat of two has to ask for the
    // other's name.
    if (!IsIndividual() || !CustomName.empty()) {
        onResult(!CustomName.empty() ? CustomName
                 : IsGroup()         ? T::_("그룹 채팅 {0}명", EntityCount())
                                     : std::string(T::_("빈 그룹")));
        return true;
    }
    // The answer may come during the call or after this method has returned, so the flag is shared
    // with the callback instead of lying on the stack. The callback doesn't hold the conversation,
    // which may be gone by then.
    const auto isKnown = std::make_shared<bool>(false);
    PlayerInfoManager::AwaitPlayerInfo(
        RepresentId(), [isKnown, onResult = std::move(onResult)](const Player::PlayerInfo& info) {
            *isKnown = true;
            onResult(info.Valid ? T::Format("{0} {1:0000} kHz", info.Name, info.Freq) : std::string(T::_("알수없음")));
        });
    return *isKnown;
}

void Conversation::AddMessage(ChatStruct chat) {
    // Asked before the move, which leaves chat without its contents.
    const bool isOwn = chat.EntityId == Session::PlayerId;
    Messages.push_back(std::move(chat));
    if (!isOwn)
        Notification.SetCount(Notification.Count() + 1);
    MessagesUpdated(*this);
}

double Conversation::GetLastestUpdateTime() const {
    // Without lines, the time when this object was made stands in, so a new chat has a place in an
    // order by time.
    return Messages.empty() ? _makeAt : Messages.back().Time;
}

void Conversation::UpdateNewCount() {
    Notification.SetCount(static_cast<int>(std::ranges::count_if(Messages, [this](const ChatStruct& chat) {
        // With ReadAt at 100 and lines of others at 90, 100 and 105, only the last is new.
        return chat.EntityId != Session::PlayerId && chat.Time > ReadAt;
    })));
}

void Conversation::MarkAsRead() {
    Notification.SetCount(0);
    ReadAt = Connections::Frontend().GetPredictedServerTime();
}
}
