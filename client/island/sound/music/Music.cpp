/*
 * Turns MIDI sequences into songs and back, converts between seconds and ticks, and tells
 * listeners how playing goes on. Create merges all tracks into one list of notes by tick, and Save
 * writes that list as a single track with the tempo in front. The controller stores a new value
 * before it raises the signal, so listeners read the new state from it.
 */
#include "sound/music/Music.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/files/WholeFile.h"
#include "engine/sound/MidiFile.h"

using engine::MidiSequence;
using Event = MidiSequence::Event;

namespace MusicData {
namespace {
constexpr float Microseconds = 1'000'000;  // in a second
constexpr float LoudestKey = 127;
constexpr std::uint8_t NoteOff = 0x80, NoteOn = 0x90;

int ReadTempo(const Event& event) {
    // Three bytes, the highest first: 07 A1 20 gives 500'000 microseconds. Too short an event
    // gives 0, which Create takes as no tempo yet.
    return event.Data.size() < 3 ? 0 : event.Byte(0) << 16 | event.Byte(1) << 8 | event.Byte(2);
}
}

// A song keeps the tempo that it begins with.
std::shared_ptr<Music> Music::Create(const MidiSequence* sequence) {
    if (!sequence || sequence->Tracks.empty())
        return nullptr;
    std::vector<const Event*> events;
    for (const auto& track : sequence->Tracks)
        for (const Event& event : track)
            events.push_back(&event);
    // Events of the same tick keep their order, so an end that stands before a new beginning of
    // the same key stays before it.
    std::ranges::stable_sort(events, {}, [](const Event* event) { return event->Tick; });

    auto music = std::make_shared<Music>();
    music->Division = sequence->Division;
    int tempo = 0;
    for (const Event* event : events) {
        // The upper half of the status is the kind and the lower half the channel: 0x93 is a
        // NoteOn on channel 3.
        const int kind = event->Status & 0xF0, channel = event->Status & 0x0F;
        if (event->IsMeta() && event->Type == Event::Tempo && tempo == 0)
            tempo = ReadTempo(*event);
        else if (event->IsOfChannel() && (kind == NoteOn || kind == NoteOff))
            music->Notes.push_back({.Midi = event->Byte(0),
                                    .Tick = event->Tick,
                                    .Volume = kind == NoteOn ? static_cast<float>(event->Byte(1)) / LoudestKey : 0,
                                    .Channel = channel});
    }
    // Without a usable tempo event the default of the class stays, half a second for a beat.
    if (tempo > 0)
        music->Tempo = tempo;
    return music;
}

void Music::Save(std::ostream& stream) const {
    const auto byte = [](int value) { return static_cast<char>(value & 0xFF); };
    std::vector<Event> track{
        {.Status = Event::Meta, .Type = Event::Tempo, .Data = {byte(Tempo >> 16), byte(Tempo >> 8), byte(Tempo)}}};
    // Ends are written as NoteOn too. Their volume of 0 becomes a velocity of 0, which Create
    // reads as an end again.
    for (const Note& note : Notes)
        track.push_back({.Tick = note.Tick,
                         .Status = NoteOn,
                         .Data = {byte(note.Midi), byte(static_cast<int>(note.Volume * LoudestKey))}});
    stream << MidiSequence{.Division = Division, .Tracks = {std::move(track)}}.Write();
}

void Music::Save(const std::filesystem::path& filePath) const {
    if (!std::filesystem::exists(filePath))
        throw std::filesystem::filesystem_error("No such song", filePath,
                                                std::make_error_code(std::errc::no_such_file_or_directory));
    // The song is written to memory first, so the file is not touched until all of it is there.
    std::ostringstream song;
    Save(song);
    engine::ReplaceFile(filePath, song.view());  // on a full disk the song from before stays
}

int Music::TimerToTick(float seconds) const {
    // With 24 ticks and 500'000 microseconds to a beat, one second is 24 / 0.5 = 48 ticks. Part of
    // a tick is dropped, so a note is not due before its time.
    return static_cast<int>(
        std::floor(static_cast<float>(Division) * seconds / (static_cast<float>(Tempo) / Microseconds)));
}

float Music::TickToTimer(int tick) const {
    return static_cast<float>(tick) * (static_cast<float>(Tempo) / Microseconds) / static_cast<float>(Division);
}

// --- MusicController

void MusicController::Raise(engine::Signal<>& signal) {
    // All controllers share this pointer and it is null again after the signal, so a listener has
    // to read it while it is being called.
    _current = this;
    signal();
    _current = nullptr;
}

void MusicController::SetIsPlay(bool isPlay) {
    if (std::exchange(_isPlay, isPlay) != isPlay)
        Raise(isPlay ? OnPlay : OnStop);
}

void MusicController::SetCurrentTick(int tick) {
    if (std::exchange(_currentTick, tick) != tick)
        Raise(OnTick);
}

void MusicController::SetLastNote(const Note& note) {
    _lastNote = note;
    // A note with Midi 0 is stored without a signal.
    if (note.Midi != 0)
        Raise(OnPlayNote);
}

void MusicController::Reset() {
    // Listeners of OnStop still see the old timer and tick, while those of OnTick find both at 0.
    // The last note is cleared without a signal.
    SetIsPlay(false);
    _timer = 0;
    SetCurrentTick(0);
    _lastNote = {};
}
}
