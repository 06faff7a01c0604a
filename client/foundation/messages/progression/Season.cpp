/*
 * Gives REFLECT the field names of the season messages.
 */
#include "messages/progression/Season.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Season, Id, Name, Since, Until, IconSmall, IconLarge, BannerImg, BannerText)
REFLECT_EMPTY(GetSeasons)
REFLECT(Seasons, _Seasons)
}
