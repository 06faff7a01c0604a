/*
 * Queues messages from any thread in one shared stream and hands them to the subscribers on the
 * main thread. Write prints the entry if that is on, queues it, and then either empties the queue
 * on the spot or posts DeliverUnheard to the main thread. The mutex guards the queue and the print
 * flag; the subscribers and IsDelivering have no lock, so only the main thread may touch them.
 */
#include "engine/log/Log.h"

#include <cstdio>
#include <exception>
#include <map>
#include <memory>
#include <mutex>

#include "engine/text/Concat.h"
#include "engine/threads/MainThread.h"

namespace engine::Log {

namespace {
using Subscriber = std::function<void(const Entry&)>;

struct Stream {
    std::mutex Mutex;
    bool IsPrinted = true;
    std::vector<Entry> Unheard;

    // Of the main thread alone.
    std::map<Subscription, std::shared_ptr<Subscriber>> Subscribers;
    Subscription Last = 0;
    bool IsDelivering = false;
};

Stream& TheStream() {
    static Stream stream;
    return stream;
}

const char* Prefix(LogLevel level) {
    switch (level) {
        case LogLevel::Error:
            return "error: ";
        case LogLevel::Assert:
            return "assert: ";
        case LogLevel::Warning:
            return "warning: ";
        case LogLevel::Exception:
            return "exception: ";
        case LogLevel::Log:
            break;
    }
    return "";
}

void Deliver(const Entry& entry) {
    Stream& stream = TheStream();
    // Works on a copy, because a subscriber may subscribe or unsubscribe others while it is
    // called. The shared pointers keep a function alive even when it removes itself.
    const auto subscribers = stream.Subscribers;
    for (const auto& [subscription, subscriber] : subscribers) {
        if (!stream.Subscribers.contains(subscription))
            continue;  // it left meanwhile
        try {
            (*subscriber)(entry);
        } catch (...) {
            CurrentException("While logging");
        }
    }
}

void DeliverUnheard() {
    Stream& stream = TheStream();
    std::vector<Entry> unheard;
    {
        std::lock_guard lock(stream.Mutex);
        // Takes the whole queue and lets go of the lock before anyone is called: a subscriber that
        // writes would otherwise wait for a mutex its own thread holds.
        unheard.swap(stream.Unheard);
    }
    stream.IsDelivering = true;
    for (const Entry& entry : unheard)
        Deliver(entry);
    stream.IsDelivering = false;
}

void Write(LogLevel level, std::string_view text, StackTrace stack) {
    Stream& stream = TheStream();
    {
        std::lock_guard lock(stream.Mutex);
        if (stream.IsPrinted)
            std::fprintf(stderr, "%s%.*s\n", Prefix(level), static_cast<int>(text.size()), text.data());
        stream.Unheard.push_back({level, std::string(text), std::move(stack)});
    }
    // The thread is asked first, so that other threads never read IsDelivering. A message written
    // by a subscriber is posted instead of starting a delivery within the delivery.
    if (MainThread::IsCurrent() && !stream.IsDelivering)
        DeliverUnheard();
    else
        MainThread::Post(DeliverUnheard);
}
}

void Write(LogLevel level, std::string_view text) {
    const bool hasStack = level != LogLevel::Log && level != LogLevel::Warning;
    Write(level, text, hasStack ? StackTrace::Here() : StackTrace());
}

void CurrentException(std::string_view whileDoing) {
    const std::string_view colon = whileDoing.empty() ? "" : ": ";
    const StackTrace stack = StackTrace::OfCurrentException();
    try {
        // Throwing again is how the type is learned; with no exception being handled this would
        // end the program.
        throw;
    } catch (const std::exception& exception) {
        Write(LogLevel::Exception, Concat(whileDoing, colon, std::string_view(exception.what())), stack);
    } catch (...) {
        Write(LogLevel::Exception, Concat(whileDoing, colon, "unknown exception"), stack);
    }
}

Subscription Subscribe(Subscriber subscriber) {
    Stream& stream = TheStream();
    stream.Subscribers.emplace(++stream.Last, std::make_shared<Subscriber>(std::move(subscriber)));
    return stream.Last;
}

void Unsubscribe(Subscription subscription) {
    TheStream().Subscribers.erase(subscription);
}

void PrintToStandardError(bool isOn) {
    std::lock_guard lock(TheStream().Mutex);
    TheStream().IsPrinted = isOn;
}
}
