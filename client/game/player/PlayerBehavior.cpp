/*
 * Joins the parts of a player's avatar: path, motions, costume, equipment, projectiles, bones and
 * vehicle. OnCreate finds the optional parts and connects their signals; OnFrame moves the player,
 * measures his velocity and updates the motions; OnLateFrame works on the posed bones and then
 * looks at his life. Death and return are not reported from outside but noticed by comparing the
 * life of one frame with that of the last. Parts may be missing, or are made when first asked for,
 * so code that merely updates them checks the field and does not call the accessor.
 */
#include "player/PlayerBehavior.h"

#include <array>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/KUtility.h"
#include "core/ListExtensions.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/MeshRenderer.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Drawing.h"
#include "player/EntityRef.h"
#include "player/Outline.h"
#include "player/PathMovable.h"
#include "player/PlayerCondition.h"
#include "player/PlayerController.h"
#include "player/animation/PlayerAnimationClipManager.h"
#include "player/animation/PlayerMotions.h"
#include "player/fights/DamageEffectManager.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/fights/ProjectileController.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "render/CameraShaker.h"
#include "render/animation/AnimationEventController.h"
#include "render/bones/BoneFlinchingController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/bones/BoneMergeable.h"
#include "render/bones/JiggleBonesController.h"
#include "render/shadows/PlaneShadows.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "world/WaterRipple.h"

namespace Maths = Utils::Maths;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using L10N::T;

REFLECT_MEMBER_ENUM(PlayerBehavior, WeaponFramework, BAREHAND, ONEHAND, TWOHAND, BOW, SLING, CROSSBOW, SHIELD, LANCE,
                    CHAINSAW, SCARED, PROLOGUE_WEAPON, NONE)
REFLECT_COMPONENT(PlayerBehavior, CharacterBehavior,
                  FIELDS(IsMale, _headBone, _bodyBone, _armBone, _legBone, _spineBone, _aimBasis,
                         _useAnimBlendTreeInterp),
                  CALLS(OnAttack, OnChargedProjectile, OnShootProjectile, Cmd_PutOnInnerCostume,
                        Cmd_PutOnCurrentCostume))

PlayerBehavior::PlayerBehavior() : _motions(std::make_unique<PlayerMotions>(*this)) {}
// Defined here, where the types that the smart pointers own are complete.
PlayerBehavior::~PlayerBehavior() = default;

void PlayerBehavior::OnCreate() {
    CharacterBehavior::OnCreate();
    SceneObject& object = Object();
    // The first child is taken for the mesh, so the order of the children matters. Without a child
    // the bones and the main renderer stay empty, and the player never counts as rendered.
    _meshObject = object.Children().empty() ? nullptr : object.Children().front();
    if (_meshObject) {
        _rootBone = _meshObject->FindPath("Bip001");
        if (const SceneObject* body = _meshObject->FindPath("Body"))
            _mainRenderer = body->Get<engine::Renderer>();
    }
    // The equipment is switched on the first signal and its model read on the second, which
    // therefore has to find the switch already made.
    _motions->Changing.Add(*this, [this] { _playerEquipment.AnimMotionChanged(); });
    _motions->Changed.Add(*this, [this] {
        RefreshEquipmentModel();
        RefreshEquipmentAnim();
    });
    _driver = object.Get<::Driver>();
    Shadows = object.Get<PlaneShadows>();
    _boneFlinchingController = object.Get<BoneFlinchingController>();
    _lookAtController = object.Get<BoneLookAtTarget>();
    if (auto* events = object.Get<AnimationEventController>())
        events->AnimEventMotionChanged.Add(*this, &PlayerBehavior::RefreshEquipmentModel);
    // Needs the shadows looked up above, so it cannot move ahead of them.
    _costume.Init(IsMale, _meshObject, object.Get<JiggleBonesController>(), Shadows);
    _costume.ModelChanged.Add(*this, &PlayerBehavior::OnCostumeModelChanged);
    if (auto* stabilizer = object.Get<RidingStabilizer>())
        stabilizer->SetEnabled(false);
}

void PlayerBehavior::OnFirstFrame() {
    // A preview neither registers its renderers nor raises Started.
    if (IsPreview)
        return;
    RegisterRenderers(Object().GetAllInChildren<engine::SkinnedMeshRenderer>());
    Started();
}

