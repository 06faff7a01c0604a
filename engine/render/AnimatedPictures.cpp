/*
 * Reads an animated PNG into full-size textures with their times, and writes textures out as one.
 * Both ways lean on the code for still pictures: reading repacks a frame's chunks into a small PNG
 * of its own for ReadPicture, and writing takes apart what WritePng gives and strings the pieces
 * together with animation chunks between them. Input that isn't an animation within the limits
 * goes to ReadPicture whole and comes back as one frame with time 0.
 */
#include "engine/render/AnimatedPictures.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <ctime>
#include <optional>
#include <utility>

#include <zlib.h>

#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {
constexpr std::string_view Signature = "\x89PNG\r\n\x1a\n";
constexpr std::size_t MostFrames = 200;  // pictures come from other players too

std::string Big(std::uint32_t value, int bytes = 4) {
    std::string text;
    for (int i = bytes - 1; i >= 0; --i)
        text += static_cast<char>(value >> (i * 8) & 255);
    return text;
}

std::uint32_t ReadBig(std::string_view bytes, std::size_t at, int count = 4) {
    std::uint32_t value = 0;
    for (int i = 0; i < count; ++i)
        value = value << 8 | static_cast<std::uint8_t>(bytes[at + static_cast<std::size_t>(i)]);
    return value;
}

struct Chunk {
    std::string_view Type;
    std::string_view Data;
};

// The chunks are views into `png`, which must outlive them. A chunk whose length runs past the end
// stops the walk, and those before it are kept. Checksums aren't compared here.
std::vector<Chunk> ChunksOf(std::string_view png) {
    constexpr std::size_t Around = 12;  // length, type and checksum
    std::vector<Chunk> chunks;
    for (std::size_t at = Signature.size(); at + Around <= png.size();) {
        const std::size_t length = ReadBig(png, at);
        if (length > png.size() - at - Around)
            break;
        chunks.push_back({png.substr(at + 4, 4), png.substr(at + 8, length)});
        at += Around + length;
    }
    return chunks;
}

void Add(std::string& png, std::string_view type, std::string_view data) {
    // The checksum covers the type and the data but not the length, so these two are joined first.
    const std::string body = std::string(type).append(data);
    png += Big(static_cast<std::uint32_t>(data.size())) + body;
    png += Big(static_cast<std::uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(body.data()), static_cast<uInt>(body.size()))));
}

// What a frame's header says; its picture data follows in chunks of its own.
struct FrameHeader {
    std::uint32_t Width, Height, Left, Top;
    float Seconds;

    static std::optional<FrameHeader> Read(std::string_view data) {
        constexpr std::size_t Size = 26;
        if (data.size() < Size)
            return {};
        // The time is a fraction of a second, and a divisor of 0 stands for 100: 5 over 0 gives
        // 0.05 s.
        const auto up = static_cast<float>(ReadBig(data, 20, 2)), down = static_cast<float>(ReadBig(data, 22, 2));
        return FrameHeader{ReadBig(data, 4), ReadBig(data, 8), ReadBig(data, 12), ReadBig(data, 16),
                           up / (down > 0 ? down : 100)};
    }
};

// Its place in the whole picture counts rows from the top.
std::shared_ptr<Texture> PlaceFrame(const Texture& frame, const FrameHeader& header, int width, int height) {
    const auto whole = std::make_shared<Texture>(width, height);
    whole->Fill({0, 0, 0, 0});
    const int left = static_cast<int>(header.Left);
    // Texture rows count from the bottom: in a picture 100 high, a frame with Top 10 and Height 30
    // begins at row 100 - 40 = 60.
    const int bottom = height - static_cast<int>(header.Top + header.Height);
    for (int y = 0; y < frame.Height(); ++y)
        for (int x = 0; x < frame.Width(); ++x)
            whole->Set(left + x, bottom + y, frame.At(x, y));
    whole->Changed();
    return whole;
}

std::string FrameControl(std::uint32_t& number, const Texture& size, float seconds) {
    // Finds the largest divisor to shorten the fraction: 0.1 s is 10 hundredths, divisible by 10,
    // and is written as 1/10; 0.03 s stays 3/100. The list ends with 1, so a divisor is found.
    const auto hundredths = static_cast<std::uint32_t>(std::nearbyint(seconds * 100));
    std::uint32_t divisor = 1;
    for (const std::uint32_t candidate : {100, 50, 25, 10, 5, 4, 2, 1})
        if (hundredths % candidate == 0) {
            divisor = candidate;
            break;
        }
    // The length is given because the zero byte would otherwise end the view after one character.
    constexpr std::string_view ToBackgroundAndOverwriting("\1\0", 2);
    return Big(number++) + Big(static_cast<std::uint32_t>(size.Width())) +
           Big(static_cast<std::uint32_t>(size.Height())) + Big(0) + Big(0) + Big(hundredths / divisor, 2) +
           Big(100 / divisor, 2) + std::string(ToBackgroundAndOverwriting);
}

