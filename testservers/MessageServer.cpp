/*
 * Runs the server's side of each connection from Poll. A round takes in new clients, lets each
 * session read its bytes and pass whole packets to Handle, forgets closed sessions and then does
 * the deeds that are due. Handle finds the answer by type code, and what a session sends is
 * numbered from its own _lastSeq.
 */
#include "testservers/MessageServer.h"

#include <array>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "net/ProtocolMessages.h"
#include "testservers/Wire.h"

namespace TestServers {

double MessageServer::Now() const {
    return engine::UtcNow() + ClockAhead;
}

void MessageServer::Poll() {
    while (auto wire = Accept())
        Sessions.push_back(std::make_shared<Session>(*this, std::move(wire)));
    // Goes through a copy, as an answer may change Sessions, for instance with CloseAll. The copy
    // also keeps each session alive until its turn is over.
    for (const auto& session : std::vector(Sessions))
        session->Poll();
    std::erase_if(Sessions, [](const auto& session) { return !session->IsOpen(); });
    // The deed leaves the list before it runs, so one that throws isn't repeated, and a deed may
    // add others. Those already due run in this same loop.
    while (!_deeds.empty() && _deeds.begin()->first <= Now())
        Survive("A deed of the server fails", _deeds.extract(_deeds.begin()).mapped());
}

void MessageServer::Survive(std::string_view complaint, const std::function<void()>& deed) {
    try {
        deed();
    } catch (...) {
        engine::Log::CurrentException(complaint);
    }
}

void MessageServer::CloseAll() {
    for (const auto& session : Sessions)
        session->Close();
    Sessions.clear();
}

void MessageServer::Handle(Session& session, const R7Network::Packet& packet) {
    const auto answer = _answers.find(packet.Header.TypeCode);
    if (answer == _answers.end())
        return engine::Log::Warning(engine::Concat("The server has no answer to type ", packet.Header.TypeCode));
    const engine::Type& type = *answer->second.Type;
    session._packing.RegisterHandler(type);
    // Tells where a failure happened. Before the message is read, it goes on to Session::Poll,
    // which closes the line; after that, only this request fails and the client stays.
    bool isRead = false;
    const Unpack unpack = [&](void* message) {
        R7Network::Packet::DeserializeMsg(packet.Payload, type, message, session._buffers, session._packing);
        isRead = true;
    };
    try {
        answer->second.Call(session, unpack, packet.Header);
    } catch (...) {
        if (!isRead)
            throw;  // nobody knows what would come next on this line
        engine::Log::CurrentException(engine::Concat("No answer to ", type.Name));
        session.Send(Messages::Failed{}, packet.Header.Seq);
    }
}

Session::Session(MessageServer& server, std::unique_ptr<Wire> wire) : _server(server), _wire(std::move(wire)) {}
Session::~Session() = default;

void Session::Close() {
    _wire->Close();
}

void Session::CloseBehind() {
    _wire->CloseBehind();
}

bool Session::IsOpen() const {
    return _wire->IsOpen();
}

std::vector<std::uint8_t> Session::Frame(const engine::Type& type, const void* message, std::uint32_t replyOf) {
    // Must live until the message is serialized, as `message` may point into it.
    const auto other = _server.Replace ? _server.Replace(type, message) : MessageClass::Message(nullptr, nullptr);
    if (other)
        message = other.get();
    std::vector<std::uint8_t> frame(400'000);
    const R7Network::PacketHeader header{.Time = _server.Now(), .Seq = ++_lastSeq, .ReplyOf = replyOf};
    frame.resize(R7Network::Packet::SerializeMsg(header, type, message, frame, _buffers, _packing));
    return frame;
}

void Session::Refuse(std::string_view why, std::uint32_t request) {
    Send(Messages::Error{.Text = ServerText::MessageId(std::string(why))}, request);
}

void Session::SendBracket(std::uint32_t replyOf) {
    // An answer already begun needs no bracket, only its mark cleared. 0 is left out because it is
    // also the cleared mark, and such brackets would otherwise never be sent.
    if (replyOf != 0 && replyOf == BegunAnswer) {
        BegunAnswer = 0;
        return;
    }
    std::array<std::uint8_t, R7Network::Packet::HeaderSize> frame;
    R7Network::Packet::WritePacketHeader({.Time = _server.Now(), .Seq = ++_lastSeq, .ReplyOf = replyOf}, frame);
    SendBytes(frame);
}

void Session::SendBytes(std::span<const std::uint8_t> bytes) {
    _wire->Send(bytes);
}

void Session::Poll() {
    try {
        _frames.Append(_wire->Receive());
        while (const auto packet = _frames.Next())
            _server.Handle(*this, *packet);
    } catch (...) {
        engine::Log::CurrentException("The server drops a client");
        Close();
    }
    _wire->Flush();
}
}