void PlayerBehavior::OnFrame() {
    if (IsPreview)
        return;
    if (!IsLocalPlayer())
        ProcessDrawLines();
    // During a cut scene the path stands still, but velocity and motions below are still updated.
    if (!PlayerController::IsCutScenePlayed())
        PathMovable().Process();
    if (_isCombatMode)
        CombatMovementProcessed(CurrentPosition(), CurrentYaw(), CurrentAnimKeyName());
    // After the path has been processed, since it measures the step just made; and before the
    // motions, so that they find this frame's IsMoving.
    UpdateVelocity();
    if (WillBeRendered()) {
        ProcessWaterDepth();
        ProcessWaterRipple();
    }
    if (IsRiding())
        _driver->UpdateVehicleMovingMotion(IsMoving);
    _motions->Update(_useAnimBlendTreeInterp);
    // The field and not the accessor, which would make a controller for everyone who never shoots.
    if (_projectileController)
        _projectileController->UpdateProjectiles();
    if (IsLocalPlayer())
        ProcessAffectNearObject();
}

namespace {
// Windows show people from above, like the world. They look up at the player.
void RaiseHead(PlayerBehavior& preview) {
    constexpr Vec3 Up{-26, 0, 0};
    // The tilt is multiplied onto the rotation it finds, about the head's own axes. It relies on
    // the pose being written anew each time; otherwise the head would turn 26 degrees further with
    // every call.
    if (engine::SceneObject* head = preview.GetBodyPartTransform(Shared::Battle::BodyPart::Head, true))
        head->Place().SetLocalRotation(head->Place().LocalRotation() * engine::FromEulerAngles(Up));
}
}

void PlayerBehavior::OnLateFrame() {
    const bool isRendered = WillBeRendered();
    // The dead get their motion even when nobody sees them; the living who are out of sight are
    // spared the work.
    if (isRendered || !IsAlive())
        LateMotionUpdate();
    if (isRendered) {
        UpdateBodyScale();
        if (_boneFlinchingController)
            _boneFlinchingController->ForceUpdateFirst();
        if (IsPreview)
            RaiseHead(*this);
        // Comes after scale, flinching and the raised head, so that what hangs on the skeleton
        // follows the finished pose.
        if (_boneMergeable)
            _boneMergeable->UpdateBoneMergeSet();
        if (IsPreview)
            return;
        _motions->CarryAvatarAway();
    }
    CheckAlive();
}

void PlayerBehavior::OnDisable() {
    if (_projectileController)
        _projectileController->OnRemoved();
    if (_rippleOnRiver)
        _rippleOnRiver->Stop();
    if (_rippleOnOcean)
        _rippleOnOcean->Stop();
}

void PlayerBehavior::SetLocalPlayer(PlayerBehavior& player) {
    PlayerBehavior* before = LocalPlayer;
    // Stops here for the same player, who would otherwise take over the signals from himself.
    if (before == &player)
        return;
    if (before)
        player.TransferEvent(*before);
    LocalPlayer = &player;
    player.BecomeCurrent();
    if (player.Shadows)
        player.Shadows->RefreshOption();
}

// Those who listen to the own player keep listening when his body is replaced. A signal added to
// the class has to be added here as well if its listeners are to survive the change.
void PlayerBehavior::TransferEvent(PlayerBehavior& old) {
    CharacterBehavior::TransferEvent(old);
    Started.TakeOver(old.Started);
    DamageTaken.TakeOver(old.DamageTaken);
    Died.TakeOver(old.Died);
    Respawned.TakeOver(old.Respawned);
    AttackSucceeded.TakeOver(old.AttackSucceeded);
    TargetChanged.TakeOver(old.TargetChanged);
    MotionConditionChanged.TakeOver(old.MotionConditionChanged);
    CombatMovementProcessed.TakeOver(old.CombatMovementProcessed);
    RootMotionDeltaUpdated.TakeOver(old.RootMotionDeltaUpdated);
    VisibleChanged.TakeOver(old.VisibleChanged);
    IsIndoorChanged.TakeOver(old.IsIndoorChanged);
    // The vehicle's signals move only if both bodies have a driver.
    if (_driver && old._driver)
        _driver->TransferEvent(*old._driver);
    _prevLife = old._prevLife;  // who was dead may live again in his new body
}

std::string PlayerBehavior::GetName() const {
    return PlayerName.empty() ? std::string(T::_("알수없음")) : PlayerName;
}

std::string PlayerBehavior::GetAttackNameForDeathMsg() const {
    // Each phrase starts with a Korean particle, so it has to follow a name directly. The choice
    // is random, and two calls for one death may differ.
    const std::array phrases{T::_("에게 급소를 가격당해"), T::_("의 펀치에 맞아"), T::_("의 칼날에 베어"),
                             T::_("의 이빨에 물려"), T::_("의 몸통 박치기에 당해")};
    return std::string(Utils::Extensions::Random(phrases));
}

