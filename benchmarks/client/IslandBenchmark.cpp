// The whole frame of the running world, as players have it: the servers of ./play beside it, the village around the
// player, the head-up display before it. Only the graphics driver's part is missing. `longest` is the worst single frame,
// `memory` how often a frame asks for some.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "benchmarks/Allocations.h"
#include "engine/render/NullDevice.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIUtility.h"

namespace {

double ProcessorTime() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

class Visit : public OnTheIsland {
public:
    Visit() {
        SetUp();
        Wait(4);  // until all that belongs to arriving is over
    }

    void Measure(benchmark::State& state) {
        double longest = 0;
        const std::size_t before = Allocations();
        std::size_t servers = 0;
        for (auto _ : state) {
            const double start = ProcessorTime();
            app.Frame();
            const double took = ProcessorTime() - start;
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

    engine::NullDevice _device;
};

constexpr int Frames = 600;  // ten seconds

void IslandStanding(benchmark::State& state) {
    Visit().Measure(state);
}
BENCHMARK(IslandStanding)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

void IslandWalking(benchmark::State& state) {
    Visit visit;
    engine::CurrentInput().Held.set('w');
    visit.Measure(state);
    engine::CurrentInput().Held.reset('w');
}
BENCHMARK(IslandWalking)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

// Its first opening is among the frames.
void IslandBehindTheBag(benchmark::State& state) {
    Visit visit;
    UIUtility::OpenUri("", "ui://Inventory");
    visit.Measure(state);
}
BENCHMARK(IslandBehindTheBag)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);
}
