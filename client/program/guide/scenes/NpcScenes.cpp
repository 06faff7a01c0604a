// The scenes of the first island: K arrives and brings the player back to life, and a dog leads him from then on.
#include "assets/AssetBundleManager.h"
#include "core/KUtility.h"
#include "core/Maths.h"
#include "core/StringExtensions.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "guide/GuideStorageData.h"
#include "guide/PlayGuideSystem.h"
#include "guide/actors/NpcAIDog.h"
#include "guide/actors/NpcAIK.h"
#include "guide/actors/NpcAI_KBike.h"
#include "guide/scenes/CustomCommand.h"
#include "input/InputSystem.h"
#include "music/BgmManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/CameraController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/curtains/LoadingCurtainGroup.h"

using engine::SceneObject;
using engine::Vec3;
using Ease = CameraEffects::Ease;

namespace Logic::PlayGuide {
namespace {
// Event_BeginMMO hides the interface under this key and StandUp shows it again under the same one.
constexpr const char* SceneKey = "BeginMMO";
constexpr float CameraTime = 0.3f;
// A half turn takes 6 seconds at the slow speed and a third of a second at the usual one.
constexpr float TurnSpeed = 540, SlowTurnSpeed = 30;  // degrees a second

// Null while there is no local player, so callers check it.
PlayerBehavior* Me() {
    return PlayerBehavior::LocalPlayer;
}
PlayerController* Control() {
    return PlayerController::HasInstance() ? PlayerController::Instance() : nullptr;
}

void PlayMotion(std::string_view motion) {
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->Motion(motion, {.ForceTransition = true});
}

void LookWithCamera(SceneObject* target, float zoom) {
    if (CameraController::Exist())
        CameraController::Instance()->Target(target, CameraTime, Ease::Linear).Zoom(zoom, CameraTime, Ease::Linear);
}

// Turns the body by yaw and the head by its bones. Event_BeginMMO switches the head off, hence the
// activation here; the head then keeps this target until Event_UnLockPlayerMove lets it choose for
// itself.
void LookAt(SceneObject* target) {
    if (!Me() || !target)
        return;
    if (PlayerController* control = Control())
        control->TurnToYaw(Utils::Maths::CalcYawWithTarget(target->Place().Position(), Me()->CurrentPosition()), false);
    if (auto* head = Me()->Object().Get<BoneLookAtTarget>()) {
        head->SetActivated(true);
        head->SetLookTarget(target, false);
        head->AutoChangeTarget = false;
    }
}

engine::Vec2 TileOf(const CustomCommand::Parameters& parameters) {
    const auto read = [&](const char* key) { return Utils::Extensions::ToFloat(parameters.Get(key)); };
    return {read("x"), read("y")};
}

// Takes the dog by reference because _npcAiDog is filled in later: a copy would stay empty and the
// wait would not end. When the dog is there already, the action runs without waiting a frame.
engine::Routine CoWaitFor(engine::Ref<NpcAIDog>& dog, std::function<void()> action) {
    while (!dog)
        co_await engine::NextFrame();
    action();
}

// Loads a model, builds it and hands over its T. When loading fails, made is not called at all;
// when the built object has no T, made gets null, so callbacks check for it.
template <class T>
void Build(CustomCommand& scene, const char* path, std::function<void(T*)> made) {
    AssetBundleManager::RequestAsset<engine::Document>(
        scene, path, [made = std::move(made)](const std::shared_ptr<engine::Document>& model) {
            if (model)
                made(model->Build().template Get<T>());
        });
}
}

void CustomCommand::RegisterNpcCommands() {
    _registeredEvents["Event_BeginMMO"] = [this] { Event_BeginMMO(); };
    // No arrival callback is given: the guide of K begins right after the request, not when his
    // model is there.
    _registeredEvents["Event_Appear_K"] = [this] {
        SpawnBikeK({});
        GuideOfKBegin();
    };
    // The camera moves even when K is absent.
    _registeredEvents["Event_BeginCPR"] = [this] {
        if (_npcAiK)
            _npcAiK->BeginCPR();
        LookWithCamera(nullptr, 2.2f);
    };
    _registeredEvents["Event_Restore_Standing_K_CutScene"] = [this] { Event_Restore_Standing_K_CutScene(); };
    _registeredEvents["Event_Disappear_K"] = [this] {
        if (CameraController::Exist())
            CameraController::Instance()
                ->Target(nullptr, CameraTime, Ease::Linear)
                .ZoomRatio(1, CameraTime, Ease::Linear)
                .Offset(Vec3(0), CameraTime, Ease::Linear);
        if (_npcAiK)
            _npcAiK->EventRun();
        GuideOfKEnd();
    };
    _registeredEvents["Event_Appear_K_OnFoot"] = [this] {
        if (!_npcAiKOnFoot)
            Build<NpcAIK>(*this, "Models/NPC/NPC_KPrefab.prefab", [this](NpcAIK* k) { _npcAiKOnFoot = k; });
    };
    _registeredEvents["Event_Run_K_OnFoot"] = [this] {
        if (_npcAiKOnFoot)
            _npcAiKOnFoot->EventRun();
    };
    // Changes just the remembered state; RestoreDogState acts on it after a load.
    _registeredEvents["Dog_NormalMode"] = [this] { _lastDogGuideState = DogGuideState::Normal; };
    _registeredEvents["Dog_Introduce"] = [this] {
        if (_npcAiDog)
            _npcAiDog->Dog_Introduce();
    };
    _registeredEvents["Dog_Happy"] = [this] {
        if (_npcAiDog)
            _npcAiDog->Dog_Happy();
    };
    // The tile is read now and copied into the action, since the dog may arrive long after the
    // parameters are gone.
    _registeredEventsWithParams["Dog_SetPOI_Tile"] = [this](const Parameters& parameters) {
        if (_system.IsGuideBegin)
            CallDogCommand([this, tile = TileOf(parameters)] { _npcAiDog->SetPOIPosTile(tile); });
    };
    _registeredEventsWithParams["Dog_Set_Farewell_Tile"] = [this](const Parameters& parameters) {
        // For Finished, RestoreDogState does nothing, so it doesn't fetch the dog again after the
        // farewell.
        _lastDogGuideState = DogGuideState::Finished;
        CallDogCommand([this, tile = TileOf(parameters)] { _npcAiDog->SetFarewellTile(tile); });
    };
}

// --- They come

void CustomCommand::SpawnNpcDog(bool isEventIntro, float delay) {
    // The flag is raised at the request, not at the arrival, so a second call while the model
    // loads doesn't ask for another dog. ClearAll lowers it, which is how the callback below
    // recognises a dog that comes too late.
    if (std::exchange(_isNpcDogSpawned, true) || _npcAiDog)
        return;
    KUtility::DelayedCall(
        _system,
        [=, this] {
            Build<NpcAIDog>(*this, "Models/Orvane/Animals/Dog/DogPrefab.prefab", [=, this](NpcAIDog* dog) {
                if (!_isNpcDogSpawned && dog)  // the guide has begun anew meanwhile
                    return engine::Destroy(dog->Object());
                // Filling this in releases the actions that wait in CoWaitFor.
                _npcAiDog = dog;
                if (!isEventIntro || !dog || !Me())
                    return;
                dog->PrepareIntroMMO();
                dog->SetPOIPos(Me()->CurrentPosition());
                // The intro needs both the dog and a visible scene, in either order. A dog that
                // comes behind the curtain is started by LoadingCurtain_FadeoutStarted; one that
                // comes after it starts here.
                if (_isSceneVisible) {
                    dog->RepositionToIntro();
                    dog->PlayIntroAnim();
                }
            });
        },
        delay);
}

// Runs the action once the dog exists and asks for one if need be, so actions may use _npcAiDog
// without a check. While a dog is loading, the spawn call returns early and the action simply
// waits for that one.
void CustomCommand::CallDogCommand(std::function<void()> action) {
    if (!_npcAiDog)
        SpawnNpcDog(false, -1);
    _system.StartRoutine(CoWaitFor(_npcAiDog, std::move(action)));
}

// The callback runs after _npcAiK is set, so it can use that field. It also runs when the built
// model has no NpcAI_KBike, so it must check for null.
void CustomCommand::SpawnBikeK(std::function<void()> onArrival) {
    Build<NpcAI_KBike>(*this, "Models/NPC/NPC_KBikePrefab.prefab",
                       [this, onArrival = std::move(onArrival)](NpcAI_KBike* k) {
                           _npcAiK = k;
                           if (k)
                               k->RepositionToIntro();
                           if (onArrival)
                               onArrival();
                       });
}

// --- The player wakes up

void CustomCommand::Event_BeginMMO() {
    // Held until Event_UnLockPlayerMove; StandUp reads this lock to tell whether the player is
    // still part of the scene.
    InputSystem::Instance().SetMoveLock(true);
    if (Me()) {
        Me()->SetOutlineEnabled(false);
        if (auto* head = Me()->Object().Get<BoneLookAtTarget>())
            head->SetActivated(false);
    }
    if (PlayerController* control = Control()) {
        PlayMotion("Bike_Begin");
        // Keeps animation refreshes off during the scene, until CoDelayedFaceToK or
        // Event_UnLockPlayerMove allows them again.
        control->IsProhibitAnimRefresh = true;
        control->TurnToYaw(0, true);
    }
    auto* curtains = UIManager::FindScript<LoadingCurtainGroup>();
    // With no curtain on screen, or one that is already fading, there is no start of a fade left
    // to wait for, so the steps run directly below.
    const bool isReload = !curtains || !curtains->IsVisible() || curtains->IsFadeoutStarted();
    VisibleController::HideExceptFor(VisibleType::CutScene, true, SceneKey, 0);
    ShowBottomMenu(false);
    // Cleared before the dog is requested, so that a dog arriving early waits for the curtain with
    // its intro.
    _isSceneVisible = false;
    // Must come before the CallDogCommand below: the first request decides, and the one made there
    // would bring a dog without the intro.
    SpawnNpcDog(true, 1);
    if (CameraController::Exist()) {
        CameraController::Instance()->SetZoom(1);
        CameraController::Instance()->LockZoomControl(true);
    }
    CallDogCommand([this] { LookWithCamera(&_npcAiDog->Object(), 2.2f); });
    // LoadingCurtain_FadeoutStarted lifts this pause. It has to be set before the reload branch,
    // which calls that method at once; set afterwards, it would last.
    _system.PauseUpdate = true;
    if (isReload) {
        LoadingCurtain_FadeoutStarted();
        Ready();
        return;
    }
    // Both handlers take themselves off when they fire, so a later fade of the curtain doesn't
    // start the intro or call Ready again.
    curtains->FadeOutStarted.Add(_system, [this, curtains] {
        curtains->FadeOutStarted.Remove(_system);
        LoadingCurtain_FadeoutStarted();
    });
    curtains->FadeOutFinished.Add(_system, [this, curtains] {
        curtains->FadeOutFinished.Remove(_system);
        Ready();
    });
}

void CustomCommand::LoadingCurtain_FadeoutStarted() {
    // From here on a dog that is still loading starts its own intro on arrival.
    _isSceneVisible = true;
    if (_npcAiDog) {
        _npcAiDog->RepositionToIntro();
        _npcAiDog->PlayIntroAnim();
    }
    _system.PauseUpdate = false;
}

// K has finished: the player gets up and turns to him. Who has heard him out by then walks already.
void CustomCommand::StandUp() {
    // Comes before the check, so the interface returns for a player who walks already, too.
    VisibleController::HideExceptFor(VisibleType::CutScene, false, SceneKey, CameraTime);
    if (!InputSystem::Instance().MoveLock())
        return;
    PlayMotion("Bike_Getup");
    // Kept in _facingK so that Event_UnLockPlayerMove can cancel the turn if the player is freed
    // within the wait.
    _facingK.Start(_system, CoDelayedFaceToK());
    if (CameraController::Exist())
        CameraController::Instance()->Offset(Vec3(0), CameraTime, Ease::Linear);
    LookWithCamera(nullptr, 1.5f);
}

// The controller and K are looked up after the wait, as either may have gone by then. The speed is
// lowered before LookAt asks for the turn, and refreshes are allowed again even without K.
engine::Routine CustomCommand::CoDelayedFaceToK() {
    co_await engine::Seconds(5);
    if (PlayerController* control = Control())
        control->SetRotateSpeed(SlowTurnSpeed);
    if (_npcAiK)
        LookAt(_npcAiK->Head());
    if (PlayerController* control = Control())
        control->IsProhibitAnimRefresh = false;
}

// With K present this just records the state and sets the camera. Without him, as after a load, it
// rebuilds the scene: the player locked and without outline, K and the dog standing.
void CustomCommand::Event_Restore_Standing_K_CutScene() {
    _lastDogGuideState = DogGuideState::AfterCpr;
    LookWithCamera(nullptr, 1.5f);
    if (_npcAiK)
        return;
    InputSystem::Instance().SetMoveLock(true);
    if (Me())
        Me()->SetOutlineEnabled(false);
    SpawnBikeK([this] {
        if (!_npcAiK)
            return;
        _npcAiK->RestoreStandingKCutScene();
        LookAt(_npcAiK->Head());
    });
    // K and the dog load independently; neither waits for the other.
    CallDogCommand([this] { _npcAiDog->RestoreStandingKCutScene(); });
}

void CustomCommand::Event_UnLockPlayerMove() {
    if (Me()) {
        if (auto* head = Me()->Object().Get<BoneLookAtTarget>())
            head->AutoChangeTarget = true;
        Me()->SetOutlineEnabled(true);
    }
    // Stopped before the speed is reset; otherwise the routine could still slow the player and
    // turn him to K while he walks.
    _facingK.Stop();
    if (PlayerController* control = Control()) {
        control->SetRotateSpeed(TurnSpeed);
        // Lifted before RefreshMotion, which replaces the scene's motion with a current one.
        control->IsProhibitAnimRefresh = false;
        PlayerController::MotionUpdater()->RefreshMotion({}, true, false);
    }
    InputSystem::Instance().SetMoveLock(false);
    if (CameraController::Exist()) {
        CameraController::Instance()->LockZoomControl(false);
        CameraController::Instance()->Zoom(0.8f, CameraTime, Ease::Linear);
    }
    // Ends the pause that RestoreDogState puts on the music for the early states.
    if (BgmManager::HasInstance())
        BgmManager::Instance()->SetPause(false);
}

// --- What is kept of the dog

void CustomCommand::ClearAll() {
    ShowBottomMenu(true);
    for (engine::Component* npc : std::initializer_list<engine::Component*>{_npcAiDog, _npcAiK, _npcAiKOnFoot})
        if (npc)
            engine::Destroy(npc->Object());
    // Emptied so that CoWaitFor and SpawnNpcDog see that there is no dog and a new one can be
    // fetched.
    _npcAiDog = nullptr;
    _npcAiK = nullptr;
    _npcAiKOnFoot = nullptr;
    _lastDogGuideState = DogGuideState::Intro;
    _dogPOIOnLoaded = engine::Vec2(0);
    _isNpcDogSpawned = false;
}

// Just stores the values; RestoreDogState applies them and so has to be called afterwards.
void CustomCommand::LoadDogGuideProgress(const GuideStorageData& data) {
    _lastDogGuideState = data.LastDogGuideState;
    _dogPOIOnLoaded = data.LastDogPOITile;
}

void CustomCommand::SaveDogGuideProgress(GuideStorageData& data) const {
    data.LastDogGuideState = _lastDogGuideState;
    // Asked of the dog itself, because Dog_SetPOI_Tile keeps no copy of the tile here.
    data.LastDogPOITile = _npcAiDog ? _npcAiDog->GetPOIPosTile() : engine::Vec2(0);
}

// Intro and AfterCpr silence the music until the player may move, Normal brings the dog back to
// its saved tile, and Finished needs nothing.
void CustomCommand::RestoreDogState() {
    if (_lastDogGuideState == DogGuideState::Intro || _lastDogGuideState == DogGuideState::AfterCpr) {
        if (BgmManager::HasInstance())
            BgmManager::Instance()->SetPause(true);
    } else if (_lastDogGuideState == DogGuideState::Normal) {
        // The tile is copied, so a ClearAll while the dog loads doesn't change what this action
        // uses.
        CallDogCommand([this, tile = _dogPOIOnLoaded] {
            _npcAiDog->SetPOIPosTile(tile);
            _npcAiDog->MoveCloseToPlayer();
        });
    }
}
}
