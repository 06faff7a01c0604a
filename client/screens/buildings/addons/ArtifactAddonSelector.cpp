/*
 * Shows the addons that can be put on a house as pages of icons, and reports presses and drags on
 * them. ResetAddonList takes a snapshot of the bag; PlacedAddon and RemovedAddon then adjust two
 * side lists, and VisibleItems combines the three. Each change ends in ShowAddonItemPage, which
 * measures the strip, clamps the page and fills the pooled nodes. Touch handlers find their item
 * through the node's index in the page shown last.
 */
#include "buildings/addons/ArtifactAddonSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TouchHandler.h"
#include "items/InventorySystem.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(ArtifactAddonSelector, engine::ui::Widget, FIELDS(_itemBase, _nextButton, _prevButton, _noData),
                  CALLS())

using engine::Vec3;
using engine::ui::EventListener;

namespace {
bool Contains(const std::vector<Logic::Item::ItemPtr>& list, const Logic::Item::ItemPtr& item) {
    return std::ranges::count(list, item) > 0;
}
}

void ArtifactAddonSelector::OnCreate() {
    Widget::OnCreate();
    _addonItems.SetBase(_itemBase.Get());
    // Handlers are tied to the node, not to an item: nodes are reused from page to page, so the
    // item is looked up when the touch comes.
    _addonItems.Init([this](Widget& node) {
        EventListener& touches = EventListener::Get(node.Object());
        touches.Dragged.Add(*this, [this, &node](auto*, engine::Vec2) { OnDragAddonItem(node); });
        touches.Pressed.Add(*this, [this, &node](auto*, bool isDown) { OnTouchAddonItem(node, isDown); });
    });
    _nextButton->Clicked.Add(*this, [this] { ShowAddonItemPage(_currentPage + 1); });
    _prevButton->Clicked.Add(*this, [this] { ShowAddonItemPage(_currentPage - 1); });
}

// As many as fit, spread over the whole width.
void ArtifactAddonSelector::CalcItemCountPerPage() {
    constexpr int LeastMargin = 5;
    const int width = _addonItems.Parent()->Get<Widget>()->Width();
    const int node = _itemBase->Width();
    // A row of n nodes needs n - 1 margins, hence the margin added on both sides of the division.
    // With a width of 500 and nodes of 90 this gives 505 / 95 = 5 nodes, and the 50 units left
    // over become four margins of 12. A strip narrower than one node still gets one, which also
    // keeps later divisions by this count from failing.
    _pageItemCount = std::max(1, (width + LeastMargin) / (node + LeastMargin));
    _itemMargin = _pageItemCount > 1 ? (width - _pageItemCount * node) / (_pageItemCount - 1) : 0;
}

void ArtifactAddonSelector::ResetAddonList() {
    _addonList.clear();
    _removedList.clear();
    _usedList.clear();
    _selectedItem = nullptr;
    for (const ItemPtr& item : InventorySystem::Instance().PlayerInventory().Items)
        if (std::ranges::count(item->Tags, "add_on", &Logic::Item::TagData::Group))
            _addonList.push_back(item);
    ShowAddonItemPage(0);
}

std::vector<ArtifactAddonSelector::ItemPtr> ArtifactAddonSelector::VisibleItems() const {
    std::vector<ItemPtr> items;
    // Items back from the house stand at the end, in the order they came. GetItemPosition counts
    // on this same order.
    std::ranges::copy_if(_addonList, std::back_inserter(items),
                         [this](const ItemPtr& item) { return !Contains(_usedList, item); });
    items.insert(items.end(), _removedList.begin(), _removedList.end());
    return items;
}

