#pragma once

#include <memory>

#include "engine/render/Device.h"

namespace engine {

// Draws with OpenGL ES 3.0, in the context that is current when it is made. The screen is a texture with smoothed edges
// until the frame is finished; then it is copied to the window.
class GlDevice : public Device {
public:
    GlDevice(int width, int height, std::function<void()> showFrame);
    ~GlDevice() override;

    // The window's size, and that of the picture that is stretched over it; 0 where they are the same.
    void Resize(int width, int height, int drawingWidth = 0, int drawingHeight = 0);

    // A phone takes the context away while the app sleeps. Call it when there is a new one; everything is made again
    // from memory as it is drawn.
    void ContextWasLost();

    int Width() const override;
    int Height() const override;
    std::shared_ptr<Texture> Screen() override;
    void SmoothScreen(bool isSmooth) override;
    void Begin(const DrawPass& pass) override;
    void Draw(const DrawCall& call) override;
    void Read(const Texture* source, Texture& result) override;
    void Discard(const Texture& target) override;
    void Present() override;

private:
    struct Context;
    std::unique_ptr<Context> _context;
};
}
