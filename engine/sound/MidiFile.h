#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A song as standard MIDI files hold it: tracks of timed events.
struct MidiSequence {
    struct Event {
        static constexpr std::uint8_t Meta = 0xFF, Tempo = 0x51, EndOfTrack = 0x2F;

        int Tick = 0;             // from the start of the song
        std::uint8_t Status = 0;  // what happens, and for most things on which channel; or Meta
        std::uint8_t Type = 0;    // of a meta event
        std::string Data;

        std::uint8_t Byte(std::size_t index) const { return static_cast<std::uint8_t>(Data.at(index)); }
        bool IsMeta() const { return Status == Meta; }
        bool IsOfChannel() const { return Status >= 0x80 && Status < 0xF0; }
    };

    int Division = 24;  // ticks of a quarter note
    std::vector<std::vector<Event>> Tracks;

    // Throws when it is no such file. One that counts in frames of a film, not in beats, is refused.
    static MidiSequence Read(std::string_view file);
    std::string Write() const;  // tracks end by themselves
};
}
