#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "items/ItemUtil.h"
#include "items/UseType.h"

class SelectableButton;
class StringSelector;

// The buttons that go for the whole inventory: sort, throw away, lock, select all, filter. They only tell what was
// pressed.
class InventoryMenuBar : public engine::Component {
public:
    using SortOption = Logic::Item::Util::SortOption;

    engine::Signal<SortOption, bool> OnSort;  // and whether descending
    engine::Signal<> OnRemove;
    engine::Signal<> OnLock;
    engine::Signal<> OnSelectAll;
    engine::Signal<> OnFilter;

    SortOption CurrentSortOption() const { return _currentSortOption; }
    bool IsReversedSort() const { return _isSortedDescending; }

    void SetSelectAllButtonActive(bool isActive);
    void SetSelectAllButtonState(bool isPressed);
    void ItemLockEnable(bool isOn);
    void ItemRemoveEnable(bool isOn);
    void SetLockButtonSelection(bool isOn);
    void ItemFilterSelection(bool isOn);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(InventoryMenuBar)

private:
    void ShowSortPopupList();
    void SortSelected(SortOption option);

    engine::Ref<SelectableButton> _sortButton;
    engine::Ref<SelectableButton> _removeButton;
    engine::Ref<SelectableButton> _lockButton;
    engine::Ref<SelectableButton> _selectAllButton;
    engine::Ref<SelectableButton> _filterButton;
    engine::Ref<StringSelector> _stringSelector;  // while it is open
    SortOption _currentSortOption = SortOption::Default;
    bool _descending = false;          // the next press sorts that way
    bool _isSortedDescending = false;  // the last one did
    float _sortLockTime = 0;           // a second press comes too early until then
};

// The button that does with the selected items what fits them best; a smaller one beside it lists all that does.
class InventoryActionButtons : public engine::Component {
public:
    using UseType = Logic::Item::UseType;

    engine::Signal<UseType> OnUse;
    std::function<std::string(UseType)> UseTypeToString;

    void UpdateUseButtonAction(std::vector<UseType> list, Logic::Item::ItemDataList selectedItems);
    SelectableButton* GetUseButton() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(InventoryActionButtons)

private:
    void UpdateUseButton();
    void PopupUsableActionList();
    void Submit();

    engine::Ref<SelectableButton> _useButton;
    engine::Ref<StringSelector> _stringSelector;
    UseType _useType = UseType::None;
    std::vector<UseType> _usableList;
    Logic::Item::ItemDataList _selectedItems;
    float _buttonLockedTime = 0;
};
