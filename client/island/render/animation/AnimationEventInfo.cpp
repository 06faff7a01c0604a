/*
 * Lists the members and enum values of motion event documents for the engine's reflection. A
 * resource holds pairs of a motion's name and its events. One event type serves all commands, so a
 * field such as VibrationId or ShakeInterval matters only to the command that reads it.
 */
#include "render/animation/AnimationEventInfo.h"

#include "engine/math/VectorTypes.h"

// A trail without BasePoints counts as not baked: TrailEmitted then sets the option to None.
REFLECT(TrailData, Times, BasePoints, BaseRotations)
REFLECT_ENUM(AnimEventCmd, LegacyParticle, Sound, Vibrate, CustomCmd, TrailOn, TrailOff, WeaponVisible, WeaponInvisible,
             SceneTimeScale, CameraShake, CameraZoom, ChangeEquip, LocateProp, UnlocateProp, LandingEffect,
             IntegratedEffect, SoundEvent, SoundEventString, NewParticle)
REFLECT_MEMBER_ENUM(AnimationEventInfo, Position, Default, ToGround, ToCamera, ToBoneLocal)
REFLECT_MEMBER_ENUM(AnimationEventInfo, Rotation, Default, FaceWithCharacter, FaceToCamera, FaceToBoneLocal)
REFLECT_MEMBER_ENUM(AnimationEventInfo, Emission, Default, PulledTowardCamera, Attach, ChasePosition)
REFLECT_MEMBER_ENUM(AnimationEventInfo, AnimSoundEventSwitch, None, VoiceType, Footstep)
REFLECT(AnimationEventInfo, Frame, Command, IsOnce, IsFinally, RemoveEnded, Path, BoneName, EmitPosition, EmitRotation,
        EmitUniformScale, PositionBasis, RotationBasis, EmissionType, IsFollowingTarget, AdjustHeightToGround,
        IsLocalPlayerOnly, LandingEffectSize, Use2dSound, IsSoundChaseTarget, SoundSwitch, VibrationId, VibrationRange,
        CustomCmdParams, TrailTipBoneName, TrailTipOverrideRequired, TrailFixOption, TrailPushBase, BakedTrail, Ratio,
        Duration, FadeIn, FadeOut, ShakeAmplitude, ShakeInterval, ShakeMinDist, ShakeMaxDist, UseAutoUnLocateProp)
REFLECT(AnimationEventResource::AnimationEventPair, Name, Infos)
REFLECT(AnimationEventResource, AnimationEventPairs)
