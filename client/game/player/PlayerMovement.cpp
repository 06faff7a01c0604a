// How the avatar of a player follows the server: its way, what it rides, and the lines that it draws.
#include "core/Enums.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"
#include "messages/entities/Drawing.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/RootMotionMovable.h"
#include "player/animation/PlayerAnimationClipManager.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "shared/NetworkEnums.h"
#include "world/TerrainA6.h"
#include "world/WorldLineRenderer.h"

using engine::Vec3;
using Utils::Extensions::ContainsIgnoreCase;

PathMovable& PlayerBehavior::PathMovable() {
    // Made on first use, with OnMovementProcessed attached at once, so that no movement can begin
    // without its motion.
    if (!_pathMovable) {
        _pathMovable = std::make_unique<::PathMovable>(*this);
        _pathMovable->MovementProcessed.Add(*this, &PlayerBehavior::OnMovementProcessed);
    }
    return *_pathMovable;
}

void PlayerBehavior::HandleMoveMsg(const Messages::Move& message) {
    // A fighter does not stand or run about like others: such movements are from before the fight.
    if (IsLocalPlayer() && _isCombatMode)
        for (auto movement = message.Movements.rbegin(); movement != message.Movements.rend(); ++movement) {
            const std::string& name = movement->MotionName;
            // One such movement discards the whole message. "BattleRun" contains "Run" and must
            // pass, hence the test for "Battle"; names with "Aim" pass as well.
            const bool isPeaceful = ContainsIgnoreCase(name, "Run") || ContainsIgnoreCase(name, "Stand") ||
                                    ContainsIgnoreCase(name, "Walk_Bush");
            if (!ContainsIgnoreCase(name, "Battle") && isPeaceful && !ContainsIgnoreCase(name, "Aim"))
                return;
        }
    _playerBufferTime.MoveReceived(message);
    PathMovable().HandleMoveMsg(message);
}

// The time at which to read the path. Combat is tested before the own player, so in a fight he too
// follows buffered time instead of predicted time. Others lag further by their own buffer: 1000
// with a buffer of 150 gives 850.
double PlayerBehavior::GetMoveServerTime() const {
    if (Session::IsPrologueMode())
        return engine::Time::Now;
    if (_isCombatMode)
        return Connections::Frontend().GetBufferedServerTime();
    if (IsLocalPlayer())
        return Connections::Frontend().GetPredictedServerTime();
    return Connections::Frontend().GetBufferedServerTime() - _playerBufferTime.BufferTime();
}

// True for everybody else. The own player is under the server only in a battle that it runs, and
// never without a PlayerController.
bool PlayerBehavior::IsServerSideMoveControl() const {
    return !IsLocalPlayer() ||
           (PlayerController::HasInstance() && PlayerController::Instance()->IsInServerSideBattle());
}

// A movement begins: its motion, too.
void PlayerBehavior::OnMovementProcessed(const Messages::Movement& movement) {
    PlayerAnimationClipManager* clips = PlayerAnimationClipManager::Instance();
    if (movement.MotionName.empty() || !clips)
        return;
    // These three names stand for motions that depend on the weapon. If the name of the framework
    // in title case is "Bow", then "BattleRun" becomes "Bow_BattleRun" and "AimLoaded" becomes
    // "Bow_Aim_Walk".
    const char* battleMotion = movement.MotionName == "BattleRun"   ? "_BattleRun"
                               : movement.MotionName == "Aim"       ? "_Walk"
                               : movement.MotionName == "AimLoaded" ? "_Aim_Walk"
                                                                    : nullptr;
    const std::string name =
        battleMotion ? Utils::Extensions::ToTitleCase(Utils::Enums<WeaponFramework>::NameOf(_currentWeaponFramework)) +
                           battleMotion
                     : movement.MotionName;
    const ClipInfo* info = clips->GetPlayerAnimationClipInfo(name);
    if (!info)
        return;
    const bool isOwn = movement.MotionOption & NetworkEnums::PC_CLIENTSIDE_MOTION;
    const bool usesLocalYaw = movement.MotionOption & NetworkEnums::USE_LOCAL_ROOT_YAW;
    const ClipInfo* last = LastPlayerClipInfo();
    // A motion that this client controls is not begun again if it is already the last one, or it
    // would jump back to its start. Other motions start with each movement, even under the same
    // name.
    if (!isOwn || !last || last->Clip != info->Clip)
        TryPlayClip(*info, movement.PlaybackRate);
    // A plain motion from the server turns the mode on or off. One that the client controls can
    // only turn it on, and a battle motion from the server leaves it alone.
    if ((!battleMotion && !isOwn) || (isOwn && usesLocalYaw))
        RootMotionMovable().SetLocalRootMotionYawMode(usesLocalYaw);
}

