/*
 * Searches a grid of tiles for the shortest way with A*, each tile having eight neighbours.
 * FindPath takes the open tile with the least estimate, records cost and predecessor of the
 * neighbours it can reach, and follows the predecessors back once the end comes up. Nothing is
 * kept from one call to the next.
 */
#include "guide/actors/GridPathFinder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <queue>

namespace {
// Counts the tiles reached, not only those taken from the queue. It bounds a search on an endless
// grid whose end can't be reached.
constexpr int MaxVisited = 20000;

struct Visited {
    float Cost;
    Point2 From;
};

struct Open {
    float Estimate;  // of the whole way
    Point2 Tile;
    // Reversed, because a priority_queue hands out its greatest element first.
    bool operator<(const Open& other) const { return Estimate > other.Estimate; }
};

float Distance(const Point2& a, const Point2& b) {
    return std::hypot(static_cast<float>(a.x - b.x), static_cast<float>(a.y - b.y));
}

struct Before {
    bool operator()(const Point2& a, const Point2& b) const { return a.y != b.y ? a.y < b.y : a.x < b.x; }
};
}

std::vector<Point2> GridPathFinder::FindPath(const Point2& start, const Point2& end) const {
    std::map<Point2, Visited, Before> visited{{start, {0, start}}};
    std::priority_queue<Open> open;
    open.push({Distance(start, end), start});
    while (!open.empty() && visited.size() < MaxVisited) {
        const Point2 tile = open.top().Tile;
        open.pop();
        if (tile == end) {
            std::vector<Point2> path{end};
            while (path.back() != start)
                path.push_back(visited.at(path.back()).From);
            std::ranges::reverse(path);
            return path;
        }
        // A tile can be queued more than once. An outdated entry reads the cheaper cost from the
        // map, so it can't make a way worse.
        const float cost = visited.at(tile).Cost;
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx) {
                const Point2 next = tile + Point2(dx, dy);
                // No cutting of corners.
                const bool isBlocked =
                    (next != end && _isBlocked(next)) ||
                    (dx != 0 && dy != 0 && (_isBlocked(tile + Point2(dx, 0)) || _isBlocked(tile + Point2(0, dy))));
                if (isBlocked)
                    continue;
                // A straight step costs 1 and a diagonal one about 1.41, so from (0,0) to (2,1)
                // the way costs 2.41.
                const float nextCost = cost + Distance(tile, next);
                const auto [known, isNew] = visited.try_emplace(next, Visited{nextCost, tile});
                if (!isNew && known->second.Cost <= nextCost)
                    continue;
                known->second = {nextCost, tile};
                open.push({nextCost + Distance(next, end), next});
            }
    }
    return {};
}
