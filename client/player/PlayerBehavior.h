#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "messages/entities/PlayerDisplay.h"

namespace engine {
class ClipPlayer;
}

// The avatar of a player.
class PlayerBehavior : public engine::Component {
public:
    static inline engine::Ref<PlayerBehavior> LocalPlayer;  // the one that this device moves

    std::string EntityId;
    std::string PlayerName;
    bool IsMale = true;
    Messages::PlayerDisplay Display;  // how it looks

    engine::Vec3 CurrentPosition() const;  // in the scene
    engine::Vec3 CameraOrigin() const;     // what the camera looks at when it follows this player

    engine::ClipPlayer* Anim() const;
    void PlayMotionForcely(std::string_view clipName, float playbackRate);  // a name without "M_" or "F_"
    void SetPlaneShadowEnabled(bool isEnabled);
    void ChangeEquipment(std::string_view path);  // what it holds; empty for nothing
    void UpdateBodyScale();

    REFLECTED_COMPONENT(PlayerBehavior)
};
