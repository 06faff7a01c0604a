/*
 * Turns the server's battle messages into the client's state, and tells the rest of the game
 * through signals. ListenToServer binds each message to a handler, which runs on arrival or is put
 * off until the server time of the event. The handlers share two values: _combatMode, whether the
 * player fights, and the finer _combatState; both change through SetCombatMode and SetCombatState,
 * which signal real changes only. Targets pass through SelectTarget, which keeps avatar, damage
 * recorder and injury effects on the same enemy. OnCreate must have run before targets are
 * handled, as it adds those two components.
 */
#include "combat/CombatSystem.h"

#include "buildings/Artifact.h"
#include "combat/ColosseumTimers.h"
#include "combat/DamageRecorder.h"
#include "combat/EnemySelector.h"
#include "combat/InjuryEffectEmitter.h"
#include "core/ColorExtensions.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "input/InputKeyboard.h"
#include "input/JoystickGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "messages/entities/Attack.h"
#include "messages/entities/BattleScenario.h"
#include "messages/entities/Catapult.h"
#include "messages/entities/Colosseum.h"
#include "messages/entities/CombatActions.h"
#include "net/Connections.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "player/EntityRef.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "text/NumberFormat.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/OrientationController.h"
#include "vehicles/Catapult.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;
using L10N::T;
using R7Network::PacketHeader;

namespace {
// Null while there is no avatar, so callers test it before use.
PlayerBehavior* Me() {
    return PlayerBehavior::LocalPlayer;
}

PetAI* FindPet(std::string_view id) {
    return PetManager::Exist() ? PetManager::Instance()->GetPet(id) : nullptr;
}

void ClearInteractionTarget() {
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
}
}

CombatSystem::CombatSystem() = default;
CombatSystem::~CombatSystem() = default;

DamageRecorder& CombatSystem::DamageRecorder() const {
    return *_damageRecorder;
}

void CombatSystem::OnCreate() {
    ListenToServer();
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionSystem::Interaction::Attack,
        [](const InteractionObject& target) { Instance().TryServerSideBattleEnter(target.Target()); });
    EquipSystem::Instance().EquipmentsUpdated.Add(*this, &CombatSystem::UpdateActiveActions);
    _damageRecorder = &Object().AddComponent<::DamageRecorder>();
    _injuryEffectEmitter = &Object().AddComponent<InjuryEffectEmitter>();
    Session::MainSceneLoaded.Add(*this, &CombatSystem::OnMainSceneLoaded);
    Session::YamlLoaded.Add(*this, &CombatSystem::InitActionSet);
    // Fills the action set at once; the subscription above repeats it whenever YamlLoaded fires.
    InitActionSet();
    Session::AddOnReady(*this, &CombatSystem::RequestActions);
    Session::PreReconnect.Add(*this, [this] {  // the server tells anew of a battle that goes on
        // Takes the same path as a real end, with the player's own id so that it isn't mistaken
        // for a pet's. The test covers Waiting and Leaving as well as Battle.
        if (_combatState != State::None)
            OnServerSideBattleEnd({.EntityId = Session::PlayerId});
    });
}

