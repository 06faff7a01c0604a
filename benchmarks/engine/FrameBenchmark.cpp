// A large world: 20,000 objects with 42,000 components, 2,000 of them with a per-frame step. Beside it the same 2,000
// calls in a plain loop over an array, which is the price that cannot be undercut.

#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "engine/app/Time.h"
#include "engine/routines/Routine.h"

namespace {

using namespace engine;

// Has no step of its own; it is there to fill the world with components that a frame has nothing
// to call on.
class Still : public Component {};

class Moving : public Component {
public:
    void OnFrame() override { Way += Time::Delta; }
    float Way = 0;
};

class Waiting : public Component {
public:
    // Never ends: each time it is resumed it counts one and waits for the next frame.
    Routine Count() {
        for (;;) {
            ++Counted;
            co_await NextFrame();
        }
    }
    // Ends without ever waiting, so that starting it is nearly all there is to measure.
    Routine CountOnce() {
        ++Counted;
        co_return;
    }
    int Counted = 0;
};

// Two still components on each object make 40,000, and every tenth object adds a moving one, 2,000
// in all. Their addresses are gathered for the plain loop.
void FillWorld(World& world, std::vector<Component*>& moving) {
    for (int i = 0; i < 20'000; ++i) {
        SceneObject& object = world.Create("object");
        object.AddComponent<Still>();
        object.AddComponent<Still>();
        if (i % 10 == 0)
            moving.push_back(&object.AddComponent<Moving>());
    }
}

void FrameOfALargeWorld(benchmark::State& state) {
    App app;
    std::vector<Component*> moving;
    FillWorld(app.Objects(), moving);
    // One frame ahead of the measuring, so that work done once for new objects stays out of it.
    app.RunFrame(0.016);
    for (auto _ : state)
        app.RunFrame(0.016);
}
BENCHMARK(FrameOfALargeWorld)->Unit(benchmark::kMicrosecond);

void PlainLoopOverTheSameCalls(benchmark::State& state) {
    App app;
    std::vector<Component*> moving;
    // The same world is filled although only the list is used, so that both benchmarks call the
    // same components.
    FillWorld(app.Objects(), moving);
    for (auto _ : state)
        for (Component* component : moving)
            component->OnFrame();
}
BENCHMARK(PlainLoopOverTheSameCalls)->Unit(benchmark::kMicrosecond);

void RoutineStart(benchmark::State& state) {
    App app;
    auto& waiting = app.Objects().Create("object").AddComponent<Waiting>();
    for (auto _ : state) {
        waiting.StartRoutine(waiting.CountOnce());
        if (waiting.Counted % 1000 == 0)
            app.RunFrame(0.016);  // lets the ended ones go
    }
}
BENCHMARK(RoutineStart);

void RoutineResume(benchmark::State& state) {
    App app;
    auto& waiting = app.Objects().Create("object").AddComponent<Waiting>();
    for (int i = 0; i < 1000; ++i)
        waiting.StartRoutine(waiting.Count());
    for (auto _ : state)
        app.RunFrame(0.016);
    // Counted goes up with each step of each of the 1,000 routines, so the rate is in steps, not
    // in frames.
    state.SetItemsProcessed(waiting.Counted);
}
BENCHMARK(RoutineResume);
}
