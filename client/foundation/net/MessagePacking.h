#pragma once

#include <cstdint>
#include <functional>
#include <map>

namespace engine {
class PackReader;
class PackWriter;
struct Type;
}

// The message types that a connection has met, by their codes. A type enters with its first handler or when its first
// message is sent.
class MessagePacking {
public:
    // The handler may be empty. A type without a code is passed over.
    template <class T>
    void RegisterHandler(std::function<void(const T&)> handler) {
        Reader reader;
        if (handler)
            reader = [handler = std::move(handler)](engine::PackReader& body) {
                T message{};
                Read(T::Reflection, body, &message);
                handler(message);
            };
        Register(T::Reflection, std::move(reader));
    }
    void RegisterHandler(const engine::Type& type) { Register(type, {}); }

    // False, with a line in the log, for a message that can't be packed.
    bool Pack(const engine::Type& type, const void* message, engine::PackWriter& writer, std::uint32_t& typeCode);

    // Leaves the message as it is when its type was never registered.
    void Unpack(const engine::Type& type, engine::PackReader& reader, void* message) const;

    // Reads a message of that code and gives it to its handler; false when there is none. `type` tells what it is.
    bool Handle(std::uint32_t typeCode, engine::PackReader& reader, const engine::Type*& type) const;

private:
    using Reader = std::function<void(engine::PackReader&)>;
    struct Packing {
        const engine::Type* Type;
        Reader Handler;
    };

    static void Read(const engine::Type& type, engine::PackReader& reader, void* message);
    void Register(const engine::Type& type, Reader handler);

    std::map<std::uint32_t, Packing> _packingsByTypeCode;
};
