/*
 * Runs one line to a server by repeated calls to Process, which polls the socket, hands out what
 * has arrived, runs calls whose server time has come and sends what Send has gathered. A request
 * with handlers stands in _replyPacketHandlers under its sequence number, or under a number from
 * FirstUnsent on when there is no line. Close moves the first kind to the second; AskAgain then
 * repeats those that have an Ask, and the next Process answers the others with TimedOut. Handlers
 * may close the line or register others while they run, so much is copied or moved out before the
 * call.
 */
#include "net/Connection.h"

#include <algorithm>
#include <charconv>

#include "engine/app/Time.h"
#include "engine/log/Guarded.h"
#include "engine/log/Log.h"
#include "engine/log/Missing.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "net/AllMessages.h"
#include "net/PacketWatcher.h"
#include "net/ProtocolMessages.h"
#include "net/Socket.h"

namespace R7Network {

using engine::Guarded;

namespace {
// All that Send gathers until the next StartSend has to fit in here together.
constexpr std::size_t BufferCapacity = 262'144;
constexpr double KeepalivePeriod = 30;

std::string NameOf(std::uint32_t type) {
    for (const MessageClass& message : AllMessages())
        if (message.Type->Code == type)
            return std::string(message.Type->Name);
    return engine::Concat(type);
}

// What whoever waits hears when no answer comes any more.
Packet Lost(std::uint32_t request) {
    // ReplyOf leads HandleMsg to the handlers of that request, as it does for a real answer.
    return {{.ReplyOf = request, .TypeCode = Messages::TimedOut::TypeCode}, {}};
}

// Gives a copy of the shared pointer, or null: a handler that is replaced while it runs lives
// until it returns.
template <class Handlers>
auto Find(const Handlers& handlers, std::uint32_t type) {
    const auto found = handlers.find(type);
    return found == handlers.end() ? nullptr : found->second;
}
}

void Delivery::Unpack(const engine::Type& type, void* message) const {
    Packet::DeserializeMsg(Payload, type, message, Receiver._buffers, Receiver._messagePacker);
}

Connection::Connection(bool timeSynchronize) : _timeSynchronize(timeSynchronize), _sendBuffer(BufferCapacity) {}

Connection::~Connection() = default;

// An open connection is closed with its signal, but an attempt still under way is dropped without
// one. True means that a socket was made, not that it is connected yet.
bool Connection::ConnectAsync(const std::string& host, int port) {
    if (Connected()) {
        engine::Log::Error("InitializeSocket() in Connected Socket");
        Close(true);
    }
    _sock.reset();
    _prevConnected = false;
    try {
        _sock = std::make_shared<Socket>(host, port);
    } catch (...) {
        engine::Log::CurrentException("Connecting");
    }
    return IsAttemptingToConnect();
}

bool Connection::Connected() const {
    return _sock && _sock->IsConnected();
}

void Connection::StartReceive() {
    if (!Connected())
        return;
    _sock->StartReceive();
    _isReceiving = true;
}

void Connection::Close(bool callClosedHandler) {
    const auto alive = weak_from_this().lock();  // whoever hears of it may let go of this connection
    const bool hadSocket = _sock != nullptr;
    // Has to come before the sequence number goes back to 1: a request 3 that stayed would take
    // the answer to the next line's message 3 for its own.
    KeepUnanswered();
    _sock.reset();
    _prevConnected = false;
    _isReceiving = false;
    _sendBufferSize = 0;
    _sequenceNumber = 1;
    _hook = nullptr;
    _continuousReplies.clear();
    _dated.clear();
    _lastRelayed = 0;
    _clock.Reset();
    _keepaliveSendAt = 0;
    // Comes last, when the state is reset, so a listener may call ConnectAsync from here without
    // losing anything of the new line. Handlers set with On stay registered.
    if (hadSocket && callClosedHandler)
        Guarded("After the connection closed", [this] { ConnectionClosed(); });
}

void Connection::Process() {
    const auto alive = weak_from_this().lock();  // a handler may let go of this connection
    if (_sock)
        _sock->Poll();
    CheckConnection();
    if (_timeSynchronize && Connected())
        _clock.Update();
    ProcessPacketQueue();
    RunDated();
    GiveUpUnanswered();
    // Looked at after the queue, so that whole packets that came before the failure still reach
    // their handlers.
    if (_sock && _sock->HasFailed())
        Close(true);
    if (!Connected())
        return;
    if (_isReceiving && !_sock->IsReceiving())
        _sock->StartReceive();
    // While an earlier send is running, new messages stay in the buffer and leave together in a
    // later Process.
    if (_sendBufferSize > 0 && !_sock->IsSending())
        _sock->StartSend(_sendBuffer, std::exchange(_sendBufferSize, 0));
}

void Connection::CheckConnection() {
    // The exchange is reached only when the socket is connected, so the signal fires once for each
    // connection.
    if (_sock && _sock->IsConnected() && !std::exchange(_prevConnected, true))
        Guarded("After connecting", [this] { ConnectionSucceed(); });
}

void Connection::ProcessPacketQueue() {
    // A handler may close the connection; until it returns, its packet stays readable.
    const auto sock = _sock;
    // Ends as soon as a handler has closed the line or opened another; what the old socket still
    // holds is not handed out.
    while (sock && sock == _sock) {
        std::optional<Packet> packet;
        try {
            packet = sock->Next();
        } catch (...) {
            engine::Log::CurrentException("Receiving");
            // After bytes that can't be read as a packet there is no telling where the next one
            // begins.
            return Close(true);
        }
        if (!packet)
            return;
        ProcessPacket(*packet);
    }
}

void Connection::ProcessPacket(const Packet& packet) {
    _clock.StartFallback(packet.Header.Time);
    PacketWatcher::RecordReceivePacket(Packet::HeaderSize + packet.Payload.size());
    if (packet.Header.TypeCode != 0)
        return HandleMsg(packet);

    // An answer of several messages begins, or ends.
    const std::uint32_t request = packet.Header.ReplyOf;
    // Type code 0 works as a bracket. For request 7 the first one puts 7 into the set, the
    // messages after it find their handlers still listed, and the second one removes both the mark
    // and the handlers.
    if (_continuousReplies.insert(request).second)
        return;
    _continuousReplies.erase(request);
    _replyPacketHandlers.extract(request);
}

// A request leaves the list before anybody hears of its answer: a handler may close the line, and what is in the list
// then is asked again or given up. An answer of several messages stays there until it is complete.
void Connection::HandleMsg(const Packet& packet) {
    const std::uint32_t type = packet.Header.TypeCode;
    const std::uint32_t request = packet.Header.ReplyOf;
    ReplyMessageHandler reply;
    if (const auto asked = _replyPacketHandlers.find(request); asked != _replyPacketHandlers.end())
        reply = _continuousReplies.contains(request) ? asked->second
                                                     : std::move(_replyPacketHandlers.extract(asked).mapped());
    const auto ownHandler = Find(reply.Dictionary, type);
    const Delivery delivery{*this, packet.Header, packet.Payload};
    // What one handler throws takes nothing from the others.
    const auto run = [doing = engine::Concat("Handling a message of type ", type)](const auto& call) {
        return Guarded(doing, call);
    };

    const bool isHandled = run([&] { ownHandler ? (*ownHandler)(delivery) : Handle(type, delivery); });
    // `Handler` gets what the request's dictionary has no handler for, or with AllowReplied also
    // what it has.
    if (reply.Handler && (!ownHandler || reply.AllowReplied))
        run([&] { (*reply.Handler)(packet); });
    else if (reply.Handler && !isHandled)  // nobody knows what the answer was: for `Rest` it is lost
        run([&] { (*reply.Handler)(Lost(request)); });
    // An error goes to the general handler too. Without a handler of the request's own, that one
    // has already run above.
    if (type == Messages::Error::TypeCode && ownHandler)
        run([&] { Handle(type, delivery); });
}

void Connection::RunDated() {
    const double now = GetBufferedServerTime();
    while (!_dated.empty() && _dated.front().Time <= now) {
        // Moved out and popped before it runs, because the call may insert into the deque, and
        // Close empties it.
        const Dated due = std::move(_dated.front());
        _dated.pop_front();
        Guarded("Running what was dated", due.Call);
    }
}

// With the clock at 10 and a call for 9.8 still queued, one for 9.9 is queued behind it instead of
// running at once, and RunDated then runs both in order.
void Connection::AtServerTime(double time, std::function<void()> call) {
    const double now = GetBufferedServerTime();
    const bool isNext = _dated.empty() || _dated.front().Time > now;  // nothing earlier waits for this frame
    if (time <= now && isNext)
        call();
    else
        Await(time, std::move(call));
}

void Connection::Await(double time, std::function<void()> call) {
    // Goes behind calls of the same time: with 5, 7 and 9 queued, a new 7 lands between 7 and 9,
    // so equal times keep the order in which they came.
    const auto later = std::ranges::upper_bound(_dated, time, {}, &Dated::Time);
    _dated.insert(later, {time, std::move(call)});
}

void Connection::Relay(double time, std::function<void(float lateness)> exec) {
    // A message dated 9 that comes after one dated 10 is queued for 10 as well, behind the other.
    // Its lateness still counts from 9, so it is at least 1.
    _lastRelayed = std::max(_lastRelayed, time);
    Await(_lastRelayed, [this, time, exec = std::move(exec)] { exec(CheckBufferedTimePassed(time)); });
}

void Connection::Handle(std::uint32_t type, const Delivery& delivery) {
    if (const auto handler = Find(_packetHandlers, type))
        (*handler)(delivery);
    else if (delivery.Header.ReplyOf == 0)  // whoever asks need not care for the answer
        engine::Log::Missing("handler of the message", NameOf(type));
}

ReplyMessageHandlerRegistrar Connection::Send(const AnyMessage& msg, bool noReply, std::uint32_t replyOf) {
    // The hook runs from a copy, since it may close the connection, which clears _hook. It is
    // asked even when there is no line.
    if (const auto hook = _hook; hook && hook(msg))
        return {};
    // Without a line a request still gets a number to which handlers can be tied; AskAgain or
    // GiveUpUnanswered finds them there.
    if (!Connected())
        return noReply ? ReplyMessageHandlerRegistrar() : ReplyMessageHandlerRegistrar(this, _unsentNumber++, false);

    const PacketHeader header{.Time = GetPredictedServerTime(), .Seq = _sequenceNumber++, .ReplyOf = replyOf};
    std::size_t size;
    try {
        // Written behind the messages that already wait in the buffer, which is why only the rest
        // of it is offered.
        size = Packet::SerializeMsg(header, msg.Type, msg.Value, std::span(_sendBuffer).subspan(_sendBufferSize),
                                    _buffers, _messagePacker);
    } catch (...) {
        engine::Log::CurrentException("Sending");
        Close(true);
        return {};
    }
    PacketWatcher::RecordSendPacket(size);
    _sendBufferSize += size;
    if (size == 0 || noReply)
        return {};
    return {this, header.Seq};
}

ReplyMessageHandlerRegistrar Connection::AskNowAndLater(std::function<ReplyMessageHandlerRegistrar()> ask) {
    const ReplyMessageHandlerRegistrar request = ask();
    if (request.IsEmpty())
        return request;
    // Kept in the request's own entry, so it moves along when KeepUnanswered gives the request
    // another number.
    _replyPacketHandlers[request._seq].Ask = std::move(ask);
    // The same form as for a message that was sent, even when there is no line, because AskAgain
    // will still send it.
    return {this, request._seq};
}

void Connection::AskAgain() {
    // Taken out of the list before the first is asked. If there is still no line, Send gives out
    // new, higher unsent numbers, and a single loop over the map would meet the same questions
    // again without end.
    std::vector<ReplyMessageHandler> questions;
    for (auto unsent = _replyPacketHandlers.lower_bound(ReplyMessageHandlerRegistrar::FirstUnsent);
         unsent != _replyPacketHandlers.end();)
        if (unsent->second.Ask) {
            questions.push_back(std::move(unsent->second));
            unsent = _replyPacketHandlers.erase(unsent);
        } else {
            ++unsent;
        }
    for (ReplyMessageHandler& question : questions)
        if (const auto request = question.Ask(); !request.IsEmpty())
            _replyPacketHandlers.insert_or_assign(request._seq, std::move(question));
}

// The next line counts its messages from 1 again, so what waits gets a number that none of them has.
void Connection::KeepUnanswered() {
    // The map is ordered, so sent requests come first and the loop stops at the first unsent
    // number. Requests 3 and 5 get two new numbers in the same order, and their handlers stay in
    // the extracted nodes.
    while (!_replyPacketHandlers.empty() &&
           _replyPacketHandlers.begin()->first < ReplyMessageHandlerRegistrar::FirstUnsent) {
        auto request = _replyPacketHandlers.extract(_replyPacketHandlers.begin());
        request.key() = _unsentNumber++;
        _replyPacketHandlers.insert(std::move(request));
    }
}

void Connection::GiveUpUnanswered() {
    // The numbers are gathered first, because HandleMsg takes entries out of the map and the
    // handlers it runs may add some.
    std::vector<std::uint32_t> lost;
    for (auto unsent = _replyPacketHandlers.lower_bound(ReplyMessageHandlerRegistrar::FirstUnsent);
         unsent != _replyPacketHandlers.end(); ++unsent)
        if (!unsent->second.Ask)
            lost.push_back(unsent->first);
    for (const std::uint32_t request : lost)
        HandleMsg(Lost(request));
}

// What registers anew, as after each login, has the same code; of two different ones, one would never be called.
bool Connection::RegisterMessageHandlerToRegistry(PacketHandlers& registry, const engine::Type& type,
                                                  PacketHandler handler) {
    if (!type.HasCode || !handler)
        return false;
    // Without this, MessagePacking::Unpack would leave a message of this type as it was.
    _messagePacker.RegisterHandler(type);
    // Handlers are compared by their C++ type: the same lambda registered again passes quietly,
    // another one is logged. Dictionaries of single requests are not compared.
    if (const auto before = &registry == &_packetHandlers ? Find(registry, type.Code) : nullptr;
        before && before->target_type() != handler.target_type())
        engine::Log::ErrorOnce(engine::Concat(type.Name, " has two handlers: this one takes the place of the other"));
    return !registry.insert_or_assign(type.Code, std::make_shared<const PacketHandler>(std::move(handler))).second;
}

bool Connection::RegisterReplyMessageHandler(std::uint32_t seq, const engine::Type& type, PacketHandler handler) {
    return RegisterMessageHandlerToRegistry(_replyPacketHandlers[seq].Dictionary, type, std::move(handler));
}

void Connection::RegisterReplyMessageHandler(std::uint32_t seq, std::function<void(const Packet&)> handler,
                                             bool allowReplied) {
    ReplyMessageHandler& reply = _replyPacketHandlers[seq];
    reply.Handler = std::make_shared<const std::function<void(const Packet&)>>(std::move(handler));
    reply.AllowReplied = allowReplied;
}

float Connection::SecondsUntil(double serverTime) const {
    return static_cast<float>(serverTime - GetBufferedServerTime());
}

// With the clock at 10, a base of 8 gives 2 and a base of 12 gives 0, where SecondsUntil gives -2
// and 2.
float Connection::CheckBufferedTimePassed(double baseTime) const {
    return static_cast<float>(std::max(0.0, GetBufferedServerTime() - baseTime));
}

void Connection::MaybeSendKeepalive() {
    const double now = engine::RealTime();
    // After a keepalive at 100, a call at 130 sends nothing and one at 130.5 sends the next. Close
    // sets the time back to 0, so a new line does not wait for the old one's period.
    if (!Connected() || now - _keepaliveSendAt <= KeepalivePeriod)
        return;
    Send(Messages::Keepalive{});
    _keepaliveSendAt = now;
}

bool Connection::TryParse(std::string_view address, std::string& host, int& port) {
    host.clear();
    port = 0;
    const std::size_t colon = address.rfind(':');
    if (colon == std::string_view::npos)
        return false;
    host = address.substr(0, colon);
    const char* end = address.data() + address.size();
    const auto [read, error] = std::from_chars(address.data() + colon + 1, end, port);
    // The number has to reach the end of the text: "a:b:70" gives "a:b" and 70, while "a:" and
    // "a:70x" fail. On failure the outputs may be partly filled.
    return error == std::errc() && read == end;
}
}
