/*
 * Decides which objects get a button in the prologue and when the buttons may show. A search,
 * repeated every 2 seconds while it is armed, adds usable objects near the player to _objects and
 * hands the list to the button control. Movement, blur, loading and similar reasons each hold a
 * key in a hide list, and the buttons return once no reason is left. A tap goes to the
 * InteractionSystem, whose answer then lights the chosen button. PrologueInteractionExtension adds
 * the touch rules of the prologue.
 */
#include "prologue/guide/PrologueInteractionButtonGroup.h"

#include <algorithm>

#include "combat/ActionButtonContainer.h"
#include "combat/ActionButtonGroup.h"
#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/RectBase.h"
#include "interaction/InteractionSystem.h"
#include "interaction/SelectableObject.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIRaptor.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/BlurMaskingGroup.h"
#include "uikit/PresetColor.h"

using engine::SceneObject;
using L10N::T;

namespace {
constexpr float Farthest = 1000;  // of what has a button
}

REFLECT_COMPONENT(PrologueInteractionButtonGroup, UIBase, FIELDS(_buttonControl), CALLS())

PrologueInteractionButtonGroup* PrologueInteractionButtonGroup::Find() {
    // Null while UIManager holds no such group; the static calls then do nothing.
    return UIManager::FindScript<PrologueInteractionButtonGroup>();
}

void PrologueInteractionButtonGroup::HideInteractionButton() {
    if (auto* group = Find())
        group->_interactionButtonHideFlag = true;
}

void PrologueInteractionButtonGroup::ClearInteractions() {
    if (auto* group = Find())
        group->Clear();
}

void PrologueInteractionButtonGroup::RefreshInteractions(bool reset) {
    auto* group = Find();
    if (!group)
        return;
    // With reset, everything goes. Otherwise an entry stays while it is valid and no farther than
    // 1000, so something found within the search reach of 800 keeps its button when the player
    // ends up 900 away.
    std::erase_if(group->_objects,
                  [reset](const auto& object) { return reset || !object->IsValid() || object->Distance() > Farthest; });
    group->SearchInteractionObjects();
}

void PrologueInteractionButtonGroup::OnFirstFrame() {
    VisibleController()->Changed.Add(*this, [this](bool isVisible) { Show("Visible", isVisible); });
    if (PlayerController* player = PlayerController::HasInstance() ? PlayerController::Instance() : nullptr) {
        player->MoveStarted.Add(*this, [this] { Show("Moving", false); });
        player->MoveEnded.Add(*this, [this] {
            // Far objects are sorted out here, when a move ends; the repeated search drops only
            // invalid ones.
            RefreshInteractions(false);
            Show("Moving", true);
        });
    }
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this,
                                                                &PrologueInteractionButtonGroup::OnTargetSelected);
    SelectableObject::MotionBegan.Add(*this, [this] { Show("Subject", false); });
    SelectableObject::MotionEnded.Add(*this, [this] { Show("Subject", true); });
    _buttonControl->InteractionClicked.Add(*this, [this](const std::shared_ptr<InteractionObject>& object) {
        // A tap on the object already selected takes the selection back. The first test keeps a
        // missing selection from matching a missing target.
        const bool isChosen = _selectedObject && _selectedObject == object->Target();
        InteractionSystem::Instance().SetInteractionTarget(isChosen ? nullptr : object);
    });
    if (auto* blur = UIManager::FindScript<BlurMaskingGroup>()) {
        blur->OnOpenSucceed.Add(*this, [this] { Show("Blur", false); });
        blur->OnCloseSucceed.Add(*this, [this] { Show("Blur", true); });
    }
    // The key goes in before the callback that takes it out, otherwise it could stay in the list
    // for good.
    Show("Loading", false);
    // The curtain may lift after the group is gone, so the callback holds a Ref and tests it.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref(this)] {
        if (self)
            self->Show("Loading", true);
    });
}

bool PrologueInteractionButtonGroup::IsInteractionButtonVisible() const {
    return !_interactionButtonHideFlag && _interactionButtonHideList.empty();
}

void PrologueInteractionButtonGroup::Show(const std::string& key, bool show) {
    // Acts only when the overall state flips. With "Moving" and "Blur" both in the list, the end
    // of the move changes nothing, and the buttons return only when the blur ends too.
    const bool wasVisible = IsInteractionButtonVisible();
    if (show) {
        _interactionButtonHideList.erase(key);
        _interactionButtonHideFlag = false;
    } else {
        _interactionButtonHideList.insert(key);
    }
    if (wasVisible == IsInteractionButtonVisible())
        return;
    // Searches at once, so the buttons need not wait for the next interval.
    if (!wasVisible)
        return SearchInteractionObjects();
    Clear();
    // Clear has just armed the timer, so the zero must come after it. Zero stops the repeated
    // search while the buttons are hidden.
    _interactionTargetSearchAt = 0;
}

