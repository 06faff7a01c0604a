#pragma once

#include <array>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"
#include "engine/render/Texture.h"

// Work on the pixels of textures, for canvases, previews and emblems, and an order of colours. Buffers hold rows from
// the lowest up, each from left to right.
namespace UIUtility {

using engine::Pixel;
using PixelBuffer = std::vector<Pixel>;

// The average of what lies under the rectangle, in pixels; pixels outside repeat the edge. Transparent ones thin the
// colour out but do not darken it.
Pixel GetTextureAreaColor(const engine::Texture& texture, const engine::Rect& area);

// The part of a texture (as fractions) at another size, as large as it fits, in the middle.
PixelBuffer ResizeTexturePixels(const engine::Texture& texture, const engine::Rect& part, int width, int height);
PixelBuffer ResizeTexturePixels(const engine::Texture& texture, int width, int height);

// The box around all visible pixels: its width and height are one less than the number of its columns and rows, and
// negative when nothing is visible.
engine::Rect GetNonespaceArea(const PixelBuffer& pixels, int width, int height);

// The buffer cut down to its visible pixels. `place` tells where they were, as fractions.
PixelBuffer RemoveSpace(const PixelBuffer& pixels, int& width, int& height, engine::Rect& place);

// Hue in degrees (-1 for black), saturation and value.
std::array<float, 3> RGBtoHSV(const engine::Color& color);

// Orders colours by hue, then brightness, then saturation, so that neighbours look alike.
int ColorComparison(const engine::Color& first, const engine::Color& second);
}
