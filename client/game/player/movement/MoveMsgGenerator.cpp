/*
 * Collects the avatar's movements and sends them in bundles. Each write makes a Movement from a
 * path and the motion last given to MotionChanged, hands it at once to the local player's
 * PathMovable and queues it. The first write or motion change after a send starts a wait of half a
 * second; TrySendMoveMessage, which has to be called again and again, then compacts the queue into
 * a single message. In the prologue the queue is emptied and nothing goes out.
 */
#include "player/movement/MoveMsgGenerator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "net/Connections.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"

using engine::Time;
using Messages::Location;
using Messages::Movement;

namespace {
constexpr float MoveSendPeriod = 0.5f;           // seconds
constexpr double LocationSamplingPeriod = 0.02;  // seconds from one place to the next in what is sent

bool IsAbout(float a, float b) {
    // The tolerance is relative: 0 equals 0, but 0 and a tiny number differ.
    return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b));
}

bool IsSameMotion(const Movement& a, const Movement& b) {
    return a.MotionName == b.MotionName && a.MotionOption == b.MotionOption &&
           IsAbout(a.PlaybackRate, b.PlaybackRate) && IsAbout(a.RotSpeed, b.RotSpeed);
}
}

double MoveMsgGenerator::Now() {
    return Session::IsPrologueMode() ? Time::Now : Connections::Frontend().GetPredictedServerTime();
}

void MoveMsgGenerator::UpdateCurrentLocation(bool addMove, const Location& location, bool movedByUserInput,
                                             bool force) {
    const bool wasMoving = std::exchange(_preMove, addMove);
    if (!wasMoving && !addMove && !force) {
        _preLocation.Time = location.Time;  // a movement begins when the avatar leaves this place
        return;
    }
    std::vector<Location> path;
    // A moving frame begins its path where the last one ended; a write without movement has just
    // the one place.
    if (_preLocInitialized && addMove)
        path.push_back(_preLocation);
    path.push_back(location);
    // Sent once at the start of a movement that he wanted himself, not when merely a river carries
    // him.
    if (!wasMoving && movedByUserInput && !Session::IsPrologueMode())
        Connections::Frontend().Send(Messages::Depart{});
    RequireSend();
    WriteCurrentMovement(std::move(path));
}

void MoveMsgGenerator::UpdateCurrentRootmotionDelta(const Location& location) {
    RequireSend();
    WriteCurrentMovement({location});
}

void MoveMsgGenerator::MotionChanged(std::string motionName, float playbackRate, std::uint8_t motionOption) {
    _curMotionName = std::move(motionName);
    _curPlaybackRate = playbackRate;
    _curMotionOption = motionOption;
    RequireSend();
}

void MoveMsgGenerator::WriteCurrentMovement(std::vector<Location> path) {
    // The path must not be empty, and its end is read before the path is moved away.
    _preLocation = path.back();
    _preLocInitialized = true;
    const PlayerController* controller = PlayerController::Instance();
    Movement movement{.MotionName = _curMotionName,
                      .MotionOption = _curMotionOption,
                      .PlaybackRate = _curPlaybackRate,
                      .RotSpeed = controller ? controller->RotateSpeed() : 0,
                      .Path = std::move(path)};
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->PathMovable().HandleMovement(movement, true);
    _movements.push_back(std::move(movement));
}

// What waits already is not put off.
void MoveMsgGenerator::RequireSend() {
    // Asked for at 10.0 it is due at 10.5; another request at 10.3 changes nothing.
    if (!std::exchange(_sendMoveRequired, true))
        _nextSendMoveTime = Time::Now + MoveSendPeriod;
}

void MoveMsgGenerator::TrySendMoveMessage() {
    if (Session::IsPrologueMode())
        _movements.clear();
    if (!_sendMoveRequired || Time::Now < _nextSendMoveTime || _movements.empty())
        return;
    _sendMoveRequired = false;
    Connections::Frontend().Send(Messages::Move{.EntityId = Session::PlayerId, .Movements = CompactMovement()});
}

void MoveMsgGenerator::Forget() {
    _movements.clear();
    // With _preLocInitialized down, the next path does not begin at a place from before.
    _sendMoveRequired = _preMove = _preLocInitialized = false;
}

// One movement for each run of the same motion, without the places that follow too close. Where it ends always counts:
// nothing may follow for long.
std::vector<Movement> MoveMsgGenerator::CompactMovement() {
    std::vector<Movement> compact;
    for (auto first = _movements.begin(); first != _movements.end();) {
        const auto last = std::find_if(first, _movements.end(),
                                       [&](const Movement& movement) { return !IsSameMotion(*first, movement); });
        if (last - first > 1) {
            std::vector<Location> path;
            for (auto movement = first; movement != last; ++movement)
                for (const Location& location : movement->Path)
                    if (path.empty() || location.Time - path.back().Time >= LocationSamplingPeriod)
                        path.push_back(location);
            // Of places at 0, 0.01, 0.02 and 0.03 seconds the loop keeps 0 and 0.02, and this adds
            // 0.03. An end that the loop has kept is not later than itself, so it is not doubled.
            if (const Location& end = std::prev(last)->Path.back(); end.Time > path.back().Time)
                path.push_back(end);
            first->Path = std::move(path);
        }
        // This empties the first movement, so the comparisons with it must be done by now.
        compact.push_back(std::move(*first));
        first = last;
    }
    _movements.clear();
    return compact;
}
