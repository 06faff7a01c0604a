/*
 * Draws every number from one generator, so a seed repeats a run only if the calls come in the
 * same order.
 */
#include "engine/math/Random.h"

#include <random>

namespace engine::Random {

namespace {
std::mt19937_64 generator{std::random_device{}()};
}

void Seed(std::uint64_t seed) {
    generator.seed(seed);
}

std::uint64_t Next() {
    return generator();
}

float Value() {
    // Keeps the top 24 bits, as many as a float holds exactly.
    return static_cast<float>(generator() >> 40) / static_cast<float>((1 << 24) - 1);
}

float Range(float low, float high) {
    return low + (high - low) * Value();
}

int Range(int low, int high) {
    if (low == high)
        return low;
    return std::uniform_int_distribution<int>(std::min(low, high), std::max(low, high) - 1)(generator);
}
}
