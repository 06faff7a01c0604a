/*
 * Turns input and the requests of other code into steps, motions and server messages of the
 * player's own avatar. In a frame the held direction goes to _localMoveNavigator, whose move and
 * yaw are then carried out by _localMoveOperator; the operator reports blocked ways, reached yaws
 * and slides back through signals. In a server-side battle that chain rests, and the avatar's
 * combat movements set the last sent place instead. OnAwake makes the avatar and the motion
 * updater, so it has to run before nearly everything else here.
 */
#include "player/PlayerController.h"

#include <algorithm>
#include <utility>

#include <glm/geometric.hpp>

#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/sound/SoundEngine.h"
#include "gamedata/Constants.h"
#include "input/InputSystem.h"
#include "messages/entities/Death.h"
#include "messages/entities/Drawing.h"
#include "messages/entities/Effects.h"
#include "messages/entities/PlayerNotices.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"
#include "render/OccluderVisibleManager.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "render/particles/ParticleManager.h"
#include "sound/AmbientSoundManager.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/curtains/TeleportLoadingCurtain.h"
#include "world/TerrainA6.h"
#include "world/WorldLineRenderer.h"

using engine::SceneObject;
using engine::Vec3;
using L10N::T;
using Utils::LayerHelper;
using DepthLevel = TerrainWater::WaterDepthLevel;
using enum PlayerAnimationClipTag;

REFLECT_COMPONENT(PlayerController, engine::Component,
                  FIELDS(_bushMoveSpeedRatioTiny, _bushMoveSpeedRatioSmall, _bushMoveSpeedRatioMedium,
                         _bushMoveSpeedRatioLarge, _roadMoveSpeedRatio, _dieParticleType),
                  CALLS())

namespace {
// Null while there is no avatar. Methods that dereference it at once, such as CombatMode and Info,
// may only be called while one exists.
PlayerBehavior* Me() {
    return PlayerBehavior::LocalPlayer;
}

// Null without a driver and also while the driver is on foot, so a result means that he rides
// right now and that its speeds apply.
const Driver* Ride() {
    const Driver* driver = Me() ? Me()->Driver() : nullptr;
    return driver && driver->IsRiding() ? driver : nullptr;
}

// Whether an animal hides him from the camera, other than the one that he rides.
bool IsBehindAnimal() {
    constexpr float Chest = 100;
    const Vec3 place = Me()->Place().Position() + Vec3(0, Chest, 0);
    const engine::Ray ray = MainCamera::WorldToScreenRay(place);
    // The ray is no longer than the way from its origin to his chest, so animals that stand behind
    // him do not count.
    const auto hits = Utils::Collisions::RayCast(ray, glm::distance(ray.Origin, place), LayerHelper::InteractionMask);
    const Driver* ride = Ride();
    const SceneObject* mount = ride && ride->Vehicle() ? &ride->Vehicle()->Object() : nullptr;
    return std::ranges::any_of(hits, [mount](const engine::Hit& hit) {
        const SceneObject& body = hit.Collider->Object();
        // Players are CharacterBehaviors too. The last test leaves out other players and the
        // avatar itself, which the ray may well touch at its end.
        return &body != mount && body.Get<CharacterBehavior>() && !body.Get<PlayerBehavior>();
    });
}

// Zero as long as the constants are missing; TryJump then asks for no more than that the gauge
// exists.
float NeededStamina() {
    const auto& constants = Yaml::Constants::Instance();
    return constants ? static_cast<float>(constants->Dash.Stamina) : 0;
}

// The renderer belongs to the avatar's object and is made at first use, so an avatar on another
// object gets its own.
WorldLineRenderer& Lines() {
    return Me()->Object().GetOrAdd<WorldLineRenderer>();
}

// False as well while there is no controller or no current clip, so callers need no check of their
// own.
bool HasTag(PlayerAnimationClipTag tag) {
    const LocalMotionUpdater* motions = PlayerController::MotionUpdater();
    return motions && motions->CurrentClipInfo() && motions->CurrentClipInfo()->HasAnimTag(tag);
}
}

PlayerController::PlayerController() = default;
// Defined here, where LocalMotionUpdater is a complete type, because destroying the unique_ptr
// that holds it requires that.
PlayerController::~PlayerController() = default;

