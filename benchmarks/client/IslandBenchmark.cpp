// The whole frame of the running world, as players have it: the servers of ./play beside it, the village around the
// player, the head-up display before it. `longest_ms` is the worst single frame, `memory` how often a frame asks for some.
// All is processor time; the graphics driver's part counts only where the island is drawn.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>

#include "benchmarks/Allocations.h"
#include "engine/app/Window.h"
#include "engine/render/NullDevice.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIUtility.h"

namespace {

double ProcessorTime(clockid_t of) {
    timespec now{};
    clock_gettime(of, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

class Visit : public OnTheIsland {
public:
    Visit() {
        SetUp();
        Wait(4);  // until all that belongs to arriving is over
    }

    // The driver may paint in threads of its own, so drawn frames count with all of them.
    void Measure(benchmark::State& state, clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
        double longest = 0;
        const std::size_t before = Allocations();
        std::size_t servers = 0;
        for (auto _ : state) {
            const double start = ProcessorTime(clock);
            app.Frame();
            const double took = ProcessorTime(clock) - start;
            longest = std::max(longest, took);
            state.SetIterationTime(took);
            const std::size_t asked = Allocations();
            PollServers();
            servers += Allocations() - asked;
        }
        state.counters["longest_ms"] = longest * 1000;
        state.counters["memory"] = benchmark::Counter(static_cast<double>(Allocations() - before - servers),
                                                      benchmark::Counter::kAvgIterations);
    }

private:
    void TestBody() override {}
};

constexpr int Frames = 600;  // ten seconds

void IslandStanding(benchmark::State& state) {
    engine::NullDevice device;
    Visit().Measure(state);
}
BENCHMARK(IslandStanding)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

void IslandWalking(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    engine::CurrentInput().Held.set('w');
    visit.Measure(state);
    engine::CurrentInput().Held.reset('w');
}
BENCHMARK(IslandWalking)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

// Its first opening is among the frames.
void IslandBehindTheBag(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    UIUtility::OpenUri("", "ui://Inventory");
    visit.Measure(state);
}
BENCHMARK(IslandBehindTheBag)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

// With the software driver on most machines: what crosses the whole screen weighs most.
void IslandDrawn(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Window window({});
    Visit().Measure(state, CLOCK_PROCESS_CPUTIME_ID);
}
BENCHMARK(IslandDrawn)->UseManualTime()->Iterations(90)->Unit(benchmark::kMillisecond);
}
