#pragma once

#include <string>
#include <vector>

#include "engine/app/App.h"
#include "engine/app/Services.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "tests/support/ScriptedHttp.h"
#include "tests/support/StepwiseWorkers.h"
#include "tests/support/TemporaryFolder.h"

// What the program logged during a test. Nothing of it is printed.
class LogRecord {
public:
    LogRecord();
    ~LogRecord();

    int Errors() const;  // errors, failed asserts and exceptions
    bool Has(std::string_view text) const;
    std::string Texts() const;  // one a line, for messages of tests

    std::vector<engine::Log::Entry> Entries;

private:
    engine::Log::Subscription _subscription;
};

// The whole application without a screen, with a clock that only the test moves.
class TestApp : private engine::Clock {
public:
    struct Options {
        std::uint64_t Seed = 7;
    };

    TestApp() : TestApp(Options{}) {}
    explicit TestApp(const Options& options);
    ~TestApp() override;

    void Frame() { Run(FrameTime); }
    void Frames(int count);
    void Run(double seconds);  // in frames of 1/60 s, as fast as they go

    // One finger, in pixels from the lower left. A tap is down in one frame and up in the next.
    void Touch(engine::Vec2 position);
    void MoveTouch(engine::Vec2 position);
    void ReleaseTouch();
    void Tap(engine::Vec2 position);
    void Hold(int key, double seconds);  // see engine::Key

    engine::World& Objects() { return App.Objects(); }

    static constexpr double FrameTime = 1.0 / 60;

    LogRecord Log;

private:
    double RealTime() override { return _now; }
    double UtcNow() override { return 1'700'000'000 + _now; }

    double _now = 0;
    TemporaryFolder _folder;

public:
    engine::Services Services;  // settings in memory, files and downloads in a folder that goes with the test
    ScriptedHttp& Http;
    StepwiseWorkers& Workers;  // they load assets, which are there in the next frame or when the test says so
    engine::App App;
};
