#pragma once

#include "engine/math/Random.h"

// Things that are picked at random, each as often as its weight says. Any type with a `float Weight` will do.
struct WeightedCandidate {
    // Null for an empty list.
    template <class List>
    static auto* Select(List& candidates) {
        float total = 0;
        for (const auto& candidate : candidates)
            total += candidate.Weight;
        float rest = total * engine::Random::Value();
        decltype(&*candidates.begin()) selected = nullptr;
        for (auto& candidate : candidates) {
            if (candidate.Weight > 0 || !selected)  // rounding may leave a rest: then the last one with a weight
                selected = &candidate;
            rest -= candidate.Weight;
            if (rest <= 0)
                return &candidate;
        }
        return selected;
    }
};
