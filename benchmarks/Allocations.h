#pragma once

#include <cstddef>

// How often memory was asked for since the program started. The benchmarks count it themselves.
std::size_t Allocations();
