/*
 * Leads a new player from the choice of a traveller through the train ride, the film and the
 * making of a character to the loading of the game. OnFrame calls UpdateState, which takes over
 * the next state and runs its entry code; the ride's own course is kept apart in _curPhase.
 * Screens, downloads and delayed calls report back through callbacks, and many of these hold an
 * engine::Ref because their target may be gone by then. The order of the State values matters, as
 * some steps compare them with < and <=.
 */
#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "combat/CombatSystem.h"
#include "core/AdvertisingKit.h"
#include "core/ColorExtensions.h"
#include "core/KUtility.h"
#include "core/ListExtensions.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "creatures/people/NPCActorBehavior.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/text/Concat.h"
#include "hud/gauges/PlayerHudGroup.h"
#include "input/InputSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "items/ItemData.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/appearance/PrologueCostumeTable.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/effects/StatusEffect.h"
#include "prologue/CreateCharacterPanel.h"
#include "prologue/PlayerExtensionsPrologue.h"
#include "prologue/PrologueCharacterSelectGroup.h"
#include "prologue/PrologueFullScreenMovieGroup.h"
#include "prologue/PrologueLoadingCurtain.h"
#include "prologue/PrologueManager.h"
#include "prologue/PrologueWaitDownloadGroup.h"
#include "prologue/fight/PrologueAIPlayer.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/guide/PrologueInteractionButtonGroup.h"
#include "prologue/guide/PrologueLeftMenuListGroup.h"
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"
#include "prologue/guide/PrologueToDoListSystem.h"
#include "prologue/train/PrologueTrainManager.h"
#include "prologue/train/PrologueTunnelController.h"
#include "prologue/train/TrainTrexController.h"
#include "prologue/train/TriggerPrologueSelectCharacter.h"
#include "render/CameraController.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "settings/ConfigSystem.h"
#include "sound/SoundManager.h"
#include "start/GameManager.h"
#include "text/T.h"
#include "title/AuthMenuGroup.h"
#include "title/TitleLoadingGroup.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/MessageBox.h"

using engine::SceneObject;
using engine::Vec3;
using L10N::T;
using Ease = CameraController::Ease;

REFLECT_COMPONENT(PrologueManager, engine::Component,
                  FIELDS(_triggersGroup, _trainModel, _deactivateAtStartList, _deactivateList, _activateList,
                         _prologueEndDeactivateList, _triggerOnPhase2List, _wetnessAtRainy, _colliderAtSpearGet,
                         _playerTunnelMotion, _sceneStartSound, _charSelectStartSound, _trainSound, _createCharBgm,
                         _createCharBgmFadeOutDuration),
                  CALLS(BeginRaining, SetLookAround, OnThanksToYou, OnFinishKidSitDown))

namespace {
constexpr float CameraTime = 0.3f, CameraZoom = 0.7f;
constexpr float SlowWalk = 200, Walk = 500;
constexpr Vec3 AmongTravellers{700, 0, 0};

PrologueGuideSystem& Guide() {
    return PrologueGuideSystem::Instance();
}

void SetHud(bool isShown) {
    if (auto* hud = UIManager::FindScript<PlayerHudGroup>())
        hud->Object().SetActive(isShown);
}

// With a colour it hides the world, as black as the camera's background.
void ClearBehindInterface(engine::ClearMode mode) {
    const engine::SceneObject* camera = engine::World::Current().Find("UI Camera");
    if (auto* eye = camera ? camera->Get<engine::Camera>() : nullptr) {
        eye->Background = {0, 0, 0, 1};
        eye->Clear = mode;
    }
}

void SetLeftMenu(bool isShown) {
    if (auto* menu = UIManager::FindScript<PrologueLeftMenuListGroup>())
        menu->Object().SetActive(isShown);
}
}

void PrologueManager::OnAwake() {
    SetActive(_deactivateAtStartList, false);
}

