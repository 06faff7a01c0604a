/*
 * Keeps a queue of functions under one lock: Post fills it, RunPosted empties it, and WaitForPost
 * sleeps on its condition without taking anything out.
 */
#include "engine/threads/MainThread.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/log/Guarded.h"

namespace engine::MainThread {

namespace {
// The thread that starts the program is the main one.
const std::thread::id TheThread = std::this_thread::get_id();

struct Queue {
    std::mutex Mutex;
    std::condition_variable IsFilled;
    std::vector<std::function<void()>> Posted;
};

// Made at the first call, so a Post from another file's static initialiser finds it ready.
Queue& TheQueue() {
    static Queue queue;
    return queue;
}
}

void Post(std::function<void()> f) {
    Queue& queue = TheQueue();
    {
        std::lock_guard lock(queue.Mutex);
        queue.Posted.push_back(std::move(f));
    }
    queue.IsFilled.notify_one();
}

void RunPosted() {
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(TheQueue().Mutex);
        // Swapped out so that the functions run without the lock: they may call Post themselves,
        // and what they post waits for the next RunPosted.
        posted.swap(TheQueue().Posted);
    }
    for (auto& f : posted) {
        Guarded("On the main thread", f);
        f = nullptr;  // what it holds goes in the order of the posts, too
    }
}

bool WaitForPost(double seconds) {
    Queue& queue = TheQueue();
    std::unique_lock lock(queue.Mutex);
    return queue.IsFilled.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return !queue.Posted.empty(); });
}

bool IsCurrent() {
    return std::this_thread::get_id() == TheThread;
}
}
