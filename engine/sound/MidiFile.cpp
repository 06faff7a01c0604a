/*
 * Turns the bytes of a MIDI file into tracks of events and back. Read splits the file into chunks
 * and gives each track chunk to ReadTrack with a Reader of its own, so a track cannot read past
 * its end. Events carry absolute ticks in memory, while the file holds the distance from one to
 * the next; reading sums these up and writing takes differences. The end of a track is not kept as
 * an event: Write adds it.
 */
#include "engine/sound/MidiFile.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace engine {
namespace {

using Event = MidiSequence::Event;

// A position in bytes that it does not own; they must outlive it. All reading goes through Bytes,
// which checks the length before it moves on.
class Reader {
public:
    explicit Reader(std::string_view bytes) : _rest(bytes) {}

    bool IsAtEnd() const { return _rest.empty(); }
    std::string_view Bytes(std::size_t count) {
        if (count > _rest.size())
            throw std::runtime_error("The MIDI file ends too early");
        const std::string_view taken = _rest.substr(0, count);
        _rest.remove_prefix(count);
        return taken;
    }
    std::uint8_t Byte() { return static_cast<std::uint8_t>(Bytes(1)[0]); }
    // Looks without moving on. The 0 at the end is below 0x80, so ReadTrack does not take it for a
    // status.
    std::uint8_t Next() const { return _rest.empty() ? std::uint8_t(0) : static_cast<std::uint8_t>(_rest[0]); }
    std::uint32_t Number(int bytes) {
        std::uint32_t number = 0;
        // The highest byte comes first: 01 E0 gives 480.
        for (int i = 0; i < bytes; ++i)
            number = number << 8 | Byte();
        return number;
    }
    std::uint32_t Length() {  // seven bits in each byte, the last one without its highest
        std::uint32_t number = 0;
        for (int i = 0; i < 4; ++i) {
            const std::uint8_t byte = Byte();
            // 81 48 gives 1 * 128 + 72 = 200. Four bytes hold at most 28 bits.
            number = number << 7 | (byte & 0x7F);
            if (byte < 0x80)
                return number;
        }
        throw std::runtime_error("The MIDI file has a number that does not end");
    }

private:
    std::string_view _rest;
};

std::vector<Event> ReadTrack(Reader track) {
    std::vector<Event> events;
    std::uint32_t tick = 0;
    std::uint8_t running = 0;  // events may leave out a status that is that of the last one
    while (!track.IsAtEnd()) {
        tick += track.Length();
        // The sum cannot wrap before this check: the old tick fits an int and a length adds less
        // than 2^28.
        if (tick > static_cast<std::uint32_t>(std::numeric_limits<int>::max()))
            throw std::runtime_error("The MIDI file is too long");
        // A byte from 0x80 up is a status; a lower one is already data and stays unread. After 90
        // 3C 64, an event of just 3C 00 is again of status 90. With no running status it is 0,
        // which is refused below.
        Event event{.Tick = static_cast<int>(tick), .Status = track.Next() >= 0x80 ? track.Byte() : running};
        if (event.IsOfChannel()) {
            running = event.Status;
            const int kind = event.Status & 0xF0;
            // Events of these two kinds carry one byte of data, the other channel events two.
            event.Data = track.Bytes(kind == 0xC0 || kind == 0xD0 ? 1 : 2);
        } else if (event.IsMeta() || event.Status == 0xF0 || event.Status == 0xF7) {
            // These events end the running status, so the next channel event must name its own.
            running = 0;
            if (event.IsMeta())
                event.Type = track.Byte();
            event.Data = track.Bytes(track.Length());
        } else {
            throw std::runtime_error("The MIDI file has an event of no known kind");
        }
        // What follows in the chunk is ignored. A track without this event ends with its chunk.
        if (event.IsMeta() && event.Type == Event::EndOfTrack)
            break;
        events.push_back(std::move(event));
    }
    return events;
}

void AddNumber(std::string& bytes, std::uint32_t number, int count) {
    for (int i = count - 1; i >= 0; --i)
        bytes += static_cast<char>(number >> (8 * i) & 0xFF);
}

void AddLength(std::string& bytes, std::uint32_t number) {
    // The counterpart of Reader::Length. Leading groups of zeros are left out, later ones are not:
    // 200 gives 81 48, and 16384 gives 81 80 00.
    for (int shift = 21; shift > 0; shift -= 7)
        if (number >> shift)
            bytes += static_cast<char>((number >> shift & 0x7F) | 0x80);
    bytes += static_cast<char>(number & 0x7F);
}

void AddEvent(std::string& bytes, int delta, const Event& event) {
    AddLength(bytes, static_cast<std::uint32_t>(std::max(delta, 0)));
    // The status is written out each time, also where it repeats.
    bytes += static_cast<char>(event.Status);
    if (event.IsMeta())
        bytes += static_cast<char>(event.Type);
    // Channel events have no length in the file, as their status tells it.
    if (!event.IsOfChannel())
        AddLength(bytes, static_cast<std::uint32_t>(event.Data.size()));
    bytes += event.Data;
}
}

MidiSequence MidiSequence::Read(std::string_view file) {
    Reader reader(file);
    if (!file.starts_with("MThd") || file.size() < 14)
        throw std::runtime_error("No MIDI file");
    reader.Bytes(4);
    // The header is as long as it says: extra bytes are skipped, and one that is too short throws
    // when read.
    Reader header(reader.Bytes(reader.Number(4)));
    header.Number(4);  // the format and the number of tracks: they are read as they come
    const std::uint32_t division = header.Number(2);
    if (division == 0 || division >= 0x8000)
        throw std::runtime_error("The MIDI file does not count in beats");

    MidiSequence sequence{.Division = static_cast<int>(division)};
    while (!reader.IsAtEnd()) {
        const std::string_view kind = reader.Bytes(4);
        const std::string_view chunk = reader.Bytes(reader.Number(4));
        // Chunks of other kinds are passed over by their length.
        if (kind == "MTrk")
            sequence.Tracks.push_back(ReadTrack(Reader(chunk)));
    }
    return sequence;
}

std::string MidiSequence::Write() const {
    std::string file = "MThd";
    // The header's length: three numbers of two bytes follow.
    AddNumber(file, 6, 4);
    AddNumber(file, 1, 2);
    AddNumber(file, static_cast<std::uint32_t>(Tracks.size()), 2);
    AddNumber(file, static_cast<std::uint32_t>(Division), 2);
    for (const std::vector<Event>& track : Tracks) {
        std::string bytes;
        int tick = 0;
        for (const Event& event : track) {
            AddEvent(bytes, event.Tick - tick, event);
            // An event out of order is written at the time of the one before: ticks 0, 96, 90, 120
            // give distances 0, 96, 0, 24.
            tick = std::max(tick, event.Tick);
        }
        AddEvent(bytes, 0, {.Status = Event::Meta, .Type = Event::EndOfTrack});
        file += "MTrk";
        AddNumber(file, static_cast<std::uint32_t>(bytes.size()), 4);
        file += bytes;
    }
    return file;
}
}