// --- Life

bool PlayerBehavior::IsAlive() const {
    // Without a gauge the player counts as alive, so nobody is taken for dead before his life is
    // known.
    return !Life || Life->Get() > 0;
}

bool PlayerBehavior::IsTired() const {
    return GetSurvivalGauge("fatigue") && PlayerCondition::IsWornOut();
}

void PlayerBehavior::SetSurvivalGauge(GaugePtr life, const Gauges& gauges) {
    const GaugePtr* named = gauges.Find("life");
    const GaugePtr& first = named ? *named : life;
    // Has to be worked out before the base class gets the gauges: `first` may refer to `life`,
    // which is moved away below, and Life must still be unset for a newcomer.
    const bool arrivesDead = !Life && first && first->Get() <= 0;
    if (arrivesDead)
        _prevLife = 0;
    CharacterBehavior::SetSurvivalGauge(std::move(life), gauges);
    if (arrivesDead)
        OnDie(true);
}

void PlayerBehavior::CheckAlive() {
    if (!Life)
        return;
    const float life = Life->Get();
    // From 30 to 0 he dies, from 0 to 50 he returns, and from 0 to 0 nothing happens. The first
    // reading has nothing to be compared with and only sets the start.
    const std::optional<float> before = std::exchange(_prevLife, life);
    if (before && *before > 0 && life <= 0)
        OnDie(false);
    else if (before && *before <= 0 && life > 0)
        OnRespawn();
}

void PlayerBehavior::OnDie(bool alreadyDead) {
    Died(*this);
    // Who was dead on arrival makes no sound, but listeners and the last attacker are told all the
    // same.
    if (!alreadyDead)
        SoundManager::PlayEvent("v_die_exception", SoundPosition::Chase(&Object()), VoiceSoundSwitch);
    if (auto* killer = LastAttacker ? LastAttacker->Get<CharacterBehavior>() : nullptr)
        killer->OnKilledPlayer(*this);
}

void PlayerBehavior::OnRespawn() {
    MotionConditionChanged();
    Respawned(*this);
}

// --- Fights

void PlayerBehavior::OnTakeDamage(const Messages::Damage& damage, SceneObject* attacker) {
    CharacterBehavior::OnTakeDamage(damage, attacker);
    auto* enemy = attacker ? attacker->Get<CharacterBehavior>() : nullptr;
    // The voice, the note of the attacker and the look towards him are for the living; flinching,
    // effects and the signal below come in any case.
    if (IsAlive()) {
        if (IsLocalPlayer() && damage.Value > 0)
            SoundManager::PlayEvent("v_damage_exception", SoundPosition::Chase(&Object()), VoiceSoundSwitch);
        if (IsLocalPlayer())
            DeathActionDescriptor::Attacked(enemy);
        if (_lookAtController)
            _lookAtController->SetLookTarget(attacker, true);
    }
    if (damage.Value > 0) {
        const bool isCritical =
            static_cast<int>(damage.Effects) & static_cast<int>(Shared::Battle::DamageEffects::Critical);
        if (IsLocalPlayer() && isCritical && CameraShaker::Exist())
            CameraShaker::Instance()->DamageShake(std::max(damage.Value / 3, 3));
        TakeBoneFlinching(damage.Part);
    }
    DamageEffectManager::PlayDamagerEffectSet(attacker, damage, *this);
    // The enemy is null when the attacker is missing or is no character, so listeners have to
    // expect that.
    DamageTaken(enemy, damage);
}

// The part that was hit is ignored; the back takes every blow, or the whole object if that bone is
// not found.
void PlayerBehavior::TakeBoneFlinching(BodyPart) {
    if (_boneFlinchingController)
        _boneFlinchingController->TakeBoneFlinching(GetBodyPartTransform(BodyPart::Back, false));
}

void PlayerBehavior::OnAttack() {
    // The target may have been lost between the start of the blow and this moment; then the blow
    // counts for nothing.
    auto* enemy = _target ? _target->Get<CharacterBehavior>() : nullptr;
    if (!enemy)
        return;
    // For the own player's blow the enemy flinches at once, apart from the flinch that
    // OnTakeDamage gives him.
    if (IsLocalPlayer())
        enemy->TakeBoneFlinching(BodyPart::Body);
    AttackSucceeded(*enemy, BodyPart::Body, CurrentAnimKeyName());
}

