#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "messages/entities/AppearPlayer.h"
#include "player/CharacterBehavior.h"
#include "player/PlayerBufferTime.h"
#include "player/PlayerEquipment.h"
#include "player/animation/PlayerAnimationGraph.h"
#include "player/costume/CharacterCostume.h"
#include "world/Viewer.h"

namespace engine {
class ClipPlayer;
class Renderer;
}
namespace Messages {
struct DrawLineBase;
}
class BoneFlinchingController;
class BoneLookAtTarget;
class Driver;
class PathMovable;
class PlayerMotions;
class ProjectileController;
class TileObject;
class VehicleBase;
class WaterRipple;
class WorldLineRenderer;

// The avatar of a player: the own one, those of others, and figures in windows. What it does comes from the paths that
// it replays; the own player's control writes such paths, too.
//
// Its operations stand in four files: who it is and how it fares (PlayerBehavior.cpp), how it looks (Appearance), how
// it follows the server (Movement) and what is around it (Surroundings). Its motions, its clothes and what it holds are
// objects of their own.
class PlayerBehavior : public CharacterBehavior, public Viewer {
public:
    using CostumeType = CharacterCostume::CostumeType;
    using ClipInfo = Player::Animation::PlayerAnimationClipInfo;
    using BoardingOn = Shared::Display::BoardingOn;

    // What sort of weapon it wields. Its motions depend on that.
    enum class WeaponFramework {
        BAREHAND = 0,
        ONEHAND = 1,
        TWOHAND = 2,
        BOW = 3,
        SLING = 4,
        CROSSBOW = 5,
        SHIELD = 6,
        LANCE = 7,
        CHAINSAW = 8,
        SCARED = 9,
        PROLOGUE_WEAPON = 10,
        NONE = 11,
    };
    REFLECTED_MEMBER_ENUM(WeaponFramework)

    static constexpr const char* DefaultMotion = "Barehand_Stand";
    static constexpr float MinBodySizeRatio = 0.85f;
    static constexpr float MaxBodySizeRatio = 1.1f;

    static inline engine::Ref<PlayerBehavior> LocalPlayer;  // the one that this device moves
    static void SetLocalPlayer(PlayerBehavior& player);     // whoever listened to the one before, listens to this one
    bool IsLocalPlayer() const override { return LocalPlayer.Get() == this; }

    PlayerBehavior();
    ~PlayerBehavior() override;

    TransferableSignal<> Started;
    TransferableSignal<CharacterBehavior*, const Messages::Damage&> DamageTaken;  // null for an unknown attacker
    TransferableSignal<PlayerBehavior&> Died;
    TransferableSignal<PlayerBehavior&> Respawned;
    TransferableSignal<CharacterBehavior&, BodyPart, const std::string&> AttackSucceeded;
    TransferableSignal<engine::SceneObject*, engine::SceneObject*> TargetChanged;  // from, to
    TransferableSignal<> MotionConditionChanged;                                   // another motion may fit now
    static inline engine::Signal<PlayerBehavior&, bool> BalloonBoarded;  // with whether he has flown for a while
    TransferableSignal<const Vec3&, float, const std::string&> CombatMovementProcessed;  // place, yaw, motion
    TransferableSignal<const Vec3&> RootMotionDeltaUpdated;  // the motion has moved the own avatar
    TransferableSignal<bool> VisibleChanged;
    TransferableSignal<bool> IsIndoorChanged;

    // Who it is.
    std::string PlayerName;
    int Freq = 0;  // radio frequency
    Messages::Member Clan;
    Messages::Title Title;
    Messages::PlayerDisplay Display;  // how it looks
    bool IsMale = true;
    bool IsPreview = false;  // it stands in a window: nothing happens to it
    bool IsReceivingCPR = false;
    SoundSwitch VoiceSoundSwitch;
    bool HasClan() const { return !Clan.ClanId.empty() && Clan.RoleId != -1; }
    std::string GetName() const override;

    // How it fares.
    bool IsAlive() const override;
    bool IsTired() const;
    void SetSurvivalGauge(GaugePtr life, const Gauges& gauges) override;
    std::string GetAttackNameForDeathMsg() const override;
    void OnTakeDamage(const Messages::Damage& damage, engine::SceneObject* attacker) override;
    void TakeBoneFlinching(BodyPart part) override;
    void OnAttack();  // a motion strikes now

