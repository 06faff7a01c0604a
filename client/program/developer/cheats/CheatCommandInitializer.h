#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "engine/types/OrderedMap.h"

class CheatCommandButton;
class CheatCommandPanel;
class CheatCommandPanelContainer;

// Builds the cheat window's panels from the document "cheat_menu_buttons": for each column its panels by name, each a
// list of buttons.
struct CheatCommandInitializer {
    // Pages of the make-cheat window.
    static constexpr std::string_view BlueprintPanelName = "#Blueprint#";
    static constexpr std::string_view ItemPanelName = "#Item#";
    static constexpr std::string_view CollectiblePanelName = "#Collectible#";
    static constexpr std::string_view AnimalPanelName = "#Animal#";
    static constexpr std::string_view MarketPanelName = "#Market#";
    // Panels that the window fills itself.
    static constexpr std::string_view EmigratePanelName = "#Emigrate#";
    static constexpr std::string_view SkillLearningPanelName = "#SkillLearning#";
    // What it can do itself.
    static constexpr std::string_view ClearInventoryWithoutToolPanelName = "#ClearInventory2#";

    using ButtonClicked = std::function<void(CheatCommandPanel&, CheatCommandButton&, int)>;
    static void Load(std::span<CheatCommandPanelContainer* const> containers, const ButtonClicked& buttonClicked);
};

// The order of kinds of items in lists of what can be gathered. Names that the document
// "cheat_item_categories_for_sort" lacks come last.
class CheatItemCategoryNameComparer {
public:
    CheatItemCategoryNameComparer();
    int WeightOf(const std::string& category) const;

private:
    engine::OrderedMap<std::string, int> _weights;
};
