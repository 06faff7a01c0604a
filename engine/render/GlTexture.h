#pragma once

#include <GLES3/gl3.h>

#include "engine/render/GlObject.h"

namespace engine {

class RenderTexture;
class Texture;

struct GlTexture : DeviceObject {
    explicit GlTexture(SharedLife life) : Life(std::move(life)) { glGenTextures(1, &Id); }
    ~GlTexture() override;

    // For all of these it has to be bound.
    void Upload(const Texture& texture);
    void MakeTarget(const RenderTexture& texture);
    void Look(const Texture& texture);  // smooth and repeated like that

    bool IsNew() const { return Filter < 0; }
    bool LooksDifferent(const Texture& texture) const;

    SharedLife Life;
    GLuint Id = 0;
    GLuint Frame = 0;  // of render textures
    GLuint Depth = 0;
    GLuint SampledFrame = 0;  // where a smoothed render texture is drawn before it is resolved
    GLuint SampledColor = 0;
    int Width = 0;
    int Height = 0;
    bool IsResolved = true;
    int Filter = -1;
    int Wrap = -1;
};
}
