/*
 * Reads the standard input on a thread of its own and queues the lines, so that Take can be called
 * in a frame without waiting for input.
 */
#include "developer/InputLines.h"

#include <deque>
#include <iostream>
#include <mutex>
#include <thread>

struct InputLines::Queue {
    std::mutex Mutex;
    std::deque<std::string> Lines;
};

InputLines::InputLines() : _queue(std::make_shared<Queue>()) {
    // The thread holds its own share of the queue, which therefore outlives this object.
    std::thread([queue = _queue] {
        for (std::string line; std::getline(std::cin, line);) {
            const std::lock_guard lock(queue->Mutex);
            queue->Lines.push_back(line);
        }
    }).detach();
}

std::string InputLines::Take() {
    const std::lock_guard lock(_queue->Mutex);
    if (_queue->Lines.empty())
        return {};
    std::string line = std::move(_queue->Lines.front());
    _queue->Lines.pop_front();
    return line;
}
