/*
 * Movements wait in a queue until the server time reaches their first point; then their points go
 * into a buffer, and the owner is placed between the two points around the present time. Process
 * does this in that order, so a movement that begins in this frame already counts in it. The
 * buffer has to stay ordered by time, because it is searched by halves. The static functions at
 * the end read a message without touching any of this state.
 */
#include "player/PathMovable.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "player/CharacterBehavior.h"
#include "shared/NetworkEnums.h"
#include "world/TerrainA6.h"

using engine::Time;
using Messages::Location;
using Messages::Move;
using Messages::Movement;

namespace {
constexpr const char* StandingMotion = "Barehand_Stand";

float LerpAngle(float from, float to, float share) {
    // Only the difference is normalized, not the sum, so the result may lie outside a single turn.
    return from + Utils::Maths::NormalizeAngDeg(to - from) * share;
}

float ShareOf(double time, double from, double to) {
    // Two points with the same time give 1, the later of them, instead of a division by zero.
    return to > from ? static_cast<float>(std::clamp((time - from) / (to - from), 0.0, 1.0)) : 1;
}
}

void PathMovable::HandleMoveMsg(const Move& message) {
    if (message.Movements.empty() || message.Movements.front().Path.empty())
        return;
    const double begin = message.Movements.front().Path.front().Time;
    // Queued paths are never empty, since HandleMovement turns such movements away, so front()
    // needs no check here. A message that begins at 10 drops what is queued for 10 or later and
    // leaves what begins at 8.
    while (!_movementQueue.empty() && _movementQueue.back().Path.front().Time >= begin)
        _movementQueue.pop_back();
    for (const Movement& movement : message.Movements)
        HandleMovement(movement, &movement == &message.Movements.back());
}

void PathMovable::HandleMovement(const Movement& movement, bool isLastMovement) {
    // The last movement is kept even when its time is over, so that the character still arrives at
    // the final place and takes on the final motion.
    if (!movement.Path.empty() && (isLastMovement || movement.Path.back().Time >= _owner.GetMoveServerTime()))
        _movementQueue.push_back(movement);
}

void PathMovable::RemoveClientSideMovements() {
    std::erase_if(_movementQueue,
                  [](const Movement& movement) { return movement.MotionOption & NetworkEnums::PC_CLIENTSIDE_MOTION; });
}

void PathMovable::Process() {
    const double now = _owner.GetMoveServerTime();
    ProcessMovementQueue(now);
    ProcessPathBuffer(now);
}

bool PathMovable::HasMovingPath() const {
    if (!_movementQueue.empty())
        return true;
    // A lone point is a place, not a way: it counts until its time has passed.
    if (_pathBuffer.size() == 1)
        return _pathBuffer.front().Time >= _owner.GetMoveServerTime();
    return !_pathBuffer.empty();
}

// One in a frame, so that each has its motion.
void PathMovable::ProcessMovementQueue(double now) {
    if (_movementQueue.empty() || _movementQueue.front().Path.front().Time > now)
        return;
    // Taken out of the queue before the signal is raised, so a listener that adds or removes
    // movements does not disturb the one in hand.
    const Movement movement = std::move(_movementQueue.front());
    _movementQueue.erase(_movementQueue.begin());
    Begin(movement, now);

    const bool snaps = movement.MotionOption & NetworkEnums::SNAP_ANGLE_BEGIN;
    // ProcessPathBuffer snaps the yaw once this time is reached: a second ago means at once, a
    // second ahead leaves room for a smooth turn.
    _rotInterpReserveTime = Time::Now + (snaps ? -1.0f : 1.0f);
    // A push that goes on with the same motion moves the character but is not announced again, so
    // its motion does not start over.
    const bool isSameForce =
        (movement.MotionOption & NetworkEnums::PHYSICAL_FORCED) && movement.MotionName == _lastMotionName;
    if (isSameForce || MovementProcessed.IsEmpty())
        return;
    _lastMotionName = movement.MotionName;
    MovementProcessed(movement);
}

void PathMovable::Begin(const Movement& movement, double now) {
    const auto isBefore = [](const LocationClient& point, double time) { return point.Time < time; };
    const auto past = std::lower_bound(_pathBuffer.begin(), _pathBuffer.end(), now, isBefore);
    // When all points are past they stay for now, and the next step cuts them. With points at 1
    // and 2, the time 3 and a new path from 1.5, point 2 goes and point 1 remains.
    if (past != _pathBuffer.end())
        _pathBuffer.erase(_pathBuffer.begin(), past);
    const Location& first = movement.Path.front();
    // What the old path had at or after the new beginning gives way, which keeps the buffer in
    // order of time once the new points are appended.
    _pathBuffer.erase(std::lower_bound(_pathBuffer.begin(), _pathBuffer.end(), first.Time, isBefore),
                      _pathBuffer.end());
    for (const Location& location : movement.Path)
        _pathBuffer.push_back(
            {TerrainA6::WorldPositionToClientPosition(location.Position.ToVector3()), location.Floor, location.Height,
             movement.MotionOption & NetworkEnums::USE_LOCAL_ROOT_YAW ? first.Yaw : location.Yaw, location.Time});
    _initialPos = _owner.CurrentPosition();
    _initialTime = now;
    _curMotionOption = movement.MotionOption;
}