void PrologueManager::OnFirstFrame() {
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->PauseTime = true;
    UIManager::ShowLoadingCurtain<PrologueLoadingCurtain>();
    // Choosing begins only if nothing else has set a state meanwhile. A skipped prologue has
    // already moved on by the time the curtain is gone, and must not be thrown back to the
    // travellers.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref(this)] {
        if (self && self->_curState == State::None && self->_nextState == State::None)
            self->SetNextState(State::CharacterSelect);
    });
    if (PrologueTrainManager::HasInstance())
        ApplyWetness(PrologueTrainManager::Instance()->Object(), 0);
    SetLeftMenu(false);
    SetHud(false);
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {  // unseen until he has chosen who he is
        player->SetVisible(false);
        player->SetCurrentPosition(AmongTravellers);
        // The controller's last sent place is moved along with the player, so the two agree.
        PlayerController::Instance()->UpdateLastSentTransform(AmongTravellers, 0);
    }
    // Moving, like the zoom below, stays locked until BeginPlayer has put him into the traveller's
    // place.
    InputSystem::Instance().SetMoveLock(true);
    if (PlayerController::HasInstance())
        PlayerController::Instance()->SetMoveSpeed(SlowWalk);
    if (_triggersGroup)
        _triggersGroup->SetActive(true);
    WireCharacterSelect();
    if (CameraController::HasInstance()) {
        CameraController::Instance()->SetZoom(CameraZoom);
        CameraController::Instance()->LockZoomControl(true);
    }
    // A scene without the train can't be played, so it is skipped too. In that case the session's
    // flag may be unset, and then the film is still shown.
    if (Session::PrologueToBeSkipped || !_trainModel)
        SkipPrologue();
    GameManager::Instance()->ForceMainSceneLoadedPrologue();
    SoundManager::PlayEvent(_sceneStartSound);
}

void PrologueManager::OnFrame() {
    UpdateState();
}

void PrologueManager::SetActive(const Objects& objects, bool isActive) {
    for (const auto& object : objects)
        if (object)
            object->SetActive(isActive);
}

void PrologueManager::DelayedCall(std::function<void()> func, float delay) {
    KUtility::DelayedCall(*this, std::move(func), delay);
}

// Null when there is no manager, or when its object has no such component.
PrologueAIPlayer* PrologueManager::PlayerBattleAi() {
    return HasInstance() ? Instance()->Object().Get<PrologueAIPlayer>() : nullptr;
}

SceneObject* PrologueManager::TrainCoverAisle1() const {
    return KUtility::FindObjectByName(_trainModel, "train_cover_short", false);
}

SceneObject* PrologueManager::TrainCoverCabin1() const {
    return KUtility::FindObjectByName(_trainModel, "train_cover_long", false);
}

// The triggers are searched before the train, so a name found in both means the trigger.
SceneObject* PrologueManager::FindInScene(std::string_view name) const {
    SceneObject* found = KUtility::FindObjectByName(_triggersGroup, name, true);
    return found ? found : KUtility::FindObjectByName(_trainModel, name, true);
}

void PrologueManager::HideInScene(std::string_view name) const {
    if (SceneObject* object = FindInScene(name))
        object->SetActive(false);
}

void PrologueManager::BeginTrigger(std::string_view name) const {
    // The trigger is switched on before it gets the message. BeginEvent is found by its name, so a
    // handler that is renamed is no longer reached.
    if (SceneObject* trigger = FindInScene(name)) {
        trigger->SetActive(true);
        engine::Send(*trigger, "BeginEvent");
    }
}

// --- Whom the player becomes

TriggerPrologueSelectCharacter* PrologueManager::SelectedTraveller() {
    const auto& last = InteractionSystem::Instance().LastInteractionTarget;
    return last && last->Target() ? last->Target()->Get<TriggerPrologueSelectCharacter>() : nullptr;
}

// Target, offset, ratio and zoom run over the same 0.3 seconds, so the camera goes back in one
// movement.
void PrologueManager::ReturnCamera() {
    CameraController::Instance()
        ->Target(nullptr, CameraTime, Ease::Linear)
        .Offset(Vec3(0), CameraTime, Ease::Linear)
        .ZoomRatio(1, CameraTime, Ease::Linear)
        .Zoom(CameraZoom, CameraTime, Ease::Linear);
}

