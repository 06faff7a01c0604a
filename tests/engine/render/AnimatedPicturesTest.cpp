/*
 * Writes small animated PNGs, looks into their raw chunks and reads them back. Still, cut-off and
 * meaningless data go through the same reader, which must give one frame, a few or none.
 */
#include "engine/render/AnimatedPictures.h"

#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"

using namespace engine;

namespace {
std::shared_ptr<Texture> Sheet(Pixel colour) {
    const auto sheet = std::make_shared<Texture>(2, 2);
    sheet->Fill(colour);
    return sheet;
}

// The data of all chunks of a type; each begins behind its length and name.
std::vector<std::string> ChunksNamed(const std::string& png, std::string_view type) {
    std::vector<std::string> found;
    // Skips the signature of 8 bytes. A chunk has 4 bytes of length, highest first, 4 of name, its
    // data and 4 of checksum, hence the step of 12 + length.
    for (std::size_t at = 8; at + 8 < png.size();) {
        std::size_t length = 0;
        for (int i = 0; i < 4; ++i)
            length = length << 8 | static_cast<unsigned char>(png[at + static_cast<std::size_t>(i)]);
        if (png.substr(at + 4, 4) == type)
            found.push_back(png.substr(at + 8, length));
        at += 12 + length;
    }
    return found;
}
}

TEST(AnimatedPictures, CountTheirFramesAndTellHowLongEachIsSeen) {
    const std::vector frames{Sheet({255, 0, 0, 255}), Sheet({0, 255, 0, 255}), Sheet({0, 0, 255, 128})};
    const std::string png = WriteAnimatedPng(frames, 0.35f);
    // Three frames, and 0 for the number of rounds, which in this format means without end.
    EXPECT_EQ(ChunksNamed(png, "acTL"), std::vector{std::string("\0\0\0\3\0\0\0\0", 8)});
    const auto controls = ChunksNamed(png, "fcTL");
    ASSERT_EQ(controls.size(), 3u);
    // Number, size and place; 7/20 of a second.
    EXPECT_EQ(controls[1], std::string("\0\0\0\1\0\0\0\2\0\0\0\2\0\0\0\0\0\0\0\0\0\7\0\24\1\0", 26));
    // Controls and later picture data share one count: control 0, control 1, data 2, control 3.
    // The first frame's data is an ordinary IDAT without a number.
    EXPECT_EQ(controls[2][3], 3) << "the picture data between them has a number, too";

    const auto read = ReadAnimatedPicture(png);
    ASSERT_EQ(read.size(), 3u);
    EXPECT_FLOAT_EQ(read[0].Seconds, 0.35f);
    EXPECT_EQ(read[2].Picture->At(1, 1), (Pixel{0, 0, 255, 128}));
    EXPECT_EQ(ReadPicture(png)->At(0, 0), (Pixel{255, 0, 0, 255})) << "others see the first frame";
}

TEST(AnimatedPictures, MayBeStillOrDamaged) {
    const std::string still = WritePng(*Sheet({1, 2, 3, 255}));
    ASSERT_EQ(ReadAnimatedPicture(still).size(), 1u);
    EXPECT_EQ(ReadAnimatedPicture(still)[0].Seconds, 0);
    EXPECT_TRUE(ReadAnimatedPicture("no picture").empty());
    const std::string png = WriteAnimatedPng(std::vector{Sheet({}), Sheet({}), Sheet({})}, 1);
    // Cuts at every seventh byte, in the middle of chunks too; a damaged file may lose frames but
    // not gain any.
    for (std::size_t length = 0; length < png.size(); length += 7)
        EXPECT_LE(ReadAnimatedPicture(png.substr(0, length)).size(), 3u);
}