// Callbacks that may run much later ask here again instead of keeping a pointer: the controller
// may be gone by then, and OnPreReconnect replaces the updater.
LocalMotionUpdater* PlayerController::MotionUpdater() {
    return HasInstance() ? Instance()->_localMotionUpdater.get() : nullptr;
}

// Until the server says where the player is and what he looks like, somebody stands at the origin.
void PlayerController::OnAwake() {
    ParticleManager::Cache(_dieParticleType);
    PlayerBehavior& player =
        PlayerManager::MakePlayerObject(false, Vec3(0), Session::PlayerId, false, PlayerBehavior::DefaultMotion);
    player.Object().Name = "Player";
    PlayerBehavior::SetLocalPlayer(player);
    // Once is enough. A later avatar inherits these listeners in SetLocalPlayer, and listening to
    // it again would run each handler twice.
    ListenToPlayer(player);

    _localMotionUpdater = std::make_unique<LocalMotionUpdater>();
    _localMoveOperator.SetMotionUpdater(*_localMotionUpdater);
    _localMoveOperator.MovingBlocked.Add(*this, [this] { _localMoveNavigator.MoveOperator_MovingBlocked(); });
    _localMoveOperator.TargetYawReached.Add(*this, [this] { _localMoveNavigator.MoveOperator_TargetYawReached(); });
    _localMoveOperator.CollisionSlideOccurred.Add(
        *this, [this](const Vec3& delta) { _localMoveNavigator.MoveOperator_CollisionSlideOccurred(delta); });
    Object().GetOrAdd<engine::SoundListener>();
    // The listener is the controller's own object, not the avatar's, so it stays valid when the
    // avatar is replaced. OnFrame moves it along.
    SoundManager::SetListenerObject(&Object());
}

// The next avatar takes these over.
void PlayerController::ListenToPlayer(PlayerBehavior& player) {
    player.Died.Add(*this, [this](PlayerBehavior&) { OnDied(); });
    player.Respawned.Add(*this, [this](PlayerBehavior&) { OnRespawned(); });
    player.TileChanged.Add(*this, [this](const Point2&, const Point2&) { OnTileChanged(); });
    player.TargetChanged.Add(*this, [this](SceneObject*, SceneObject* target) { OnTargetChanged(target); });
    // The member is read at the time of the call, so this reaches the new updater after
    // OnPreReconnect has exchanged it.
    player.MotionConditionChanged.Add(*this, [this] { _localMotionUpdater->ConditionChanged(); });
    player.CombatMovementProcessed.Add(*this, [this](const Vec3& position, float yaw, const std::string&) {
        // OnFrame does not run the operator during such a battle. Without this, the navigator
        // would go on afterwards from the place where the fight began.
        if (IsInServerSideBattle())
            UpdateLastSentTransform(position, yaw);
    });
    player.RootMotionDeltaUpdated.Add(*this, [this](const Vec3& delta) {
        _localMoveOperator.ProcessLocalPlayerRootmotionDelta(_localMoveNavigator.GetMoveParam(), delta);
    });
}

void PlayerController::OnFirstFrame() {
    InputSystem& input = InputSystem::Instance();
    input.On(InputCommand::PlayerJump, *this, &PlayerController::InputPlayerJumped);
    input.On(InputCommand::Move, *this, &PlayerController::InputMoved);
    input.On(InputCommand::Draw, *this, &PlayerController::InputDrawed);
    input.On(InputCommand::GestureZoom, *this, &PlayerController::InputZoomed, InputSystem::Priority::Lower);
    input.MoveLocked.Add(*this, &PlayerController::StopMove);
    input.Draw().DrawLineSegmentAdded.Add(*this, [] { Lines().AddLineSegment(); });
    input.Draw().DrawLinePointAdded.Add(*this, [](const Vec3& place) { Lines().AddLinePoint(place); });
    Session::PreReconnect.Add(*this, &PlayerController::OnPreReconnect);

    MoveStarted.Add(*this, &UIBase::OnPlayerMoveStart);
    UIBase::AvatarMotion.Add(*this, [this](const std::string& motion, bool isOpening) {
        if (isOpening)
            _localMotionUpdater->Motion(motion);
        else
            _localMotionUpdater->RefreshMotion(motion, false, false);
    });
}

