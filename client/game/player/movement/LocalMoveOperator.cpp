/*
 * Works out, frame by frame, where the local player's avatar goes next and hands the result to
 * MoveMsgGenerator as timed locations. ProcessLocalPlayerMovements adds up the wanted step, the
 * pull of a river and a step aside, then lets ground speed, map edge, obstacles and water depth
 * cut or bend the sum. Collision and water start from LastSentPosition, not from the shown avatar,
 * so the new place is stored only after both are done. Arrival is a flag, raised by distance or by
 * touching the goal and consumed once per frame. Root motions and teleports write their places
 * separately.
 */
#include "player/movement/LocalMoveOperator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "core/Collisions.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "input/InputSystem.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerBufferTime.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/movement/LocalMoveNavigator.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec2;
using engine::Vec3;
using L10N::T;
using Utils::CollisionParam;
using Utils::Collisions;
using Biome = TerrainA6::Biome;
using DepthLevel = TerrainWater::WaterDepthLevel;
namespace Maths = Utils::Maths;

namespace {
constexpr float YawReached = 1;       // degrees
constexpr float SlideKept = 50;       // units behind the end of an obstacle
constexpr float BarelyMoving = 0.3f;  // units in a frame

PlayerBehavior* Me() {
    return PlayerBehavior::LocalPlayer;
}

Driver* Ride() {
    Driver* driver = Me() ? Me()->Driver() : nullptr;
    return driver && driver->IsRiding() ? driver : nullptr;
}

bool IsHovering() {
    const Driver* ride = Ride();
    return ride && ride->IsHovering();
}

// Along the obstacle, on the side that leads towards where it was going.
Vec3 AlongObstacle(const Vec3& direction, const Vec3& normal) {
    constexpr float Pi = 3.14159265f;
    const float towards = std::atan2(direction.z, direction.x), outwards = std::atan2(normal.z, normal.x);
    // The difference of two atan2 angles can exceed half a circle, and its sign then names the
    // wrong side. Going at -170 degrees against a normal at 20 gives -190, so the sign is turned
    // and the slide goes at 110, which still gains a little on the way.
    const float difference = towards - outwards;
    const float side = std::abs(difference) < Pi ? std::copysign(1.0f, difference) : -std::copysign(1.0f, difference);
    const float angle = outwards + side * Pi / 2;
    return {std::cos(angle), 0, std::sin(angle)};
}
}

Vec3 LocalMoveOperator::LastSentPosition() const {
    return _lastSentPosition ? *_lastSentPosition : Me() ? Me()->CurrentPosition() : Vec3(0);
}

float LocalMoveOperator::LastSentYaw() const {
    return _lastSentYaw ? *_lastSentYaw : Me() ? Me()->CurrentYaw() : 0;
}

void LocalMoveOperator::UpdateLastSentTransform(const Vec3& position, float yaw) {
    _lastSentPosition = position;
    _lastSentYaw = yaw;
}

void LocalMoveOperator::Forget() {
    // These are coordinates from the old origin. With the sent values empty, LastSentPosition and
    // LastSentYaw fall back to the shown avatar until the next write.
    _lastSentPosition.reset();
    _lastSentYaw.reset();
    _prevSliding = _lastSafePosition = Vec3(0);
    _completeMoveTarget = false;
    _moveMsgGenerator.Forget();
}

Messages::Location LocalMoveOperator::LocationAt(const Vec3& position, float yaw, float floor, float height) {
    // The floor is clamped before the cast, because converting a float outside the range of the
    // byte is undefined: 300 becomes 255, -1 becomes 0, and 1.7 is cut to 1.
    Messages::Location location{.Yaw = yaw,
                                .Time = MoveMsgGenerator::Now(),
                                .Floor = static_cast<std::uint8_t>(std::clamp(floor, 0.0f, 255.0f)),
                                .Height = height};
    location.Position.SetFromClientPosition(position);
    return location;
}

