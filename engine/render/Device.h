#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include <glm/mat4x4.hpp>

#include "engine/math/Vectors.h"

namespace engine {

class Material;
class MaterialValues;
class Mesh;
class Shader;
class Texture;

// A rectangle in pixels, measured from the lower left.
struct PixelRect {
    int X = 0, Y = 0, Width = 0, Height = 0;
};

// One part of a mesh, drawn with a material at a place.
struct DrawCall {
    const engine::Mesh* Mesh = nullptr;
    int Part = 0;
    const engine::Material* Material = nullptr;
    const engine::Shader* Shader = nullptr;  // in place of the material's own
    int Pass = -1;                           // -1 for all passes of the shader
    glm::mat4 World{1};
    std::span<const glm::mat4> Bones = {};  // from the mesh to the world, for each bone; World counts no more
    // Small things may be put together with their neighbours of the same material. Their shaders get places in the
    // world as Position, and as Uv3 the place on the thing itself and where the thing stands (x and z).
    bool MayMerge = false;
    const MaterialValues* OwnValues = nullptr;  // win over the material's
};

// What a series of draw calls draws into, and from where it is seen.
struct DrawPass {
    Texture* Target = nullptr;  // a render texture; none for the screen
    std::optional<PixelRect> Area = {};
    bool ClearsColor = false;
    bool ClearsDepth = false;
    bool UsesDepth = true;  // without, everything is drawn over what is there, and leaves no depth behind
    Color Background{0, 0, 0, 0};
    glm::mat4 View{1};
    glm::mat4 Projection{1};
};

// The one place where pictures are made. Textures, meshes, materials and shaders are plain objects in memory; the
// device looks at them when it draws and takes over what changed. So everything but the picture itself works, and can
// be tested, on the device that draws nothing (NullDevice.h).
//
//   device.Begin({.ClearsColor = true, .View = ..., .Projection = ...});
//   device.Draw({.Mesh = &mesh, .Material = &material});
class Device {
public:
    Device();
    virtual ~Device();
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    virtual int Width() const = 0;  // of the screen, in pixels
    virtual int Height() const = 0;

    // What the screen shows so far, for materials that go over the whole of it. It changes with the screen's size.
    virtual std::shared_ptr<Texture> Screen() = 0;

    virtual void Begin(const DrawPass& pass) = 0;
    virtual void Draw(const DrawCall& call) = 0;

    // Several samples a pixel smooth the edges on the screen, which takes memory and time. Needless where the world is
    // drawn into a picture of its own.
    virtual void SmoothScreen(bool /*isSmooth*/) {}

    // The pixels of a render texture, or of the screen, into `result`, which takes on their size.
    virtual void Read(const Texture* source, Texture& result) = 0;

    // A render texture's contents are not needed any more.
    virtual void Discard(const Texture& target) = 0;

    // Shows the finished frame.
    virtual void Present() = 0;

    // The device made last; one that draws nothing while there is none.
    static Device& Current();
};
}
