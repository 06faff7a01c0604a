#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "render/particles/ParticleType.h"
#include "world/WaterRipple.h"

// Lets parts of a body, or of a thing, make ripples where they stand in water.
class WaterRippleLauncher : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(WaterRippleLauncher)

private:
    struct Part {
        engine::Ref<engine::SceneObject> Transform;
        std::vector<WaterRipple> Ripples;
    };
    void ProcessWaterRipple();

    bool _isStatic = false;  // it never moves
    ParticleType _particleType;
    bool _canBeRiver = false;
    ParticleType _riverParticleType;
    std::vector<std::string> _attachedPartNames;
    std::vector<Part> _parts;
};
