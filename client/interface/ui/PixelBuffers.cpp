/*
 * Samples textures into pixel buffers, trims empty borders off such buffers and gives colours an
 * order for sorting. Resizing is built on the averaging of a small area, and trimming on the
 * search for the visible box. The functions share no state; a buffer carries no size of its own,
 * so its width and height must be passed along with it.
 */
#include "ui/PixelBuffers.h"

#include <algorithm>
#include <cmath>

namespace UIUtility {

using engine::Color;
using engine::Rect;
using engine::Texture;

// Weighs each pixel by how much of it the area covers: from 0.5 to 1.5, pixels 0 and 1 count half
// each. Colour is divided by the weight of the visible pixels and alpha by the whole weight, so
// half opaque red and half nothing gives full red with an alpha of 128.
Pixel GetTextureAreaColor(const Texture& texture, const Rect& area) {
    float red = 0, green = 0, blue = 0, alpha = 0, opaque = 0, total = 0;
    for (int y = static_cast<int>(std::floor(area.Y)); static_cast<float>(y) < area.Top(); ++y)
        for (int x = static_cast<int>(std::floor(area.X)); static_cast<float>(x) < area.Right(); ++x) {
            const auto left = static_cast<float>(x), bottom = static_cast<float>(y);
            const float weight = (std::min(left + 1, area.Right()) - std::max(left, area.X)) *
                                 (std::min(bottom + 1, area.Top()) - std::max(bottom, area.Y));
            const Pixel pixel =
                texture.At(std::clamp(x, 0, texture.Width() - 1), std::clamp(y, 0, texture.Height() - 1));
            total += weight;
            alpha += weight * pixel.A;
            if (pixel.A == 0)
                continue;
            opaque += weight;
            red += weight * pixel.R;
            green += weight * pixel.G;
            blue += weight * pixel.B;
        }
    // An empty area ends here as well, before anything is divided by zero.
    if (opaque <= 0)
        return {0, 0, 0, 0};
    const auto byte = [](float sum, float weight) { return static_cast<std::uint8_t>(std::lround(sum / weight)); };
    return {byte(red, opaque), byte(green, opaque), byte(blue, opaque), byte(alpha, total)};
}

PixelBuffer ResizeTexturePixels(const Texture& texture, int width, int height) {
    return ResizeTexturePixels(texture, {0, 0, 1, 1}, width, height);
}

PixelBuffer ResizeTexturePixels(const Texture& texture, const Rect& part, int width, int height) {
    const auto textureWidth = static_cast<float>(texture.Width()), textureHeight = static_cast<float>(texture.Height());
    const float sourceWidth = part.Width * textureWidth, sourceHeight = part.Height * textureHeight;
    // Source pixels for each target pixel. The larger ratio wins, so that the whole part fits: 200
    // by 100 into 50 by 50 gives max(4, 2) = 4.
    const float step = std::max(sourceWidth / static_cast<float>(width), sourceHeight / static_cast<float>(height));
    const float left = part.X * textureWidth - (static_cast<float>(width) * step - sourceWidth) / 2;
    // Half of what is missing goes to each side. In that example the rows begin at 0 - (200 - 100)
    // / 2 = -50, and samples below the texture repeat its edge.
    const float bottom = part.Y * textureHeight - (static_cast<float>(height) * step - sourceHeight) / 2;
    PixelBuffer pixels;
    pixels.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixels.push_back(GetTextureAreaColor(
                texture, {left + step * static_cast<float>(x), bottom + step * static_cast<float>(y), 1, 1}));
    return pixels;
}

Rect GetNonespaceArea(const PixelBuffer& pixels, int width, int height) {
    // The box starts inside out, so a buffer 8 wide without visible pixels yields 0 - 8 = -8,
    // while a single visible column yields 0.
    int left = width, bottom = height, right = 0, top = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (pixels[static_cast<std::size_t>(x + y * width)].A != 0) {
                left = std::min(left, x);
                right = std::max(right, x);
                bottom = std::min(bottom, y);
                top = std::max(top, y);
            }
    return {static_cast<float>(left), static_cast<float>(bottom), static_cast<float>(right - left),
            static_cast<float>(top - bottom)};
}

PixelBuffer RemoveSpace(const PixelBuffer& pixels, int& width, int& height, Rect& place) {
    const Rect visible = GetNonespaceArea(pixels, width, height);
    const auto oldWidth = static_cast<float>(width), oldHeight = static_cast<float>(height);
    // Zero still means one column or row, so only negative sizes count as empty. What remains then
    // is one transparent pixel, since a size of zero would be of little use to a texture.
    if (visible.Width < 0 || visible.Height < 0) {
        place = {0, 0, 1 / oldWidth, 1 / oldHeight};
        width = height = 1;
        return {{0, 0, 0, 0}};
    }
    // Rows are still found by the old width, which the next lines overwrite.
    const int rowLength = width;
    const int left = static_cast<int>(visible.X), bottom = static_cast<int>(visible.Y);
    // Visible columns 2 to 5 of 8 have a box width of 3, so 4 are kept; `place` then begins at
    // 0.25 and is 0.5 wide.
    width = static_cast<int>(visible.Width) + 1;
    height = static_cast<int>(visible.Height) + 1;
    place = {visible.X / oldWidth, visible.Y / oldHeight, static_cast<float>(width) / oldWidth,
             static_cast<float>(height) / oldHeight};
    PixelBuffer cut;
    for (int y = 0; y < height; ++y) {
        const auto row = pixels.begin() + left + (bottom + y) * rowLength;
        cut.insert(cut.end(), row, row + width);
    }
    return cut;
}

std::array<float, 3> RGBtoHSV(const Color& color) {
    const float most = std::max({color.R, color.G, color.B});
    const float range = most - std::min({color.R, color.G, color.B});
    // Has to come before the test for grey, as black has no range either but gets a hue of its
    // own.
    if (most <= 0)
        return {-1, 0, 0};
    if (range <= 0)
        return {0, 0, most};
    // The strongest channel picks the third of the circle, the other two the place in it. Only the
    // red case can be negative: (1, 0, 0.5) gives -0.5, thus -30, which becomes 330.
    float hue = color.R == most   ? (color.G - color.B) / range
                : color.G == most ? 2 + (color.B - color.R) / range
                                  : 4 + (color.R - color.G) / range;
    hue *= 60;
    return {hue < 0 ? hue + 360 : hue, range / most, most};
}

namespace {
// Every other hue runs from bright to dark, so that the row of colours does not jump.
std::array<int, 3> GetSeperatedHsvColor(const Color& color) {
    const auto [hue, saturation, value] = RGBtoHSV(color);
    const float brightness = 0.299f * color.R * color.R + 0.587f * color.G * color.G + 0.144f * color.B * color.B;
    // Rounding to steps lets similar colours share a hue, so that the later keys decide. Black
    // gets -8 and stands before all others.
    std::array<int, 3> key{static_cast<int>(hue * 8), static_cast<int>(brightness * 8),
                           static_cast<int>(saturation * 4)};
    // In an odd hue step a brightness of 6 becomes 2 and a saturation of 4 becomes 0, which turns
    // the order around.
    if (key[0] % 2 != 0) {
        key[1] = 8 - key[1];
        key[2] = 4 - key[2];
    }
    return key;
}
}

// Negative if the first colour goes before the second. Zero means the same steps, not the same
// colour.
int ColorComparison(const Color& first, const Color& second) {
    const auto a = GetSeperatedHsvColor(first), b = GetSeperatedHsvColor(second);
    for (std::size_t i = 0; i < a.size(); ++i)
        if (a[i] != b[i])
            return a[i] - b[i];
    return 0;
}
}
