/*
 * Holds bytes back until they are due: Put stamps each lot with a time, and Take empties the due
 * ones from the front.
 */
#include "testservers/Line.h"

#include <algorithm>

#include "engine/app/Time.h"

namespace TestServers {

void Line::Put(std::span<const std::uint8_t> bytes, double latency) {
    // A lot is never due before the one ahead of it, so a latency that drops can't let later bytes
    // overtake.
    const double earliest = _lots.empty() ? 0 : _lots.back().DueAt;
    _lots.push_back({std::max(earliest, engine::RealTime() + latency), {bytes.begin(), bytes.end()}});
}

std::vector<std::uint8_t> Line::Take(std::size_t most) {
    std::vector<std::uint8_t> taken;
    while (!_lots.empty() && _lots.front().DueAt <= engine::RealTime() && taken.size() < most) {
        std::vector<std::uint8_t>& lot = _lots.front().Bytes;
        const auto end = lot.begin() + static_cast<std::ptrdiff_t>(std::min(most - taken.size(), lot.size()));
        taken.insert(taken.end(), lot.begin(), end);
        // What goes beyond `most` stays in front for the next call.
        lot.erase(lot.begin(), end);
        if (lot.empty())
            _lots.pop_front();
    }
    return taken;
}
}
