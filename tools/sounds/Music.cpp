/*
 * Renders the title, the island and battle music and the instrument samples as sound files, all
 * computed with no recorded input. A Piece owns two buffers of fixed length, left and right;
 * melodies, chords and drums all pass through Play, which adds them to both. Nothing is final
 * until Save, which adds the echo, sets the level and writes the stereo file. The instruments do
 * without a Piece: each note is rendered alone, levelled, faded and written as a mono WAV file.
 */
#include "tools/sounds/Music.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <initializer_list>
#include <string_view>

#include "engine/text/Concat.h"
#include "tools/sounds/Synth.h"

using namespace Synth;
using engine::Concat;

namespace {

// Plucked tongues over soft chords, in a scale of five tones.
class Piece {
public:
    // The length is fixed here: 64 beats of 0.75 seconds give 48 seconds. Later sounds never
    // lengthen it, as Mix wraps whatever runs past the end round to the start.
    Piece(float beat, int beats) : _beat(beat), _left(Silence(beat * static_cast<float>(beats))), _right(_left) {}

    // Pan goes from -1, left, to 1, right; beyond that a square root would be taken of a negative
    // number. The squares of the two volumes add up to volume squared, so a sound keeps its power
    // wherever it stands: in the middle each side gets about 0.71 of it.
    void Play(const Samples& sound, float beat, float volume, float pan) {
        Mix(_left, sound, beat * _beat, volume * std::sqrt(0.5f - pan / 2));
        Mix(_right, sound, beat * _beat, volume * std::sqrt(0.5f + pan / 2));
    }
    // Halftones above a; '.' rests, the rest of the alphabet are steps of the scale.
    void Melody(std::string_view steps, float firstBeat, float stepBeats, int octave, float volume, float pan) {
        constexpr float Scale[] = {0, 3, 5, 7, 10};
        for (std::size_t i = 0; i < steps.size(); ++i) {
            if (steps[i] == '.')
                continue;
            // Any character but '.' must be 'a' or later, or the index into Scale turns negative.
            const int step = steps[i] - 'a';
            // Each five letters climb an octave: 'h' is step 7, so Scale[2] = 5 plus 12 gives 17
            // halftones at octave 0.
            const float tone = Scale[step % 5] + 12 * static_cast<float>(step / 5 + octave);
            // A note rings for 1.8 seconds whatever stepBeats is, so quick notes overlap.
            Play(Pluck(Hertz(tone), 1.8f, 0.45f), firstBeat + static_cast<float>(i) * stepBeats, volume, pan);
        }
    }
    void Chord(std::initializer_list<float> halfTones, float beat, float beats, float volume) {
        // The extra 1.5 seconds equal the fall given to Swell below, so a chord starts to fade
        // just when its beats are over and overlaps the rise of the next one.
        const float seconds = beats * _beat + 1.5f;
        float pan = -0.5f;
        for (const float tone : halfTones) {
            const float hertz = Hertz(tone);
            // The pitch wavers by 0.15 percent. The tone also shifts the phase of the wavering, so
            // that the voices of a chord don't all swing together.
            Samples voice = Wave(seconds, [=](float time) { return hertz * (1 + 0.0015f * std::sin(time * 4 + tone)); },
                                 {1, 0.45f, 0.2f, 0.1f, 0.05f});
            Play(Shaped(Low(std::move(voice), [=](float) { return 900.0f; }), Swell(seconds, 1.2f, 1.5f)), beat, volume,
                 pan);
            // Spreads the voices from left to right: four tones stand at -0.5, -0.25, 0 and 0.25.
            pan += 1.0f / static_cast<float>(halfTones.size());
        }
    }
    // 'o' is a low drum, 'x' a higher and shorter one, '-' a brief hiss; any other character
    // rests.
    void Drums(std::string_view steps, float firstBeat, float stepBeats, float volume) {
        for (std::size_t i = 0; i < steps.size(); ++i) {
            const float beat = firstBeat + static_cast<float>(i) * stepBeats;
            if (steps[i] == 'o')
                Play(Drum(150, 62, 0.7f, 0.5f), beat, volume, -0.1f);
            if (steps[i] == 'x')
                Play(Drum(330, 190, 0.25f, 1), beat, volume * 0.6f, 0.25f);
            if (steps[i] == '-')
                Play(Shaped(High(Noise(0.05f), [](float) { return 5000.0f; }), Decay(0.003f, 0.01f)), beat,
                     volume * 0.25f, 0.4f);
        }
    }
    void Save(const std::string& folder, std::string_view name, float room) {
        // The echo of the end is heard at the start, so that the piece can go round.
        Samples left = Silence(static_cast<float>(_left.size()) / Rate), right = left;
        // Room returns more samples than it is given, and Mix wraps that tail round. The two sides
        // fade over different times, so their echoes differ.
        Mix(left, Room(_left, 2.2f, room), 0);
        Mix(right, Room(_right, 2.4f, room), 0);
        // Scaling to a peak of 0.7 means that the volumes within a piece matter only relative to
        // each other.
        const Samples leftPart = Loudest(left, 0.7f), rightPart = Loudest(right, 0.7f);
        Write(Concat(folder, '/', name, ".ogg"), leftPart, &rightPart);
    }

private:
    const float _beat;
    // The constructor copies _left into _right, so _left must stay declared first.
    Samples _left, _right;
};

// Each round is A minor, F, C and G, eight beats apiece, which makes 32 beats or eight bars. A
// number of bars that isn't a multiple of eight still gets its last round in full.
void Chords(Piece& piece, int bars, float volume) {
    for (int bar = 0; bar < bars; bar += 8) {
        const auto beat = static_cast<float>(bar) * 4;
        piece.Chord({-12, 0, 3, 7}, beat, 8, volume);
        piece.Chord({-16, -4, 0, 3}, beat + 8, 8, volume);
        piece.Chord({-9, -2, 3, 7}, beat + 16, 8, volume);
        piece.Chord({-14, -2, 2, 5}, beat + 24, 8, volume);
    }
}
}

