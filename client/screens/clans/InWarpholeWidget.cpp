/*
 * Lets the player choose items from his inventory and send them to one receiver through a cargo
 * warphole. Open stores the receiver and the price per size. Whenever the selection or the list
 * changes, the selection is cut down to the room left, and the label, price and button follow.
 * Submitting asks for confirmation of the payment before Send passes on the ids, and the receiver
 * in the answer replaces the stored one.
 */
#include <algorithm>

#include "clans/CargoWarpholeGroup.h"
#include "clans/CargoWarpholeSystem.h"
#include "clans/WarpholeWidgets.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfo.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::Item::Inventory;
using Logic::Item::ItemPtr;
using Shared::Economy::Currency;

namespace UI::CargoWarphole {

REFLECT_COMPONENT(InWarpholeWidget, engine::ui::Widget, FIELDS(_itemList, _remainSizeLabel, _itemInfo, _submitButton),
                  CALLS())

void InWarpholeWidget::OnCreate() {
    _itemList->SetSelectableCount(-1);
    _itemList->SetMultiIconMode(ItemIcon::MultiIconMode::Index);
    _itemList->OnUpdateSelectItem.Add(*this, &InWarpholeWidget::OnUpdateInventorySelectedItems);
    // A new item list goes through the same steps as a new selection, so size and price also
    // follow changes in the inventory.
    _itemList->OnChangeItemList.Add(*this, &InWarpholeWidget::OnUpdateInventorySelectedItems);
    _submitButton->Clicked.Add(*this, &InWarpholeWidget::OnSubmit);
}

void InWarpholeWidget::OnEnable() {
    Widget::OnEnable();
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &InWarpholeWidget::Refresh);
}

void InWarpholeWidget::OnDisable() {
    // The inventory system may already be gone when the widget is disabled during shutdown.
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    Widget::OnDisable();
}

void InWarpholeWidget::Open(const Messages::CargoReceiver& receiver, int costPerSize) {
    // Receiver and price come before the list is touched, because the list's signals lead to code
    // that reads them.
    _receiver = receiver;
    _costPerSize = costPerSize;
    Object().SetActive(true);
    // Choices made for an earlier receiver are not carried over.
    _itemList->DeselectAllItems(false);
    Refresh();
}

void InWarpholeWidget::Refresh() {
    _itemList->SetItemList({.List = &InventorySystem::Instance().PlayerItemList()});
}

int InWarpholeWidget::SelectedSize() const {
    int size = 0;
    for (const ItemPtr& item : _itemList->SelectedList())
        size += item->Size;
    return size;
}

// What does not fit any more leaves the selection, the first choice first.
void InWarpholeWidget::OnUpdateInventorySelectedItems() {
    if (_receiver.UsingSize >= _receiver.MaxSize)
        UIManager::SystemMsg(T::_("화물 워프홀이 꽉 차서 전송이 불가능합니다"), 3);
    // Never negative, even if the receiver holds more than its maximum.
    const int room = std::max(0, _receiver.MaxSize - _receiver.UsingSize);
    // With room for 10 and sizes 4, 5 and 3 chosen in that order, the sum is 12, so the 4 leaves
    // and 8 remain. The id is copied because deselecting changes the list it is read from.
    while (SelectedSize() > room && !_itemList->SelectedList().empty())
        _itemList->SelectItem(std::string(_itemList->SelectedList().front()->Id), false, false);
    const int size = SelectedSize();
    // Widened before multiplying, so a large size times a high price does not overflow an int.
    const std::int64_t price = static_cast<std::int64_t>(size) * _costPerSize;
    _remainSizeLabel->SetText(T::Format("<em>{0}</em>[FFFFFF7F]/[-]{1}", size, room));
    // With nothing chosen, or a price of 0 per size, the button shows the plain word without an
    // amount.
    _submitButton->SetText(price < 1 ? std::string(T::_("전송"))
                                     : Inventory::ToCurrencyButtonText(T::_("전송"), price, Currency::TStone));
    _submitButton->SetSuppressed(_itemList->SelectedList().empty());
    const ItemPtr& clicked = _itemList->LastClickedItem;
    // The item clicked last is shown while the list still has an icon for it, otherwise the one
    // selected last.
    _itemInfo->Show(clicked && _itemList->FindIcon(clicked->Id) ? clicked : _itemList->LastSelectedItem());
}

// Names what the player would miss most.
std::string InWarpholeWidget::Question() const {
    // SafeLevel is the index into both tables, so they must keep its order: plain, needed for a
    // task, locked. A new level needs a text in each.
    static constexpr std::string_view One[] = {
        T::N_("<em>{0}</em>{0:-을} 전송하시겠습니까?"),
        T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em>{0:-을} 전송하시겠습니까?"),
        T::N_("<em>잠금</em> 설정된 <em>{0}</em>{0:-을} 전송하시겠습니까?")};
    static constexpr std::string_view Several[] = {
        T::N_("<em>{0}</em> 외 {1}개 물품을 전송하시겠습니까?"),
        T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em> 외 {1}개 물품을 전송하시겠습니까?"),
        T::N_("<em>잠금</em> 설정된 <em>{0}</em> 외 {1}개 물품을 전송하시겠습니까?")};
    const auto& items = _itemList->SelectedList();
    // Needs a selection that is not empty, which OnSubmit checks. For levels 0, 2 and 1 the second
    // item is named, along with 2 others; among equals the first wins.
    const ItemPtr item = *std::ranges::max_element(items, {}, [](const ItemPtr& each) { return each->SafeLevel; });
    const auto level = static_cast<std::size_t>(item->SafeLevel);
    return items.size() == 1 ? T::_(One[level], item->Name) : T::_(Several[level], item->Name, items.size() - 1);
}

void InWarpholeWidget::OnSubmit() {
    if (_itemList->SelectedList().empty())
        return;
    UIManager::MessageBox()->ShowPayConfirm(
        static_cast<std::int64_t>(SelectedSize()) * _costPerSize, Currency::TStone, Question(),
        [self = engine::Ref(this)](bool isSure) {
            if (self && isSure)
                self->Send();
        },
        T::_("예"));
}

void InWarpholeWidget::Send() {
    // The widget must sit inside a CargoWarpholeGroup, whose id and tile go along with the cargo.
    const auto* group = Object().GetInParent<CargoWarpholeGroup>();
    std::vector<std::string> ids;
    for (const ItemPtr& item : _itemList->SelectedList())
        ids.push_back(item->Id);
    _submitButton->ShowLoadingRing(true);
    CargoWarpholeSystem::SendCargo(
        group->Id, group->Tile, _receiver, ids,
        [self = engine::Ref(this)](const Messages::CargoReceiver& receiver) {
            if (!self)
                return;
            // Stored before Refresh, because the new list sets off the trimming, which reads the
            // receiver's sizes.
            self->_receiver = receiver;
            self->Refresh();
        },
        [self = engine::Ref(this)] {
            if (self)
                self->_submitButton->ShowLoadingRing(false);
        });
}
}
