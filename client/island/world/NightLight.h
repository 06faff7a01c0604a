#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
class Renderer;
}

// Something that shines: it puts a patch of light on the ground, and characters nearby are lit from there.
class NightLight : public engine::Component {
public:
    enum class Axis { None, Forward, Right, Up };
    REFLECTED_MEMBER_ENUM(Axis)

    float Radius = 600;  // within which it lights characters

    const engine::Vec3& Direction() const { return _direction; }
    bool IsLightOn() const { return _isLightOn; }
    void SetLightOn(bool isOn);
    bool IsVisible() const;
    void Process() const;  // turns the patch along with the thing, in every frame

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override { SetLightOn(false); }

    REFLECTED_COMPONENT(NightLight)

private:
    void MakeLightMask();
    void UpdateLightRotation() const;

    float _lightScale = 1;  // of the patch, in tiles
    engine::Ref<engine::Renderer> _renderer;
    std::shared_ptr<engine::Material> _material;
    Axis _axis = Axis::None;
    bool _skipLightMask = false;
    engine::Vec3 _direction{0};  // that it shines to, in its own space; zero for all around
    bool _onlyForDay = false;
    bool _isLightOn = false;
    engine::Ref<engine::SceneObject> _lightMask;
};
