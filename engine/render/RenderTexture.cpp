/*
 * Lends render textures and takes them back into a list of spares. Borrow takes the first spare
 * with the same size, depth and samples, or makes a new one; the deleter of the pointer it returns
 * puts the texture back into the list instead of freeing it.
 */
#include "engine/render/RenderTexture.h"

namespace engine {

namespace {
struct Spare {
    std::unique_ptr<RenderTexture> Texture;
    bool IsOld = false;
};

std::vector<Spare>& Spares() {
    static std::vector<Spare>* spares = new std::vector<Spare>;  // lent textures may come back last of all
    return *spares;
}
}

// Its pixels are not kept in memory, unlike those of other textures.
RenderTexture::RenderTexture(int width, int height, bool hasDepth, int samples)
    : Texture(width, height, TextureFormat::OnDeviceOnly), _hasDepth(hasDepth), _samples(samples) {}

std::shared_ptr<RenderTexture> RenderTexture::Borrow(int width, int height, bool hasDepth, int samples) {
    std::vector<Spare>& spares = Spares();
    const auto found = std::find_if(spares.begin(), spares.end(), [&](const Spare& spare) {
        return spare.Texture->Width() == width && spare.Texture->Height() == height &&
               spare.Texture->HasDepth() == hasDepth && spare.Texture->Samples() == samples;
    });
    std::unique_ptr<RenderTexture> texture;
    if (found == spares.end()) {
        texture = std::make_unique<RenderTexture>(width, height, hasDepth, samples);
    } else {
        texture = std::move(found->Texture);
        spares.erase(found);
    }
    // The last borrower may have changed these two, so they are set again for new and used
    // textures alike.
    texture->Filter = TextureFilter::Smooth;
    texture->Wrap = TextureWrap::Clamp;
    return {texture.release(),
            [](RenderTexture* returned) { Spares().push_back({std::unique_ptr<RenderTexture>(returned)}); }};
}

void RenderTexture::DropUnused() {
    // A texture that comes back starts unmarked. One call marks it and the next one frees it,
    // unless it was lent in between, since lending removes its entry and the mark with it.
    std::erase_if(Spares(), [](const Spare& spare) { return spare.IsOld; });
    for (Spare& spare : Spares())
        spare.IsOld = true;
}
}
