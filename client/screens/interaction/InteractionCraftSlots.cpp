/*
 * Shows a workbench's finished and running crafts in a row of slots that can scroll. Show matches
 * the crafts to the slots in one pass, using Valid as the mark of a slot already taken, and
 * empties whatever is left over. The cancel mode is shared: a change in one slot comes back here
 * and is passed on to all of them. Hide clears the row and ends that mode.
 */
#include "interaction/InteractionCraftSlots.h"

#include <algorithm>

#include "crafting/making/InteractionCraftSlotWidget.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(InteractionCraftSlots, engine::Component, FIELDS(_craftSlotScrollView), CALLS())

namespace {
InteractionCraftSlotWidget& SlotOf(engine::SceneObject& node) {
    return *node.Get<InteractionCraftSlotWidget>();
}
}

void InteractionCraftSlots::OnCreate() {
    _craftSlotScrollView->Nodes().Init([this](engine::SceneObject& node) {
        SlotOf(node).CancelModeChanged.Add(*this, &InteractionCraftSlots::SetCancelCraftingMode);
    });
}

// What was in one of them stays there.
void InteractionCraftSlots::Show(const Messages::Workbench& workbench, bool isNew) {
    constexpr float AppearTime = 0.2f;
    auto& slots = _craftSlotScrollView->Nodes();
    const std::size_t crafts = workbench.Crafteds.size() + workbench.Craftings.size();
    // Crafts may outnumber the capacity: two finished and three running with a capacity of 4 make
    // five slots. SlotFor relies on there being one for each craft.
    slots.Set(static_cast<int>(std::max<std::size_t>(crafts, workbench.Capacity)));
    // All marks have to go before the first craft is placed, as SlotFor skips marked slots.
    for (engine::SceneObject* node : slots)
        SlotOf(*node).Valid = false;
    for (const auto& crafted : workbench.Crafteds)
        SlotFor(crafted.Id).SetCrafted(crafted);
    for (const auto& crafting : workbench.Craftings)
        SlotFor(crafting.Id).SetCrafting(crafting);
    for (engine::SceneObject* node : slots)
        if (!SlotOf(*node).Valid)
            SlotOf(*node).SetEmpty();
    // Slots made just now do not know the mode yet.
    SetCancelCraftingMode(_isCancelCraftingMode);
    Reposition();
    if (!isNew)
        return;
    _craftSlotScrollView->Panel()->SetAlpha(0);
    engine::ui::TweenAlpha::Begin(Object(), AppearTime, 1);
}

void InteractionCraftSlots::Hide() {
    _isCancelCraftingMode = false;
    _craftSlotScrollView->Nodes().Clear();
}

std::optional<float> InteractionCraftSlots::TopEdge(const engine::SceneObject& within) const {
    auto& slots = _craftSlotScrollView->Nodes();
    if (slots.Count() == 0)
        return {};
    const auto& slot = *slots[0]->Get<engine::ui::Widget>();
    // Half the height above the slot's middle, taken through world space into the coordinates of
    // the given object.
    const engine::Vec3 top(0, static_cast<float>(slot.Height()) / 2, 0);
    return within.Place().ToLocal(slot.Place().ToWorld(top)).y;
}

// The one that shows that craft; else an empty one, or any that is free by now.
InteractionCraftSlotWidget& InteractionCraftSlots::SlotFor(const std::string& craftId) const {
    InteractionCraftSlotWidget* free = nullptr;
    for (engine::SceneObject* node : _craftSlotScrollView->Nodes()) {
        InteractionCraftSlotWidget& slot = SlotOf(*node);
        if (slot.Valid)
            continue;
        if (slot.Id() == craftId)
            return slot;
        // The first free slot is a fallback; an empty one replaces it, so that a slot still
        // showing another craft is spared for it if possible.
        if (!free || (slot.IsEmpty() && !free->IsEmpty()))
            free = &slot;
    }
    return *free;
}

void InteractionCraftSlots::SetCancelCraftingMode(bool isOn) {
    _isCancelCraftingMode = isOn;
    for (engine::SceneObject* node : _craftSlotScrollView->Nodes())
        SlotOf(*node).SetCancelMode(isOn);
}

// In the middle when all can be seen; else from the first one on.
void InteractionCraftSlots::Reposition() {
    _craftSlotScrollView->UpdateLayout(true);
    // A view of 400 with contents of 300 leaves 100: it moves to -50, centred, and scrolling is
    // off. Contents of 500 leave -100: it starts at 0 and can be scrolled.
    const float room = _craftSlotScrollView->ViewLength() - _craftSlotScrollView->ContentsLength();
    _craftSlotScrollView->ScrollView()->SetEnabled(room < 0);
    _craftSlotScrollView->MoveTo(std::min(0.0f, -room / 2), true, room < 0);
}
