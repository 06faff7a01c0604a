#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

namespace engine {
struct SoundClip;
}
namespace MusicData {
class Music;
class MusicController;
}
class PitchInput;

// Plays songs with sampled instruments: each has a few recorded notes, and the nearest one is made higher or lower.
//
//   MusicManager::Play(controller, song, "Guitar", false, &avatar);
//   controller->SetIsPlay(false);   // ends it
class MusicManager : public KSingleton<MusicManager> {
public:
    using Controller = std::shared_ptr<MusicData::MusicController>;
    using Song = std::shared_ptr<const MusicData::Music>;

    static constexpr int NoteMin = 21, NoteMax = 108;   // the keys of a piano
    static constexpr float TemperedScale = 1.0594631f;  // from one half tone to the next
    static constexpr std::string_view InstrumentSoundPath = "Sound/Effect/Instrument/";

    // What a voice has to play for a note. It stays silent as long as the recording is loading.
    struct Tone {
        std::shared_ptr<const engine::SoundClip> Clip;
        float Pitch = 0;
    };
    Tone InstrumentSound(std::string_view instrument, int midi);
    static std::vector<std::string> GetInstruments();

    // The song follows an object, and ends with it, or stays at a place. Without an object it is beside the listener.
    static void Play(Controller controller, Song music, std::string instrument, bool loop,
                     engine::SceneObject* follow = nullptr, float start = 0);
    static void Play(Controller controller, Song music, std::string instrument, bool loop, const engine::Vec3& position,
                     float start = 0);

    static inline float Volume = 0;  // from 0 to 1; the settings set it
    static void SetVolume(float value);

    // "C#" or "Db", with "C# 4" for the octave; empty outside the piano.
    static std::string GetNoteName(int note, bool sharps, bool showOctave);

    // Fetches a song from a link; nothing is called when there is none.
    void RequestMidi(const std::string& url, std::function<void(std::shared_ptr<MusicData::Music>)> callback);

    ::PitchInput& PitchInput();

    REFLECTED_COMPONENT(MusicManager)

private:
    using Samples = std::vector<std::pair<std::string, int>>;  // their paths, and the notes at which they were recorded

    struct Performance;
    class Voices;

    static void Begin(Performance performance);
    engine::Routine CoPlay(Performance performance);
    const std::vector<std::pair<std::string, Samples>>& InstrumentSrc();
    void CacheClip(const std::string& path);

    float _noteFadeOutDuration = 0.35f;  // seconds that a released note rings
    float _range = 3500;                 // how far songs are heard

    std::vector<std::pair<std::string, Samples>> _instrumentSrc;
    std::map<std::string, std::shared_ptr<const engine::SoundClip>, std::less<>> _clipDict;  // null while it loads
};
