/*
 * Shows the bag and, beside it, the inventory that InventorySystem tracks, as tabs over one shared
 * item list. Events mark the view dirty and OnFrame then runs LateRefresh once, which fetches both
 * inventories afresh, settles the tab, requests contents after a tab change and redraws size, tabs
 * and list. Selection runs separately: the item list reports clicks and list changes, and these
 * decide which item is described and what the buttons and menu bar offer. The tab, mode and
 * filters belong to one opening and are reset when the component is enabled or disabled.
 */
#include "items/InventoryContainer.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Constants.h"
#include "gamedata/Prototypes.h"
#include "items/EquipSystem.h"
#include "items/InventoryFilterPopup.h"
#include "items/InventoryMenuBar.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/WarehouseTabs.h"
#include "items/info/ItemInfo.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(InventoryContainer, engine::Component,
                  FIELDS(_titleWidget, _tabList, _warehouseTabAddBtn, _warehouseTabConfigBtn, _itemInfo,
                         _buttonContainer, _multiselectButton, _actionButtons, _menuBar, _itemList, _inventorySizeIcon,
                         _textInventorySize, _rearrangeSound),
                  CALLS())

using engine::Concat;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::Util;
using InventoryMode = Logic::Item::Inventory::InventoryMode;
using InventoryState = Logic::Item::Inventory::InventoryState;
using InventoryType = Logic::Item::Inventory::InventoryType;

namespace {
// Returns the fallback when the name is empty, as the name of an inventory whose owner is not in
// view is.
std::string NameOr(std::string name, std::string_view otherwise) {
    return name.empty() ? std::string(otherwise) : name;
}
}

// These subscriptions are made once for the life of the component. Those to the inventory and
// equipment systems are made in OnEnable and removed in OnDisable instead, so a hidden view does
// not react to them.
void InventoryContainer::OnCreate() {
    _itemList->EquipmentsSelectable = true;
    _itemList->OnUpdateSelectItem.Add(*this, &InventoryContainer::OnUpdateSelectItem);
    _itemList->OnChangeItemList.Add(*this, &InventoryContainer::CheckValidItemInfo);
    _itemList->OnLongPress.Add(*this, &InventoryContainer::OnLongPress);
    // Turning the screen can change whether the info page may be left out, so the decision is made
    // again with the item described now.
    UIManager::ScreenResized.Add(*this, [this] { MakeRoomForInfo(_itemInfo->Item() != nullptr); });
    _multiselectButton->Clicked.Add(*this, [this] { MultiselectMode(!IsMultiselect()); });
    _menuBar->OnSort.Add(*this, &InventoryContainer::OnSortItemList);
    _menuBar->OnRemove.Add(*this, &InventoryContainer::AskDropSelectItem);
    _menuBar->OnLock.Add(*this, &InventoryContainer::OnLockItem);
    _menuBar->OnSelectAll.Add(*this, &InventoryContainer::OnSelectAllItem);
    _menuBar->OnFilter.Add(*this, &InventoryContainer::OnFilterItem);
    _warehouseTabAddBtn->Clicked.Add(*this, [] { WarehouseTabConfig::AskForNewSection(); });
    _warehouseTabConfigBtn->Clicked.Add(*this, [] {
        if (auto* sections = UIManager::Popup()->Tooltip<WarehouseTabConfig>())
            sections->Show();
    });
    _actionButtons->UseTypeToString = [this](UseType type) { return UseTypeToString(type); };
    _actionButtons->OnUse.Add(*this, [this](UseType type) {
        // The selection is copied, so the action keeps working on the same items even if it
        // changes what is selected in the list.
        if (const ItemDataList selected = _itemList->SelectedList(); !selected.empty())
            ItemAction(type, selected);
    });
    // The click looks up the node's index at that moment, since the index is what OnTabSelect
    // understands as a tab number.
    _tabList->Nodes().Init([this](engine::SceneObject& node) {
        node.Get<Selectable>()->Clicked.Add(*this, [this, &node] { OnTabSelect(_tabList->Nodes().IndexOf(&node)); });
    });
    _buttonContainer->SetActive(false);
}