void PrologueManager::WireCharacterSelect() {
    auto* screen = UIManager::FindScript<PrologueCharacterSelectGroup>();
    if (!screen)
        return;
    screen->OnSubmit = [this, screen] {
        if (auto* traveller = SelectedTraveller()) {
            traveller->ChooseCharacter();
            traveller->Unselect();
            // Set before the screen is closed, because the handler of OnCloseSucceed reads it to
            // tell a choice from a cancel.
            _isCharacterSelected = true;
        }
        ReturnCamera();
        screen->Close();
    };
    // Runs after a choice as well as after a cancel. Only a choice clears the interactions; after
    // a cancel they remain, so that another traveller can be looked at.
    screen->OnCloseSucceed.Add(*this, [this] {
        if (auto* traveller = SelectedTraveller())
            traveller->Unselect();
        InteractionSystem::Instance().SetInteractionTarget(nullptr);  // he may be touched again
        if (_isCharacterSelected)
            PrologueInteractionButtonGroup::ClearInteractions();
        ReturnCamera();
    });
    screen->OnChangeCostume = [this] {
        if (auto* traveller = SelectedTraveller()) {
            NPCActorBehavior& actor = *traveller->Actor();
            // The hair is drawn from the list for the traveller's own sex.
            const auto& hairs = PrologueCostumeTable::Instance().Hairs(actor.IsMale());
            actor.ChangeCostume(CharacterCostume::CostumeType::Hair,
                                Utils::Extensions::Random(hairs).AssetBundlePathBase);
            actor.RandomClothColors();
            constexpr float Dressed = 0.3f;
            // New hair can bring renderers that weren't there when the travellers were lit, so the
            // keyword is set once more after 0.3 seconds. The traveller may have gone by then,
            // hence the reference that is tested.
            DelayedCall(
                [this, object = engine::Ref(&actor.Object())] {
                    if (object)
                        MakeLitSphereOverride(*object);
                },
                Dressed);
        }
    };
}

// Puts a new player object in the place of the one that waited unseen, with the sex, direction and
// clothes of the chosen traveller. From here on he can move and zoom, and the ride begins.
void PrologueManager::BeginPlayer(NPCActorBehavior& actor, const Vec3& destPos) {
    InputSystem::Instance().SetMoveLock(false);
    PrologueInteractionButtonGroup::HideInteractionButton();
    PlayerController& controller = *PlayerController::Instance();
    controller.StopMove();
    controller.SetMoveSpeed(Walk);
    const float yaw = actor.CurrentYaw();
    const bool isMale = actor.IsMale();
    // Remembered before SetLocalPlayer replaces it. The old object is destroyed only after that,
    // so LocalPlayer doesn't point to one that is going away.
    PlayerBehavior* before = PlayerBehavior::LocalPlayer;
    PlayerBehavior& player =
        PlayerManager::MakePlayerObject(isMale, destPos, Session::PlayerId, false, "Barehand_Stand");
    player.TurnToYaw(yaw, true);
    player.Object().Name = "Player";
    player.EntityId = Session::PlayerId;
    PlayerBehavior::SetLocalPlayer(player);
    if (before)
        engine::Destroy(before->Object());
    // The controller gets the same place and yaw as the new object, or it would still hold those
    // of the one before.
    controller.Teleport(destPos, PlayerController::TeleportType::Unknown, true);
    controller.TurnToYaw(yaw, true);
    controller.IgnoreOcclusionCheck = true;
    PlayerExtensionsPrologue::MakePrologueMode(player);
    // The random record comes first as a base, and the traveller's costume is laid over it. The
    // character panel later starts from this same record.
    LastCostumeInfo = CreateCharacterData::CreateRandom(isMale);
    LastCostumeInfo.OverwriteData(isMale, actor.GetCostumeDictionary());
    PlayerManager::SetDisplay(player, LastCostumeInfo.Costume());
    ReturnCamera();
    CameraController::Instance()->LockZoomControl(false);
    SetHud(true);
    SetNextState(State::TrainPlayBegin);
}

// The keyword is set on the materials that each renderer owns.
void PrologueManager::MakeLitSphereOverride(const SceneObject& model) const {
    for (auto* renderer : model.GetAllInChildren<engine::Renderer>())
        for (const auto& material : renderer->OwnMaterials())
            material->SetKeyword("INSIDE_ON", true);
}

// --- The ride

void PrologueManager::DoPhase2(bool skipTunnelEffect) {
    // Lets the second phase begin once: the phase is changed at once, so a second call, or one
    // after the T-rex scene has begun, returns here.
    if (_curPhase != ProloguePhase::NormalTrain)
        return;
    _curPhase = ProloguePhase::AfterScoop;
    Guide().ForceClearGuideMsg();
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
    PrologueInteractionButtonGroup::HideInteractionButton();
    Guide().SetNextGuide(PrologueGuideState::AfterEatAndDrink);
    // First the old things go, then the new ones come, so an object that is in both lists ends up
    // active.
    SetActive(_deactivateList, false);
    SetActive(_activateList, true);
    if (PrologueTunnelController::HasInstance())
        PrologueTunnelController::Instance()->TunnelEffect(skipTunnelEffect);
}

