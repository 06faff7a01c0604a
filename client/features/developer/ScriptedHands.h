#pragma once

#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

// Plays the game from a text, so that pictures can show more than a player who stands still. Steps are separated by
// commas and follow each other; numbers are frames and pixels from the lower left:
//
//   w 60           holds that key; several letters hold several keys
//   wait 30
//   tap 640 300
//   drag 200 200 260 230 60    a finger goes from one place to another, and lifts
class ScriptedHands {
public:
    explicit ScriptedHands(std::string_view script);  // throws when a step can't be read

    void Play();  // once per frame

private:
    struct Step {
        std::vector<int> Keys;
        bool IsTouch = false;
        engine::Vec2 From{0};
        engine::Vec2 To{0};
        int Frames = 0;
    };

    std::vector<Step> _steps;
    std::size_t _step = 0;
    int _frame = 0;  // of the step
};