std::string LocalTime() {
    const std::time_t now = std::time(nullptr);
    std::tm at{};
    localtime_r(&now, &at);
    std::string text = Big(static_cast<std::uint32_t>(at.tm_year + 1900), 2);
    for (const int part : {at.tm_mon + 1, at.tm_mday, at.tm_hour, at.tm_min, at.tm_sec})
        text += static_cast<char>(part);
    return text;
}
}

std::vector<PictureFrame> ReadAnimatedPicture(std::string_view bytes, unsigned mostPixels) {
    const std::vector<Chunk> chunks = bytes.starts_with(Signature) ? ChunksOf(bytes) : std::vector<Chunk>();
    const auto still = [bytes, mostPixels] {
        const auto picture = ReadPicture(bytes, mostPixels);
        return picture ? std::vector{PictureFrame{picture, 0}} : std::vector<PictureFrame>();
    };
    constexpr std::size_t HeaderSize = 13;
    if (chunks.empty() || chunks[0].Type != "IHDR" || chunks[0].Data.size() != HeaderSize)
        return still();
    const std::uint32_t width = ReadBig(chunks[0].Data, 0), height = ReadBig(chunks[0].Data, 4);

    std::string common;  // what each frame needs to be a picture of its own
    std::vector<std::pair<FrameHeader, std::string>> frames;
    bool isAnimated = false;
    for (const Chunk& chunk : chunks) {
        isAnimated |= chunk.Type == "acTL";
        if (chunk.Type == "fcTL") {
            const auto header = FrameHeader::Read(chunk.Data);
            // Comparing sizes first keeps the unsigned subtractions from wrapping around.
            // PlaceFrame relies on this check to stay within the whole picture.
            const bool isInside = header && header->Width <= width && header->Left <= width - header->Width &&
                                  header->Height <= height && header->Top <= height - header->Height;
            // Ends the reading of chunks altogether; the frames gathered so far are still used.
            if (!isInside || frames.size() == MostFrames)
                break;
            frames.emplace_back(*header, std::string());
        } else if (chunk.Type == "IDAT" && !frames.empty()) {
            // Picture data ahead of the first frame header belongs to a still for plain readers
            // and is left out by the test above.
            Add(frames.back().second, "IDAT", chunk.Data);
        } else if (chunk.Type == "fdAT" && !frames.empty() && chunk.Data.size() > 4) {
            Add(frames.back().second, "IDAT", chunk.Data.substr(4));  // behind its number
        } else if (chunk.Type == "PLTE" || chunk.Type == "tRNS") {
            Add(common, chunk.Type, chunk.Data);
        }
    }
    // Counted in 64 bits, since the sizes come from the file. All frames together may have 64 <<
    // 20 pixels: at 1024 by 1024 that allows 64 frames, and 65 fall back to the still.
    if (!isAnimated || frames.empty() || std::uint64_t{width} * height > mostPixels ||
        static_cast<std::uint64_t>(width) * height * frames.size() > (64u << 20))
        return still();

    std::vector<PictureFrame> pictures;
    for (const auto& [header, data] : frames) {
        std::string png(Signature);
        // The frame's own size replaces the first eight bytes; the remaining five, which tell the
        // pixel format, hold for all frames.
        Add(png, "IHDR", Big(header.Width) + Big(header.Height) + std::string(chunks[0].Data.substr(8)));
        png += common + data;
        Add(png, "IEND", {});
        if (const auto picture = ReadPicture(png, mostPixels))
            pictures.push_back(
                {PlaceFrame(*picture, header, static_cast<int>(width), static_cast<int>(height)), header.Seconds});
    }
    return pictures;
}

std::string WriteAnimatedPng(std::span<const std::shared_ptr<Texture>> frames, float seconds) {
    if (frames.empty())
        return {};
    std::string png(Signature);
    std::uint32_t number = 0;  // counts the chunks of the animation
    for (const std::shared_ptr<Texture>& frame : frames) {
        const std::string own = WritePng(*frame);
        // The numbers run on through frame headers and later picture data: two frames of one IDAT
        // each give fcTL 0, IDAT, fcTL 1, fdAT 2. The picture header and palette come from the
        // first frame, so the others must share its pixel format and fit its size.
        const bool isFirst = number == 0;
        bool hasHeader = false;
        for (const Chunk& chunk : ChunksOf(own)) {
            if (chunk.Type == "IDAT") {
                if (!std::exchange(hasHeader, true)) {
                    if (isFirst)
                        Add(png, "tIME", LocalTime());
                    Add(png, "fcTL", FrameControl(number, *frame, seconds));
                }
                if (isFirst)
                    Add(png, "IDAT", chunk.Data);
                else
                    Add(png, "fdAT", Big(number++) + std::string(chunk.Data));
            } else if (isFirst && chunk.Type != "IEND") {
                Add(png, chunk.Type, chunk.Data);
                if (chunk.Type == "IHDR")
                    Add(png, "acTL", Big(static_cast<std::uint32_t>(frames.size())) + Big(0));
            }
        }
    }
    Add(png, "IEND", {});
    return png;
}
}
