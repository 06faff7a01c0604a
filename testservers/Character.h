#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace TestServers {

// Who a player is. Robin is whoever was never made.
struct Character {
    struct Colors {
        std::vector<std::string> BodyColor;
        std::string HairColor;
        std::string SkinColor;
        float BodySize = 0;
        REFLECTED
    };
    std::string Name = "Robin";
    bool IsMale = true;
    Colors Look;
};
}
