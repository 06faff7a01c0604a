#pragma once

#include <functional>
#include <string>

#include "engine/events/Signal.h"
#include "vehicles/VehicleProp.h"

class PlayerBehavior;

enum class AirBalloonState { Landed, TakeOff, Landing, DoNotReuse, Farewell };

// The balloon of a flight that the player has bought. It rises with him, sways, and lands where he may stand. Then it
// flies away for good.
class VehicleAirBalloon : public VehicleProp {
public:
    bool OnLandingArea = false;  // below it the player may get off

    // The player flies, as the server says: a balloon is made for him. With `inTheAir` he has done so for a while.
    static void Board(PlayerBehavior& player, bool inTheAir);
    static engine::Signal<VehicleAirBalloon*> HoveringChanged;  // the player's own, or null: he has landed
    static inline engine::Signal<> LandingBegun;                // the player comes down
    static engine::Signal<> StateChanged;                       // of any
    // For a player, who may be gone before it is there; null when there is no model.
    static void Spawn(PlayerBehavior& owner, const engine::Vec3& position,
                      std::function<void(VehicleAirBalloon*)> loaded);
    void StartInTheAir();
    AirBalloonState State() const { return _state; }

    std::string Name() const override;
    bool IsRemoveWithDriver() const override { return true; }
    bool IgnoreWaterFlow() const override { return true; }
    bool IsHovering() const override { return _isHovering; }
    bool IsAirBalloon() const override { return true; }
    float MoveSpeed() const override { return _moveSpeed; }
    void SetMoveSpeed(float speed) override { _moveSpeed = speed; }
    Vec3 CameraPanOffset() const override { return {_curCameraPanOffset, 0, _curCameraPanOffset}; }
    Vec3 CalcPosBiasForChunkUpdate() const override;
    bool IsInteractionMenuVisible() const override { return _state == AirBalloonState::Landed; }

    void AttachDriver(::Driver& driver, engine::SceneObject* saddle) override;
    void DetachDriver(::Driver& driver) override;
    bool ReserveUnmount(std::function<void()> onFinishUnmount) override;
    void AskToLand(std::function<void()> onLanded) override;
    void AddInteractionMenus(InteractionMenuList& menuList) override;
    void ContextActionFinder(std::vector<InteractionMenuData>& actions) override;

    void OnFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(VehicleAirBalloon)

private:
    float TakeOffSpeed() const { return _maxAltitude / _takeoffLandingDuration; }
    void SetState(AirBalloonState state);
    void SetHeight(float height);
    void ApplyInertia();
    void FinishLanding();
    bool IsProhibitedLandingArea() const;
    void SetAirballoonZoomView(bool on);
    void SetHoveringMode(bool on);
    void LeaveTheAir();
    bool IsPlayersView(bool on) const;
    void LockMovement(bool isLocked);
    Vec3 DriverVelocity() const;

    float _moveSpeed = 1000;
    std::string _localizedName;
    float _airBalloonZoom = 0.3f;
    float _maxAltitude = 1500;
    std::string _rideMotionSetName = "hot_air_balloon";
    float _cameraPanOffset = 700;  // at the full height
    float _bounceHeight = 50;
    float _takeoffLandingDuration = 7.5f;
    Vec3 _fixInertiaBoneRotation{0, 90, -90};
    float _gravityForce = 3000;
    float _inertiaRatio = 1;

    AirBalloonState _state = AirBalloonState::Landed;
    float _stateBegunTime = 0;
    float _prevZoom = 0;  // before the flight
    float _curCameraPanOffset = 0;
    mutable Vec3 _lastPosBiasByMoving{0};
    std::function<void()> _onFinishUnmount;
    bool _isHovering = false;
    bool _hasMoveLock = false;
};
