/*
 * Shows the guide hand on the screen and ties it to the missions. When the factions change,
 * FollowMissions looks for the next unfinished step and either enables a Locator for it or turns
 * the hand off and asks PlayGuideSystem to refresh. OnLateFrame then processes the current locator
 * and applies its position, rotation, layer and depth to the widgets. Without a locator it does
 * nothing.
 */
#include "guide/pointing/PlayGuideHelperGroup.h"

#include <algorithm>

#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "guide/PlayGuideSystem.h"
#include "guide/pointing/ClickTargetFactory.h"
#include "guide/pointing/Locator.h"
#include "guide/scenes/DialogueGroup.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"

using engine::Vec3;
using Logic::PlayGuide::ClickTarget::Locator;
namespace ClickTarget = Logic::PlayGuide::ClickTarget;

REFLECT_COMPONENT(PlayGuideHelperGroup, UIBase, FIELDS(_clickTargetPanel, _clickTarget, _clickTargetHand), CALLS())

namespace {
// The first step that is left of the mission that has begun.
std::string NextMissionStep() {
    // The first faction with a begun mission that has steps decides, and later ones are not looked
    // at. With progress 1 of 1 and then 0 of 3 the second step is returned; when nothing is left
    // the result is empty.
    for (const auto& faction : FactionSystem::Instance().GetFactions())
        if (const auto& mission = faction->Mission; mission && mission->StartedAt && !mission->Todos.empty()) {
            const auto next = std::ranges::find_if(
                mission->Todos, [](const Messages::MissionToDo& todo) { return todo.Progress != todo.GoalCount; });
            return next == mission->Todos.end() ? std::string() : next->Id;
        }
    return {};
}

// Null for what players know how to do.
std::unique_ptr<Locator> LocateMissionStep(std::string_view id) {
    const auto craft = [](const char* category, const char* recipe) {
        return ClickTarget::Factory::Create("craft",
                                            {{"select_category", {.id = category}}, {"select_recipe", {.id = recipe}}});
    };
    if (id == "get_sh_clothes_leaf_01")
        return craft("clothing", "clothes_leaf_01");
    if (id == "get_sh_blade_stone")
        return craft("weapon_and_tool", "blade_stone");
    if (id == "deliver_sh_clothes_leaf_01")
        return ClickTarget::Factory::Create("delivery", {{"interaction", {.param = "9103"}},
                                                         {"interaction_button", {.id = "DeliveryTheFirm"}},
                                                         {"delivery_button", {.rotate = 215}}});
    return nullptr;
}
}

PlayGuideHelperGroup::PlayGuideHelperGroup() = default;
PlayGuideHelperGroup::~PlayGuideHelperGroup() = default;

void PlayGuideHelperGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    // A locator may have been enabled before the first frame, so the hand is switched off here
    // only if there is none.
    _clickTarget->SetActive(_clickTarget->OwnActive() && _clickTargetLocator);
    FactionSystem::Instance().FactionsUpdated.Add(*this, &PlayGuideHelperGroup::FollowMissions);
    // Called once directly, so that a mission already under way is picked up without waiting for
    // an update.
    FollowMissions();
}

void PlayGuideHelperGroup::FollowMissions() {
    const std::string step = NextMissionStep();
    // An update that leaves the step as it was must not build a new locator, which would lose its
    // phase and what it has found, nor disable one that was enabled from elsewhere.
    if (step == std::exchange(_missionStep, step))
        return;
    if (auto locator = LocateMissionStep(step))
        return EnableClickTarget(std::move(locator));
    // Comes before the refresh, since the other way round it would remove a locator enabled by it.
    DisableClickTarget();
    PlayGuideSystem::Instance().RefreshHelperTarget();
}

void PlayGuideHelperGroup::EnableClickTarget(std::unique_ptr<Locator> locator) {
    _clickTargetLocator = std::move(locator);
    // Starts the comparison in OnLateFrame from the present scale instead of one left over from
    // the previous target.
    _clickTargetPrevScale = _clickTargetHand->Place().LocalScale().x;
}

void PlayGuideHelperGroup::DisableClickTarget() {
    _clickTargetLocator = nullptr;
    _clickTarget->SetActive(false);
}

void PlayGuideHelperGroup::OnLateFrame() {
    if (!_clickTargetLocator)
        return;
    Locator& locator = *_clickTargetLocator;
    // Has to precede the getters below, which read the phase and target it sets.
    locator.Process();
    _clickTarget->Place().SetLocalPosition(locator.GetUIPosition() + Vec3(locator.GetOffset(), 0));
    _clickTarget->Place().SetLocalEulerAngles({0, 0, locator.Rotate()});

    // First he reads what it is about, which waits while a window covers the world.
    const auto* dialogue = UIManager::FindScript<DialogueGroup>();
    const bool isShown = locator.IsVisible() && !TimerSystem::Instance().HasTimerExceptPostProcess() &&
                         !(dialogue && dialogue->HasMoreToSay());
    // Entered only when the hand goes from hidden to shown, so its animation starts from the
    // beginning and is not reset in every frame.
    if (isShown && !_clickTarget->OwnActive()) {
        _clickTarget->SetActive(true);
        for (engine::ui::Tweener* tween : _clickTargetHand->Object().GetAllInChildren<engine::ui::Tweener>(true)) {
            tween->ResetToBeginning();
            tween->PlayForward();
        }
    }
    _clickTarget->SetActive(isShown);

    // The target can move between the world and layers of the interface. Comparing first limits
    // the walk through the children and the broadcast to real changes.
    if (_clickTargetPanel->Object().Layer() != locator.PanelLayer()) {
        _clickTargetPanel->Object().SetLayerOfAll(locator.PanelLayer());
        engine::Broadcast(_clickTargetPanel->Object(), "CheckLayer");
    }
    _clickTargetPanel->Depth = locator.PanelDepth();

    // While it gets smaller it presses.
    const float scale = _clickTargetHand->Place().LocalScale().x;
    // A scale going from 1.0 to 0.9 shows the touched sprite; growing or standing still shows the
    // normal one.
    _clickTargetHand->SetSpriteName(scale < _clickTargetPrevScale ? "guide_hand_touched" : "guide_hand_normal");
    // Stored after the comparison, as the next frame measures against it.
    _clickTargetPrevScale = scale;
}
