#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/TransferableSignal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class CharacterBehavior;
class VehicleBase;

// On a character who can ride. He may have a vehicle without riding it: his tamed pet follows him.
class Driver : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    using Callback = std::function<void()>;

    TransferableSignal<> RidingStateChanged;
    TransferableSignal<> VehicleChanged;

    CharacterBehavior* Owner() const;
    bool IsLocalPlayer() const;
    const std::string& DriverName();

    bool IsRiding() const { return _isRiding; }
    bool IsWaitForUnmountMotionFinish() const { return _isWaitForUnmountMotionFinish; }
    VehicleBase* Vehicle() const;

    void SetVehicle(VehicleBase* target, bool playSpawnMotion);
    void Mount(VehicleBase* target, Callback onFinishMount = {});
    // The callback comes once he stands on the ground; at once when he doesn't ride. `immediately` also ends a dismount
    // that is under way.
    void Unmount(Callback onFinishUnmount, bool immediately);
    bool ReserveUnmount(Callback onFinishUnmount);  // true when the vehicle itself brings him down
    void ReturnVehicle(bool playReturnMotion, Callback onReturn);

    // What the vehicle says; nothing special without one.
    float MoveSpeed() const;
    float RotateSpeed() const;
    bool IsHovering() const;
    bool IsWarpAllowed() const;
    Vec3 CameraPanOffset() const;
    Vec3 CalcCameraOrigin(const Vec3& origin) const;
    Vec3 CalcPosBiasForChunkUpdate() const;
    float SpinePitchAtRiding() const;
    void UpdateVehicleMovingMotion(bool isMoving);
    float GetVehicleMotionLength() const;  // -1 without a vehicle

    template <class T>
    bool IsRidingKindOf() const {
        return _isRiding && IsVehicleKindOf<T>();
    }
    template <class T>
    bool IsVehicleKindOf() const {
        return dynamic_cast<T*>(Vehicle());
    }

    // The part of him that sits on the vehicle, and where it belongs otherwise.
    engine::SceneObject* SeatedBody() const;
    engine::SceneObject* BodyParent() const;

    void TransferEvent(Driver& oldDriver);

    void OnDestroy() override;

    REFLECTED_COMPONENT(Driver)

private:
    void AssignVehicle(VehicleBase* vehicle);
    void SetIsRiding(bool isRiding);
    void FinishUnmount();
    void ShowOnFoot(bool isOnFoot);
    void PlayMotionIfLocalPlayer(std::string_view motion) const;

    bool _isRiding = false;
    engine::Ref<VehicleBase> _vehicle;
    engine::Ref<VehicleBase> _leaving;  // the one that he is getting off
    bool _isWaitForUnmountMotionFinish = false;
    int _unmounts = 0;
    bool _hasMoveLock = false;  // he can't walk until he stands
    std::vector<Callback> _onFinishUnmount;
    std::string _driverName;
};

// Keeps the back of a rider as upright as his vehicle wants it, whatever the motion does.
class RidingStabilizer : public engine::Component {
public:
    void SetMountHeadBone(engine::SceneObject* spine) { _spine = spine; }

    void OnLateFrame() override;

    REFLECTED_COMPONENT(RidingStabilizer)

private:
    float _cullDistance = 1000;  // from the local player
    std::string _spineBoneName = "Bip001_Spine";
    engine::Ref<engine::SceneObject> _spine;
};