// What happens in a battle is dated, and shown when its time has come: a little late, so that all that belongs to one
// moment is seen together.
void CombatSystem::ListenToServer() {
    R7Network::Connection& server = Connections::Frontend();
    const auto onArrival = [&]<class T>(void (CombatSystem::*handler)(const T&)) { server.On<T>(*this, handler); };
    const auto atEventTime = [&]<class T>(void (CombatSystem::*handler)(const T&)) {
        // The date is the message's own EventAt, so T must have that field; messages without it
        // use the header's time below.
        server.On<T>(*this, [this, handler](const T& message) { HandleNotifyAtServerTime(message, handler); });
    };
    const auto atHeaderTime = [&]<class T>(void (CombatSystem::*handler)(const T&)) {
        server.On<T>(*this, [this, handler](const T& message, const PacketHeader& header) {
            // The capture by value copies the message. The reference is only good during this
            // call, and the handler runs later.
            Connections::Frontend().AtServerTime(*this, header.Time, [=, this] { (this->*handler)(message); });
        });
    };
    // Not put off, unlike the end: mode, target and policies are in place before the dated events
    // of the battle are shown.
    onArrival(&CombatSystem::OnServerSideBattleBegin);
    atEventTime(&CombatSystem::OnServerSideBattleEnd);
    atEventTime(&CombatSystem::OnServerSideBattleLeaving);
    // Handled twice: the player's own target changes at the event's time, while EnemySelector and
    // buildings learn of it at once.
    server.On<Messages::TargetChanged>(*this, [this](const Messages::TargetChanged& message) {
        HandleNotifyAtServerTime(message, &CombatSystem::OnBattleTargetChanged);
        OnBattleTargetChangedNoDelay(message);
    });
    atEventTime(&CombatSystem::OnReciveActiveActionUpdate);
    atEventTime(&CombatSystem::OnAttackAlert);
    atEventTime(&CombatSystem::OnRunawayTimerStarted);
    atEventTime(&CombatSystem::OnRunawaySucceeded);
    server.On<Messages::AttackDirectionSelected>(
        *this, [this](const Messages::AttackDirectionSelected& message) { DirectionSelected(message.Directions); });
    onArrival(&CombatSystem::OnActionReservedNoDelay);
    atEventTime(&CombatSystem::OnTensionChanged);
    atHeaderTime(&CombatSystem::OnActiveActionCanceled);
    atHeaderTime(&CombatSystem::OnActiveActionUsed);
    atHeaderTime(&CombatSystem::OnReactiveActionStandby);
    atHeaderTime(&CombatSystem::OnReactiveActionactivated);
    atHeaderTime(&CombatSystem::OnAttackCoolTimeUpdated);
    atHeaderTime(&CombatSystem::OnActionBegun);
    atHeaderTime(&CombatSystem::OnWaitForAttack);
    server.On<Messages::ColosseumReplyUpdated>(
        *this, [this](const Messages::ColosseumReplyUpdated& message, const PacketHeader& header) {
            Connections::Frontend().AtServerTime(*this, header.Time,
                                                 [message] { ColosseumTimers::OnReplyUpdated(message); });
        });
    server.On<Messages::MergeBattleBegun>(
        *this, [] { UIManager::SystemMsg("BattleMerge", T::_("상대방의 응답을 기다리고 있습니다."), 2); });
    server.On<Messages::MergeBattleEnded>(
        *this, [] { UIManager::SystemMsg("BattleMerge", T::_("전투가 재개되었습니다."), 2); });
    onArrival(&CombatSystem::OnReceiveActionListMsg);
    onArrival(&CombatSystem::OnPolicyChanged);
    onArrival(&CombatSystem::OnBattleScenario);
    onArrival(&CombatSystem::OnVehicleProjectileFired);
}

template <class T>
void CombatSystem::HandleNotifyAtServerTime(const T& message, void (CombatSystem::*handler)(const T&)) {
    // Here too the message is copied into the closure, because it must outlive this call.
    Connections::Frontend().AtServerTime(*this, message.EventAt, [=, this] { (this->*handler)(message); });
}

void CombatSystem::OnDestroy() {
    // The flag is static and would otherwise stay set after this system is gone.
    InputJoystick::IsFighting = false;
}

void CombatSystem::OnMainSceneLoaded() {
    // Death ends combat mode on the client without waiting for the server. Its BattleEnded may
    // still follow, and OnServerSideBattleEnd has a branch for that.
    if (PlayerBehavior* player = Me())
        player->Died.Add(*this, [this](PlayerBehavior&) { SetCombatMode(false); });
    if (PlayerManager::Exist())
        PlayerManager::Instance()->PlayerAppeared.Add(*this, &CombatSystem::HandleCharacterAppeared);
    if (AnimalManager::Exist())
        AnimalManager::Instance()->AnimalAppeared.Add(*this, &CombatSystem::HandleCharacterAppeared);
    for (const char* effect :
         {"Particle/FX_SkillActivated_Common_02.prefab", "Particle/FX_SkillActivated_Common_01.prefab"})
        ParticleManager::Cache(effect);
    SoundManager::PrepareEvent("Action_SkillActivate_01");
}

