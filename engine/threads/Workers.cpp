/*
 * The threads share one queue under one mutex; each takes the front job and runs it with the lock
 * released.
 */
#include "engine/threads/Workers.h"

#include "engine/log/Log.h"

namespace engine {

ThreadPool::ThreadPool(int threads) {
    for (int i = 0; i < threads; ++i)
        _threads.emplace_back(&ThreadPool::Work, this);
}

ThreadPool::~ThreadPool() {
    {
        std::lock_guard lock(_mutex);
        _isClosing = true;
    }
    _isCalled.notify_all();
    // Waits for the jobs that are running: the threads use the members, so they must end before
    // those go.
    for (std::thread& thread : _threads)
        thread.join();
}

void ThreadPool::Run(std::function<void()> job) {
    {
        std::lock_guard lock(_mutex);
        _jobs.push_back(std::move(job));
    }
    _isCalled.notify_one();
}

void ThreadPool::Work() {
    for (;;) {
        std::unique_lock lock(_mutex);
        _isCalled.wait(lock, [this] { return _isClosing || !_jobs.empty(); });
        if (_isClosing)
            return;
        const std::function<void()> job = std::move(_jobs.front());
        _jobs.pop_front();
        lock.unlock();
        try {
            job();
        } catch (...) {
            // An exception that left the thread's function would end the program.
            Log::CurrentException("On a worker");
        }
    }
}
}
