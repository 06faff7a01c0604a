/*
 * Lists the item prototypes that match a search and asks the server to make the one clicked. The
 * first showing with design data loads and sorts the prototypes and ties the controls to their
 * handlers; each showing then starts with an empty search. A search collects the indices of
 * matching prototypes, and the scroll view shows them. A click goes the same way back, from the
 * row through the index to the prototype's id, which is sent with the chosen amount.
 */
#include "developer/cheats/CreateItemWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "gamedata/Prototypes.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "ui/UIManager.h"
#include "uikit/IntSelector.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

using engine::Concat;

REFLECT_COMPONENT(CreateItemWidget, engine::Component, FIELDS(_searchInput, _clearButton, _items, _intSelector),
                  CALLS())

void CreateItemWidget::OnEnable() {
    Init();
    FilterItem("");
}

void CreateItemWidget::Init() {
    constexpr int Highest = 60;
    const auto table = Yaml::PrototypeYaml::Instance();
    if (_table || !table)  // without design data, the next showing tries again
        return;
    // Keeps the table alive, since _prototypes points into its rows, and marks the setup as done.
    _table = table;
    _intSelector->Set(Highest, 1, Highest);
    for (const auto& [id, rows] : *table)
        if (!rows.empty())
            _prototypes.emplace_back(id, &rows.front());
    // Must come before the first filtering, because the filtered list stores indices into this
    // order.
    std::ranges::sort(_prototypes, {}, [](const auto& entry) -> const std::string& { return entry.second->Name; });
    auto& view = _items->Initialize<std::size_t, SelectableWidget>(
        [this](SelectableWidget& node, std::size_t at) {
            const auto& [id, item] = _prototypes[at];
            node.Object().FindBelow("Text")->Get<engine::ui::Label>()->SetText(
                Concat(item->Name, " [Lv.", item->MinLevel, '~', item->MaxLevel, ']'));
        },
        [this](SelectableWidget& node) {
            // The row is looked up at the click and not stored here, as the node may show another
            // item by then.
            node.Clicked.Add(*this, [this, &node] { OnClickItemNode(_indexOf(node)); });
        });
    _indexOf = [&view](const SelectableWidget& node) { return view.IndexOf(node); };
    _showList = [this, &view] { view.SetList(_filteredList); };
    _searchInput->Submitted.Add(*this, [this] { FilterItem(std::string(_searchInput->Value())); });
    _clearButton->Clicked.Add(*this, [this] { FilterItem(""); });
}

void CreateItemWidget::FilterItem(std::string_view text) {
    _filterName = text;
    _searchInput->SetValue(text);
    RefreshItems();
}

void CreateItemWidget::RefreshItems() {
    _filteredList.clear();
    // An empty search matches nothing, so the list stays empty until something is typed. Upper and
    // lower case count as different.
    for (std::size_t i = 0; i < _prototypes.size() && !_filterName.empty(); ++i)
        if (_prototypes[i].second->Name.find(_filterName) != std::string::npos ||
            _prototypes[i].first.find(_filterName) != std::string::npos)
            _filteredList.push_back(i);
    // Until Init has succeeded there is no view to fill.
    if (!_showList)
        return;
    _showList();
    _items->ResetPosition();
}

void CreateItemWidget::OnClickItemNode(int index) {
    if (index < 0)
        return;
    // Two steps: if the search matched places 4 and 9, row 1 gives 9, and _prototypes[9] holds the
    // id.
    const std::string& id = _prototypes[_filteredList[static_cast<std::size_t>(index)]].first;
    Connections::Frontend()
        .Send(Messages::Cheat{Concat("it ", id, ' ', _intSelector->Value())})
        .On<Messages::Info>([](const Messages::Info& info) { UIManager::SystemMsg(info.Text, 3); });
}
