#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string_view>
#include <vector>

#include "net/AllMessages.h"
#include "testservers/Listener.h"
#include "testservers/Session.h"

namespace TestServers {

// Listens on this machine and answers what clients send. It does so in Poll, on the thread that calls it, so that a
// test can run a client and its server side by side, with a clock of its own.
class MessageServer : public Listener {
public:
    explicit MessageServer(int port = 0) : Listener(port) {}

    void Poll();

    // Says what answers messages of type T, in place of what did before. A request whose answer throws has failed.
    template <class T>
    void On(std::function<void(Session&, const T&, const R7Network::PacketHeader&)> answer) {
        _answers[T::TypeCode] = {&T::Reflection, [answer = std::move(answer)](Session& session, const Unpack& unpack,
                                                                              const R7Network::PacketHeader& header) {
                                     T message{};
                                     unpack(&message);
                                     answer(session, message, header);
                                 }};
    }

    // Puts a question before the answer to messages of type T: `ask` is given what answers them, for now or later.
    template <class T>
    void AskBefore(std::function<void(Session&, const R7Network::PacketHeader&, std::function<void()> answer)> ask) {
        On<T>([ask = std::move(ask), usual = _answers.at(T::TypeCode)](Session& session, const T& message,
                                                                       const R7Network::PacketHeader& header) {
            ask(session, header, [usual, &session, message, header] {
                usual.Call(
                    session, [&message](void* copy) { *static_cast<T*>(copy) = message; }, header);
            });
        });
    }

    // To every client that is connected.
    template <class T>
    void SendAll(const T& message) {
        for (const auto& session : Sessions)
            session->Send(message);
    }

    void CloseAll();  // cuts every line; the server goes on

    // What happens later, in a call of Poll.
    void At(double time, std::function<void()> deed) { _deeds.emplace(time, std::move(deed)); }
    void InSeconds(double seconds, std::function<void()> deed) { At(Now() + seconds, std::move(deed)); }

    // What fails is written down, and the server goes on.
    static void Survive(std::string_view complaint, const std::function<void()>& deed);

    std::vector<std::shared_ptr<Session>> Sessions;

    // What goes out in place of a message; null for the message itself. For tests of what no proper server sends.
    std::function<MessageClass::Message(const engine::Type& type, const void* message)> Replace;

    // The server's clock, which need not agree with the client's.
    double ClockAhead = 0;
    double Now() const;

private:
    friend class Session;
    using Unpack = std::function<void(void* message)>;
    struct Answer {
        const engine::Type* Type;
        std::function<void(Session&, const Unpack&, const R7Network::PacketHeader&)> Call;
    };

    void Handle(Session& session, const R7Network::Packet& packet);

    std::map<std::uint32_t, Answer> _answers;
    std::multimap<double, std::function<void()>> _deeds;  // by server time
};
}
