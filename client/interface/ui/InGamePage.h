#pragma once

#include <functional>
#include <string_view>

// Shows a web page inside the game, under a title. Phones have it from the account kit, once that is there.
struct InGamePage {
    static inline std::function<void(std::string_view title, std::string_view url)> Show;
};
