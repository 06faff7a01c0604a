#pragma once

#include <string_view>

// The advertising kit of phones. Screens tell it where the player is; elsewhere there is none.
class AdvertisingKit {
public:
    static void CreatePlacement(std::string_view /*name*/) {}
};
