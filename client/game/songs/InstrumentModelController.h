#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Renderer;
}

// On an instrument that somebody holds: it trembles when it is struck.
class InstrumentModelController : public engine::Component {
public:
    void Test();  // strikes it

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(InstrumentModelController)

private:
    struct Bone {
        engine::Ref<engine::SceneObject> Object;
        engine::Quat AtRest;
    };

    std::vector<engine::Ref<engine::SceneObject>> _vibrationBones;
    engine::Vec3 _vibrationDisplacement{0, -0.1f, 0};  // radians at its strongest
    float _boneFlinchingDuration = 1;

    std::vector<Bone> _bones;
    engine::Ref<engine::Renderer> _renderer;
    float _boneFlinchBeginTime = -1;
};
