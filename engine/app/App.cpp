/*
 * Drives the program frame by frame: calls are filed under a step, and RunFrame advances the game
 * clock, then weaves those calls between the hooks of the world. Time, CurrentInput and
 * TouchRouter are global, so the constructor resets them for each new App. Input is ended last,
 * after the other parts of the frame have run.
 */
#include "engine/app/App.h"

#include <algorithm>

#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/render/Camera.h"
#include "engine/routines/Routines.h"
#include "engine/sound/SoundEngine.h"
#include "engine/threads/MainThread.h"
#include "engine/ui/Interface.h"
#include "engine/ui/TouchRouter.h"

namespace engine {

App::App() : _sounds(std::make_unique<SoundEngine>()) {
    Time::Now = Time::Delta = Time::SinceSceneLoad = 0;
    Time::Frame = 0;
    Time::Scale = 1;
    CurrentInput() = {};
    ui::TouchRouter::Reset();
    At(Step::Input, &ui::TouchRouter::Update);
    At(Step::Interface, &ui::Interface::Update);
    At(Step::Interface, [this] { _sounds->Update(); });
    At(Step::Animation, &ClipPlayer::AdvanceAll);
    At(Step::Draw, &Camera::DrawAll);
}

App::~App() {
    // Runs before any member is destroyed, so posted work still finds the world and the sounds.
    MainThread::RunPosted();  // the last results and log entries of other threads
}

void App::At(Step step, std::function<void()> call) {
    _steps[static_cast<int>(step)].push_back(std::move(call));
}

void App::Run(Step step) {
    const auto& calls = _steps[static_cast<int>(step)];
    for (std::size_t i = 0; i < calls.size(); ++i) {
        // Each call has its own try, so one that throws is logged and the next still runs.
        try {
            calls[i]();
        } catch (...) {
            Log::CurrentException("In the frame");
        }
    }
}

void App::RunFrame(double elapsed) {
    // The limit comes before the scale: 2 real seconds count as 1/3, which at Scale 2 makes 2/3
    // game seconds.
    const double delta = std::clamp(elapsed, 0.0, LongestFrame) * Time::Scale;
    _now += delta;
    ++Time::Frame;
    Time::Now = static_cast<float>(_now);
    Time::Delta = static_cast<float>(delta);
    Time::SinceSceneLoad += Time::Delta;

    MainThread::RunPosted();
    _scenes.ReplaceIfDue();
    Run(Step::Input);
    _world.RunFirstFrames();
    // Catches up in fixed steps: if the first frame brings _now to 0.05, the steps due at 0.02 and
    // 0.04 run and the next waits for 0.06.
    for (; _nextPhysicsStep <= _now; _nextPhysicsStep += PhysicsInterval) {
        _world.RunPhysicsSteps();
        _physics.TellContacts();
    }
    _world.RunFrames();
    _world.TimedRoutines().RunDue();
    _world.RunLaterCalls();
    Run(Step::Animation);
    _world.RunLateFrames();
    Run(Step::Interface);
    _world.TimedRoutines().RunEndOfFrame();
    if (IsWatched)
        Run(Step::Draw);
    Device::Current().Present();
    _world.FinishDestroyed();
    CurrentInput().EndFrame();
}
}
