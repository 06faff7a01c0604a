#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A recorded sound, ready to be played. Assets of this type are .ogg, .wav and .flac files.
struct SoundClip {
    int Rate = 0;      // samples of each channel in a second
    int Channels = 1;  // 1 can come from a place in the world, 2 sound alike everywhere
    mutable std::vector<std::int16_t> Samples;
    bool IsOnlyHeard = false;  // nobody reads the samples: they go once the speakers have them

    float Length() const;  // in seconds

    static SoundClip Read(std::string_view file);  // the bytes of such a file; throws what is wrong
    std::string WriteOgg() const;

    SoundClip() = default;
    SoundClip(SoundClip&& other) noexcept;
    ~SoundClip();

private:
    friend class Voice;
    mutable std::uint32_t _buffer = 0;  // of the speakers, once it has been heard
    mutable std::size_t _heardSamples = 0;
};
}
