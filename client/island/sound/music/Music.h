#pragma once

#include <filesystem>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

#include "engine/events/Signal.h"

namespace engine {
struct MidiSequence;
}

// Songs that players write. They stay on the device.
namespace MusicData {

// The moment at which a note begins or, without volume, ends.
struct Note {
    int Midi = 0;  // 60 is middle C; 0 for no note
    int Tick = 0;  // from the start of the song
    float Volume = 0;
    int Channel = 0;

    bool IsOn() const { return Volume > 0; }
    bool operator==(const Note&) const = default;
};

class Music {
public:
    static constexpr int MaxChannel = 16;

    std::string Name;         // its file has none inside
    std::vector<Note> Notes;  // by tick; an end may be missing
    int Division = 24;        // ticks of a beat
    int Tempo = 500'000;      // microseconds of a beat

    static std::shared_ptr<Music> Create(const engine::MidiSequence* sequence);  // null for one without tracks
    void Save(std::ostream& stream) const;
    void Save(const std::filesystem::path& filePath) const;  // over a file that exists; throws when that fails

    int TimerToTick(float seconds) const;
    float TickToTimer(int tick) const;
};

// How far somebody's playing has come. Whoever plays sets it, others watch.
class MusicController {
public:
    engine::Signal<> OnPlay;
    engine::Signal<> OnStop;
    engine::Signal<> OnTick;
    engine::Signal<> OnPlayNote;

    // Whose signal is being raised, for listeners of several.
    static const MusicController* Current() { return _current; }

    bool IsPlay() const { return _isPlay; }
    void SetIsPlay(bool isPlay);
    float Timer() const { return _timer; }  // seconds of the song
    void SetTimer(float timer) { _timer = timer; }
    int CurrentTick() const { return _currentTick; }
    void SetCurrentTick(int tick);
    const Note& LastNote() const { return _lastNote; }  // that began or ended
    void SetLastNote(const Note& note);
    void Reset();

private:
    void Raise(engine::Signal<>& signal);

    static inline const MusicController* _current = nullptr;
    bool _isPlay = false;
    float _timer = 0;
    int _currentTick = 0;
    Note _lastNote;
};
}
