/*
 * Runs the scene of a character on a bike as a set of routines: arrival, revival and departure.
 * CoArrive starts in the first frame, waits for terrain and player, places him beside the player
 * and then either plays the arrival or goes straight to the waiting motion. BeginCPR and EventRun
 * are called from outside and start the other two routines, the last of which destroys the object.
 * The meshes stay hidden from OnCreate until a motion has been playing for a frame.
 */
#include "guide/actors/NpcAI_KBike.h"

#include "core/KUtility.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/MeshRenderer.h"
#include "engine/routines/Routine.h"
#include "guide/PlayGuideSystem.h"
#include "guide/scenes/CustomCommand.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/CameraController.h"
#include "render/OccluderVisibleManager.h"
#include "render/bones/BoneLookAtTarget.h"
#include "sound/SoundManager.h"
#include "world/NightLight.h"
#include "world/TerrainA6.h"
#include "world/TimeGauge.h"

using engine::Routine;
using engine::SceneObject;
using engine::Vec3;
using Ease = CameraEffects::Ease;

REFLECT_COMPONENT(NpcAI_KBike, engine::Component,
                  FIELDS(_beginMotion, _cprLoopMotion, _getUpMotion, _duringMotion, _endMotion, _bikeAppearAudio,
                         _bikeLeaveAudio, _cameraTarget, _cameraChaseBeginDelay, _cprDuration, _bikeLight, _nightLight,
                         _introPosFromPlayer, _introYaw, bikeSceneZoomBeginTime, bikeSceneZoomRatio,
                         bikeSceneZoomingTime),
                  CALLS())

AnimalBehavior& NpcAI_KBike::Body() const {
    return *Object().Get<AnimalBehavior>();
}

SceneObject* NpcAI_KBike::Head() const {
    return KUtility::FindObjectByName(&Object(), "Bip001_Head", false);
}

void NpcAI_KBike::RepositionToIntro() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    SceneObject* spine = player ? KUtility::FindObjectByName(&player->Object(), "Bip001_Spine2", false) : nullptr;
    if (!player)
        return;
    // The spine is preferred to the player's own position, which serves when no such bone is
    // found.
    const Vec3 place = spine ? spine->Place().Position() : player->CurrentPosition();
    // Only x and z of the offset count, the height is set to 0: a spine at (100, 90, 200) with an
    // offset of (50, 30, -20) puts him at (150, 0, 180).
    Body().SetCurrentPosition({place.x + _introPosFromPlayer.x, 0, place.z + _introPosFromPlayer.z});
    Body().TurnToYaw(_introYaw, true);
}

void NpcAI_KBike::OnCreate() {
    ShowMeshes(false);  // until a motion has posed them
}

void NpcAI_KBike::OnFirstFrame() {
    StartRoutine(CoArrive());
}

void NpcAI_KBike::OnFrame() {
    // Reports the pelvis position anew in every frame, since he moves; without the bone or the
    // manager there is nothing to report.
    if (const SceneObject* pelvis = KUtility::FindObjectByName(&Object(), "Bip001_Pelvis", false);
        pelvis && OccluderVisibleManager::HasInstance())
        OccluderVisibleManager::Instance()->PushRayCastPosition(pelvis->Place().Position());
}

