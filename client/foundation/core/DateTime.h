#pragma once

#include <chrono>
#include <cstdint>
#include <ratio>

// A date and time of day that knows nothing of time zones.
using DateTime = std::chrono::local_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;
