#include "tests/support/TestApp.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/DownloadCache.h"
#include "engine/files/Files.h"
#include "engine/math/Random.h"
#include "engine/settings/Settings.h"

LogRecord::LogRecord() {
    engine::Log::PrintToStandardError(false);
    _subscription = engine::Log::Subscribe([this](const engine::Log::Entry& entry) { Entries.push_back(entry); });
}

LogRecord::~LogRecord() {
    engine::Log::Unsubscribe(_subscription);
    engine::Log::PrintToStandardError(true);
}

int LogRecord::Errors() const {
    return static_cast<int>(std::count_if(Entries.begin(), Entries.end(), [](const auto& entry) {
        return entry.Level != engine::LogLevel::Log && entry.Level != engine::LogLevel::Warning;
    }));
}

bool LogRecord::Has(std::string_view text) const {
    return std::any_of(Entries.begin(), Entries.end(),
                       [&](const auto& entry) { return entry.Text.find(text) != std::string::npos; });
}

std::string LogRecord::Texts() const {
    std::string texts;
    for (const auto& entry : Entries)
        texts += entry.Text + '\n';
    return texts;
}

namespace {
// Puts a stand-in in its place among the services.
template <class StandIn, class Service>
StandIn& Provide(std::unique_ptr<Service>& place) {
    auto made = std::make_unique<StandIn>();
    StandIn& standIn = *made;
    place = std::move(made);
    return standIn;
}
}

TestApp::TestApp(const Options& options)
    : Http(Provide<ScriptedHttp>(Services.Http)), Workers(Provide<StepwiseWorkers>(Services.Workers)) {
    Services.Settings = std::make_unique<engine::Settings>();
    Services.Files = std::make_unique<engine::Files>(_folder.Path / "files");
    Services.Downloads = std::make_unique<engine::DownloadCache>(_folder.Path / "bundles", Http, Workers);
    engine::Clock::Use(this);
    engine::Random::Seed(options.Seed);
}

TestApp::~TestApp() {
    engine::Clock::Use(nullptr);
}

void TestApp::Frames(int count) {
    for (int i = 0; i < count; ++i)
        Frame();
}

void TestApp::Run(double seconds) {
    for (int left = std::max(1, static_cast<int>(std::lround(seconds / FrameTime))); left > 0; --left) {
        _now += FrameTime;
        App.RunFrame(FrameTime);
    }
}

void TestApp::Touch(engine::Vec2 position) {
    engine::CurrentInput().Touches.push_back({.Id = 1, .Position = position});
    Frame();
}

void TestApp::MoveTouch(engine::Vec2 position) {
    for (engine::FingerTouch& touch : engine::CurrentInput().Touches) {
        touch.Position = position;
        touch.Phase = engine::TouchPhase::Moved;
    }
    Frame();
}

void TestApp::ReleaseTouch() {
    for (engine::FingerTouch& touch : engine::CurrentInput().Touches)
        touch.Phase = engine::TouchPhase::Ended;
    Frame();
}

void TestApp::Tap(engine::Vec2 position) {
    Touch(position);
    ReleaseTouch();
}

void TestApp::Hold(int key, double seconds) {
    engine::CurrentInput().Held.set(key);
    engine::CurrentInput().Pressed.set(key);
    Run(seconds);
    engine::CurrentInput().Held.reset(key);
    engine::CurrentInput().Released.set(key);
    Frame();
}
