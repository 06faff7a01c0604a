/*
 * A cheat page that puts up buildings. It lists the blueprints, offers options for the selected
 * one, opens the building grid at the chosen size, and sends one cheat per copy from the callback
 * it gives to the grid. Blueprints and entries are filled in the same order, so one index serves
 * both. Options are read back by row number, so the rows added in OnSelect have to match those
 * read in OnAction and ChosenLooks.
 */
#include "buildings/Blueprint.h"
#include "buildings/BuildGridGroup.h"
#include "buildings/BuildLocator.h"
#include "core/StringExtensions.h"
#include "crafting/RecipeSystem.h"
#include "developer/cheats/CheatPages.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "ui/UIManager.h"

using engine::Concat;
using Utils::Extensions::ToInt;

REFLECT_COMPONENT(BuildCheatWidget, CheatPage, FIELDS(), CALLS())

namespace {
// Counts from 1, so 3 gives "1", "2", "3", and a last below 1 gives an empty list.
std::vector<std::string> Numbers(int last) {
    std::vector<std::string> numbers;
    for (int i = 1; i <= last; ++i)
        numbers.push_back(std::to_string(i));
    return numbers;
}
}

void BuildCheatWidget::OnInit() {
    constexpr int UsualLevel = 30;
    SetLevel(UsualLevel);
    SetAction("건설");
    std::vector<Entry> entries;
    for (const auto& category : RecipeSystem::Instance().BlueprintContainer().Categories())
        for (const auto& blueprint : category->Items) {
            _blueprints.push_back(blueprint);
            entries.push_back(
                {.Name = blueprint->Name, .Icon = blueprint->Icon.empty() ? blueprint->ArtifactIcon : blueprint->Icon});
        }
    ShowEntries(entries);
}

void BuildCheatWidget::OnFilter(const std::string& keyword) {
    ShowOnly([&](int index) {
        // The search minds upper and lower case, and an empty keyword keeps every blueprint.
        return _blueprints[static_cast<std::size_t>(index)]->Name.find(keyword) != std::string::npos;
    });
}

void BuildCheatWidget::OnSelect(int index) {
    _selectedIndex = index;
    Mark(index);
    const Building::Blueprint& blueprint = *_blueprints[static_cast<std::size_t>(index)];
    ShowTitle(blueprint.Name);
    BeginOptions();
    // Row 0 is durability and row 1 the count. Sizes, if variable, take rows 2 and 3, and the
    // looks follow.
    AddOption("내구도", {"일반", "영구"});
    AddOption("개수", {"1", "2 X 2", "3 X 3", "4 X 4"});
    if (blueprint.IsSizeVariable) {
        // The blueprint's own size is the largest that can be chosen.
        AddOption("X 크기", Numbers(blueprint.Size.x));
        AddOption("Y 크기", Numbers(blueprint.Size.y));
    }
    for (const auto& slot : blueprint.Slots)
        if (slot->Looks.size() > 1) {
            std::vector<std::string> names;
            for (const auto& [key, look] : slot->Looks)
                names.push_back(Concat(key == "default" ? "(기본) " : "", look.name));
            AddOption(slot->Name, names);
        }
    EndOptions();
}

std::vector<std::string> BuildCheatWidget::ChosenLooks() const {
    const Building::Blueprint& blueprint = *_blueprints[static_cast<std::size_t>(_selectedIndex)];
    std::vector<std::string> looks;
    // Looks start after the fixed rows. The row moves on only for slots with more than one look,
    // the same test as in OnSelect: with a variable size and slots of 1, 3 and 2 looks, the second
    // slot reads row 4 and the third row 5.
    int row = blueprint.IsSizeVariable ? 4 : 2;
    for (const auto& slot : blueprint.Slots)
        if (slot->Looks.size() > 1)
            looks.push_back(Concat(slot->Id, ':', (slot->Looks.begin() + OptionIndex(row++))->first));
    return looks;
}

std::string BuildCheatWidget::CheatOf(int entityType, const std::vector<std::string>& looks, const Site& site,
                                      bool isImmortal, int level) {
    // Type 12 with the look "wall:stone" becomes "immortal prop 12 wall:stone rotation:1
    // position:10,20 size:2,3 level:30".
    std::string cheat = Concat(isImmortal ? "immortal " : "", "prop ", entityType);
    for (const std::string& look : looks)
        cheat += Concat(' ', look);
    return Concat(cheat, " rotation:", site.Rotation, " position:", site.Position.x, ',', site.Position.y,
                  " size:", site.Size.x, ',', site.Size.y, " level:", level);
}

void BuildCheatWidget::OnAction() {
    if (_selectedIndex < 0)
        return;
    const auto& chosen = _blueprints[static_cast<std::size_t>(_selectedIndex)];
    const Building::Blueprint& blueprint = *chosen;
    const bool isImmortal = OptionIndex(0) != 0;
    // The count goes for both directions: index 2 is "3 X 3", so a building of 2 by 1 needs a grid
    // of 6 by 3.
    const int count = OptionIndex(1) + 1;
    const Point2 size = blueprint.IsSizeVariable ? Point2(ToInt(OptionText(2)), ToInt(OptionText(3))) : blueprint.Size;
    const Point2 totalSize = size * count;
    // The choices are copied into the callback, so selecting something else meanwhile doesn't
    // change them. Level() is read only when the callback runs, through this, so the widget must
    // still exist then.
    UIManager::FindScript<BuildGridGroup>()->Open(
        chosen, totalSize, [this, type = blueprint.EntityType, looks = ChosenLooks(), size, totalSize, isImmortal] {
            const BuildLocator& locator = *BuildLocator::Instance();
            // Steps by the size of one building: 6 by 3 with a size of 2 by 1 gives x 0, 2, 4 and
            // y 0, 1, 2, which makes nine messages.
            for (int x = 0; x < totalSize.x; x += size.x)
                for (int y = 0; y < totalSize.y; y += size.y)
                    Connections::Frontend().Send(Messages::Cheat{CheatOf(
                        type, looks,
                        {locator.WorldTilePos() + Point2(x, y), static_cast<int>(locator.PlacedRotation()), size},
                        isImmortal, Level())});
        });
}