void ArtifactAddonSelector::ShowAddonItemPage(int page) {
    CalcItemCountPerPage();
    const std::vector<ItemPtr> items = VisibleItems();
    const int count = static_cast<int>(items.size());
    const int lastPage = std::max(0, (count - 1) / _pageItemCount);
    // The page asked for may no longer exist. With six items, five to a page, placing one while
    // page 1 is open leaves five, so lastPage becomes 0 and the strip falls back to page 0.
    _currentPage = std::clamp(page, 0, lastPage);
    const int first = _currentPage * _pageItemCount;
    _currentPageList.assign(items.begin() + first, items.begin() + std::min(first + _pageItemCount, count));

    std::vector<Widget*> nodes;
    _addonItems.BeginLoad();
    for (const ItemPtr& item : _currentPageList) {
        Widget* node = nodes.emplace_back(_addonItems.GetNext());
        node->Object().GetInChildren<ItemIconTex>(true)->SetIcon(*item);
    }
    _addonItems.EndLoad();
    UIUtility::WidgetsReposition(nodes, *_addonItems.Parent()->Get<Widget>(), {1, 0, 0}, _itemMargin);
    _prevButton->Object().SetActive(_currentPage > 0);
    _nextButton->Object().SetActive(_currentPage < lastPage);
    _noData->SetActive(items.empty());
}

void ArtifactAddonSelector::PlacedAddon(const ItemPtr& item) {
    // An item that came from the house just leaves _removedList again. One from the bag stays in
    // _addonList and is hidden through _usedList, so it gets its old place back when it is taken
    // off.
    if (std::erase(_removedList, item) == 0 && Contains(_addonList, item) && !Contains(_usedList, item))
        _usedList.push_back(item);
    ShowAddonItemPage(_currentPage);
}

void ArtifactAddonSelector::RemovedAddon(const ItemPtr& item) {
    // The mirror of PlacedAddon: an item of the bag is only unhidden, and one that was on the
    // house from the start is appended once.
    if (std::erase(_usedList, item) == 0 && !Contains(_removedList, item) && !Contains(_addonList, item))
        _removedList.push_back(item);
    ShowAddonItemPage(_currentPage);
}

Vec3 ArtifactAddonSelector::GetItemPosition(const ItemPtr& item) const {
    std::vector<ItemPtr> all = _addonList;
    all.insert(all.end(), _removedList.begin(), _removedList.end());
    // Counts the visible items before this one. An item on the house gets the place it will return
    // to; one that is in neither list gets the place after the last, where RemovedAddon will
    // append it.
    const auto place =
        static_cast<int>(std::count_if(all.begin(), std::ranges::find(all, item),
                                       [this](const ItemPtr& other) { return !Contains(_usedList, other); }));
    // Places on other pages end up just outside the strip. With five to a page and page 1 open,
    // place 3 gives -2, clamped to -1, and place 12 gives 7, clamped to 5.
    const int column = std::clamp(place - _currentPage * _pageItemCount, -1, _pageItemCount);
    const Vec3 first = UIUtility::GetPosition(*_addonItems.Parent()->Get<Widget>(), {0, 0.5f});
    const Vec3 inStrip(
        static_cast<float>(_itemBase->Width()) * 0.5f + static_cast<float>(column * (_itemBase->Width() + _itemMargin)),
        0, 0);
    return UIUtility::ToRootPosition(*_addonItems.Parent()->Parent(), first + inStrip);
}

void ArtifactAddonSelector::OnDragAddonItem(Widget& node) {
    const int index = _addonItems.IndexOf(&node);
    // Drag events repeat while the finger moves; _selectedItem lets the first one through and
    // stops the rest until release.
    if (_selectedItem || index < 0 || index >= std::ssize(_currentPageList))
        return;
    _selectedItem = _currentPageList[static_cast<std::size_t>(index)];
    AddonSelected({.Index = -1,
                   .ModelKey = _selectedItem->GetStringAttribute("add_on_model_key"),
                   .Type = ModularAddon::GetAddOnType(*_selectedItem),
                   .Item = _selectedItem});
}

void ArtifactAddonSelector::OnTouchAddonItem(const Widget& node, bool isDown) {
    // A release reports the dragged item, or null after a mere press. The exchange clears the
    // selection before the listeners run.
    if (!isDown)
        return AddonItemTouched(std::exchange(_selectedItem, nullptr), false);
    _selectedItem = nullptr;
    const int index = _addonItems.IndexOf(&node);
    if (index >= 0 && index < std::ssize(_currentPageList))
        AddonItemTouched(_currentPageList[static_cast<std::size_t>(index)], true);
}