void InventoryContainer::OnEnable() {
    // With -1 in both, LateRefresh picks the first tab anew, sees it as a change and requests its
    // contents.
    _selectedTab = _prevSelectedTab = -1;
    auto& inventories = InventorySystem::Instance();
    inventories.PlayerInventoryUpdated.Add(*this, &InventoryContainer::Refresh);
    inventories.TrackingInventoryUpdated.Add(*this, &InventoryContainer::Refresh);
    EquipSystem::Instance().EquipmentsUpdated.Add(
        *this, [this] { _actionButtons->UpdateUseButtonAction(GetUsableActions(), _itemList->SelectedList()); });
    // A mode set while the component was inactive was merely stored. Setting it again now applies
    // its selection mode.
    SetInventoryMode(_inventoryMode);
    // Called directly instead of through Refresh, because _player and _other may be null or left
    // from the previous opening until it has run.
    LateRefresh();
}

// The systems are asked for with HasInstance because they may already be gone when the game shuts
// down.
void InventoryContainer::OnDisable() {
    if (InventorySystem::HasInstance()) {
        InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
        InventorySystem::Instance().TrackingInventoryUpdated.Remove(*this);
    }
    if (EquipSystem::HasInstance())
        EquipSystem::Instance().EquipmentsUpdated.Remove(*this);
    // Without this, an opening that names no mode, such as InventoryGroup::OpenAndSelectItem,
    // would inherit the mode of the last one.
    _inventoryMode = InventoryMode::Normal;
    _categoryFilters.clear();
    _tagFilters.clear();
    if (!_itemList)  // the whole window is going
        return;
    MultiselectMode(false);
    // MultiselectMode drops the selection when the mode changes. This covers the single item that
    // was selected without multiselection.
    _itemList->DeselectAllItems(true);
}

void InventoryContainer::OnFrame() {
    // However many updates arrive between two frames, they cost one rebuild.
    if (_isDirty)
        LateRefresh();
}

// While inactive it just stores the mode, and OnEnable applies it. In the modes other than Normal
// the player selects several items from the start.
void InventoryContainer::SetInventoryMode(InventoryMode mode) {
    _inventoryMode = mode;
    if (IsActive())
        MultiselectMode(mode != InventoryMode::Normal);
}

void InventoryContainer::MultiselectMode(bool enable) {
    // Must be read before SetSelectableCount, because IsMultiselect asks the list itself and there
    // is no separate flag here. When the mode stays the same the selection survives, which
    // OnSelectAllItem relies on.
    const bool isChanged = IsMultiselect() != enable;
    _itemList->SetSelectableCount(enable ? -1 : 1);
    _multiselectButton->SetSelected(enable);
    _menuBar->SetSelectAllButtonActive(enable);
    if (isChanged)
        _itemList->DeselectAllItems(true);
    // UpdateSelectedItemCount does nothing outside multiselection, so the plain title has to be
    // restored here.
    if (enable)
        UpdateSelectedItemCount();
    else
        _titleWidget->SetTitle(T::_("가방"));
}

bool InventoryContainer::OnClose() {
    // In Normal mode the first attempt to close ends multiselection and the second closes the
    // window. In the other modes multiselection is part of the mode, so closing goes ahead at
    // once.
    if (_inventoryMode != InventoryMode::Normal || !IsMultiselect())
        return true;
    MultiselectMode(false);
    return false;
}

// --- What is shown

Logic::Item::Inventory* InventoryContainer::GetInventory(int tab) const {
    // The sections of a warehouse all lead to the same _other: tabs 1 and 3 give the same pointer.
    // The result is null before a tab is chosen, or when the tab points beyond the bag and nothing
    // is tracked.
    return tab < 0 ? nullptr : tab == 0 ? _player : _other;
}

std::string InventoryContainer::GetCurrentCategory() const {
    // Tab 1 is section 0. For the bag, 0 - 1 wraps round to the largest size_t, so the bounds test
    // below fails and the result is an empty string.
    const auto section = static_cast<std::size_t>(_selectedTab - 1);
    return _other && section < _other->Categories.size() ? _other->Categories[section].first : std::string();
}