void LocalMoveOperator::ProcessLocalPlayerMovements(MoveParam& moveParam, const YawParam& yawParam, float height) {
    if (_controller.CutScenePlayMode() || !Me())
        return;
    _motionUpdater->ProcessMotionTimer();

    const Vec3 move = ProcessLocomotionLocalPlayer(moveParam);
    const Vec3 flow = ProcessWaterFlowLocalPlayer();
    const Vec3 aside = MakeRoom(moveParam);
    _motionUpdater->SetIsWaterCarried(flow != Vec3(0));
    float yaw = LastSentYaw();
    bool isSnapYaw = false;
    // ProcessYaw stands first so that it runs in every frame; behind the || it would be skipped
    // whenever he walks, and he could not turn while going.
    bool addMove = ProcessYaw(yawParam, yaw, isSnapYaw) || move + flow + aside != Vec3(0);

    Vec3 delta = CancelMoveIfNotLoaded(ProcessTileMoveSpeedRatio(move + flow + aside));
    if (std::exchange(_rootMotionDeltaOccurred, false))
        delta = Vec3(0);  // the motion has moved it already
    _isSlideChanged = false;
    Vec3 position = ProcessCollisionWithSliding(moveParam, delta, false);
    addMove |= _isSlideChanged;
    float floor = Me()->Floor;
    position = ProcessWaterLevel(position, floor, move == Vec3(0));

    _motionUpdater->UpdateMovingCondition(move != Vec3(0));
    std::string clip;
    const bool isNewMotion = _motionUpdater->GetCurrentMotionClip(clip);
    // The motion goes to the generator before the location, since UpdateCurrentLocation copies the
    // current motion into the movement it writes. The other way round the new place would carry
    // the old clip.
    if (isNewMotion) {
        _motionUpdater->ReserveMotionEquipment();
        _moveMsgGenerator.MotionChanged(std::move(clip), _motionUpdater->PlaybackRate(),
                                        _motionUpdater->GetCurrentMotionOption(isSnapYaw));
    }
    _moveMsgGenerator.UpdateCurrentLocation(addMove, LocationAt(position, yaw, floor, height), move != Vec3(0),
                                            isNewMotion);
    if (!addMove)
        _prevSliding = Vec3(0);
    // Only now, because collision and water used the old place as their start.
    UpdateLastSentTransform(position, yaw);

    // The flag is cleared even when FindRoomBeside sends him aside: the goal stays set then, and
    // arrival is found anew after the detour.
    if (std::exchange(_completeMoveTarget, false) && !FindRoomBeside(moveParam)) {
        // The callback is taken out first, because a handler of MovingBlocked may reset the very
        // moveParam that holds it. It runs last, so that a new goal set by it is not wiped by that
        // signal.
        const auto onComplete = std::move(moveParam.OnComplete);
        MovingBlocked();
        if (onComplete)
            onComplete();
    }
    KeepOutOfThings(moveParam, height);
    _moveMsgGenerator.TrySendMoveMessage();
}

namespace {
constexpr float RoomToWork = 70;

bool IsTakenBy(const PlayerBehavior* other, const Vec3& place) {
    // The limit is 56 units, less than the 70 of a step aside, so one who has gone the whole step
    // no longer takes the place he left.
    return other && !other->IsLocalPlayer() &&
           glm::length(Maths::Make2D(other->CurrentPosition() - place)) < RoomToWork * 0.8f;
}

bool IsTaken(const Vec3& place) {
    return std::ranges::any_of(PlayerManager::Instance()->GetPlayers(),
                               [&](const PlayerBehavior* other) { return IsTakenBy(other, place); });
}

// The step around a thing to a free place; zero where there is none.
Vec3 WayBeside(const Vec3& here, const Vec3& thing) {
    const Vec3 towards = Maths::Normalized(Maths::Make2D(thing - here));
    for (const float side : {1.0f, -1.0f}) {
        const Vec3 aside = Vec3(-towards.z, 0, towards.x) * (side * RoomToWork);
        engine::Hit hit;
        if (aside != Vec3(0) && !IsTaken(here + aside) &&
            Collisions::TryCapsuleCast(Collisions::CreateCollisionParam(here, aside), hit) !=
                Collisions::RayCastResult::Blocked)
            return aside;
    }
    return Vec3(0);
}

Vec3 TakeStep(Vec3& way, float length) {
    // The step is measured before the way is shortened. A way of 70 at 30 per frame goes 30, 30,
    // 10. The rest ends as exactly zero, since callers compare it with Vec3(0).
    const Vec3 step = Maths::Normalized(way) * std::min(length, glm::length(way));
    way = glm::length(way) <= length ? Vec3(0) : way - step;
    return step;
}
}

