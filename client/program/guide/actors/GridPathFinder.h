#pragma once

#include <functional>
#include <vector>

#include "core/Point2.h"

// Finds ways over the tiles of an island.
class GridPathFinder {
public:
    explicit GridPathFinder(std::function<bool(const Point2& tile)> isBlocked) : _isBlocked(std::move(isBlocked)) {}

    // All tiles from the start to the end, both included; empty when there is no way, or none that is short enough.
    // The end itself may be blocked: one can stand beside it.
    std::vector<Point2> FindPath(const Point2& start, const Point2& end) const;

private:
    std::function<bool(const Point2&)> _isBlocked;
};
