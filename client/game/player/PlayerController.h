#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "player/movement/LocalMoveNavigator.h"
#include "player/movement/LocalMoveOperator.h"
#include "shared/Teleport.h"

namespace Logic::Combat {
class Music;
}
namespace Messages {
struct PlayerInfo;
}
class CharacterBehavior;
class LocalMotionUpdater;
class PlayerBehavior;
struct InputCommandMessage;

// Lets the player control his avatar, and everybody else who wants something of it: walk there, turn, stop, play that
// motion.
//
//   PlayerController::Instance()->MoveToTarget(&tree, [this] { StartGathering(); }, {}, 100);
//   PlayerController::MotionUpdater()->Motion("Rest");
//
// Its object is where the player hears from: it stays at his avatar.
class PlayerController : public KSingleton<PlayerController> {
public:
    using Vec3 = engine::Vec3;
    using TeleportType = Shared::Teleport::TeleportType;

    static constexpr float DefaultMoveSpeed = 500;  // units a second
    static constexpr float DefaultRotSpeed = 540;   // degrees a second
    static constexpr float MoveSpeedTired = 180;

    PlayerController();
    ~PlayerController() override;

    engine::Signal<> MoveStarted;  // the player steers; not for walks that he has ordered
    engine::Signal<> MoveEnded;

    static LocalMotionUpdater* MotionUpdater();  // null without a controller

    // Orders. A callback comes once the avatar is there, and never when something stops it.
    void MoveToPosition(const Vec3& position, std::function<void()> onComplete, float distanceThresh);
    void MoveToTarget(engine::SceneObject* target, std::function<void()> onComplete,
                      std::function<Vec3(engine::SceneObject&)> onTargetPosition, float distanceThresh);
    void RotateToObject(const engine::SceneObject* target, bool snap);
    void RotateToPosition(const Vec3& position, bool snap);
    void TurnToYaw(float yaw, bool snap);
    void RotateDodgePrologue(const engine::SceneObject* target, bool snap, bool backward);  // along the train
    void RotateToSidePrologue(const engine::SceneObject* target, bool snap);                // across the way to it
    void StopMove() { _stopMoveReserved = true; }  // in the next frame, unless there is another order before
    void SetHeight(float height) { _localMoveNavigator.Height = height; }
    bool IsSeated() const { return _localMoveNavigator.Height > 0; }
    void GetUp(const std::function<void()>& then);  // at once when he stands
    // As the server has put him into the world: also in a chair.
    void BeginAt(const Vec3& position, float yaw, float height, std::string_view motion);
    // Behind a curtain, or at once with `instance`.
    void Teleport(const Vec3& position, TeleportType type, bool instance);
    bool CanTryJump() const;
    void TryJump();
    void CombatMode(bool combatMode);
    void ParticleEffect(std::string_view path);  // others see it, too
    void PrepareCPR(CharacterBehavior& target);  // kneels beside who lies there
    void ResurrectionRequest(std::optional<Point2> warpholeTile);
    void Sleep(bool sleep);

    // How fast it is now, and on foot in general.
    float MoveSpeed() const;
    void SetMoveSpeed(float speed) { _moveSpeed = speed; }
    float RotateSpeed() const;
    void SetRotateSpeed(float speed) { _rotateSpeed = speed; }
    float WaterRetardingSpeedRatio = 1;
    float CheatMoveSpeedMultiply = 1;  // for developers
    float GetTileMoveSpeedRatio(const Vec3& worldPosition) const;

    bool CutScenePlayMode() const { return _isCutScenPlayMode; }  // a scene is played: the avatar follows that
    void SetCutScenePlayMode(bool isPlaying);
    static bool IsCutScenePlayed() { return HasInstance() && Instance()->CutScenePlayMode(); }
    bool IsProhibitAnimRefresh = false;          // the motion stays what it is
    bool IgnoreOcclusionCheck = false;           // it may be hidden behind things
    std::set<std::string> WaterFlowRegisterSet;  // why rivers do not carry it along; others add their keys

    // While the server runs a battle, it moves the avatar.
    bool IsInServerSideBattle() const;
    void SetIsInServerSideBattle(bool isInBattle) { _isInServerSideBattle = isInBattle; }
    void UpdateLastSentTransform(const Vec3& position, float yaw);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PlayerController)

protected:
    void OnAwake() override;

private:
    void ListenToPlayer(PlayerBehavior& player);
    void InputMoved(const InputCommandMessage& message);
    void InputDrawed(const InputCommandMessage& message);
    void InputZoomed(const InputCommandMessage& message);
    void InputPlayerJumped();
    void ProcessInputMove();
    void ProcessOcclusion();
    void OnPreReconnect();
    void OnDied();
    void OnRespawned();
    void OnTileChanged();
    void OnTargetChanged(engine::SceneObject* target);
    static Messages::PlayerInfo Info();

    float _bushMoveSpeedRatioTiny = 0.75f;
    float _bushMoveSpeedRatioSmall = 0.75f;
    float _bushMoveSpeedRatioMedium = 0.75f;
    float _bushMoveSpeedRatioLarge = 0.75f;
    float _roadMoveSpeedRatio = 1.2f;
    std::string _dieParticleType;  // shown where the player died

    float _moveSpeed = DefaultMoveSpeed;
    float _rotateSpeed = DefaultRotSpeed;
    bool _isCutScenPlayMode = false;
    bool _isInServerSideBattle = false;
    int _dieParticleId = 0;
    bool _occluded = false;

    bool _manualInputMove = false;  // the player steers
    Vec3 _manualMoveDir{0};
    bool _manualMoveAllowed = true;  // not after a stop, until he steers anew
    bool _stopMoveReserved = false;
    int _teleports = 0;  // asked for; only the newest one counts

    LocalMoveNavigator _localMoveNavigator;
    std::unique_ptr<LocalMotionUpdater> _localMotionUpdater;
    LocalMoveOperator _localMoveOperator{*this};
};
