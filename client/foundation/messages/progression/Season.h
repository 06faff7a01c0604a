/*
 * Describes seasons and the message pair that fetches them: GetSeasons carries no data, and
 * Seasons brings a list of Season entries, which have no message number of their own.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

struct Season {
    std::string Id;
    OptionalServerText Name;
    double Since = 0;  // no such end is shown where it is not positive
    double Until = 0;
    std::string IconSmall;
    std::string IconLarge;
    std::optional<std::string> BannerImg;
    OptionalServerText BannerText;
    REFLECTED
};

struct GetSeasons {
    REFLECTED_MESSAGE(871245)
};

struct Seasons {
    std::vector<Season> _Seasons;
    REFLECTED_MESSAGE(871246)
};
}
