/*
 * Shows the cargo of a warphole in two lists, what still travels and what has arrived. Open fills
 * both from a message; Refresh moves items from the first to the second when their time has come,
 * hands both to the widgets and sets when OnFrame calls it again. A choice is held either as an id
 * in _selected, for the queue, or by the completed list, and SelectedItemUpdated derives the info
 * panel and the button from it. _receivingItems has to stay sorted by ReceivingAt, because Refresh
 * treats the arrived items as its front part.
 */
#include <algorithm>

#include "clans/CargoWarpholeGroup.h"
#include "clans/WarpholeWidgets.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "gamedata/Costs.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfo.h"
#include "messages/items/ItemTransfer.h"
#include "net/Connections.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::Item::Inventory;
using Logic::Item::ItemPtr;
using Shared::Economy::Currency;

namespace UI::CargoWarphole {

REFLECT_COMPONENT(OutWarpholeWidget, engine::ui::Widget,
                  FIELDS(_normalPage, _queueWidget, _queueDetailWidget, _detailButton, _completedList,
                         _completedSizeLabel, _itemInfo, _actionButton),
                  CALLS())

void OutWarpholeWidget::OnCreate() {
    _queueWidget->ItemSelected.Add(*this, &OutWarpholeWidget::OnSelectedQueueItem);
    _queueDetailWidget->ItemSelected.Add(*this, &OutWarpholeWidget::OnSelectedQueueItem);
    _detailButton->Clicked.Add(*this, [this] { ShowQueuePage(true); });
    _completedList->SetSelectableCount(-1);
    _completedList->FixedIconSize = true;
    // Choosing an arrived item drops the choice in the queue, since SelectedItemUpdated would
    // otherwise go on preferring the queued one.
    _completedList->OnUpdateSelectItem.Add(*this, [this] {
        _selected.clear();
        _queueWidget->SelectItemWidget({});
        _queueDetailWidget->SelectItemWidget({});
        SelectedItemUpdated();
    });
    _actionButton->Clicked.Add(*this, &OutWarpholeWidget::OnClickActionButton);
}

void OutWarpholeWidget::OnEnable() {
    Widget::OnEnable();
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &OutWarpholeWidget::OnUpdatePlayerInventory);
}

void OutWarpholeWidget::OnDisable() {
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    // 0 turns the timer in OnFrame off; the next Refresh sets it again.
    _nextUpdateAt = 0;
    Widget::OnDisable();
}

void OutWarpholeWidget::Open(const Messages::ReceivedItems& items) {
    _capacity = items.MaxSize;
    _selected.clear();
    _receivingItems.clear();
    for (const Messages::ReceivingItem& item : items.ReceivingItems)
        _receivingItems.emplace_back(item);
    std::ranges::sort(_receivingItems, {}, &ReceivingItem::ReceivingAt);
    _receivedItems.clear();
    for (const Messages::Item& item : items._ReceivedItems)
        _receivedItems.push_back(std::make_shared<Logic::Item::ItemData>(item));
    Object().SetActive(true);
    ShowQueuePage(false);
    Refresh();
}

void OutWarpholeWidget::ShowQueuePage(bool isShown) {
    _normalPage->SetActive(!isShown);
    _queueDetailWidget->Object().SetActive(isShown);
}

// True means that nothing was closed here, either because the widget is hidden or because the
// normal page is already showing.
bool OutWarpholeWidget::Back() {
    if (!Object().IsActive() || !_queueDetailWidget->Object().OwnActive())
        return true;
    ShowQueuePage(false);
    return false;
}

void OutWarpholeWidget::OnFrame() {
    if (_nextUpdateAt > 0 && engine::Time::Now >= _nextUpdateAt)
        Refresh();
}

// Moves what has arrived.
void OutWarpholeWidget::Refresh() {
    const double now = Times::ServerTime();
    // An item due exactly now counts as arrived. At 100, with items due at 90, 100 and 130, the
    // first two move and the third stays.
    const auto first =
        std::ranges::find_if(_receivingItems, [now](const ReceivingItem& item) { return item.ReceivingAt > now; });
    for (auto arrived = _receivingItems.begin(); arrived != first; ++arrived) {
        arrived->Item->Unstable = false;
        _receivedItems.push_back(arrived->Item);
    }
    _receivingItems.erase(_receivingItems.begin(), first);
    // Only arrived items use up room, and the queue is measured against the rest: with a capacity
    // of 50 and 20 used, both queue widgets get 30.
    int used = 0;
    for (const ItemPtr& item : _receivedItems)
        used += item->Size;
    _completedSizeLabel->SetText(T::Format("[FFD85B]{0} [B4B4B4]/ [CCCCCC]{1}", used, _capacity));
    _completedList->SetItemList({.List = &_receivedItems});
    _queueWidget->Set(_receivingItems, _capacity - used);
    _queueDetailWidget->Set(_receivingItems, _capacity - used);
    // Turns a server time into game time by adding the remaining wait to the game clock: due at
    // 1030, now 1000 and a game clock of 200 give 230. Should the game clock get there slightly
    // early, Refresh moves nothing and sets a new, near time.
    _nextUpdateAt =
        _receivingItems.empty() ? 0 : engine::Time::Now + static_cast<float>(_receivingItems.front().ReceivingAt - now);
    // Comes last because the chosen item may just have left the queue; the panel and button then
    // follow the completed list.
    SelectedItemUpdated();
}

