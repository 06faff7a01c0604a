/*
 * Turns presses on the inventory's buttons into signals and leaves the work on items to whoever
 * listens. One component sends the sort order and four plain events, the other sends the use
 * picked for the selected items. Both open their choices through ToggleList, which hands back a
 * value instead of an index. The owner pushes state in through the setters and
 * UpdateUseButtonAction; sorting and using each keep their own lock time against quick repeats.
 */
#include "items/InventoryMenuBar.h"

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "items/Inventory.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/StringSelector.h"

REFLECT_COMPONENT(InventoryMenuBar, engine::Component,
                  FIELDS(_sortButton, _removeButton, _lockButton, _selectAllButton, _filterButton), CALLS())
REFLECT_COMPONENT(InventoryActionButtons, engine::Component, FIELDS(_useButton), CALLS())

using engine::Time;
using engine::Vec2;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Item::UseType;

namespace {

constexpr float SecondsBetweenPresses = 0.5f;

// Opens a list above a button, or closes the one that is open.
template <class Value, class Name>
void ToggleList(engine::Ref<StringSelector>& open, engine::ui::Widget& button, const std::vector<Value>& values,
                Name name, std::function<void(Value)> onSelected) {
    // The caller's reference remembers the list between presses, so a second press finds it
    // visible and just closes it.
    if (open && open->IsVisible())
        return open->Hide();
    open = UIManager::Popup() ? UIManager::Popup()->Tooltip<StringSelector>() : nullptr;
    if (!open)
        return;
    // Names keep the order of the values, so the index that comes back fits both. The callback
    // holds its own copy of the values, since the caller's list may be replaced while this one is
    // open.
    std::vector<std::string> names;
    for (const Value value : values)
        names.push_back(name(value));
    open->Set(
        std::move(names),
        [values, onSelected = std::move(onSelected)](int index) {
            onSelected(values[static_cast<std::size_t>(index)]);
        },
        false);
    open->MinWidth = button.Width();
    open->AutoPosition = false;
    open->Show();
    // Both points are taken in root coordinates, and their difference is the place within the
    // list's parent: a corner at (300, 200) and a parent at (100, 50) give (200, 150). The list's
    // lower left corner goes there.
    const engine::Vec3 corner =
        UIUtility::ToRootPosition(*button.Object().Parent(), UIUtility::GetPosition(button, Vec2(0, 1)));
    const engine::Vec3 parent = UIUtility::ToRootPosition(*open->Object().Parent());
    UIUtility::SetPosition(open->Widget(), corner - parent, Vec2(0));
}
}

// --- The menu bar

void InventoryMenuBar::OnFirstFrame() {
    _sortButton->Clicked.Add(*this, [this] { SortSelected(_currentSortOption); });
    _sortButton->SubClicked.Add(*this, &InventoryMenuBar::ShowSortPopupList);
    _sortButton->ShowSub(true);
    _sortButton->SetText(T::GetName(_currentSortOption));
    // These four stay silent while suppressed. Each handler copies its two pointers because the
    // pairs end with the loop; the signals they point to are members of this component.
    for (const auto& [button, event] :
         {std::pair(_removeButton.Get(), &OnRemove), std::pair(_lockButton.Get(), &OnLock),
          std::pair(_selectAllButton.Get(), &OnSelectAll), std::pair(_filterButton.Get(), &OnFilter)})
        button->Clicked.Add(*this, [button = button, event = event] {
            if (!button->Suppressed())
                (*event)();
        });
}

void InventoryMenuBar::ShowSortPopupList() {
    ToggleList<SortOption>(
        _stringSelector, *_sortButton->Widget(), Utils::Enums<SortOption>::All(),
        [](SortOption option) { return T::GetName(option); }, [this](SortOption option) { SortSelected(option); });
}

// Another press of the same order turns it round.
void InventoryMenuBar::SortSelected(SortOption option) {
    if (option != _currentSortOption) {
        _sortButton->SetText(T::GetName(option));
        _descending = false;
    }
    _currentSortOption = option;
    if (Time::Now < _sortLockTime)
        return;
    _sortLockTime = Time::Now + SecondsBetweenPresses;
    // The old value of _descending serves this sort and the flipped one waits for the next: a new
    // order first sends false, then true, then false. _isSortedDescending is stored before the
    // signal, so a listener that asks IsReversedSort gets the current answer.
    _isSortedDescending = std::exchange(_descending, !_descending);
    OnSort(option, _isSortedDescending);
}

void InventoryMenuBar::SetSelectAllButtonActive(bool isActive) {
    _selectAllButton->Object().SetActive(isActive);
}
void InventoryMenuBar::SetSelectAllButtonState(bool isPressed) {
    _selectAllButton->SetSelected(isPressed);
}
// Passing false suppresses the button, and then its press handler no longer sends OnLock.
void InventoryMenuBar::ItemLockEnable(bool isOn) {
    _lockButton->SetSuppressed(!isOn);
}
void InventoryMenuBar::ItemRemoveEnable(bool isOn) {
    _removeButton->SetSuppressed(!isOn);
}
void InventoryMenuBar::SetLockButtonSelection(bool isOn) {
    _lockButton->SetSelected(isOn);
}
void InventoryMenuBar::ItemFilterSelection(bool isOn) {
    _filterButton->SetSelected(isOn);
}

// --- What can be done with the selected items

void InventoryActionButtons::OnFirstFrame() {
    _useButton->Clicked.Add(*this, &InventoryActionButtons::Submit);
    _useButton->SubClicked.Add(*this, &InventoryActionButtons::PopupUsableActionList);
    _useButton->ShowSub(true);
}

void InventoryActionButtons::UpdateUseButtonAction(std::vector<UseType> list, Logic::Item::ItemDataList selectedItems) {
    _usableList = std::move(list);
    _selectedItems = std::move(selectedItems);
    // The first entry is the default, so the caller puts the best use in front. An empty list
    // gives None, which greys the button and makes Submit do nothing.
    _useType = _usableList.empty() ? UseType::None : _usableList.front();
    _useButton->SetStyle(_usableList.size() < 2 ? PresetButton::Style::Solid : PresetButton::Style::SolidPopup);
    UpdateUseButton();
}

void InventoryActionButtons::UpdateUseButton() {
    _useButton->SetSuppressed(_useType == UseType::None || !Inventory::CheckEnableUseType(_selectedItems, _useType));
    _useButton->SetText(UseTypeToString ? UseTypeToString(_useType) : T::GetName(_useType));
}

// A pick from the list becomes the button's own action and is submitted at once. _useType must be
// set first, because Submit reads it.
void InventoryActionButtons::PopupUsableActionList() {
    ToggleList<UseType>(
        _stringSelector, *_useButton->Widget(), _usableList,
        [this](UseType type) { return UseTypeToString ? UseTypeToString(type) : T::GetName(type); },
        [this](UseType type) {
            _useType = type;
            UpdateUseButton();
            Submit();
        });
}

SelectableButton* InventoryActionButtons::GetUseButton() const {
    return _useButton;
}

// The server says why something can't be done, so a greyed button asks it, too.
void InventoryActionButtons::Submit() {
    // Only None and the half second lock stop a press here; the greyed state set in
    // UpdateUseButton does not.
    if (_useType == UseType::None || Time::Now < _buttonLockedTime)
        return;
    _buttonLockedTime = Time::Now + SecondsBetweenPresses;
    OnUse(_useType);
}
