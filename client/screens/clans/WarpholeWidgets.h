#pragma once

#include <memory>
#include <vector>

#include "clans/TransmissionQueueWidget.h"
#include "engine/ui/Widget.h"
#include "messages/buildings/Cargo.h"

namespace engine::ui {
class Label;
}
class CargoWarpholeGroup;
class ItemInfoContainer;
class ItemList;
class SelectableButton;

namespace UI::CargoWarphole {

// Sends things of the player's bag to a receiver, as many as it has room for.
class InWarpholeWidget : public engine::ui::Widget {
public:
    void Open(const Messages::CargoReceiver& receiver, int costPerSize);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(InWarpholeWidget)

private:
    void Refresh();
    void OnUpdateInventorySelectedItems();
    int SelectedSize() const;
    std::string Question() const;
    void OnSubmit();
    void Send();

    engine::Ref<ItemList> _itemList;
    engine::Ref<engine::ui::Label> _remainSizeLabel;
    engine::Ref<ItemInfoContainer> _itemInfo;
    engine::Ref<SelectableButton> _submitButton;
    Messages::CargoReceiver _receiver;
    int _costPerSize = 0;
};

// What is on its way to a receiver and what has arrived there.
class OutWarpholeWidget : public engine::ui::Widget {
public:
    void Open(const Messages::ReceivedItems& items);
    bool Back();  // false when that led from the whole queue back

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(OutWarpholeWidget)

private:
    void Refresh();
    void ShowQueuePage(bool isShown);
    void OnSelectedQueueItem(const std::string& id);
    void SelectedItemUpdated();
    const ReceivingItem* SelectedQueueItem() const;
    void OnClickActionButton();
    void ReceiveAtOnce(const std::string& id);
    void OnReceivedAtOnce(const std::string& id);
    void OnUpdatePlayerInventory();

    engine::Ref<engine::SceneObject> _normalPage;
    engine::Ref<TransmissionQueueWidget> _queueWidget;
    engine::Ref<TransmissionQueueWidget> _queueDetailWidget;  // the whole queue, on a page of its own
    engine::Ref<SelectableButton> _detailButton;
    engine::Ref<ItemList> _completedList;
    engine::Ref<engine::ui::Label> _completedSizeLabel;
    engine::Ref<ItemInfoContainer> _itemInfo;
    engine::Ref<SelectableButton> _actionButton;

    std::vector<ReceivingItem> _receivingItems;  // the next one first
    Logic::Item::ItemDataList _receivedItems;
    std::string _selected;  // in the queue
    int _capacity = 0;
    float _nextUpdateAt = 0;  // game time of the next arrival; 0 for none
};
}
