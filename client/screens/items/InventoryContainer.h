#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "items/Inventory.h"
#include "items/ItemUtil.h"
#include "items/UseType.h"
#include "items/icons/ItemList.h"

class InventoryActionButtons;
class InventoryMenuBar;
class ItemInfoContainer;
class KScrollView;
class SelectableButton;
class UITitleWidget;

// The view of an inventory: the items of the player's bag, or of what he looks into beside it, what is to know about
// the one that he picked, and what he can do with those that he selected.
class InventoryContainer : public engine::Component {
public:
    using Inventory = Logic::Item::Inventory;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    using UseType = Logic::Item::UseType;

    void SetInventoryMode(Inventory::InventoryMode mode);
    void MultiselectMode(bool enable);
    bool IsMultiselect() const { return _itemList->IsMultiSelectMode(); }
    void Refresh() { _isDirty = true; }  // with the next frame
    bool OnClose();                      // false when it took one step back itself

    ::ItemList& List() const { return *_itemList; }
    InventoryActionButtons& Buttons() const { return *_actionButtons; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(InventoryContainer)

private:
    // What is shown.
    void LateRefresh();
    Inventory* GetInventory(int tab) const;
    Inventory* GetCurrentInventory() const { return GetInventory(_selectedTab); }
    std::string GetCurrentCategory() const;
    bool HasOther() const { return _other != nullptr; }
    void RequestContents();
    void UpdateInventorySize();
    void UpdateTabList();
    void UpdateItemList();
    void FollowSection();
    void UpdateSelectedItemCount();
    void OnTabSelect(int index);
    void OnSortItemList(Logic::Item::Util::SortOption option, bool descending);

    // Only some categories of items, or those with all of some tags.
    bool IsFilterApplied() const { return !_categoryFilters.empty() || !_tagFilters.empty(); }
    bool PassesFilter(const Logic::Item::ItemData& item) const;
    void OnFilterItem();
    void ApplyFilter(std::set<std::string> categories, std::set<std::string> tags);

    // What is selected.
    void OnUpdateSelectItem();
    void CheckValidItemInfo();
    void MakeRoomForInfo(bool isNeeded);
    void ShowItemInfo(const ItemPtr& item);
    void OnLongPress(const ItemPtr& item);
    void OnSelectAllItem();
    bool GetSelectedItemsLockState() const;

    // What is done with it: see InventoryActions.cpp.
    std::vector<UseType> GetUsableActions() const;
    std::string UseTypeToString(UseType type) const;
    void ItemAction(UseType type, const ItemDataList& items);
    void DoTakeOut(const ItemDataList& items);
    void PutIn(const ItemDataList& items);
    void PlaceBuilding(const ItemPtr& item);
    void DoPutIn(const ItemDataList& movableItems, std::size_t totalCount);
    void ChooseSection(bool hasBag, const ItemDataList& items, std::vector<std::string> except,
                       std::function<void(const std::string* section)> onSelect) const;
    std::string TargetInventoryName() const;  // empty for who is not in view
    static void DisplayPutInMessage(const ItemDataList& movableItems, std::size_t originalItemsCount);
    void DoTaming(const ItemPtr& reinItem);
    void AskDropSelectItem();
    void OnLockItem();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<KScrollView> _tabList;
    engine::Ref<SelectableButton> _warehouseTabAddBtn;
    engine::Ref<SelectableButton> _warehouseTabConfigBtn;
    engine::Ref<ItemInfoContainer> _itemInfo;
    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<SelectableButton> _multiselectButton;
    engine::Ref<InventoryActionButtons> _actionButtons;
    engine::Ref<InventoryMenuBar> _menuBar;
    engine::Ref<::ItemList> _itemList;
    engine::Ref<engine::ui::Sprite> _inventorySizeIcon;
    engine::Ref<engine::ui::Label> _textInventorySize;
    std::string _rearrangeSound;

    int _selectedTab = -1;  // 0 is the bag, then come the other inventory or the sections of a warehouse
    int _prevSelectedTab = -1;
    Inventory* _player = nullptr;
    Inventory* _other = nullptr;  // null when the player looks into nothing else
    Inventory::InventoryMode _inventoryMode = Inventory::InventoryMode::Normal;
    std::set<std::string> _categoryFilters;  // of the market
    std::set<std::string> _tagFilters;
    bool _isDirty = false;
};
