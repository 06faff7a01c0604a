// The whole frame of the running world, as players have it: the servers of ./play beside it, the village around the
// player, the head-up display before it. `longest_ms` is the worst single frame, `fifth_ms` the fifth worst,
// `over_8_ms` how many would hold up the game, `memory` how often a frame asks for some. All is processor time; the
// graphics driver's part counts only where the island is drawn.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <iostream>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "benchmarks/Allocations.h"
#include "developer/ScreenWalk.h"
#include "engine/app/Window.h"
#include "engine/render/NullDevice.h"
#include "engine/threads/Workers.h"
#include "engine/ui/TouchHandler.h"
#include "player/PlayerManager.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "world/TerrainA6.h"

namespace {

double ProcessorTime(clockid_t of) {
    timespec now{};
    clock_gettime(of, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

class Visit : public OnTheIsland {
public:
    Visit() {
        // Real threads in place of the tests' own.
        _stepwise = std::exchange(app.Services.Workers, std::make_unique<engine::ThreadPool>());
    }

    using OnTheIsland::Wait;

    void Settle() {
        SetUp();
        LiftCurtain();
        Wait(4);  // until all that belongs to arriving is over
    }

    // The driver may paint in threads of its own, so drawn frames count with all of them.
    void Measure(benchmark::State& state, clockid_t clock = CLOCK_THREAD_CPUTIME_ID,
                 const std::function<void()>& play = nullptr) {
        std::vector<double> frames;
        const std::size_t before = Allocations();
        std::size_t servers = 0;
        for (auto _ : state) {
            const double start = ProcessorTime(clock);
            app.Frame();
            const double took = ProcessorTime(clock) - start;
            if (!IsLookingRound || IsThere())
                frames.push_back(took * 1000);
            if (IsLookingRound && IsThere() && took * 1000 > HeldUp)
                std::cerr << std::lround(took * 1000) << " ms after " << LastWords() << "\n";
            state.SetIterationTime(took);
            const std::size_t asked = Allocations();
            if (play)
                play();
            PollServers();
            std::this_thread::sleep_for(
                std::chrono::microseconds(200));  // sockets and workers have threads of their own
            servers += Allocations() - asked;
        }
        std::ranges::sort(frames, std::greater());
        state.counters["longest_ms"] = frames[0];
        state.counters["fifth_ms"] = frames[4];
        state.counters["over_8_ms"] =
            static_cast<double>(std::ranges::count_if(frames, [](double took) { return took > HeldUp; }));
        state.counters["memory"] = benchmark::Counter(static_cast<double>(Allocations() - before - servers),
                                                      benchmark::Counter::kAvgIterations);
    }

    bool IsThere() const { return Session::IsMainScene() && !UIManager::IsLoadingCurtain(); }

    bool IsLookingRound = false;  // long frames are told with what was done before, and curtains don't count

private:
    static constexpr double HeldUp = 8;  // ms; the driver needs the other half of a frame

    void TestBody() override {}

    std::string LastWords() const { return app.Log.Entries.empty() ? "the start" : app.Log.Entries.back().Text; }

    std::unique_ptr<engine::Workers> _stepwise;  // still in use by what was made before
};

constexpr int Frames = 600;  // ten seconds

// From the program's start to the first seconds on the island, as a player taps his way there.
void IslandArriving(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    visit.Measure(state, CLOCK_THREAD_CPUTIME_ID, [] {
        if (auto* content = engine::World::Current().Find("Main Content"))
            engine::ui::EventListener::Get(*content).OnClick();
    });
    if (!TerrainA6::HasInstance() || !TerrainA6::Instance()->IsReady())
        state.SkipWithError("the island isn't there");
}
BENCHMARK(IslandArriving)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

void IslandStanding(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    visit.Settle();
    visit.Measure(state);
}
BENCHMARK(IslandStanding)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

void IslandWalking(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    visit.Settle();
    engine::CurrentInput().Held.set('w');
    visit.Measure(state);
    engine::CurrentInput().Held.reset('w');
}
BENCHMARK(IslandWalking)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

// Three hundred others in view.
void IslandInACrowd(benchmark::State& state, float radius) {
    engine::NullDevice device;
    Visit visit;
    visit.Settle();
    PlayerManager::MakePlayers(300, radius);
    visit.Wait(4);  // until all are dressed
    visit.Measure(state);
}
BENCHMARK_CAPTURE(IslandInACrowd, OnOneSpot, 0.0f)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(IslandInACrowd, AllOverTheView, 700.0f)
    ->UseManualTime()
    ->Iterations(Frames)
    ->Unit(benchmark::kMillisecond);

// Its first opening is among the frames.
void IslandBehindTheBag(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    visit.Settle();
    UIUtility::OpenUri("", "ui://Inventory");
    visit.Measure(state);
}
BENCHMARK(IslandBehindTheBag)->UseManualTime()->Iterations(Frames)->Unit(benchmark::kMillisecond);

// A curious player's first hour: he goes through every screen and taps what is new in it, and between them runs on to
// places that he hasn't seen.
void IslandFirstLooks(benchmark::State& state) {
    engine::NullDevice device;
    Visit visit;
    visit.Settle();
    visit.IsLookingRound = true;
    const std::vector<std::string> links = ScreenWalk::AllLinks();
    std::optional<ScreenWalk> walk;
    std::size_t seen = 0;
    int framesToRun = 0;
    visit.Measure(state, CLOCK_THREAD_CPUTIME_ID, [&] {
        constexpr int Running = 90;
        auto& held = engine::CurrentInput().Held;
        if (!visit.IsThere()) {  // one button leads to the title
            visit.Settle();
            walk.reset();
        } else if (framesToRun > 0) {
            if (--framesToRun == 0)
                held.reset();
        } else if (walk && !walk->Go()) {
            return;
        } else if (walk) {
            walk.reset();
            framesToRun = Running;
            held.set(static_cast<std::size_t>("wdsa"[seen / 8 % 4]));
            engine::Log::Info("  runs on");
        } else {
            engine::Log::Info(links[seen % links.size()]);
            walk.emplace(links[seen++ % links.size()]);
        }
    });
    engine::CurrentInput().Held.reset();
    if (seen < links.size())
        state.SkipWithError("there was no time for every screen");
}
BENCHMARK(IslandFirstLooks)->UseManualTime()->Iterations(30'000)->Unit(benchmark::kMillisecond);

// With the software driver on most machines: what crosses the whole screen weighs most.
void IslandDrawn(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Window window({});
    Visit visit;
    visit.Settle();
    visit.Measure(state, CLOCK_PROCESS_CPUTIME_ID);
}
BENCHMARK(IslandDrawn)->UseManualTime()->Iterations(90)->Unit(benchmark::kMillisecond);
}
