#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"

// Whether the player has been asked to review the game in the store.
class StoreReview {
public:
    static void LoadStorage(const engine::OrderedMap<std::string, std::vector<std::uint8_t>>& storage) {
        const auto* answer = storage.Find("store_review");
        IsAnswered = answer && !answer->empty();
    }
    static inline bool IsAnswered = false;

    static void Request() {}  // opens the store's question, where there is a store
};
