/*
 * Lists the items of the player's bag that meet a faction's conditions and lets him choose how
 * many to hand over. Set stores the conditions and finds the mission step they serve; from then on
 * each inventory update filters the list again, and each change of selection renews title and
 * button. The confirm button has two roles: with nothing chosen it fills the selection, otherwise
 * it raises DeliveryConfirmed. Nothing is sent from here; that is left to the listener.
 */
#include "factions/DeliveryWidget.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/MissionToDo.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfo.h"
#include "market/MarketGroup.h"
#include "menus/MenuSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;

namespace UI::Faction {

REFLECT_COMPONENT(DeliveryWidget, AnimationWidget,
                  FIELDS(_itemList, _rewardLabel, _itemInfo, _confirmButton, _titleLabel, _marketSearchButton,
                         _noItems),
                  CALLS())

namespace {
bool IsSet(const std::optional<std::string>& id) {
    // An id that is present but empty counts as no demand, just like a missing one.
    return id && !id->empty();
}
}

void DeliveryWidget::OnCreate() {
    _itemList->SetMultiIconMode(ItemIcon::MultiIconMode::Index);
    _itemList->OnUpdateSelectItem.Add(*this, &DeliveryWidget::OnUpdateItemSelected);
    _confirmButton->Clicked.Add(*this, &DeliveryWidget::Confirm);
    _marketSearchButton->Clicked.Add(*this, &DeliveryWidget::SearchMarket);
    _marketSearchButton->SetText(T::_("장터에서 검색"));
}

void DeliveryWidget::OnEnable() {
    AnimationWidget::OnEnable();
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &DeliveryWidget::RefreshItemList);
}

void DeliveryWidget::OnDisable() {
    // Inventory updates are ignored from here until the next Set, so the list is not filtered by
    // conditions of an earlier visit.
    _isShow = false;
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    AnimationWidget::OnDisable();
}

ItemIcon* DeliveryWidget::GetFirstSelectableEnabledItemOrNull() const {
    return _itemList->GetFirstSelectableEnabledItemOrNull();
}

// The order matters: mission and step come first, because the selectable count and the title
// depend on them, and the old selection is dropped before the title counts what is selected. A
// mission is taken over only once it has started.
void DeliveryWidget::Set(const Messages::FactionDeliveryCondition& condition) {
    _isShow = true;
    _condition = condition;
    _mission.reset();
    _todo.reset();
    const auto* faction = FactionSystem::Instance().GetFaction(condition.FactionType);
    if (faction && faction->Mission && faction->Mission->StartedAt) {
        _mission = faction->Mission;
        // The current step is the first one whose goal is not reached: with steps at 5/5, 2/4 and
        // 0/3 it is the second. When all are done, _todo stays empty.
        const auto todo = std::ranges::find_if(
            _mission->Todos, [](const Messages::MissionToDo& step) { return step.Progress < step.GoalCount; });
        if (todo != _mission->Todos.end())
            _todo = *todo;
    }
    _rewardLabel->SetText(_mission ? FactionSystem::MissionRewardToString(*_mission) : std::string());
    _itemList->DeselectAllItems(false);
    // Only what the step still lacks can be chosen: a goal of 10 with progress 7 leaves 3. Without
    // a step the count from the conditions holds.
    _itemList->SetSelectableCount(_todo ? std::abs(_todo->GoalCount - _todo->Progress) : condition.Count);
    _itemInfo->Hide();
    UpdateTitleLabel();
    RefreshItemList();
}

// All demands must hold together, and one that is not set lets every item through. A tag has to be
// on the item with a level above 0. ItemLevel is a minimum: for 20, an item of level 20 passes and
// one of 19 does not.
bool DeliveryWidget::IsWanted(const ItemData& item, const Messages::ItemTodoCondition& condition) {
    const auto isOf = [](const std::optional<std::string>& wanted, const std::string& id) {
        return !IsSet(wanted) || *wanted == id;
    };
    if (IsSet(condition.TagId)) {
        const Logic::Item::TagData* tag = item.GetTagData(*condition.TagId);
        if (!tag || tag->Level <= 0)
            return false;
    }
    return item.Level >= condition.ItemLevel && isOf(condition.PrototypeId, item.PrototypeId) &&
           isOf(condition.CollectibleId, item.CollectibleId) && isOf(condition.GeneratorId, item.GeneratorId);
}

