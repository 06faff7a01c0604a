#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "social/ChatData.h"
#include "uikit/Notification.h"

namespace Messages {
struct Conversation;
}

namespace ChatData {

// A private chat of the player with one other, or with several.
class Conversation {
public:
    static engine::Signal<Conversation&> MessagesUpdated;  // a line came, in any of them

    Conversation(std::string id, const std::string& entityId);
    explicit Conversation(const Messages::Conversation& message);
    void Set(const Messages::Conversation& message);  // what only this device knows of it stays

    std::string Id;
    std::vector<ChatStruct> Messages;  // as they came
    bool PushEnabled = true;
    double ReadAt = 0;       // server time until which the player has read it
    std::string CustomName;  // given by the player, known on this device only
    Logic::Notification::Countable Notification{Logic::Notification::Type::Important,
                                                Logic::Notification::ViewType::Count};  // lines not read yet

    // The members, the player among them.
    const std::vector<std::string>& GetEntityIds() const { return _entityIds; }
    void FillEntityIds(std::set<std::string>& target) const { target.insert(_entityIds.begin(), _entityIds.end()); }
    int EntityCount() const { return static_cast<int>(_entityIds.size()); }
    bool IsIndividual() const { return EntityCount() == 2; }
    bool IsGroup() const { return EntityCount() > 2; }
    bool IsEmpty() const { return EntityCount() == 1; }
    bool Contains(std::string_view entityId) const;
    void AddEntityIds(const std::vector<std::string>& ids);
    void RemoveEntityId(std::string_view id);
    std::string RepresentId() const;  // the other one of two; empty for groups

    // True when the title was known at once.
    bool GetTitle(std::function<void(const std::string&)> onResult) const;

    void AddMessage(ChatStruct chat);
    double GetLastestUpdateTime() const;
    void UpdateNewCount();
    void MarkAsRead();

private:
    std::vector<std::string> _entityIds;
    double _makeAt;
};
}