    // How it fights.
    bool IsCombatMode() const { return _isCombatMode; }
    void SetCombatMode(bool combatMode);  // without it, it has no target
    engine::SceneObject* Target() const { return _target; }
    void SetTarget(engine::SceneObject* target);
    std::string TargetEntityId;
    float DirAngle = 0;           // where it steps to in a fight: 0 for towards the target
    bool IsFacingTarget() const;  // its motion wants it to look there
    WeaponFramework CurrentWeaponFramework() const { return _currentWeaponFramework; }
    void ChangeWeaponType(WeaponFramework framework);
    void SetWeaponData(const Messages::WeaponDisplayInfo& info);
    ::ProjectileController& ProjectileController();
    float AttackFrameExpireTime() const;  // seconds after which a strike that was not seen to land has failed
    void OnChargedProjectile();           // a motion draws the bow
    void OnShootProjectile();             // and lets go
    void ForceRemoveUnfiredArrow();
    std::string CurrentActiveAnimationClipToString() const;  // the clips that are mixed now, with their weights

    // Where it is.
    Vec3 CurrentPosition() const override;
    void SetCurrentPosition(const Vec3& position) override;
    void TurnToYaw(float yaw, bool snap) override;
    Vec3 CameraOrigin() const override;
    Vec3 GroundNeededAhead() const override;
    engine::SceneObject& Figure() const override { return Object(); }
    Vec3 InteractionPosition() override { return CameraOrigin(); }
    Vec3 FloatingUIPosition() const;
    Vec3 MoveDir{0};

    // Its body.
    engine::ClipPlayer* Anim() const;
    engine::SceneObject* MeshObjectTransform() const override { return _meshObject; }
    engine::SceneObject* Bip001Transform() const override { return _rootBone; }
    engine::SceneObject* GetHeadTransform() const override { return _meshObject; }
    engine::SceneObject* WeaponTipTransform() const override { return _weaponTip; }
    using CharacterBehavior::GetBodyPartTransform;
    engine::SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) override;
    ::BoneMergeable& BoneMergeable() override;
    bool WillBeRendered() const override;
    bool IsLoaded() const;

    // How it looks.
    void ChangeCostume(CostumeType type, std::string_view path) { _costume.ChangeCostume(type, path); }
    void ChangeCostumeColor(CostumeType type, const ItemColor& color) { _costume.ChangeCostumeColor(type, color); }
    void ChangeAccessory(std::string_view bone, std::string_view path) { _costume.SetAccessoryModel(bone, path); }
    CharacterCostume& Costume() { return _costume; }
    const std::string& CurrentBodyCostume() const { return Display.Body.empty() ? Display.DefaultBody : Display.Body; }
    void Cmd_PutOnInnerCostume();
    void Cmd_PutOnCurrentCostume();
    float BodySize() const { return _bodySize; }
    float ChangeBodySize(float bodySize);  // gives the size that it can really have
    void UpdateBodyScale();
    void SetVisible(bool visible);
    bool GetVisible() const { return _visible; }
    void SetOutlineEnabled(bool isEnabled);
    void SetIsOccluded(bool isOccluded);  // hidden behind something, it has an outline
    void SetPlaneShadowEnabled(bool isEnabled);
    void SetParticleEffects(const std::vector<Pair<std::string, std::string>>& effects);  // path and bone of each
    int EmitParticle(std::string_view effect, std::string_view bone, bool follow);

    // What it holds, by the path of the model; empty for nothing.
    void ChangeEquipment(std::string_view path);
    void ChangeEquipmentColor(const ItemColor& color);
    void SetEquipmentVisible(bool visible);
    void ReserveMotionEquipment(const std::string& equipment, const ItemColor& color);  // for the next motion
    void ReEquipCurrentWeapon() override;
    void ChangeEquipmentForMotion(const std::string& path) override;

    // What motion it shows. Names come without "M_" and "F_".
    bool TryPlayClip(const ClipInfo& clipInfo, float playbackRate);
    void PlayMotionForcely(std::string_view clipName, float playbackRate);  // not in a fight
    void PlayMotionsForcely(float playbackRate, std::vector<std::string> clipNames);
    float PlayAnim(const std::string& clipName, bool loop, float beginTime, float playbackRate, float transitionTime);
    void LateMotionUpdate();  // begins what was asked for in this frame
    const ClipInfo* CurrentPlayerClipInfo() const;
    const ClipInfo* LastPlayerClipInfo() const;  // the one that fades in counts already
    bool HasAnimTag(PlayerAnimationClipTag tag) const;
    const char* MotionPrefix() const { return IsMale ? "M_" : "F_"; }
    bool IsAnimPlaying() const override;
    AnimationClipInfo GetCurrentAnimationClipInfo() override;
    bool AnimationEventProhibited() const override { return Display.Invisible; }
    SoundSwitch GetVoiceTypeSwitch() const override { return VoiceSoundSwitch; }

    // How it follows the server.
    ::PathMovable& PathMovable();
    void HandleMoveMsg(const Messages::Move& message);
    double GetMoveServerTime() const override;
    bool IsServerSideMoveControl() const;
    void AddDrawLineBuffer(const std::vector<Messages::DrawLineBase>& points);

    // What it rides.
    ::Driver* Driver() const;
    bool IsRiding() const;
    void SetBoardingOn(BoardingOn boardingOn, const std::string& vehicleEntityId, bool fromAppear);
    // True when it rides that one now. To who is in the saddle already, as the server says, the animal comes; else he
    // gets on where it stands.
    bool TryMountTarget(const std::string& targetId, bool isInSaddle);

    // What is around it.
    bool IsIndoor() const override { return _isIndoor; }
    TileObject* CurrentTileObject() const;
    void SetWaterDepthLevel(DepthLevel level) override;
    void ProcessWaterDepth() override;
    void ProcessAffectNearObject() override;
    float SwimmableDepthRatio() const;  // of the deep water
    bool IsSwimmable() const { return SwimmableDepthRatio() > 0; }

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PlayerBehavior)

