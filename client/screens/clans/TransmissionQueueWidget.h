#pragma once

#include <string>
#include <vector>

#include "items/ItemData.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace Messages {
struct ReceivingItem;
}
namespace engine::ui {
class Label;
}
class ItemIconTex;

namespace UI::CargoWarphole {

// An item on its way through a warphole. Times are the server's.
struct ReceivingItem {
    ReceivingItem() = default;  // an empty place
    explicit ReceivingItem(const Messages::ReceivingItem& message);

    double WarpStartsAt = 0;  // those before it travel first
    double ReceivingAt = 0;
    Logic::Item::ItemPtr Item;
};

// One place of the queue.
class TransmissionQueueItem : public SelectableWidget {
public:
    const ReceivingItem& Data() const { return _data; }
    void Set(int index, const ReceivingItem& data);

    void OnFrame() override;

    REFLECTED_COMPONENT(TransmissionQueueItem)

private:
    engine::Ref<engine::SceneObject> _contents;
    engine::Ref<ItemIconTex> _itemIcon;
    engine::Ref<engine::ui::Label> _nameLabel;  // only where there is room for it
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _indexLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    ReceivingItem _data;
    int _prevTimerCount = -1;  // the seconds that are shown
};

// Items on their way, the next one first.
class TransmissionQueueWidget : public engine::ui::Widget {
public:
    engine::Signal<const std::string&> ItemSelected;  // empty when the player takes his choice back

    void Set(std::vector<ReceivingItem> items, int capacity);
    void SelectItemWidget(const std::string& id);  // empty for none

    REFLECTED_COMPONENT(TransmissionQueueWidget)

private:
    void Init();

    engine::Ref<engine::ui::Label> _sizeLabel;
    engine::Ref<KInfiniteScrollView> _itemList;
    int _columnCount = 0;  // so many places are shown even when they are empty
    KInfiniteScrollView::View<std::pair<int, ReceivingItem>, TransmissionQueueItem>* _listView = nullptr;
    std::string _selected;
};
}
