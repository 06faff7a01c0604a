#pragma once

#include <string_view>

// The advertising kits of phones: the game tells them where the player is and what he has reached. Elsewhere there is
// none.
class AdvertisingKit {
public:
    enum class CohortType { AccountProvider = 1, CharacterJob = 2 };

    static void CreatePlacement(std::string_view /*name*/) {}
    static void SetUserCohortVariable(CohortType /*type*/, std::string_view /*value*/) {}
    static void TrackingEvent(std::string_view /*eventName*/) {}
};
