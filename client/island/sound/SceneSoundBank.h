#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

// Sounds that a scene brings itself, because it runs before the others have been downloaded.
class SceneSoundBank : public engine::Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(SceneSoundBank)

private:
    std::string _bank;  // its name among the banks of this platform
    std::uint32_t _id = 0;
};
