/*
 * Fills a fixed row of buttons with the actions that need no target. Changes in where the player
 * stands, how he moves or rides, his life, the estates and the balloon all lead to
 * RefreshActionList, which asks InteractionSystem for the list anew and deals it out from the
 * first button on. Cooldowns are kept here by action, not in the buttons, because an action can
 * move to another button. A tap goes through a short lock and then back to InteractionSystem.
 */
#include "interaction/ContextActionGroup.h"

#include "combat/CombatSystem.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "estates/EstateSystem.h"
#include "gamedata/Constants.h"
#include "interaction/ContextActionButton.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/riding/Driver.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"
#include "vehicles/VehicleAirBalloon.h"

REFLECT_COMPONENT(ContextActionGroup, UIBase, FIELDS(_actionButtonBase, _actionSlotPositions), CALLS())

namespace {
constexpr float TouchLock = 0.5f;  // seconds
constexpr float ReturnTime = 0.3f;
}

void ContextActionGroup::OnFirstFrame() {
    _actionButtons.SetBase(_actionButtonBase);
    // Takes the button by reference and asks for its menu at the tap, since the same button stands
    // for different actions over time.
    _actionButtons.Init([this](ContextActionButton& button) {
        button.Clicked.Add(*this, [this, &button] { OnClickMenuButton(button.Menu()); });
    });
    // There is one button for each position in the layout; actions beyond that number are not
    // shown.
    _actionButtons.Set(static_cast<int>(_actionSlotPositions.size()));
    for (int i = 0; i < _actionButtons.Count(); ++i) {
        _actionButtons[i]->Place().SetLocalPosition(_actionSlotPositions[static_cast<std::size_t>(i)]);
        _actionButtons[i]->Object().SetActive(false);
    }
    PlaceRow();
    _besideToDos.Follow(*this, *_actionButtonBase->Object().Parent());

    const auto refresh = [this] { RefreshActionList(); };
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        player->TileChanged.Add(*this, [refresh](const Point2&, const Point2&) { refresh(); });
        player->MotionConditionChanged.Add(*this, refresh);  // he has come into water, or out of it
        player->Died.Add(*this, [refresh](PlayerBehavior&) { refresh(); });
        player->Respawned.Add(*this, [refresh](PlayerBehavior&) { refresh(); });
        if (Driver* driver = player->Driver()) {
            driver->RidingStateChanged.Add(*this, refresh);
            driver->VehicleChanged.Add(*this, refresh);
        }
    }
    PlayerController::Instance()->MoveEnded.Add(*this, refresh);
    EstateSystem::Instance().EstateGridUpdated.Add(*this, refresh);
    VehicleAirBalloon::StateChanged.Add(*this, refresh);
    InteractionSystem::Instance().WarpholeSearchedAt.Changed.Add(*this, [this](double searchedAt) {
        const auto& constants = Yaml::Constants::Instance();
        // Until the constants are there the pause is 0, so both times are equal and the button
        // shows no wait. With a pause of 30, a search at 100 gives 100 to 130.
        const int pause = constants ? constants->Explorer.SearchCooltime : 0;
        SetActionCooltime(Interaction::SearchWarphole, searchedAt, searchedAt + pause);
    });
    TimerSystem& timers = TimerSystem::Instance();
    // A running timer and a fight hide the row under separate keys, each with 0 for hiding and
    // ReturnTime for coming back.
    timers.StartSubjectProgress.Add(*this, [this](const std::string&) { SetVisible(false, "Timer", 0); });
    timers.FinishedSubjectProgress.Add(*this,
                                       [this](const std::string&, bool) { SetVisible(true, "Timer", ReturnTime); });
    CombatSystem::Instance().CombatStateChanged.Add(*this, [this](CombatSystem::State state) {
        const bool isPeace = state == CombatSystem::State::None;
        SetVisible(isPeace, "CombatState", isPeace ? ReturnTime : 0);
    });
}

void ContextActionGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    PlaceRow();
    _besideToDos.OnScreenResized();
}

// Upright, the menu and the chat take the whole lower edge.
void ContextActionGroup::PlaceRow() {
    constexpr int Edge = 24, AboveChat = 180;
    auto& row = *_actionButtonBase->Object().Parent()->Get<engine::ui::Widget>();
    // Depends on how the screen is held, so it is set on the first frame and again after each
    // resize.
    row.Anchor.Bottom.Absolute = UIManager::IsPortrait ? AboveChat : Edge;
    row.UpdateAnchors();
}

void ContextActionGroup::RefreshActionList() {
    const auto actions = InteractionSystem::Instance().GetContextActionList();
    for (int i = 0; i < _actionButtons.Count(); ++i) {
        ContextActionButton& button = *_actionButtons[i];
        if (i >= static_cast<int>(actions.size())) {
            button.Hide();
            continue;
        }
        const InteractionMenuData& action = actions[static_cast<std::size_t>(i)];
        button.Show(action);
        const auto cooltime = _cooltimes.find(action.Action);
        // The button may have shown another action before, so an old cooldown has to be wiped.
        if (cooltime == _cooltimes.end())
            button.SetCooltime(0, 0);
        else
            button.SetCooltime(cooltime->second.first, cooltime->second.second);
    }
    IsShow.Set(!actions.empty());
}

void ContextActionGroup::SetActionCooltime(Interaction verb, double since, double until) {
    // Replaces an earlier cooldown of that action, then refreshes so that a button already in the
    // row shows it at once.
    _cooltimes[verb] = {since, until};
    RefreshActionList();
}

engine::SceneObject* ContextActionGroup::GetActionTransform(Interaction verb, int& index) const {
    // The caller's index is the loop counter itself: on a hit it is the button's place, otherwise
    // it ends equal to Count().
    for (index = 0; index < _actionButtons.Count(); ++index)
        if (_actionButtons[index]->Menu().Action == verb)
            return &_actionButtons[index]->Object();
    return nullptr;
}

void ContextActionGroup::OnClickMenuButton(const InteractionMenuData& entry) {
    // After a tap at 10.0, one at 10.3 is dropped without prolonging the lock, and one at 10.5
    // counts again.
    if (engine::Time::Now < _touchLockTime)
        return;
    _touchLockTime = engine::Time::Now + TouchLock;
    // Hands over a copy: entry refers to the button's own menu, which a refresh during the action
    // would overwrite.
    InteractionSystem::Instance().DoNoneTargetAction(InteractionMenuData(entry));
}