// Places are counted from another origin afterwards.
void PlayerController::OnPreReconnect() {
    _localMoveNavigator.Stop();
    _localMoveOperator.Forget();
    // This assignment destroys the updater that the operator was given in OnAwake, so the operator
    // has to receive the new one before it does anything else.
    _localMotionUpdater = std::make_unique<LocalMotionUpdater>();
    _localMoveOperator.SetMotionUpdater(*_localMotionUpdater);
}

void PlayerController::OnFrame() {
    if (!Me() || (!TerrainA6::IsPlayerInitialized() && !Session::IsPrologueMode()))
        return;
    // A stop that is reserved during a server-side battle stays reserved and takes effect in the
    // first frame after it, unless a new move or turn clears it.
    if (!IsInServerSideBattle()) {
        if (std::exchange(_stopMoveReserved, false)) {
            _localMoveNavigator.Stop();
            // Keeps a direction that is still held from starting him again. In the next frame
            // isMoving and _manualInputMove are both true, so ProcessInputMove sees no change and
            // does not allow the move; he stands until the player lets go and pushes anew.
            _manualMoveAllowed = false;
        } else {
            ProcessInputMove();
        }
        // The navigator has to know where the last step ended before its move and yaw are read for
        // the next one.
        _localMoveNavigator.UpdateTargetPosition(_localMoveOperator.LastSentPosition());
        _localMoveOperator.ProcessLocalPlayerMovements(_localMoveNavigator.GetMoveParam(),
                                                       _localMoveNavigator.GetYawParam(), _localMoveNavigator.Height);
    }
    if (!IgnoreOcclusionCheck)
        ProcessOcclusion();
    // Comes after the step, because the sound listener sits on this object and has to follow the
    // avatar's body.
    Place().SetPosition(Me()->GetBodyPartTransform(PlayerBehavior::BodyPart::Body, false)->Place().Position());
}

// Only remembers the direction; ProcessInputMove acts on it in the next frame. Input that is
// refused here leaves the former direction as it was.
void PlayerController::InputMoved(const InputCommandMessage& message) {
    const PlayerBehavior* player = Me();
    if (player && player->IsAlive() && !IsInServerSideBattle() &&
        !(Session::IsPrologueMode() && player->IsCombatMode()))
        _manualMoveDir = message.MoveDirection;
}

void PlayerController::ProcessInputMove() {
    const InputSystem& input = InputSystem::Instance();
    // The direction outlives its message, so it is cleared here once the player lets go. That is
    // asked only while a manual move is under way; a move lock or death clears it at any time.
    if ((_manualInputMove && !input.MovedByManual()) || input.MoveLock() || !Me()->IsAlive())
        _manualMoveDir = Vec3(0);
    const bool isMoving = _manualMoveDir != Vec3(0);
    // The new state is stored and compared with the old one, so the signals fire on changes only:
    // from false to true MoveStarted runs once, and while the direction is held, true meets true
    // and nothing is sent.
    if (std::exchange(_manualInputMove, isMoving) != isMoving) {
        if (isMoving) {
            _manualMoveAllowed = true;
            MoveStarted();
        } else {
            MoveEnded();
            _localMoveNavigator.Stop();
        }
    }
    if (_manualInputMove && _manualMoveAllowed)
        _localMoveNavigator.MoveInDirection(_manualMoveDir);
}

void PlayerController::ProcessOcclusion() {
    if (!OccluderVisibleManager::HasInstance())
        return;
    OccluderVisibleManager& occluders = *OccluderVisibleManager::Instance();
    // By his feet: a ray to the head would pass over the walls, and roofs stop none.
    occluders.PushRayCastPosition(Me()->Place().Position());
    if (std::exchange(_occluded, occluders.IsOccluded() || IsBehindAnimal()) != _occluded)
        Me()->SetIsOccluded(_occluded);
}

