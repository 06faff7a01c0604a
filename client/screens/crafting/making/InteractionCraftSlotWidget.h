#pragma once

#include <optional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "messages/items/Workbench.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemGradeViewer;
class ItemIconTex;
class ItemModifiedCountViewer;

// A place on a workbench, beside its verbs: empty, with a craft that goes on by itself, or with what came of one. A tap
// takes the things, finishes the craft for gems, or begins a new one. Held for long, crafts can be cancelled.
class InteractionCraftSlotWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<bool> CancelModeChanged;  // for all places of the workbench

    bool Valid = false;  // it shows something of the fill that is under way

    void SetCrafted(const Messages::CraftedResult& crafted);
    void SetCrafting(const Messages::Crafting& crafting);
    void SetEmpty();
    bool IsEmpty() const { return !_crafted && !_crafting; }
    std::string Id() const;  // of the craft; empty for none
    void SetCancelMode(bool isOn);

    void OnEnable() override { Refresh(); }
    void OnFrame() override;
    void OnPress(bool isDown) override;
    void OnClick() override;
    void OnLongPress() override;

    REFLECTED_COMPONENT(InteractionCraftSlotWidget)

private:
    void Refresh();
    void ShowResult();
    double RemainingSeconds() const;
    void TakeCrafted();
    void CancelCrafting();
    void SkipCrafting();

    engine::Ref<engine::SceneObject> _emphasis;  // around what can be taken
    engine::Ref<ItemIconTex> _itemTexture;
    engine::Ref<engine::SceneObject> _emptyIcon;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<ItemGradeViewer> _itemGradeViewer;
    engine::Ref<ItemModifiedCountViewer> _itemModifiedCountViewer;
    engine::Ref<engine::SceneObject> _cancelButton;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<engine::ui::Sprite> _timerSprite;

    bool _isCancelMode = false;
    std::optional<Messages::CraftedResult> _crafted;  // at most one of both
    std::optional<Messages::Crafting> _crafting;
};
