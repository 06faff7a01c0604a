/*
 * Plays pieces of sound one after another by queueing them as OpenAL buffers on one source. Add
 * fills a buffer and starts the source if it is not playing; TakeBack moves heard buffers from
 * _queued to _free, where Add finds them again. When no source could be had, _source is 0 and the
 * calls do nothing.
 */
#include "engine/sound/SoundStream.h"

#include <algorithm>
#include <utility>

#include <AL/al.h>

#include "engine/sound/Voice.h"

namespace engine {

SoundStream::SoundStream(int channels, int rate) : _channels(channels), _rate(rate) {
    SoundOutput::Open();
    // Clears any older error, so that the check below concerns this source alone.
    alGetError();
    alGenSources(1, &_source);
    if (alGetError() != AL_NO_ERROR)
        _source = 0;
    else
        alSourcei(_source, AL_SOURCE_RELATIVE, AL_TRUE);
}

SoundStream::~SoundStream() {
    if (!_source)
        return;
    // Stopping marks the queued buffers as processed, so TakeBack gets them all into _free. A
    // buffer still queued on a source could not be deleted.
    alSourceStop(_source);
    TakeBack();
    alDeleteSources(1, &_source);
    alDeleteBuffers(static_cast<ALsizei>(_free.size()), _free.data());
}

void SoundStream::TakeBack() {
    ALint heard = 0;
    alGetSourcei(_source, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) {
        std::uint32_t buffer = 0;
        alSourceUnqueueBuffers(_source, 1, &buffer);
        _queued.erase(buffer);
        _free.push_back(buffer);
    }
}

void SoundStream::Add(std::span<const std::int16_t> samples) {
    if (!_source || samples.empty())
        return;
    TakeBack();
    std::uint32_t buffer = 0;
    if (_free.empty()) {
        alGenBuffers(1, &buffer);
    } else {
        buffer = _free.back();
        _free.pop_back();
    }
    alBufferData(buffer, _channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size_bytes()), _rate);
    alSourceQueueBuffers(_source, 1, &buffer);
    // The samples of both channels are counted: 8820 of them in stereo at 44100 make 0.1 seconds.
    _queued[buffer] = static_cast<double>(samples.size()) / _channels / _rate;

    ALint state = 0;
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) {
        TakeBack();  // or what was heard before the silence would be heard again
        alSourcePlay(_source);
    }
}

double SoundStream::SecondsLeft() {
    if (!_source)
        return 0;
    // The offset counts from the front of the queue, so heard buffers must leave both the queue
    // and _queued before the two are compared.
    TakeBack();
    float heard = 0;  // of what is queued
    alGetSourcef(_source, AL_SEC_OFFSET, &heard);
    double seconds = 0;
    for (const auto& [buffer, length] : _queued)
        seconds += length;
    return std::max(seconds - heard, 0.0);
}

void SoundStream::SetVolume(float volume) {
    if (_source)
        alSourcef(_source, AL_GAIN, std::clamp(volume, 0.0f, 1.0f));
}
}
