/*
 * Shows the slots of a SlotContainer as a scrolling list of steps, with the overall progress as a
 * percentage. A tap goes from the entry's Clicked signal to SetCurrentSlotIndex on the container;
 * the handler itself redraws nothing, so the highlight moves when Refresh or RefreshSlot is
 * called. Set has to hand over the container before RefreshSlot or RefreshProgressPercentage,
 * which use it directly.
 */
#include "crafting/making/RecipeStepSelectWidget.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/SlotContainer.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"
#include "uikit/scroll/KScrollView.h"
#include "uikit/scroll/ListDirection.h"

REFLECT_COMPONENT(RecipeSlotWidget, engine::Component,
                  FIELDS(_background, _iconChecked, _textName, _textCount, _colorDefaultNormal, _colorDefaultReady,
                         _colorSelectedReady),
                  CALLS())
REFLECT_COMPONENT(RecipeStepSelectWidget, engine::Component, FIELDS(_textProgress, _recipeSlots), CALLS())

using L10N::T;

void RecipeSlotWidget::OnClick() {
    UISound::PlayClick(UISound::ClickType::ButtonMedium);
    if (_slot)
        Clicked(_slot);
}

void RecipeSlotWidget::Set(std::shared_ptr<SlotInfo> slot, bool isSelected) {
    _slot = std::move(slot);
    Refresh(isSelected);
}

// Reads _slot without a test, so Set must have given the entry its slot first.
void RecipeSlotWidget::Refresh(bool isSelected) {
    const bool isReady = _slot->IsFull();
    _textName->SetText(_slot->Name);
    _textCount->SetText(engine::Concat(_slot->CurrentCount(), " / ", _slot->TotalCount()));
    _iconChecked->SetActive(isReady);
    // A full slot has its own colour whether selected or not; yellow is kept for the selected one
    // that still lacks something, and only there the ink turns dark.
    _background->SetColor(isSelected ? (isReady ? _colorSelectedReady : PresetColor::UIYellow)
                          : isReady  ? _colorDefaultReady
                                     : _colorDefaultNormal);
    const engine::Color ink = isSelected && !isReady ? PresetColor::UIDeepDarkBrown : PresetColor::UIWhite;
    _textName->SetColor(ink);
    _textCount->SetColor(ink);
}

void RecipeStepSelectWidget::OnCreate() {
    _recipeSlots->Nodes().Init([this](engine::SceneObject& node) {
        // The container is looked up at the tap, not now, so a later Set takes effect without
        // wiring the entries again.
        node.Get<RecipeSlotWidget>()->Clicked.Add(*this, [this](const SlotPtr& slot) {
            if (_slotContainer)
                _slotContainer->SetCurrentSlotIndex(slot->Index);
        });
    });
}

void RecipeStepSelectWidget::Refresh() {
    if (!_slotContainer)
        return;
    const bool isPortrait = UIManager::IsPortrait;
    _recipeSlots->ScrollView()->ContentsPivot = isPortrait ? engine::ui::Pivot::Left : engine::ui::Pivot::Top;
    Turn(*_recipeSlots, isPortrait ? engine::ui::ScrollMovement::Horizontal : engine::ui::ScrollMovement::Vertical);
    auto& nodes = _recipeSlots->Nodes();
    nodes.BeginLoad();
    for (const SlotPtr& slot : _slotContainer->GetSlots())
        nodes.GetNext()->Get<RecipeSlotWidget>()->Set(slot, slot == _slotContainer->CurrentSlot);
    nodes.EndLoad();
    RefreshProgressPercentage();
    _recipeSlots->Reposition(false, true);
}

// The index is a position in the list as Refresh loaded it, in the order of GetSlots. One outside
// the list, such as -1, is ignored.
void RecipeStepSelectWidget::RefreshSlot(int index) {
    if (index >= 0 && index < _recipeSlots->Nodes().Count()) {
        auto* step = _recipeSlots->Nodes().Get<RecipeSlotWidget>(index);
        step->Refresh(step->Slot() == _slotContainer->CurrentSlot);
    }
}

void RecipeStepSelectWidget::RefreshProgressPercentage() {
    int done = 0, total = 0;
    for (const SlotPtr& slot : _slotContainer->GetSlots()) {
        done += slot->CurrentCount();
        total += slot->TotalCount();
    }
    // Counts pieces, not steps: slots at 2 / 4 and 0 / 1 give 2 of 5, so 40 percent. Without
    // anything to fill, the ratio is 0 instead of a division by zero.
    const float ratio = total > 0 ? std::clamp(static_cast<float>(done) / static_cast<float>(total), 0.0f, 1.0f) : 0;
    _textProgress->SetText(engine::Concat(T::_("작업 완료"), ' ', T::Format("{0:P0}", ratio)));
}

RecipeSlotWidget* RecipeStepSelectWidget::GetNextRecipeSlotWidget() {
    const SlotPtr current = _slotContainer ? _slotContainer->CurrentSlot : nullptr;
    if (!current || !current->IsFull())
        return nullptr;
    // Searches from the first entry, not from the current one, so an unfilled step further up is
    // offered before those that follow.
    for (const engine::SceneObject* node : _recipeSlots->Nodes())
        if (auto* step = node->Get<RecipeSlotWidget>(); !step->Slot()->IsFull())
            return step;
    return nullptr;
}
