/*
 * Turns a chosen grid entry and its options into cheat requests to the frontend connection, for
 * gathering, the market and animals. The gathering and animal pages rebuild the grid on each
 * filter and record the shown ids in the same order, so that a clicked position leads back to an
 * id. The market page has no filter and works with the position itself. Gathering and market data
 * arrive in replies, while animals come from the game data at hand.
 */
#include "developer/cheats/CheatPages.h"

#include <algorithm>

#include "developer/cheats/CheatCommandInitializer.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "messages/items/Gathering.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "settings/SettingControls.h"

using engine::Concat;

REFLECT_COMPONENT(GatheringCheatWidget, CheatPage, FIELDS(), CALLS())
REFLECT_COMPONENT(MarketCheatWidget, CheatPage, FIELDS(), CALLS())
REFLECT_COMPONENT(AnimalCheatWidget, CheatPage, FIELDS(), CALLS())

namespace {
// Both ends are included, and the list is empty if last is below first. With first at 0 the index
// of an option is also its number, which the OnAction methods count on.
std::vector<std::string> Numbers(int first, int last) {
    std::vector<std::string> numbers;
    for (int i = first; i <= last; ++i)
        numbers.push_back(std::to_string(i));
    return numbers;
}

// Case matters, and the keyword may stand anywhere in the name. An empty keyword lets every name
// through, which is how the pages show their full list.
bool Matches(const std::string& name, const std::string& keyword) {
    return keyword.empty() || name.find(keyword) != std::string::npos;
}
}

// Gathering.

void GatheringCheatWidget::OnInit() {
    constexpr int Highest = 60;
    SetLevel(Highest);
    SetAction("채집");
    // The handler is in place before the request goes out, so the reply finds it.
    Connections::Frontend().On<Messages::Tool_Collectibles>(*this, &GatheringCheatWidget::OnTool_CollectiblesMsg);
    Connections::Frontend().Send(Messages::Tool_Collectibles{});
}

void GatheringCheatWidget::OnTool_CollectiblesMsg(const Messages::Tool_Collectibles& message) {
    // The first list that has entries is kept for good. Later messages would otherwise rebuild the
    // grid and drop the user's filter and choice.
    if (!_collectibles.empty())
        return;
    const CheatItemCategoryNameComparer order;
    auto sorted = message.Collectibles;
    // Stable, so names of equal weight stay in the order of the message.
    std::ranges::stable_sort(sorted, {}, [&](const auto& entry) { return order.WeightOf(entry.Item2); });
    for (const auto& [id, name] : sorted)
        _collectibles[id] = name;
    OnFilter("");
}

void GatheringCheatWidget::OnFilter(const std::string& keyword) {
    std::vector<Entry> entries;
    _shownIds.clear();
    for (const auto& [id, name] : _collectibles)
        if (Matches(name, keyword)) {
            entries.push_back({.Id = id, .Name = name});
            _shownIds.push_back(id);
        }
    ShowEntries(entries);
    // The generators and the option rows are emptied together, because OnAction looks up a
    // generator by its row.
    _currentCollectibleInfo.clear();
    BeginOptions();
    EndOptions();
}

void GatheringCheatWidget::OnSelect(int index) {
    Mark(index);
    _currentCollectibleId = _shownIds[static_cast<std::size_t>(index)];
    // The options depend on the collectible's generators, which have to be asked for.
    // OnCollectible adds the rows when the reply is there.
    Connections::Frontend()
        .Send(Messages::Cheat{Concat("collectible ", _currentCollectibleId)})
        .On<Messages::Collectible>(*this, &GatheringCheatWidget::OnCollectible);
}

void GatheringCheatWidget::OnCollectible(const Messages::Collectible& message) {
    constexpr int Most = 5;
    _currentCollectibleInfo = message.Generators;
    ShowTitle(_collectibles.Get(message.CollectibleId.value_or(""), "???"));
    BeginOptions();
    // One row for each generator in the same order, offering 0 to 5 runs.
    for (const Messages::Generator& generator : _currentCollectibleInfo)
        AddOption(generator.Name, Numbers(0, Most));
    EndOptions();
}

void GatheringCheatWidget::OnAction() {
    // The level is joined to the id, so "x" at level 60 is sent as "x:60". Rows set to 2, 0 and 1
    // then send three messages: two for the first generator and one for the third.
    const std::string collectible = Concat(_currentCollectibleId, ':', Level());
    for (int i = 0; i < OptionCount(); ++i)
        for (int times = OptionIndex(i); times > 0; --times)
            Connections::Frontend().Send(
                Messages::Tool_Collect{collectible, _currentCollectibleInfo[static_cast<std::size_t>(i)].Id});
}

