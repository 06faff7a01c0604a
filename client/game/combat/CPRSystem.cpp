/*
 * Carries a rescue between the rescuer, those who look on and the fallen player. ReadyCPR chooses
 * the target and has the own player walk there, then sends the start as a relayed message; RunCPR
 * acts on that message when it comes in, for the own rescue as for those of others. CPRResult or
 * Interrupt ends the own rescue and tells the others. _hasTarget and _target describe the own
 * rescue, _rescues all that are in view. A separate message from the server leads to the question
 * whether the fallen player wants to live.
 */
#include "combat/CPRSystem.h"

#include <utility>

#include "core/Collisions.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/physics/Physics.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/entities/Death.h"
#include "net/Connections.h"
#include "player/LostWork.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;

namespace {
// These words travel in PlayerCPR::State and are compared on arrival, where HandleCPR ignores any
// other.
constexpr std::string_view Run = "Run", Stopped = "Interrupt", End = "End";

void RefreshOwnMotion() {
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->RefreshMotion({}, true, true);
}
}

void CPRSystem::OnCreate() {
    R7Network::Connection& server = Connections::Frontend();
    server.RegisterRelayHandler<Messages::PlayerCPR>(
        *this, [this](const Messages::PlayerCPR& message, float) { HandleCPR(message); });
    server.On<Messages::ResurrectionReady>(*this, &CPRSystem::OnResurrectionReady);
    Session::MainSceneLoaded.Add(*this, &CPRSystem::OnMainSceneLoaded);
    Session::PreReconnect.Add(*this, &CPRSystem::OnPreReconnect);
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionSystem::Interaction::Resurrect, [](const InteractionObject& target) {
            // The cast gives null for a target that is no player, and ReadyCPR then does nothing.
            Instance().ReadyCPR(dynamic_cast<PlayerBehavior*>(target.CharacterTarget()));
        });
}

void CPRSystem::OnMainSceneLoaded() {
    _hasTarget = false;
    const auto interrupt = [this] { Interrupt(false); };
    // These signals belong to the controller, the local player and the player manager, which may
    // not exist yet in OnCreate.
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveStarted.Add(*this, interrupt);
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        player->DamageTaken.Add(*this, [interrupt](CharacterBehavior*, const Messages::Damage&) { interrupt(); });
        player->Died.Add(*this, [interrupt](PlayerBehavior&) { interrupt(); });
    }
    if (PlayerManager::Exist())
        PlayerManager::Instance()->PlayerDisappeared.Add(*this, &CPRSystem::OnDisappearPlayer);
}

// All others are made anew, so whoever is helped has to be helped from the beginning.
void CPRSystem::OnPreReconnect() {
    // The list is emptied first because EndCPR erases from _rescues, which would upset a loop over
    // it.
    for (const Rescue& rescue : std::exchange(_rescues, {}))
        if (rescue.Target)
            EndCPR(*rescue.Target);
    // This has to precede Interrupt, which clears the flag.
    if (_hasTarget)
        LostWork::TellInterruption();
    Interrupt(false);
}

void CPRSystem::OnDisappearPlayer(PlayerBehavior& player) {
    if (_hasTarget && _target.Get() == &player)
        Interrupt(true);
    // Who has lost his rescuer can be helped by another one.
    for (const Rescue& rescue : std::vector(_rescues))
        if (rescue.Rescuer.Get() == &player && rescue.Target)
            EndCPR(*rescue.Target);
}

// --- The rescuer

void CPRSystem::ReadyCPR(PlayerBehavior* target) {
    constexpr float StopDistance = 10;
    if (!target || target->IsAlive() || target->IsReceivingCPR || !PlayerController::HasInstance())
        return;
    _target = target;
    _hasTarget = true;
    // This may run only after the walk. By then the rescue may be interrupted or the target gone,
    // so both are tested again.
    const auto begin = [this] {
        if (_hasTarget && _target)
            SendCPRMsg(_target->EntityId, Run);
    };
    // He stands by the body already. What is in the way to its side keeps him from walking there, but not from helping.
    const engine::Vec3 from = PlayerBehavior::LocalPlayer->CurrentPosition(), side = target->GetFreeSidePos();
    engine::Hit hit;
    if (Utils::Collisions::CheckCollision(Utils::Collisions::CreateCollisionParam(from, side - from), false, hit))
        begin();
    else
        PlayerController::Instance()->MoveToPosition(side, begin, StopDistance);
}

void CPRSystem::OnFrame() {
    // The target may come back to life while he is being helped; then there is nothing left to
    // finish.
    if (_hasTarget && _target && _target->IsReceivingCPR && _target->IsAlive())
        Interrupt(true);
}

