/*
 * Plays clips through OpenAL on one device that all voices share. The first Open makes it: real
 * speakers if UseSpeakers came before, otherwise a loopback device whose time moves only when
 * Advance renders it. Loudness and Record draw on that rendering, so they get nothing from real
 * speakers. A Voice is one source playing the buffer of its clip, and without a source its calls
 * do nothing.
 */
#include "engine/sound/Voice.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/log/Log.h"
#include "engine/sound/SoundClip.h"

namespace engine {
namespace {

constexpr int SilentRate = 22'050;

// Opened when the first sound is played, and kept as long as the program runs.
class Loudspeakers {
public:
    static Loudspeakers& Current() {
        static Loudspeakers device;
        return device;
    }
    ~Loudspeakers() {
        // The context must not be current when it is destroyed, and must be gone before its device
        // is closed.
        ALCcontext* context = alcGetCurrentContext();
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
        alcCloseDevice(_device);
    }

    // These are static so that they can be set and read without opening the device.
    static inline bool WantsSpeakers = false;
    static inline bool IsOpen = false;
    static inline bool IsRecording = false;
    static inline std::vector<std::int16_t> Recorded;  // left and right in turn

    void Render(double seconds) {
        if (!_isSilent)
            return;
        // Parts of a frame are carried over: a sixtieth of a second is 367.5 frames, of which 367
        // are rendered now and 0.5 stays due.
        _due += seconds * SilentRate;
        _loudest = 0;
        while (_due >= 1) {
            std::array<float, 2 * 1024> samples;
            // Long times go in pieces that fit the array: 0.1 seconds, 2205 frames, become 1024,
            // 1024 and 157.
            const int frames = static_cast<int>(std::min(_due, 1024.0));
            _render(_device, samples.data(), frames);
            _due -= frames;
            for (int i = 0; i < 2 * frames; ++i) {
                const float sample = samples[static_cast<std::size_t>(i)];
                _loudest = std::max(_loudest, std::abs(sample));
                // Several loud voices can add up to more than 1, which would not fit 16 bits
                // without the clamp.
                if (IsRecording)
                    Recorded.push_back(static_cast<std::int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32'767));
            }
        }
    }
    float Loudest() const { return _loudest; }

private:
    Loudspeakers() {
        IsOpen = true;
        _device = WantsSpeakers ? alcOpenDevice(nullptr) : nullptr;
        if (WantsSpeakers && !_device)
            Log::Warning("There are no speakers: the game stays silent");
        std::vector<ALCint> settings;
        if (!_device) {
            _isSilent = true;
            // Loopback is an extension of OpenAL, so its functions are looked up by name while
            // running.
            const auto open =
                reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
            _render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
            _device = open(nullptr);
            // Must agree with Render, which expects two floats for each frame at SilentRate.
            settings = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                        ALC_FLOAT_SOFT,           ALC_FREQUENCY,   SilentRate};
        }
        // Zero ends the list of settings; with speakers it is the whole list, and the device's
        // defaults apply.
        settings.push_back(0);
        alcMakeContextCurrent(alcCreateContext(_device, settings.data()));
        alDistanceModel(AL_NONE);  // who plays a sound knows how loud it is
    }