Routine NpcAI_KBike::CoArrive() {
    constexpr const char* GuideId = "666";
    constexpr float NightBegin = 18, NightEnd = 4;
    AnimalBehavior& body = Body();
    body.EntityId = GuideId;
    co_await engine::Until(&TerrainA6::IsPlayerInitialized);
    // The range from 18 to 4 runs across midnight. By night the bike's light goes on and
    // _nightLight is left as it is; by day only _nightLight is switched off.
    if (TimeGauge::CheckTime(NightBegin, NightEnd)) {
        if (_bikeLight)
            _bikeLight->SetActive(true);
    } else if (_nightLight) {
        _nightLight->SetLightOn(false);
    }
    // RepositionToIntro returns without doing anything when there is no player, and the reference
    // below needs one, so this wait has to come first.
    co_await engine::Until([] { return static_cast<bool>(PlayerBehavior::LocalPlayer); });
    RepositionToIntro();
    PlayerBehavior& player = *PlayerBehavior::LocalPlayer;
    if (auto* head = Object().Get<BoneLookAtTarget>()) {
        head->AutoChangeTarget = false;
        head->SetLookTarget(&player.Object(), true);
    }
    body.SetServerSideRootMotionEnable(false);
    // The flag is read only here, after the waits. When it is set, the arrival motion, the
    // player's motion, the sound and the camera move are all skipped.
    if (_isRestoringStandingKCutScene) {
        body.Play(_duringMotion, true, 0, 1);
        co_await engine::NextFrame();
        ShowMeshes(true);
        co_return;
    }
    body.Play(_beginMotion, false, 0, 1);
    player.PlayMotionForcely("Bike_Begin", 1);
    SoundManager::PlayEvent(_bikeAppearAudio, SoundPosition::Chase(&Object()));
    // One frame lets the motion take hold before the meshes appear; otherwise he could be seen in
    // his unposed stance.
    co_await engine::NextFrame();
    ShowMeshes(true);
    co_await engine::Seconds(_cameraChaseBeginDelay);
    FollowWithCamera();
}

void NpcAI_KBike::ShowMeshes(bool areShown) const {
    // The meshes are switched one by one, so the object itself stays active and its routines go on
    // while he is hidden.
    for (engine::SkinnedMeshRenderer* mesh : Object().GetAllInChildren<engine::SkinnedMeshRenderer>(true))
        mesh->SetEnabled(areShown);
}

// Close to him first, then slowly back to the player.
void NpcAI_KBike::FollowWithCamera() const {
    constexpr float Time = 0.3f, Closest = 0.7f;
    if (!CameraController::Exist())
        return;
    // The second half uses a null target for the way back. The last zoom eases in by the fourth
    // power: at half its time it has covered 0.5^4, about 6 percent, of the way, so the view
    // widens late.
    CameraController::Instance()
        ->Target(_cameraTarget.Get(), Time, Ease::Linear)
        .Zoom(Closest, Time, Ease::Linear)
        .Delay(bikeSceneZoomBeginTime)
        .Target(nullptr, bikeSceneZoomingTime, Ease::Linear)
        .Offset(Vec3(0, -70, 0), bikeSceneZoomingTime, Ease::Linear)
        .Zoom(bikeSceneZoomRatio, bikeSceneZoomingTime, Ease::QuartIn);
}

void NpcAI_KBike::BeginCPR() {
    StartRoutine(CoCPR());
}

Routine NpcAI_KBike::CoCPR() {
    AnimalBehavior& body = Body();
    body.Play(_cprLoopMotion, true, 0, 1);
    // Without a motion updater the player's part is skipped, but the timing of the scene stays the
    // same.
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->Motion("Bike_CPR", {.ForceTransition = true});
    co_await engine::Seconds(_cprDuration);
    // Play returns a length, which is the wait before the next motion. The player is told to stand
    // up at the start of that time, so both rise together.
    const float length = body.Play(_getUpMotion, true, 0, 1);
    PlayGuideSystem::Instance().Command().StandUp();
    co_await engine::Seconds(length);
    body.Play(_duringMotion, true, 0, 1);
}

void NpcAI_KBike::EventRun() {
    StartRoutine(CoLeave());
}

Routine NpcAI_KBike::CoLeave() {
    OnPlayLeaveSound();
    // Play is called first and its result is the time to wait, so he vanishes when the motion is
    // over.
    co_await engine::Seconds(Body().Play(_endMotion, false, 0, 1));
    ShowMeshes(false);
    // The leaving sound follows this object, which therefore stays for three more seconds after
    // its meshes are hidden.
    co_await engine::Seconds(3);
    engine::Destroy(Object());
}

void NpcAI_KBike::OnPlayLeaveSound() {
    SoundManager::PlayEvent(_bikeLeaveAudio, SoundPosition::Chase(&Object()));
}
