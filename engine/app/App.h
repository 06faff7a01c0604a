#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/documents/Scenes.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics.h"

namespace engine {

class SoundEngine;

// Places in the frame where the engine's services do their part. Between them run the hooks of the components and the
// timed routines, always in this order:
//
//   a new scene, Input, first frames, { physics steps with their contacts }, frames, routines, Animation, late frames,
//   Interface, routines that wait for the end of the frame, Draw, destroyed objects go
enum class Step { Input, Animation, Interface, Draw };

// The running program: the world and the frame that drives it. It runs the same with and without a screen.
class App {
public:
    App();
    ~App();

    World& Objects() { return _world; }

    bool IsWatched = true;  // else the step Draw is left out, which takes most of the time

    // Calls of one step run in the order in which they were added.
    void At(Step step, std::function<void()> call);

    // One frame, `elapsed` real seconds after the one before.
    void RunFrame(double elapsed);

    static constexpr float PhysicsInterval = 0.02f;  // game seconds
    static constexpr double LongestFrame = 1.0 / 3;  // a longer one counts as this

private:
    void Run(Step step);

    Physics _physics;                      // outlives the colliders
    std::unique_ptr<SoundEngine> _sounds;  // and whatever sounds
    World _world;
    Scenes _scenes{_world};
    std::vector<std::function<void()>> _steps[4];
    double _now = 0;
    double _nextPhysicsStep = PhysicsInterval;
};
}
