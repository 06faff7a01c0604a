/*
 * Turns a touch on a prologue prop into a menu, and the picked entry into a motion and a step of
 * the story. The base class fills the menu from its action list and uses the index in that list as
 * the entry's id, which MenuClicked turns back into an action. The motion starts at once, while
 * the command reaches the subclass's DispatchCommand after its delay. There the motion is
 * finished, the story moves on, and the prop may be destroyed.
 */
#include "prologue/guide/PrologueSelectable.h"

#include "core/KUtility.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "interaction/InteractionMenu.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "prologue/PrologueManager.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/guide/PrologueInteractionButtonGroup.h"
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"
#include "prologue/guide/PrologueToDoListSystem.h"
#include "render/CameraController.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"

REFLECT(PrologueSelectableBase::Action, name, icon, motion, motionDuration, commandDelay, command)
REFLECT_COMPONENT(PrologueSelectableBase, SelectableObject,
                  FIELDS(_propName, _actionList, _removeAfterInteraction, _toDo), CALLS())
REFLECT_COMPONENT(PrologueSelectable, PrologueSelectableBase, FIELDS(), CALLS())
REFLECT_COMPONENT(PrologueSelectableEatAndDrink, PrologueSelectableBase, FIELDS(), CALLS())

namespace {
void EndInteraction() {
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
    PrologueInteractionButtonGroup::HideInteractionButton();
}
}

// Only the key counts here: an entry that is ticked but still on the list keeps the prop usable.
bool PrologueSelectableBase::IsWanted() const {
    return _toDo.empty() || PrologueToDoListSystem::Instance().FindToDo(_toDo);
}

void PrologueSelectableBase::InteractionTouched() {
    constexpr float Delay = 0.1f;
    if (auto* helper = UIManager::FindScript<ProloguePlayGuideHelperGroup>())
        helper->FinishTargetIf();
    KUtility::DelayedCall(
        *this, [this] { MakeInteractionMenuList(); }, Delay);
}

void PrologueSelectableBase::MakeInteractionMenuList() {
    constexpr float TurningTime = 0.3f;
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    // The menu is shared through InteractionSystem, so entries of the object touched before have
    // to go first.
    menu.Reset();
    for (std::size_t i = 0; i < _actionList.size(); ++i) {
        InteractionMenuData entry(InteractionData::Interaction::ClientSidePropAction);
        // The id is the index as text, "0" for the first action; MenuClicked relies on the list
        // keeping this order.
        entry.Id = std::to_string(i);
        entry.Name = LocalizeSystem::Get(_actionList[i].name);
        entry.Icon = _actionList[i].icon;
        menu.Add(std::move(entry));
    }
    menu.Name = LocalizeSystem::Get(_propName);
    menu.Apply();
    if (CameraController::HasInstance())
        CameraController::Instance()->Target(&Object(), TurningTime, CameraController::Ease::Linear);
}

// Commands come later, also with a delay of 0, and wait while the game's time stands still.
bool PrologueSelectableBase::MenuClicked(const InteractionMenuData& menu) {
    const int index = Utils::Extensions::ToInt(menu.Id);
    // With three actions, "0" to "2" pass; "3" is refused before any motion plays.
    if (index < 0 || index >= static_cast<int>(_actionList.size()))
        return false;
    const Action& action = _actionList[static_cast<std::size_t>(index)];
    PlayMotion(action.motion, action.motionDuration);
    // The command is copied into the callback, so the wait does not depend on a reference into the
    // list.
    if (!action.command.empty())
        KUtility::DelayedCall(
            *this, [this, command = action.command] { DispatchCommand(command); }, action.commandDelay);
    return true;
}

void PrologueSelectableBase::SelectionsEnded() {
    if (_removeAfterInteraction)
        engine::Destroy(Object());
}

// Finishes the motion first, and lets the prop go only if the last interaction target still
// exists.
void PrologueSelectable::InteractMotionCompleted() {
    OnPlayMotionFinished();
    const auto& last = InteractionSystem::Instance().LastInteractionTarget;
    if (last && last->IsValid())
        SelectionsEnded();
}

// Commands other than these two do nothing here, so the motion is not finished by them either.
void PrologueSelectable::DispatchCommand(const std::string& command) {
    if (command == "DoGetAxe") {
        PrologueManager::Instance()->DoGetAxe();
        InteractMotionCompleted();
    } else if (command == "DoFindDropItem") {
        InteractMotionCompleted();
        PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::LostAndFoundSuccess);
        EndInteraction();
    }
}

void PrologueSelectableEatAndDrink::DispatchCommand(const std::string& command) {
    const bool isMeal = command == "EatCompleted";
    bool& isDone = isMeal ? _eatCompleted : _drinkCompleted;
    OnPlayMotionFinished();
    // The exchange sets the flag and returns its old value. A second meal therefore ends its
    // motion but does not tick the entry, lift the status effect or move the guide again.
    if (std::exchange(isDone, true))
        return;
    PrologueToDoListSystem::Instance().SetCompleted(isMeal ? "eat" : "drink", true);
    PlayerStatusEffectSystem::Instance().RemoveStatusEffectPrologue(isMeal ? "hungry" : "thirst");
    // Eating first leaves only _eatCompleted set, so the guide asks for a drink; drinking then
    // sets both and ends the scene. The other order works the same way.
    if (_eatCompleted && _drinkCompleted)
        EatAndDrinkCompleted();
    else
        PrologueGuideSystem::Instance().SetNextGuide(isMeal ? PrologueGuideState::RequireDrink
                                                            : PrologueGuideState::RequireFood);
}

// SelectionsEnded comes last because it may destroy the object that this component belongs to.
void PrologueSelectableEatAndDrink::EatAndDrinkCompleted() {
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::RequestFromClerk);
    EndInteraction();
    SelectionsEnded();
}
