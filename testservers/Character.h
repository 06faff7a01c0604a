#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "shared/Player.h"

namespace TestServers {

// Who a player is. Robin is whoever was never made.
struct Character {
    struct Appearance {
        std::string Hair;
        std::string Beard;
        std::vector<std::string> BodyColor;
        std::string HairColor;
        std::string SkinColor;
        std::string EyeColor;
        std::string LipColor;
        int Portrait = 0;
        int PortraitBg = 0;
        std::string PortraitBgColor;
        int VoiceType = 0;
        float BodySize = 0;
        REFLECTED
    };
    std::string Name = "Robin";
    bool IsNew = false;  // was made here, and begins with little
    bool IsMale = true;
    Shared::Player::Job Job = Shared::Player::Job::Invalid;
    Appearance Look;
};
}
