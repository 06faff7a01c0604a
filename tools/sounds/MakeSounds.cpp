// Makes the sounds of the game, one .ogg file each, into the folders of their banks. Run it after changing one and
// commit what it writes:
//
//   build/debug/tools/make-sounds              all of them
//   build/debug/tools/make-sounds Music        those of one bank

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <string>
#include <string_view>

#include "engine/text/Concat.h"
#include "tools/sounds/Music.h"
#include "tools/sounds/Synth.h"

using namespace Synth;
using engine::Concat;

namespace {

// main sets this before it makes a bank. Save and the makers of music read it, so none of them may
// run earlier.
std::string folder;

// The peak is given to Loudest just before writing, so it applies to the finished mix and not to
// its parts. The line printed tells length and loudness, to compare sounds without listening.
void Save(std::string_view name, const Samples& sound, float peak = 0.7f) {
    const Samples samples = Loudest(sound, peak);
    std::printf("  %-22s %5.2f s %6.1f dB\n", std::string(name).c_str(), static_cast<double>(samples.size()) / Rate,
                Decibels(samples));
    Write(Concat(folder, '/', name, ".ogg"), samples);
}

// Each part comes with the second at which it starts. The length is set by the caller and not by
// the parts, so it has to leave room for the last one: in "click_highlight" the second tap ends at
// 0.05 + 0.14 = 0.19 of 0.22 seconds.
Samples Joined(std::initializer_list<std::pair<float, Samples>> parts, float seconds) {
    Samples all = Silence(seconds);
    for (const auto& [at, part] : parts)
        Mix(all, part, at);
    return all;
}

// A small piece of wood that is tapped.
Samples Tap(float frequency, float length) {
    // The list gives the loudness of the tone and its multiples. Only odd ones sound, which makes
    // it hollow: 900 hertz brings 2700 and 4500. The fall follows the length, 0.01 s for a tap of
    // 0.09 s.
    Samples tap =
        Shaped(Wave(length, [=](float) { return frequency; }, {1, 0, 0.3f, 0, 0.1f}), Decay(0.001f, length / 9));
    // The knock itself: 20 ms of noise around three times the tone, gone long before the wood
    // stops ringing.
    Mix(tap,
        Shaped(Band(
                   Noise(0.02f), [=](float) { return frequency * 3; }, 1),
               Decay(0.001f, 0.004f)),
        0, 0.7f);
    return tap;
}

// The noise glides evenly between the two frequencies while its loudness rises from nothing and
// returns to nothing. From 500 to 1900 it is loudest halfway, at 1200 hertz, and the silent ends
// leave no click.
Samples Whoosh(float seconds, float from, float to) {
    return Shaped(Band(
                      Noise(seconds), [=](float time) { return from + (to - from) * time / seconds; }, 1.2f),
                  [=](float time) { return std::pow(std::sin(3.1416f * time / seconds), 2.0f); });
}

// Notes are given in half tones and start one step apart.
Samples Chime(std::initializer_list<float> halfTones, float step, float ring) {
    // One step for each note plus the ring lets the last note finish: five notes at 0.085 s with a
    // ring of 1.2 s take 1.625 s, and the last ends at 1.54.
    Samples chime = Silence(step * static_cast<float>(halfTones.size()) + ring);
    float at = 0;
    for (const float tone : halfTones) {
        Mix(chime, Pluck(Hertz(tone), ring, 0.35f), at);
        at += step;
    }
    // The room is added to the whole, so that all notes sound in the same one.
    return Room(chime, 0.9f, 0.35f);
}

// Somebody calls "hey": a throat that hums, and a mouth that lets through what its shape allows.
Samples Hey(float pitch, float mouth) {
    // The pitch rises by 30 percent to the middle and comes back: 125 hertz reach 162.5 on the
    // way.
    constexpr float Length = 0.42f;
    std::vector<float> overtones;
    // The throat needs this many overtones so that the highest mouth band has something to let
    // through: 24 times 125 is 3000 hertz, just above the 2950 where that band ends.
    for (int i = 1; i <= 24; ++i)
        overtones.push_back(1 / static_cast<float>(i));
    const Samples throat = Wave(
        Length, [=](float time) { return pitch * (1 + 0.3f * std::sin(3.1416f * time / Length)); }, overtones);
    // A band whose centre glides during the call. A larger mouth value moves all bands up
    // together, independent of the pitch, which makes the speaker smaller and not just higher.
    const auto through = [&](float from, float to, float narrowness) {
        return Band(
            throat, [=](float time) { return mouth * (from + (to - from) * time / Length); }, narrowness);
    };
    // The lowest band falls while the two above it rise; this movement turns the hum into a vowel
    // that closes to "ey".
    Samples voice = through(560, 320, 4);
    Mix(voice, through(1750, 2200, 7), 0, 0.7f);
    Mix(voice, through(2550, 2950, 8), 0, 0.35f);
    voice = Shaped(voice, Swell(Length, 0.07f, 0.2f));
    // The "h": a short breath at the start, quiet enough not to cover the voice.
    Mix(voice,
        Shaped(Band(
                   Noise(0.08f), [=](float) { return mouth * 1600; }, 1),
               Decay(0.02f, 0.02f)),
        0, 0.08f);
    return Room(voice, 0.3f, 0.12f);
}

// What success sounds like on the islands.
Samples Bars(std::initializer_list<float> halfTones, float step, float ring) {
    // Built like Chime, with a drier room and bars in place of strings.
    Samples bars = Silence(step * static_cast<float>(halfTones.size()) + ring);
    float at = 0;
    for (const float tone : halfTones) {
        Mix(bars, Bar(Hertz(tone), ring), at);
        at += step;
    }
    return Room(bars, 0.6f, 0.25f);
}

// Cloth and leather that are moved.
Samples Rustle(float seconds, float dull) {
    // A larger dull moves both limits down: 1 keeps 1400 to 6500 hertz, 2 keeps 700 to 3250, which
    // sounds like heavier stuff.
    return Shaped(High(Low(Noise(seconds), [=](float) { return 6500 / dull; }), [=](float) { return 1400 / dull; }),
                  [=](float time) {
                      // The second factor flutters about 11 times a second between 0.2 and 1, so
                      // the cloth moves in folds and not as one even hiss.
                      return std::pow(std::sin(3.1416f * time / seconds), 2.0f) * (0.6f + 0.4f * std::sin(time * 70));
                  });
}

Samples Coin(float frequency) {
    Samples coin = Shaped(Wave(0.3f, [=](float) { return frequency; }, {1, 0.4f}), Decay(0.001f, 0.035f));
    // 1.58 is no whole multiple, so the two tones don't melt into one note but clink like metal.
    // The upper one dies first.
    Mix(coin, Shaped(Wave(0.2f, [=](float) { return frequency * 1.58f; }), Decay(0.001f, 0.02f)), 0, 0.6f);
    return coin;
}

// Paper and tape that give way, a fibre at a time.
Samples Tear(float seconds, float fibres) {
    Samples tear = Silence(seconds);
    // Sines of large steps stand in for chance, so the gaps are uneven but the same in every run.
    // With 55 fibres they last between 7 and 25 ms. The counter also varies the colour and
    // loudness of each crack.
    for (float at = 0, i = 0; at < seconds; at += (0.4f + std::abs(std::sin(++i * 12.9f))) / fibres)
        Mix(tear,
            Shaped(Band(
                       Noise(0.02f), [=](float) { return 2600 + 1500 * std::sin(i * 7); }, 1),
                   Decay(0.001f, 0.005f)),
            at, 0.5f + 0.5f * std::abs(std::sin(i * 3.7f)));
    return tear;
}

// Mostly short wooden taps, with rising tones for what opens or succeeds and falling ones for what
// closes or fails. The last number of each Save is the peak that the sound is brought to.
void MakeInterface() {
    Save("click", Tap(900, 0.09f), 0.5f);
    Save("click_medium", Tap(620, 0.12f), 0.55f);
    // The second tap is one and a half times the first, 780 to 1170 hertz, a clean fifth.
    Save("click_highlight", Joined({{0, Tap(780, 0.12f)}, {0.05f, Tap(1170, 0.14f)}}, 0.22f), 0.6f);
    Save("click_target", Joined({{0, Tap(520, 0.1f)}, {0.04f, Tap(690, 0.1f)}}, 0.18f), 0.5f);
    // Opening sweeps upwards and closing, below, downwards, so the two are told apart by ear.
    Save("open", Joined({{0, Whoosh(0.22f, 500, 1900)}, {0.12f, Tap(740, 0.1f)}}, 0.26f), 0.4f);
    Save("close", Joined({{0, Whoosh(0.2f, 1700, 420)}, {0.11f, Tap(560, 0.1f)}}, 0.24f), 0.4f);
    Save("alarm", Chime({12, 17}, 0.11f, 0.8f), 0.5f);
    Save("reward", Chime({5, 9, 12, 17, 21}, 0.085f, 1.2f), 0.6f);
    Save("warning", Joined({{0, Tap(310, 0.2f)}, {0.14f, Tap(290, 0.24f)}}, 0.4f), 0.6f);
    Save("camera", Joined({{0, Tap(1900, 0.03f)}, {0.03f, Whoosh(0.07f, 3000, 2000)}, {0.1f, Tap(1300, 0.05f)}}, 0.18f),
         0.5f);
    Save("voice_male", Hey(125, 1), 0.5f);
    Save("voice_female", Hey(215, 1.17f), 0.5f);

    // Work that is done: what it was, then bars of wood.
    Save("craft_done",
         Joined({{0, Tap(410, 0.12f)}, {0.13f, Tap(430, 0.12f)}, {0.3f, Bars({0, 7, 12}, 0.1f, 0.9f)}}, 1.9f), 0.6f);
    // The bars start at 0.36 s and take four steps of 0.11 s and a ring of 1 s, so they end at 1.8
    // s; the rest of the 2.2 s is for the room.
    Save("build_done",
         Joined({{0, Drum(190, 80, 0.3f, 1)}, {0.16f, Drum(210, 90, 0.3f, 1)}, {0.36f, Bars({-5, 0, 7, 12}, 0.11f, 1)}},
                2.2f),
         0.65f);
    // The three results begin with a rustle and differ in the bars: two that rise, five that rise,
    // two that fall.
    Save("gather_done", Joined({{0, Rustle(0.16f, 1)}, {0.1f, Bars({7, 12}, 0.08f, 0.6f)}}, 1.2f), 0.5f);
    Save("gather_great", Joined({{0, Rustle(0.16f, 1)}, {0.1f, Bars({7, 12, 16, 19, 24}, 0.07f, 0.9f)}}, 1.8f), 0.6f);
    Save("gather_failed", Joined({{0, Rustle(0.2f, 2)}, {0.12f, Bars({-5, -9}, 0.14f, 0.4f)}}, 1.1f), 0.5f);
    Save("found", Bars({12, 19, 24, 28, 31}, 0.06f, 1.1f), 0.5f);
    Save("begin_work", Joined({{0, Whoosh(0.12f, 400, 900)}, {0.09f, Drum(330, 160, 0.18f, 1)}}, 0.32f), 0.5f);

    Save("put_on", Joined({{0, Rustle(0.24f, 1.3f)}, {0.2f, Tap(1500, 0.05f)}, {0.24f, Tap(2100, 0.06f)}}, 0.36f),
         0.5f);
    Save("take_off", Joined({{0, Tap(1900, 0.05f)}, {0.05f, Rustle(0.26f, 1.6f)}}, 0.36f), 0.45f);
    Save("drop",
         Joined({{0, Whoosh(0.14f, 900, 300)}, {0.11f, Drum(140, 60, 0.2f, 0.8f)}, {0.12f, Rustle(0.16f, 2)}}, 0.4f),
         0.55f);
    Save("sort",
         Joined({{0, Rustle(0.09f, 1)},
                 {0.08f, Rustle(0.09f, 0.9f)},
                 {0.16f, Rustle(0.1f, 0.8f)},
                 {0.24f, Tap(820, 0.07f)}},
                0.36f),
         0.4f);
    Save("paid", Joined({{0, Coin(3100)}, {0.05f, Coin(3700)}, {0.11f, Coin(2900)}, {0.19f, Coin(4100)}}, 0.6f), 0.45f);
    // Two dull beats, the second lower, with no bars at all.
    Save("refused", Joined({{0, Drum(210, 150, 0.14f, 0.6f)}, {0.13f, Drum(180, 120, 0.2f, 0.6f)}}, 0.4f), 0.55f);

    Samples lid =
        Joined({{0, Rustle(0.5f, 1.5f)}, {0.35f, Drum(240, 90, 0.4f, 1)}, {0.7f, Bars({0, 5}, 0.2f, 0.8f)}}, 2);
    Save("box", lid, 0.55f);
    // The long tear has to fit between its beginning and its end, which use more fibres a second
    // and so sound finer: 80 and 140 against 55.
    Save("tear", Tear(1.2f, 55), 0.45f);
    Save("tear_begin", Joined({{0, Tap(700, 0.06f)}, {0.02f, Tear(0.25f, 80)}}, 0.3f), 0.5f);
    Save("tear_end",
         Joined(
             {{0, Tear(0.3f, 140)}, {0.25f, Drum(300, 110, 0.35f, 1.4f)}, {0.3f, Chime({5, 12, 17, 21, 24}, 0.05f, 1)}},
             2.2f),
         0.65f);
    Save("blip", Joined({{0, Tap(1100, 0.05f)}, {0.06f, Tap(1650, 0.08f)}}, 0.2f), 0.4f);
    Save("item", Joined({{0, Whoosh(0.16f, 700, 2200)}, {0.1f, Bars({12, 24}, 0.05f, 0.6f)}}, 1.1f), 0.45f);
}

// A footstep in three layers: noise between low and high for the ground, a thud for the weight,
// and small crunches until the time that grains gives.
Samples Step(float low, float high, float grains) {
    Samples step =
        Shaped(Low(High(Noise(0.18f), [=](float) { return low; }), [=](float) { return high; }), Decay(0.012f, 0.03f));
    // The thud is the same for every ground and mixed in at double loudness, as so little is left
    // of noise below 160 hertz.
    Mix(step, Shaped(Low(Noise(0.12f), [](float) { return 160.0f; }), Decay(0.005f, 0.025f)), 0, 2);
    // One crunch every 17 ms: grains of 0.06 gives three, at 0.01, 0.027 and 0.044 s, while 0.03
    // for stone gives two.
    for (float at = 0.01f; at < grains; at += 0.017f)
        Mix(step,
            Shaped(Band(
                       Noise(0.012f), [=](float) { return high; }, 2),
                   Decay(0.001f, 0.003f)),
            at, 0.6f);
    return step;
}

// The water falls from 2600 to 1000 hertz while it dies away.
Samples Splash(float seconds, float bubbles) {
    Samples splash = Shaped(Band(
                                Noise(seconds), [=](float time) { return 2600 - 1600 * time / seconds; }, 0.6f),
                            Decay(0.02f, seconds / 7));
    // More bubbles mean smaller gaps: 50 ms at 1, 20 ms at 2.5. They stop at 60 percent of the
    // length, so that the last ones can fade.
    for (float at = 0.03f; at < seconds * 0.6f; at += 0.05f / bubbles) {
        const float tone = 420 + 500 * std::abs(std::sin(at * 91));
        // A bubble rises in pitch as it goes, by 40 percent over its 0.05 s; without that it would
        // be a mere beep.
        Mix(splash, Shaped(Wave(0.05f, [=](float time) { return tone * (1 + 8 * time); }), Decay(0.004f, 0.009f)), at,
            0.35f);
    }
    return splash;
}

// What a throat calls: it hums on a gliding note, and the mouth lets through what its shape allows.
struct Call {
    float Seconds;
    // Spread evenly, the first at the start and the last at the end. Voice glides between
    // neighbours and needs at least two.
    std::vector<float> Pitches;                  // over its length
    std::vector<std::pair<float, float>> Mouth;  // hertz and loudness
    // Rough is a share from 0 to 1: at 1 the voice falls silent in each dip of the flutter.
    float Rough = 0, RoughHertz = 30;            // how much it flutters
    float Breath = 0.1f;
};

Samples Voice(const Call& call) {
    // Finds the pitch at a time. In a call of 0.9 s with 480, 900, 820 and 430, the time 0.45
    // gives place 1.5, so it is halfway between 900 and 820, at 860.
    const auto along = [&](float time) {
        const float place = time / call.Seconds * static_cast<float>(call.Pitches.size() - 1);
        // The limit keeps the very end within the last pair, where the share becomes 1, instead of
        // reading past the list.
        const auto index = std::min(static_cast<std::size_t>(place), call.Pitches.size() - 2);
        const float share = place - static_cast<float>(index);
        return call.Pitches[index] * (1 - share) + call.Pitches[index + 1] * share;
    };
    std::vector<float> overtones;
    for (int i = 1; i <= 30; ++i)
        overtones.push_back(1 / static_cast<float>(i));
    // A slight waver of 1.2 percent, about five times a second, keeps a held note from sounding
    // like a machine.
    Samples throat = Wave(
        call.Seconds, [&](float time) { return along(time) * (1 + 0.012f * std::sin(time * 33)); }, overtones);
    throat = Shaped(std::move(throat), [&](float time) {
        // The flutter's own speed drifts by up to a tenth inside the sine, so the roughness
        // doesn't become a steady buzz.
        return 1 -
               call.Rough * (0.5f + 0.5f * std::sin(6.283f * call.RoughHertz * time * (1 + 0.1f * std::sin(time * 9))));
    });
    // The breath is added after the flutter and before the mouth: it flows evenly but takes on the
    // same colour as the voice.
    Mix(throat, Noise(call.Seconds), 0, call.Breath);
    Samples voice = Silence(call.Seconds);
    for (const auto& [hertz, loudness] : call.Mouth)
        Mix(voice,
            Band(
                throat, [=](float) { return hertz; }, 4),
            0, loudness);
    // The rise and fall are shares of the length, 12 and 45 percent, so short and long calls have
    // the same shape.
    return Shaped(std::move(voice), Swell(call.Seconds, call.Seconds * 0.12f, call.Seconds * 0.45f));
}

// A person who is hit, or who falls.
Samples Groan(float pitch, float mouth, bool isLast) {
    // Three bands of an open mouth. At 1.17 the first moves from 680 to about 796 hertz.
    const std::vector<std::pair<float, float>> open = {{mouth * 680, 1}, {mouth * 1150, 0.7f}, {mouth * 2500, 0.3f}};
    // The last groan is over three times as long and sinks to 0.7 of the pitch; a hit is short and
    // stays near it.
    if (isLast)
        return Room(Voice({1.1f, {pitch * 1.5f, pitch * 1.6f, pitch * 1.1f, pitch * 0.7f}, open, 0.25f, 24, 0.3f}),
                    0.5f, 0.15f);
    return Room(Voice({0.32f, {pitch * 1.25f, pitch * 1.45f, pitch * 0.95f}, open, 0.2f, 40, 0.25f}), 0.3f, 0.1f);
}

void MakeAnimals() {
    // Hunters on two legs hiss and screech, horned ones grunt, long necks carry far, fliers shriek.
    const std::vector<std::pair<float, float>> narrow = {{1300, 1}, {2400, 0.9f}, {3800, 0.4f}};
    // Low bands make a large throat and the high ones above a small one, even where the flutter is
    // alike.
    const std::vector<std::pair<float, float>> wide = {{240, 1}, {620, 0.7f}, {1500, 0.25f}};
    Save("hunter_call", Room(Voice({0.9f, {480, 900, 820, 430}, narrow, 0.7f, 47, 0.5f}), 0.9f, 0.3f), 0.65f);
    Save("hunter_growl", Voice({0.8f, {95, 120, 80}, {{420, 1}, {1100, 0.6f}, {2100, 0.3f}}, 0.9f, 26, 0.6f}), 0.5f);
    Save("hunter_hurt", Voice({0.35f, {900, 1150, 600}, narrow, 0.4f, 60, 0.4f}), 0.6f);
    Save("horned_call", Room(Voice({1.1f, {88, 132, 118, 70}, wide, 0.5f, 21, 0.3f}), 0.9f, 0.25f), 0.7f);
    Save("horned_snort",
         Shaped(Band(
                    Noise(0.45f), [](float time) { return 900 - 900 * time; }, 0.8f),
                Decay(0.05f, 0.07f)),
         0.5f);
    // The deepest call, and the one with the longest room, so that it seems to come from far away.
    Save(
        "longneck_call",
        Room(Voice({2.4f, {62, 110, 128, 96, 58}, {{190, 1}, {430, 0.7f}, {900, 0.2f}}, 0.15f, 11, 0.15f}), 2.2f, 0.6f),
        0.7f);
    Save("small_call", Room(Voice({0.28f, {620, 980, 760}, {{900, 1}, {1900, 0.5f}}, 0.1f, 30, 0.1f}), 0.5f, 0.25f),
         0.5f);
    Save("flier_call",
         Room(Voice({0.8f, {1250, 1500, 1380, 1050}, {{1500, 1}, {2900, 0.9f}, {4200, 0.5f}}, 0.45f, 38, 0.4f}), 1.4f,
              0.45f),
         0.55f);
    // Over 0.34 s the sine runs through about half a turn: the filter opens from 300 to 1800 hertz
    // and closes again, which is one beat of the wing.
    Save("wing",
         Shaped(Low(Noise(0.34f), [](float time) { return 300 + 1500 * std::sin(9 * time); }),
                Swell(0.34f, 0.12f, 0.2f)),
         0.4f);
    Save("bite", Joined({{0, Tap(760, 0.05f)}, {0.01f, Tap(1240, 0.05f)}, {0.02f, Drum(300, 120, 0.12f, 1)}}, 0.2f),
         0.65f);
    Save("breath",
         Shaped(Band(
                    Noise(1.6f), [](float time) { return 420 + 160 * std::sin(time * 4); }, 0.9f),
                Swell(1.6f, 0.7f, 0.8f)),
         0.2f);
    for (int i = 1; i <= 3; ++i) {
        // Gives 0.9, 1 and 1.1, so that three steps in a row don't sound like one repeated.
        const float vary = 1 + 0.1f * static_cast<float>(i - 2);
        Save(Concat("heavy_step_", i),
             Joined({{0, Drum(96 * vary, 36 * vary, 0.45f, 0.5f)}, {0.01f, Step(250 * vary, 1700, 0.12f)}}, 0.5f),
             0.75f);
        Save(Concat("claw_step_", i),
             Joined({{0, Step(600 * vary, 3000, 0.04f)}, {0.01f, Tap(1500 * vary, 0.025f)}}, 0.2f), 0.35f);
        Save(Concat("chew_", i), Joined({{0, Tear(0.16f, 90 * vary)}, {0.02f, Step(300, 1500 * vary, 0.08f)}}, 0.24f),
             0.35f);
    }

    // The guides' dog, and the machine that K comes on.
    const std::vector<std::pair<float, float>> muzzle = {{620, 1}, {1250, 0.8f}, {2600, 0.3f}};
    Save("bark", Room(Voice({0.2f, {260, 430, 240}, muzzle, 0.45f, 38, 0.35f}), 0.4f, 0.12f), 0.6f);
    Save("whine", Voice({0.8f, {720, 980, 860, 610}, {{900, 1}, {1900, 0.4f}}, 0.1f, 9, 0.15f}), 0.4f);
    // The pitch glides evenly from one end to the other, and the loudness throbs about 24 times a
    // second between 0.5 and 1, like single strokes.
    const auto engine = [](float seconds, float from, float to) {
        const Samples hum = Wave(seconds, [=](float time) { return from + (to - from) * time / seconds; },
                                 {1, 0.8f, 0.7f, 0.5f, 0.4f, 0.3f});
        return Low(Shaped(hum, [](float time) { return 0.75f + 0.25f * std::sin(time * 150); }),
                   [](float) { return 900; });
    };
    // Coming, it swells for half its time and slows from 92 to 46 hertz, an octave. Going, it is
    // there at once, speeds up and fades for 2.4 s.
    Save("engine_comes", Shaped(engine(3.2f, 92, 46), Swell(3.2f, 1.6f, 0.5f)), 0.55f);
    Save("engine_goes", Shaped(engine(3.6f, 44, 118), Swell(3.6f, 0.15f, 2.4f)), 0.55f);
}

void MakeActions() {
    for (int i = 1; i <= 3; ++i) {
        // Here the three differ by 12 percent: 0.88, 1 and 1.12.
        const float vary = 1 + 0.12f * static_cast<float>(i - 2);
        Save(Concat("step_grass_", i), Step(700 * vary, 3800 * vary, 0.06f), 0.35f);
        Save(Concat("step_sand_", i), Step(300 * vary, 2100 * vary, 0.09f), 0.35f);
        // Stone adds a tap to the step, as hard ground answers with a tone; grass and sand only
        // crunch.
        Save(Concat("step_stone_", i), Joined({{0, Step(900 * vary, 5200, 0.03f)}, {0, Tap(340 * vary, 0.05f)}}, 0.2f),
             0.35f);
        Save(Concat("step_water_", i), Splash(0.28f, vary), 0.4f);
        Save(Concat("chop_", i),
             Joined({{0, Drum(420 * vary, 170 * vary, 0.2f, 1)}, {0.01f, Tap(260 * vary, 0.12f)}}, 0.3f), 0.7f);
        // Two ringing tones a fifth apart, 2300 and 3450 hertz, for the metal, and a drum just
        // after them for the rock.
        Save(Concat("mine_", i),
             Joined({{0, Tap(2300 * vary, 0.25f)}, {0, Tap(3450 * vary, 0.2f)}, {0.005f, Drum(300, 140, 0.12f, 1)}},
                    0.35f),
             0.6f);
        Save(Concat("hit_", i),
             Joined({{0, Drum(260 * vary, 75 * vary, 0.2f, 1.4f)}, {0, Whoosh(0.08f, 900, 300)}}, 0.3f), 0.75f);
        Save(Concat("swing_", i), Whoosh(0.24f, 500 * vary, 1700 * vary), 0.4f);
    }
    Save("swim", Splash(0.7f, 0.6f), 0.45f);
    Save("pick_up", Joined({{0, Step(500, 2600, 0.05f)}, {0.06f, Tap(840, 0.08f)}}, 0.25f), 0.45f);
    Save("craft", Joined({{0, Tap(410, 0.15f)}, {0.21f, Tap(430, 0.15f)}, {0.42f, Tap(640, 0.2f)}}, 0.7f), 0.55f);
    Save("fall", Joined({{0, Whoosh(0.35f, 1200, 200)}, {0.28f, Drum(130, 42, 0.5f, 1)}}, 0.9f), 0.8f);

    // The same groan for both: pitch sets the height of the voice and mouth the size of the
    // speaker. The dying ones start a little lower.
    Save("hurt_male", Groan(125, 1, false), 0.6f);
    Save("hurt_female", Groan(220, 1.17f, false), 0.55f);
    Save("dying_male", Groan(120, 1, true), 0.6f);
    Save("dying_female", Groan(210, 1.17f, true), 0.55f);
    Save("cloth", Rustle(0.3f, 1.2f), 0.25f);
    // The voice is used for wood here: a roughness of 1 breaks the low tone into 34 creaks a
    // second, while the pitch climbs with the tension.
    Save("bow_draw",
         Joined({{0, Voice({0.6f, {70, 95}, {{700, 1}, {1500, 0.5f}}, 1, 34, 0.1f})}, {0.1f, Rustle(0.3f, 2)}}, 0.6f),
         0.3f);
    Save("bow_shot", Joined({{0, Pluck(98, 0.4f, 0.5f)}, {0, Whoosh(0.2f, 2600, 900)}}, 0.45f), 0.6f);
    // Two notes: the first rises from 1500 to 2010 hertz in 0.3 s, the second starts at 2400 and
    // falls to about 1905.
    Save("whistle",
         Room(Shaped(
                  Wave(0.75f, [](float time) { return time < 0.3f ? 1500 + 1700 * time : 2400 - 1100 * (time - 0.3f); },
                       {1, 0.05f}),
                  [](float time) {
                      // The gap of 0.06 s hides the jump between the notes. Start and end fade
                      // over 0.05 s, since 20 times that reaches 1.
                      return time > 0.3f && time < 0.36f ? 0.0f : std::min(1.0f, std::min(time, 0.75f - time) * 20);
                  }),
              1, 0.3f),
         0.4f);
    Save("dig", Joined({{0, Step(260, 1900, 0.16f)}, {0.12f, Rustle(0.2f, 2)}}, 0.36f), 0.5f);
    // After the splash two gulps. Their drums go from low to high, the other way round than the
    // beats elsewhere.
    Save("drink",
         Joined({{0, Splash(0.3f, 1)}, {0.35f, Drum(240, 420, 0.1f, 0.1f)}, {0.6f, Drum(230, 400, 0.1f, 0.1f)}}, 0.9f),
         0.4f);
    Save("pour", Shaped(Splash(1, 2.5f), Swell(1, 0.2f, 0.5f)), 0.35f);

    // Heavy wood that turns on wood: it sticks and slips, again and again.
    Samples creak = Silence(1.2f);
    // Twenty slips a second, each a tap between 130 and 210 hertz. Uneven pitch and loudness keep
    // them from sounding like a ratchet.
    for (int slip = 0; slip < 24; ++slip)
        Mix(creak, Tap(170 + 40 * std::sin(static_cast<float>(slip) * 2.1f), 0.09f), static_cast<float>(slip) * 0.05f,
            0.5f + 0.5f * std::abs(std::sin(static_cast<float>(slip) * 0.9f)));
    Save("creak", creak, 0.5f);
    // The flame opens bright, with a limit of 1900 hertz, and sinks towards 500 within about a
    // second.
    Save("burner",
         Shaped(Low(Noise(1.6f), [](float time) { return 500 + 1400 * std::exp(-time * 3); }), Swell(1.6f, 0.08f, 1)),
         0.5f);
}

// Everything here repeats without a seam: what rings over the end goes on at the start.
void MakeIsland() {
    constexpr float Length = 24;
    // The sound has to be two seconds longer than the loop wanted: Length + 2 gives Length back.
    const auto seamless = [](const Samples& sound) {  // the last two seconds fade into the first two
        const std::size_t overlap = 2 * Rate;
        Samples loop(sound.begin(), sound.end() - static_cast<std::ptrdiff_t>(overlap));
        for (std::size_t i = 0; i < overlap; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(overlap);
            // The first sample of the loop becomes the one that followed its last, so the jump
            // back is no jump. Roots keep the loudness even, as the two parts are unrelated noise:
            // halfway both count 0.71, and plain halves would leave a dip.
            loop[i] = std::sqrt(share) * loop[i] + std::sqrt(1 - share) * sound[loop.size() + i];
        }
        return loop;
    };

    Samples waves = Silence(Length);
    // Four waves, at 0, 6, 12 and 18 s. Their breadth varies from 5.5 down to about 4.75 s, so the
    // pauses between them differ.
    for (float at = 0; at < Length; at += 6) {
        const float breadth = 5.5f + std::sin(at);
        // The wave breaks after 2 s: there the filter is widest, at 2600 hertz, and the swell
        // turns from rising to falling.
        Mix(waves,
            Shaped(Low(Noise(breadth), [=](float time) { return 300 + 2300 * std::exp(-std::pow(time - 2, 2.0f)); }),
                   Swell(breadth, 2, breadth - 2)),
            at);
    }
    // A low roar below the waves fills the pauses.
    Mix(waves, seamless(Low(Noise(Length + 2), [](float) { return 260.0f; })), 0, 0.6f);
    Save("waves", waves, 0.5f);

    // The wobble inside seamless may have any period, since the fade covers its ends.
    const Samples wind = seamless(Band(Noise(Length + 2), Wobble(420, 170, 6.5f), 1.4f));
    // This one is applied after the fade, so its period has to divide Length: a third fits three
    // times and meets itself at the seam. The same holds for leaves and rain.
    Save("wind", Shaped(wind, Wobble(0.7f, 0.3f, Length / 3)), 0.4f);

    // Leaves keep only what lies between 1500 and 5200 hertz, so they stay clear of the wind when
    // both play.
    Samples leaves =
        seamless(High(Low(Noise(Length + 2), [](float) { return 5200.0f; }), [](float) { return 1500.0f; }));
    Save("leaves", Shaped(leaves, Wobble(0.6f, 0.4f, Length / 4)), 0.25f);

    Samples birds = Silence(Length);
    // Each bird has its own tone, start and rhythm, all worked out from its number, so every run
    // places them alike. Bird 4 starts at 29.24 - 24 = 5.24 s.
    for (int bird = 0; bird < 9; ++bird) {
        const auto number = static_cast<float>(bird);
        const float tone = 2100 + 330 * std::fmod(number * 2.7f, 5.0f);
        float at = std::fmod(number * 7.31f, Length);
        // Two to five chirps in a row. The gap grows with the number, from 0.16 s to 0.4 s, so no
        // two birds keep the same beat.
        for (int chirp = 0; chirp < 2 + bird % 4; ++chirp, at += 0.16f + 0.03f * number)
            Mix(birds,
                Shaped(Wave(0.11f, [=](float time) { return tone * (1 + 0.25f * std::sin(45 * time + number)); }),
                       Swell(0.11f, 0.02f, 0.07f)),
                at, 0.3f + 0.08f * std::fmod(number * 3, 5.0f));
    }
    // The room makes the birds ring longer than the loop. Mixing them into a silence of exactly
    // Length brings the tail back to the start.
    Samples distance = Silence(Length);
    Mix(distance, Room(birds, 1.6f, 0.8f), 0);
    Save("birds", distance, 0.35f);

    Samples crickets = Silence(Length);
    for (int cricket = 0; cricket < 5; ++cricket) {
        const float tone = 3900 + 260 * static_cast<float>(cricket);
        // The pause divides Length into 18 to 30 whole calls, from 1.33 s down to 0.8 s, so the
        // rhythm doesn't stumble at the seam.
        const float pause = Length / static_cast<float>(18 + 3 * cricket);
        // Each cricket starts a tenth of a second after the one before and calls in threes, 45 ms
        // apart.
        for (float at = 0.1f * static_cast<float>(cricket); at < Length; at += pause)
            for (int pulse = 0; pulse < 3; ++pulse)
                Mix(crickets, Shaped(Wave(0.03f, [=](float) { return tone; }), Swell(0.03f, 0.008f, 0.015f)),
                    at + 0.045f * static_cast<float>(pulse), 0.2f + 0.1f * static_cast<float>(cricket % 3));
    }
    Save("crickets", crickets, 0.25f);

    Samples river = seamless(Band(Noise(Length + 2), Wobble(900, 250, 3.7f), 0.5f));
    // Small bubbles, 27 a second, over the noise of the stream. Like those of Splash they rise in
    // pitch, here by up to 30 percent.
    for (float at = 0; at < Length; at += 0.037f) {
        const float tone = 500 + 900 * std::abs(std::sin(at * 131));
        Mix(river, Shaped(Wave(0.06f, [=](float time) { return tone * (1 + 5 * time); }), Decay(0.005f, 0.012f)), at,
            0.25f);
    }
    Save("river", river, 0.45f);

    // 12 s of noise give a loop of 10, shorter than the others.
    Samples fire = seamless(Low(Noise(12), [](float) { return 380.0f; }));
    // Crackles at uneven gaps of 0.02 to 0.27 s. They stop at 9.9 s, so the last one, 15 ms long,
    // is over before the loop ends.
    for (float at = 0; at < 9.9f; at += 0.02f + 0.25f * std::abs(std::sin(at * 57)))
        Mix(fire,
            Shaped(Band(
                       Noise(0.015f), [=](float) { return 1800 + 1500 * std::sin(at); }, 2),
                   Decay(0.001f, 0.003f)),
            at, 0.9f);
    Save("fire", fire, 0.5f);

    Samples rain = seamless(High(Noise(Length + 2), [](float) { return 1100.0f; }));
    Save("rain", Shaped(rain, Wobble(0.85f, 0.15f, Length / 5)), 0.3f);
}
}

int main(int count, char** arguments) {
    // Name for the command line, folder below assets, and maker. The lambdas can stand as plain
    // function pointers because folder is global and they capture nothing.
    const std::tuple<std::string_view, std::string_view, void (*)()> banks[] = {
        {"Interface", "sounds/Interface", &MakeInterface},
        {"Actions", "sounds/Actions", &MakeActions},
        {"Animals", "sounds/Animals", &MakeAnimals},
        {"Island", "sounds/Island", &MakeIsland},
        {"Music", "sounds/Music", [] { MakeMusic(folder); }},
        {"Title", "sounds/Title", [] { MakeTitle(folder); }},
        {"Instruments", "sound/effect/instrument", [] { MakeInstruments(folder); }}};
    for (const auto& [name, path, make] : banks) {
        // Without an argument every bank is made. A name that fits none makes nothing and is no
        // error.
        if (count > 1 && name != arguments[1])
            continue;
        // The path is relative, so the tool has to be started where assets lies. It must be set
        // before make() runs, which writes there.
        folder = Concat("assets/", path);
        std::filesystem::create_directories(folder);
        std::cout << name << std::endl;
        make();
    }
}
