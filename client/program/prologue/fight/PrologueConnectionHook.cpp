/*
 * Answers the game's outgoing messages on the spot by feeding made-up replies into the frontend
 * connection. HookSendingMessage sorts the requests: equipment and action lists are answered here,
 * while reserved actions and moves go to the PrologueAIPlayer on the same object. That one reports
 * back through the public Send methods, which become messages to the client again. Entering battle
 * links the two fighters, tells the client and only then wakes the raptor.
 */
#include "prologue/fight/PrologueConnectionHook.h"

#include "combat/ActionButtonContainer.h"
#include "combat/ActionButtonGroup.h"
#include "combat/CombatSystem.h"
#include "core/Enums.h"
#include "core/Point2.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "entities/ObjectManager.h"
#include "messages/entities/Battle.h"
#include "messages/entities/CombatActions.h"
#include "messages/items/Equipment.h"
#include "net/Connections.h"
#include "prologue/fight/PrologueAIRaptor.h"
#include "prologue/guide/PrologueInteractionButtonGroup.h"
#include "prologue/train/TrainTrexController.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;
using Shared::Battle::ActionState;

REFLECT_COMPONENT(PrologueConnectionHook, engine::Component, FIELDS(), CALLS())

namespace {
template <class Message>
void Tell(const Message& message) {
    // Handle takes the reply directly, so the client has processed it when Tell returns.
    Connections::Frontend().Handle(message);
}

// Replies that carry times use the predicted server clock, the one a server's times would be read
// against.
double Now() {
    return Connections::Frontend().GetPredictedServerTime();
}
}

void PrologueConnectionHook::OnFirstFrame() {
    // From here on, what the client sends passes through HookSendingMessage, including what this
    // class sends itself.
    Connections::Frontend().SetHook(*this);
    // May be null when the object has no such component; then moves, actions and the start of
    // battle are ignored.
    _aiPlayer = Object().Get<PrologueAIPlayer>();
    if (_aiPlayer)
        _aiPlayer->SetConnectionHook(*this);
}

bool PrologueConnectionHook::HookSendingMessage(const R7Network::AnyMessage& message) {
    if (const auto* equip = message.As<Messages::Equip>())
        SendEquipment(equip->SlotName);
    else if (message.As<Messages::GetActions>())
        SendActiveActions();
    else if (const auto* reserved = message.As<Messages::ReserveAction>())
        BattleReserveAction(reserved->ActionSet, reserved->Pos);
    else if (message.As<Messages::EnterBattle>())
        BattleEntered();
    else if (message.As<Messages::ExitBattle>())
        BattleExited();
    // The same result for each message, also for those without a branch above, which get no
    // answer.
    return true;
}

// Makes up the one weapon of the prologue and reports it as worn in the slot that was asked for.
// The action sets are written into the weapon's properties, so the client learns from it what the
// player can do.
void PrologueConnectionHook::SendEquipment(const std::string& slotName) {
    using Shared::Item::EquipSlotType;
    Messages::Performance weapon{.Id = "weapon", .Name = {std::string(T::_("무기"))}, .Icon = "tag_purpose_weapon"};
    weapon.Nums = {{"damages.pierce", 108}, {"damages.impact", 0}, {"damages.cut", 0},     {"range", 600},
                   {"accuracy", 120},       {"critical", 120},     {"stamina_cost", 4.0f}, {"attack_cooltime", 1}};
    weapon.Strs = {{"slot", "both"},
                   {"accuracy_type", "melee_normal"},
                   {"attack_type", "sword"},
                   {"weapon_framework", "prologue_weapon"}};
    int index = 0;
    // Keys are numbered in the order of ActionSets: the first id goes under action0, the second
    // under action1.
    for (const auto& [id, _] : PrologueAIPlayer::ActionSets())
        weapon.Strs[engine::Concat("action", index++)] = id;
    Messages::Item axe{.Name = {std::string(T::_("뾰족한 물체"))},
                       .Description = {std::string(T::_("뾰족한 물체"))},
                       .Icon = "weapon_axe_onehand_emergency"};
    axe.Performance = {weapon,
                       {.Id = "melee_weapon", .Name = {std::string(T::_("무기"))}, .Icon = "tag_purpose_weapon"},
                       {.Id = "purpose", .Name = {std::string(T::_("용도"))}, .Icon = "icon_tag_purpose"}};
    Messages::EquipmentSlot slot;
    slot.ItemSlots[slotName] = std::move(axe);
    Messages::Equipments worn{.CurrentType = EquipSlotType::Slot1};
    // Must be the same preset as CurrentType, or the worn set would be an empty one.
    worn.Presets[EquipSlotType::Slot1] = std::move(slot);
    Tell(worn);
}

