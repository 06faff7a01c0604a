/*
 * Keeps where the local player is going in `_moveParam` and which way he turns in `_yawParam`; it
 * only records both. A new move replaces the one before and usually sets the facing with it. A
 * facing given as a position stays one until UpdateTargetPosition turns it into a yaw, because the
 * angle depends on where he stands by then. The MoveOperator_ methods adjust these goals when
 * something is in the way.
 */
#include "player/movement/LocalMoveNavigator.h"

#include <glm/geometric.hpp>

#include "core/Collisions.h"
#include "core/Maths.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/physics/Physics.h"
#include "input/InputSystem.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "render/bones/BoneLookAtTarget.h"

using engine::SceneObject;
using engine::Vec3;
namespace Maths = Utils::Maths;

namespace {
// Asked before moves to a position or a target. MoveInDirection does not ask it.
bool MayMove() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player && player->IsAlive() && !InputSystem::Instance().MoveLock();
}

void LookAt(SceneObject* target) {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        if (auto* head = player->Object().GetInChildren<BoneLookAtTarget>(true))
            head->SetLookTarget(target, false);
}

// For a leap.
bool HasRoom(const Vec3& from, const Vec3& towards) {
    constexpr float Leap = 200;
    // The cast runs level, 200 units towards the given place, however far that is. A zero way has
    // no direction to test and counts as room.
    const Vec3 way = Leap * Maths::Normalized(Maths::Make2D(towards - from));
    engine::Hit hit;
    return way == Vec3(0) || Utils::Collisions::TryCapsuleCast(Utils::Collisions::CreateCollisionParam(from, way),
                                                               hit) == Utils::Collisions::RayCastResult::Pass;
}

// The caller's own function decides if there is one. It gets the target by reference, so TargetObj
// must not be null.
Vec3 PlaceOf(const MoveParam& param) {
    return param.OnTargetPosition ? param.OnTargetPosition(*param.TargetObj)
                                  : Maths::Make2D(InteractionPositionOf(param.TargetObj));
}
}

void LocalMoveNavigator::Stop() {
    LookAt(nullptr);
    _moveParam.Reset();
    _yawParam.Reset();
}

void LocalMoveNavigator::MoveInDirection(const Vec3& direction) {
    LookAt(nullptr);
    _moveParam = {.MoveType = MoveParam::Type::MoveInDirection, .MovingDir = direction};
    Height = 0;
    SetTargetYaw(Maths::CalcYaw(direction), false);
}

// If he may not move, the call is dropped: the move before it goes on and onComplete is not
// called.
void LocalMoveNavigator::MoveToPosition(const Vec3& position, std::function<void()> onComplete, float distanceThresh) {
    if (MayMove())
        FillMoveTargetParam({.MoveType = MoveParam::Type::MoveToPosition,
                             .DistanceThresh = distanceThresh,
                             .TargetPos = position,
                             .OnComplete = std::move(onComplete)});
}

void LocalMoveNavigator::MoveToTarget(SceneObject* target, std::function<void()> onComplete,
                                      std::function<Vec3(SceneObject&)> onTargetPosition, float distanceThresh) {
    if (!target || !MayMove())
        return;
    MoveParam param{.MoveType = MoveParam::Type::MoveToTarget,
                    .DistanceThresh = distanceThresh,
                    .TargetObj = target,
                    .OnComplete = std::move(onComplete),
                    .OnTargetPosition = std::move(onTargetPosition)};
    // Only now, because PlaceOf reads the target and the function that were just put into param.
    param.TargetPos = PlaceOf(param);
    FillMoveTargetParam(std::move(param));
}

void LocalMoveNavigator::FillMoveTargetParam(MoveParam param) {
    _moveParam = std::move(param);
    Height = 0;
    LookAt(_moveParam.TargetObj);
    RotateToPosition(_moveParam.TargetPos, false);
}

void LocalMoveNavigator::SetTargetYaw(float yaw, bool snap) {
    _yawParam.YawType = YawParam::Type::TargetYaw;
    _yawParam.TargetYaw = yaw;
    _yawParam.IsSnapYaw = snap;
}

