#pragma once

#include <memory>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/render/AnimatedPictures.h"

namespace engine {
class Material;
class MeshRenderer;
}

// Shows a picture on the texture widget of its object, or on the mesh there or below it. One of several frames plays,
// each frame fading into the next; or it changes with the angle from which it is seen.
class ApngTexture : public engine::Component {
public:
    void Set(std::vector<engine::PictureFrame> frames);
    void Set(std::shared_ptr<engine::Texture> texture);  // a still one
    // Between two numbers both frames are seen.
    void SetFrame(float frame);
    int FrameLength() const { return static_cast<int>(_frames.size()); }
    void SetColor(const engine::Color& color);

    // By the angle from now on, as on a postcard with ribs: by its place on the screen, and by how the device is held.
    void SetLenticular(bool isLenticular) { _isLenticular = isLenticular; }

    void OnFrame() override;

    REFLECTED_COMPONENT(ApngTexture)

private:
    void PlayFrames();
    void FollowView();
    engine::Material* Material();  // null without either

    engine::Color _background{0, 0, 0, 0};
    float _transitionPeriod = 0.3f;  // seconds

    std::vector<engine::PictureFrame> _frames;
    std::shared_ptr<engine::Material> _material;
    int _index = -1;       // of the frame that the material has
    int _frameIndex = 0;   // that is showing, or fading out
    float _frameTime = 0;  // since it began to
    bool _isLenticular = false;
};
