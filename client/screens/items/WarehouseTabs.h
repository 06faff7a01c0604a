#pragma once

#include <functional>
#include <string>
#include <vector>

#include "items/Inventory.h"
#include "ui/TooltipBase.h"
#include "uikit/SelectableWidget.h"

class KScrollView;
class KeyValueLabel;
class SelectableButton;
namespace engine::ui {
class Label;
}

// One section of a warehouse, with buttons to rename, move and remove it.
class WarehouseTabConfigItem : public SelectableWidget {
public:
    engine::Signal<WarehouseTabConfigItem&> OnChangeName;
    engine::Signal<WarehouseTabConfigItem&> OnUp;
    engine::Signal<WarehouseTabConfigItem&> OnDown;
    engine::Signal<WarehouseTabConfigItem&> OnRemove;

    void Set(const std::string& section);
    const std::string& Text() const { return _text; }  // which section it is

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(WarehouseTabConfigItem)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<Selectable> _textButton;
    engine::Ref<Selectable> _upButton;
    engine::Ref<Selectable> _downButton;
    engine::Ref<Selectable> _removeButton;
    std::string _text;
};

// Lets the player arrange the sections of the warehouse that he looks into. Their new order goes to the server when he
// has finished, all else at once.
class WarehouseTabConfig : public TooltipBase {
public:
    static void AskForNewSection(std::function<void()> before = {});  // its name

    bool DragLock() const override { return true; }
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(WarehouseTabConfig)

protected:
    void OnAwake() override;
    void FillData() override;
    void OnHide() override;

private:
    WarehouseTabConfigItem& Row(int index) const;
    void Swap(WarehouseTabConfigItem& row, int way);
    void ChangeName(const WarehouseTabConfigItem& row);
    void Remove(const WarehouseTabConfigItem& row);
    void Submit();

    engine::Ref<KScrollView> _tabList;
    engine::Ref<SelectableButton> _addTabButton;
    bool _isChanged = false;  // the server doesn't know the new order yet
};

// Asks where items are to go: into which section of a warehouse, or into the bag. It shows who has room.
//
//   auto* selector = UIManager::Popup()->Tooltip<WarehouseTabSelector>();
//   selector->Set(warehouse, true, [](const std::string* section) { ... }, 12, {"재료"});
//   selector->Show();
class WarehouseTabSelector : public TooltipBase {
public:
    using Inventory = Logic::Item::Inventory;
    using OnSelect = std::function<void(const std::string* section)>;  // null for the bag

    void Set(const Inventory& inven, bool hasMyInven, OnSelect onSelect, int requireSize,
             std::vector<std::string> except);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(WarehouseTabSelector)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    struct Target {
        std::string Name;
        int Size = 0;
        int Capacity = 0;
        bool IsBag = false;
    };

    engine::Ref<KScrollView> _tabList;
    std::vector<Target> _targets;
    OnSelect _onSelect;
    int _requireSize = 0;
};
