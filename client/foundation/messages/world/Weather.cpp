/*
 * Lists the weather message's name and ratio fields for reflection.
 */
#include "messages/world/Weather.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Weather, _Weather, WeatherRatio)
}
