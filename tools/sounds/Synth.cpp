/*
 * Builds sounds as rows of float samples, Rate of them to the second, and writes them as 16-bit
 * files. Wave and Noise make raw sound, the filters and Shaped alter it over time, and the
 * plucked, drummed and struck sounds are put together from these. Sounds are mostly taken by value
 * and handed back, so that calls can be nested and moved through. Floats may go beyond 1 on the
 * way; only ClipOf cuts them off. All noise comes from one running seed, so a sound with noise in
 * it depends on the calls made before it.
 */
#include "tools/sounds/Synth.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "engine/files/WholeFile.h"
#include "engine/sound/SoundClip.h"

namespace Synth {
namespace {
constexpr float Turn = 2 * std::numbers::pi_v<float>;

// A negative time counts as zero, since a negative float has no defined conversion to an unsigned
// number. Fractions of a sample are dropped.
std::size_t CountOf(float seconds) {
    return static_cast<std::size_t>(std::max(seconds, 0.0f) * Rate);
}
float TimeOf(std::size_t sample) {
    return static_cast<float>(sample) / Rate;
}

float NextNoise() {
    static std::uint32_t seed = 20;
    // The multiplication is meant to overflow: unsigned numbers wrap round. The fixed first seed
    // makes each run give the same noise.
    seed = seed * 1'664'525 + 1'013'904'223;
    // The upper 24 bits fit a float exactly and give values from -1 to just below 1.
    return static_cast<float>(seed >> 8) / (1 << 23) - 1;
}

// A state variable filter: all three answers at once.
struct Filter {
    float LowPart = 0, BandPart = 0, HighPart = 0;

    void Step(float input, float cutOff, float damping) {
        // The tangent grows without bound towards half of Rate, so the cut-off is held at 0.45 of
        // it.
        const float g = std::tan(std::numbers::pi_v<float> * std::clamp(cutOff, 10.0f, Rate * 0.45f) / Rate);
        // HighPart is solved first, from the memory of the previous sample; the band follows from
        // it and the low part from the band. The two memories may be renewed only after that.
        HighPart = (input - (damping + g) * _band - _low) / (1 + g * (g + damping));
        BandPart = g * HighPart + _band;
        LowPart = g * BandPart + _low;
        _band = g * HighPart + BandPart;
        _low = g * BandPart + LowPart;
    }

private:
    // What the filter remembers between samples. It starts at rest, so each sound needs a Filter
    // of its own.
    float _band = 0, _low = 0;
};

// The cut-off is asked for anew at each sample, so it can move while the sound plays. The member
// pointer picks which of the three answers is kept.
Samples Filtered(Samples sound, const Shape& cutOff, float damping, float Filter::*part) {
    Filter filter;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        filter.Step(sound[i], cutOff(TimeOf(i)), damping);
        sound[i] = filter.*part;
    }
    return sound;
}
}

Samples Silence(float seconds) {
    return Samples(CountOf(seconds));
}

Samples Wave(float seconds, const Shape& frequency, const std::vector<float>& overtones) {
    Samples sound(CountOf(seconds));
    float phase = 0;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        // Adding up the phase keeps the wave unbroken when the frequency changes; computing it
        // from the time alone would make it jump. The first entry of overtones is the tone itself,
        // the next one twice its frequency, and so on.
        phase += Turn * frequency(TimeOf(i)) / Rate;
        for (std::size_t tone = 0; tone < overtones.size(); ++tone)
            sound[i] += overtones[tone] * std::sin(phase * static_cast<float>(tone + 1));
    }
    return sound;
}

Samples Noise(float seconds) {
    Samples sound(CountOf(seconds));
    std::ranges::generate(sound, NextNoise);
    return sound;
}

Samples Pluck(float frequency, float seconds, float softness) {
    // One period of noise is the string. A softness of 0.45 cuts it at 5350 hertz. It holds a
    // whole number of samples, so its own pitch is only near the one asked for, while the wave
    // mixed in below has it exactly.
    Samples string = Low(Noise(1 / frequency), [&](float) { return 9000 * (1 - softness) + 400; });
    Samples sound(CountOf(seconds));
    const std::size_t length = std::max<std::size_t>(string.size(), 2);
    for (std::size_t i = 0; i < sound.size(); ++i) {
        float& now = string[i % length];
        sound[i] = now;
        // Averaging with the neighbour on each round wears off the high tones first, as on a real
        // string, and 0.996 lets the rest die away. The old value must be put out before it is
        // overwritten here.
        now = 0.996f * (0.5f * now + 0.5f * string[(i + 1) % length]);
    }
    // The tone itself, which the short string only hints at.
    Mix(sound, Shaped(Wave(seconds, [=](float) { return frequency; }, {0.5f, 0.1f, 0.06f}), Decay(0.004f, 0.25f)), 0);
    // Fades over the last twentieth of a second, as the string may still be sounding when it is
    // cut.
    return Shaped(std::move(sound), [=](float time) { return std::min(1.0f, (seconds - time) * 20); });
}

