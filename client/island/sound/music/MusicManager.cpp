/*
 * Plays songs with sampled instruments, each in a routine of its own that moves the song on frame
 * by frame. Both forms of Play fill a Performance, Begin starts CoPlay with it, and CoPlay feeds
 * the notes that are due to its Voices, which pick a sample, follow the place and fade out what
 * has ended. The controller is shared with the outside: CoPlay reports its progress there, and
 * anybody who sets IsPlay to false on it ends the song. Samples are requested when the instruments
 * are first asked for, and songs can also be fetched from an address.
 */
#include "sound/music/MusicManager.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "assets/AssetBundleManager.h"
#include "core/Json.h"
#include "core/Question.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/sound/MidiFile.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundEngine.h"
#include "engine/sound/Voice.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "sound/SoundManager.h"
#include "sound/music/Music.h"
#include "sound/music/PitchInput.h"

using engine::Concat;
using engine::Vec3;
using MusicData::Music;
using MusicData::MusicController;
using MusicData::Note;

REFLECT_COMPONENT(MusicManager, engine::Component, FIELDS(_noteFadeOutDuration, _range), CALLS())

namespace {
// A note that is held for a whole beat has no end of its own.
bool HasEnd(const std::vector<Note>& notes, std::size_t begin) {
    const Note& note = notes[begin];
    // Only the next event of the same key and channel counts. In "60 on, 64 on, 60 off" the first
    // note has an end; in "60 on, 60 on, 60 off" it has none, because the key begins again first.
    const auto next =
        std::find_if(notes.begin() + static_cast<std::ptrdiff_t>(begin) + 1, notes.end(),
                     [&](const Note& other) { return other.Midi == note.Midi && other.Channel == note.Channel; });
    return next != notes.end() && !next->IsOn();
}
}

// All that one run of a song needs. Follow becomes null when its object goes, so IsFollowing
// remembers that there was one; Position counts when nothing is followed.
struct MusicManager::Performance {
    MusicManager::Controller Controller;
    Song Music;
    std::string Instrument;
    bool Loops;
    engine::Ref<engine::SceneObject> Follow;
    bool IsFollowing;
    Vec3 Position;
    float Start;
};

// The notes of one song that can be heard.
class MusicManager::Voices {
public:
    // Both are kept as references. The song lies in the frame of CoPlay and is declared before the
    // voices, so it outlives them.
    Voices(MusicManager& manager, const Performance& song) : _manager(manager), _song(song) {}

    void Begin(const Note& note) {
        const Tone tone = _manager.InstrumentSound(_song.Instrument, note.Midi);
        auto voice = Find(note);
        // A key that still sounds on this channel is replaced in its place, without fading out, so
        // that there is one sounding voice for each key and channel.
        if (voice == _sounding.end())
            voice = _sounding.emplace(voice);
        *voice = {note, nullptr, note.Volume};
        // While the clip is missing or still loading the note stays silent, but it is entered and
        // reported like the others, so whoever watches the controller misses nothing.
        if (tone.Clip) {
            voice->Source = std::make_unique<engine::Voice>(tone.Clip);
            voice->Source->SetPitch(tone.Pitch);
            // Volume and pan are set before Play, so the first moment is heard as it should be.
            // They come from the last Update, which CoPlay calls before it begins notes.
            Hear(*voice);
            voice->Source->Play();
        }
        _song.Controller->SetLastNote(note);
    }
    void End(const Note& note) {
        const auto voice = Find(note);
        if (voice == _sounding.end())
            return;
        Release(*voice);
        _sounding.erase(voice);
    }
    void EndAll() {
        // The list is emptied before the voices are released, because Release raises a signal for
        // each.
        for (MidiAudioSource& voice : std::exchange(_sounding, {}))
            Release(voice);
    }

    void Update() {
        // All voices fade at the same rate: with a duration of 0.5 s a frame of 0.1 s takes off
        // 0.2, so a note of volume 1 lasts about five frames and one of 0.4 about two. With a
        // duration of 0 a single step is enough.
        const float step = _manager._noteFadeOutDuration > 0 ? engine::Time::Delta / _manager._noteFadeOutDuration : 1;
        for (MidiAudioSource& voice : _fading)
            voice.Volume -= step;
        // A voice without a source has nothing to fade and goes at once.
        std::erase_if(_fading, [](const MidiAudioSource& voice) { return voice.Volume <= 0 || !voice.Source; });
        if (_song.IsFollowing && _song.Follow)
            _place = _song.Follow->Place().Position();
        else
            _place = _song.Position;
        _heard = engine::SoundEngine::Hear(_place, _manager._range);
        for (auto* voices : {&_sounding, &_fading})
            for (MidiAudioSource& voice : *voices)
                Hear(voice);
    }

private:
    struct MidiAudioSource {
        MusicData::Note Note;
        std::unique_ptr<engine::Voice> Source;
        // Starts as the volume of the note and sinks while fading; Hear multiplies it with the
        // distance and the general volume.
        float Volume = 1;
    };

