#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Texture;

// The picture in a PNG or JPEG file's bytes; null when they are neither, damaged or too large.
constexpr unsigned MostPixels = 64u << 20;
constexpr unsigned MostDrawnPixels = 1u << 20;  // far more than players can draw in the game
std::shared_ptr<Texture> ReadPicture(std::string_view bytes, unsigned mostPixels = MostPixels);

// The bytes of a PNG file.
std::string WritePng(const Texture& picture);
}
