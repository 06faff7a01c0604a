#pragma once

#include <functional>
#include <optional>

#include "core/SimpleTimer.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "player/movement/MoveMsgGenerator.h"

namespace Utils {
struct CollisionParam;
}
class LocalMotionUpdater;
class PlayerController;
struct MoveParam;
struct YawParam;

// Moves the player's avatar, step by step: as fast as the ground allows, along what stands in the way, not into deep
// water, carried along by rivers. It only writes the way down; the avatar follows what is written.
class LocalMoveOperator {
public:
    using Vec3 = engine::Vec3;

    explicit LocalMoveOperator(PlayerController& controller) : _controller(controller) {}

    engine::Signal<> MovingBlocked;  // or arrived
    engine::Signal<> TargetYawReached;
    engine::Signal<const Vec3&> CollisionSlideOccurred;  // it goes another way now, around something or on again

    void SetMotionUpdater(LocalMotionUpdater& updater) { _motionUpdater = &updater; }

    void ProcessLocalPlayerMovements(MoveParam& moveParam, const YawParam& yawParam, float height);
    // For motions that move the avatar themselves.
    void ProcessLocalPlayerRootmotionDelta(const MoveParam& moveParam, Vec3 delta);
    void Teleport(const Vec3& position);
    bool StepOut(const std::function<void()>& then);  // to the nearest free place; false when there is none

    // Where the avatar is: the shown one follows a little later.
    Vec3 LastSentPosition() const;
    float LastSentYaw() const;
    void UpdateLastSentTransform(const Vec3& position, float yaw);
    void Forget();  // places are counted anew, from another origin

private:
    Vec3 ProcessLocomotionLocalPlayer(const MoveParam& moveParam);
    bool FindRoomBeside(const MoveParam& moveParam);  // false when he can stay
    Vec3 MakeRoom(const MoveParam& moveParam);
    void KeepOutOfThings(const MoveParam& moveParam, float height);
    Vec3 ProcessWaterFlowLocalPlayer() const;
    Vec3 ProcessTileMoveSpeedRatio(const Vec3& delta) const;
    Vec3 CancelMoveIfNotLoaded(const Vec3& delta) const;
    Vec3 ProcessCollisionWithSliding(const MoveParam& moveParam, Vec3 delta, bool isRootMotionDelta);
    Vec3 ProcessPathFindSliding(const MoveParam& moveParam, const Utils::CollisionParam& param);
    bool CheckCollision(const MoveParam& moveParam, const Utils::CollisionParam& param, bool collideOnOverlapped,
                        Vec3* normal = nullptr);
    Vec3 ProcessWaterLevel(Vec3 newPosition, float& floor, bool isCarried = false);
    bool IsTooDeepToSwim(float depth) const;
    void NoticeDeepWater();
    bool ProcessYaw(const YawParam& yawParam, float& yaw, bool& isSnapYaw);
    bool IsYawLockState() const;
    static Messages::Location LocationAt(const Vec3& position, float yaw, float floor, float height);

    PlayerController& _controller;
    LocalMotionUpdater* _motionUpdater = nullptr;
    MoveMsgGenerator _moveMsgGenerator;

    bool _completeMoveTarget = false;       // arrived in this frame
    bool _rootMotionDeltaOccurred = false;  // since the last frame
    bool _isSlideChanged = false;           // in this frame
    std::optional<Vec3> _lastSentPosition;
    std::optional<float> _lastSentYaw;
    Vec3 _lastSafePosition{0};            // of the prologue: nothing touched the avatar there
    Vec3 _prevSliding{0};                 // along an obstacle; zero while the way is free
    float _slidingKeepLengthCounter = 0;  // so far it slides on behind the end of the obstacle
    Vec3 _aside{0};                       // so far he still goes, to work beside somebody and not inside him
    int _asides = 0;
    Vec3 _workPlace{0};
    float _makesRoomUntil = 0;  // engine time
    SimpleTimer _alertTimer{3};
    SimpleTimer _stepOutTimer{0.5f};
};
