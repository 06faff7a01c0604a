#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"

// What can be touched on the open page, so that it can be compared with the same page at another time. What counts by
// itself is left out: numbers and times.
class PageNotes {
public:
    static PageNotes OfOpenPage();

    bool IsEmpty() const { return _controls.empty(); }
    std::vector<std::string> DifferencesFrom(const PageNotes& expected) const;  // a sentence each

private:
    struct Control {
        std::string Name;  // its path and what can be read on it
        engine::Vec2 Pixels;
    };
    std::vector<Control> _controls;
};
