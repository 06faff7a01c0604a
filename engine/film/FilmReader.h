#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct FilmPicture {
    double Time = 0;  // seconds from the beginning
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Pixels;  // as those of a texture
};

struct FilmSound {
    static constexpr int Channels = 2;
    static constexpr int Rate = 44'100;

    double Time = 0;
    std::vector<std::int16_t> Samples;  // left and right in turn

    double Length() const { return static_cast<double>(Samples.size()) / Channels / Rate; }
};

// Reads an MP4 film on a thread of its own, from a file or while it comes over the network. It keeps less than a second
// ahead of whoever takes the pieces, however long the film is.
class FilmReader {
public:
    explicit FilmReader(std::string address);
    ~FilmReader();  // doesn't wait for the network
    FilmReader(const FilmReader&) = delete;
    FilmReader& operator=(const FilmReader&) = delete;

    // The picture to be seen from that time on, if it is another one than before. Those that it is too late for are
    // left out.
    std::optional<FilmPicture> TakePicture(double time);
    std::optional<FilmSound> TakeSound();

    bool HasPictures() const;   // to be taken now or later
    bool IsRead() const;        // nothing comes any more
    std::string Error() const;  // what ended it too early; empty for none

    struct Shared;

private:
    const std::shared_ptr<Shared> _shared;  // with the thread
};
}
