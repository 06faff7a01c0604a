#pragma once

#include <string>

// What a player sees of a commodity before buying it.
struct CommodityPreview {
    std::string ModelPath;  // the body to try on; may be empty
};