void CPRSystem::SendCPRMsg(const std::string& targetId, std::string_view state) {
    Connections::Frontend().Send(
        Messages::PlayerCPR{.RescuerId = Session::PlayerId, .TargetId = targetId, .State = std::string(state)});
}

void CPRSystem::Interrupt(bool refreshMotion) {
    // Clearing the flag here lets a rescue be interrupted once: further steps or hits send
    // nothing. The flag is apart from _target so that listeners are told even if the target has
    // vanished.
    if (!std::exchange(_hasTarget, false))
        return;
    if (_target)
        SendCPRMsg(_target->EntityId, Stopped);
    _target = nullptr;
    if (refreshMotion)
        RefreshOwnMotion();
    // The signal comes last, when the state is clear, so a listener may begin another rescue
    // without having it wiped.
    CPRInterrupted();
}

void CPRSystem::CPRResult(float score) {
    RefreshOwnMotion();
    // With the flag cleared, a step taken after the result doesn't send an interruption as well.
    if (!std::exchange(_hasTarget, false) || !_target)
        return;
    Connections::Frontend().Send(Messages::Resurrect{_target->EntityId, score});
    SendCPRMsg(_target->EntityId, End);
    _target = nullptr;
}

// --- What all around see

void CPRSystem::HandleCPR(const Messages::PlayerCPR& message) {
    if (!PlayerManager::Exist())
        return;
    PlayerBehavior* rescuer = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(message.RescuerId);
    PlayerBehavior* target = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(message.TargetId);
    if (!rescuer || !target)
        return;
    if (message.State == Run)
        RunCPR(*rescuer, *target);
    else if (message.State == Stopped || message.State == End)
        EndCPR(*target);
}

void CPRSystem::RunCPR(PlayerBehavior& rescuer, PlayerBehavior& target) {
    // A repeated start or a second rescuer is dropped here, so a target has one entry in _rescues
    // at most.
    if (target.IsReceivingCPR || target.IsAlive())
        return;
    // Who has walked on before his own word comes back doesn't help any more.
    if (rescuer.IsLocalPlayer() && !(_hasTarget && _target.Get() == &target))
        return;
    if (target.IsLocalPlayer())
        UIManager::SystemMsg(T::_("<{0}>님이 당신을 구조하려고 합니다.", rescuer.GetName()), 3);
    target.IsReceivingCPR = true;
    _rescues.push_back({&rescuer, &target});
    target.PlayMotionForcely("Barehand_CPR_Dead", 1);
    // Onlookers are done once the motion plays; what follows concerns the player who helps.
    if (!rescuer.IsLocalPlayer())
        return;
    PlayerController::Instance()->PrepareCPR(target);
    CPRStarted();
}

void CPRSystem::EndCPR(PlayerBehavior& target) {
    // Who lives again keeps the motion he has; the other falls back to lying there.
    if (!target.IsAlive())
        target.PlayMotionForcely("Barehand_CPR_Stop", 1);
    target.IsReceivingCPR = false;
    // Entries whose target has left the scene go at the same time.
    std::erase_if(_rescues, [&](const Rescue& rescue) { return !rescue.Target || rescue.Target.Get() == &target; });
}

// --- Who lies there

void CPRSystem::OnResurrectionReady(const Messages::ResurrectionReady& message) {
    // The message is captured by copy, so the answer may come after this handler has returned.
    PlayerInfoManager::RequestPlayerInfo(message.HelperEntityId, [this, message](const Player::PlayerInfo& helper) {
        const PlayerBehavior* seen =
            PlayerManager::Exist() ? PlayerManager::Instance()->GetPlayer(message.HelperEntityId) : nullptr;
        // The name comes from the requested info, else from the helper if he is in view. If
        // neither is there it stays empty, and AskToLive asks without a name.
        AskToLive(message, !helper.EntityId.empty() ? helper.Name : seen ? seen->GetName() : std::string());
    });
}

void CPRSystem::AskToLive(const Messages::ResurrectionReady& message, const std::string& helperName) {
    const float deadline = Times::UnixTimeToFrameTime(message.ValidUntil);
    MessageBox* box = UIManager::MessageBox();
    // An offer that has already run out isn't shown.
    if (deadline <= engine::Time::Now || !box)
        return;
    box->Show(helperName.empty() ? std::string(T::_("누군가가 당신을 일으켜 세웁니다.\n부활하시겠습니까?"))
                                 : T::_("{0}님이 당신을 일으켜 세웁니다.\n부활하시겠습니까?", helperName),
              [helper = message.HelperEntityId](bool isOk) {
                  // A refusal sends nothing.
                  if (isOk)
                      Connections::Frontend().Send(Messages::ConfirmResurrection{helper});
              });
    // The question goes away when the offer ends.
    box->SetHideTimer(deadline);
}
