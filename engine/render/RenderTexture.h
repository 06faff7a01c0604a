#pragma once

#include <memory>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

class Material;

// A picture that cameras and copies draw into. Its pixels live on the graphics card; Device::Read fetches them.
class RenderTexture : public Texture {
public:
    // Several samples a pixel smooth the edges of what is drawn.
    explicit RenderTexture(int width, int height, bool hasDepth = true, int samples = 1);

    bool IsRenderTexture() const override { return true; }
    bool HasDepth() const { return _hasDepth; }
    int Samples() const { return _samples; }

    // What the picture still goes through when it is copied next; see ChangePicture.
    std::shared_ptr<const Material> Unapplied;
    std::vector<std::shared_ptr<const Material>> Covers;  // and what is drawn over it then; see CoverPicture

    // Nobody draws over it in this frame any more, so that its samples need not outlast the next look at it. Phones
    // would write them all to memory.
    bool IsFinished = false;

    // One that is lent for a while, with contents of any kind. It goes back when the last pointer to it does, and is
    // lent again to whoever asks for that size.
    static std::shared_ptr<RenderTexture> Borrow(int width, int height, bool hasDepth = false, int samples = 1);
    static void DropUnused();  // those that nobody borrowed since the last call

private:
    bool _hasDepth;
    int _samples;
};
}
