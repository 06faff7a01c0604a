#pragma once

#include <functional>
#include <string>
#include <vector>

// Makes sounds out of nothing: waves and noise, shaped and filtered.
namespace Synth {

constexpr int Rate = 32'000;

// One channel, or the left and the right one side by side.
using Samples = std::vector<float>;
using Shape = std::function<float(float seconds)>;

Samples Silence(float seconds);
Samples Wave(float seconds, const Shape& frequency, const std::vector<float>& overtones = {1});
Samples Noise(float seconds);  // the same one for the same calls before it

// A string or a tongue of metal that is plucked and rings out.
Samples Pluck(float frequency, float seconds, float softness);
// A skin that is struck: the tone falls from `high` to `low`.
Samples Drum(float high, float low, float seconds, float snap);
// A bar of hard wood on two strings, struck with a soft stick.
Samples Bar(float frequency, float ring);

Samples Low(Samples sound, const Shape& cutOff);  // lets the low through
Samples High(Samples sound, const Shape& cutOff);
Samples Band(Samples sound, const Shape& middle, float narrowness);
Samples Shaped(Samples sound, const Shape& volume);
Samples Loudest(Samples sound, float peak);
Samples Room(const Samples& sound, float seconds, float amount);  // lets it ring in a room; longer than before

void Mix(Samples& into, const Samples& sound, float at,
         float volume = 1);  // what is too long wraps around to the start
void Append(Samples& to, const Samples& sound);

// Volumes over time.
Shape Decay(float attack, float half);                   // rises in `attack`, then halves every `half` seconds
Shape Swell(float seconds, float rise, float fall);      // in and out at the ends
Shape Wobble(float middle, float depth, float seconds);  // slowly up and down

float Hertz(float halfTones);  // above the a of 220

double Decibels(const Samples& sound);  // how loud its loudest fifth of a second is; 0 is the most there can be

void Write(const std::string& file, const Samples& sound, const Samples* right = nullptr);
void WriteWav(const std::string& file, const Samples& sound);
}
