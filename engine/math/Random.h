#pragma once

#include <cstdint>

namespace engine {

// The program's one source of chance. Tests seed it.
namespace Random {

void Seed(std::uint64_t seed);
std::uint64_t Next();

float Value();                       // from 0 to 1, both included
float Range(float low, float high);  // both included
int Range(int low, int high);        // `high` is left out, unless it equals `low`
}
}
