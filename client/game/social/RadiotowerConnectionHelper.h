#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Ref.h"

namespace Messages {
struct Conversation;
struct Conversations;
}

// Keeps the player connected to the chat server and logs him in there. After several failures in a row it rests until
// somebody asks for the chat again.
class RadiotowerConnectionHelper : public engine::Referable {
public:
    enum class ConnectState { None, Connecting, Authenticating, Connected };
    static constexpr int MaxReconnectCount = 5;

    engine::Signal<> OnAuthSuccess;
    engine::Signal<const std::vector<Messages::Conversation>&> OnConversationList;

    RadiotowerConnectionHelper();

    ConnectState State() const { return _connectState; }
    void Update();
    void TryConnect();  // a new series of attempts

private:
    void SetState(ConnectState state);
    void TryReconnect();
    void UpdateConnect();
    void Connect();
    void RequestAuth();
    void OnConversations(const Messages::Conversations& message);

    ConnectState _connectState = ConnectState::None;
    float _waitTime = 0;    // seconds until the next attempt
    int _connectCount = 0;  // failures in a row
};
