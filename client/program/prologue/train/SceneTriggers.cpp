/*
 * Turns contacts with trigger volumes into scene events. TriggerOnce filters a contact and passes
 * it to a subclass hook, whose result decides whether that entry or exit is used up; the
 * subclasses walk an actor, pan the camera, switch objects, move or lock the player, or send an
 * operation by name. The doors, the train covers and Train3 stand outside that scheme and react to
 * every contact that suits them. Effects that last run as routines, tweens or delayed calls, so a
 * hook returns before its effect is over.
 */
#include "prologue/train/SceneTriggers.h"

#include <cmath>

#include <glm/geometric.hpp>

#include "core/KUtility.h"
#include "core/Maths.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/physics/Collider.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Tweens.h"
#include "input/InputSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "prologue/PrologueManager.h"
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"
#include "prologue/train/PrologueTrainManager.h"
#include "render/CameraController.h"
#include "render/animation/AnimatingProp.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"

using engine::Collider;
using engine::SceneObject;
using engine::Vec3;
using Ease = CameraController::Ease;

REFLECT(SceneMessage, Listener, Command)
REFLECT_COMPONENT(TriggerOnce, engine::Component, FIELDS(_bDisableAfterTouched, _playerOnly), CALLS())
REFLECT_COMPONENT(TriggerActing, TriggerOnce,
                  FIELDS(_actor, _walkMotion, _afterWalkMotion, _moveSpeed, _moveDestPosition, _destYaw, _onFinish),
                  CALLS(BeginEvent))
REFLECT_COMPONENT(TriggerPanningCamera, TriggerOnce,
                  FIELDS(_duration, _cameraPanningTime, _cameraReturningTime, _fovRatio, _fovTime, _cameraTargetPosRel,
                         _onFinishCmd),
                  CALLS(BeginEvent, EndEvent))
REFLECT_COMPONENT(TriggerActivateTarget, TriggerOnce, FIELDS(_targetObjects, _activateTarget, _delay), CALLS())
REFLECT_COMPONENT(TriggerTeleport, TriggerOnce, FIELDS(_teleportTo), CALLS())
REFLECT_COMPONENT(TriggerPlayerMoveLock, TriggerOnce, FIELDS(_duration), CALLS(BeginEvent, EndEvent))
REFLECT_COMPONENT(TriggerCallFunction, TriggerOnce, FIELDS(_targetObj, _onTriggerEnter, _onTriggerExit), CALLS())
REFLECT_COMPONENT(TriggerSetNextGuide, TriggerOnce, FIELDS(_nextGuideName), CALLS())
REFLECT_MEMBER_ENUM(TriggerDoorController, DoorStyle, RotateDoor, SlidingDoor)
REFLECT_COMPONENT(TriggerDoorController, engine::Component,
                  FIELDS(_targetDoor, _destAngles, _destSlides, _doorOpenSound, _doorCloseSound, _doorStyle, _duration),
                  CALLS(DoorOpen, DoorClose))
