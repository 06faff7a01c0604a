/*
 * Lets the player arrange the sections of a warehouse, and choose one as the target for items. The
 * config popup fills its rows from the tracked inventory, and the rows pass taps back to it as
 * signals. A swap changes just the order of the rows and raises a flag, while a rename, a removal
 * or a new section goes to InventorySystem as soon as it is confirmed, after Submit has sent any
 * waiting order. Hiding the popup sends what is left. The selector works apart from this: Set
 * gathers the targets, FillData shows them, and a tap answers with one and closes it.
 */
#include "items/WarehouseTabs.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "gamedata/Constants.h"
#include "items/InventorySystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(WarehouseTabConfigItem, SelectableWidget,
                  FIELDS(_textLabel, _textButton, _upButton, _downButton, _removeButton), CALLS())
REFLECT_COMPONENT(WarehouseTabConfig, TooltipBase, FIELDS(_tabList, _addTabButton), CALLS())
REFLECT_COMPONENT(WarehouseTabSelector, TooltipBase, FIELDS(_tabList), CALLS())

using engine::Concat;
using L10N::T;
using InventoryType = Logic::Item::Inventory::InventoryType;

namespace {
// Asked anew on each use and never kept. It is whatever inventory is tracked at the moment, so
// FillData checks its type before it reads sections from it.
const Logic::Item::Inventory& Warehouse() {
    return InventorySystem::Instance().TrackingInventory();
}
}

// --- A section

void WarehouseTabConfigItem::Set(const std::string& section) {
    _text = section;
    _textLabel->SetText(section);
}

void WarehouseTabConfigItem::OnFirstFrame() {
    // The list of pairs is gone when a button is tapped, so each handler keeps its own copy of the
    // pointer to the signal. That signal is a member of this same row.
    for (const auto& [button, event] :
         {std::pair(_textButton.Get(), &OnChangeName), std::pair(_upButton.Get(), &OnUp),
          std::pair(_downButton.Get(), &OnDown), std::pair(_removeButton.Get(), &OnRemove)})
        button->Clicked.Add(*this, [this, event = event] { (*event)(*this); });
}

// --- Arranging them

void WarehouseTabConfig::OnAwake() {
    RaisePanels();
    // The handlers hold the row and not the name of its section. They read the name when tapped,
    // so they stay right after FillData has put another section into the same row.
    _tabList->Nodes().Init([this](engine::SceneObject& node) {
        auto& row = *node.Get<WarehouseTabConfigItem>();
        row.Clicked.Add(*this, [this, &row] {
            for (int i = 0; i < _tabList->Nodes().Count(); ++i)
                Row(i).SetSelected(&Row(i) == &row);
        });
        row.OnChangeName.Add(*this, [this](WarehouseTabConfigItem& section) { ChangeName(section); });
        row.OnUp.Add(*this, [this](WarehouseTabConfigItem& section) { Swap(section, -1); });
        row.OnDown.Add(*this, [this](WarehouseTabConfigItem& section) { Swap(section, 1); });
        row.OnRemove.Add(*this, [this](WarehouseTabConfigItem& section) { Remove(section); });
    });
    _addTabButton->SetText(Concat("[icon=icon_plus] ", T::_("탭 추가")));
    _addTabButton->Clicked.Add(*this, [this] {
        // At full capacity FillData suppresses the button, and a tap then does nothing. Otherwise
        // a changed order is submitted once the name is given, just before the section is added.
        if (!_addTabButton->Suppressed())
            AskForNewSection([this] { Submit(); });
    });
}

void WarehouseTabConfig::OnEnable() {
    TooltipBase::OnEnable();
    InventorySystem::Instance().TrackingInventoryUpdated.Add(*this, [this] { MarkAsChanged(); });
}

void WarehouseTabConfig::OnDisable() {
    TooltipBase::OnDisable();
    // Asks for the instance first, so that closing the popup doesn't reach for a system that no
    // longer exists.
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().TrackingInventoryUpdated.Remove(*this);
}

WarehouseTabConfigItem& WarehouseTabConfig::Row(int index) const {
    return *_tabList->Nodes().Get<WarehouseTabConfigItem>(index);
}

void WarehouseTabConfig::FillData() {
    // The rows are about to be replaced by what the inventory says, so no order of theirs is left
    // to send. It has to come before Hide, whose OnHide calls Submit: with the flag still up, the
    // old rows would be sent while something other than a warehouse is tracked.
    _isChanged = false;
    if (Warehouse().Type != InventoryType::Warehouse)
        return Hide();
    auto& nodes = _tabList->Nodes();
    nodes.BeginLoad();
    for (const auto& [name, size] : Warehouse().Categories)
        nodes.GetNext()->Get<WarehouseTabConfigItem>()->Set(name);
    nodes.EndLoad();
    // With a capacity of 5, four sections leave the button usable and the fifth suppresses it.
    _addTabButton->SetSuppressed(nodes.Count() >= Warehouse().CategoryCapacity);
    UIUtility::UpdateAnchors(&Object());
    _tabList->Reposition(false, true);
}

void WarehouseTabConfig::OnHide() {
    TooltipBase::OnHide();
    Submit();
}

