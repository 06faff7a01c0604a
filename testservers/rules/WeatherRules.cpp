/*
 * Derives the weather from the server's clock alone and tells it to a player who enters, and to
 * everybody when a poll finds it changed.
 */
#include "testservers/rules/WeatherRules.h"

#include <cmath>
#include <iterator>

#include "messages/social/News.h"
#include "messages/world/Weather.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"

namespace TestServers {

std::string WeatherRules::Weather() const {
    constexpr double SecondsOfEach = 150;
    constexpr const char* Course[] = {"sunny", "sunny", "cloudy", "rainy", "heavy_rainy", "cloudy", "sunny"};
    // The remainder keeps the index below 7: at 1200 seconds the quotient is 8, which leaves 1,
    // "sunny". A round takes 1050 seconds.
    return Course[static_cast<std::size_t>(std::fmod(_server.Now() / SecondsOfEach, std::size(Course)))];
}

void WeatherRules::OnEnter(Session& session) {
    Tell(session, Weather());
}

void WeatherRules::OnPoll() {
    const std::string weather = Weather();
    // The exchange stores the new weather and yields the old one in one step, so each change is
    // told once.
    if (std::exchange(_weather, weather) == weather)
        return;
    for (const auto& player : _server.Everybody())
        Tell(*player, weather);
}

// Of a storm the ticker warns until it is over.
void WeatherRules::Tell(Session& session, const std::string& weather) {
    constexpr float Period = 60;
    session.Send(Messages::Weather{._Weather = weather, .WeatherRatio = 1});
    if (weather == "heavy_rainy")
        session.Send(Messages::NotificationAdded{
            .Id = "storm",
            .Period = Period,
            .Text = World::Translate("폭우가 쏟아집니다. 불과 배를 살펴 주세요.", session.Locale)});
    else
        session.Send(Messages::NotificationCanceled{"storm"});
}
}
