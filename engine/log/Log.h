#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/log/StackTrace.h"

namespace engine {

enum class LogLevel { Error, Assert, Warning, Log, Exception };

// The program's one stream of messages: everything that anybody should be able to read later. It may be written from
// any thread; subscribers hear it on the main one.
namespace Log {

struct Entry {
    LogLevel Level;
    std::string Text;
    StackTrace Stack;  // of errors, failed asserts and exceptions
};

void Write(LogLevel level, std::string_view text);
inline void Info(std::string_view text) {
    Write(LogLevel::Log, text);
}
inline void Warning(std::string_view text) {
    Write(LogLevel::Warning, text);
}
inline void Error(std::string_view text) {
    Write(LogLevel::Error, text);
}

// Writes the exception that is being handled, with the stack of its `throw`; call it inside a catch block.
void CurrentException(std::string_view whileDoing = {});

// Subscribers hear what the main thread writes at once. What other threads write, or a subscriber itself, they hear
// with the next posts to the main thread.
using Subscription = int;
Subscription Subscribe(std::function<void(const Entry&)> subscriber);
void Unsubscribe(Subscription subscription);

// What the process prints. Tests that provoke errors switch it off.
void PrintToStandardError(bool isOn);
}
}
