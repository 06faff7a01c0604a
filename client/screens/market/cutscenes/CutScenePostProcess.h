#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine {
class Camera;
class Material;
class Texture;
}

// Gives the picture of a cut-scene's camera its colours, and blurs it away from a point.
class CutScenePostProcess : public engine::Component {
public:
    float BlurSize() const { return _blurSize; }
    void SetBlurSize(float size);  // 0 for none
    engine::Material& Material();

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CutScenePostProcess)

private:
    std::shared_ptr<engine::Texture> GenerateLookupTex() const;
    void Draw(engine::Camera& camera);

    engine::Ref<engine::SceneObject> _centerObject;  // the blur leaves it alone
    std::shared_ptr<engine::Texture> _rampTex;
    engine::Vec3 _hilight{0};
    engine::Vec3 _midtone{0};
    engine::Vec3 _shadow{0};
    engine::Vec2 _blurCenter{0.5f, 0.5f};  // a point of the picture
    float _blurSize = 0;
    std::shared_ptr<engine::Material> _material;
};
