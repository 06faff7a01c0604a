/*
 * Reads a script into steps once, then feeds them into the current frame input, one frame per
 * Play. _step is the step being played and _frame counts its frames from 0; after the last step
 * Play does nothing.
 */
#include "developer/ScriptedHands.h"

#include <sstream>
#include <stdexcept>

#include "engine/input/FrameInput.h"

using engine::TouchPhase;

ScriptedHands::ScriptedHands(std::string_view script) {
    std::istringstream steps{std::string(script)};
    for (std::string text; std::getline(steps, text, ',');) {
        std::istringstream words(text);
        std::string what;
        words >> what;
        Step step;
        if (what == "tap" || what == "drag") {
            step.IsTouch = true;
            words >> step.From.x >> step.From.y;
            step.To = step.From;
            step.Frames = 2;
            if (what == "drag")
                words >> step.To.x >> step.To.y >> step.Frames;
        } else {
            if (what != "wait")
                step.Keys.assign(what.begin(), what.end());
            words >> step.Frames;
        }
        // A missing or unreadable number fails the stream, so "w" without frames is refused here,
        // as is an empty step.
        if (!words || step.Frames < 1)
            throw std::invalid_argument("can't play \"" + text + '"');
        _steps.push_back(std::move(step));
    }
}

void ScriptedHands::Play() {
    if (_step == _steps.size())
        return;
    engine::FrameInput& input = engine::CurrentInput();
    const Step& step = _steps[_step];
    // _frame is raised here, so from now on it counts from 1. "w 60" holds the key for 59 frames
    // and lets go in the 60th.
    const bool isFirst = _frame == 0, isLast = ++_frame == step.Frames;
    for (int key : step.Keys) {
        input.Held.set(static_cast<std::size_t>(key), !isLast);
        input.Pressed.set(static_cast<std::size_t>(key), isFirst);
    }
    if (step.IsTouch) {
        // The share runs from 0 to 1: a drag from x 200 to 260 in 4 frames is at 200, 220, 240 and
        // 260.
        const float share = static_cast<float>(_frame - 1) / static_cast<float>(step.Frames - 1);
        input.Touches = {{.Position = step.From + (step.To - step.From) * share,
                          .Phase = isFirst  ? TouchPhase::Began
                                   : isLast ? TouchPhase::Ended
                                            : TouchPhase::Moved}};
    }
    if (isLast) {
        ++_step;
        _frame = 0;
    }
}