protected:
    void OnTileChanged(const Point2& previous, const Point2& current) override;

private:
    void TransferEvent(PlayerBehavior& old);
    void UpdateVelocity();
    void UpdateDirAngle();
    void CheckAlive();
    void OnDie(bool alreadyDead);
    void OnRespawn();

    void OnCostumeModelChanged();
    void RefreshEquipmentModel();
    void AttachEquipmentModel(engine::SceneObject& model, const std::string& path);
    void DetachEquipmentModel();
    void ApplyEquipmentVisible();
    void ApplyEquipmentColor(bool force);
    void UpdateWeaponTip();
    void RefreshEquipmentAnim();

    void OnMovementProcessed(const Messages::Movement& movement);
    engine::Routine CoReservedMountTarget();
    void ProcessDrawLines();
    void ProcessWaterRipple();

    // The model's.
    std::string _headBone = "Bip001_Head";
    std::string _bodyBone = "Bip001_Spine1";
    std::string _armBone = "Bip001_L_UpperArm";
    std::string _legBone = "Bip001_L_Thigh";
    std::string _spineBone = "Bip001_Spine";
    std::string _aimBasis = "Attachment_LH";  // what it shoots from
    bool _useAnimBlendTreeInterp = true;      // clips of a blend tree mix, instead of taking turns

    engine::Ref<engine::SceneObject> _meshObject;
    engine::Ref<engine::SceneObject> _rootBone;
    engine::Ref<engine::Renderer> _mainRenderer;
    engine::Ref<BoneFlinchingController> _boneFlinchingController;
    engine::Ref<BoneLookAtTarget> _lookAtController;
    engine::Ref<::Driver> _driver;
    mutable engine::Ref<engine::ClipPlayer> _anim;
    std::unique_ptr<::BoneMergeable> _boneMergeable;

    bool _isCombatMode = false;
    engine::Ref<engine::SceneObject> _target;
    WeaponFramework _currentWeaponFramework = WeaponFramework::NONE;
    std::unique_ptr<::ProjectileController> _projectileController;
    std::optional<float> _prevLife;

    float _prevMoveTime = -1;
    Vec3 _prevPosition{0};

    CharacterCostume _costume;
    bool _prevHeadVisible = true;  // while it wears its underwear
    ItemColor _prevBodyColor;
    float _bodySize = 1;
    bool _visible = true;
    std::map<std::pair<std::string, std::string>, int> _effectDict;  // particle ids by path and bone

    PlayerEquipment _playerEquipment;
    bool _equipmentVisible = true;
    std::string _loadingEquipmentPath;
    std::string _equipmentPath;
    engine::Ref<engine::SceneObject> _equipmentObj;
    engine::Ref<engine::ClipPlayer> _equipmentAnim;
    engine::Ref<engine::SceneObject> _weaponTip;
    ItemColor _equipmentColor;

    std::unique_ptr<PlayerMotions> _motions;

    PlayerBufferTime _playerBufferTime;
    std::unique_ptr<::PathMovable> _pathMovable;
    std::string _reservedMountTargetId;  // a vehicle that is not here yet
    std::vector<Messages::DrawLineBase> _drawLineBuffer;

    bool _isIndoor = false;
    std::unique_ptr<WaterRipple> _rippleOnRiver;
    std::unique_ptr<WaterRipple> _rippleOnOcean;
};
