/*
 * Keeps a picture's bytes in memory, tracks which part of them changed, and samples them as a
 * material would. Writers go through OwnPixels, which cuts the tie to the file, and then mark an
 * area with Changed, which the device collects with TakeChanges. Pictures that still belong to a
 * file can drop their bytes in LetGo; the next access through Pixels loads them again. The shared
 * one-pixel textures and the pattern for missing pictures are made at first use.
 */
#include "engine/render/Texture.h"

#include <cmath>
#include <cstring>
#include <glm/common.hpp>

#include "engine/assets/Assets.h"
#include "engine/render/Pictures.h"

namespace engine {

// Parts outside 0 to 1 are clamped first, as they would not fit a byte; 0.5 becomes 127.5 and
// rounds to 128.
Pixel ToPixel(const Color& color) {
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(std::lround(glm::clamp(part, 0.f, 1.f) * 255));
    };
    return {byte(color.R), byte(color.G), byte(color.B), byte(color.A)};
}

Color ToColor(Pixel pixel) {
    constexpr float Unit = 1 / 255.f;
    return {pixel.R * Unit, pixel.G * Unit, pixel.B * Unit, pixel.A * Unit};
}

Texture::Texture(int width, int height, TextureFormat format) : _width(0), _height(0), _format(format) {
    Resize(width, height);
}

Texture::~Texture() = default;

void Texture::Resize(int width, int height) {
    // The new pixels have nothing to do with the file, so LetGo must not drop them and Pixels must
    // not load the old picture over them.
    _isAway = IsFile = false;
    _width = std::max(1, width);
    _height = std::max(1, height);
    if (_format != TextureFormat::OnDeviceOnly)
        _bytes.assign(static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height) * BytesPerPixel(), 0);
    OnDevice.Object.reset();
    Changed();
}

// Right and Top lie one past the last pixel. A single box holds all changes: setting {1, 1} and
// then {6, 3} gives 1, 1 to 7, 4, with the untouched pixels between them.
void Texture::Changed(int x, int y, int width, int height) {
    const Area area{std::max(x, 0), std::max(y, 0), std::min(x + width, _width), std::min(y + height, _height)};
    // An area wholly outside would otherwise stretch the box for nothing.
    if (area.IsEmpty())
        return;
    _changes = _changes.IsEmpty() ? area
                                  : Area{std::min(_changes.Left, area.Left), std::min(_changes.Bottom, area.Bottom),
                                         std::max(_changes.Right, area.Right), std::max(_changes.Top, area.Top)};
}

void Texture::LetGo() const {
    if (!IsFile || _isRead)
        return;
    // Swapping with an empty vector gives the memory back; clear() would keep its capacity.
    std::vector<std::uint8_t>().swap(_bytes);
    _isAway = true;
}

std::vector<std::uint8_t>& Texture::Pixels() const {
    // The flag is cleared at once, so the file is tried one time even if that fails. _isRead then
    // makes LetGo keep the bytes, which spares loading the file again after every upload.
    if (std::exchange(_isAway, false)) {
        _isRead = true;
        const auto file = Assets::Load<std::string>(Name);
        const auto again = file ? ReadPicture(*file) : nullptr;
        if (again && again->Width() == _width && again->Height() == _height)
            _bytes = std::move(again->_bytes);
        else
            _bytes.assign(static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height) * BytesPerPixel(), 0);
    }
    return _bytes;
}

// Bytes() on a texture that isn't const comes here too, so even reading through it ends the tie to
// the file.
std::vector<std::uint8_t>& Texture::OwnPixels() {
    std::vector<std::uint8_t>& pixels = Pixels();
    IsFile = false;
    return pixels;
}

std::size_t Texture::Offset(int x, int y) const {
    const auto column = static_cast<std::size_t>(std::clamp(x, 0, _width - 1));
    const auto row = static_cast<std::size_t>(std::clamp(y, 0, _height - 1));
    // In an Rgba texture 4 wide, x = 9 and y = 1 clamp to column 3 of row 1: (1 * 4 + 3) * 4 =
    // byte 28.
    return (row * static_cast<std::size_t>(_width) + column) * BytesPerPixel();
}

