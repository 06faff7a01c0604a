/*
 * Keeps the radiotower connection open and authenticated, driven by Update. The states run from
 * None through Connecting and Authenticating to Connected; a closed connection leads back to None
 * through SetState, which decides how long to wait. From None, TryReconnect starts again once the
 * wait is over. OnConversations completes the authentication and clears the failure count.
 */
#include "social/RadiotowerConnectionHelper.h"

#include <utility>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "messages/social/Chat.h"
#include "messages/social/Conversation.h"
#include "net/Connections.h"
#include "social/SocialSystem.h"

RadiotowerConnectionHelper::RadiotowerConnectionHelper() {
    Connections::Radiotower().ConnectionClosed.Add(*this, [this] { SetState(ConnectState::None); });
}

void RadiotowerConnectionHelper::SetState(ConnectState state) {
    // The debug delay is used up by one loss, replaces the usual wait, and leaves the failure
    // count as it is.
    if (state == ConnectState::None && SocialSystem::RadiotowerReconnectDelayForDebug > 0) {
        _waitTime = std::exchange(SocialSystem::RadiotowerReconnectDelayForDebug, 0);
    } else if (state == ConnectState::None) {
        constexpr float DelayAfterFailure = 1;
        // Judged by the old state, so _connectState must be assigned last. A loss while
        // authenticating counts and waits 1 second; one after Connected waits 0 and is not
        // counted.
        const bool hasFailed =
            _connectState == ConnectState::Connecting || _connectState == ConnectState::Authenticating;
        _waitTime = hasFailed ? DelayAfterFailure : 0;
        _connectCount += hasFailed;
    }
    _connectState = state;
}

void RadiotowerConnectionHelper::Update() {
    if (!Session::IsReady())
        return;
    if (_connectState == ConnectState::None)
        TryReconnect();
    else
        UpdateConnect();
}

void RadiotowerConnectionHelper::TryConnect() {
    _connectCount = 0;
    SetState(ConnectState::None);
    TryReconnect();
}

void RadiotowerConnectionHelper::TryReconnect() {
    // If the maximum were 3, the fourth failure in a row would end the attempts until TryConnect
    // clears the count.
    if (_connectCount > MaxReconnectCount)
        return;
    if (_waitTime > 0)
        _waitTime -= engine::Time::Delta;
    else if (Connections::Radiotower().Connected())
        _connectState = ConnectState::Connecting;
    else if (!SocialSystem::Instance().Host.empty())
        Connect();
}

void RadiotowerConnectionHelper::Connect() {
    const auto& social = SocialSystem::Instance();
    _connectState = ConnectState::Connecting;
    if (!Connections::Radiotower().ConnectAsync(social.Host, social.Port))
        SetState(ConnectState::None);
}

void RadiotowerConnectionHelper::UpdateConnect() {
    // The loss of an established connection is noticed through ConnectionClosed, not by polling
    // here.
    if (_connectState == ConnectState::Connected)
        return;
    const bool isOpen = Connections::Radiotower().Connected();
    if (isOpen && _connectState != ConnectState::Authenticating) {
        Connections::Radiotower().StartReceive();
        RequestAuth();
    } else if (!isOpen && _connectState != ConnectState::Connecting) {
        SetState(ConnectState::None);
    }
}

void RadiotowerConnectionHelper::RequestAuth() {
    _connectState = ConnectState::Authenticating;
    Connections::Radiotower()
        .Send(Messages::Tune{.EntityId = Session::PlayerId, .SessionToken = Session::SessionToken})
        .On<Messages::Conversations>(*this, &RadiotowerConnectionHelper::OnConversations)
        .Rest(*this, [this](const R7Network::Packet&) {  // refused, or not understood: that counts as a failure
            // The state is left at Authenticating, so that SetState takes the closing for a
            // failure and delays the next attempt.
            if (_connectState == ConnectState::Authenticating)
                Connections::Radiotower().Close(true);
        });
}

void RadiotowerConnectionHelper::OnConversations(const Messages::Conversations& message) {
    OnConversationList(message._Conversations);
    // Set before OnAuthSuccess, so that whatever it runs finds the state Connected.
    _connectState = ConnectState::Connected;
    _connectCount = 0;
    OnAuthSuccess();
    Connections::Radiotower().AskAgain();
}
