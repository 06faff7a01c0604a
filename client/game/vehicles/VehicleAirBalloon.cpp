/*
 * Flies a player's balloon from boarding to its last departure. Board loads the model and mounts
 * the player; AttachDriver then sets TakeOff, ReserveUnmount sets Landing, and FinishLanding sets
 * DoNotReuse and gets the rider off, after which DetachDriver leads to Farewell. OnFrame moves the
 * balloon by that state and ends the landing and the farewell. Camera, touch and interaction are
 * switched for the local player only, with _isHovering remembering that they must be switched
 * back.
 */
#include "vehicles/VehicleAirBalloon.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "assets/AssetBundleManager.h"
#include "core/Collisions.h"
#include "core/KUtility.h"
#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "estates/EstateSystem.h"
#include "input/InputSystem.h"
#include "interaction/InteractionSystem.h"
#include "pets/PetManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/Driver.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/MessageBox.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using L10N::T;
using Ease = CameraEffects::Ease;
using Interaction = InteractionData::Interaction;

REFLECT_COMPONENT(VehicleAirBalloon, VehicleProp,
                  FIELDS(_moveSpeed, _localizedName, _airBalloonZoom, _maxAltitude, _rideMotionSetName,
                         _cameraPanOffset, _bounceHeight, _takeoffLandingDuration, _fixInertiaBoneRotation,
                         _gravityForce, _inertiaRatio),
                  CALLS())

engine::Signal<VehicleAirBalloon*> VehicleAirBalloon::HoveringChanged;
engine::Signal<> VehicleAirBalloon::StateChanged;

void VehicleAirBalloon::Board(PlayerBehavior& player, bool inTheAir) {
    // Holds from the request until the mount, so a second call for the same player does not load a
    // second balloon.
    static engine::Ref<PlayerBehavior> awaiting;  // who has a balloon on its way
    ::Driver* driver = player.Driver();
    if (!driver || awaiting.Get() == &player)
        return;
    if (driver->IsVehicleKindOf<VehicleAirBalloon>())
        return driver->Mount(driver->Vehicle());
    awaiting = &player;
    Spawn(player, player.CurrentPosition(), [inTheAir](VehicleAirBalloon* loaded) {
        if (!loaded) {
            awaiting = {};
            return;
        }
        VehicleAirBalloon& balloon = *loaded;
        KUtility::DelayedCall(
            balloon,
            [inTheAir, &balloon] {
                // Emptied whatever follows, or a later Board for the same player would return at
                // once. He may have gone while the model was loading, which leaves this null.
                const engine::Ref<PlayerBehavior> passenger = std::exchange(awaiting, {});
                // The flight may be over by now.
                if (!passenger || passenger->Display.BoardingOn != Shared::Display::BoardingOn::AirBalloon)
                    return balloon.RemoveVehicle();
                if (passenger->IsRiding())
                    passenger->Driver()->Unmount({}, true);
                passenger->Driver()->Mount(&balloon);
                if (inTheAir)
                    balloon.StartInTheAir();
            },
            0);
    });
}

void VehicleAirBalloon::Spawn(PlayerBehavior& owner, const Vec3& position,
                              std::function<void(VehicleAirBalloon*)> loaded) {
    AssetBundleManager::RequestAsset<engine::Document>(
        owner, "Models/Prop/vehicle/hot_airballoon/hot_airballoon_01.prefab",
        [position, loaded = std::move(loaded)](const std::shared_ptr<engine::Document>& model) {
            if (!model)
                return loaded(nullptr);
            SceneObject& object = model->Build();
            // Starts on the ground whatever the height of the position; StartInTheAir and OnFrame
            // raise it from there.
            object.Place().SetPosition({position.x, 0, position.z});
            loaded(object.Get<VehicleAirBalloon>());
        });
}

std::string VehicleAirBalloon::Name() const {
    return std::string(T::_(_localizedName));
}

void VehicleAirBalloon::SetState(AirBalloonState state) {
    _state = state;
    _stateBegunTime = Time::Now;
    // Last, so that a listener who asks for State() gets the new one.
    StateChanged();
}

// --- Up and down

void VehicleAirBalloon::SetHeight(float height) {
    const Vec3 place = Place().LocalPosition();
    Place().SetLocalPosition({place.x, height, place.z});
}

void VehicleAirBalloon::StartInTheAir() {
    // Meant for after mounting: in TakeOff OnFrame holds this height, while a Landed balloon would
    // sink again.
    SetHeight(_maxAltitude);
}