// The pointer leads into _receivingItems and holds only until that vector changes.
const ReceivingItem* OutWarpholeWidget::SelectedQueueItem() const {
    const auto found =
        std::ranges::find_if(_receivingItems, [this](const ReceivingItem& item) { return item.Item->Id == _selected; });
    return found == _receivingItems.end() ? nullptr : &*found;
}

void OutWarpholeWidget::OnSelectedQueueItem(const std::string& id) {
    const std::string selected = id;
    // Deselecting comes before _selected is set: the handler of OnUpdateSelectItem clears
    // _selected, so the new id would be lost if it ran afterwards.
    _completedList->DeselectAllItems(false);
    _selected = selected;
    _queueWidget->SelectItemWidget(selected);
    _queueDetailWidget->SelectItemWidget(selected);
    SelectedItemUpdated();
}

void OutWarpholeWidget::SelectedItemUpdated() {
    const ReceivingItem* queued = SelectedQueueItem();
    const ItemPtr shown = queued ? queued->Item : _completedList->LastSelectedItem();
    _actionButton->Object().SetActive(shown != nullptr);
    _itemInfo->Show(shown);
    if (!shown)
        return;
    if (!queued) {
        // An earlier choice in the queue may have left the button suppressed.
        _actionButton->SetSuppressed(false);
        return _actionButton->SetText(T::_("완료 아이템 가져가기"));
    }
    const double now = Times::ServerTime();
    const bool hasStarted = now > queued->WarpStartsAt;
    // The price depends on the travel time still left. For a warp from 100 to 160 that is 30 at
    // 130, and the full 60 before it starts. Without cost data the price is 0 and the button shows
    // its text alone.
    const auto& costs = Yaml::CostsYaml::Instance();
    const std::int64_t price =
        costs ? costs->Cargo.GetImmediateReceivingCost(queued->ReceivingAt - std::max(now, queued->WarpStartsAt)) : 0;
    _actionButton->SetSuppressed(!hasStarted);
    _actionButton->SetText(hasStarted && price > 0
                               ? Inventory::ToCurrencyButtonText(T::_("빠른 전송"), price, Currency::Gem)
                               : std::string(T::_("빠른 전송")));
}

void OutWarpholeWidget::OnClickActionButton() {
    if (_actionButton->Suppressed())
        return;
    if (SelectedQueueItem())
        return ReceiveAtOnce(_selected);
    const auto* group = Object().GetInParent<CargoWarpholeGroup>();
    std::vector<std::string> ids;
    for (const ItemPtr& item : _completedList->SelectedList())
        ids.push_back(item->Id);
    // Nothing leaves _receivedItems yet; OnUpdatePlayerInventory removes the items once they are
    // found in the player's inventory.
    InventorySystem::TakeOutItems(group->Id, group->Tile, ids);
}

void OutWarpholeWidget::ReceiveAtOnce(const std::string& id) {
    const auto* group = Object().GetInParent<CargoWarpholeGroup>();
    // The id is captured by value because the choice may change before the answer comes, and self
    // is tested because the widget may be gone by then.
    InventorySystem::ReceiveCargoImmediately({group->Id, group->Tile, id},
                                             [self = engine::Ref(this), id](bool isSuccess) {
                                                 if (self && isSuccess)
                                                     self->OnReceivedAtOnce(id);
                                             });
}

// Those behind it travel sooner.
void OutWarpholeWidget::OnReceivedAtOnce(const std::string& id) {
    const auto received =
        std::ranges::find_if(_receivingItems, [&id](const ReceivingItem& item) { return item.Item->Id == id; });
    // The item may have arrived by the clock while the request was under way, and Refresh has then
    // moved it already.
    if (received == _receivingItems.end())
        return;
    const double now = Times::ServerTime();
    // The shift is the travel time that was saved. With one warp from 100 to 160 and the next from
    // 160 to 220, receiving the first at 130 saves 30, so the next runs from 130 to 190.
    const double shift = std::max(now, received->ReceivingAt) - std::max(now, received->WarpStartsAt);
    for (auto later = received + 1; later != _receivingItems.end(); ++later) {
        later->WarpStartsAt -= shift;
        later->ReceivingAt -= shift;
    }
    // A time of 0 makes the item count as arrived, and moving it to the front keeps the order that
    // Refresh relies on. The others keep their sequence: A, B, C becomes B, A, C when B is
    // received.
    received->WarpStartsAt = received->ReceivingAt = 0;
    std::rotate(_receivingItems.begin(), received, received + 1);
    Refresh();
}

// What the player has taken is not here any more.
void OutWarpholeWidget::OnUpdatePlayerInventory() {
    const auto taken = std::erase_if(
        _receivedItems, [](const ItemPtr& item) { return InventorySystem::Instance().FindItem(item->Id) != nullptr; });
    if (taken > 0)
        Refresh();
}
}
