#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Pictures.h"

namespace engine {

class Texture;

// PNG files with several frames.
struct PictureFrame {
    std::shared_ptr<Texture> Picture;  // of the whole picture's size
    float Seconds = 0;                 // 0 for a still one
};

// A plain picture has one frame; damaged bytes have none.
std::vector<PictureFrame> ReadAnimatedPicture(std::string_view bytes, unsigned mostPixels = MostPixels);

// They play for ever, each for that long. Empty for none.
std::string WriteAnimatedPng(std::span<const std::shared_ptr<Texture>> frames, float seconds);
}