// Samples of the instruments that players play, each named after its note: the others are made from the nearest one.
void MakeInstruments(const std::string& folder) {
    const auto save = [&](std::string_view name, int midi, const Samples& sound) {
        // All instruments are equally loud: one that is blown has lower peaks than one that is plucked.
        constexpr double Loudness = -16;
        // The peak never ends above 0.6: min keeps the factor of the second scaling at 1 or less.
        Samples even = Loudest(sound, 0.6f);
        even = Loudest(std::move(even),
                       0.6f * static_cast<float>(std::pow(10, std::min(0.0, Loudness - Decibels(even)) / 20)));
        // Fades the last twelfth of a second to zero, so that the end doesn't click. The length
        // comes from sound, since even has been moved from.
        const Samples samples = Shaped(std::move(even), [&](float time) {
            return std::min(1.0f, (static_cast<float>(sound.size()) / Rate - time) * 12);
        });
        // The copy is needed because a string_view need not end in a zero, which printf relies on.
        std::printf("  %s %d: %.1f dB\n", std::string(name).c_str(), midi, Decibels(samples));
        WriteWav(Concat(folder, '/', name, '_', midi, ".wav"), samples);
    };
    // Note 57 is the 220 hertz from which Hertz counts, so 69 gives 440.
    const auto hertz = [](int midi) { return Hertz(static_cast<float>(midi - 57)); };
    for (const int midi : {40, 52, 64, 76})
        save("guitar", midi, Room(Pluck(hertz(midi), 1.9f, 0.35f), 0.4f, 0.15f));
    for (const int midi : {45, 57, 69}) {
        const float tone = hertz(midi);
        // The pitch starts 3 percent flat and slides up within about a tenth of a second, then
        // wavers about five times a second.
        Samples horn = Wave(
            1.8f, [=](float time) { return tone * (1 - 0.03f * std::exp(-time * 40) + 0.003f * std::sin(time * 32)); },
            {1, 0.8f, 0.7f, 0.5f, 0.35f, 0.25f, 0.15f, 0.1f});
        // The harder it is blown, the brighter: at first, and less and less.
        horn = Low(std::move(horn),
                   [=](float time) { return tone * (2 + 5 * std::min(time * 12, 1.0f) * std::exp(-time * 0.8f)); });
        save("horn", midi, Room(Shaped(std::move(horn), Swell(1.8f, 0.05f, 0.4f)), 0.6f, 0.2f));
    }
    // The drum falls from 1.7 times the pitch to the pitch of the note itself, so it can be played
    // in tune.
    for (const int midi : {40, 52, 64})
        save("slam", midi, Room(Drum(hertz(midi) * 1.7f, hertz(midi), 0.9f, 0.8f), 0.3f, 0.15f));
    for (const int midi : {48, 60, 72, 84})
        save("woody", midi, Room(Bar(hertz(midi), 1.2f), 0.3f, 0.12f));
    for (const int midi : {60, 72, 84}) {
        const float tone = hertz(midi);
        Samples flute = Shaped(
            Wave(1.7f, [=](float time) { return tone * (1 + 0.004f * std::sin(time * 30) * std::min(time * 2, 1.0f)); },
                 {1, 0.08f, 0.14f, 0.02f}),
            Swell(1.7f, 0.06f, 0.35f));
        // The breath: noise around twice the tone, with a strong puff at first and a faint hiss
        // after. It must not be longer than the flute, or Mix would wrap it round to the start.
        Mix(flute,
            Shaped(Band(
                       Noise(1.7f), [=](float) { return tone * 2; }, 2),
                   [](float time) { return 0.05f + 0.5f * std::exp(-time * 25); }),
            0, 0.5f);
        save("pan_flute", midi, Room(flute, 0.8f, 0.25f));
    }
}

