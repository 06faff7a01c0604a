/*
 * Gives props of a scene a menu of actions and carries out the one that is chosen. A touch opens
 * the menu after a short delay; a click checks the needed item, plays a motion and, when its
 * duration is over, calls OnDone. The derived classes put their effect there: one completes a
 * to-do, the other removes the prop. Nothing is completed or removed before the duration has
 * passed.
 */
#include "guide/actors/ClientProps.h"

#include <algorithm>

#include "core/KUtility.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "guide/pointing/PlayGuideHelperGroup.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"
#include "items/ItemUtil.h"
#include "player/PlayerBehavior.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoBase.h"
#include "render/CameraController.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;

REFLECT(ClientPropBase::ActionElem, Name, Action, RequireTag, ErrorMsg, MotionName, Duration, Icon)
REFLECT_COMPONENT(ClientPropBase, SelectableObject, FIELDS(_actionList), CALLS())
REFLECT_COMPONENT(ClientInteractionToDo, ClientPropBase, FIELDS(_targetName, _todoName), CALLS())
REFLECT_COMPONENT(ClientRemovableProp, ClientPropBase, FIELDS(_propName), CALLS())

namespace {
constexpr std::string_view RemovingKey = "removing_prop";

void ShowGuideHand(bool isShown, float duration) {
    if (auto* hand = UIManager::FindScript<PlayGuideHelperGroup>())
        hand->SetVisible(isShown, RemovingKey, duration);
}
}

void ClientPropBase::InteractionTouched() {
    constexpr float Delay = 0.1f;
    KUtility::DelayedCall(
        *this, [this] { ShowMenu(); }, Delay);
}

void ClientPropBase::ShowMenu() {
    constexpr float TurningTime = 0.3f;
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    // The menu list is shared, so the entries of the last object are cleared first, and Apply
    // comes once all is filled in.
    menu.Reset();
    for (const ActionElem& action : _actionList) {
        InteractionMenuData entry(action.Action);
        entry.Name = T::_(action.Name);
        entry.Icon = action.Icon;
        menu.Add(std::move(entry));
    }
    menu.Name = GetName();
    menu.Apply();
    if (CameraController::HasInstance())
        CameraController::Instance()->Target(&Object(), TurningTime, CameraController::Ease::Linear);
}

bool ClientPropBase::MenuClicked(const InteractionMenuData& menu) {
    // Entries are told apart by their translated names, as ShowMenu wrote them. If two actions
    // share a name, the first is carried out.
    const auto action =
        std::ranges::find_if(_actionList, [&](const ActionElem& one) { return T::_(one.Name) == menu.Name; });
    if (action == _actionList.end())
        return false;
    std::string equipment;
    ItemColor colour;
    if (!action->RequireTag.empty()) {
        // Somebody who lacks the item gets the message of the action, and nothing starts.
        // Otherwise the first match lends its model and colours to the motion; it is not used up
        // here.
        const auto items = InventorySystem::Instance().FilteringByTag(action->RequireTag);
        if (items.empty()) {
            UIManager::SystemMsg(T::_(action->ErrorMsg), 3);
            return false;
        }
        const bool isMale = PlayerBehavior::LocalPlayer && PlayerBehavior::LocalPlayer->IsMale;
        equipment = Logic::Item::Util::GetItemModel(*items.front(), isMale).value_or("");
        colour = items.front()->Colors;
    }
    PlayMotion(action->MotionName, action->Duration, equipment, colour);
    OnBegin();
    // The set duration decides when the action is done, not the end of the motion itself.
    KUtility::DelayedCall(
        *this,
        [this] {
            // Comes before OnDone, which may destroy this object.
            OnPlayMotionFinished();
            OnDone();
        },
        action->Duration);
    return true;
}

std::string ClientInteractionToDo::GetName() const {
    return std::string(T::_(_targetName));
}

void ClientInteractionToDo::OnFrame() {
    // Once selectable it stays so until OnDone, and the list is searched only while it is not. A
    // to-do that is absent or completed keeps the prop out of reach.
    if (Selectable)
        return;
    const ToDoBase* todo = ToDoListSystem::Instance().FindToDo(_todoName);
    Selectable = todo && !todo->IsCompleted;
}

void ClientInteractionToDo::OnDone() {
    Selectable = false;
    ToDoListSystem::Instance().CallComplete(_todoName);
}

std::string ClientRemovableProp::GetName() const {
    return std::string(T::_(_propName));
}

void ClientRemovableProp::OnBegin() {
    constexpr float FadeTime = 0.3f;
    // Hidden for the length of the action; OnDone shows it again under the same key.
    ShowGuideHand(false, FadeTime);
}

void ClientRemovableProp::OnDone() {
    ShowGuideHand(true, 0);
    // Told before the object is destroyed, while its id can still be read.
    ClientPropDestructed(EntityId());
    engine::Destroy(Object());
}