REFLECT_COMPONENT(Train3, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(TriggerTrainCoverController, engine::Component, FIELDS(positionalValue), CALLS())
REFLECT_COMPONENT(TriggersManager, engine::Component, FIELDS(), CALLS())

namespace {
// Null for whatever has no PlayerBehavior on the object of the collider itself; callers use that
// as the test for a player.
PlayerBehavior* PlayerOf(const Collider& other) {
    return other.Object().Get<PlayerBehavior>();
}

// Not the body that he had before he chose a traveller.
bool IsLocalPlayer(const Collider& other) {
    const PlayerBehavior* player = PlayerOf(other);
    return player && player->IsLocalPlayer();
}
}

// The done flag blocks a contact only while _bDisableAfterTouched is set; without it the trigger
// fires each time. Entry and exit pass their own flags, so a used entry still leaves the exit
// open.
bool TriggerOnce::IsWanted(const Collider& other, bool isDone) const {
    return !(_bDisableAfterTouched && isDone) && (!_playerOnly || PlayerOf(other));
}

void TriggerOnce::OnContactBegin(Collider& other) {
    // The filter runs first, so the hook never sees an unwanted contact. If the hook returns false
    // the flag stays clear and the next contact gets another try.
    if (IsWanted(other, _bEntered) && TriggerEntered(other))
        _bEntered = true;
}

void TriggerOnce::OnContactEnd(Collider& other) {
    if (IsWanted(other, _bExited) && TriggerExited(other))
        _bExited = true;
}

void SceneMessage::Send() const {
    if (!Listener)
        return;
    // The listener is activated even when there is no command, so a message can serve just to
    // switch an object on.
    Listener->SetActive(true);
    if (!Command.empty())
        engine::Send(*Listener, Command);
}

bool TriggerActing::TriggerEntered(Collider&) {
    BeginEvent();
    return true;
}

void TriggerActing::BeginEvent() {
    StartRoutine(Walk());
}

engine::Routine TriggerActing::Walk() {
    constexpr float Near = 10, FadeTime = 0.5f;
    auto* motions = _actor ? _actor->Get<IMotionPlayable>() : nullptr;
    // Without an actor that can play motions nothing happens at all: no walk, and no _onFinish
    // either.
    if (!motions)
        co_return;
    engine::Transform& place = _actor->Place();
    motions->CrossFade(_walkMotion, FadeTime, true, 0, 1);
    place.SetLocalEulerAngles({0, Utils::Maths::CalcYawWithTarget(_moveDestPosition, place.Position()), 0});
    // The actor may vanish during the wait for a frame, so it is tested before its place is read.
    // At least 10 units remain inside the loop, so the direction is never taken from a zero
    // vector.
    while (_actor && glm::distance(place.Position(), _moveDestPosition) >= Near) {
        const Vec3 way = _moveDestPosition - place.Position();
        // The step is cut to the distance left, so a slow frame cannot carry the actor past its
        // goal. At speed 200 a frame of 0.05 seconds moves it 10 units.
        place.SetPosition(place.Position() +
                          glm::normalize(way) * std::min(_moveSpeed * engine::Time::Delta, glm::length(way)));
        co_await engine::NextFrame();
    }
    if (!_actor)
        co_return;
    // The loop stops up to 10 units short; this closes the gap before the final turn and motion.
    place.SetPosition(_moveDestPosition);
    place.SetLocalEulerAngles({0, _destYaw, 0});
    motions->Play(_afterWalkMotion, true, 0, 1);
    _onFinish.Send();
}

bool TriggerPanningCamera::TriggerEntered(Collider&) {
    BeginEvent();
    return true;
}

void TriggerPanningCamera::BeginEvent() {
    if (CameraController* camera = CameraController::HasInstance() ? CameraController::Instance() : nullptr)
        camera->Target(Place().Position() + _cameraTargetPosRel, _cameraPanningTime, Ease::Linear)
            .ZoomRatio(_fovRatio, _fovTime, Ease::Linear);
    // The wait is handed to the manager, so the callback tests its reference to the trigger before
    // using it. _duration counts from the start of the pan: with the defaults the camera moves for
    // 0.3 seconds, rests for 2.7 and then takes 0.3 to return.
    PrologueManager::Instance()->DelayedCall(
        [self = engine::Ref(this)] {
            if (self)
                self->EndEvent();
        },
        _duration);
}

void TriggerPanningCamera::EndEvent() {
    if (CameraController* camera = CameraController::HasInstance() ? CameraController::Instance() : nullptr)
        camera->Target(nullptr, _cameraReturningTime, Ease::Linear)
            .Offset(Vec3(0), _cameraReturningTime, Ease::Linear)
            .ZoomRatio(1, _cameraReturningTime, Ease::Linear);
    // The command goes out when the return begins, not when it is complete, and also when there is
    // no camera.
    if (!_onFinishCmd.empty())
        engine::Send(PrologueManager::Instance()->Object(), _onFinishCmd);
}

bool TriggerActivateTarget::TriggerEntered(Collider&) {
    // The entry counts as used at once, whatever the delay. The targets are tested when the call
    // comes, since some may be gone by then.
    KUtility::DelayedCall(
        *this,
        [this] {
            for (const auto& target : _targetObjects)
                if (target)
                    target->SetActive(_activateTarget);
        },
        _delay);
    return true;
}

bool TriggerTeleport::TriggerEntered(Collider& other) {
    const PlayerBehavior* player = PlayerOf(other);
    // With _playerOnly off, other things get this far too; they move nobody, and the null returned
    // below keeps the trigger unused.
    if (player && player->IsLocalPlayer())
        PlayerController::Instance()->Teleport(_teleportTo == Vec3(0) ? Place().Position() : _teleportTo,
                                               PlayerController::TeleportType::Unknown, true);
    return player;
}

bool TriggerPlayerMoveLock::TriggerEntered(Collider&) {
    BeginEvent();
    return true;
}

void TriggerPlayerMoveLock::BeginEvent() {
    // The lock stops new input, and StopMove ends the movement already under way; both are needed
    // for the player to stand still.
    InputSystem::Instance().SetMoveLock(true);
    PlayerController::Instance()->StopMove();
    if (auto* helper = UIManager::FindScript<ProloguePlayGuideHelperGroup>())
        helper->ShowTargetIfEnabled(false);
    // Sent by name, so EndEvent has to stay in the CALLS list of this component. It is what lifts
    // the lock and shows the guide's target again.
    engine::SendLater(*this, "EndEvent", _duration);
}

void TriggerPlayerMoveLock::EndEvent() {
    InputSystem::Instance().SetMoveLock(false);
    if (auto* helper = UIManager::FindScript<ProloguePlayGuideHelperGroup>())
        helper->ShowTargetIfEnabled(true);
}

// False when there is no target or no operation, which TriggerOnce takes as not yet done; true
// says only that the message was sent.
bool TriggerCallFunction::Call(const std::string& operation) const {
    if (!_targetObj || operation.empty())
        return false;
    engine::Send(*_targetObj, operation);
    return true;
}

bool TriggerSetNextGuide::TriggerEntered(Collider&) {
    PrologueGuideSystem::Instance().SetNextGuide(_nextGuideName);
    return true;
}

void TriggerDoorController::OnCreate() {
    SetTarget(_targetDoor);
}

// The door must be shut when it is handed over, because its local position at that moment is what
// DoorClose slides it back to.
void TriggerDoorController::SetTarget(SceneObject* door) {
    _targetDoor = door;
    if (door)
        _initDoorPos = door->Place().LocalPosition();
}

void TriggerDoorController::OnContactBegin(Collider& other) {
    if (PlayerOf(other))
        DoorOpen();
}

void TriggerDoorController::OnContactEnd(Collider& other) {
    if (PlayerOf(other))
        DoorClose();
}

void TriggerDoorController::DoorOpen() {
    // A sliding door goes to an offset from its shut position: one at x 20 with the default slide
    // of 150 opens to x 170. A turning door gets _destAngles as absolute angles, and its shut
    // state is zero rotation.
    Move(_doorStyle == DoorStyle::SlidingDoor ? _initDoorPos + _destSlides : _destAngles, _doorOpenSound);
}

void TriggerDoorController::DoorClose() {
    Move(_doorStyle == DoorStyle::SlidingDoor ? _initDoorPos : Vec3(0), _doorCloseSound);
}

void TriggerDoorController::Move(const Vec3& to, const std::string& sound) {
    using namespace engine::ui;
    if (!_targetDoor)
        return;
    if (_doorStyle == DoorStyle::SlidingDoor)
        TweenPosition::Begin(*_targetDoor, _duration, to).Method = TweenMethod::EaseOut;
    else
        TweenRotation::Begin(*_targetDoor, _duration, to).Method = TweenMethod::EaseOut;
    SoundManager::PlayEvent(sound);
}

// The clip player is looked for on the first child alone; no children, or none on that child,
// gives null and the contact does nothing.
engine::ClipPlayer* Train3::Anim() const {
    const auto& children = Object().Children();
    return children.empty() ? nullptr : children.front()->Get<engine::ClipPlayer>();
}

void Train3::OnContactBegin(Collider&) {
    if (engine::ClipPlayer* anim = Anim())
        anim->Play();
}

void Train3::OnContactEnd(Collider&) {
    if (engine::ClipPlayer* anim = Anim())
        anim->Stop();
}

void TriggerTrainCoverController::OnContactBegin(Collider& other) {
    // Only the local player opens the roof, so other players moving through the train do not
    // change his view. positionalValue is the number of the section.
    if (IsLocalPlayer(other) && PrologueTrainManager::HasInstance())
        PrologueTrainManager::Instance()->SetTrainShow(positionalValue);
}

// In a scene that is played to him he is carried about, and all of it is to be seen.
void TriggerTrainCoverController::OnContactEnd(Collider& other) {
    if (IsLocalPlayer(other) && PrologueTrainManager::HasInstance() &&
        !PlayerController::Instance()->CutScenePlayMode())
        PrologueTrainManager::Instance()->SetTrainCover(positionalValue);
}

void TriggersManager::OnFirstFrame() {
    constexpr std::string_view Prefix = "Trigger_";
    SceneObject* train = PrologueManager::Instance()->TrainModel();
    for (auto* controller : Object().GetAllInChildren<TriggerDoorController>(true)) {
        // A copy, so that the trigger object keeps its own name while the prefix is cut out.
        std::string name = controller->Object().Name;
        if (const std::size_t at = name.find(Prefix); at != std::string::npos)
            name.erase(at, Prefix.size());
        // When no door has that name, the controller keeps the target it was given in its fields.
        // A match also renews the stored shut position through SetTarget.
        if (SceneObject* door = KUtility::FindObjectByName(train, name, true))
            controller->SetTarget(door);
    }
}