// Called by name as well, so it checks that the train is there. The last carriage isn't reached
// through the train's object and has to be wetted by itself.
void PrologueManager::BeginRaining() {
    if (!PrologueTrainManager::HasInstance())
        return;
    PrologueTrainManager::Instance()->BeginRaining();
    ApplyWetness(PrologueTrainManager::Instance()->Object(), _wetnessAtRainy);
    if (TrainTrexController::HasInstance())  // the last carriage
        ApplyWetness(TrainTrexController::Instance()->Object(), _wetnessAtRainy);
}

// Materials without the property are passed over. At 0 the keyword is switched off too, which is
// how OnFirstFrame makes the train dry.
void PrologueManager::ApplyWetness(const SceneObject& object, float wetness) {
    for (auto* renderer : object.GetAllInChildren<engine::Renderer>(true))
        for (const auto& material : renderer->OwnMaterials())
            if (material->Has("_Wetness")) {
                material->SetKeyword("WETNESS_ON", wetness > 0);
                material->Set("_Wetness", wetness);
            }
}

void PrologueManager::PlayFrightenMotion() {
    for (const auto& dialogue : _triggerOnPhase2List)
        if (dialogue)
            engine::Send(*dialogue, "BeginEvent");
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->PlayMotionForcely(_playerTunnelMotion, 1);
}

// Gives the player the axe with the prologue's own weapon data, and nothing is asked of a server.
// Without a local player nothing happens, and _hasAxe stays as it was.
void PrologueManager::DoGetAxe() {
    using Utils::Extensions::ToColor;
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    _hasAxe = true;
    PlayerBattleAi()->GetScared();
    player->ChangeEquipment("models/people/emergency_axe.prefab");
    player->ChangeEquipmentColor(ItemColor(ToColor("B40000"), ToColor("7C7C7C"), ToColor("A68E5A")));
    // No server has told yet which preset is the current one.
    EquipSystem::Instance().EquipItem(EquipSystem::EquipSlotType::Slot1, "main",
                                      std::make_shared<Logic::Item::ItemData>());
    player->SetWeaponData({.WeaponFramework = "PROLOGUE_WEAPON"});
    Guide().SetNextGuide(PrologueGuideState::GetAxeSuccess);
    // The collider has done its work once he holds the axe.
    if (_colliderAtSpearGet)
        _colliderAtSpearGet->SetActive(false);
}

void PrologueManager::PlayTrexCutScene() {
    _curPhase = ProloguePhase::TrexCutScene;
}

void PrologueManager::SetLookAround() {
    Guide().SetNextGuide("LookAround");
}

void PrologueManager::OnThanksToYou() {
    Guide().SetNextGuide(PrologueGuideState::ThanksToYou);
}

// Old effects are cleared first, so a second call doesn't pile them up. Hunger comes at once and
// thirst half a second later, so they appear one after the other.
void PrologueManager::AddStatusEffects() {
    constexpr float ThirstDelay = 0.5f;
    // The callers mark their texts with N_ and the translation is done here, when the effect is
    // really added.
    const auto add = [](const char* id, std::string_view name, std::string_view description, const char* icon) {
        PlayerStatusEffectSystem::Instance().AddStatusEffectPrologue(std::make_shared<StatusEffectData::StatusEffect>(
            id, std::string(T::_(name)), std::string(T::_(description)), icon));
    };
    PrologueToDoListSystem::Instance().SetCompleted("move_character", true);
    PlayerStatusEffectSystem::Instance().ClearStatusEffectPrologue();
    add("hungry", T::N_("배고픔"), T::N_("배가 출출하다."), "icon_se_satietylow");
    DelayedCall([add] { add("thirst", T::N_("갈증"), T::N_("목이 마르다."), "icon_se_waterlow"); }, ThirstDelay);
}

void PrologueManager::StopPrologueSounds(float fadeOutDuration) {
    if (PrologueTunnelController::HasInstance())
        PrologueTunnelController::Instance()->StopBgm(fadeOutDuration);
    // The id is set to 0 as it is handed over, so a later call doesn't stop the same sound twice.
    SoundManager::StopEvent(std::exchange(_trainSoundId, 0), fadeOutDuration);
}