// --- How the player stands

void CombatSystem::SetCombatState(State state) {
    // Stores the new state and compares the old one with it, so a repeated state raises no signal,
    // and listeners who ask CombatState() already get the new one.
    if (std::exchange(_combatState, state) == state)
        return;
    CombatStateChanged(state);
    // Room is made while blows may still fall, in Battle and Leaving; Waiting leaves the stick as
    // it is in None.
    if (auto* stick = UIManager::FindScript<JoystickGroup>())
        stick->MakeRoom(state == State::Battle || state == State::Leaving);
}

void CombatSystem::SetCombatMode(bool combatMode) {
    const bool isNew = std::exchange(_combatMode, combatMode) != combatMode;
    InputJoystick::IsFighting = combatMode;
    // Set even when the mode stays the same. If a battle begins while the player is Leaving,
    // _combatMode is already true, yet the state must go back to Battle; the enter steps below are
    // then skipped.
    SetCombatState(combatMode ? State::Battle : State::None);
    if (!isNew)
        return;
    if (combatMode)
        OnEnterCombatMode();
    else
        OnExitCombatMode();
    // Raised after the enter or exit steps, so listeners find controller and target already
    // switched.
    ChangedCombatMode(combatMode);
}

void CombatSystem::OnEnterCombatMode() {
    OrientationController::LockRotation(OrientationController::RotationLock::Battle);
    if (PlayerController::HasInstance())
        PlayerController::Instance()->CombatMode(true);
}

// Can run twice for one battle: at the player's death, and again when the server reports the end.
// Whatever is added here must bear repetition.
void CombatSystem::OnExitCombatMode() {
    OrientationController::UnlockRotation(OrientationController::RotationLock::Battle);
    PlayerController* controller = PlayerController::HasInstance() ? PlayerController::Instance() : nullptr;
    if (controller)
        controller->CombatMode(false);
    // Clears the avatar's target but not _lastAimTarget, so SetActionText can still name the enemy
    // when BattleEnded comes after the player's death.
    UnSelectTarget();
    if (controller) {
        controller->SetMoveSpeed(PlayerController::DefaultMoveSpeed);
        PlayerController::MotionUpdater()->SetRunState(LocalMotionUpdater::RunStateEnum::Run);
    }
    if (PlayerBehavior* player = Me()) {
        player->ForceRemoveUnfiredArrow();
        // Passes on whether the player lives, because this also runs from his Died signal.
        if (controller)
            PlayerController::MotionUpdater()->RefreshMotion({}, player->IsAlive(), false);
    }
    StopAllActionTimers();
}

// For the words that the player reads when he dies.
void CombatSystem::SetActionText(bool isBegin) const {
    // Stays empty when the target is gone or is neither character nor immovable; the action is
    // recorded all the same.
    std::string name;
    if (const auto* character = _lastAimTarget ? _lastAimTarget->Get<CharacterBehavior>() : nullptr)
        name = character->GetName();
    else if (const auto* immovable = _lastAimTarget ? _lastAimTarget->Get<ImmovableBase>() : nullptr)
        name = immovable->GetName();
    using enum DeathActionDescriptor::ActionType;
    DeathActionDescriptor::SetLastAction(isBegin ? BattleBegin : BattleEnd, name);
}

// --- Battles begin and end