void InventoryContainer::LateRefresh() {
    _isDirty = false;
    auto& inventories = InventorySystem::Instance();
    _player = &inventories.PlayerInventory();
    // An empty owner id means that the player looks into nothing besides his bag.
    _other = inventories.TrackingInventory().OwnerId.empty() ? nullptr : &inventories.TrackingInventory();
    if (_selectedTab == -1) {
        // An exchange with a chest or a pet starts on its contents, but one with a warehouse
        // starts on the bag.
        const bool beginsWithOther =
            _inventoryMode == InventoryMode::Exchange && _other && _other->Type != InventoryType::Warehouse;
        _selectedTab = beginsWithOther ? 1 : 0;
    }
    // Must come before the comparison below: it either moves both tab numbers together, so that
    // nothing is requested, or sets the previous one to -1 to force a request.
    FollowSection();
    // The exchange stores the new tab and returns the old one, so contents are requested once per
    // change and not with each refresh.
    if (std::exchange(_prevSelectedTab, _selectedTab) != _selectedTab)
        RequestContents();
    UpdateInventorySize();
    UpdateTabList();
    UpdateItemList();
    UpdateSelectedItemCount();
}

// The sections of a warehouse can be moved, renamed and removed while the player looks into one.
void InventoryContainer::FollowSection() {
    // While the two tab numbers differ, the player has just chosen another tab and
    // SelectedCategory may still name the old section. Following it then would undo his choice.
    if (!_other || _other->Type != InventoryType::Warehouse || _other->State != InventoryState::Loaded ||
        _selectedTab < 1 || _selectedTab != _prevSelectedTab)
        return;
    const auto& sections = _other->Categories;
    const auto shown =
        std::ranges::find(sections, _other->SelectedCategory.value_or(""), &std::pair<std::string, int>::first);
    if (shown != sections.end()) {
        // The section is found by name and its tab follows it. If it was on tab 3 and the section
        // before it is removed, it is now at index 1, so both numbers become 2 and its contents
        // need no new request.
        _selectedTab = _prevSelectedTab = static_cast<int>(shown - sections.begin()) + 1;
        return;
    }
    // The name is gone, so the view stays at the same place or falls back to the last section: tab
    // 4 with three sections left becomes 3. With none left it becomes 0, the bag.
    _selectedTab = std::min(_selectedTab, static_cast<int>(sections.size()));
    // Makes LateRefresh request the section that now stands at this place.
    _prevSelectedTab = -1;
}

// The bag is not requested here. Warehouse contents are fetched by section, counted from 0 while
// their tabs start at 1; other inventories are requested whole.
void InventoryContainer::RequestContents() {
    Inventory* shown = GetCurrentInventory();
    if (!shown || shown == _player)
        return;
    if (shown->Type == InventoryType::Warehouse)
        InventorySystem::Instance().GetWarehouseCategory(_selectedTab - 1);
    else
        shown->Request();
}

// The fill runs from just above 0.09 to 0.94 at full capacity: 10 of 40 gives 0.25 * 0.85 + 0.09 =
// 0.3025. An empty inventory gets 0, without the offset, and a capacity below 1 counts as 1 to
// avoid dividing by zero.
void InventoryContainer::UpdateInventorySize() {
    const Inventory* shown = GetCurrentInventory();
    const int size = shown ? shown->CurrentSize() : 0, capacity = shown ? shown->Capacity : 1;
    // The ring is open below.
    _inventorySizeIcon->SetFillAmount(
        size < 1 ? 0 : static_cast<float>(size) / static_cast<float>(std::max(capacity, 1)) * 0.85f + 0.09f);
    // The number changes colour when the size exceeds the capacity; 40 of 40 still has the normal
    // one.
    UIUtility::SetLabelText(_textInventorySize,
                            Concat(capacity < size ? "[E4573D]" : "[E8E5DF]", size, "[-] [B6B1A1]/[-] ", capacity));
}

