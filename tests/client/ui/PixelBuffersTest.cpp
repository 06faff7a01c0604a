/*
 * Feeds tiny hand-made textures and pixel buffers to the UI's picture helpers and compares single
 * pixels with values worked out by hand. Buffers are stored row by row, so the pixel at x, y has
 * the index x + y * width.
 */
#include "ui/PixelBuffers.h"

#include <gtest/gtest.h>

namespace {

using engine::Pixel;
using engine::Rect;
using engine::Texture;
using UIUtility::PixelBuffer;

constexpr Pixel Clear{0, 0, 0, 0}, Red{255, 0, 0, 255};

TEST(PixelBuffers, AreaColorIsAnAverageWithoutTheColorOfClearPixels) {
    Texture texture(2, 1);
    texture.Set(0, 0, Red);
    texture.Set(1, 0, Clear);
    // Alpha is the plain average, 255 / 2 rounded up to 128. The clear pixel has no say in the
    // colour, or the red would be darkened.
    EXPECT_EQ(UIUtility::GetTextureAreaColor(texture, {0, 0, 2, 1}), (Pixel{255, 0, 0, 128}));
    texture.Set(0, 0, {50, 50, 50, 255});
    texture.Set(1, 0, {150, 150, 150, 255});
    // The area starts in the middle of the first pixel and ends in the middle of the second, so
    // both weigh the same: (50 + 150) / 2 = 100.
    EXPECT_EQ(UIUtility::GetTextureAreaColor(texture, {0.5f, 0, 1, 1}), (Pixel{100, 100, 100, 255}));
}

TEST(PixelBuffers, AWidePictureStandsInTheMiddleOfASquare) {
    Texture texture(100, 50);
    texture.Fill({0, 0, 255, 255});
    // Only the last row is red, which shows where the picture ends in the result.
    for (int x = 0; x < 100; ++x)
        texture.Set(x, 49, Red);
    // Scaled by ten, the picture fills 5 of 10 rows and starts at 2.5. Row 7 reads (7 - 2.5) * 10
    // = 45, still blue; row 8 would read 55 and is held at the last row, 49.
    const PixelBuffer pixels = UIUtility::ResizeTexturePixels(texture, 10, 10);
    ASSERT_EQ(pixels.size(), 100u);
    EXPECT_EQ(pixels[0], (Pixel{0, 0, 255, 255}));
    EXPECT_EQ(pixels[70], (Pixel{0, 0, 255, 255})) << "row 45 of the picture";
    EXPECT_EQ(pixels[80], Red) << "above it, its edge goes on";
    EXPECT_EQ(pixels[99], Red);
}

TEST(PixelBuffers, SpaceAroundAPictureIsCutOff) {
    PixelBuffer pixels(10 * 8, Clear);
    // The pixel at 3, 4 of a 10 x 8 buffer. Its place comes back as shares of the old size: 3 /
    // 10, 4 / 8 and a width of 1 / 10.
    pixels[3 + 4 * 10] = Red;
    int width = 10, height = 8;
    Rect place;
    EXPECT_EQ(UIUtility::RemoveSpace(pixels, width, height, place), PixelBuffer{Red});
    EXPECT_EQ(std::pair(width, height), std::pair(1, 1));
    EXPECT_FLOAT_EQ(place.X, 0.3f);
    EXPECT_FLOAT_EQ(place.Y, 0.5f);
    EXPECT_FLOAT_EQ(place.Width, 0.1f);

    // With nothing to keep, one clear pixel remains, so callers never get an empty buffer or a
    // size of zero.
    for (const int size : {1, 5}) {
        width = height = size;
        EXPECT_EQ(
            UIUtility::RemoveSpace(PixelBuffer(static_cast<std::size_t>(size * size), Clear), width, height, place),
            PixelBuffer{Clear});
        EXPECT_EQ(std::pair(width, height), std::pair(1, 1));
    }
}

TEST(PixelBuffers, ColorsAreOrderedByHue) {
    const engine::Color red{1, 0, 0, 1}, green{0, 1, 0, 1};
    EXPECT_EQ(UIUtility::ColorComparison(red, red), 0);
    EXPECT_LT(UIUtility::ColorComparison(red, green), 0);
    // Hue 0.2 falls into an odd bucket: bright ones come first.
    const engine::Color bright{1, 0.0033f, 0, 1}, dark{0.3f, 0.001f, 0, 1};
    EXPECT_LT(UIUtility::ColorComparison(bright, dark), 0);
}
}
