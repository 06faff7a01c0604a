#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/Pair.h"

namespace Messages {

// The song that a player was playing when it came into view.
struct Musician {
    std::string EntityId;
    std::vector<std::uint8_t> Music;
    double PlayedAt = 0;
    std::string Timbre;
    Pair<int, std::string> OctaveMin;
    Pair<int, std::string> OctaveMax;
    REFLECTED_MESSAGE(815)
};

// Nobody sends or handles the messages from here on.
struct PlayMusic {
    std::vector<std::uint8_t> Music;
    int Duration = 0;
    std::string InstrumentId;
    REFLECTED_MESSAGE(3802)
};

struct StopMusic {
    REFLECTED_MESSAGE(3803)
};

struct SaveMusicToSlot {
    int Slot = 0;
    std::vector<std::uint8_t> Music;
    int Duration = 0;
    REFLECTED_MESSAGE(47852456)
};

struct RemoveMusicFromSlot {
    int Slot = 0;
    REFLECTED_MESSAGE(63459078)
};
}