Samples Drum(float high, float low, float seconds, float snap) {
    // The pitch drops quickly: from 150 to 62 hertz it is at about 66 after a tenth of a second.
    // The volume halves six times over the length, down to about 1/64.
    Samples sound = Shaped(Wave(seconds, [=](float time) { return low + (high - low) * std::exp(-time * 30); }),
                           Decay(0.002f, seconds / 6));
    Mix(sound, Shaped(Low(Noise(0.05f), [](float) { return 3000.0f; }), Decay(0.001f, 0.008f)), 0, snap);
    return sound;
}

Samples Bar(float frequency, float ring) {
    // Overtones at 4 and 10 times the tone, much as in a tuned marimba bar.
    Samples bar = Shaped(Wave(ring, [=](float) { return frequency; }, {1, 0, 0, 0.3f, 0, 0, 0, 0, 0, 0.06f}),
                         Decay(0.002f, ring / 8));
    Mix(bar, Shaped(Low(Noise(0.02f), [=](float) { return frequency * 4; }), Decay(0.001f, 0.004f)), 0, 0.5f);
    return bar;
}

Samples Low(Samples sound, const Shape& cutOff) {
    // A damping of about the square root of 2 keeps the response flat up to the cut-off, with no
    // peak there.
    return Filtered(std::move(sound), cutOff, 1.41f, &Filter::LowPart);
}
Samples High(Samples sound, const Shape& cutOff) {
    return Filtered(std::move(sound), cutOff, 1.41f, &Filter::HighPart);
}
Samples Band(Samples sound, const Shape& middle, float narrowness) {
    // Less damping makes the band narrower but also louder: the middle comes out multiplied by
    // narrowness.
    return Filtered(std::move(sound), middle, 1 / narrowness, &Filter::BandPart);
}

Samples Shaped(Samples sound, const Shape& volume) {
    for (std::size_t i = 0; i < sound.size(); ++i)
        sound[i] *= volume(TimeOf(i));
    return sound;
}

Samples Loudest(Samples sound, float peak) {
    float loudest = 0;
    for (const float sample : sound)
        loudest = std::max(loudest, std::abs(sample));
    // Silence is returned as it is, which avoids a division by zero. Quiet sounds are raised just
    // as loud ones are lowered.
    if (loudest > 0)
        for (float& sample : sound)
            sample *= peak / loudest;
    return sound;
}

Samples Room(const Samples& sound, float seconds, float amount) {
    // The result is longer than the sound by the time of the echo; a caller that needs the old
    // length has to fold the tail in, as Mix does.
    Samples wet(sound.size() + CountOf(seconds));
    // Echoes from four walls, then twice smeared.
    for (const float wall : {0.0297f, 0.0371f, 0.0411f, 0.0437f}) {
        const std::size_t delay = CountOf(wall);
        // Chosen so that an echo falls to a thousandth after the given seconds: with 0.0297 and
        // 2.2 seconds there are about 74 rounds, each times 0.911. The seconds must be above zero.
        const float feedback = std::pow(0.001f, wall / seconds);
        Samples echo(wet.size());
        float dull = 0;
        for (std::size_t i = 0; i < echo.size(); ++i) {
            const float back = i >= delay ? echo[i - delay] : 0;
            // Each round loses some of its high tones, as from soft walls.
            dull += 0.5f * (back - dull);
            echo[i] = (i < sound.size() ? sound[i] : 0) + feedback * dull;
            // Takes only what comes back, not the sound itself, which is added once at the end.
            wet[i] += 0.25f * back;
        }
    }
    for (const float smear : {0.005f, 0.0017f}) {
        const std::size_t delay = CountOf(smear);
        // The loop overwrites wet but still needs its old values from delay samples back, hence
        // the copy. The first delay samples can be skipped, since no echo has arrived by then.
        Samples input = wet;
        for (std::size_t i = delay; i < wet.size(); ++i)
            wet[i] = -0.7f * input[i] + input[i - delay] + 0.7f * wet[i - delay];
    }
    // The amount scales only the echo; the sound itself stays at full volume.
    for (std::size_t i = 0; i < wet.size(); ++i)
        wet[i] = amount * wet[i] + (i < sound.size() ? sound[i] : 0);
    return wet;
}

