/*
 * Decodes an MP4 film with FFmpeg on a detached thread and hands pictures and sound over through
 * two queues. The thread opens the film, reads packet after packet, and turns what the decoders
 * give into RGBA pictures and 16-bit stereo samples. It sleeps while a queue is full, and taking a
 * piece wakes it. The state between them is owned by both sides, so the reader can be destroyed
 * while the thread still hangs in a network call. An exception on the thread ends the film and
 * becomes the text of its error.
 */
#include "engine/film/FilmReader.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace engine {

// What the thread and its reader tell each other.
struct FilmReader::Shared {
    // Guards the queues, SoundAhead, Error and IsRead. IsLeft is atomic because the thread also
    // looks at it without the lock, between packets and while FFmpeg blocks.
    std::mutex Mutex;
    std::condition_variable IsTaken;
    std::deque<FilmPicture> Pictures;
    std::deque<FilmSound> Sounds;
    double SoundAhead = 0;  // seconds of those
    std::string Error;
    bool IsRead = false;
    std::atomic<bool> IsLeft = false;  // nobody wants the film any more

    void Add(FilmPicture picture) {
        std::unique_lock lock(Mutex);
        WaitForRoom(lock);
        Pictures.push_back(std::move(picture));
    }
    void Add(FilmSound sound) {
        std::unique_lock lock(Mutex);
        WaitForRoom(lock);
        SoundAhead += sound.Length();
        Sounds.push_back(std::move(sound));
    }
    void End(std::string error) {
        const std::lock_guard lock(Mutex);
        Error = std::move(error);
        IsRead = true;
    }

private:
    // One full queue holds up both kinds, since one thread decodes them. The limits are tested
    // before a piece is added, so the last may exceed them: at 0.79 seconds another 0.02 still go
    // in, and the next piece waits. Once the reader is gone it returns at once, so that the thread
    // can end.
    void WaitForRoom(std::unique_lock<std::mutex>& lock) {
        constexpr std::size_t MostPictures = 8;
        constexpr double MostSound = 0.8;
        IsTaken.wait(lock, [&] { return IsLeft || (Pictures.size() < MostPictures && SoundAhead < MostSound); });
    }
};

namespace {
constexpr int MostPixels = 1'920 * 1'200;  // of a picture

struct Free {
    void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

// Hands results from zero up through, so that calls which return a count can be wrapped as well.
int Check(int result) {
    if (result >= 0)
        return result;
    char reason[AV_ERROR_MAX_STRING_SIZE];
    throw std::runtime_error(av_make_error_string(reason, sizeof reason, result));
}

// Decodes one track of a film. Films without sound have none.
struct Track {
    int Index = -1;
    Owned<AVCodecContext> Codec;

    // Without a stream or a decoder for it, Codec stays null and Index stays -1, which matches no
    // packet. Film refuses a missing picture track but plays on without sound.
    Track(AVFormatContext& film, AVMediaType kind) {
        const AVCodec* decoder = nullptr;
        const int index = av_find_best_stream(&film, kind, -1, -1, &decoder, 0);
        if (index < 0 || !decoder)
            return;
        Codec.reset(avcodec_alloc_context3(decoder));
        Check(avcodec_parameters_to_context(Codec.get(), film.streams[index]->codecpar));
        // Holds while decoding too, when a later picture announces another size than the file did.
        Codec->max_pixels = MostPixels;
        Codec->pkt_timebase = film.streams[index]->time_base;
        Check(avcodec_open2(Codec.get(), decoder, nullptr));
        Index = index;
    }

    double TimeOf(const AVFrame& frame) const {
        return static_cast<double>(frame.best_effort_timestamp) * av_q2d(Codec->pkt_timebase);
    }
};

class Film {
public:
    Film(const std::string& address, FilmReader::Shared& to)
        : _to(to), _file(Open(address)), _pictures(*_file, AVMEDIA_TYPE_VIDEO), _sound(*_file, AVMEDIA_TYPE_AUDIO) {
        if (!_pictures.Codec)
            throw std::runtime_error("it has no pictures");
        // Divides instead of multiplying, so that huge sizes can't overflow. At a height of 1,200
        // the widest is 1,920; at 1,201 it is 1,918. The maximum avoids a division by zero.
        if (_pictures.Codec->width > MostPixels / std::max(_pictures.Codec->height, 1))
            throw std::runtime_error("its pictures are too large");
    }
    ~Film() { sws_freeContext(_scaler); }

