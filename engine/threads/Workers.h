#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// Whoever does the work that would hold up a frame: decoding, opening bundles, writing large files.
class Workers {
public:
    virtual ~Workers() = default;
    virtual void Run(std::function<void()> job) = 0;
};

// Jobs on threads of their own, begun in the order in which they came. Those that have not begun are dropped at the
// end.
class ThreadPool : public Workers {
public:
    explicit ThreadPool(int threads = 2);
    ~ThreadPool() override;

    void Run(std::function<void()> job) override;

private:
    void Work();

    std::mutex _mutex;
    std::condition_variable _isCalled;
    std::deque<std::function<void()>> _jobs;
    bool _isClosing = false;
    std::vector<std::thread> _threads;
};
}