void PathMovable::ProcessPathBuffer(double now) {
    const auto orientation = GetPathOrientation(now);
    if (!orientation)
        return;
    _owner.SetCurrentPosition(orientation->Place.ClientPosition);
    _owner.Floor = orientation->Place.Floor;
    Height = orientation->Place.Height;
    _owner.TurnToYaw(orientation->Place.Yaw, Time::Now >= _rotInterpReserveTime);
    // The point just reached stays in front, as the left end for the next frame's interpolation. A
    // single point has been applied by now and has nothing to lead to, so it goes.
    if (_pathBuffer.size() == 1)
        _pathBuffer.clear();
    else
        _pathBuffer.erase(_pathBuffer.begin(), _pathBuffer.begin() + static_cast<std::ptrdiff_t>(orientation->Point));
}

std::optional<PathMovable::Orientation> PathMovable::GetPathOrientation(double time) const {
    const auto next = std::upper_bound(_pathBuffer.begin(), _pathBuffer.end(), time,
                                       [](double at, const LocationClient& point) { return at < point.Time; });
    // All points are still to come, or there are none: the owner stays as he is.
    if (next == _pathBuffer.begin())
        return {};
    const auto point = next - 1;
    Orientation found{*point, static_cast<std::size_t>(point - _pathBuffer.begin())};
    if (next != _pathBuffer.end()) {
        const float share = ShareOf(time, point->Time, next->Time);
        found.Place.ClientPosition = glm::mix(point->ClientPosition, next->ClientPosition, share);
        found.Place.Yaw = LerpAngle(point->Yaw, next->Yaw, share);
    }
    // Who is pushed slides away from where he stood.
    if (_curMotionOption & NetworkEnums::PHYSICAL_FORCED) {
        // The slide takes half a second, fast at first: after 0.125 s the share is the root of
        // 0.25, so half the way is done.
        const float share = std::sqrt(static_cast<float>(std::clamp((time - _initialTime) * 2, 0.0, 1.0)));
        found.Place.ClientPosition = glm::mix(_initialPos, found.Place.ClientPosition, share);
    }
    return found;
}

engine::Vec3 PathMovable::GetPositionAt(double predictedServerTime) const {
    // Without a path that covers the time, the present velocity is carried on: 100 a second and
    // 0.2 s ahead give 20 units. Past this test the first point is not later than the time asked
    // for, so there is a point before `next`.
    if (_pathBuffer.size() < 2 || _pathBuffer.front().Time > predictedServerTime)
        return _owner.CurrentPosition() +
               _owner.CurrentVelocity * static_cast<float>(predictedServerTime - _owner.GetMoveServerTime());
    auto next = std::upper_bound(_pathBuffer.begin(), _pathBuffer.end(), predictedServerTime,
                                 [](double at, const LocationClient& point) { return at < point.Time; });
    const auto point = next - 1;
    if (next == _pathBuffer.end())
        return point->ClientPosition;
    return glm::mix(point->ClientPosition, next->ClientPosition, ShareOf(predictedServerTime, point->Time, next->Time));
}

std::optional<Location> PathMovable::GetLocation(const Move& message, double time) {
    const Location* before = nullptr;
    const Location* after = nullptr;
    for (const Movement& movement : message.Movements) {
        for (const Location& location : movement.Path) {
            // The first point is taken even if it lies ahead. When the whole path is still to
            // come, the result is therefore its beginning, not interpolated.
            if (location.Time <= time || !before)
                before = &location;
            else if (!after)
                after = &location;
        }
    }
    if (!before)
        return {};
    Location found = *before;
    if (after && before->Time <= time) {
        const float share = ShareOf(time, before->Time, after->Time);
        // Floor and height stay those of the earlier point; position and yaw are blended.
        found.Position = {std::lerp(before->Position.x, after->Position.x, share),
                          std::lerp(before->Position.y, after->Position.y, share)};
        found.Yaw = LerpAngle(before->Yaw, after->Yaw, share);
    }
    found.Time = time;
    return found;
}

std::string PathMovable::GetLatestMotionName(const Move& message) {
    // Searched from the end, because a movement without a path never gets to play its motion.
    for (auto movement = message.Movements.rbegin(); movement != message.Movements.rend(); ++movement)
        if (!movement->Path.empty())
            return movement->MotionName;
    return StandingMotion;
}

std::string PathMovable::GetInitialMotionName(const Move& message, double time) {
    for (auto movement = message.Movements.rbegin(); movement != message.Movements.rend(); ++movement)
        if (!movement->Path.empty() && (&*movement == &message.Movements.front() || movement->Path.front().Time > time))
            return movement->MotionName;
    return StandingMotion;
}
