#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/render/DeviceObject.h"

namespace engine {

struct Pixel {
    std::uint8_t R = 255, G = 255, B = 255, A = 255;

    friend bool operator==(const Pixel&, const Pixel&) = default;
};

Pixel ToPixel(const Color& color);
Color ToColor(Pixel pixel);

enum class TextureFormat {
    Rgba,
    Alpha,         // one byte a pixel, read as white with that alpha: glyphs and masks
    OnDeviceOnly,  // render textures; nothing is kept in memory
};
enum class TextureFilter { Point, Smooth, SmoothWithMipmaps };
enum class TextureWrap { Clamp, Repeat };

// A picture that materials show. Its pixels can be read and written at any time; the device takes over what changed
// before it draws. Those of files are let go then, and read again for whoever asks. Rows run from the bottom to the
// top, like texture coordinates.
class Texture {
public:
    Texture(int width, int height, TextureFormat format = TextureFormat::Rgba);
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    std::string Name;
    bool IsFile = false;  // of that name

    // In documents: "texture:ui/paper" is the picture assets/ui/paper.png. One that is missing is logged and shows as
    // pink squares.
    static constexpr std::string_view AssetKind = "texture";
    static std::shared_ptr<Texture> Find(const std::string& path);

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }
    TextureFormat Format() const { return _format; }
    std::size_t BytesPerPixel() const { return _format == TextureFormat::Alpha ? 1 : 4; }
    virtual bool IsRenderTexture() const { return false; }

    TextureFilter Filter = TextureFilter::Smooth;
    TextureWrap Wrap = TextureWrap::Clamp;

    Pixel At(int x, int y) const;  // outside, the nearest one inside
    void Set(int x, int y, Pixel pixel);
    void Fill(Pixel pixel);
    Color Sample(Vec2 uv) const;  // as a material would see it, filter included

    // All bytes in rows: four a pixel, or one of alpha textures. Writers call Changed afterwards.
    std::span<std::uint8_t> Bytes() { return OwnPixels(); }
    std::span<const std::uint8_t> Bytes() const { return Pixels(); }
    void Changed() { Changed(0, 0, _width, _height); }
    void Changed(int x, int y, int width, int height);

    void Resize(int width, int height);  // forgets the pixels

    // For the device: what changed since it looked last.
    struct Area {
        int Left = 0, Bottom = 0, Right = 0, Top = 0;
        bool IsEmpty() const { return Left >= Right || Bottom >= Top; }
    };
    bool HasChanges() const { return !_changes.IsEmpty(); }
    Area TakeChanges() const { return std::exchange(_changes, {}); }
    void LetGo() const;  // the device has a copy
    mutable DeviceSlot OnDevice;

    // One pixel each; and a loud pattern in place of pictures that are missing.
    static const std::shared_ptr<Texture>& White();
    static const std::shared_ptr<Texture>& Black();
    static const std::shared_ptr<Texture>& Clear();
    static const std::shared_ptr<Texture>& Missing();

private:
    std::size_t Offset(int x, int y) const;
    std::vector<std::uint8_t>& Pixels() const;
    std::vector<std::uint8_t>& OwnPixels();  // to write: they are no longer those of the file

    int _width;
    int _height;
    TextureFormat _format;
    mutable std::vector<std::uint8_t> _bytes;
    mutable bool _isAway = false;
    mutable bool _isRead = false;  // by somebody besides the device
    mutable Area _changes;
};
}
