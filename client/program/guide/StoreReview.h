#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"

// Asks players in a happy moment whether they would say in the store how they like the game: at most once a day, and
// never again after they went there.
class StoreReview {
public:
    static constexpr std::string_view StorageKey = "store_review";
    using Storage = engine::OrderedMap<std::string, std::vector<std::uint8_t>>;

    static void LoadStorage(const Storage& storage);  // that of the account
    static bool IsAlreadyReviewed();
    static void Request();  // nobody is asked where the game has no page in a store

private:
    static void FlowFinished();
    static void GoToRateUrl();
    static void SetReviewed();

    static inline bool _isReviewed = false;
};
