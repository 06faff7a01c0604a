#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Texture;

// The picture in a PNG or JPEG file's bytes; null when they are neither, or damaged.
std::shared_ptr<Texture> ReadPicture(std::string_view bytes);

// The bytes of a PNG file.
std::string WritePng(const Texture& picture);
}