// Somebody may stand already where he has come to a thing. He goes around it then, as long as there is room.
bool LocalMoveOperator::FindRoomBeside(const MoveParam& moveParam) {
    if (_aside != Vec3(0))
        return true;  // he is about to
    constexpr int Most = 4;
    const Vec3 here = LastSentPosition();
    const SceneObject* thing =
        moveParam.MoveType == MoveParam::Type::MoveToTarget ? moveParam.TargetObj.Get() : nullptr;
    if (!thing || !thing->Get<ImmovableBase>() || !PlayerManager::HasInstance())
        return false;
    // At most four detours in a row, so that a crowded thing cannot keep him circling. After that,
    // or if WayBeside finds nothing, he stays although the place is taken.
    if (_asides < Most && IsTaken(here))
        _aside = WayBeside(here, moveParam.TargetPos);
    if (_aside != Vec3(0)) {
        ++_asides;
        return true;
    }
    constexpr float UntilOthersAreSeen = PlayerBufferTime::MaxBufferTime + 1;
    // He stays: the count starts again for the next goal, and MakeRoom gets the place to face and
    // the time for which it keeps looking.
    _asides = 0;
    _workPlace = moveParam.TargetPos;
    _makesRoomUntil = Time::Now + UntilOthersAreSeen;
    return false;
}

// Two who arrive at the same moment see each other too late. One of them moves on a little then, while he works.
Vec3 LocalMoveOperator::MakeRoom(const MoveParam& moveParam) {
    const bool isOver = Time::Now > _makesRoomUntil && _aside == Vec3(0);
    if (moveParam.MoveType != MoveParam::Type::Stop || isOver || !PlayerManager::HasInstance()) {
        _makesRoomUntil = 0;
        // On the way to a target _aside belongs to FindRoomBeside and must survive; otherwise the
        // rest of it is dropped.
        if (moveParam.MoveType != MoveParam::Type::MoveToTarget)
            _aside = Vec3(0);
        return Vec3(0);
    }
    const Vec3 here = LastSentPosition();
    // Of two who stand in one place, the one with the higher id gives way: 30 moves for 12, and 12
    // stays. Without such an order both would step aside together.
    const auto isFirst = [&](const PlayerBehavior* other) {
        return IsTakenBy(other, here) && !other->IsMoving && other->EntityId < Session::PlayerId;
    };
    if (_aside == Vec3(0) && std::ranges::any_of(PlayerManager::Instance()->GetPlayers(), isFirst))
        _aside = WayBeside(here, _workPlace);
    if (_aside == Vec3(0))
        return Vec3(0);
    const Vec3 step = TakeStep(_aside, _controller.MoveSpeed() * Time::Delta);
    if (_aside == Vec3(0))
        _controller.RotateToPosition(_workPlace, false);
    return step;
}

// Something may have been set up where he stands, or he has risen from a seat.
void LocalMoveOperator::KeepOutOfThings(const MoveParam& moveParam, float height) {
    if (moveParam.MoveType == MoveParam::Type::Stop && !Session::IsPrologueMode() && TerrainA6::IsPlayerInitialized() &&
        _motionUpdater->IsStanding() && Me()->IsAlive() && !Ride() && _stepOutTimer.CheckTime() &&
        (height > 0 || Collisions::IsInside(Maths::Make2D(LastSentPosition()))))
        StepOut({});
}

bool LocalMoveOperator::StepOut(const std::function<void()>& then) {
    const Vec3 here = Maths::Make2D(LastSentPosition());
    // The way is checked with overlaps left out, as he may start inside the very thing he has to
    // leave. The cast of zero length then demands that its end is clear.
    const auto isFree = [&here](const Vec3& way) {
        engine::Hit hit;
        return !Collisions::CheckCollision(Collisions::CreateCollisionParam(here, way), false, hit) &&
               Collisions::TryCapsuleCast(Collisions::CreateCollisionParam(here + way, Vec3(0)), hit) ==
                   Collisions::RayCastResult::Pass &&
               !IsTaken(here + way);
    };
    // Searches rings from 25 to 400 units, twelve directions each, beginning with where he looks.
    // The nearest ring wins; if nothing is free, that takes 192 tries.
    constexpr float Step = 25, Farthest = 400, Turn = 30, Circle = 360;
    for (float length = Step; length <= Farthest; length += Step)
        for (float angle = 0; angle < Circle; angle += Turn) {
            const Vec3 way = length * Maths::CalcDirectionFromYaw(LastSentYaw() + angle);
            float floor = Me()->Floor;
            const Vec2 tile = TerrainA6::ClientPositionToTilePosition(here + way);
            if (isFree(way) && !IsTooDeepToSwim(TerrainA6::GetTileDepth(tile, floor))) {
                // True tells that the walk has been ordered, not that it is done; the callback is
                // handed on to run on arrival.
                _controller.MoveToPosition(here + way, then, 0);
                return true;
            }
        }
    return false;
}

