/*
 * Guides the player through making something by looking at which window is open: CraftGroup comes
 * first, then RecipeSelectorGroup, and the main menu steps of LocatorMenu when neither is.
 * LocatorInteractionAndCraft runs a LocatorInteraction and a LocatorCraft side by side, and
 * IsCraftNext decides which of the two the hand follows. The phase is selected first and the
 * target is then looked up for that phase, so both functions test the windows in the same order.
 */
#include "guide/pointing/LocatorCraft.h"

#include <algorithm>
#include <utility>

#include "buildings/Artifact.h"
#include "buildings/BuildSlotContainer.h"
#include "buildings/BuildSystem.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/CraftSystem.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "crafting/making/CraftGroup.h"
#include "engine/objects/SceneObject.h"
#include "guide/departure/TutorialIslandSystem.h"
#include "ui/UIManager.h"

namespace Logic::PlayGuide::ClickTarget {
namespace {
using RecipeType = RecipeSelectorGroup::RecipeType;

template <class Window>
Window* Opened() {
    auto* window = UIManager::FindScript<Window>();
    return window && window->IsOpened() ? window : nullptr;
}

// A workbench that works, or a site; the raft is what it is.
LocatorInteraction::Filter FilterFor(LocatorCraft::Work work) {
    // An empty filter adds no condition, since Search tests whether there is one before calling
    // it.
    if (work == LocatorCraft::Work::Raft)
        return {};
    // The flag is captured by value because the locator keeps the filter after this call has
    // returned.
    return [isWorkbench = work == LocatorCraft::Work::Crafting](engine::SceneObject& thing) {
        const auto* artifact = thing.Get<Artifact>();
        if (!artifact)
            return false;
        const bool isBroken = artifact->Condition == Shared::Artifact::Condition::Broken;
        return isWorkbench ? artifact->BuildCompleted() && !isBroken : !artifact->BuildCompleted();
    };
}
}

bool LocatorCraft::IsPickingMaterials() const {
    return Opened<CraftGroup>();
}

bool LocatorCraft::IsReady() const {
    if (_work == Work::Crafting)
        return CraftSystem::Instance().SlotContainer().State == CraftSlotContainer::CraftState::ReadyToCraft;
    // The raft has no state to ask, so it is ready once no slot is left that is not full.
    if (_work == Work::Raft)
        return std::ranges::all_of(TutorialIslandSystem::Instance().BoatSlots().GetSlots(),
                                   [](const auto& slot) { return slot->IsFull(); });
    using State = BuildSlotContainer::BuildState;
    const State state = BuildSystem::Instance().SlotContainer().State;
    return state == State::ReadyToPutMaterialsAndBuild || state == State::ReadyToBuild;
}

void LocatorCraft::OnInitialized() {
    // LocatorMenu::OnInitialized is not called, so MenuType stays at the Craft entry given in the
    // constructor.
    if (const Parameter* category = ParameterOf("select_category"))
        _category = category->id;
    if (const Parameter* recipe = ParameterOf("select_recipe"))
        _recipe = recipe->id;
}

std::string_view LocatorCraft::SelectPhase() {
    // Readiness goes first; otherwise a recipe slot that is still to be chosen comes before an
    // item to put in.
    if (const auto* making = Opened<CraftGroup>())
        return IsReady() ? "craft_button" : making->GetNextRecipeSlotTransfrom() ? "select_slot" : "select_item";
    if (const auto* recipes = Opened<RecipeSelectorGroup>())
        return recipes->SelectedRecipeId == _recipe       ? "craft_begin"
               : recipes->SelectedCategoryId == _category ? "select_recipe"
                                                          : "select_category";
    return LocatorMenu::SelectPhase();
}

void LocatorCraft::UpdateTargetTransform() {
    const std::string& phase = CurrentPhase();
    // True just in the first frame of a phase, so the list is scrolled once and the player can
    // move it afterwards. Process has already replaced the current phase by now, hence the
    // separate _shownPhase.
    const bool isNew = std::exchange(_shownPhase, phase) != phase;
    if (const auto* making = Opened<CraftGroup>()) {
        if (phase == "craft_button")
            PointAt(making->GetButtonTransform());
        else
            SetTargetTransform(phase == "select_slot" ? making->GetNextRecipeSlotTransfrom()
                                                      : making->GetSelectableItemTranform());
    } else if (auto* recipes = Opened<RecipeSelectorGroup>()) {
        if (phase == "select_recipe" && isNew)
            recipes->ScrollToRecipe(_work == Work::Crafting ? RecipeType::Crafting : RecipeType::Building, _recipe,
                                    false);
        if (phase == "select_category" && isNew)
            recipes->ScrollToCategory(_category);
        if (phase == "craft_begin")
            PointAt(recipes->GetCraftButtonTransform());
        else
            SetTargetTransform(phase == "select_recipe" ? recipes->FindRecipeTransform(_recipe)
                                                        : recipes->FindCategoryTransform(_category));
    } else {
        LocatorMenu::UpdateTargetTransform();
    }
}

LocatorInteractionAndCraft::LocatorInteractionAndCraft(LocatorCraft::Work work)
    : _interaction(FilterFor(work)), _craft(work) {}

void LocatorInteractionAndCraft::OnInitialized() {
    // Both get the whole set and pick out the phases they know.
    _interaction.Initialize(AllParameters());
    _craft.Initialize(AllParameters());
}

std::string_view LocatorInteractionAndCraft::SelectPhase() {
    // Both are processed even though one is followed, because IsCraftNext judges by their fresh
    // state: the phase of _craft or what _interaction has found.
    _interaction.Process();
    _craft.Process();
    _current = IsCraftNext() ? static_cast<Locator*>(&_craft) : &_interaction;
    // The view refers to the string inside the chosen locator, which stays unchanged until Process
    // has copied it.
    return _current->CurrentPhase();
}
}
