#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <vector>

namespace TestServers {

// One direction of a slow network: bytes come out in order, each lot when its time has come.
class Line {
public:
    void Put(std::span<const std::uint8_t> bytes, double latency);

    // What has come out since, but not more than `most` bytes.
    std::vector<std::uint8_t> Take(std::size_t most);

    bool IsEmpty() const { return _lots.empty(); }

private:
    struct Lot {
        double DueAt;
        std::vector<std::uint8_t> Bytes;
    };
    std::deque<Lot> _lots;
};
}
