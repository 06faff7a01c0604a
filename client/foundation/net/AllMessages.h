#pragma once

#include <memory>
#include <span>

namespace engine {
struct Type;
}

// A kind of message that has a type code.
struct MessageClass {
    using Message = std::unique_ptr<void, void (*)(void*)>;

    const engine::Type* Type;
    Message (*Make)();

    template <class T>
    static constexpr MessageClass Of() {
        return {&T::Reflection,
                [] { return Message(new T{}, [](void* message) { delete static_cast<T*>(message); }); }};
    }
};

// All of them, for tests and developers' tools. The build makes this list from the headers.
std::span<const MessageClass> AllMessages();