void MakeTitle(const std::string& folder) {
    Piece title(0.75f, 64);
    Chords(title, 16, 0.055f);
    // 64 steps of half a beat fill 32 beats, so this and the next melody together fill the 64
    // beats of the piece.
    title.Melody("a.c.e...d.c.a...c.e.f...e.d.c...a.c.e...f.h.f...e.d.c...b.c.a...", 0, 0.5f, 1, 0.5f, 0.1f);
    title.Melody("a...e...a...c...d...f...c...b...a...e...a...c...d...b...a.......", 32, 0.5f, 2, 0.3f, -0.3f);
    // Each pattern lasts 8 beats, so the drums play in beats 32 to 40 and 48 to 56 and leave the
    // end quiet before the piece goes round.
    title.Drums("o.......o.....o.", 32, 0.5f, 0.35f);
    title.Drums("o.......o...o...", 48, 0.5f, 0.35f);
    title.Save(folder, "title", 0.6f);
}

void MakeMusic(const std::string& folder) {
    Piece calm(0.83f, 64);
    Chords(calm, 16, 0.05f);
    calm.Melody("a..c....e.......d..c....b.......c..e....f.......e..c....a.......", 0, 0.5f, 1, 0.42f, -0.15f);
    calm.Melody("....h.......f.......g.......e.......h.......f.......d.......c...", 32, 0.5f, 1, 0.3f, 0.35f);
    calm.Save(folder, "island_calm", 0.7f);

    Piece wild(0.6f, 64);
    Chords(wild, 16, 0.045f);
    wild.Melody("a.ac..d.a.ac..e.a.ac..d.f.e.c.b.a.ac..d.a.ac..e.f.h.f.e.d.c.b.a.", 0, 0.5f, 0, 0.45f, -0.2f);
    wild.Melody("e...f.h.....f...e...d.c.........h...f.e.....d...c...b.a.........", 32, 0.5f, 1, 0.35f, 0.25f);
    wild.Drums("o.-.x.-.o.o.x.-.o.-.x.-.o.o.x.x.o.-.x.-.o.o.x.-.o.-.x.-.o.o.x.x.", 0, 0.5f, 0.4f);
    wild.Drums("o.-.x.-.o.o.x.-.o.-.x.-.o.o.x.x.o.-.x.-.o.o.x.-.o.-.x.-.o.o.x.x.", 32, 0.5f, 0.4f);
    wild.Save(folder, "island_wild", 0.45f);

    Piece battle(0.42f, 64);
    // A turn covers two bars, or eight beats: two drum patterns of 16 quarter beats and one chord
    // of the same length.
    for (int bar = 0; bar < 16; bar += 2) {
        battle.Drums("o-x-oox-o-xoo-xx", static_cast<float>(bar) * 4, 0.25f, 0.6f);
        battle.Drums("o-x-oox-o-xooxxx", static_cast<float>(bar) * 4 + 4, 0.25f, 0.6f);
        // Only the root and the fifth, with no third. Every other chord, at bars 0, 4, 8 and 12,
        // is the louder one.
        battle.Chord({-12, -5, 0}, static_cast<float>(bar) * 4, 8, bar % 4 ? 0.05f : 0.07f);
    }
    // These melodies have 32 steps, or 16 beats, so four of them fill the piece.
    battle.Melody("a.a.c.a.d.a.c.b.a.a.c.a.e.d.c.b.", 0, 0.5f, 0, 0.5f, 0);
    battle.Melody("a.a.c.a.d.a.c.b.f.e.d.c.d.c.b.a.", 16, 0.5f, 0, 0.5f, 0);
    battle.Melody("e.e.f.e.h.f.e.d.e.e.f.e.d.c.b.a.", 32, 0.5f, 0, 0.5f, 0.1f);
    battle.Melody("a.a.c.a.d.a.c.b.a.a.c.a.e.d.c.b.", 48, 0.5f, 0, 0.5f, 0);
    battle.Save(folder, "battle", 0.3f);
}