void PrologueManager::SkipPrologue() {
    // Time and combat mode are put back first, since a skip can come in the middle of a fight or
    // of slowed time.
    engine::Time::Scale = 1;
    CombatSystem::Instance().SetCombatMode(false);
    StopPrologueSounds(0);
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
    PrologueInteractionButtonGroup::HideInteractionButton();
    Guide().SkipPrologue();
    PrologueFinished();
    AdvertisingKit::TrackEvent("Prologue", "Skipped");
    // Cleared only after PrologueFinished, which reads it to decide whether the film is left out.
    Session::PrologueToBeSkipped = false;
}

// Ends the ride for good, whether it was played or skipped: guides, tasks and menu go, and the
// avatar is released from the prologue's fight and switched off. What follows is the film, or the
// making of the character at once if the session asks for a skip.
void PrologueManager::PrologueFinished() {
    if (MessageBox* question = UIManager::MessageBox(); question && question->IsShow())  // whether he wants to skip it
        question->Hide(true);
    SetActive(_prologueEndDeactivateList, false);
    Guide().Finish();
    PrologueToDoListSystem::Instance().RemoveAll();
    VisibleController::Hide(VisibleType::Base, true, "PrologueFinished", 0);
    if (auto* helper = UIManager::FindScript<ProloguePlayGuideHelperGroup>())
        helper->ClearTarget();
    SetLeftMenu(false);
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        PlayerExtensionsPrologue::UndoPrologueMode(*player);
        player->Object().SetActive(false);
    }
    PrologueInteractionExtension::UndoPrologueMode();
    if (PlayerController::HasInstance())
        PlayerController::Instance()->SetCutScenePlayMode(false);
    if (Session::PrologueToBeSkipped)
        return FullScreenMovie_Finished();
    // This state has no entry code of its own; it marks that the ride is over, and the film is
    // started by the delayed call after one second of black.
    SetNextState(State::PlayMovie);
    constexpr float Darkness = 1;
    ClearBehindInterface(engine::ClearMode::Color);
    DelayedCall([this] { PlayMovie(); }, Darkness);
}

void PrologueManager::PlayMovie() {
#ifdef NDEBUG
    constexpr std::string_view File = "prologue_movie.mp4";
#else
    constexpr std::string_view File = "prologue_movie_dev.mp4";
#endif
    auto* screen = UIManager::FindScript<PrologueFullScreenMovieGroup>();
    // Without a screen or an address for the film he goes on as if it had ended, so he doesn't
    // stay in the dark.
    if (!screen || !AssetBundleManager::HasInstance())
        return FullScreenMovie_Finished();
    // Connected before Play, so a film that fails right away is heard too and the prologue doesn't
    // stop here.
    screen->Finished.Add(*this, &PrologueManager::FullScreenMovie_Finished);
    screen->Play(AssetBundleManager::Instance()->UrlOf(File));
}

void PrologueManager::FullScreenMovie_Finished() {
    SetNextState(State::CreatePlayer);
    UpdateState();  // the next screen is there before the train could be seen
    // The world is uncovered only after UpdateState has opened the next screen in front of it.
    ClearBehindInterface(engine::ClearMode::Depth);
}

// --- The states

void PrologueManager::UpdateState() {
    // Setting the state that is already current does nothing, so its entry code doesn't run twice.
    if (_nextState == _curState)
        return;
    // The state is taken over before its entry code runs. If that code sets another one, as
    // EnterPrerequisiteLoading may, it is picked up by the next call.
    const State before = std::exchange(_curState, _nextState);
    switch (_curState) {
        case State::CharacterSelect:
            return EnterCharacterSelect();
        case State::CreatePlayer:
            return EnterCreatePlayer(before);
        case State::PrerequsiteLoading:
            return EnterPrerequisiteLoading();
        case State::Loading:
            Session::IsPlayerIdSelected = true;  // over the title into the world
            ConfigSystem::RefreshValue("fps");
            return GameManager::Instance()->MoveToTitle();
        default:
            return;
    }
}

