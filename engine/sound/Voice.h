#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/math/Vectors.h"

namespace engine {

struct SoundClip;

// One sound that can be heard. It ends at the latest when this object goes.
class Voice {
public:
    explicit Voice(std::shared_ptr<const SoundClip> clip);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void Play();
    void Stop();
    bool IsPlaying() const;

    void SetVolume(float volume);  // 0 is silent, 1 as recorded
    void SetPitch(float pitch);    // 2 is an octave higher and twice as fast
    void SetLoops(bool loops);
    void SetPan(float pan);  // from -1, left, to 1, right; for sounds of one channel
    float Time() const;      // seconds of the clip that have been played
    void SetTime(float seconds);

private:
    const std::shared_ptr<const SoundClip> _clip;
    std::uint32_t _source = 0;  // 0 when the device has no more
};

// Where voices are heard. Without speakers, and until UseSpeakers, they take as long as otherwise, but in silence.
namespace SoundOutput {
void UseSpeakers();
void Open();                   // before anything is played
void Advance(double seconds);  // the time that passes in that silence
float Loudness();              // the loudest sample of the last advance, 0 to 1
void Record();                 // keeps all that is played in that silence from now on
std::string Recording();       // as a WAV file
}
}
