#pragma once

#include <optional>
#include <string>

#include "engine/objects/Component.h"

namespace Messages {
struct Workbench;
}
class InteractionCraftSlotWidget;
class KScrollView;

// The places of the workbench that the player deals with, in a row at the lower edge of the screen.
class InteractionCraftSlots : public engine::Component {
public:
    void Show(const Messages::Workbench& workbench, bool isNew);  // `isNew` when the player has just turned to it
    void Hide();
    std::optional<float> TopEdge(const engine::SceneObject& within) const;  // as that one counts; none while hidden

    void OnCreate() override;

    REFLECTED_COMPONENT(InteractionCraftSlots)

private:
    InteractionCraftSlotWidget& SlotFor(const std::string& craftId) const;
    void SetCancelCraftingMode(bool isOn);
    void Reposition();

    engine::Ref<KScrollView> _craftSlotScrollView;
    bool _isCancelCraftingMode = false;
};
