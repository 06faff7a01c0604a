/*
 * Messages with codes 904 to 907: two carry no fields, one lists the tiles found with a time, and
 * one has such a time alone.
 */
#pragma once

#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

struct SearchWarpholes {
    REFLECTED_MESSAGE(904)
};

// A warphole that the search has found.
struct SearchResult {
    Point2 Tile;
    REFLECTED
};

struct SearchedWarpholes {
    std::vector<SearchResult> Results;
    double SearchedAt = 0;
    REFLECTED_MESSAGE(905)
};

struct GetLastSearchedTime {
    REFLECTED_MESSAGE(906)
};

struct LastSearchedTime {
    double SearchedAt = 0;
    REFLECTED_MESSAGE(907)
};
}
