#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "shared/Region.h"
#include "sound/SoundTypes.h"
#include "world/TerrainWater.h"

namespace engine {
class SceneObject;
}

// The motion that something plays now. Without a name it plays none.
struct AnimationClipInfo {
    std::string Name;
    float AnimTime = 0;  // seconds into the clip
    float Length = 0;
    bool IsLoop = false;
    float PlaybackRate = 1;

    // On the clip's own time line, where events have their places.
    float OriginalTime() const { return PlaybackRate == 0 ? AnimTime : AnimTime / PlaybackRate; }
};

// Something that moves, and whose motions have effects: an avatar, an animal, a machine.
class IAnimationEventPlayable {
public:
    virtual ~IAnimationEventPlayable() = default;

    virtual AnimationClipInfo GetCurrentAnimationClipInfo() = 0;
    virtual engine::SceneObject& GetGameObject() = 0;  // with the model
    virtual engine::Vec3 GetCurrentPosition() const = 0;
    virtual bool AnimationEventProhibited() const { return false; }  // while it can't be seen

    // What only characters can tell.
    struct Surroundings {
        Shared::Region::Biome Biome = Shared::Region::Biome::Invalid;
        TerrainWater::WaterDepthLevel WaterDepth = TerrainWater::WaterDepthLevel::Land;
    };
    virtual const Surroundings* GetSurroundings() const { return nullptr; }
    virtual bool IsLocalPlayer() const { return false; }
    virtual SoundSwitch GetVoiceTypeSwitch() const { return {}; }
    virtual engine::SceneObject* GetWeaponTip() const { return nullptr; }
    virtual const engine::SceneObject* GetRootMotion() const { return nullptr; }
    virtual void ReEquipCurrentWeapon() {}
    virtual void ChangeEquipmentForMotion(const std::string& /*path*/) {}  // none for an empty path
};
