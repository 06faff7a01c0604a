/*
 * Declares a message server that carries chat in two forms: lines logged by channel, and
 * conversations with members of their own. Poll is the public step that drives it, while the three
 * Answer methods and the Say, Send and Tell helpers work behind it on the private logs and
 * conversations. Society is held by shared pointer, so it lives as long as either server holds it.
 */
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "messages/social/Conversation.h"
#include "shared/Chat.h"
#include "testservers/MessageServer.h"

namespace TestServers {

class Society;

// Passes on what players say to the island and to each other. The inhabitants answer, and chat among themselves.
class ChatServer : public MessageServer {
public:
    explicit ChatServer(int port = 0);
    ~ChatServer();

    void Poll();

    std::shared_ptr<TestServers::Society> Society;  // shared with the game server

private:
    using ChannelType = Shared::Chat::ChannelType;

    void AnswerChannels();
    void AnswerConversations();
    void AnswerRelations();

    void Sign(Messages::Message_& message) const;  // with what only servers know
    void ForgetBlocked(std::vector<Messages::Message_>& lines, const std::string& listener) const;
    void SayToAll(ChannelType channel, Messages::Message_ message);
    void SayIn(Messages::Conversation& conversation, Messages::Message_ message);
    Messages::Message_ LineOf(const std::string& speaker, const std::string& text) const;
    Messages::Conversation* Find(const std::string& id);
    Session* SessionOf(const std::string& playerId) const;
    void TellFollowers(const std::string& playerId, bool isOnline);
    template <class T>
    void SendToMembers(const Messages::Conversation& conversation, const T& message);

    std::map<ChannelType, std::vector<Messages::Message_>> _logs;
    // Each conversation has its own place on the heap, so a pointer or reference to one stays good
    // when the vector grows.
    std::vector<std::unique_ptr<Messages::Conversation>> _conversations;
    int _lastConversation = 0;
    double _nextLineAt = 0;
    std::size_t _nextSpeaker = 0;
};
}
