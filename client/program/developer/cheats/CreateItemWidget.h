#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"

namespace Yaml {
struct Prototype;
}
namespace engine::ui {
class TextInput;
}
class IntSelector;
class KInfiniteScrollView;
class Selectable;
class SelectableWidget;

// Finds items by a part of their name or id, and has the server make them.
class CreateItemWidget : public engine::Component {
public:
    void FilterItem(std::string_view text);

    void OnEnable() override;

    REFLECTED_COMPONENT(CreateItemWidget)

private:
    void Init();
    void RefreshItems();
    void OnClickItemNode(int index);

    engine::Ref<engine::ui::TextInput> _searchInput;
    engine::Ref<Selectable> _clearButton;
    engine::Ref<KInfiniteScrollView> _items;
    engine::Ref<IntSelector> _intSelector;
    std::vector<std::pair<std::string, const Yaml::Prototype*>> _prototypes;  // by name
    std::vector<std::size_t> _filteredList;                                   // places in it
    std::shared_ptr<const void> _table;                                       // which owns them
    std::string _filterName;
    std::function<void()> _showList;  // of the list's view
    std::function<int(const SelectableWidget&)> _indexOf;
};
