#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "items/icons/ItemIcon.h"
#include "uikit/scroll/EmptyBoxScrollView.h"

namespace Logic::Item {
class IItemEvaluator;
}
class ScrollViewGridBackground;

// A grid of items that scrolls. Each takes as many cells as its size, where it fits first. It keeps what the player
// selected, in the order in which he did, also when it is filled anew.
//
//   _itemList->SetItemList({.List = &inventory.Items, .Predicate = [](const ItemData& item) { ... }});
class ItemList : public EmptyBoxScrollView {
public:
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;

    static constexpr int DefaultIconSize = 111;  // about as wide is a cell

    // One source of items. Several follow each other.
    struct SetStruct {
        const ItemDataList* List = nullptr;
        std::function<void(ItemIcon&)> OnInit = {};                          // may change the cell
        std::function<bool(const ItemData&)> Predicate = {};                 // which of them are shown
        std::function<int(const ItemData&, const ItemData&)> Comparer = {};  // in which order
    };
    void SetItemList(std::span<const SetStruct> structs);
    void SetItemList(const SetStruct& source) { SetItemList(std::span(&source, 1)); }

    engine::Signal<> OnUpdateSelectItem;
    engine::Signal<> OnChangeItemList;
    engine::Signal<const ItemPtr&> OnLongPress;

    bool EquipmentsSelectable = false;  // what the player wears
    bool FixedIconSize = false;         // every item takes one cell

    // The selection. Without a limit (-1) it takes any number; above it, the oldest go.
    int SelectableCount() const { return _selectableCount; }
    void SetSelectableCount(int count) { _selectableCount = count; }
    bool IsMultiSelectMode() const { return _selectableCount == -1; }
    const ItemDataList& SelectedList() const { return _selectedList; }
    ItemPtr LastSelectedItem() const { return _selectedList.empty() ? nullptr : _selectedList.back(); }
    ItemPtr LastClickedItem;
    bool IsAllItemsSelected() const { return _selectedList.size() == _list.size(); }
    void SelectItem(std::string_view id, bool sendEvent, bool scrollTo);  // or takes it back
    void SelectItemIcon(ItemIcon& icon, bool sendEvent, bool scrollTo);
    void SelectSimillarItems(std::string_view prototypeId);
    void SelectAllItems();
    void DeselectSimilarItems(std::string_view prototypeId);
    void DeselectAllItems(bool sendEvent);
    void SetMultiIconMode(ItemIcon::MultiIconMode mode);

    int Count() const { return static_cast<int>(_list.size()); }
    const ItemDataList& Items() const { return _list; }
    int UsableCount() const;
    const std::vector<ItemIcon*>& Icons() const { return _icons; }  // as the items
    ItemIcon* FindIcon(std::string_view id) const;
    ItemIcon* FindIcon(const Logic::Item::IItemEvaluator* evaluator) const;  // the first one for null
    ItemIcon* GetFirstSelectableEnabledItemOrNull() const;
    int SelectedIndexOf(std::string_view id) const;

    float Size() override { return _cellSize; }
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ItemList)

protected:
    int GetNodeCount() override { return _rowCount; }
    float OnUpdateLayout(bool instant) override;
    void OnUpdateViewSize() override;

private:
    ItemIcon& TakeIcon();
    void AddHandlers(ItemIcon& icon);
    void Rest(ItemIcon& icon);
    template <class Test>
    void SelectAllThat(Test test);
    void CutSelectedItemsExceededLimit(bool removeFromLast);
    void UpdateSelectedItems(bool isScrollToItem);
    void Drag(ItemIcon& icon, engine::Vec2 delta);
    engine::Vec3 ItemIndextoPosition(Point2 pos) const;
    void Pack();

    engine::Ref<ItemIcon> _icon;  // the pattern of the cells
    engine::Ref<ScrollViewGridBackground> _background;
    int _selectableCount = 1;
    ItemIcon::MultiIconMode _multiIconMode = ItemIcon::MultiIconMode::Check;

    ItemDataList _list;
    ItemDataList _selectedList;
    std::vector<ItemIcon*> _icons;
    std::vector<ItemIcon*> _pool;
    std::string _moveToId;

    engine::Vec3 _topLeftPos{0};
    int _columnSize = 1;
    float _cellSize = DefaultIconSize;
    int _rowCount = 0;
    int _enabledFrame = -1;

    // Of the touch that is under way.
    bool _iconDragFlag = false;
    bool _isLongPress = false;
    bool _isMultiSelectDrag = false;
};
