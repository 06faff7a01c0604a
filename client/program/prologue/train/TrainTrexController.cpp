/*
 * Directs the two staged scenes of the carriage and shakes an object now and then. PlayRaptorJump
 * shows the raptor's actor, and when the train's motion is over ActivateRaptorAI swaps it for the
 * raptor that fights. PlayTrexCutScene ends the fight and ties the avatar to a bone of the
 * carriage, and OnFinishCutScene whites out the screen. Several steps are called by name, so they
 * must stay in the CALLS list. TrainShakeCameraController works by itself: a routine computes an
 * offset and OnLateFrame applies it.
 */
#include "prologue/train/TrainTrexController.h"

#include <cmath>

#include "combat/CombatSystem.h"
#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Tweens.h"
#include "market/cutscenes/CutsceneCameraController.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/train/PrologueOverlayGroup.h"
#include "prologue/train/PrologueTunnelController.h"
#include "render/animation/AnimatingProp.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/shadows/ContactShadowManager.h"
#include "ui/VisibleController.h"

using engine::SceneObject;
using engine::ui::TweenMethod;

REFLECT_COMPONENT(TrainTrexController, engine::Component,
                  FIELDS(_raptorJumpMotionName, _trexAttackMotionName, _playerMotion, _raptorActorObject,
                         _raptorAIObject, _collideDoor, _cartObjToHide, _mainDummyName, _raptorSpawnPos,
                         _playerTeleportPosition, _playerTeleportYaw, _playerInterpTime, _thunderMeshes),
                  CALLS(PlayRaptorJump, ActivateRaptorAI, OnFinishCutScene, Lightning, ShowObject, HideObject))
REFLECT_COMPONENT(TrainShakeCameraController, engine::Component, FIELDS(_u, _v, _w, _period), CALLS())

namespace {
constexpr const char* Trex = "trex";  // as the carriage's model calls it

// Turns the local player's head; without a player or a BoneLookAtTarget on him it does nothing.
void LookAt(SceneObject* target) {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (auto* head = player ? player->Object().Get<BoneLookAtTarget>() : nullptr)
        head->SetLookTarget(target, true);
}
}

void TrainTrexController::OnFirstFrame() {
    // Everything that the scenes reveal later is hidden here, so the steps below only need to
    // switch it on.
    for (SceneObject* hidden :
         {_raptorAIObject.Get(), _raptorActorObject.Get(), _cartObjToHide.Get(), _collideDoor.Get()})
        if (hidden)
            hidden->SetActive(false);
    HideObject(Trex);
    SetThunderMeshIntensity(0);
}

// Returns the first camera controller found, or null. It is looked up anew on each call, so every
// caller has to test the result.
CutsceneCameraController* TrainTrexController::Camera() {
    for (auto* camera : engine::World::Current().FindAll<CutsceneCameraController>())
        return camera;
    return nullptr;
}

AnimatingProp* TrainTrexController::Train() const {
    return Object().Get<AnimatingProp>();
}

void TrainTrexController::ShowHud(bool show) {
    // Hiding and showing go under the same key, so the two calls have to use the same string to
    // cancel each other.
    VisibleController::Hide(VisibleType::Base, !show, "PrologueCutScene", 0);
}

void TrainTrexController::SetThunderMeshIntensity(float intensity) {
    for (const auto& mesh : _thunderMeshes)
        if (mesh)
            for (const auto& material : mesh->OwnMaterials())
                material->Set("_Intensity", intensity);
}

void TrainTrexController::PlayRaptorJump() {
    constexpr float TurnDelay = 2;
    if (_raptorActorObject)
        _raptorActorObject->SetActive(true);
    ShowHud(false);
    if (CutsceneCameraController* camera = Camera())
        camera->Begin(Object());
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::ReturnToSeatSuccess);
    // The turn comes 2 seconds into the scene, and the actor is tested again because it may be
    // gone by then.
    KUtility::DelayedCall(
        *this,
        [this] {
            if (_raptorActorObject)
                PlayerController::Instance()->RotateToObject(_raptorActorObject, false);
        },
        TurnDelay);
    LookAt(_raptorActorObject);
    // Play gives back the time after which the fight may start, so the handover keeps in step with
    // the motion whatever its length. This needs an AnimatingProp on the carriage itself.
    if (AnimatingProp* train = Train())
        engine::SendLater(*this, "ActivateRaptorAI", train->Play(_raptorJumpMotionName, false, 0, 1));
    if (_collideDoor)
        _collideDoor->SetActive(true);
}

