#pragma once

#include <functional>
#include <string>

#include "core/Point2.h"
#include "engine/app/App.h"
#include "engine/app/Services.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "testservers/ChatServer.h"
#include "testservers/GameServer.h"
#include "testservers/Gateway.h"

namespace engine {
class Texture;
}

// The client and its servers in one program, on the home island and without any screens: for tools that take pictures.
// Time passes frame by frame, however long they take.
class Trip : private engine::Clock {
public:
    Trip(int width, int height);
    ~Trip() override;

    void Run(int frames, double length = 1.0 / 60);
    void Until(const std::function<bool()>& isDone);  // throws when that takes too long
    void GoTo(Point2 tile);                           // and waits for the ground
    const engine::Texture& Shoot(double frameLength = 1.0 / 60);

private:
    double RealTime() override { return _now; }
    double UtcNow() override { return _begin + _now; }

    double _now = 0;
    double _begin;
    engine::Window _window;
    engine::Services _services;
    engine::App _app;
    TestServers::Gateway _gateway{0};
    TestServers::GameServer _game{0};
    TestServers::ChatServer _chat{0};
};
