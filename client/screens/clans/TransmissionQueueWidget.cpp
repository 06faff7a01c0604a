/*
 * Draws a queue of travelling items as numbered places, each with its own countdown. Set pads the
 * items with empty places and gives them to a list view, whose callbacks fill the slots and mark
 * the one whose id equals _selected. A click raises ItemSelected, and the owner sets the mark
 * through SelectItemWidget.
 */
#include "clans/TransmissionQueueWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "messages/buildings/Cargo.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "uikit/ItemIconTex.h"

using L10N::T;

namespace UI::CargoWarphole {

REFLECT_COMPONENT(TransmissionQueueItem, SelectableWidget,
                  FIELDS(_contents, _itemIcon, _nameLabel, _levelLabel, _indexLabel, _timeLabel), CALLS())
REFLECT_COMPONENT(TransmissionQueueWidget, engine::ui::Widget, FIELDS(_sizeLabel, _itemList, _columnCount), CALLS())

ReceivingItem::ReceivingItem(const Messages::ReceivingItem& message)
    : WarpStartsAt(message.WarpStartsAt),
      ReceivingAt(message.ReceivingAt),
      Item(std::make_shared<Logic::Item::ItemData>(message.Item)) {
    Item->Unstable = true;  // until it is here
}

void TransmissionQueueItem::Set(int index, const ReceivingItem& data) {
    _data = data;
    // The seconds are never below 0, so -1 makes OnFrame write the time anew even if the slot's
    // previous item had the same number left.
    _prevTimerCount = -1;
    _indexLabel->SetText(engine::Concat(index + 1));
    _contents->SetActive(data.Item != nullptr);
    SetSuppressed(!data.Item);
    if (!data.Item)
        return;
    _itemIcon->SetIcon(*data.Item);
    _levelLabel->SetText(T::Format("{0:lv:}", data.Item->Level));
    if (_nameLabel)
        _nameLabel->SetText(data.Item->Name);
    OnFrame();
}

void TransmissionQueueItem::OnFrame() {
    if (!_data.Item)
        return;
    const double left = _data.ReceivingAt - Connections::Frontend().GetPredictedServerTime();
    // Fractions are cut off: 2.9 seconds show as 2, and from below 1 second on, overdue times
    // included, the text for receiving appears.
    const int seconds = std::max(0, static_cast<int>(left));
    if (std::exchange(_prevTimerCount, seconds) == seconds)
        return;
    _timeLabel->SetText(seconds > 0 ? L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec")
                                    : std::string(T::_("받는 중")));
}

void TransmissionQueueWidget::Init() {
    // Both Set and SelectItemWidget may be the first call, and both need _listView.
    if (_listView)
        return;
    _listView = &_itemList->Initialize<std::pair<int, ReceivingItem>, TransmissionQueueItem>(
        [this](TransmissionQueueItem& slot, const std::pair<int, ReceivingItem>& entry) {
            const auto& [index, item] = entry;
            slot.Set(index, item);
            slot.SetSelected(item.Item && item.Item->Id == _selected);
        },
        [this](TransmissionQueueItem& slot) {
            // The slot's data is read at the click, not when the handler is added, so it fits the
            // item shown at that moment. Clicking the selected slot sends an empty id.
            slot.Clicked.Add(*this, [this, &slot] {
                if (slot.Data().Item)
                    ItemSelected(slot.Selected() ? std::string() : slot.Data().Item->Id);
            });
        });
}

void TransmissionQueueWidget::Set(std::vector<ReceivingItem> items, int capacity) {
    Init();
    int size = 0;
    for (const ReceivingItem& item : items)
        size += item.Item->Size;
    _sizeLabel->SetText(T::Format("[FFD85B]{0} [B4B4B4]/ [CCCCCC]{1}", size, capacity));
    // Drops a choice that has left the queue. This has to precede the padding, since empty places
    // have no Item to read an id from.
    if (std::ranges::none_of(items, [this](const ReceivingItem& item) { return item.Item->Id == _selected; }))
        _selected.clear();
    // With a _columnCount of 5, three items become five places and seven stay seven. A negative
    // count is raised to 0 first, as it would turn into a huge size otherwise.
    items.resize(std::max(items.size(), static_cast<std::size_t>(std::max(0, _columnCount))));
    std::vector<std::pair<int, ReceivingItem>> entries;
    for (ReceivingItem& item : items)
        entries.emplace_back(static_cast<int>(entries.size()), std::move(item));
    _listView->SetList(std::move(entries));
    _itemList->Reposition();
}

void TransmissionQueueWidget::SelectItemWidget(const std::string& id) {
    Init();
    _selected = id;
    // Marks the slots there are now; those filled later take their mark from _selected in the
    // callback of Init.
    for (TransmissionQueueItem* slot : _listView->List())
        slot->SetSelected(slot->Data().Item && slot->Data().Item->Id == id);
}
}
