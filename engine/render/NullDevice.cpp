#include "engine/render/NullDevice.h"

#include "engine/render/RenderTexture.h"

namespace engine {

void NullDevice::Resize(int width, int height) {
    _width = width;
    _height = height;
}

std::shared_ptr<Texture> NullDevice::Screen() {
    if (!_screen || _screen->Size() != Vec2(_width, _height))
        _screen = std::make_shared<RenderTexture>(_width, _height);
    return _screen;
}

void NullDevice::Draw(const DrawCall& call) {
    if (Passes.empty())
        Begin({});
    Passes.back().Calls.push_back(call);
}

// What would have been drawn is unknown: the target's own pixels, or the background of the last pass into it.
void NullDevice::Read(const Texture* source, Texture& result) {
    result.Resize(source ? source->Width() : _width, source ? source->Height() : _height);
    for (const Pass& pass : Passes)
        if (pass.Setup.Target == source && pass.Setup.ClearsColor)
            result.Fill(ToPixel(pass.Setup.Background));
}

void NullDevice::Present() {
    LastFrame.swap(Passes);
    Passes.clear();
}
}