    std::vector<MidiAudioSource>::iterator Find(const Note& note) {
        // Fading voices are not looked at, so a key can begin anew while its last sound still dies
        // away.
        return std::ranges::find_if(_sounding, [&](const MidiAudioSource& voice) {
            return voice.Note.Midi == note.Midi && voice.Note.Channel == note.Channel;
        });
    }
    void Release(MidiAudioSource& voice) {
        // The note is copied before the voice is moved away. What stays behind in the list of
        // sounding voices is for the caller to remove.
        Note end = voice.Note;
        end.Volume = 0;
        _fading.push_back(std::move(voice));
        _song.Controller->SetLastNote(end);
    }
    void Hear(MidiAudioSource& voice) const {
        if (!voice.Source)
            return;
        voice.Source->SetVolume(voice.Volume * _heard.Volume * MusicManager::Volume);
        voice.Source->SetPan(_heard.Pan);
    }

    MusicManager& _manager;
    const Performance& _song;
    std::vector<MidiAudioSource> _sounding;
    std::vector<MidiAudioSource> _fading;
    Vec3 _place{0};
    engine::SoundEngine::Hearing _heard;
};

// --- Instruments

const std::vector<std::pair<std::string, MusicManager::Samples>>& MusicManager::InstrumentSrc() {
    // Read on first use and kept. This also requests every sample, so asking for the names of the
    // instruments early gives the clips time to load.
    if (!_instrumentSrc.empty())
        return _instrumentSrc;
    using Table = engine::OrderedMap<std::string, engine::OrderedMap<std::string, int>>;
    for (const auto& [instrument, notes] : Utils::Json::ReadFromFile<Table>("instrument_audio")) {
        Samples samples;
        for (const auto& [name, midi] : notes) {
            samples.emplace_back(Concat(InstrumentSoundPath, name, ".wav"), midi);
            CacheClip(samples.back().first);
        }
        _instrumentSrc.emplace_back(instrument, std::move(samples));
    }
    return _instrumentSrc;
}

std::vector<std::string> MusicManager::GetInstruments() {
    std::vector<std::string> names;
    if (MusicManager* manager = Instance())
        for (const auto& [name, samples] : manager->InstrumentSrc())
            names.push_back(name);
    return names;
}

void MusicManager::CacheClip(const std::string& path) {
    // The empty entry is made before the request, so each path is requested once, even if it
    // fails. Until the clip arrives the entry is null, which Begin takes as silence.
    if (!_clipDict.try_emplace(path).second)
        return;
    AssetBundleManager::RequestAsset<engine::SoundClip>(
        *this, path, [this, path](const std::shared_ptr<engine::SoundClip>& clip) {
            if (clip)
                _clipDict[path] = clip;
            else
                engine::Log::Error(Concat("An instrument lacks ", path));
        });
}

MusicManager::Tone MusicManager::InstrumentSound(std::string_view instrument, int midi) {
    const auto& all = InstrumentSrc();
    const auto found = std::ranges::find(all, instrument, [](const auto& entry) { return entry.first; });
    if (found == all.end() || found->second.empty())
        return {};
    // The sample nearest to the key is bent to fit. With samples at 60 and 72, key 64 takes the
    // one at 60 and plays it at TemperedScale to the power of 4; key 66 is as far from both and
    // takes the one listed first.
    const auto& [path, root] = *std::ranges::min_element(
        found->second, {}, [midi](const auto& sample) { return std::abs(sample.second - midi); });
    return {_clipDict[path], std::pow(TemperedScale, static_cast<float>(midi - root))};
}

void MusicManager::SetVolume(float value) {
    Volume = std::clamp(value, 0.0f, 1.0f);
}

