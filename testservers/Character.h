#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/types/Reflected.h"
#include "shared/Player.h"

namespace Messages {
struct PlayerDisplay;
}

namespace TestServers {

// Who a player is. Robin is whoever was never made.
struct Character {
    static constexpr std::string_view IdBegin = "player-";  // of those that players make

    // The people of the documents have lived here for a while; others begin with next to nothing.
    static bool IsNewcomer(std::string_view id) { return id.starts_with(IdBegin); }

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
    bool IsMale = true;
    Shared::Player::Job Job = Shared::Player::Job::Invalid;
    Appearance Look;

    Messages::PlayerDisplay Display() const;  // in the clothes of his job
};
}