void Mix(Samples& into, const Samples& sound, float at, float volume) {
    // Taking a remainder by zero would fail below.
    if (into.empty())
        return;
    const std::size_t start = CountOf(at);
    // The length of the target never changes: in 100 samples, a sound of 20 that starts at 90 puts
    // its last ten at 0 to 9.
    for (std::size_t i = 0; i < sound.size(); ++i)
        into[(start + i) % into.size()] += volume * sound[i];
}

void Append(Samples& to, const Samples& sound) {
    to.insert(to.end(), sound.begin(), sound.end());
}

Shape Decay(float attack, float half) {
    // Both branches give 1 at the end of the attack, so there is no step. With an attack of 0.003
    // and a half of 0.01, the volume at 0.023 is a quarter.
    return [=](float time) { return time < attack ? time / attack : std::exp2((attack - time) / half); };
}
// The seconds should match the length of the sound, or the fall comes at the wrong time. Rise and
// fall must be above zero; if together they are longer than the sound, full volume is never
// reached.
Shape Swell(float seconds, float rise, float fall) {
    return [=](float time) {
        return std::clamp(time / rise, 0.0f, 1.0f) * std::clamp((seconds - time) / fall, 0.0f, 1.0f);
    };
}
// Swings between middle - depth and middle + depth, once in the given seconds.
Shape Wobble(float middle, float depth, float seconds) {
    return [=](float time) { return middle + depth * std::sin(Turn * time / seconds); };
}

float Hertz(float halfTones) {
    return 220 * std::exp2(halfTones / 12);
}

double Decibels(const Samples& sound) {
    // Measures windows of a fifth of a second, each half over the last, and keeps the loudest, so
    // a long quiet tail doesn't lower the result.
    const std::size_t step = Rate / 5;
    // A floor that makes silence -100 decibels instead of the logarithm of zero.
    double loudest = 1e-10;
    for (std::size_t begin = 0; begin < sound.size(); begin += step / 2) {
        const std::size_t end = std::min(begin + step, sound.size());
        double power = 0;
        for (std::size_t i = begin; i < end; ++i)
            power += static_cast<double>(sound[i]) * sound[i];
        // Divides by the full window even when the sound ends sooner, so a short rest at the end
        // doesn't count as loud.
        loudest = std::max(loudest, power / static_cast<double>(step));
    }
    return 10 * std::log10(loudest);
}

namespace {
// With a right side the samples alternate left, right. It must be at least as long as the left
// one, as only the length of sound is checked.
engine::SoundClip ClipOf(const Samples& sound, const Samples* right) {
    engine::SoundClip clip;
    clip.Rate = Rate;
    clip.Channels = right ? 2 : 1;
    const auto add = [&](float sample) {
        clip.Samples.push_back(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32'000)));
    };
    for (std::size_t i = 0; i < sound.size(); ++i) {
        add(sound[i]);
        if (right)
            add((*right)[i]);
    }
    return clip;
}
}

void Write(const std::string& file, const Samples& sound, const Samples* right) {
    engine::ReplaceFile(file, ClipOf(sound, right).WriteOgg());
}

void WriteWav(const std::string& file, const Samples& sound) {
    const engine::SoundClip clip = ClipOf(sound, nullptr);
    const auto size = static_cast<std::uint32_t>(clip.Samples.size() * 2);
    std::string bytes;
    // Writes the lowest byte first, as WAV wants it, whatever the byte order of the machine.
    const auto number = [&](std::uint32_t value, int length) {
        for (int i = 0; i < length; ++i)
            bytes.push_back(static_cast<char>(value >> (8 * i)));
    };
    bytes += "RIFF";
    // Counts all that follows this number: 36 bytes of header and then the samples.
    number(36 + size, 4);
    bytes += "WAVEfmt ";
    number(16, 4);
    number(1, 2);  // plain samples
    number(1, 2);  // of one channel
    number(Rate, 4);
    // Bytes per second; the next two are the bytes of one sample and its bits.
    number(Rate * 2, 4);
    number(2, 2);
    number(16, 2);
    bytes += "data";
    number(size, 4);
    for (const std::int16_t sample : clip.Samples)
        number(static_cast<std::uint16_t>(sample), 2);
    engine::ReplaceFile(file, bytes);
}
}