// The market.

void MarketCheatWidget::OnInit() {
    SetAction("적용");
    ShowTitle("만료 기한");
    // The order of the rows is days, hours, minutes, seconds. OnAction reads them by these
    // positions, so both must change together.
    BeginOptions();
    AddOption("일", Numbers(0, 30));
    AddOption("시", Numbers(0, 23));
    AddOption("분", Numbers(0, 59));
    AddOption("초", Numbers(0, 59)).MoveIndex(1);
    EndOptions();
}

void MarketCheatWidget::OnEnable() {
    // The grid is emptied and the choice dropped each time the page is enabled, since a position
    // in the former list may mean another product in the one now asked for.
    ShowEntries({});
    _targetIndex = -1;
    Connections::Frontend()
        .Send(Messages::Cheat{"list products"})
        .On<Messages::Info>(*this, [this](const Messages::Info& info) { UpdateProducts(info.Text); });
}

// Lines of three words: one that does not matter, the id, and the name, which may have more words.
void MarketCheatWidget::UpdateProducts(std::string_view list) {
    std::vector<Entry> entries;
    while (!list.empty()) {
        const std::string_view line = list.substr(0, list.find('\n'));
        // Takes the line break along with the line. The last line may have none, and the minimum
        // keeps the cut within the text.
        list.remove_prefix(std::min(line.size() + 1, list.size()));
        const std::size_t id = line.find(' ');
        // The first miss is carried over, because npos + 1 would wrap to 0 and search from the
        // start again. The line "x 17 Iron axe" gives the id "17" and the name "Iron axe"; one
        // with fewer than two spaces is skipped.
        const std::size_t name = id == line.npos ? id : line.find(' ', id + 1);
        if (name != line.npos)
            entries.push_back(
                {.Id = std::string(line.substr(id + 1, name - id - 1)), .Name = std::string(line.substr(name + 1))});
    }
    ShowEntries(entries);
}

void MarketCheatWidget::OnSelect(int index) {
    _targetIndex = index;
    Mark(index);
}

void MarketCheatWidget::OnAction() {
    if (_targetIndex < 0)
        return;
    // One day, 2 hours, 3 minutes and 4 seconds make ((24 + 2) * 60 + 3) * 60 + 4 = 93784. The
    // highest choice, 2678399, fits an int easily.
    const int seconds = ((OptionIndex(0) * 24 + OptionIndex(1)) * 60 + OptionIndex(2)) * 60 + OptionIndex(3);
    // Names the product by its position in the list, not by the id shown in the grid.
    Connections::Frontend().Send(Messages::Cheat{Concat("expire product ", _targetIndex, ' ', seconds)});
}

// Animals.

void AnimalCheatWidget::OnInit() {
    SetAction("소환 (animal_herds.yml에 없는건 안나올 수도 있음)");
    OnFilter("");
}

void AnimalCheatWidget::OnFilter(const std::string& keyword) {
    std::vector<Entry> entries;
    _shownIds.clear();
    // Without animal data the grid is simply empty.
    if (const auto animals = Yaml::AnimalYaml::Instance())
        for (const auto& [id, animal] : *animals)
            if (Matches(animal.Name, keyword)) {
                entries.push_back({std::to_string(id), animal.Name, animal.Portrait});
                _shownIds.push_back(id);
            }
    ShowEntries(entries);
    BeginOptions();
    EndOptions();
}

void AnimalCheatWidget::OnSelect(int index) {
    Mark(index);
    _currentAnimalEntityTypeId = _shownIds[static_cast<std::size_t>(index)];
    ShowTitle(Yaml::AnimalYaml::GetName(_currentAnimalEntityTypeId));
    BeginOptions();
    // All choices have two digits, as OnAction puts them straight behind the type id.
    AddOption("허드 ID(크면 많이 나옴)", {"01", "02", "05", "10", "20", "30"});
    EndOptions();
}

void AnimalCheatWidget::OnAction() {
    // Rows exist only once an animal is chosen, and a new filter removes them, so this also tests
    // for a choice. No space parts the two numbers: type 12 with "05" is sent as "spawn animal
    // herd 1205".
    if (OptionCount() > 0)
        Connections::Frontend().Send(
            Messages::Cheat{Concat("spawn animal herd ", _currentAnimalEntityTypeId, OptionText(0))});
}
