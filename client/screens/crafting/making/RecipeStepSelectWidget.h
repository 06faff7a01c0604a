#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KScrollView;
class SlotContainer;
class SlotInfo;

// A slot as a step of the work: what goes into it and how much of that is there.
class RecipeSlotWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<const std::shared_ptr<SlotInfo>&> Clicked;

    void Set(std::shared_ptr<SlotInfo> slot, bool isSelected);
    void Refresh(bool isSelected);
    const std::shared_ptr<SlotInfo>& Slot() const { return _slot; }

    void OnClick() override;

    REFLECTED_COMPONENT(RecipeSlotWidget)

private:
    engine::Ref<engine::ui::Sprite> _background;
    engine::Ref<engine::SceneObject> _iconChecked;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _textCount;
    engine::Color _colorDefaultNormal;
    engine::Color _colorDefaultReady;
    engine::Color _colorSelectedReady;
    std::shared_ptr<SlotInfo> _slot;
};

// The steps of a craft or of a building, and how far it is. It lies where the screen is upright.
class RecipeStepSelectWidget : public engine::Component {
public:
    void Set(SlotContainer* slotContainer) { _slotContainer = slotContainer; }
    void Refresh();  // all steps
    void RefreshSlot(int index);
    void RefreshProgressPercentage();
    RecipeSlotWidget* GetNextRecipeSlotWidget();  // after one that is full; null for none

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeStepSelectWidget)

private:
    engine::Ref<engine::ui::Label> _textProgress;
    engine::Ref<KScrollView> _recipeSlots;
    SlotContainer* _slotContainer = nullptr;
};