float PlayerBehavior::AttackFrameExpireTime() const {
    return _projectileController && _projectileController->ProjectileWeaponEquipped() ? 5 : 1;  // arrows need to fly
}

ProjectileController& PlayerBehavior::ProjectileController() {
    if (!_projectileController) {
        // The bone is looked up just once, when the controller is made. If it is not found, or the
        // skeleton is not known yet, the controller stays with the whole object.
        SceneObject* hand = _rootBone ? _rootBone->FindBelow(_aimBasis) : nullptr;
        _projectileController = std::make_unique<::ProjectileController>(hand ? *hand : Object());
    }
    return *_projectileController;
}

void PlayerBehavior::OnChargedProjectile() {
    ProjectileController().OnChargedProjectile(_target);
}

void PlayerBehavior::OnShootProjectile() {
    ProjectileController().OnShootProjectile(_target);
}

void PlayerBehavior::ForceRemoveUnfiredArrow() {
    ProjectileController().ForceRemovUnfiredArrow();
}

void PlayerBehavior::SetTarget(SceneObject* target) {
    // The id is renewed even for the same target, but the signal is raised on a change only, and
    // after both fields are set, so listeners already see the new target.
    SceneObject* before = _target;
    _target = target;
    TargetEntityId = EntityIdOf(target);
    if (before != target)
        TargetChanged(before, target);
}

void PlayerBehavior::SetCombatMode(bool combatMode) {
    if (std::exchange(_isCombatMode, combatMode) == combatMode)
        return;
    MotionConditionChanged();
    // Leaving the fight also gives up the target, which raises TargetChanged if there was one.
    if (!combatMode)
        SetTarget(nullptr);
}

bool PlayerBehavior::IsFacingTarget() const {
    return _target && HasAnimTag(PlayerAnimationClipTag::LookAtTarget);
}

// --- Where it is

Vec3 PlayerBehavior::CurrentPosition() const {
    return Place().LocalPosition();
}

void PlayerBehavior::SetCurrentPosition(const Vec3& position) {
    // Standing still costs no tile check.
    if (position == CurrentPosition())
        return;
    Place().SetLocalPosition(position);
    CheckCurrentTile(false);
}

void PlayerBehavior::TurnToYaw(float yaw, bool snap) {
    constexpr float TurnSpeed = 500;  // degrees a second, in a fight
    // Only a fight slows the turn; outside it `snap` makes no difference. A frame of 0.02 s allows
    // 10 degrees, so a quarter turn takes nine such frames.
    if (_isCombatMode && !snap) {
        const float now = Place().LocalEulerAngles().y;
        const float step = TurnSpeed * Time::Delta;
        yaw = now + std::clamp(Maths::NormalizeAngDeg(yaw - now), -step, step);
    }
    // Pitch and roll are set to zero, so the player stays upright whatever tilted him before.
    Place().SetLocalEulerAngles({0, yaw, 0});
}

Vec3 PlayerBehavior::GroundNeededAhead() const {
    return _driver ? _driver->CalcPosBiasForChunkUpdate() : Vec3(0);
}

Vec3 PlayerBehavior::CameraOrigin() const {
    constexpr float Height = 100;
    const Vec3 position = CurrentPosition();
    // The height is fixed and not the player's own, so going up and down does not move this
    // origin.
    const Vec3 origin(position.x, Height, position.z);
    return _driver ? _driver->CalcCameraOrigin(origin) : origin;
}

Vec3 PlayerBehavior::FloatingUIPosition() const {
    return IsRiding() && _driver->Vehicle() ? _driver->Vehicle()->Place().Position() : CurrentPosition();
}

void PlayerBehavior::UpdateVelocity() {
    // A negative time marks the first call. Starting from the present place keeps the way from the
    // initial position from counting as a movement.
    if (_prevMoveTime < 0) {
        _prevMoveTime = Time::Now;
        _prevPosition = CurrentPosition();
    }
    const Vec3 delta = CurrentPosition() - _prevPosition;
    IsMoving = delta != Vec3(0);
    if (IsMoving) {
        const float elapsed = Time::Now - std::exchange(_prevMoveTime, Time::Now);
        // If no time has gone by, the old position is kept, so this step is counted with the next
        // one instead of being divided by zero.
        if (elapsed > 0) {
            CurrentVelocity = delta / elapsed;
            _prevPosition = CurrentPosition();
        }
    } else {
        CurrentVelocity = Vec3(0);
    }
    if (_isCombatMode)
        UpdateDirAngle();
}