// The latest request wins: a stop reserved earlier would otherwise end this move in OnFrame before
// its first step. The other move and turn requests below clear it for the same reason.
void PlayerController::MoveToPosition(const Vec3& position, std::function<void()> onComplete, float distanceThresh) {
    _stopMoveReserved = false;
    _localMoveNavigator.MoveToPosition(position, std::move(onComplete), distanceThresh);
}

void PlayerController::MoveToTarget(SceneObject* target, std::function<void()> onComplete,
                                    std::function<Vec3(SceneObject&)> onTargetPosition, float distanceThresh) {
    _stopMoveReserved = false;
    _localMoveNavigator.MoveToTarget(target, std::move(onComplete), std::move(onTargetPosition), distanceThresh);
}

void PlayerController::RotateToObject(const SceneObject* target, bool snap) {
    _stopMoveReserved = false;
    _localMoveNavigator.RotateToObject(target, snap);
}

void PlayerController::RotateToPosition(const Vec3& position, bool snap) {
    _stopMoveReserved = false;
    _localMoveNavigator.RotateToPosition(position, snap);
}

void PlayerController::TurnToYaw(float yaw, bool snap) {
    _stopMoveReserved = false;
    _localMoveNavigator.SetTargetYaw(yaw, snap);
}

void PlayerController::RotateDodgePrologue(const SceneObject* target, bool snap, bool backward) {
    _stopMoveReserved = false;
    _localMoveNavigator.RotateDodgePrologue(target, snap, backward);
}

void PlayerController::RotateToSidePrologue(const SceneObject* target, bool snap) {
    _stopMoveReserved = false;
    _localMoveNavigator.RotateToSidePrologue(target, snap);
}

void PlayerController::BeginAt(const Vec3& position, float yaw, float height, std::string_view motion) {
    UpdateLastSentTransform(position, yaw);
    SetHeight(height);
    const bool isBusy = motion != PlayerBehavior::DefaultMotion;
    _localMotionUpdater->Motion(motion, {.ForceTransition = true, .OverrideIdleMotion = isBusy});
    _localMotionUpdater->ForceUpdate();
    Teleport(position, TeleportType::Unknown, true);  // no older one counts any more
    _occluded = false;                                // the new avatar has no outline yet
    // This may run much later, when the avatar is already gone, hence the test inside.
    TerrainA6::OnReady(*this, [] {
        if (Me())
            Me()->CheckCurrentTile(true);
    });
}

// A true result of StepOut leaves the call of then to the operator. If he does not sit or cannot
// step out, it is called here at once.
void PlayerController::GetUp(const std::function<void()>& then) {
    if (!IsSeated() || !_localMoveOperator.StepOut(then))
        then();
}

void PlayerController::Teleport(const Vec3& position, TeleportType type, bool instance) {
    // Numbers the teleports so that only the latest one counts. If number 4 still waits behind a
    // curtain when BeginAt makes number 5, the curtain's callback finds 5 instead of 4 and does
    // not move him.
    const int teleport = ++_teleports;
    // With a loading curtain already up there is no second one, and he is moved at once, just as
    // with instance.
    auto* curtain =
        instance || UIManager::IsLoadingCurtain() ? nullptr : UIManager::ShowLoadingCurtain<TeleportLoadingCurtain>();
    if (curtain) {
        curtain->SetReadyToTeleport([self = engine::Ref<PlayerController>(this), position, teleport] {
            if (self && self->_teleports == teleport)
                self->_localMoveOperator.Teleport(position);
        });
        // Waits until the curtain is gone, since the motion would otherwise play unseen. A warp
        // without a curtain of its own gets no such motion.
        if (type == TeleportType::Warp || type == TeleportType::WarpBack)
            UIManager::OnLoadingCurtainHidden([] {
                if (LocalMotionUpdater* motions = MotionUpdater())
                    motions->Motion("Warp_End", {.ForceTransition = true});
            });
    } else {
        _localMoveOperator.Teleport(position);
    }
    // Sent right away, even if the curtain still holds the teleport back and even if no move was
    // under way.
    MoveEnded();
}

