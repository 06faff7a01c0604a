#pragma once

#include <vector>

#include "buildings/kinds/ModularAddons.h"
#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

class Selectable;

// The doors, windows and ornaments in the player's bag, a page at a time. He drags them out onto his house.
class ArtifactAddonSelector : public engine::ui::Widget {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    engine::Signal<const ModularAddon&> AddonSelected;      // dragged out
    engine::Signal<const ItemPtr&, bool> AddonItemTouched;  // pressed, or let go; then it may be null

    void ResetAddonList();
    void ShowAddonItemPage(int page);
    void FitToScreen() { ShowAddonItemPage(_currentPage); }
    // While the house is arranged, nothing changes in the bag: the strip remembers what is on the house, and what came
    // from there.
    void PlacedAddon(const ItemPtr& item);
    void RemovedAddon(const ItemPtr& item);
    engine::Vec3 GetItemPosition(const ItemPtr& item) const;  // of the interface: where it is, or will be

    const std::vector<ItemPtr>& CurrentPage() const { return _currentPageList; }

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactAddonSelector)

private:
    void CalcItemCountPerPage();
    std::vector<ItemPtr> VisibleItems() const;
    void OnDragAddonItem(Widget& node);
    void OnTouchAddonItem(const Widget& node, bool isDown);

    engine::Ref<Widget> _itemBase;
    ListObjectPool<Widget> _addonItems;
    engine::Ref<Selectable> _nextButton;
    engine::Ref<Selectable> _prevButton;
    engine::Ref<engine::SceneObject> _noData;

    std::vector<ItemPtr> _addonList;    // in the bag when it was opened
    std::vector<ItemPtr> _removedList;  // from the house
    std::vector<ItemPtr> _usedList;     // of those in the bag, on the house now
    std::vector<ItemPtr> _currentPageList;
    int _pageItemCount = 1;
    int _itemMargin = 0;
    int _currentPage = 0;
    ItemPtr _selectedItem;
};
