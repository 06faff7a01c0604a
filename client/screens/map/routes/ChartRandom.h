#pragma once

#include <cstdint>
#include <string_view>

// Chance that comes out alike each time, so that a chart looks the same whenever it is drawn.
class ChartRandom {
public:
    explicit ChartRandom(std::uint32_t seed = 1) : _state(seed * 2654435761u + 1) {}

    static std::uint32_t SeedOf(std::string_view text) {
        std::uint32_t hash = 2166136261u;
        for (const char c : text)
            hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
        return hash;
    }

    int Next(int end) {  // from 0 to below `end`
        _state = _state * 1664525u + 1013904223u;
        return static_cast<int>((static_cast<std::uint64_t>(_state) * static_cast<std::uint64_t>(end)) >> 32);
    }
    float NextFloat() { return static_cast<float>(Next(1 << 24)) / (1 << 24); }  // from 0 to below 1
    float Between(float low, float high) { return low + (high - low) * NextFloat(); }

private:
    std::uint32_t _state;
};
