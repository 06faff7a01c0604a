#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "net/MessagePacking.h"
#include "net/PacketHandler.h"
#include "net/ReplyMessageHandlerRegistrar.h"
#include "net/ServerClock.h"

namespace R7Network {

class Socket;

// Any message, for those who need not know its type.
struct AnyMessage {
    const engine::Type& Type;
    const void* Value;

    // Null for a message of another type.
    template <class T>
    const T* As() const {
        return &Type == &T::Reflection ? static_cast<const T*>(Value) : nullptr;
    }
};

// The way to one of the two servers. What is sent leaves with the next Process, which also brings what has arrived to
// its handlers. Everything happens on the main thread; nothing waits for the network.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    engine::Signal<> ConnectionSucceed;
    engine::Signal<> ConnectionClosed;

    explicit Connection(bool timeSynchronize);
    ~Connection();

    // Begins to connect; false when the host is unknown. One of the two signals tells how it ended.
    bool ConnectAsync(const std::string& host, int port);
    bool Connected() const;
    bool IsAttemptingToConnect() const { return _sock != nullptr; }
    void StartReceive();  // once after connecting; Process goes on with it
    void Close(bool callClosedHandler);
    void Process();

    // "host:port", parted at the last colon.
    static bool TryParse(std::string_view address, std::string& host, int& port);

    // The registrar that is returned is false when the message was not sent.
    template <class T>
    ReplyMessageHandlerRegistrar Send(const T& msg, bool noReply = false, std::uint32_t replyOf = 0) {
        return Send(AnyMessage{T::Reflection, &msg}, noReply, replyOf);
    }

    // The same for a request that changes nothing. When the line is cut before its answer comes, or there is none yet,
    // it is asked again by AskAgain, and its handlers go on waiting. Any other request is never sent twice: its
    // handlers hear `TimedOut`, as if a server had said it.
    template <class T>
    ReplyMessageHandlerRegistrar Ask(const T& msg) {
        return AskNowAndLater([this, msg] { return Send(msg); });
    }

    // Once the server lets the player in again.
    void AskAgain();

    // From now on `hook.HookSendingMessage(const AnyMessage&)` sees every message first and may take it: then it is not
    // sent. Ends with the hook, or when the connection closes.
    template <class Hook>
    void SetHook(Hook& hook) {
        _hook = [life = engine::Ref<engine::Referable>(&hook), &hook](const AnyMessage& message) {
            return life && hook.HookSendingMessage(message);
        };
    }

    // The one handler for messages of type T that answer no request, or one that has no handler for them itself. True
    // when it takes the place of another. See MakePacketHandler for what it may look like.
    template <class T, class Call>
    bool On(Call call) {
        return RegisterMessageHandlerToRegistry(_packetHandlers, T::Reflection, MakePacketHandler<T>(std::move(call)));
    }
    template <class T, class Owner, class Call>
    bool On(Owner& owner, Call call) {
        return On<T>(Tied(owner, std::move(call)));
    }

    // Runs `call` when that moment of the server's clock is shown, which is a little behind it: what the server dates
    // belongs together, in whatever order it arrives. At once when the moment has passed. Forgotten with the owner,
    // and when the line is cut: the server then tells anew how things stand.
    template <class Owner, class Call>
    void AtServerTime(Owner& owner, double time, Call call) {
        AtServerTime(time, engine::Tied(owner, std::move(call)));
    }
    float SecondsUntil(double serverTime) const;  // it is shown; negative when it has passed

    // A handler that runs each message when its time has come, in the order in which they came; it also takes how many
    // seconds late it is.
    template <class T>
    bool RegisterRelayHandler(std::function<void(const T&, float lateness)> handler) {
        return On<T>([this, handler = std::make_shared<decltype(handler)>(std::move(handler))](
                         const T& message, const PacketHeader& header) {
            Relay(header.Time, [handler, message](float lateness) { (*handler)(message, lateness); });
        });
    }
    template <class T, class Owner, class Call>
    bool RegisterRelayHandler(Owner& owner, Call call) {
        return RegisterRelayHandler<T>(Tied(owner, std::move(call)));
    }

    // Gives a message that the client made itself to its handler, as if it had come.
    template <class T>
    void Handle(const T& msg, const PacketHeader& header = {}) {
        Handle(T::TypeCode, {*this, header, {}, &msg});
    }

    bool RegisterReplyMessageHandler(std::uint32_t seq, const engine::Type& type, PacketHandler handler);
    void RegisterReplyMessageHandler(std::uint32_t seq, std::function<void(const Packet&)> handler, bool allowReplied);

    // The server's clock; see ServerClock.
    double GetPredictedServerTime() const { return _clock.GetPredictedServerTime(); }
    double GetBufferedServerTime() const { return _clock.GetBufferedServerTime(); }
    float CheckBufferedTimePassed(double baseTime) const;  // seconds since then, or 0
    bool IsTimeSynchronized() const { return _clock.IsTimeSynchronized(); }
    void ForceSyncClock() { _clock.ForceSyncClock(); }
    float Ping() const { return _clock.Ping; }
    void MaybeSendKeepalive();

private:
    friend struct Delivery;

    // Handlers may be replaced while they run.
    using PacketHandlers = std::map<std::uint32_t, std::shared_ptr<const PacketHandler>>;

    struct ReplyMessageHandler {
        PacketHandlers Dictionary;
        std::shared_ptr<const std::function<void(const Packet&)>> Handler;
        bool AllowReplied = false;
        std::function<ReplyMessageHandlerRegistrar()> Ask;  // again; none for what changes something
    };

    struct Dated {
        double Time;
        std::function<void()> Call;
    };

    ReplyMessageHandlerRegistrar Send(const AnyMessage& msg, bool noReply, std::uint32_t replyOf);
    ReplyMessageHandlerRegistrar AskNowAndLater(std::function<ReplyMessageHandlerRegistrar()> ask);
    void KeepUnanswered();
    void GiveUpUnanswered();
    bool RegisterMessageHandlerToRegistry(PacketHandlers& registry, const engine::Type& type, PacketHandler handler);
    void AtServerTime(double time, std::function<void()> call);
    void Await(double time, std::function<void()> call);
    void Relay(double time, std::function<void(float lateness)> exec);
    void Handle(std::uint32_t type, const Delivery& delivery);

    void CheckConnection();
    void ProcessPacketQueue();
    void ProcessPacket(const Packet& packet);
    void HandleMsg(const Packet& packet);
    void RunDated();

    const bool _timeSynchronize;
    MessagePacking _messagePacker;
    PacketBuffers _buffers;

    std::shared_ptr<Socket> _sock;
    bool _prevConnected = false;
    bool _isReceiving = false;
    std::vector<std::uint8_t> _sendBuffer;
    std::size_t _sendBufferSize = 0;

    std::uint32_t _sequenceNumber = 1;
    std::function<bool(const AnyMessage&)> _hook;
    PacketHandlers _packetHandlers;
    std::map<std::uint32_t, ReplyMessageHandler> _replyPacketHandlers;  // by the number of the request
    std::uint32_t _unsentNumber = ReplyMessageHandlerRegistrar::FirstUnsent;
    std::set<std::uint32_t> _continuousReplies;  // requests whose answer is not complete
    std::deque<Dated> _dated;                    // the earliest first
    double _lastRelayed = 0;                     // the latest time of a relayed message: no other one overtakes it
    ServerClock _clock{*this};
    double _keepaliveSendAt = 0;
};
}