    void Read() {
        const Owned<AVPacket> packet(av_packet_alloc());
        while (!_to.IsLeft) {
            const int result = av_read_frame(_file.get(), packet.get());
            if (result != AVERROR_EOF)
                Check(result);
            const bool isEnd = result == AVERROR_EOF;  // then both give what they still hold
            _lastBytes = Clock::now();
            if (isEnd || packet->stream_index == _pictures.Index)
                Decode(_pictures, isEnd ? nullptr : packet.get(), [this] { AddPicture(); });
            // At the end this is reached without a matching packet, so the codec must be asked
            // for: a silent film has none.
            if (_sound.Codec && (isEnd || packet->stream_index == _sound.Index))
                Decode(_sound, isEnd ? nullptr : packet.get(), [this] { AddSound(); });
            av_packet_unref(packet.get());
            if (isEnd)
                return;
        }
    }

private:
    using Clock = std::chrono::steady_clock;

    AVFormatContext* Open(const std::string& address) {
        // Allocated beforehand so that the callback is in place while the connection is made. If
        // opening fails, FFmpeg frees this context itself, so Check may throw without a leak.
        AVFormatContext* file = avformat_alloc_context();
        file->interrupt_callback = {[](void* film) { return static_cast<int>(static_cast<Film*>(film)->IsInVain()); },
                                    this};
        AVDictionary* options = nullptr;
        av_dict_set(&options, "format_whitelist", "mp4", 0);  // others can lead to further files
        av_dict_set(&options, "protocol_whitelist", "file,http,https,tcp,tls", 0);
        const int result = avformat_open_input(&file, address.c_str(), nullptr, &options);
        av_dict_free(&options);
        Check(result);
        return file;
    }

    // FFmpeg asks this while it blocks, and gives up on true. Nothing renews _lastBytes during
    // Open, so opening gets ten seconds in all. Decode renews it after each piece, since a paused
    // player can hold the thread in Add for longer than that.
    bool IsInVain() const {
        constexpr auto LongestSilence = std::chrono::seconds(10);
        return _to.IsLeft || Clock::now() - _lastBytes > LongestSilence;
    }

    // Feeds one packet and takes all the frames that are ready, until the decoder wants more input
    // or has ended; a null packet makes it give out the rest. Packets that it refuses are skipped.
    // The count of them is common to both tracks and returns to zero when a frame comes out; the
    // 101st refusal throws.
    template <class Take>
    void Decode(Track& track, const AVPacket* packet, Take take) {
        constexpr int MostDamaged = 100;  // packets in a row
        if (avcodec_send_packet(track.Codec.get(), packet) < 0 && ++_damaged > MostDamaged)
            throw std::runtime_error("it is damaged");
        while (avcodec_receive_frame(track.Codec.get(), _frame.get()) >= 0) {
            _damaged = 0;
            take();
            _lastBytes = Clock::now();  // there may have been no room for long
        }
    }

    void AddPicture() {
        constexpr double LongestGap = 10;
        constexpr int Bytes = 4;
        const AVCodecContext& codec = *_pictures.Codec;
        if (_width == 0) {
            _width = codec.width;
            _height = codec.height;
        }
        FilmPicture picture{.Time = _pictures.TimeOf(*_frame), .Width = _width, .Height = _height};
        // The negated comparison also refuses a time that is not a number. A frame without a
        // timestamp gets a hugely negative time and ends here too. As _lastPicture starts at zero,
        // the first picture must come within ten seconds of the beginning.
        if (!(std::abs(picture.Time - _lastPicture) < LongestGap))
            throw std::runtime_error("its pictures don't follow each other");
        _lastPicture = picture.Time;

        // Gives the same scaler back while size and format stay, and otherwise frees it and makes
        // another, so the result must replace the old pointer each time.
        _scaler =
            sws_getCachedContext(_scaler, _frame->width, _frame->height, static_cast<AVPixelFormat>(_frame->format),
                                 _width, _height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!_scaler)
            throw std::runtime_error("its pictures can't be read");
        // The scaler writes a little beyond the end of each row.
        const int row = (_width + 31) / 32 * 32 * Bytes;
        // A width of 1,918 is rounded up to 1,920 pixels, 7,680 bytes a row. The additional row
        // takes what is written past the last one.
        _rows.resize(static_cast<std::size_t>(row) * static_cast<std::size_t>(_height + 1));
        std::uint8_t* const rows[] = {_rows.data()};
        Check(sws_scale(_scaler, _frame->data, _frame->linesize, 0, _frame->height, rows, &row));
        const auto used = static_cast<std::size_t>(_width) * Bytes;
        picture.Pixels.resize(used * static_cast<std::size_t>(_height));
        // Leaves out the padding and turns the picture over: with three rows of 8 bytes, row 0
        // goes to byte 16 and row 2 to byte 0.
        for (std::size_t y = 0; y < static_cast<std::size_t>(_height); ++y)  // textures begin at the bottom
            std::memcpy(&picture.Pixels[picture.Pixels.size() - (y + 1) * used],
                        &_rows[y * static_cast<std::size_t>(row)], used);
        _to.Add(std::move(picture));
    }