// The step that the player wants in this frame.
Vec3 LocalMoveOperator::ProcessLocomotionLocalPlayer(const MoveParam& moveParam) {
    const float way = _controller.MoveSpeed() * Time::Delta;
    if (moveParam.MoveType == MoveParam::Type::MoveToTarget && _aside != Vec3(0))
        return TakeStep(_aside, way);
    switch (moveParam.MoveType) {
        case MoveParam::Type::Stop:
            return Vec3(0);
        case MoveParam::Type::MoveInDirection:
            return moveParam.MovingDir * way;
        case MoveParam::Type::MoveToPosition:
        case MoveParam::Type::MoveToTarget:
            break;
    }
    const Vec3 offset = Maths::Make2D(moveParam.TargetPos - LastSentPosition());
    const float distance = glm::length(offset);
    // The second test catches a goal nearer than one step, which he would otherwise overshoot and
    // turn back to. At 300 units a second and 0.02 seconds a step is 6: with a threshold of 0 he
    // has arrived at a distance of 4 and is not moved the rest.
    if (distance < moveParam.DistanceThresh || distance < way) {
        _completeMoveTarget = true;
        return Vec3(0);
    }
    return Maths::Normalized(offset) * way;
}

// How far a river takes the player along.
Vec3 LocalMoveOperator::ProcessWaterFlowLocalPlayer() const {
    const Driver* ride = Ride();
    if (Session::IsPrologueMode() || !TerrainA6::IsPlayerInitialized() || Me()->WaterDepthLevel() <= DepthLevel::Foot ||
        _motionUpdater->IsWaterResist() || !_controller.WaterFlowRegisterSet.empty() ||
        (ride && ride->Vehicle() && ride->Vehicle()->IgnoreWaterFlow()))
        return Vec3(0);
    const Vec2 flow = TerrainA6::GetWaterFlow(TerrainA6::ClientPositionToWorldPosition(LastSentPosition()));
    return Vec3(flow.x, 0, flow.y) * (Time::Delta * TerrainWater::Rules.RiverSpeed * Me()->WaterDepth);
}

Vec3 LocalMoveOperator::ProcessTileMoveSpeedRatio(const Vec3& delta) const {
    if (Session::IsPrologueMode() || !TerrainA6::IsPlayerInitialized())
        return delta;
    // The ratio applies to the whole sum, so slow ground also brakes the river's pull and the step
    // aside.
    return delta * _controller.GetTileMoveSpeedRatio(TerrainA6::ClientPositionToWorldPosition(Me()->CurrentPosition()));
}

// Nobody walks off the island, nor where the ground has not come yet.
Vec3 LocalMoveOperator::CancelMoveIfNotLoaded(const Vec3& delta) const {
    if (Session::IsPrologueMode() || delta == Vec3(0))
        return delta;
    const Vec3 place = TerrainA6::ClientPositionToWorldPosition(LastSentPosition() + delta);
    const Vec2 tile = TerrainA6::WorldPositionToTilePosition(place);
    const auto edge = static_cast<float>(TerrainMeta::TileCount);
    // Valid tiles run from 0 up to TileCount, the end excluded. Off the map GetTileBiome is not
    // even asked.
    const bool isOnIsland = tile.x >= 0 && tile.y >= 0 && tile.x < edge && tile.y < edge;
    return isOnIsland && TerrainA6::GetTileBiome(place) != Biome::Invalid ? delta : Vec3(0);
}

Vec3 LocalMoveOperator::ProcessCollisionWithSliding(const MoveParam& moveParam, Vec3 delta, bool isRootMotionDelta) {
    const Vec3 from = LastSentPosition();
    if (delta == Vec3(0) || IsHovering())
        return from + delta;
    const float wanted = glm::length(delta);
    const CollisionParam param = Collisions::CreateCollisionParam(from, delta);
    // Who steers himself slides a little; who goes to a goal finds the way around.
    delta = isRootMotionDelta || InputSystem::Instance().MovedByManual() ? Collisions::ProcessSimpleSliding(param)
                                                                         : ProcessPathFindSliding(moveParam, param);
    if (!Session::IsPrologueMode())
        return from + delta;

    // The train of the prologue moves: who gets stuck in it goes back to where he was free.
    if (wanted < BarelyMoving)
        MovingBlocked();
    // The step left after sliding is cast again, and only a Pass makes its start the place to
    // return to. Zero means that there is no such place yet.
    engine::Hit hit;
    if (Collisions::TryCapsuleCast(Collisions::CreateCollisionParam(from, delta), hit) ==
        Collisions::RayCastResult::Pass)
        _lastSafePosition = from;
    return _lastSafePosition != Vec3(0) && delta == Vec3(0) ? _lastSafePosition : from + delta;
}