void LocalMoveNavigator::RotateToPosition(const Vec3& position, bool snap) {
    // Keeps the point, not an angle; UpdateTargetPosition works out the yaw from his latest
    // position.
    _yawParam.YawType = YawParam::Type::TargetPosition;
    _yawParam.TargetPosition = position;
    _yawParam.IsSnapYaw = snap;
}

void LocalMoveNavigator::RotateToObject(const SceneObject* target, bool snap) {
    if (target)
        RotateToPosition(Maths::Make2D(InteractionPositionOf(target)), snap);
}

void LocalMoveNavigator::RotateDodgePrologue(const SceneObject* target, bool snap, bool backward) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!target || !player)
        return;
    constexpr float Near = 100;  // there the enemy's own direction counts
    const Vec3 enemy = target->Place().Position(), place = player->CurrentPosition();
    const Vec3 apart = Maths::Make2D(place - enemy);
    // So close together, the line between the two says little about a direction and would swing
    // with each small step.
    const Vec3 away = glm::length(apart) < Near ? Maths::ProjectDirection(target->Place()) : Maths::Normalized(apart);
    // Only the x axis counts. With the enemy at x 500 and the player at 800, away.x is 1 and he
    // turns towards x 1500; backward or cornered he turns towards -500, past the enemy.
    const Vec3 way(1000 * away.x, 0, 0);
    // Backward needs no test for room, as it goes past the enemy anyway.
    const bool isCornered = !backward && !HasRoom(place, enemy + way);  // then past the enemy
    _moveParam.Reset();                                                 // the motion that follows moves him
    RotateToPosition(Maths::Make2D(backward || isCornered ? enemy - way : enemy + way), snap);
}

void LocalMoveNavigator::RotateToSidePrologue(const SceneObject* target, bool snap) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!target || !player)
        return;
    const Vec3 place = Maths::Make2D(InteractionPositionOf(target));
    // A quarter turn from the line to the target. The point lies beside the target, not beside the
    // player, so from 100 units away he turns about 84 degrees from it; the 1000 units keep this
    // close to a right angle.
    const float yaw = Maths::CalcYawWithTarget(place, player->CurrentPosition()) + 90;
    RotateToPosition(place + 1000.0f * Maths::CalcDirectionFromYaw(yaw), snap);
}

void LocalMoveNavigator::UpdateTargetPosition(const Vec3& lastPosition) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Facing the target comes before the way he walks. If he has no target just then,
    // RotateToObject leaves the facing alone.
    if (player && player->IsFacingTarget()) {
        RotateToObject(player->Target(), false);
    } else if (_moveParam.MoveType == MoveParam::Type::MoveToTarget && _moveParam.TargetObj &&
               _yawParam.YawType != YawParam::Type::TargetYaw) {
        const Vec3 place = PlaceOf(_moveParam);
        // Stores the new place and compares it with the old in one step, so the facing is set anew
        // only when the target has moved.
        if (place != std::exchange(_moveParam.TargetPos, place))
            RotateToPosition(place, false);
    }
    // Has to come last, so that a position set just above becomes a yaw in the same call.
    if (_yawParam.YawType == YawParam::Type::TargetPosition) {
        _yawParam.YawType = YawParam::Type::TargetYaw;
        _yawParam.TargetYaw = Maths::CalcYawWithTarget(_yawParam.TargetPosition, lastPosition);
    }
}

// Gives up both goals without calling OnComplete here. Unlike Stop, it leaves the look target as
// it is.
void LocalMoveNavigator::MoveOperator_MovingBlocked() {
    _yawParam.Reset();
    _moveParam.Reset();
}

void LocalMoveNavigator::MoveOperator_CollisionSlideOccurred(const Vec3& slidingDelta) {
    // He turns along the obstacle, but `_moveParam` stays, so the goal is not lost. Whether the
    // turn snaps is kept from the facing before.
    SetTargetYaw(Maths::CalcYaw(slidingDelta), _yawParam.IsSnapYaw);
}
