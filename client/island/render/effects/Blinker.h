#pragma once

#include <memory>

#include "core/MeshCloner.h"
#include "engine/math/Curve.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
class Shader;
class Texture;
}

// Makes a figure glow in pulses: its meshes are drawn a second time, with a light that runs over them.
class Blinker : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Blinker)

private:
    std::string _blinkShader = "World/Blink";
    std::shared_ptr<engine::Texture> _blinkGradation;
    engine::Color _color{1, 1, 1, 1};
    float _blinkPeriod = 1;  // seconds
    engine::Vec2 _scrollUV{0, 1};
    float _scrollSpeed = 0;
    float _intensity = 1;
    engine::Curve _blinkCurve;

    std::shared_ptr<engine::Material> _material;
    MeshCloner _meshCloner;
};
