/*
 * Turns two JSON documents into the cheat menu's panels and the sorting weights of item
 * categories. Load goes by position, the first column filling the first container, and gives all
 * panels the same click handler. The comparer reads its list once, when constructed, and
 * afterwards only looks names up.
 */
#include "developer/cheats/CheatCommandInitializer.h"

#include <limits>

#include "core/Json.h"
#include "developer/cheats/CheatCommandPanel.h"
#include "engine/types/Reflect.h"

using ButtonType = CheatCommandButton::ButtonType;

namespace {
// The type is a word from ButtonTypes, not the enum's name: "Input" stands for InputNumber.
struct ButtonDefine {
    std::string type, text, command, message;
    bool disabled = false;
    REFLECTED
};

constexpr std::pair<std::string_view, ButtonType> ButtonTypes[] = {
    {"Parent", ButtonType::ParentMenu}, {"Push", ButtonType::Push},       {"Toggle", ButtonType::Toggle},
    {"Input", ButtonType::InputNumber}, {"Confirm", ButtonType::Confirm}, {"Page", ButtonType::Page},
    {"Macro", ButtonType::Macro},
};
}

REFLECT(ButtonDefine, type, text, command, message, disabled)

void CheatCommandInitializer::Load(std::span<CheatCommandPanelContainer* const> containers,
                                   const ButtonClicked& buttonClicked) {
    using Column = engine::OrderedMap<std::string, std::vector<ButtonDefine>>;
    const auto columns = Utils::Json::ReadFromFile<std::vector<Column>>("cheat_menu_buttons");
    // Stops at the shorter of the two, so three columns and two containers fill two.
    for (std::size_t i = 0; i < std::min(columns.size(), containers.size()); ++i)
        for (const auto& [name, buttons] : columns[i]) {
            // A name that the container already knows gives back its panel, and the buttons are
            // added behind those there.
            CheatCommandPanel& panel = containers[i]->CreatePanel(name, "");
            panel.ButtonClicked.Set(buttonClicked);
            // A button whose type isn't in ButtonTypes is left out without a word.
            for (const ButtonDefine& button : buttons)
                for (const auto& [word, type] : ButtonTypes)
                    if (word == button.type)
                        panel.AddButton(type, button.text, button.command, button.message, button.disabled);
        }
}

CheatItemCategoryNameComparer::CheatItemCategoryNameComparer() {
    const auto names = Utils::Json::ReadFromFile<std::vector<std::string>>("cheat_item_categories_for_sort");
    for (std::size_t i = 0; i < names.size(); ++i)
        _weights[names[i]] = static_cast<int>(i);
}

int CheatItemCategoryNameComparer::WeightOf(const std::string& category) const {
    // Listed names weigh 0, 1, 2 and so on. The unlisted ones share the largest int, so this
    // weight gives no order among them.
    return _weights.Get(category, std::numeric_limits<int>::max());
}
