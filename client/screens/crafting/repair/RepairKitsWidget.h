#pragma once

#include <string>
#include <string_view>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "items/ItemData.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemList;
class SelectableButton;

// The repair kits that the player has for something, and how many he needs of them. Without any, it tells where to get
// some.
class RepairKitsWidget : public engine::Component {
public:
    using ItemDataList = Logic::Item::ItemDataList;
    static constexpr std::string_view TagIdForArtifactRepairKit = "artifact_repair_kit";
    static constexpr std::string_view TagIdForToolRepairKit = "tool_repair_kit";
    static constexpr std::string_view TagIdForClothesRepairKit = "clothes_repair_kit";

    engine::Signal<> RepairValueChanged;
    engine::Signal<const std::string&> JumpToRecipeUIButtonClicked;  // for this recipe
    engine::Signal<const std::string&> JumpToMarketUIButtonClicked;  // for things with this tag

    void Refresh(std::string_view kitTag, int requiredValue);  // selects nothing
    void RefreshRepairKitItemList();
    void ClearSelectedItems();
    bool IsInsufficient() const { return _currentRepairValue < _requiredRepairValue; }
    const ItemDataList& SelectedItems() const;

    static int GetRepairPerformance(const Logic::Item::ItemData& kit);

    void OnCreate() override;

    REFLECTED_COMPONENT(RepairKitsWidget)

private:
    void RefreshRepairValue();
    void DropSurplusKits();

    engine::Ref<engine::ui::Label> _textRepairValues;
    engine::Ref<engine::ui::Sprite> _repairGaugeBar;
    engine::Ref<ItemList> _repairKitItemList;
    engine::Ref<engine::SceneObject> _kitsNotFound;
    engine::Ref<SelectableButton> _buttonJumpToRecipeUI;
    engine::Ref<SelectableButton> _buttonJumpToMarketUI;

    std::string _tagIdForRepairKit;
    int _currentRepairValue = 0;
    int _requiredRepairValue = 0;
    std::string _recipeId;  // that is offered when he has no kit
};
