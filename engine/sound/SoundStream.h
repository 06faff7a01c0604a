#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <vector>

namespace engine {

// Sound that comes piece by piece, such as that of a film. It is heard from the first piece on, and falls silent when
// the next one is late.
class SoundStream {
public:
    SoundStream(int channels, int rate);  // 1 or 2, and samples of each in a second
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    void Add(std::span<const std::int16_t> samples);  // those of both channels in turn
    double SecondsLeft();                             // to be heard yet
    void SetVolume(float volume);

private:
    void TakeBack();  // what has been heard

    const int _channels;
    const int _rate;
    std::uint32_t _source = 0;                // 0 when the device has no more
    std::map<std::uint32_t, double> _queued;  // seconds of each buffer
    std::vector<std::uint32_t> _free;
};
}
