#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class Driver;
class InteractionMenuList;
struct InteractionMenuData;

// Something that players ride: a pet, a balloon, a catapult. While he rides, the rider asks it how fast he is and where
// the camera looks.
class VehicleBase : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    virtual std::string EntityId() const { return {}; }
    virtual std::string Name() const = 0;
    virtual bool IsAlive() const { return true; }

    virtual bool IsMovable() const { return true; }  // it goes with its rider
    virtual bool IsRemoveWithDriver() const { return false; }
    virtual bool IgnoreWaterFlow() const = 0;  // rivers don't carry it along
    virtual bool IsHovering() const { return false; }
    virtual bool IsAirBalloon() const { return false; }  // also one that has landed
    virtual float MoveSpeed() const { return _moveSpeed; }
    virtual void SetMoveSpeed(float speed) { _moveSpeed = speed; }
    float RotateSpeed() const { return _rotateSpeed; }
    float CameraHeight() const { return _cameraHeight; }
    virtual Vec3 CameraPanOffset() const { return Vec3(0); }
    virtual Vec3 CalcPosBiasForChunkUpdate() const { return Vec3(0); }  // where to, the ground is needed first
    float SpinePitchAtRiding() const { return _spinePitchAtRiding; }
    virtual bool EnableRidingStabilizer() const { return true; }
    virtual void AskToLand(std::function<void()> /*onLanded*/) {}  // of those that hover: the player decides
    virtual void UpdateMovingMotion(bool /*isMoving*/) {}
    virtual float GetVehicleMotionLength() const { return 0; }

    ::Driver* Driver() const;  // null while it has none
    bool IsLocalPlayers() const;
    bool IsRidingMe() const;
    std::string OwnerName() const;

    virtual void SetDriver(::Driver* driver);
    virtual bool SetupSaddle(bool /*saddle*/, bool /*helmet*/, bool /*hasRope*/) {
        return false;
    }                                                                          // true when it can't
    virtual void AttachDriver(::Driver& driver, engine::SceneObject* saddle);  // seats him; null for no saddle
    virtual void DetachDriver(::Driver& driver);
    virtual bool ReserveUnmount(std::function<void()> /*onFinishUnmount*/) { return false; }
    void RemoveVehicle();  // whoever still sits on it keeps his body

    // What can be done with it: after a touch, and while it is the player's own.
    virtual void AddInteractionMenus(InteractionMenuList& /*menuList*/) {}
    virtual void ContextActionFinder(std::vector<InteractionMenuData>& /*actions*/) {}

    // For requests that nobody can make while he rides. It goes on once he has got off; unless `immediately`, at once,
    // and the server's word makes him get off. Out of the air he comes only if he wants to.
    static void RequestUnmountIfRiding(bool immediately, std::function<void()> onFinishUnmount);

    REFLECTED_COMPONENT(VehicleBase)

protected:
    engine::Ref<::Driver> _driver;

private:
    float _rotateSpeed = 200;  // degrees a second
    float _cameraHeight = 300;
    std::string _attachmentName = "Attachment_Mount_01";  // the seat
    float _moveSpeed = 0;
    float _spinePitchAtRiding = -120;
};