Vec3 LocalMoveOperator::ProcessPathFindSliding(const MoveParam& moveParam, const CollisionParam& param) {
    const Vec3 wanted = param.Direction * param.Distance;
    CollisionParam slide = param;
    Vec3 normal;
    // The side is chosen once, at the first touch, and kept while the obstacle lasts. Choosing
    // anew in each frame could send him to and fro before a corner.
    if (CheckCollision(moveParam, param, false, &normal)) {
        if (_prevSliding == Vec3(0)) {
            _prevSliding = AlongObstacle(param.Direction, normal);
            _slidingKeepLengthCounter = SlideKept;
            _isSlideChanged = true;
            CollisionSlideOccurred(_prevSliding);
        }
        slide.Direction = _prevSliding;
        // The full step is taken along the obstacle. If that is blocked as well, he is in a
        // corner: the slide ends and MovingBlocked is signalled.
        if (!CheckCollision(moveParam, slide, true))
            return _prevSliding * param.Distance;
        _prevSliding = Vec3(0);
        MovingBlocked();
        return Vec3(0);
    }
    if (_prevSliding == Vec3(0))
        return wanted;
    // Past the end of the obstacle he goes on in the sliding direction, so as not to catch its
    // edge. With steps of 6 the 50 units last nine steps, down to -4, and the tenth turns to the
    // goal again.
    if (_slidingKeepLengthCounter < 0) {
        _prevSliding = Vec3(0);
        _isSlideChanged = true;
        CollisionSlideOccurred(wanted);
        return wanted;
    }
    slide.Direction = _prevSliding;
    // Something stands in the sliding direction: he takes the wanted step, but the slide and its
    // counter remain for the next frame.
    if (CheckCollision(moveParam, slide, true))
        return wanted;
    _slidingKeepLengthCounter -= param.Distance;
    return _prevSliding * param.Distance;
}

// Who touches the thing that he goes to has arrived.
bool LocalMoveOperator::CheckCollision(const MoveParam& moveParam, const CollisionParam& param,
                                       bool collideOnOverlapped, Vec3* normal) {
    engine::Hit hit;
    if (!Collisions::CheckCollision(param, collideOnOverlapped, hit))
        return false;
    if (normal)
        *normal = hit.Normal;
    SceneObject* target = moveParam.MoveType == MoveParam::Type::MoveToTarget ? moveParam.TargetObj.Get() : nullptr;
    if (!target || !hit.Collider)
        return true;
    const SceneObject& touched = hit.Collider->Object();
    const auto* immovable = target->GetInParent<ImmovableBase>();
    const auto* vehicle = target->GetInChildren<VehicleBase>();
    // The null checks matter: the thing touched may have no such parent either, and two nulls
    // would pass as the same object. The step remains blocked; only the flag tells of the arrival.
    if ((immovable && touched.GetInParent<ImmovableBase>() == immovable) ||
        (vehicle && touched.GetInParent<VehicleBase>() == vehicle))
        _completeMoveTarget = true;
    return true;
}

Vec3 LocalMoveOperator::ProcessWaterLevel(Vec3 newPosition, float& floor, bool isCarried) {
    if (Session::IsPrologueMode() || !TerrainA6::IsPlayerInitialized()) {
        newPosition.y = 0;
        return newPosition;
    }
    const Vec3 from = LastSentPosition();
    if (newPosition == from)
        return newPosition;
    const auto depthAt = [](const Vec3& place, float& storey) {
        return TerrainA6::GetTileDepth(TerrainA6::ClientPositionToTilePosition(place), storey);
    };
    float floorBefore = Me()->Floor;
    const float before = depthAt(from, floorBefore);
    // Who is in deep water already gets out of it: any step that leads no deeper is allowed.
    const auto isRefused = [&](float depth) { return depth > before && IsTooDeepToSwim(depth); };

    if (!IsHovering()) {
        const float depth = depthAt(newPosition, floor);
        // From a depth of 2 he may go to 1.8 although that is still too deep, but not to 2.1.
        if (isRefused(depth)) {
            if (!isCarried)  // a river that stops doing so is no news
                NoticeDeepWater();
            return from;
        }
        _controller.WaterRetardingSpeedRatio = TerrainWater::GetRelativeSpeed(depth);
        return newPosition;
    }
    const Biome biome = TerrainA6::GetTileBiome(TerrainA6::ClientPositionToWorldPosition(newPosition));
    const bool isOcean = biome == Biome::ColdOcean || biome == Biome::WarmOcean;
    if (biome == Biome::Invalid || (isOcean && isRefused(depthAt(newPosition, floor))))
        return from;
    newPosition.y = 0;
    return newPosition;
}

