#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Error, Assert, Warning, Log, Exception };

// The program's one stream of messages: everything that anybody should be able to read later. Subscribers hear them
// on the main thread; the stream itself may be written from any.
namespace Log {

struct Entry {
    LogLevel Level;
    std::string Text;
    std::string Stack;  // of errors and exceptions
};

void Write(LogLevel level, std::string_view text);
inline void Info(std::string_view text) { Write(LogLevel::Log, text); }
inline void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
inline void Error(std::string_view text) { Write(LogLevel::Error, text); }

// Writes the exception that is being handled; call it inside a catch block.
void CurrentException(std::string_view whileDoing = {});

using Subscription = int;
Subscription Subscribe(std::function<void(const Entry&)> subscriber);
void Unsubscribe(Subscription subscription);

// What the process prints. Tests that provoke errors switch it off.
void PrintToStandardError(bool isOn);
}
}
