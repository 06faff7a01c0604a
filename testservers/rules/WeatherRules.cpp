#include "testservers/rules/WeatherRules.h"

#include <cmath>
#include <iterator>

#include "messages/world/Weather.h"
#include "testservers/GameServer.h"

namespace TestServers {

std::string WeatherRules::Weather() const {
    constexpr double SecondsOfEach = 150;
    constexpr const char* Course[] = {"sunny", "sunny", "cloudy", "rainy", "heavy_rainy", "cloudy", "sunny"};
    return Course[static_cast<std::size_t>(std::fmod(_server.Now() / SecondsOfEach, std::size(Course)))];
}

void WeatherRules::OnEnter(Session& session) {
    session.Send(Messages::Weather{._Weather = Weather(), .WeatherRatio = 1});
}

void WeatherRules::OnPoll() {
    const std::string weather = Weather();
    if (std::exchange(_weather, weather) == weather)
        return;
    for (const auto& player : _server.Everybody())
        player->Send(Messages::Weather{._Weather = weather, .WeatherRatio = 1});
}
}