void InventoryContainer::UpdateTabList() {
    const bool isWarehouse = HasOther() && _other->Type == InventoryType::Warehouse;
    _tabList->Object().SetActive(HasOther());
    _warehouseTabConfigBtn->Object().SetActive(isWarehouse);
    _warehouseTabAddBtn->Object().SetActive(isWarehouse &&
                                            static_cast<int>(_other->Categories.size()) < _other->CategoryCapacity);
    constexpr int BelowTabs = -68, BelowTitle = -4;
    // The list reaches up to the title when there are no tabs, and leaves their row free
    // otherwise.
    _itemList->Object().Get<engine::ui::RectBase>()->Anchor.Top.Absolute = HasOther() ? BelowTabs : BelowTitle;
    if (!HasOther())
        return;
    const bool isLoaded = _other->State == InventoryState::Loaded;
    auto& tabs = _tabList->Nodes();
    tabs.BeginLoad();
    // The numbers are left out until the inventory is loaded and has a capacity, so a tab does not
    // show counts that are not known yet.
    const auto add = [&](std::string_view name, bool isKnown, int size, int capacity) {
        engine::SceneObject& tab = *tabs.GetNext();
        tab.Get<KeyValueLabel>()->Set(name, isKnown && capacity > 0 ? Concat(size, " / ", capacity) : std::string());
        tab.Get<KeyValueLabel>()->UpdateLayout();
    };
    // The order of these calls defines the tab numbers that GetInventory and GetCurrentCategory
    // decode, so the bag must come first and the sections must keep the order of Categories.
    add(T::_("가방"), _player->State == InventoryState::Loaded, _player->CurrentSize(), _player->Capacity);
    if (isWarehouse)
        for (const auto& [name, size] : _other->Categories)
            add(name, isLoaded, size, Yaml::Constants::Instance()->Warehouse.SectionSize);
    else
        add(NameOr(TargetInventoryName(), T::_("알수없음")), isLoaded, _other->CurrentSize(), _other->Capacity);
    tabs.EndLoad();
    // Reused tabs may carry the selection of an earlier load, so it is set on every tab, not just
    // on the selected one.
    for (int i = 0; i < tabs.Count(); ++i)
        tabs.Get<Selectable>(i)->SetSelected(i == _selectedTab);
    _tabList->Reposition(false, true);
}

// What a chest accepts comes first in the bag, and the rest can't be picked.
void InventoryContainer::UpdateItemList() {
    const Inventory* shown = GetCurrentInventory();
    // An empty StorableTags means that the other inventory accepts anything; then neither the
    // order nor the icons are changed.
    const bool isChoosy = _inventoryMode == InventoryMode::Exchange && _other && !_other->StorableTags.empty();
    const auto isStorable = [this](const ItemData& item) {
        // One matching tag is enough. _other is read when the list calls this, not when the lambda
        // is made, so it must not be null while this source is in use.
        return std::ranges::any_of(_other->StorableTags, [&](const std::string& tag) { return item.HasTag(tag); });
    };
    ::ItemList::SetStruct source{.List = shown ? &shown->Items : nullptr};
    if (IsFilterApplied())
        source.Predicate = [this](const ItemData& item) { return PassesFilter(item); };
    if (isChoosy) {
        const Util::Comparison comparison = Util::GetItemComparison(_menuBar->CurrentSortOption());
        const int sign = _menuBar->IsReversedSort() ? -1 : 1;
        // The sign applies within the two groups alone. With reversed sorting an accepted item
        // still comes before a refused one, while two accepted items swap their order.
        source.Comparer = [=](const ItemData& a, const ItemData& b) {
            const bool first = isStorable(a), second = isStorable(b);
            return first != second ? (first ? -1 : 1) : sign * comparison(a, b);
        };
    }
    // Disabled icons are for the bag's side of the exchange; what already lies in the other
    // inventory stays selectable. ShowItemInfo explains a disabled icon with a warning.
    if (isChoosy && shown == _player)
        source.OnInit = [=](ItemIcon& icon) {
            icon.SetIconMode(isStorable(*icon.Item()) ? ItemIcon::Mode::Enabled : ItemIcon::Mode::Disabled);
        };
    _itemList->SetItemList(source);
    _menuBar->ItemFilterSelection(IsFilterApplied());
}