// The rest of the game comes while he rides.
void PrologueManager::DownloadMeanwhile() {
    AssetBundleManager* assets = AssetBundleManager::HasInstance() ? AssetBundleManager::Instance() : nullptr;
    auto* menu = UIManager::FindScript<PrologueLeftMenuListGroup>();
    // Without a menu to show the progress, or before the asset manager has succeeded, nothing is
    // started and no new attempt is planned.
    if (!menu || !assets || assets->CurrentStatus() != AssetBundleManager::Status::Succeed)
        return;
    PrerequisiteLoader& loader = menu->Downloads();
    loader.TotalCount = assets->TotalFileCount();
    loader.Object().SetActive(true);
    const engine::Ref shown(&loader);
    assets->StartBackgroundDownloading(
        [shown](int number, int retryCount, const std::string& file) {
            if (shown)
                shown->ProgressChanged(number, retryCount, file);
        },
        [shown](float progress) {
            if (shown)
                shown->DetailedProgressChanged(progress);
        },
        [self = engine::Ref(this), shown](bool isDone) {
            // A run that isn't done is tried again after a second, up to and including the film.
            // In later states it ends here, since EnterCreatePlayer stops the download and the
            // loading screen fetches what is needed.
            if (isDone && shown)
                shown->Object().SetActive(false);
            else if (self && self->_curState <= State::PlayMovie)
                self->DelayedCall([self] { self->DownloadMeanwhile(); }, 1);
        });
}

void PrologueManager::EnterCharacterSelect() {
    DownloadMeanwhile();
    Guide().Init();
    PrologueInteractionExtension::MakePrologueMode();
    SetLeftMenu(true);
    // The id is kept because StopPrologueSounds needs it to end the sound.
    _trainSoundId = SoundManager::PlayEvent(_trainSound, SoundPosition::Empty, SoundSwitch::Empty, true);
    SoundManager::PlayEvent(_charSelectStartSound);
    SoundManager::SetState({SoundStates::Train, "in_side"});
    for (const auto* actor : engine::World::Current().FindAll<NPCActorBehavior>())
        MakeLitSphereOverride(actor->Object());
}

// Who comes back because the gateway has refused him finds all that he had chosen.
void PrologueManager::EnterCreatePlayer(State before) {
    Guide().ForceClearGuideMsg();
    PrologueGuideSystem::HideGuideMask();
    if (auto* menu = UIManager::FindScript<PrologueLeftMenuListGroup>())
        menu->Downloads().Object().SetActive(false);
    if (AssetBundleManager::HasInstance())
        AssetBundleManager::Instance()->StopBackgroundDownloading();
    // A random character is made only for one who comes from an earlier state without having
    // chosen a traveller, as after a skip at the start. Either sex comes up about half the time.
    if (before < State::CreatePlayer && !_isCharacterSelected)
        LastCostumeInfo = CreateCharacterData::CreateRandom(engine::Random::Value() > 0.5f);
    UIManager::Open<CreateCharacterPanel>();
    // The music isn't started a second time when he returns to this state.
    if (_createCharBgmId == 0)
        _createCharBgmId = SoundManager::PlayEvent(_createCharBgm, SoundPosition::Empty, SoundSwitch::Empty, true);
}

// Fetches the data that the game can't start without, then moves on to Loading. If there is no
// screen for it or the asset manager isn't ready, the download is passed over.
void PrologueManager::EnterPrerequisiteLoading() {
    auto* screen = UIManager::Open<PrologueWaitDownloadGroup>();
    AssetBundleManager* assets = AssetBundleManager::HasInstance() ? AssetBundleManager::Instance() : nullptr;
    if (!screen || !assets || assets->CurrentStatus() != AssetBundleManager::Status::Succeed)
        return SetNextState(State::Loading);
    screen->Loader().Object().SetActive(true);
    screen->Loader().Download(
        [screen = engine::Ref(screen)](int megabytes) {
            if (screen)
                screen->SetDonwloadWarning(AuthMenuGroup::GetPrerequsiteDownloadWarningMessage(megabytes));
        },
        [self = engine::Ref(this)](bool isDone) {
            // The download can outlast the manager, and then its result concerns nobody.
            if (!self)
                return;
            if (isDone)
                return self->SetNextState(State::Loading);
            // After a failure the state isn't advanced; the title is the only way on, and it is
            // opened when he has answered the message.
            UIManager::MessageBox()->Show(
                T::_("오류: 필수 데이터 받기가 실패하였습니다.\n 로그인 화면으로 돌아갑니다."),
                [] { GameManager::Instance()->MoveToTitle(); });
        });
}