// The way is -1 for up and 1 for down. The first row can't go up nor the last one down: the other
// index would be -1 or the count, and the bounds are tested before the nodes are swapped. Nothing
// is sent here, so several moves cost one message.
void WarehouseTabConfig::Swap(WarehouseTabConfigItem& row, int way) {
    auto& nodes = _tabList->Nodes();
    const int index = nodes.IndexOf(&row.Object()), other = index + way;
    if (other < 0 || other >= nodes.Count() || !nodes.Swap(index, other))
        return;
    _isChanged = true;
    _tabList->Reposition(false, true);
}

void WarehouseTabConfig::Submit() {
    // Takes the flag down as it reads it, so a second call, such as the one from OnHide, sends
    // nothing unless a row has moved since.
    if (!std::exchange(_isChanged, false))
        return;
    std::vector<std::string> names;
    for (int i = 0; i < _tabList->Nodes().Count(); ++i)
        names.push_back(Row(i).Text());
    InventorySystem::Instance().SetWarehouseCategoryList(names);
}

void WarehouseTabConfig::ChangeName(const WarehouseTabConfigItem& row) {
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [this, before = row.Text()](const std::string& name) {
            // The rows still carry the old name, so the order must go out before the rename does.
            Submit();
            InventorySystem::Instance().ChangeWarehouseCategoryName(before, name);
        },
        std::string(T::_("바꿀 이름을 적어주세요")), row.Text());
}

void WarehouseTabConfig::Remove(const WarehouseTabConfigItem& row) {
    HideIgnoreParent = &UIManager::MessageBox()->Object();  // he goes on here once he has answered
    UIManager::MessageBox()->Show(T::_("{0:을} 삭제하시겠습니까?", row.Text()), [this, name = row.Text()](bool isOk) {
        if (!isOk)
            return;
        // The order still names the section that is to go, so it is sent before the removal. Sent
        // afterwards, it would list a section that has been removed.
        Submit();
        InventorySystem::Instance().RemoveWarehouseCategory(name);
    });
}

void WarehouseTabConfig::AskForNewSection(std::function<void()> before) {
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [before = std::move(before)](const std::string& name) {
            if (before)
                before();
            InventorySystem::Instance().AddWarehouseCategory(name);
        },
        std::string(T::_("추가할 이름을 적어주세요")));
}

// --- Choosing one

void WarehouseTabSelector::Set(const Inventory& inven, bool hasMyInven, OnSelect onSelect, int requireSize,
                               std::vector<std::string> except) {
    // Call it before Show, as FillData only shows what is gathered here. The bag comes first if it
    // is wanted, then the sections in their own order without the excepted names. The sizes are
    // copied, so later changes to the inventory don't show until Set is called again.
    const Inventory& bag = InventorySystem::Instance().PlayerInventory();
    _targets.clear();
    if (hasMyInven)
        _targets.push_back({std::string(T::_("가방")), bag.CurrentSize(), bag.Capacity, true});
    for (const auto& [name, size] : inven.Categories)
        if (!std::ranges::count(except, name))
            _targets.push_back({name, size, Yaml::Constants::Instance()->Warehouse.SectionSize});
    _onSelect = std::move(onSelect);
    _requireSize = requireSize;
}

void WarehouseTabSelector::OnAwake() {
    RaisePanels();
    _tabList->Nodes().Init([this](engine::SceneObject& node) {
        node.Get<Selectable>()->Clicked.Add(*this, [this, &node] {
            // FillData loads one node for each target in the same order, so the index of the node
            // is also that of its target.
            const int index = _tabList->Nodes().IndexOf(&node);
            if (node.Get<Selectable>()->Suppressed() || index < 0)
                return;
            // Both the target and the callback are copied, because the callback may call Set
            // again, which replaces them. The name is passed as a pointer to this copy, so the
            // receiver may use it only during the call.
            const Target target = _targets[static_cast<std::size_t>(index)];
            if (const OnSelect onSelect = _onSelect)
                onSelect(target.IsBag ? nullptr : &target.Name);
            Hide();
        });
    });
}

void WarehouseTabSelector::FillData() {
    auto& nodes = _tabList->Nodes();
    nodes.BeginLoad();
    for (const Target& target : _targets) {
        engine::SceneObject& node = *nodes.GetNext();
        // With 48 of 60 used and 12 required, 60 - 48 >= 12 holds: the row reads 48/60 with the 48
        // emphasised. With 50 used just 10 are left, and the row is suppressed.
        const bool hasRoom = target.Capacity - target.Size >= _requireSize;
        node.Get<KeyValueLabel>()->Set(
            target.Name, Concat(hasRoom ? "<em>" : "", target.Size, hasRoom ? "</em>/" : "/", target.Capacity));
        node.Get<Selectable>()->SetSuppressed(!hasRoom);
    }
    nodes.EndLoad();
}

void WarehouseTabSelector::UpdateLayout() {
    constexpr int MostRows = 7, Row = 72, Edge = 48;
    // Ten rows give 7 * 72 + 48 = 552 and the rest is scrolled to. An empty list still gets the
    // height of one row, 72 + 48 = 120.
    Widget().SetHeight(std::clamp(_tabList->Nodes().Count(), 1, MostRows) * Row + Edge);
    UIUtility::UpdateAnchors(&Object());
    // The labels take the width of their rows, so this waits until the anchors have been updated.
    for (int i = 0; i < _tabList->Nodes().Count(); ++i)
        _tabList->Nodes().Get<KeyValueLabel>(i)->UpdateLayout(_tabList->Nodes().Get<engine::ui::Widget>(i)->Width());
    _tabList->ResetPosition();
}