bool LocalMoveOperator::IsTooDeepToSwim(float depth) const {
    const DepthLevel level = TerrainWater::GetWaterDepthLevel(depth);
    if (level < DepthLevel::Swim)
        return false;
    return level == DepthLevel::Deep || !Me()->IsSwimmable() ||
           !TerrainWater::IsMovableDepth(depth, Me()->SwimmableDepthRatio());
}

void LocalMoveOperator::NoticeDeepWater() {
    if (_alertTimer.CheckTime())
        UIManager::SystemMsg(T::_("깊어서 더이상 이동할 수 없습니다."), 2);
}

bool LocalMoveOperator::IsYawLockState() const {
    const auto* clip = _motionUpdater->CurrentClipInfo();
    return _controller.CutScenePlayMode() || (clip && clip->HasAnimTag(PlayerAnimationClipTag::RootMotion));
}

// Turns by the shorter way. True while the avatar turns.
bool LocalMoveOperator::ProcessYaw(const YawParam& yawParam, float& yaw, bool& isSnapYaw) {
    // While the yaw is locked, the wish to turn remains in YawParam and is taken up afterwards.
    if (yawParam.YawType == YawParam::Type::None || IsYawLockState())
        return false;
    // From 350 to 10 the difference is -340, which becomes 20, so he turns through 0 and not back
    // around the circle.
    const float way = Maths::NormalizeAngDeg(yawParam.TargetYaw - yaw);
    isSnapYaw = yawParam.IsSnapYaw || std::abs(way) <= YawReached;
    if (isSnapYaw) {
        // The yaw is copied before the signal, whose handler may reset the yawParam referred to
        // here.
        yaw = yawParam.TargetYaw;
        TargetYawReached();
    } else {
        const float most = _controller.RotateSpeed() * Time::Delta;
        yaw = Maths::PositiveAngDeg(yaw + std::clamp(way, -most, most));
    }
    return true;
}

void LocalMoveOperator::ProcessLocalPlayerRootmotionDelta(const MoveParam& moveParam, Vec3 delta) {
    if (delta == Vec3(0) || !Me())
        return;
    // Tells the next ProcessLocalPlayerMovements to drop its own step, or the avatar would move
    // twice.
    _rootMotionDeltaOccurred = true;
    float floor = Me()->Floor;
    const Vec3 position =
        ProcessWaterLevel(ProcessCollisionWithSliding(moveParam, CancelMoveIfNotLoaded(delta), true), floor);
    // Queued only; it is left to a later TrySendMoveMessage to send it. The yaw is the shown one,
    // and _lastSentYaw is left alone.
    _moveMsgGenerator.UpdateCurrentRootmotionDelta(
        LocationAt(position, Me()->CurrentYaw(), floor, Me()->PathMovable().Height));
    _lastSentPosition = position;
}

void LocalMoveOperator::Teleport(const Vec3& position) {
    if (!Me() || LastSentPosition() == position)
        return;
    // Set before the signal, so that a handler asking for the place gets the new one. An old safe
    // place could pull him back in the prologue.
    _lastSentPosition = position;
    _lastSafePosition = Vec3(0);
    _completeMoveTarget = false;
    _makesRoomUntil = 0;
    MovingBlocked();  // whatever was the goal, he is not there
    // With addMove false the path holds only the new place. True would put the old one in front as
    // the start of a way between the two.
    _moveMsgGenerator.UpdateCurrentLocation(false, LocationAt(position, LastSentYaw(), 1, 0), true, true);
    _motionUpdater->ConditionChanged();
    _moveMsgGenerator.TrySendMoveMessage();
    Me()->PathMovable().Process();
}