void PrologueConnectionHook::SendActiveActions() {
    Messages::Actions actions;
    for (const auto& [id, _] : PrologueAIPlayer::ActionSets())
        actions.ActionSetAvailabilities[id] = {.Available = true};
    Tell(actions);
}

void PrologueConnectionHook::BattleReserveAction(const std::string& actionSet, const WorldPosition& position) {
    if (!_aiPlayer)
        return;
    if (actionSet == "move_to")
        _aiPlayer->BattleReserveMove({position.x, 0, position.y});
    else
        _aiPlayer->BattleReserveAction(actionSet);
}

void PrologueConnectionHook::BattleEntered() {
    constexpr double ReadyAfter = 2;
    // A second request during combat is dropped, so the fight isn't started twice.
    if (CombatSystem::Instance().CombatMode())
        return;
    // The exchange lets this happen once for this component, even if battle is entered again
    // later. It comes before the search for an enemy and so doesn't depend on it.
    if (!std::exchange(_areButtonsUp, true))
        PrologueInteractionExtension::AdjustActionButtonPosition();
    engine::SceneObject* raptor =
        ObjectManager::HasInstance() ? ObjectManager::Instance()->FindObject(PrologueAIRaptor::FakeEntityId) : nullptr;
    // An inactive raptor counts as none, and the battle doesn't begin.
    auto* enemy = raptor && raptor->IsActive() ? raptor->Get<AnimalBehavior>() : nullptr;
    if (!enemy || !_aiPlayer)
        return;
    // The player's fighter gets its enemy before the client hears of the battle, so it is ready
    // for whatever the messages below set off.
    _aiPlayer->BattleEntered(*enemy);
    Tell(Messages::BattleBegun{.EntityId = Session::PlayerId, .EnemyId = PrologueAIRaptor::FakeEntityId});
    if (TrainTrexController::HasInstance())
        TrainTrexController::Instance()->OnBeginAutoBattle();
    Messages::ActivatedActions activated;
    for (const auto& [id, _] : PrologueAIPlayer::ActionSets())
        activated.Actions.push_back(
            {.Id = id, .State = ActionState::Activated, .Since = Now(), .Until = Now() + ReadyAfter});
    Tell(activated);
    // Goes out like a request of the game and comes back through HookSendingMessage, which answers
    // with SendActiveActions.
    Connections::Frontend().Send(Messages::GetActions{});
    // Comes after the client has been told, so the raptor doesn't start on a player who isn't in
    // battle yet. The object with the fake id must carry a PrologueAIRaptor.
    raptor->Get<PrologueAIRaptor>()->SetAiActivated();
    auto* buttons = UIManager::FindScript<ActionButtonGroup>();
    if (buttons && buttons->ActionButtons())
        for (const auto& [id, info] : PrologueAIPlayer::ActionSets())
            buttons->ActionButtons()->SetActionButtonState(
                id, info.IsAutoAction ? ActionState::Activated : ActionState::Hidden);
}

void PrologueConnectionHook::BattleExited() {
    if (_aiPlayer)
        _aiPlayer->BattleExited();
    // Told even without a fighter, so the client can leave battle in that case too.
    Tell(Messages::BattleEnded{.EntityId = Session::PlayerId});
}

void PrologueConnectionHook::RequestNotifyActionReserved(const std::string& actionSetId, const std::string& actionId,
                                                         PrologueAIPlayer::EfxType efxType) {
    Tell(Messages::ActionReserved{.ActionSetId = actionSetId,
                                  .ActionId = actionId,
                                  .EfxType = std::string(Utils::Enums<PrologueAIPlayer::EfxType>::NameOf(efxType))});
}

void PrologueConnectionHook::SendActiveActionUsed(const std::string& actionSetId, const std::string& actionId,
                                                  float coolDown) {
    // Takes a length and sends a moment: used at 100 with a cooldown of 4, it ends at 104.
    Tell(Messages::ActiveActionUsed{actionSetId, actionId, Now(), Now() + coolDown});
}

void PrologueConnectionHook::SendActionBegun(const std::string& actionSetId, double until, double cooldownUntil) {
    Tell(Messages::ActionBegun{actionSetId, engine::Time::Now, until, cooldownUntil});
}

void PrologueConnectionHook::SendActiveActionCanceled() {
    Tell(Messages::ActiveActionCanceled{Now()});
}

void PrologueConnectionHook::SendReactiveActionStandBy(const std::string& actionSetId, const std::string& actionId,
                                                       double at, double standByTime, double coolDownUntil) {
    // The times pass through as given, unlike in SendActiveActionUsed, so the caller has to work
    // out the end of the cooldown itself.
    Tell(Messages::ReactiveActionStandby{actionSetId, actionId, at, standByTime, coolDownUntil});
}