void InventoryContainer::UpdateSelectedItemCount() {
    if (!IsMultiselect())
        return;
    const std::size_t count = _itemList->SelectedList().size();
    _titleWidget->SetTitle(count > 0 ? T::_("<em>{0}개</em> 선택", count) : T::_("선택"));
}

// This just records the tab. LateRefresh notices with the next frame that it differs from
// _prevSelectedTab and requests the contents. The selection is dropped so that actions do not
// reach items of the inventory that was left.
void InventoryContainer::OnTabSelect(int index) {
    if (index == _selectedTab)
        return;
    _selectedTab = index;
    _itemList->DeselectAllItems(false);
    Refresh();
    _itemList->ResetPosition();
}

// Unlike a filter, sorting reorders the inventory's own items. The new places are sent afterwards,
// so the sort has to come first.
void InventoryContainer::OnSortItemList(Util::SortOption option, bool descending) {
    Inventory* shown = GetCurrentInventory();
    if (!shown)
        return;
    SoundManager::PlayEvent(_rearrangeSound);
    Util::SortItems(shown->Items, option, descending);
    InventorySystem::SendItemLocationInfo(*shown);
    UpdateItemList();
}

// --- Filters

bool InventoryContainer::PassesFilter(const ItemData& item) const {
    // An item without a prototype has no category and fails as soon as categories are chosen.
    const bool isOnShelf =
        _categoryFilters.empty() || (item.Prototype && _categoryFilters.contains(item.Prototype->Category));
    // Categories widen the choice and tags narrow it: with two categories an item needs to be in
    // one of them, with two tags it must have both. No tags let everything through.
    return isOnShelf && std::ranges::all_of(_tagFilters, [&](const std::string& tag) {
               return std::ranges::count(item.Tags, tag, &Logic::Item::TagData::Id) > 0;
           });
}

// It takes the filter away again, too.
void InventoryContainer::OnFilterItem() {
    if (IsFilterApplied())
        return ApplyFilter({}, {});
    auto* popup = UIManager::Popup()->Tooltip<InventoryFilterPopup>();
    const Inventory* shown = GetCurrentInventory();
    if (!popup || !shown)
        return;
    // Set must come before SetTagSelector, because it clears the tag selector. Both filters are
    // empty at this point, so the popup starts with nothing chosen, and confirming either choice
    // leaves the other kind empty.
    popup->Set(_categoryFilters, [this](const std::set<std::string>& categories) { ApplyFilter(categories, {}); });
    popup->SetTagSelector(
        _tagFilters, [this](const std::set<std::string>& tags) { ApplyFilter({}, tags); },
        Util::SelectManyTags(shown->Items));
    popup->Show();
}

// Both filters are replaced together. The list is rebuilt at once, without a full refresh, since
// the inventories themselves have not changed.
void InventoryContainer::ApplyFilter(std::set<std::string> categories, std::set<std::string> tags) {
    SoundManager::PlayEvent(_rearrangeSound);
    _categoryFilters = std::move(categories);
    _tagFilters = std::move(tags);
    UpdateItemList();
}

// --- What is selected

void InventoryContainer::OnUpdateSelectItem() {
    UpdateSelectedItemCount();
    const ItemPtr& clicked = _itemList->LastClickedItem;
    // The clicked item stays described even if the click deselected it, as long as the list has an
    // icon for it. Otherwise the last selected one takes its place.
    ShowItemInfo(clicked && _itemList->FindIcon(clicked->Id) ? clicked : _itemList->LastSelectedItem());
    _menuBar->SetSelectAllButtonState(_itemList->IsAllItemsSelected());
}

// Runs when the list has changed. The described item is kept if it is still listed, and shown
// again so that its buttons match the new state. Failing that comes the clicked item if it is
// selected, then the first selected one, and with no selection the info is hidden.
void InventoryContainer::CheckValidItemInfo() {
    UpdateSelectedItemCount();
    _menuBar->SetSelectAllButtonState(_itemList->IsAllItemsSelected());
    const ItemPtr& described = _itemInfo->Item();
    if (described && _itemList->FindIcon(described->Id))
        return ShowItemInfo(described);
    const ItemDataList& selected = _itemList->SelectedList();
    const ItemPtr& clicked = _itemList->LastClickedItem;
    ShowItemInfo(clicked && std::ranges::count(selected, clicked) > 0 ? clicked
                 : selected.empty()                                   ? nullptr
                                                                      : selected.front());
}