void PrologueInteractionButtonGroup::Clear() {
    constexpr float SearchInterval = 2;
    // Cleared on its own, the group stays empty for 2 seconds before the next search can fill it
    // again.
    _interactionTargetSearchAt = engine::Time::Now + SearchInterval;
    _objects.clear();
    _buttonControl->SetInteractionButtons(_objects);
}

void PrologueInteractionButtonGroup::OnFrame() {
    if (_interactionTargetSearchAt > 0 && engine::Time::Now > _interactionTargetSearchAt)
        SearchInteractionObjects();
}

// Adds to the list and never drops an object for its distance or kind. After CanInteraction
// changes, RefreshInteractions with reset is what clears out the old kind.
void PrologueInteractionButtonGroup::SearchInteractionObjects() {
    constexpr float SearchInterval = 2, Reach = 800;
    _interactionTargetSearchAt = engine::Time::Now + SearchInterval;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const bool isChoosing = PrologueManager::HasInstance() &&
                            PrologueManager::Instance()->CurrentState() == PrologueManager::State::CharacterSelect;
    std::erase_if(_objects, [](const auto& object) { return !object->IsValid(); });
    InteractionSystem::Objects found;
    // With no player, or when nothing may be used yet, the search finds nothing, but the control
    // still gets the list without its invalid entries.
    if (player && (CanInteraction || isChoosing))
        InteractionSystem::GetNearObjects(
            player->CurrentPosition(), Utils::LayerHelper::PropMask, Reach,
            [](SceneObject& object) { return SelectableObject::FindSelectable(object); }, found);
    for (SceneObject* object : found) {
        const bool isKnown =
            std::ranges::any_of(_objects, [&](const auto& known) { return known->Target() == object; });
        // The two kinds exclude each other: people get buttons only while CanInteraction is off,
        // and other things only while it is on.
        const bool isWanted = object->Get<SelectableObject>()->IsCharacter() ? !CanInteraction : CanInteraction;
        if (isWanted && !isKnown && InteractionObject::GetDistance(object) <= Farthest)
            _objects.push_back(std::make_shared<InteractionObject>(*object));
    }
    _buttonControl->SetInteractionButtons(_objects);
}

void PrologueInteractionButtonGroup::OnTargetSelected(const InteractionObject* target) {
    _selectedObject = target ? target->Target() : nullptr;
    // The control remembers just one selected button, so the old glow must end before a new one
    // starts.
    _buttonControl->UnselectAnimation();
    if (target)
        _buttonControl->SelectAnimation(*target);
}

void PrologueInteractionExtension::MakePrologueMode() {
    // Bound to the PrologueManager, which UndoPrologueMode uses to remove it again, so the manager
    // must exist in both calls.
    InteractionSystem::Instance().PreTouchTarget.Add(
        *PrologueManager::Instance(), [](const InteractionObject& object, bool& isConsumed) {
            if (object.ObjectType() != InteractionObject::Type::Animal)
                return;
            // Set before the raptor test, so a touch on any animal is used up here, even when no
            // menu follows.
            isConsumed = true;
            if (!object.Target() || !object.Target()->Get<PrologueAIRaptor>())
                return;  // people count as animals, but nobody attacks them
            InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
            // Clears the entries of an earlier target first, so that attacking is the only choice.
            menu.Reset();
            InteractionMenuData attack(InteractionData::Interaction::Attack);
            attack.Icon = "icon_purpose_weapon";
            attack.Color = PresetColor::UIRed;
            menu.Add(std::move(attack));
            menu.Name = T::_("미지의 생물");
            menu.Apply();
        });
    PrologueInteractionButtonGroup::RefreshInteractions(false);
}

void PrologueInteractionExtension::UndoPrologueMode() {
    InteractionSystem::Instance().PreTouchTarget.Remove(*PrologueManager::Instance());
    PrologueInteractionButtonGroup::CanInteraction = false;
}

void PrologueInteractionExtension::AdjustActionButtonPosition() {
    constexpr int Up = 100;
    const auto* buttons = UIManager::FindScript<ActionButtonGroup>();
    auto* place =
        buttons && buttons->ActionButtons() ? buttons->ActionButtons()->Object().Get<engine::ui::RectBase>() : nullptr;
    // Missing buttons or a missing rectangle are no error; nothing moves then.
    if (!place)
        return;
    // Added to the current value, so each call lifts the buttons by another 100.
    place->Anchor.Bottom.Absolute += Up;
    place->UpdateAnchors();
}