// The move has to come from the player's own input, so a walk begun by MoveToPosition alone does
// not permit a jump. IsMoving is needed besides, as a held direction does not prove that he gets
// ahead.
bool PlayerController::CanTryJump() const {
    const PlayerBehavior* player = Me();
    return !Session::IsPrologueMode() && player && player->IsAlive() && !Ride() && !player->IsTired() &&
           player->WaterDepthLevel() <= DepthLevel::Foot && _manualInputMove && player->IsMoving;
}

void PlayerController::InputPlayerJumped() {
    if (CanTryJump())
        TryJump();
}

void PlayerController::TryJump() {
    // A press during a jump is dropped silently, before the stamina is looked at, so it brings no
    // notice.
    if (HasTag(Jump))
        return;
    const GaugePtr stamina = Me()->GetSurvivalGauge("stamina");
    // Stamina is compared here but not taken off. The exact amount is enough: if 10 are needed, 10
    // let him jump and 9 bring the notice. A missing gauge counts as too little.
    if (!stamina || stamina->Get() < NeededStamina()) {
        UIManager::SystemMsg(T::_("스태미나가 부족합니다."), 3);
        return;
    }
    _localMotionUpdater->Motion("Jump");
    Connections::Frontend().Send(Messages::Dashed{});
}

void PlayerController::CombatMode(bool combatMode) {
    _localMoveNavigator.Height = 0;
    _localMotionUpdater->RefreshMotion({}, false, combatMode);
    if (!combatMode)
        _localMotionUpdater->ForceUpdate();
    Me()->SetCombatMode(combatMode);
    R7Network::Connection& server = Connections::Frontend();
    server.Send(Messages::PlayerBattle{server.GetPredictedServerTime(), Info(), combatMode});
}

Messages::PlayerInfo PlayerController::Info() {
    // Places on this device are counted from a local origin, so they are converted before the
    // server gets them. The height is left out.
    const Vec3 place = TerrainA6::ClientPositionToWorldPosition(Me()->CurrentPosition());
    return {.PlayerId = Session::PlayerId, .Position = {place.x, place.z}};
}

void PlayerController::OnTargetChanged(SceneObject* target) {
    R7Network::Connection& server = Connections::Frontend();
    server.Send(Messages::PlayerAimTarget{server.GetPredictedServerTime(), Info(), EntityIdOf(target)});
}

// Emitting shows the effect on this device only, hence the message besides.
void PlayerController::ParticleEffect(std::string_view path) {
    Me()->EmitParticle(path, "", true);
    Connections::Frontend().Send(Messages::ParticleEffect{.EntityId = Session::PlayerId, .Path = std::string(path)});
}

void PlayerController::PrepareCPR(CharacterBehavior& target) {
    // Taken once, before the teleport, and used for the yaw as well. Teleport and turn both happen
    // without a transition, so the motion begins beside the body and not on the way there.
    const Vec3 beside = target.GetFreeSidePos();
    Teleport(beside, TeleportType::Unknown, true);
    const Vec3 body = Utils::Maths::Make2D(target.InteractionPosition());
    TurnToYaw(Utils::Maths::CalcYawWithTarget(body, beside), true);
    _localMotionUpdater->Motion("Barehand_CPR");
}

// Only asks. The avatar's state changes when its Respawned signal arrives, which leads to
// OnRespawned.
void PlayerController::ResurrectionRequest(std::optional<Point2> warpholeTile) {
    Connections::Frontend().Send(Messages::Revive{.WarpholeTile = warpholeTile});
}

void PlayerController::InputDrawed(const InputCommandMessage& message) {
    Connections::Frontend().Send(Messages::PlayerDrawLine{
        .PlayerId = Session::PlayerId, .DrawCommands = {message.DrawLineBuffer.begin(), message.DrawLineBuffer.end()}});
}

// Maps, which lie over the world, hear of it first.
void PlayerController::InputZoomed(const InputCommandMessage& message) {
    // Returns before the gesture is marked as processed, so a zoom that the camera does not use is
    // not claimed.
    if (!CameraController::HasInstance() || CameraController::Instance()->IsZoomLocked() || UIBase::HasOpendUI())
        return;
    CameraController::Instance()->AddScroll(message.GestureVector.z);
    InputSystem::Instance().Gesture().NotifyGestureProcessed();
}