void TrainTrexController::ActivateRaptorAI() {
    ShowHud(true);
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::AttackRaptor);
    // The actor goes before the fighting raptor appears, so the two are not seen together.
    if (_raptorActorObject)
        _raptorActorObject->SetActive(false);
    if (_raptorAIObject) {
        // Placed while still inactive, so that it is at the spawn point from the moment it becomes
        // active.
        _raptorAIObject->Place().SetPosition(_raptorSpawnPos);
        _raptorAIObject->SetActive(true);
    }
    if (CutsceneCameraController* camera = Camera())
        camera->End();
    if (PrologueTunnelController::HasInstance())
        PrologueTunnelController::Instance()->BeginLightning();
    LookAt(_raptorAIObject);
}

void TrainTrexController::OnBeginAutoBattle() {
    // The exchange sets the flag and tells whether it was set before, so only the first battle
    // changes the guide.
    if (!std::exchange(_beginAttack, true))
        PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::OnBeginAutoBattle);
}

// The avatar is put where the carriage breaks, and goes with it.
void TrainTrexController::PlayTrexCutScene() {
    AnimatingProp* train = Train();
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Tested before anything is changed: without the carriage's motion or a player, combat, HUD
    // and camera stay as they are.
    if (!train || !player)
        return;
    CombatSystem::Instance().SetCombatMode(false);
    ShowHud(false);
    // This single strike also replaces a running storm, so no further lightning follows during the
    // scene.
    Lightning();
    ShowObject(Trex);
    train->Play(_trexAttackMotionName, false, 0, 1);
    if (_raptorActorObject)
        _raptorActorObject->SetActive(true);
    if (CutsceneCameraController* camera = Camera())
        camera->Begin(Object());
    // While this mode is on, TriggerTrainCoverController leaves the roofs open when the player
    // leaves a section.
    PlayerController::Instance()->SetCutScenePlayMode(true);
    player->PlayAnim(_playerMotion, false, 0, 1, 0.1f);
    SceneObject& body = player->Object();
    engine::ui::TweenPosition::Begin(body, _playerInterpTime, _playerTeleportPosition).Method = TweenMethod::EaseOut;
    engine::ui::TweenRotation::Begin(body, _playerInterpTime, {0, _playerTeleportYaw, 0}).Method = TweenMethod::EaseOut;
    if (SceneObject* bone = KUtility::FindObjectByName(&Object(), _mainDummyName, true)) {
        // An extra object between bone and avatar. Put at the world's origin without a turn, it
        // makes positions beneath it start out equal to world positions, apart from any scale of
        // the bone; after that each movement of the bone carries the avatar along.
        SceneObject& floor = Object().Owner().Create("PlayerFloor", bone);
        floor.Place().SetPosition(Vec3(0));
        floor.Place().SetRotation(engine::Quat(1, 0, 0, 0));
        body.SetParent(&floor);
    }
    if (ContactShadowManager::HasInstance())
        ContactShadowManager::Instance()->Remove(body);
}

void TrainTrexController::OnFinishCutScene() {
    if (PrologueOverlayGroup::HasInstance())
        PrologueOverlayGroup::Instance()->PlayWhiteOutEffect();
}

void TrainTrexController::Lightning() {
    if (PrologueTunnelController::HasInstance())
        PrologueTunnelController::Instance()->ForceLightningOnce();
}

// A name that is not found below the carriage is ignored, so a model without that part does no
// harm.
void TrainTrexController::SetActiveBelow(std::string_view name, bool isActive) const {
    if (SceneObject* object = KUtility::FindObjectByName(&Object(), name, true))
        object->SetActive(isActive);
}

void TrainTrexController::ShowObject(const std::string& name) {
    SetActiveBelow(name, true);
}

void TrainTrexController::HideObject(const std::string& name) {
    SetActiveBelow(name, false);
}

void TrainShakeCameraController::OnFirstFrame() {
    StartRoutine(Shake());
}

engine::Routine TrainShakeCameraController::Shake() {
    namespace Random = engine::Random;
    using engine::Time;
    // Bursts of 0.1 to 0.5 seconds alternate with pauses of 0.5 to 2. The wait for the next frame
    // is the loop's increment, so the offset is computed once a frame.
    for (;;) {
        for (const float end = Time::Now + Random::Range(0.1f, 0.5f); Time::Now < end; co_await engine::NextFrame())
            _shakeDisplace = engine::Vec3(_u, _v, _w) * std::sin(_period * Time::Now);
        co_await engine::Seconds(Random::Range(0.5f, 2.0f));
    }
}

// What the last frame has added goes first, so that the object stays where it is.
void TrainShakeCameraController::OnLateFrame() {
    // Starting at x 10, an offset of 2 gives 12, and a following one of -1 gives 12 - 2 - 1 = 9,
    // still measured from 10. Movement by other code is kept, because only the object's own last
    // offset is taken away.
    Place().SetLocalPosition(Place().LocalPosition() - _applied + _shakeDisplace);
    _applied = _shakeDisplace;
}
