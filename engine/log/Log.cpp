#include "engine/log/Log.h"

#include <cstdio>
#include <exception>
#include <map>
#include <mutex>

#include "engine/text/Concat.h"

namespace engine::Log {

namespace {
struct Stream {
    std::mutex Mutex;
    std::map<Subscription, std::function<void(const Entry&)>> Subscribers;
    Subscription Last = 0;
    bool IsPrinted = true;
};

Stream& TheStream() {
    static Stream stream;
    return stream;
}

const char* Prefix(LogLevel level) {
    switch (level) {
        case LogLevel::Error: return "error: ";
        case LogLevel::Assert: return "assert: ";
        case LogLevel::Warning: return "warning: ";
        case LogLevel::Exception: return "exception: ";
        case LogLevel::Log: break;
    }
    return "";
}
}

void Write(LogLevel level, std::string_view text) {
    Stream& stream = TheStream();
    std::map<Subscription, std::function<void(const Entry&)>> subscribers;
    {
        std::lock_guard lock(stream.Mutex);
        if (stream.IsPrinted)
            std::fprintf(stderr, "%s%.*s\n", Prefix(level), static_cast<int>(text.size()), text.data());
        subscribers = stream.Subscribers;
    }
    const Entry entry{level, std::string(text), {}};
    for (const auto& [id, subscriber] : subscribers)
        subscriber(entry);
}

void CurrentException(std::string_view whileDoing) {
    const std::string_view colon = whileDoing.empty() ? "" : ": ";
    try {
        throw;
    } catch (const std::exception& exception) {
        Write(LogLevel::Exception, Concat(whileDoing, colon, std::string_view(exception.what())));
    } catch (...) {
        Write(LogLevel::Exception, Concat(whileDoing, colon, "unknown exception"));
    }
}

Subscription Subscribe(std::function<void(const Entry&)> subscriber) {
    Stream& stream = TheStream();
    std::lock_guard lock(stream.Mutex);
    stream.Subscribers.emplace(++stream.Last, std::move(subscriber));
    return stream.Last;
}

void Unsubscribe(Subscription subscription) {
    Stream& stream = TheStream();
    std::lock_guard lock(stream.Mutex);
    stream.Subscribers.erase(subscription);
}

void PrintToStandardError(bool isOn) {
    std::lock_guard lock(TheStream().Mutex);
    TheStream().IsPrinted = isOn;
}
}