void VehicleAirBalloon::OnFrame() {
    const bool isUp = _state == AirBalloonState::TakeOff || _state == AirBalloonState::Farewell;
    // The sway lies between 0 and _bounceHeight above the base, never below it.
    const float goal = (isUp ? _maxAltitude : 0) + _bounceHeight * (std::sin(Time::Now) + 1) * 0.5f;
    const float before = Place().LocalPosition().y, step = Time::Delta * TakeOffSpeed();
    // At most one step a frame: 1500 units in 7.5 seconds are 200 a second, so 4 in a frame of
    // 0.02 seconds. A balloon told to land half way up thus moves on from where it is, without a
    // jump.
    const float height = before + std::clamp(goal - before, -step, step);
    SetHeight(height);
    const float ratio = height / _maxAltitude;
    // The sway can lift the ratio over 1, such as 1550 / 1500, so it is clamped for the camera.
    _curCameraPanOffset = _cameraPanOffset * std::clamp(ratio, 0.0f, 1.0f);
    ApplyInertia();

    const bool isTimeOver = Time::Now - _stateBegunTime >= _takeoffLandingDuration;
    // With the default altitude of 1500 this is 75 units. The sway near the ground reaches only
    // 50, so it cannot hold a landing up, and the time limit ends one that takes too long.
    constexpr float NearGround = 0.05f;
    if (_state == AirBalloonState::Farewell && isTimeOver)
        engine::Destroy(Object());
    else if (_state == AirBalloonState::Landing && (ratio < NearGround || isTimeOver) && IsRidingMe())
        FinishLanding();
    OnLandingArea = !IsProhibitedLandingArea();
}

Vec3 VehicleAirBalloon::DriverVelocity() const {
    const CharacterBehavior* owner = IsRidingMe() ? Driver()->Owner() : nullptr;
    return owner ? owner->CurrentVelocity : Vec3(0);
}

// The basket hangs behind.
void VehicleAirBalloon::ApplyInertia() {
    if (Object().Children().empty())
        return;
    engine::Transform& axis = Object().Children().front()->Place();
    const engine::Quat before = axis.Rotation();
    // Looks at a point below and behind: at rest straight down, at a speed of 1000 against a
    // _gravityForce of 3000 about 18 degrees back.
    axis.LookAt(Place().Position() - DriverVelocity() - Vec3(0, _gravityForce, 0), Vec3(-1, 0, 0));
    const engine::Quat after = axis.Rotation() * engine::FromEulerAngles(_fixInertiaBoneRotation);
    // Goes only a share of the way each frame, 2 percent at 0.02 seconds, so the basket lags
    // behind turns. The limit of 1 keeps a long frame from overshooting.
    axis.SetRotation(glm::slerp(before, after, std::min(_inertiaRatio * Time::Delta, 1.0f)));
}

Vec3 VehicleAirBalloon::CalcPosBiasForChunkUpdate() const {
    constexpr float Moving = 10, PanShare = 1.3f, Ahead = 0.3f * TerrainA6::ChunkWidth;
    const Vec3 velocity = DriverVelocity();
    // Below this speed the last direction stays, so the bias does not jump back when the player
    // stops.
    if (glm::length(velocity) > Moving)
        _lastPosBiasByMoving = Utils::Maths::Normalized(velocity) * Ahead;
    return CameraPanOffset() * PanShare + _lastPosBiasByMoving;
}

// --- Where it may land: on dry land that belongs to nobody, with nothing in the way

bool VehicleAirBalloon::IsProhibitedLandingArea() const {
    const Vec3 ground = Utils::Maths::Make2D(Place().Position());
    const Vec3 world = TerrainA6::ClientPositionToWorldPosition(ground);
    const auto biome = TerrainA6::GetTileBiome(world);
    if (biome == TerrainA6::Biome::Invalid || TerrainA6::IsWater(biome))
        return true;
    engine::Hit hit;
    if (Utils::Collisions::CheckCollision(Utils::Collisions::CreateCollisionParam(ground, Vec3(0)), true, hit) &&
        hit.Collider) {
        const SceneObject& met = hit.Collider->Object();
        // The balloon and its rider are over this spot themselves and do not count as obstacles.
        if (&met != &Object() && !(Driver() && &met == &Driver()->Object()))
            return true;
    }
    // Any estate on the tile forbids landing, whoever owns it.
    return EstateSystem::GetEstateInfo(Point2(TerrainA6::WorldPositionToTilePosition(world))) != nullptr;
}

// --- Its rider

void VehicleAirBalloon::AttachDriver(::Driver& driver, SceneObject* saddle) {
    if (driver.IsLocalPlayer()) {
        SoundManager::PlayEvent("sfx_air_balloon_get_in", SoundPosition::Fix(Place().Position()));
        if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
            motions->UpdateRideMotionSet(_rideMotionSetName);
    }
    VehicleProp::AttachDriver(driver, saddle);
    SetState(AirBalloonState::TakeOff);
    SetAirballoonZoomView(true);
    SetHoveringMode(true);
}

bool VehicleAirBalloon::ReserveUnmount(std::function<void()> onFinishUnmount) {
    // Landing can begin only from TakeOff. A second request during the descent gets false and
    // leaves the first callback in place.
    if (_state != AirBalloonState::TakeOff)
        return false;
    SetState(AirBalloonState::Landing);
    SetAirballoonZoomView(false);
    LockMovement(true);
    _onFinishUnmount = std::move(onFinishUnmount);
    LandingBegun();
    return true;
}