// --- Riding

Driver* PlayerBehavior::Driver() const {
    return _driver;
}

bool PlayerBehavior::IsRiding() const {
    return _driver && _driver->IsRiding();
}

void PlayerBehavior::SetBoardingOn(BoardingOn boardingOn, const std::string& vehicleEntityId, bool fromAppear) {
    switch (boardingOn) {
        case BoardingOn::None:
            // Without an id, a waiting CoReservedMountTarget ends the next time it wakes.
            _reservedMountTargetId.clear();
            if (IsRiding())
                _driver->Unmount({}, false);
            return;
        case BoardingOn::Pet:
        case BoardingOn::Vehicle: {
            // A routine that already waits reads the id anew each time and so picks up a new
            // target. A second one is started only if there was none.
            const bool isWaiting = !_reservedMountTargetId.empty();
            // Only the own player, and not one who has just appeared, is still on his way to the
            // mount. All others are taken to be sitting on it already.
            const bool isInSaddle = fromAppear || !IsLocalPlayer();
            _reservedMountTargetId = TryMountTarget(vehicleEntityId, isInSaddle) ? std::string() : vehicleEntityId;
            if (!_reservedMountTargetId.empty() && !isWaiting)
                StartRoutine(CoReservedMountTarget());
            return;
        }
        case BoardingOn::AirBalloon:
            if (IsLocalPlayer())
                BalloonBoarded(*this, fromAppear);
            return;
        default:
            return;
    }
}

bool PlayerBehavior::TryMountTarget(const std::string& targetId, bool isInSaddle) {
    // Without a driver, or while the target is not in view, the result is false and the caller
    // keeps the id for later.
    const engine::SceneObject* target = _driver ? FindEntity(targetId) : nullptr;
    VehicleBase* vehicle = target ? target->GetInChildren<VehicleBase>() : nullptr;
    if (!vehicle)
        return false;
    if (IsRiding() && _driver->Vehicle() != vehicle)
        _driver->Unmount({}, true);  // he changes from one to the other
    auto* animal = vehicle->Object().Get<CharacterBehavior>();
    // He already sits there, so the animal is brought to the rider and turned like him, and not
    // the other way round.
    if (animal && isInSaddle && !IsRiding()) {
        animal->SetCurrentPosition(CurrentPosition());
        animal->TurnToYaw(CurrentYaw(), true);
    }
    _driver->Mount(vehicle);
    // Asks the driver again instead of assuming that Mount succeeded.
    return IsRiding() && _driver->Vehicle() == vehicle;
}

// What he rides may come into view after him.
engine::Routine PlayerBehavior::CoReservedMountTarget() {
    constexpr float Interval = 0.5f;
    while (!_reservedMountTargetId.empty()) {
        co_await engine::Seconds(Interval);
        // The id may have been cleared during the wait, so it is tested again before use.
        if (!_reservedMountTargetId.empty() && TryMountTarget(_reservedMountTargetId, true))
            _reservedMountTargetId.clear();
    }
}

// --- Lines

void PlayerBehavior::AddDrawLineBuffer(const std::vector<Messages::DrawLineBase>& points) {
    // Points have to arrive in order of time: ProcessDrawLines stops at the first that is not yet
    // due, and all behind it wait too.
    _drawLineBuffer.insert(_drawLineBuffer.end(), points.begin(), points.end());
}

void PlayerBehavior::ProcessDrawLines() {
    if (_drawLineBuffer.empty())
        return;
    // Kept from going below zero, because the cast to an unsigned number below is undefined for
    // negative values. The cast also cuts off fractions: at 1199.9 a point for 1200 still waits.
    const double now = std::max(Connections::Frontend().GetBufferedServerTime(), 0.0);
    auto& lines = Object().GetOrAdd<WorldLineRenderer>();
    auto point = _drawLineBuffer.begin();
    for (; point != _drawLineBuffer.end() && point->Time <= static_cast<std::uint64_t>(now); ++point) {
        // A position of zero is no point but a break: what follows is a new line, not joined to
        // the one before.
        if (point->Position == Vec3(0))
            lines.AddLineSegment();
        else
            lines.AddLinePoint(TerrainA6::WorldPositionToClientPosition(point->Position));
    }
    _drawLineBuffer.erase(_drawLineBuffer.begin(), point);
}