Pixel Texture::At(int x, int y) const {
    // Empty for OnDeviceOnly, where there is no byte to point at.
    if (Pixels().empty())
        return {0, 0, 0, 0};
    const std::uint8_t* bytes = &_bytes[Offset(x, y)];
    return _format == TextureFormat::Alpha ? Pixel{255, 255, 255, *bytes}
                                           : Pixel{bytes[0], bytes[1], bytes[2], bytes[3]};
}

void Texture::Set(int x, int y, Pixel pixel) {
    // The range is tested before OwnPixels is called, so a write outside leaves a file's picture
    // as it was.
    if (x < 0 || y < 0 || x >= _width || y >= _height || OwnPixels().empty())
        return;
    std::uint8_t* bytes = &_bytes[Offset(x, y)];
    if (_format == TextureFormat::Alpha)
        *bytes = pixel.A;
    else
        std::memcpy(bytes, &pixel, sizeof pixel);
    Changed(x, y, 1, 1);
}

void Texture::Fill(Pixel pixel) {
    std::vector<std::uint8_t>& bytes = OwnPixels();
    if (_format == TextureFormat::Alpha)
        std::fill(bytes.begin(), bytes.end(), pixel.A);
    else
        for (std::size_t i = 0; i < bytes.size(); i += sizeof pixel)
            std::memcpy(&bytes[i], &pixel, sizeof pixel);
    Changed();
}

Color Texture::Sample(Vec2 uv) const {
    const Vec2 place = uv * Size();
    const auto at = [&](int x, int y) {
        // The remainder of a negative number is negative in C++, hence the second step: -1 of 8
        // gives -1, then 7, the last pixel.
        const auto wrap = [](int i, int size) { return ((i % size) + size) % size; };
        return Wrap == TextureWrap::Repeat ? ToColor(At(wrap(x, _width), wrap(y, _height))) : ToColor(At(x, y));
    };
    if (Filter == TextureFilter::Point)
        return at(static_cast<int>(std::floor(place.x)), static_cast<int>(std::floor(place.y)));

    // Pixel centres lie at halves. In a texture 2 wide, u = 0.5 is place 1, so corner is 0 and
    // share 0.5: an even mix of both pixels. Mipmaps play no part here.
    const Vec2 corner = glm::floor(place - 0.5f);
    const Vec2 share = place - 0.5f - corner;
    const int x = static_cast<int>(corner.x), y = static_cast<int>(corner.y);
    const auto mix = [](const Color& a, const Color& b, float t) {
        return Color{glm::mix(a.R, b.R, t), glm::mix(a.G, b.G, t), glm::mix(a.B, b.B, t), glm::mix(a.A, b.A, t)};
    };
    return mix(mix(at(x, y), at(x + 1, y), share.x), mix(at(x, y + 1), at(x + 1, y + 1), share.x), share.y);
}

namespace {
std::shared_ptr<Texture> OnePixel(std::string name, Pixel pixel) {
    auto texture = std::make_shared<Texture>(1, 1);
    texture->Name = std::move(name);
    texture->Fill(pixel);
    return texture;
}
}

const std::shared_ptr<Texture>& Texture::White() {
    // An empty Pixel is opaque white by its defaults.
    static const auto white = OnePixel("white", {});
    return white;
}

const std::shared_ptr<Texture>& Texture::Black() {
    static const auto black = OnePixel("black", {0, 0, 0, 255});
    return black;
}

const std::shared_ptr<Texture>& Texture::Clear() {
    static const auto clear = OnePixel("clear", {0, 0, 0, 0});
    return clear;
}

const std::shared_ptr<Texture>& Texture::Missing() {
    static const auto missing = [] {
        auto texture = std::make_shared<Texture>(8, 8);
        texture->Name = "missing";
        texture->Filter = TextureFilter::Point;
        texture->Wrap = TextureWrap::Repeat;
        // Squares of 4 by 4 pixels: x = 5, y = 0 adds up to 1 and is pink, x = 5, y = 5 adds up to
        // 2 and is dark.
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 8; ++x)
                texture->Set(x, y, (x / 4 + y / 4) % 2 ? Pixel{255, 0, 220, 255} : Pixel{30, 20, 30, 255});
        return texture;
    }();
    return missing;
}
}
