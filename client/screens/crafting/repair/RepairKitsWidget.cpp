/*
 * Lists the kits in the bag that carry a given tag and weighs the selected ones against the value
 * that a repair needs. Refresh sets tag and value, and RefreshRepairKitItemList then fills the
 * list by that tag. Changes of the selection end in RefreshRepairValue, which drops surplus kits,
 * updates the text and gauge and fires RepairValueChanged last, so listeners find the new total.
 */
#include "crafting/repair/RepairKitsWidget.h"

#include <algorithm>

#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemList.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(RepairKitsWidget, engine::Component,
                  FIELDS(_textRepairValues, _repairGaugeBar, _repairKitItemList, _kitsNotFound, _buttonJumpToRecipeUI,
                         _buttonJumpToMarketUI),
                  CALLS())

using engine::Concat;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;

void RepairKitsWidget::OnCreate() {
    _repairKitItemList->FixedIconSize = true;
    _repairKitItemList->SetSelectableCount(-1);
    _repairKitItemList->OnUpdateSelectItem.Add(*this, &RepairKitsWidget::RefreshRepairValue);
    _buttonJumpToRecipeUI->Clicked.Add(*this, [this] { JumpToRecipeUIButtonClicked(_recipeId); });
    _buttonJumpToMarketUI->Clicked.Add(*this, [this] { JumpToMarketUIButtonClicked(_tagIdForRepairKit); });
}

// Each ability is cut to a whole number before it is added: two of 2.9 make 4, not 5.
int RepairKitsWidget::GetRepairPerformance(const ItemData& kit) {
    int ability = 0;
    for (const auto& performance : kit.Performances)
        ability += static_cast<int>(performance.num_attrs.Get("ability"));
    return ability;
}

const ItemDataList& RepairKitsWidget::SelectedItems() const {
    return _repairKitItemList->SelectedList();
}

void RepairKitsWidget::Refresh(std::string_view kitTag, int requiredValue) {
    _tagIdForRepairKit = kitTag;
    _requiredRepairValue = requiredValue;
    _repairKitItemList->DeselectAllItems(false);
    RefreshRepairValue();
}

void RepairKitsWidget::ClearSelectedItems() {
    _repairKitItemList->DeselectAllItems(false);
    RefreshRepairValue();
}

void RepairKitsWidget::RefreshRepairKitItemList() {
    const ItemDataList& bag = InventorySystem::Instance().PlayerItemList();
    _repairKitItemList->SetItemList(
        {.List = &bag, .Predicate = [this](const ItemData& item) { return item.HasTag(_tagIdForRepairKit); }});
    const bool hasKits = _repairKitItemList->Count() > 0;
    _repairKitItemList->Object().SetActive(hasKits);
    _kitsNotFound->SetActive(!hasKits);
    // The best kit that he can make; else the skill that teaches the first one.
    bool canMake = false;
    // Tries the grades downwards and stops at the first available recipe: for tool_repair_kit,
    // that is tool_repair_kit_03, then _02, then _01. If none is available, _recipeId is left at
    // _01, which the button then passes on.
    for (int grade = 3; grade >= 1 && !canMake; --grade) {
        _recipeId = Concat(_tagIdForRepairKit, "_0", grade);
        const auto recipe = RecipeSystem::Instance().GetRecipe(_recipeId);
        canMake = recipe && recipe->Available;
    }
    _buttonJumpToRecipeUI->SetText(canMake ? T::_("수리키트 제작") : T::_("스킬로 이동"));
    RefreshRepairValue();
}

void RepairKitsWidget::RefreshRepairValue() {
    const auto sum = [this] {
        int value = 0;
        for (const ItemPtr& kit : SelectedItems())
            value += GetRepairPerformance(*kit);
        return value;
    };
    _currentRepairValue = sum();
    // A single kit stays selected even if it is worth more than needed.
    if (SelectedItems().size() > 1 && _currentRepairValue > _requiredRepairValue)
        DropSurplusKits();
    // When nothing is required, the gauge is shown full and the division is avoided.
    const float ratio = _requiredRepairValue > 0
                            ? static_cast<float>(_currentRepairValue) / static_cast<float>(_requiredRepairValue)
                            : 1;
    _textRepairValues->SetText(
        Concat(IsInsufficient() ? "[DD5C56]" : "[FFD85B]", _currentRepairValue, "[-] / ", _requiredRepairValue));
    _repairGaugeBar->SetFillAmount(std::clamp(ratio, 0.0f, 1.0f));
    RepairValueChanged();
}

// The weakest first, as long as the others are enough.
void RepairKitsWidget::DropSurplusKits() {
    // A copy, because SelectItem below changes the selection while the loop is running.
    ItemDataList kits = SelectedItems();
    std::ranges::stable_sort(kits, {}, [](const ItemPtr& kit) { return GetRepairPerformance(*kit); });
    for (const ItemPtr& kit : kits) {
        const int without = _currentRepairValue - GetRepairPerformance(*kit);
        // The kits are in rising order, so if this one can't be spared, no later one can. With 10,
        // 20 and 50 for a need of 60, the 10 goes and leaves 70; without the 20 only 50 would
        // remain, so it stays.
        if (without < _requiredRepairValue)
            return;
        // Kept up to date here, since RefreshRepairValue shows this total afterwards without
        // adding up again.
        _currentRepairValue = without;
        _repairKitItemList->SelectItem(kit->Id, false, false);
    }
}