    ALCdevice* _device;
    LPALCRENDERSAMPLESSOFT _render = nullptr;
    bool _isSilent = false;
    double _due = 0;
    float _loudest = 0;
};
}

// Counts only before the device is opened, as its constructor reads the wish once.
void SoundOutput::UseSpeakers() {
    Loudspeakers::WantsSpeakers = true;
}

void SoundOutput::Open() {
    Loudspeakers::Current();
}

void SoundOutput::Advance(double seconds) {
    // Passing time alone does not open the device.
    if (Loudspeakers::IsOpen)
        Loudspeakers::Current().Render(seconds);
}

float SoundOutput::Loudness() {
    return Loudspeakers::Current().Loudest();
}

void SoundOutput::Record() {
    Loudspeakers::IsRecording = true;
}

std::string SoundOutput::Recording() {
    const auto& samples = Loudspeakers::Recorded;
    const auto size = static_cast<std::uint32_t>(samples.size() * sizeof(std::int16_t));
    std::string file;
    // Writes as many bytes as the value's type has, so the types below set the widths of the
    // header's fields.
    const auto add = [&file](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    constexpr std::uint16_t Plain = 1, Channels = 2, Bytes = sizeof(std::int16_t);
    file += "RIFF";
    // The header has 44 bytes, and this size leaves out the first 8: 44 - 8 = 36.
    add(size + 36);
    file += "WAVEfmt ";
    add(std::uint32_t{16});
    add(Plain);
    add(Channels);
    add(std::uint32_t{SilentRate});
    add(std::uint32_t{SilentRate * Channels * Bytes});
    // The product is an int, which would take four bytes here instead of two.
    add(static_cast<std::uint16_t>(Channels * Bytes));
    add(static_cast<std::uint16_t>(8 * Bytes));
    file += "data";
    add(size);
    return file.append(reinterpret_cast<const char*>(samples.data()), size);
}

Voice::Voice(std::shared_ptr<const SoundClip> clip) : _clip(std::move(clip)) {
    SoundOutput::Open();
    // The first voice of a clip hands its samples to OpenAL; later ones share that buffer.
    if (!_clip->_buffer) {
        alGenBuffers(1, &_clip->_buffer);
        alBufferData(_clip->_buffer, _clip->Channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                     _clip->Samples.data(), static_cast<ALsizei>(_clip->Samples.size() * sizeof(std::int16_t)),
                     _clip->Rate);
        if (_clip->IsOnlyHeard) {
            _clip->_heardSamples = _clip->Samples.size();
            // Swapping with an empty vector gives the memory back, which clear would not. The
            // count is kept first, as it is lost here.
            std::vector<std::int16_t>().swap(_clip->Samples);
        }
    }
    alGetError();
    alGenSources(1, &_source);
    if (alGetError() != AL_NO_ERROR) {
        _source = 0;
        return;
    }
    alSourcei(_source, AL_BUFFER, static_cast<ALint>(_clip->_buffer));
    // Positions count from the listener, so SetPan needs no place in the world.
    alSourcei(_source, AL_SOURCE_RELATIVE, AL_TRUE);
}

Voice::~Voice() {
    if (!_source)
        return;
    // The buffer stays with the clip, which _clip holds until the source using it is gone.
    alSourceStop(_source);
    alDeleteSources(1, &_source);
}

void Voice::Play() {
    if (_source)
        alSourcePlay(_source);
}

void Voice::Stop() {
    if (_source)
        alSourceStop(_source);
}

bool Voice::IsPlaying() const {
    // Without a source this stays 0, so the voice counts as ended and SoundPlayer drops it.
    ALint state = 0;
    if (_source)
        alGetSourcei(_source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

void Voice::SetVolume(float volume) {
    if (_source)
        alSourcef(_source, AL_GAIN, std::clamp(volume, 0.0f, 1.0f));
}

void Voice::SetPitch(float pitch) {
    // OpenAL takes only pitches above 0.
    if (_source)
        alSourcef(_source, AL_PITCH, std::max(pitch, 0.01f));
}

void Voice::SetLoops(bool loops) {
    if (_source)
        alSourcei(_source, AL_LOOPING, loops);
}

void Voice::SetPan(float pan) {
    const float side = std::clamp(pan, -1.0f, 1.0f);
    // The point lies on a half circle of radius 1 before the listener: 0.6 gives (0.6, 0, -0.8).
    // The clamp keeps the root from a negative number.
    if (_source)
        alSource3f(_source, AL_POSITION, side, 0, -std::sqrt(1 - side * side));
}

float Voice::Time() const {
    float seconds = 0;
    if (_source)
        alGetSourcef(_source, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void Voice::SetTime(float seconds) {
    if (_source)
        alSourcef(_source, AL_SEC_OFFSET, seconds);
}
}