void PlayerController::Sleep(bool sleep) {
    if (Me())
        Me()->SetOutlineEnabled(!sleep);
    _localMotionUpdater->SetIsSleep(sleep);
}

float PlayerController::MoveSpeed() const {
    // A ride comes first, so his own weariness does not slow the animal. The factors below apply
    // to both: a ride at 600 with a water ratio of 0.5 and a multiplier of 1 gives 300, tired or
    // not.
    const float speed = Ride() ? Ride()->MoveSpeed() : Me() && Me()->IsTired() ? MoveSpeedTired : _moveSpeed;
    return speed * WaterRetardingSpeedRatio * CheatMoveSpeedMultiply;
}

float PlayerController::RotateSpeed() const {
    return Ride() ? Ride()->RotateSpeed() : _rotateSpeed;
}

float PlayerController::GetTileMoveSpeedRatio(const Vec3& worldPosition) const {
    using enum TerrainA6::TileMoveType;
    if (Ride())
        return 1;
    const TerrainA6::TileMoveType type = TerrainA6::GetTileMoveType(worldPosition);
    // Asked before BushResist, so the road's ratio holds during such a motion too. On a Large tile
    // the same motion gives 1 instead of _bushMoveSpeedRatioLarge.
    if (type == Road)
        return _roadMoveSpeedRatio;
    if (HasTag(BushResist))
        return 1;
    switch (type) {
        case Tiny:
            return _bushMoveSpeedRatioTiny;
        case Small:
            return _bushMoveSpeedRatioSmall;
        case Medium:
            return _bushMoveSpeedRatioMedium;
        case Large:
            return _bushMoveSpeedRatioLarge;
        default:
            return 1;
    }
}

// The lock concerns input: ProcessInputMove drops a held direction in the next frame.
// MoveToPosition and the other requests do not look at it, so code can still move him during the
// scene.
void PlayerController::SetCutScenePlayMode(bool isPlaying) {
    _isCutScenPlayMode = isPlaying;
    InputSystem::Instance().SetMoveLock(isPlaying);
}

// In the prologue the flag is ignored, so OnFrame keeps moving him from here even in a fight.
bool PlayerController::IsInServerSideBattle() const {
    return _isInServerSideBattle && !Session::IsPrologueMode();
}

void PlayerController::UpdateLastSentTransform(const Vec3& position, float yaw) {
    _localMoveOperator.UpdateLastSentTransform(position, yaw);
}

void PlayerController::OnDied() {
    // The id is overwritten below, after which an effect that still ran could no longer be
    // stopped.
    ParticleManager::Stop(_dieParticleId, true);
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->NightEffectMin = 1;
    _dieParticleId = ParticleManager::Emit(_dieParticleType, {.Position = Me()->CurrentPosition()});
    StopMove();
    const auto die = [] {
        if (LocalMotionUpdater* motions = MotionUpdater())
            motions->Motion("Die", {.ForceTransition = true});
    };
    // On an animal he has to get off first, and the motion follows as the callback of Unmount.
    // That may come later, which is why die looks the updater up again.
    if (Ride())
        Me()->Driver()->Unmount(die, false);
    else
        die();
}

void PlayerController::OnRespawned() {
    if (MessageBox* box = UIManager::MessageBox())
        box->Hide(false);
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->NightEffectMin = 0;
    DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Respawn, Session::Region.Name);
    // Speed and run state may still be those from before his death. Both are reset before the
    // refresh, which chooses a motion anew.
    _moveSpeed = DefaultMoveSpeed;
    _localMotionUpdater->SetRunState(LocalMotionUpdater::RunStateEnum::Run);
    _localMotionUpdater->RefreshMotion({}, true, true);
    // The id is forgotten in the same step, so the next OnDied has no stale one to stop.
    ParticleManager::Stop(std::exchange(_dieParticleId, ParticleManager::Invalid), true);
}

// Runs when he enters another tile and not at each step, so the river sound is given his place
// only that often.
void PlayerController::OnTileChanged() {
    if (!AmbientSoundManager::HasInstance() || !Me())
        return;
    AmbientSoundManager::Instance()->SetBiome(Me()->GetBiome());
    AmbientSoundManager::Instance()->SetRiverAudio(Me()->CurrentPosition());
}
