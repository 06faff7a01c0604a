#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "render/animation/TrailData.h"

enum class AnimEventCmd {
    LegacyParticle,
    Sound,
    Vibrate,
    CustomCmd,
    TrailOn,
    TrailOff,
    WeaponVisible,
    WeaponInvisible,
    SceneTimeScale,
    CameraShake,
    CameraZoom,
    ChangeEquip,
    LocateProp,
    UnlocateProp,
    LandingEffect = 15,
    IntegratedEffect,
    SoundEvent,
    SoundEventString,
    NewParticle,
};
REFLECTED_ENUM(AnimEventCmd)

// Something that happens at a frame of a motion. Which of the values count depends on the command.
struct AnimationEventInfo {
    static constexpr float FramesPerSecond = 30;

    enum class Position { Default, ToGround, ToCamera, ToBoneLocal };
    REFLECTED_MEMBER_ENUM(Position)
    enum class Rotation { Default, FaceWithCharacter, FaceToCamera, FaceToBoneLocal };
    REFLECTED_MEMBER_ENUM(Rotation)
    enum class Emission { Default, PulledTowardCamera, Attach, ChasePosition };
    REFLECTED_MEMBER_ENUM(Emission)
    enum class AnimSoundEventSwitch { None, VoiceType, Footstep };
    REFLECTED_MEMBER_ENUM(AnimSoundEventSwitch)

    int Frame = 0;
    AnimEventCmd Command = AnimEventCmd::SoundEvent;
    bool IsOnce = false;       // not again while the motion is repeated
    bool IsFinally = false;    // at the latest when the motion ends
    bool RemoveEnded = false;  // what it begins ends with the motion
    std::string Path;          // the asset or the sound event

    std::string BoneName;
    engine::Vec3 EmitPosition{0};
    engine::Vec3 EmitRotation{0};  // degrees
    float EmitUniformScale = 0;    // 0 for that of the template
    Position PositionBasis = Position::Default;
    Rotation RotationBasis = Rotation::Default;
    Emission EmissionType = Emission::Default;
    bool IsFollowingTarget = false;
    bool AdjustHeightToGround = false;
    bool IsLocalPlayerOnly = false;
    int LandingEffectSize = 0;

    bool Use2dSound = false;
    bool IsSoundChaseTarget = false;
    AnimSoundEventSwitch SoundSwitch = AnimSoundEventSwitch::None;

    int VibrationId = 0;
    float VibrationRange = 0;  // 0 for any distance
    std::string CustomCmdParams;

    std::string TrailTipBoneName;
    bool TrailTipOverrideRequired = false;  // the tip is that of the weapon
    int TrailFixOption = 0;
    float TrailPushBase = 0;
    std::shared_ptr<TrailData> BakedTrail;

    float Ratio = 1;     // of time, or of the camera's zoom
    float Duration = 0;  // seconds
    float FadeIn = 0, FadeOut = 0;
    engine::Vec2 ShakeAmplitude{0};
    float ShakeInterval = 0;
    float ShakeMinDist = 0, ShakeMaxDist = 0;

    bool UseAutoUnLocateProp = false;

    float Time() const { return static_cast<float>(Frame) / FramesPerSecond; }
    REFLECTED
};

// The events of many motions, a document.
struct AnimationEventResource {
    struct AnimationEventPair {
        std::string Name;  // of the motion
        std::vector<AnimationEventInfo> Infos;
        REFLECTED
    };
    std::vector<AnimationEventPair> AnimationEventPairs;
    REFLECTED
};
