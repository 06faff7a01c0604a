#pragma once

#include "engine/render/Device.h"

namespace engine {

// Draws nothing and remembers what it was asked to draw, for tests of everything above the graphics card.
class NullDevice : public Device {
public:
    explicit NullDevice(int width = 1280, int height = 720) : _width(width), _height(height) {}

    struct Pass {
        DrawPass Setup;
        std::vector<DrawCall> Calls;  // valid as long as what they point to
    };
    std::vector<Pass> Passes;     // of the frame being drawn
    std::vector<Pass> LastFrame;  // the passes of the frame that was shown last

    void Resize(int width, int height);

    int Width() const override { return _width; }
    int Height() const override { return _height; }
    std::shared_ptr<Texture> Screen() override;
    void Begin(const DrawPass& pass) override { Passes.push_back({pass, {}}); }
    void Draw(const DrawCall& call) override;
    void Read(const Texture* source, Texture& result) override;
    void Discard(const Texture&) override {}
    void Present() override;

private:
    int _width;
    int _height;
    std::shared_ptr<Texture> _screen;
};
}
