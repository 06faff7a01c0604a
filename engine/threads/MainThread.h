#pragma once

#include <functional>

namespace engine {

// The game runs on one thread. Others bring it their results with Post, and the frame loop runs them.
namespace MainThread {

// Runs `f` on the main thread, in the next frame at the earliest, in the order of the posts. Any thread may call this.
void Post(std::function<void()> f);

// The frame loop's part: runs what was posted before this call. What a posted function throws is logged.
void RunPosted();

// Sleeps until something is posted; false when nothing was in that time.
bool WaitForPost(double seconds);

bool IsCurrent();
}
}