void CombatSystem::OnServerSideBattleBegin(const Messages::BattleBegun& message) {
    // A battle of somebody else matters here only if it is one of the known pets; the player's own
    // state is left untouched.
    if (message.EntityId != Session::PlayerId) {
        if (PetAI* pet = FindPet(message.EntityId))
            pet->BattleBegin();
        return;
    }
    PlayerBehavior* player = Me();
    if (!player)
        return;
    SelectTarget(&player->Object(), FindEntity(message.EnemyId));
    // Read back from the avatar, so it has to follow SelectTarget. An enemy that FindEntity
    // doesn't find means no target, and the text then has no name.
    _lastAimTarget = player->Target();
    SetActionText(true);
    AvailablePolicies = message.PolicyInfos;
    // Needs the new list from the line above. A policy kept from the last battle survives if it is
    // offered again; otherwise the first one offered takes its place, or an empty id if there is
    // none.
    _currentPolicy = GetValidPolicy(_currentPolicy);

    // From here on the server moves the player.
    player->PathMovable().RemoveClientSideMovements();
    if (PlayerController::HasInstance())
        PlayerController::Instance()->StopMove();
    VehicleBase::RequestUnmountIfRiding(false, {});
    SetCombatMode(true);
    if (PlayerController::HasInstance())
        PlayerController::Instance()->SetIsInServerSideBattle(true);
    // Last of all, so that listeners find target, policies, combat mode and the controller's flag
    // set.
    ServerSideBattleBegun();
}

void CombatSystem::OnServerSideBattleEnd(const Messages::BattleEnded& message) {
    if (message.EntityId != Session::PlayerId) {
        if (PetAI* pet = FindPet(message.EntityId))
            pet->BattleEnd();
        return;
    }
    SetActionText(false);
    if (_combatMode) {
        SetCombatMode(false);
    } else {
        // The player may have died before: whoever waits for the end hears of it now.
        OnExitCombatMode();
        // SetCombatMode would raise nothing here, as the mode is already false, so the signal is
        // sent by hand.
        ChangedCombatMode(false);
    }
    if (PlayerController::HasInstance())
        PlayerController::Instance()->SetIsInServerSideBattle(false);
    // Does nothing after SetCombatMode(false), which has already set None. It counts in the other
    // branch, where the state may still be Waiting.
    SetCombatState(State::None);
}

void CombatSystem::OnServerSideBattleLeaving(const Messages::BattleLeaving&) {
    SetActionText(false);
}

void CombatSystem::OnWaitForAttack(const Messages::WaitForAttack& message) {
    // Whoever already fights isn't asked again; the state must not fall from Battle to Waiting.
    if (_combatMode)
        return;
    SetCombatState(State::Waiting);
    ClearInteractionTarget();
    WaitForAttackStarted(FindEntity(message.EnemyId));
}

void CombatSystem::OnRunawayTimerStarted(const Messages::RunawayTimerStarted& message) {
    // Time passes between the event and this call, so the rest is counted from the predicted
    // server time: an event at 100 with 10 to go, handled at 101, leaves 9.
    const auto remaining =
        static_cast<float>(message.EventAt + message.TimeRemains - Connections::Frontend().GetPredictedServerTime());
    if (remaining > 0)
        UIManager::SystemMsg("RunawayTimer",
                             T::_("{0}초 동안 피해를 받지 않으면 전투가 종료됩니다.",
                                  L10N::Decimal(remaining).Format("N0", T::Culture())),
                             3);
    // Happens even when no time is left; only the message is skipped, and listeners then get zero
    // or a negative number. _combatMode stays true, for the player can still be struck.
    SetCombatState(State::Leaving);
    ClearInteractionTarget();
    LeavingBattleStarted(remaining, FindEntity(message.EnemyId));
}

void CombatSystem::OnRunawaySucceeded(const Messages::RunawaySucceeded&) {
    UIManager::SystemMsg(T::_("전투가 종료되었습니다."), 3);
    // Changes the state alone. Combat mode, target and timers are cleared when BattleEnded
    // arrives.
    SetCombatState(State::None);
}

// --- Targets