void DeliveryWidget::RefreshItemList() {
    if (!_isShow)
        return;
    _itemList->SetItemList(
        {.List = &InventorySystem::Instance().PlayerItemList(),
         .Predicate = [this](const ItemData& item) { return IsWanted(item, _condition.Condition); }});
    _noItems->SetActive(!GetFirstSelectableEnabledItemOrNull());
    UpdateButtonState();
}

void DeliveryWidget::OnUpdateItemSelected() {
    _itemInfo->Show(_itemList->LastSelectedItem());
    UpdateTitleLabel();
    UpdateButtonState();
}

void DeliveryWidget::UpdateTitleLabel() {
    const Messages::ItemTodoCondition& wanted = _condition.Condition;
    // The market search takes only a prototype, a level and a tag, so the button is offered only
    // if a prototype or a tag is set.
    const bool isNamed = IsSet(wanted.PrototypeId) || IsSet(wanted.TagId);
    _marketSearchButton->Object().SetActive(isNamed && MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Market));
    if (!_todo)
        return _titleLabel->SetText("");
    std::string what = _mission->Subject;
    if (isNamed) {
        const auto entry = FactionSystem::FindFactionToDoCollection(_condition.FactionType);
        const auto* step = entry ? entry->GetCurrentToDo() : nullptr;
        what = step ? step->DisplayText : std::string(_todo->Label);
    }
    // The items chosen are counted as if already delivered: progress 3, 2 chosen and a goal of 10
    // show 5 / 10.
    _titleLabel->SetText(T::Format("[icon=icon_map_poi_box:1.3] {0} <em>{1}</em> / {2}", what,
                                   _todo->Progress + static_cast<int>(_itemList->SelectedList().size()),
                                   _todo->GoalCount));
}

void DeliveryWidget::UpdateButtonState() {
    const bool isChosen = !_itemList->SelectedList().empty();
    // Suppression depends on the items in the list, not on the selection, because a click with
    // nothing chosen still has the automatic fill to do.
    _confirmButton->SetSuppressed(_itemList->Count() == 0);
    _confirmButton->SetText(isChosen ? T::_("넣기") : T::_("자동 채우기"));
    _confirmButton->SetClickSound(isChosen ? UISound::ClickType::ButtonHighlight : UISound::ClickType::AutoFill);
}

void DeliveryWidget::SearchMarket() const {
    const Messages::ItemTodoCondition& wanted = _condition.Condition;
    if (auto* market = UIManager::FindScript<UI::Market::MarketGroup>())
        market->OpenAndSearch(wanted.PrototypeId.value_or(""), wanted.ItemLevel, wanted.TagId.value_or(""));
}

void DeliveryWidget::Confirm() {
    if (_confirmButton->Suppressed())
        return;
    if (_itemList->SelectedList().empty())
        QuickFill();
    else
        DeliveryConfirmed(ItemDataList(_itemList->SelectedList()));
}

// What the player would miss least.
void DeliveryWidget::QuickFill() {
    // A copy is sorted, so the order on the screen stays as it is. False sorts before true:
    // unlocked items come first, then those that are not equipment, then the lowest OriginalLevel,
    // and equals keep their order in the list.
    ItemDataList items = _itemList->Items();
    std::ranges::stable_sort(items, {}, [](const ItemPtr& item) {
        return std::tuple(item->Locked(), item->IsEquipments, item->OriginalLevel);
    });
    // Takes no more than there are or than may be chosen: 5 items with 3 selectable give 3, and 2
    // items give 2.
    const auto count = std::min(items.size(), static_cast<std::size_t>(_itemList->SelectableCount()));
    for (std::size_t i = 0; i < count; ++i)
        _itemList->SelectItem(items[i]->Id, true, false);
}
}
