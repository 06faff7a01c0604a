/*
 * Decodes sound files into 16-bit samples and encodes them as Ogg Vorbis, through libsndfile. The
 * library sees no real file: Memory gives it callbacks that work on a string. A clip may also own
 * an OpenAL buffer, which passes on when the clip is moved and is deleted with its last owner.
 */
#include "engine/sound/SoundClip.h"

#include <cstring>
#include <memory>
#include <stdexcept>

#include <AL/al.h>
#include <sndfile.h>

#include "engine/assets/AssetTypes.h"

namespace engine {
namespace {
const AssetLoader<SoundClip> Loader("sound", {".ogg", ".wav", ".flac"}, [](AssetFile file) {
    return std::make_shared<SoundClip>(SoundClip::Read(file.Bytes));
});

// A file in memory, as the library wants to read and write it.
struct Memory {
    std::string Bytes;
    sf_count_t At = 0;

    static Memory& Of(void* self) { return *static_cast<Memory*>(self); }
    sf_count_t Size() const { return static_cast<sf_count_t>(Bytes.size()); }

    // The callbacks go by position: length, seek, read, write, tell. The library passes each the
    // Memory given to sf_open_virtual as `self`.
    static SF_VIRTUAL_IO Calls() {
        return {[](void* self) { return Of(self).Size(); },
                [](sf_count_t offset, int whence, void* self) {
                    Memory& file = Of(self);
                    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? file.At : file.Size();
                    // At stays between 0 and the size, so the read below never gets a negative
                    // count.
                    return file.At = std::clamp<sf_count_t>(from + offset, 0, file.Size());
                },
                [](void* to, sf_count_t count, void* self) {
                    Memory& file = Of(self);
                    // At the end fewer bytes are given, down to 0.
                    count = std::min(count, file.Size() - file.At);
                    std::memcpy(to, file.Bytes.data() + file.At, static_cast<std::size_t>(count));
                    file.At += count;
                    return count;
                },
                [](const void* from, sf_count_t count, void* self) {
                    Memory& file = Of(self);
                    // Grows only when writing passes the end: with 100 bytes, 20 written at 90
                    // make 110, but 20 at 10 leave 100. So the library can go back and overwrite.
                    file.Bytes.resize(static_cast<std::size_t>(std::max(file.Size(), file.At + count)));
                    std::memcpy(file.Bytes.data() + file.At, from, static_cast<std::size_t>(count));
                    file.At += count;
                    return count;
                },
                [](void* self) { return Of(self).At; }};
    }
};

using Handle = std::unique_ptr<SNDFILE, int (*)(SNDFILE*)>;

// 43,200,000 frames, whatever the rate; in stereo that is about 173 MB of samples.
constexpr sf_count_t LongestSound = 48'000 * 60 * 15;  // a broken file may claim any length
}

SoundClip SoundClip::Read(std::string_view bytes) {
    Memory memory{std::string(bytes)};
    SF_VIRTUAL_IO calls = Memory::Calls();
    SF_INFO info{};
    // Closes the file on every way out. It is declared after memory and calls, so it goes before
    // them.
    const Handle file(sf_open_virtual(&calls, SFM_READ, &info, &memory), &sf_close);
    if (!file)
        throw std::runtime_error(sf_strerror(nullptr));
    // Checked before the samples get their room, as that is sized by what the file claims.
    if (info.channels < 1 || info.channels > 2 || info.frames > LongestSound)
        throw std::runtime_error("a sound has one or two channels and lasts at most 15 minutes");
    SoundClip clip;
    clip.Rate = info.samplerate;
    clip.Channels = info.channels;
    clip.Samples.resize(static_cast<std::size_t>(info.frames * info.channels));
    const sf_count_t read = sf_readf_short(file.get(), clip.Samples.data(), info.frames);
    // Cut to what was really decoded: if a stereo file claims 1000 frames and yields 900, 1800
    // samples stay.
    clip.Samples.resize(static_cast<std::size_t>(read * info.channels));
    return clip;
}

std::string SoundClip::WriteOgg() const {
    Memory memory;
    SF_VIRTUAL_IO calls = Memory::Calls();
    SF_INFO info{.samplerate = Rate, .channels = Channels, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    {
        // The block closes the file before Bytes is taken, since closing writes the rest of the
        // stream.
        const Handle file(sf_open_virtual(&calls, SFM_WRITE, &info, &memory), &sf_close);
        if (!file)
            throw std::runtime_error(sf_strerror(nullptr));
        // The encoder needs much of the stack for long pieces.
        constexpr sf_count_t Piece = 4096;
        const sf_count_t frames = static_cast<sf_count_t>(Samples.size()) / Channels;
        // 10000 frames go as 4096, 4096 and 1808.
        for (sf_count_t at = 0; at < frames; at += Piece)
            sf_writef_short(file.get(), Samples.data() + at * Channels, std::min(Piece, frames - at));
    }
    // A member of a local is not moved by itself; without std::move the bytes would be copied.
    return std::move(memory.Bytes);
}

float SoundClip::Length() const {
    // The larger count is used, so the length holds even when Samples has fewer than were heard.
    // In stereo at 44100, 88200 samples last one second.
    const std::size_t samples = std::max(Samples.size(), _heardSamples);
    return Rate > 0 ? static_cast<float>(samples / static_cast<std::size_t>(Channels)) / static_cast<float>(Rate) : 0;
}

// The other clip is left with buffer 0, so only one destructor deletes it.
SoundClip::SoundClip(SoundClip&& other) noexcept
    : Rate(other.Rate),
      Channels(other.Channels),
      Samples(std::move(other.Samples)),
      IsOnlyHeard(other.IsOnlyHeard),
      _buffer(std::exchange(other._buffer, 0)),
      _heardSamples(other._heardSamples) {}

SoundClip::~SoundClip() {
    // A clip without a buffer does not call OpenAL, which needs a current context.
    if (_buffer)
        alDeleteBuffers(1, &_buffer);
}
}
