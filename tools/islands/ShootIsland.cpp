// Takes pictures of the home island as players see it, at any place, hour and weather:
//
//   SDL_VIDEODRIVER=offscreen build/debug/tools/shoot-island [--size 1280x720] noon.png 72,34 12 sunny 0.42 ...
//
// Each picture is a file, a tile, an hour, a weather as the server calls it and a zoom.

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/render/Pictures.h"
#include "render/CameraController.h"
#include "tools/islands/Trip.h"
#include "world/TimeGauge.h"
#include "world/WeatherManager.h"

namespace {
void Shoot(Trip& trip, const char* file, Point2 tile, float hour, const char* weather, float zoom) {
    trip.GoTo(tile);
    TimeGauge::SetTimeZone(hour, hour);
    WeatherManager::Instance()->SetWeather(weather);
    CameraController::Instance()->ZoomRange(zoom, zoom, 0, CameraController::Ease::Linear);
    constexpr int UntilItRains = 300;
    trip.Run(UntilItRains);
    trip.Shoot();  // sees what comes into view
    engine::ReplaceFile(file, engine::WritePng(trip.Shoot()));
}
}

int main(int count, char** arguments) {
    int width = 1280, height = 720, next = 1;
    if (count > 2 && std::string(arguments[1]) == "--size") {
        std::sscanf(arguments[2], "%dx%d", &width, &height);
        next = 3;
    }
    try {
        Trip trip(width, height);
        for (; next + 4 < count; next += 5) {
            Point2 tile;
            std::sscanf(arguments[next + 1], "%d,%d", &tile.x, &tile.y);
            Shoot(trip, arguments[next], tile, std::strtof(arguments[next + 2], nullptr), arguments[next + 3],
                  std::strtof(arguments[next + 4], nullptr));
        }
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        engine::Log::Error(error.what());
        return EXIT_FAILURE;
    }
}
