#pragma once

#include <functional>
#include <string>

// What the player has made and would lose by leaving it.
struct UnsavedWork {
    std::string Question;
    std::string GiveUp;            // on the button that loses it
    std::function<void()> Forget;  // he has given it up: from now on nothing is unsaved
    std::function<bool()> Save;    // offered where it can be done at once; false when it failed

    // For texts and settings alike.
    static UnsavedWork Changes(std::function<void()> forget);

    // He leaves with an answer alone: whatever else ends the question keeps everything as it is.
    void Ask(std::function<void()> leave) const;
};
