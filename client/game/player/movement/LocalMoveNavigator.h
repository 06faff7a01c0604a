#pragma once

#include <functional>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
}

// Where the player's avatar is going, for the operator that moves it.
struct MoveParam {
    enum class Type { Stop, MoveInDirection, MoveToPosition, MoveToTarget };

    Type MoveType = Type::Stop;
    float DistanceThresh = 0;   // near enough to the goal
    engine::Vec3 TargetPos{0};  // the goal
    engine::Vec3 MovingDir{0};  // without a goal; a length below 1 makes it slower
    engine::Ref<engine::SceneObject> TargetObj;
    std::function<void()> OnComplete;                                    // it has arrived
    std::function<engine::Vec3(engine::SceneObject&)> OnTargetPosition;  // where to stand for that object

    void Reset() { *this = {}; }
};

// Where it is to look.
struct YawParam {
    enum class Type { None, TargetYaw, TargetPosition };

    Type YawType = Type::None;
    float TargetYaw = 0;             // degrees
    engine::Vec3 TargetPosition{0};  // becomes a yaw in the next frame
    bool IsSnapYaw = false;          // at once, without turning

    void Reset() { *this = {}; }
};

// Knows what the player wants of his avatar: to stand, to go somewhere, to turn. Others move it.
class LocalMoveNavigator {
public:
    using Vec3 = engine::Vec3;

    float Height = 0;  // above the ground

    void Stop();
    void MoveInDirection(const Vec3& direction);

    // These do nothing while the avatar is dead or may not move.
    void MoveToPosition(const Vec3& position, std::function<void()> onComplete, float distanceThresh);
    void MoveToTarget(engine::SceneObject* target, std::function<void()> onComplete,
                      std::function<Vec3(engine::SceneObject&)> onTargetPosition, float distanceThresh);

    void SetTargetYaw(float yaw, bool snap);
    void RotateToPosition(const Vec3& position, bool snap);
    void RotateToObject(const engine::SceneObject* target, bool snap);

    // For the staged fight of the prologue: away from an enemy or towards it along the train, or with the side to it.
    void RotateDodgePrologue(const engine::SceneObject* target, bool snap, bool backward);
    void RotateToSidePrologue(const engine::SceneObject* target, bool snap);

    void UpdateTargetPosition(const Vec3& lastPosition);  // in each frame: follows what moves

    MoveParam& GetMoveParam() { return _moveParam; }
    const YawParam& GetYawParam() const { return _yawParam; }

    // What the operator tells.
    void MoveOperator_MovingBlocked();  // also when it has arrived
    void MoveOperator_TargetYawReached() { _yawParam.Reset(); }
    void MoveOperator_CollisionSlideOccurred(const Vec3& slidingDelta);

private:
    void FillMoveTargetParam(MoveParam param);

    MoveParam _moveParam;
    YawParam _yawParam;
};