void CombatSystem::SelectTarget(const SceneObject* attacker, SceneObject* enemy) {
    PlayerBehavior* player = Me();
    // Callers may pass any attacker; only the player's own avatar gets past this line.
    if (!player || attacker != &player->Object())
        return;
    if (!enemy)
        return UnSelectTarget();
    // The same enemy again raises no signal and doesn't restart the recorder.
    if (player->Target() == enemy)
        return;
    player->SetTarget(enemy);
    _damageRecorder->SelectTarget(enemy);
    _injuryEffectEmitter->SetTarget(enemy);
    // Raised once avatar, recorder and effects agree on the enemy.
    TargetChanged();
}

// Raises TargetChanged even if there was no target, unlike SelectTarget, which keeps quiet when
// nothing changes.
void CombatSystem::UnSelectTarget() {
    if (PlayerBehavior* player = Me())
        player->SetTarget(nullptr);
    _damageRecorder->UnSelectTarget();
    TargetChanged();
}

// A target that was out of view comes back.
void CombatSystem::HandleCharacterAppeared(CharacterBehavior& character) {
    // The avatar keeps the target's id apart from the object, which is how the new object is
    // recognized. The test for an empty id keeps a nameless character from matching a player
    // without a target.
    if (Me() && !character.EntityId.empty() && character.EntityId == Me()->TargetEntityId)
        SelectTarget(&Me()->Object(), &character.Object());
}

void CombatSystem::OnBattleTargetChanged(const Messages::TargetChanged& message) {
    SceneObject* attacker = FindEntity(message.EntityId);
    SceneObject* target = FindEntity(message.TargetId);
    // If either side can't be found, the old target stays; SelectTarget with null would drop it.
    if (_combatMode && attacker && target)
        SelectTarget(attacker, target);
}

// Serves every attacker that can be found, not just the player, and doesn't ask for combat mode.
void CombatSystem::OnBattleTargetChangedNoDelay(const Messages::TargetChanged& message) {
    SceneObject* attacker = FindEntity(message.EntityId);
    SceneObject* target = FindEntity(message.TargetId);
    if (!attacker || !target)
        return;
    EnemySelector::SetTarget(attacker, target);
    if (auto* building = attacker->Get<Artifact>())
        building->SetEnemy(target);
}

// --- What else is told of a battle

void CombatSystem::OnAttackAlert(const Messages::AttackAlerted& message) {
    // Off unless something sets the flag, since it starts as false.
    if (AttackAlertEnabled)
        AttackAlerted(message);
}

void CombatSystem::OnVehicleProjectileFired(const Messages::VehicleProjectileFired& message) {
    const SceneObject* object = FindEntity(message.EntityId);
    const auto* building = object ? object->Get<Artifact>() : nullptr;
    // Each step passes null on, so an unknown entity, or a building without a catapult, just fires
    // nothing here. The signal below goes out in any case.
    if (auto* catapult = building ? building->GetArtifactComponent<Catapult>() : nullptr)
        catapult->FireProjectile(message);
    VehicleProjectileFired(message);
}

void CombatSystem::OnTensionChanged(const Messages::TensionChanged& message) {
    AnimalBehavior* animal = AnimalManager::Exist() ? AnimalManager::Instance()->GetAnimal(message.EntityId) : nullptr;
    if (!animal)
        return;
    UIManager::SystemMsg(std::string(message.TensionChangedText), 4);
    // The colour is optional; without it the text is shown and the animal keeps its look.
    if (const std::string* color = message.RenderEffects.Find("color"))
        animal->ApplyTensionColor(Utils::Extensions::ToColor(*color));
}

void CombatSystem::OnBattleScenario(const Messages::BattleScenario& message) {
    R7Network::Connection& server = Connections::Frontend();
    // Feeds each part back into the connection as a message of its own, so that the handlers for
    // single moves and damages serve here too. All moves go before all damages, whatever their
    // order in time.
    for (const Messages::Move& move : message.Moves)
        server.Handle(move);
    for (const Messages::Damaged& damage : message.Damages)
        server.Handle(damage);
}
