#pragma once

#include <cstddef>
#include <cstdint>

// Counts the bytes that travel, for the developers' display. Only debug builds count.
class PacketWatcher {
public:
    static inline std::int64_t TotalSendSize = 0;
    static inline std::int64_t TotalReceiveSize = 0;

    static void RecordSendPacket([[maybe_unused]] std::size_t size) {
#ifndef NDEBUG
        TotalSendSize += static_cast<std::int64_t>(size);
#endif
    }
    static void RecordReceivePacket([[maybe_unused]] std::size_t size) {
#ifndef NDEBUG
        TotalReceiveSize += static_cast<std::int64_t>(size);
#endif
    }
};