void VehicleAirBalloon::AskToLand(std::function<void()> onLanded) {
    // OnLandingArea is renewed by OnFrame. Consent does not land the balloon here but goes through
    // PetManager; the descent itself begins in ReserveUnmount.
    if (!OnLandingArea)
        return UIManager::SystemMsg(T::_("현재 위치에서는 착륙이 불가능합니다."), 2);
    UIManager::MessageBox()->Show(T::_("열기구에서 한 번 내리면 다시 탈 수 없습니다.\n현재 위치에서 내리겠습니까?"),
                                  [onLanded = std::move(onLanded)](bool isOk) {
                                      if (isOk)
                                          PetManager::UnmountAirbaloon(onLanded);
                                  });
}

void VehicleAirBalloon::FinishLanding() {
    SetHoveringMode(false);
    LockMovement(false);
    // Neither Landed nor TakeOff, so no menu offers the balloon between the unmount and its
    // farewell.
    SetState(AirBalloonState::DoNotReuse);
    Driver()->Unmount(std::exchange(_onFinishUnmount, {}), true);
}

void VehicleAirBalloon::DetachDriver(::Driver& driver) {
    // Does nothing after a proper landing, where _isHovering is already false; a rider taken off
    // in mid-air gets his view back here.
    LeaveTheAir();
    VehicleProp::DetachDriver(driver);
    KUtility::DelayedCall(
        *this, [this] { SetState(AirBalloonState::Farewell); }, 1);
}

void VehicleAirBalloon::OnDestroy() {
    // The move lock and the view settings belong to shared systems and would outlast the balloon.
    LockMovement(false);
    LeaveTheAir();
}

// He may still be up there, without having landed.
void VehicleAirBalloon::LeaveTheAir() {
    if (!_isHovering)
        return;
    // The zoom goes first: SetHoveringMode clears _isHovering, and without it IsPlayersView would
    // turn the zoom change away.
    SetAirballoonZoomView(false);
    SetHoveringMode(false);
}

void VehicleAirBalloon::LockMovement(bool isLocked) {
    // Acts only on a change, so a balloon that holds no lock does not lift one that something else
    // has set.
    if (std::exchange(_hasMoveLock, isLocked) != isLocked)
        InputSystem::Instance().SetMoveLock(isLocked);
}

// After a cut line the player has another avatar: the one who still sits here is nobody's, but the view is still his.
bool VehicleAirBalloon::IsPlayersView(bool on) const {
    return on ? IsLocalPlayers() : _isHovering;
}

void VehicleAirBalloon::SetAirballoonZoomView(bool on) {
    if (!IsPlayersView(on) || !CameraController::HasInstance() || !MainCamera::HasInstance())
        return;
    const float time = _takeoffLandingDuration;
    if (on) {
        // Must be read before the zoom changes, as the way back leads to this value. A range with
        // equal ends then holds the zoom fixed.
        _prevZoom = MainCamera::Instance()->Zoom();
        CameraController::Instance()
            ->ZoomRange(_airBalloonZoom, _airBalloonZoom, time, Ease::Linear)
            .Zoom(_airBalloonZoom, time, Ease::Linear);
    } else {
        CameraController::Instance()
            ->ZoomRange(CameraController::DefaultMinZoom, CameraController::DefaultMaxZoom, time, Ease::Linear)
            .Zoom(_prevZoom, time, Ease::Linear);
    }
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->SetAtmosphereEffect(on);
}

// Up there the player sees the island, and can touch nothing on it.
void VehicleAirBalloon::SetHoveringMode(bool on) {
    if (!IsPlayersView(on))
        return;
    _isHovering = on;
    constexpr float FadeTime = 0.2f;
    VisibleController::Hide(VisibleType::HideToHover, on, "AirBalloon", on ? 0 : FadeTime);
    InputSystem::Instance().Touch().IgnoreTouchPicking = on;
    if (CameraController::HasInstance())
        CameraController::Instance()->LockZoomControl(on);
    InteractionSystem::Instance().ToggleIgnoreInteraction(InteractionSystem::HoveringAirBalloon, on);
    HoveringChanged(on ? this : nullptr);
}

void VehicleAirBalloon::AddInteractionMenus(InteractionMenuList& menuList) {
    if (_state == AirBalloonState::Landed && !IsRidingMe())
        menuList.Add(InteractionMenuData(Interaction::MountAirBalloon));
}

void VehicleAirBalloon::ContextActionFinder(std::vector<InteractionMenuData>& actions) {
    // During the descent there is nothing to choose: movement is locked and the state is Landing.
    if (InputSystem::Instance().MoveLock() || (_state != AirBalloonState::Landed && _state != AirBalloonState::TakeOff))
        return;
    if (IsRidingMe()) {
        actions.emplace_back(Interaction::DismountAirBalloon);
        actions.emplace_back(Interaction::CaptureScreenShot);
    } else {
        actions.emplace_back(Interaction::MountAirBalloon);
    }
}