void PlayerBehavior::UpdateDirAngle() {
    // 0 also stands for no target and for standing still, the same as walking straight towards the
    // target. Walking at yaw 30 with the target at yaw 210 gives 180, straight away from it.
    DirAngle = 0;
    if (!_target || CurrentVelocity == Vec3(0))
        return;
    const Vec3 towards = _target->Place().Position() - CurrentPosition();
    DirAngle = Maths::PositiveAngDeg(Maths::CalcYaw(CurrentVelocity) - Maths::CalcYaw(towards));
}

// --- Its body

engine::ClipPlayer* PlayerBehavior::Anim() const {
    // Searched for again at each call until one is found, inactive children included.
    if (!_anim)
        _anim = Object().GetInChildren<engine::ClipPlayer>(true);
    return _anim;
}

SceneObject* PlayerBehavior::GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3&) {
    const std::string* bone = part == BodyPart::Head   ? &_headBone
                              : part == BodyPart::Body ? &_bodyBone
                              : part == BodyPart::Arm  ? &_armBone
                              : part == BodyPart::Leg  ? &_legBone
                              : part == BodyPart::Back ? &_spineBone
                                                       : nullptr;
    SceneObject* found = bone && _rootBone ? _rootBone->FindBelow(*bone) : nullptr;
    // A part without a bone of its own is treated like a bone that is not found. Callers that
    // cannot deal with null pass false and get the player's object instead.
    return found || allowNull ? found : &Object();
}

BoneMergeable& PlayerBehavior::BoneMergeable() {
    // Takes the mesh and the root bone as they are at the first call, so it must not be asked for
    // before OnCreate has found them.
    if (!_boneMergeable) {
        _boneMergeable = std::make_unique<::BoneMergeable>(_meshObject, _rootBone);
        // What is merged onto the skeleton, such as a weapon, joins the player's renderers and
        // leaves them again when it is taken off.
        _boneMergeable->BoneAttached.Add(*this, &PlayerBehavior::RegisterRenderers);
        _boneMergeable->BoneDetached.Add(*this, &PlayerBehavior::UnregisterRenderers);
    }
    return *_boneMergeable;
}

bool PlayerBehavior::WillBeRendered() const {
    // The renderer of the body speaks for the whole avatar.
    return _mainRenderer && _mainRenderer->IsSeen();
}

bool PlayerBehavior::IsLoaded() const {
    return _costume.IsCostumeLoaded() && _motions->HasStarted();
}

// --- Its motions

bool PlayerBehavior::TryPlayClip(const ClipInfo& clipInfo, float playbackRate) {
    return _motions->TryPlay(clipInfo, playbackRate);
}

void PlayerBehavior::PlayMotionForcely(std::string_view clipName, float playbackRate) {
    PlayerAnimationClipManager* clips = PlayerAnimationClipManager::Instance();
    // In a fight the clip is not even looked up, so motions asked for from outside cannot break
    // into it. An unknown name, or a manager that is not there yet, is passed over silently.
    const ClipInfo* info = clips && !_isCombatMode ? clips->GetPlayerAnimationClipInfo(clipName) : nullptr;
    if (info)
        TryPlayClip(*info, playbackRate);
}

void PlayerBehavior::PlayMotionsForcely(float playbackRate, std::vector<std::string> clipNames) {
    // The same rule for a whole sequence: in a fight it is dropped, not put off until later.
    if (!_isCombatMode)
        _motions->PlaySequence(playbackRate, std::move(clipNames));
}

float PlayerBehavior::PlayAnim(const std::string& clipName, bool loop, float beginTime, float playbackRate,
                               float transitionTime) {
    return _motions->PlayAnim(clipName, loop, beginTime, playbackRate, transitionTime);
}

void PlayerBehavior::LateMotionUpdate() {
    _motions->BeginAsked();
}

const PlayerBehavior::ClipInfo* PlayerBehavior::CurrentPlayerClipInfo() const {
    return _motions->Current();
}

const PlayerBehavior::ClipInfo* PlayerBehavior::LastPlayerClipInfo() const {
    return _motions->Last();
}

bool PlayerBehavior::HasAnimTag(PlayerAnimationClipTag tag) const {
    const ClipInfo* info = LastPlayerClipInfo();
    return info && info->HasAnimTag(tag);
}

bool PlayerBehavior::IsAnimPlaying() const {
    return _motions->IsPlaying();
}

AnimationClipInfo PlayerBehavior::GetCurrentAnimationClipInfo() {
    return _motions->CurrentClip();
}

std::string PlayerBehavior::CurrentActiveAnimationClipToString() const {
    return _motions->ToString();
}