// On an upright screen the list has all of it until something is chosen.
void InventoryContainer::MakeRoomForInfo(bool isNeeded) {
    engine::SceneObject& page = *_itemInfo->Object().Parent();
    // On a wide screen the page stays open even without an item. The early return below spares a
    // new layout when nothing changes, as with most clicks from one item to another.
    const bool isShown = isNeeded || !UIManager::IsPortrait;
    if (page.OwnActive() == isShown)
        return;
    page.SetActive(isShown);
    // The layout has to know whether the page is there before the anchors that depend on it are
    // updated.
    Object().Get<RectLayoutComponent>()->UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
}

void InventoryContainer::ShowItemInfo(const ItemPtr& item) {
    MakeRoomForInfo(item != nullptr);
    _buttonContainer->SetActive(item != nullptr);
    _menuBar->ItemRemoveEnable(item != nullptr);
    // Locking is offered for items of the bag alone, not for those in the other inventory.
    const bool isOwn = item && GetCurrentInventory() == _player;
    _menuBar->ItemLockEnable(isOwn);
    _menuBar->SetLockButtonSelection(isOwn && GetSelectedItemsLockState());
    if (!item)
        return _itemInfo->Hide();

    std::string warning;
    // An icon that can't be selected is one that UpdateItemList disabled, so the warning names the
    // tags that the other inventory asks for.
    if (const ItemIcon* icon = _itemList->FindIcon(item->Id); icon && !icon->IsSelectable() && _other) {
        std::vector<std::string> names;
        for (const std::string& tag : _other->StorableTags)
            names.push_back(Logic::Item::TagData::GetTagName(tag));
        warning = T::_("[icon=icon_make_alert] {0:l:{}|, } 속성이 없어 {1:으로} 옮길 수 없습니다.", names,
                       NameOr(TargetInventoryName(), T::_("알수없음")), names.size());
    }
    _itemInfo->Show(item, warning);
    // The buttons depend on the whole selection, which may hold more than the item described.
    _actionButtons->UpdateUseButtonAction(GetUsableActions(), _itemList->SelectedList());
}

// Selects all of its kind, or begins to select several.
void InventoryContainer::OnLongPress(const ItemPtr& item) {
    const auto isAlike = [&](const ItemPtr& other) { return other->PrototypeId == item->PrototypeId; };
    if (IsMultiselect()) {
        const auto selected = std::ranges::count_if(_itemList->SelectedList(), isAlike);
        // With 2 of 5 alike selected, the other 3 are added; with 5 of 5, all are dropped. The
        // test for more than 0 keeps 0 of 0 from counting as complete.
        if (selected > 0 && selected == std::ranges::count_if(_itemList->Items(), isAlike))
            _itemList->DeselectSimilarItems(item->PrototypeId);
        else
            _itemList->SelectSimillarItems(item->PrototypeId);
        return;
    }
    // Must come before SelectItem, because entering multiselection clears the selection.
    MultiselectMode(true);
    _itemList->SelectItem(item->Id, true, true);
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
}

// Works as a switch: if everything is selected already, it deselects everything but stays in
// multiselection.
void InventoryContainer::OnSelectAllItem() {
    MultiselectMode(true);
    if (_itemList->IsAllItemsSelected())
        _itemList->DeselectAllItems(true);
    else
        _itemList->SelectAllItems();
}

bool InventoryContainer::GetSelectedItemsLockState() const {
    const ItemDataList& selected = _itemList->SelectedList();
    // A mixed selection counts as unlocked. The test for empty is needed because all_of is true
    // for an empty list.
    return !selected.empty() && std::ranges::all_of(selected, [](const ItemPtr& item) { return item->Locked(); });
}