std::string MusicManager::GetNoteName(int note, bool sharps, bool showOctave) {
    constexpr const char* Sharps[] = {"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
    constexpr const char* Flats[] = {"C", "Db", "D", "Eb", "E", "F", "Gb", "G", "Ab", "A", "Bb", "B"};
    if (note < NoteMin || note > NoteMax)
        return {};
    // Note 60 gives 60 % 12 = 0 and 60 / 12 - 1 = 4, so "C 4"; 61 is "C# 4" or "Db 4".
    const std::string name = (sharps ? Sharps : Flats)[note % 12];
    return showOctave ? Concat(name, ' ', note / 12 - 1) : name;
}

// --- Songs

void MusicManager::Play(Controller controller, Song music, std::string instrument, bool loop,
                        engine::SceneObject* follow, float start) {
    // If there is no listener either, the song is not following anything and plays at the origin.
    if (!follow)
        follow = SoundManager::ListenerObject;
    Begin({std::move(controller), std::move(music), std::move(instrument), loop, follow, follow != nullptr, Vec3(0),
           start});
}

void MusicManager::Play(Controller controller, Song music, std::string instrument, bool loop, const Vec3& position,
                        float start) {
    Begin({std::move(controller), std::move(music), std::move(instrument), loop, {}, false, position, start});
}

void MusicManager::Begin(Performance performance) {
    // CoPlay relies on having a controller, so a caller who does not care for one may pass null.
    // Without music or a manager nothing is started.
    if (!performance.Controller)
        performance.Controller = std::make_shared<MusicController>();
    if (MusicManager* manager = performance.Music ? Instance() : nullptr)
        manager->StartRoutine(manager->CoPlay(std::move(performance)));
}

engine::Routine MusicManager::CoPlay(Performance song) {
    // The song is taken by value because the routine outlives the call; the references here and in
    // the voices point into that copy or to what it keeps alive.
    MusicController& controller = *song.Controller;
    if (controller.IsPlay()) {  // whoever plays with it now sees that in the next frame
        controller.SetIsPlay(false);
        co_await engine::NextFrame();
    }
    const Music& music = *song.Music;
    // Decides for the whole song how notes end: by their own ends, with a beat for those that lack
    // one, or, when there are no ends at all, by the next notes.
    const bool hasEnds = std::ranges::any_of(music.Notes, [](const Note& note) { return !note.IsOn(); });
    Voices voices(*this, song);
    float timer = song.Start;
    do {
        // One tick less, so that notes right at the start are played. Starting at tick 48 skips
        // all up to 47, and starting at 0 gives -1 and skips none.
        const int tickBefore = music.TimerToTick(timer) - 1;
        std::size_t next = 0;
        while (next < music.Notes.size() && music.Notes[next].Tick <= tickBefore)
            ++next;
        std::vector<Note> heldForABeat;
        // On each further round of a loop this raises OnStop, and the next line OnPlay.
        controller.Reset();
        controller.SetIsPlay(true);
        // After the last note it rings for two beats.
        float ringing = 2 * static_cast<float>(music.Tempo) / 1'000'000;
        while (controller.IsPlay() && ringing > 0) {
            if (song.IsFollowing && !song.Follow) {
                controller.SetIsPlay(false);
                break;
            }
            // Has to come before any note begins, as Begin uses the place and hearing worked out
            // here.
            voices.Update();
            const int now = music.TimerToTick(timer);
            std::erase_if(heldForABeat, [&](const Note& note) {
                // With 24 ticks to a beat, a note from tick 48 ends at 72. This is done before new
                // notes begin, or it could end one that has just started on the same key.
                const bool isOver = note.Tick + music.Division <= now;
                if (isOver)
                    voices.End(note);
                return isOver;
            });
            if (next < music.Notes.size()) {
                controller.SetTimer(timer);
                controller.SetCurrentTick(now);
                bool isFirst = true;
                for (; next < music.Notes.size() && music.Notes[next].Tick <= now; ++next) {
                    const Note note = music.Notes[next];
                    // In a song without ends, the first note due in a frame silences what sounded
                    // before; the others of that frame join it as a chord.
                    if (!hasEnds && std::exchange(isFirst, false))
                        voices.EndAll();
                    // Whatever comes next for this key settles the held note. Were it kept, a note
                    // held from tick 0 and struck again at 12 would be cut off at 24.
                    std::erase_if(heldForABeat, [&](const Note& held) {
                        return held.Midi == note.Midi && held.Channel == note.Channel;
                    });
                    if (!note.IsOn()) {
                        voices.End(note);
                        continue;
                    }
                    voices.Begin(note);
                    if (hasEnds && !HasEnd(music.Notes, next))
                        heldForABeat.push_back(note);
                }
            } else {
                // Counts only once all notes have been played; from then on the controller's timer
                // and tick stand still.
                ringing -= engine::Time::Delta;
            }
            co_await engine::NextFrame();
            timer += engine::Time::Delta;
        }
        // Further rounds begin at the start of the song, not at song.Start. IsPlay is still true
        // when the ringing ran out, and false when somebody stopped the song, which also ends a
        // loop.
        timer = 0;
    } while (song.Loops && controller.IsPlay());
    controller.SetIsPlay(false);
}

void MusicManager::RequestMidi(const std::string& url, std::function<void(std::shared_ptr<Music>)> callback) {
    if (url.empty() || !callback)
        return;
    // The outer pointer is shared by both callbacks, so the song that one stores is there for the
    // other.
    const auto music = std::make_shared<std::shared_ptr<Music>>();
    const auto read = [music](const engine::HttpResponse& response) {
        const auto sequence = engine::MidiSequence::Read(response.Body);
        *music = Music::Create(&sequence);
        if (!*music)
            throw std::runtime_error("no song");
    };
    const auto take = [url, music, callback = std::move(callback)](const Utils::Question& question) {
        // On failure there is only a warning, and the callback is not called.
        if (question.Result() != Utils::Question::Outcome::Read)
            return engine::Log::Warning(Concat("There is no song at ", url));
        // The query is cut off first, so it can't get into the name: "My%20Song.mid?v=2" becomes
        // "My Song". Unescaping comes last, so an escaped slash does not split the path.
        const std::string_view address = std::string_view(url).substr(0, url.find_first_of("?#"));
        (*music)->Name = engine::UnescapeUrlPart(std::filesystem::path(address).stem().string());
        callback(*music);
    };
    Utils::Question::Ask(url, read, take, {.Request = {.Owner = this}, .MustExist = true, .IsAwaited = true});
}

PitchInput& MusicManager::PitchInput() {
    return Object().GetOrAdd<::PitchInput>();
}