    void AddSound() {
        if (!_resampler) {
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            SwrContext* resampler = nullptr;
            Check(swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_S16, FilmSound::Rate, &_frame->ch_layout,
                                      static_cast<AVSampleFormat>(_frame->format), _frame->sample_rate, 0, nullptr));
            // Owned before it is initialised, so that it is freed if that fails.
            _resampler.reset(resampler);
            Check(swr_init(resampler));
        }
        FilmSound sound{.Time = _sound.TimeOf(*_frame)};
        // An upper bound, counted per channel: 1,024 samples at 48,000 Hz become about 941 at
        // 44,100. The buffer is made for the bound and then cut to what was really converted.
        const int most = Check(swr_get_out_samples(_resampler.get(), _frame->nb_samples));
        sound.Samples.resize(static_cast<std::size_t>(most) * FilmSound::Channels);
        auto* samples = reinterpret_cast<std::uint8_t*>(sound.Samples.data());
        const int count =
            Check(swr_convert(_resampler.get(), &samples, most, const_cast<const std::uint8_t**>(_frame->extended_data),
                              _frame->nb_samples));
        sound.Samples.resize(static_cast<std::size_t>(count) * FilmSound::Channels);
        _to.Add(std::move(sound));
    }

    // The order matters: Open runs while _file is made, and its callback reads _to and _lastBytes,
    // so both must come before it. The tracks are opened from the file and follow it.
    FilmReader::Shared& _to;
    Clock::time_point _lastBytes = Clock::now();
    const Owned<AVFormatContext> _file;
    Track _pictures, _sound;
    const Owned<AVFrame> _frame{av_frame_alloc()};
    SwsContext* _scaler = nullptr;
    Owned<SwrContext> _resampler;
    std::vector<std::uint8_t> _rows;
    int _width = 0, _height = 0;  // of the first picture; all others take its size
    double _lastPicture = 0;
    int _damaged = 0;
};
}

FilmReader::FilmReader(std::string address) : _shared(std::make_shared<Shared>()) {
    av_log_set_level(AV_LOG_QUIET);  // who shows the film says what is wrong with it
    // It may hang in the look-up of an address, so nobody waits for its end.
    std::thread([shared = _shared, address = std::move(address)] {
        std::string error;
        // An exception that left the thread would end the whole program.
        try {
            Film(address, *shared).Read();
        } catch (const std::exception& exception) {
            error = exception.what();
        }
        shared->End(std::move(error));
    }).detach();
}

FilmReader::~FilmReader() {
    {
        // Under the lock, so that the thread can't test its condition just before the change and
        // fall asleep just after the wake-up.
        const std::lock_guard lock(_shared->Mutex);
        _shared->IsLeft = true;
    }
    _shared->IsTaken.notify_one();
}

// Drops what is overdue and returns the last picture that is due: of 1.00, 1.04 and 1.08 at time
// 1.05 it returns the second and leaves the third. With none due, the queue stays as it is.
std::optional<FilmPicture> FilmReader::TakePicture(double time) {
    std::optional<FilmPicture> due;
    const std::lock_guard lock(_shared->Mutex);
    auto& pictures = _shared->Pictures;
    for (; !pictures.empty() && pictures.front().Time <= time; pictures.pop_front())
        due = std::move(pictures.front());
    _shared->IsTaken.notify_one();
    return due;
}

std::optional<FilmSound> FilmReader::TakeSound() {
    const std::lock_guard lock(_shared->Mutex);
    if (_shared->Sounds.empty())
        return std::nullopt;
    FilmSound sound = std::move(_shared->Sounds.front());
    _shared->Sounds.pop_front();
    // Set to zero with the last piece, so that rounding errors don't add up over a long film.
    _shared->SoundAhead = _shared->Sounds.empty() ? 0 : _shared->SoundAhead - sound.Length();
    _shared->IsTaken.notify_one();
    return sound;
}

bool FilmReader::HasPictures() const {
    const std::lock_guard lock(_shared->Mutex);
    return !_shared->Pictures.empty();
}

// The thread sets this after it has queued its last piece, together with the error. Once it is
// true, the queues can only shrink.
bool FilmReader::IsRead() const {
    const std::lock_guard lock(_shared->Mutex);
    return _shared->IsRead;
}

std::string FilmReader::Error() const {
    const std::lock_guard lock(_shared->Mutex);
    return _shared->Error;
}
}
