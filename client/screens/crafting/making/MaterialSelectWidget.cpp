/*
 * Lets the player choose items for the current slot of the slot container and explains why some
 * can't be chosen. Refresh rebuilds the list from the slot, restores its selection and notes a
 * reason per item id in _warningDictionary, which the requirement text and the info panel then
 * read. In the other direction, a change of selection in the list is written to the slot and
 * announced by ItemSelectionUpdated. _refreshingItemList keeps these two directions apart, so that
 * a rebuild isn't taken for a choice of the player.
 */
#include "crafting/making/MaterialSelectWidget.h"

#include <algorithm>

#include "crafting/CraftSlotContainer.h"
#include "crafting/browser/SlotInfoPopup.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfoPopup.h"
#include "market/MarketGroup.h"
#include "menus/MenuSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(MaterialSelectWidget, engine::Component,
                  FIELDS(_textMaterialName, _textMaterialCount, _helpLinkSprite, _textRequirement, _marketSearchButton,
                         _itemList, _emptyLabel, _itemInfo, _itemInfoIcon, _itemInfoName, _itemInfoWarning),
                  CALLS())

using engine::Concat;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;
using Logic::Item::Util;

void MaterialSelectWidget::OnCreate() {
    _itemList->FixedIconSize = true;
    _itemList->SetMultiIconMode(ItemIcon::MultiIconMode::Index);
    _itemList->OnUpdateSelectItem.Add(*this, &MaterialSelectWidget::OnUpdateSelectItem);
    engine::ui::EventListener::Get(*_helpLinkSprite).Clicked.Add(*this, [this](engine::SceneObject*) {
        OnClickHelpLink();
    });
    // The panel acts on the item clicked last. It starts hidden, and RefreshMaterialInfo shows it
    // only while there is such an item, so there is something to describe when it is clicked.
    engine::ui::EventListener::Get(*_itemInfo).Clicked.Add(*this, [this](engine::SceneObject*) {
        auto* info = UIManager::Popup()->Tooltip<ItemInfoPopup>();
        info->Set(_itemList->LastClickedItem);
        info->Show();
    });
    _itemInfo->SetActive(false);
    _marketSearchButton->Clicked.Add(*this, [this] {
        // The slot is looked up at the click, not when the handler is added, so the search follows
        // whichever slot is current.
        const SlotPtr slot = _slotContainer ? _slotContainer->CurrentSlot : nullptr;
        if (auto* market = slot ? UIManager::FindScript<UI::Market::MarketGroup>() : nullptr)
            market->OpenAndSearch(slot->RequiredTags(), slot->RequiredMaterials(), slot->RequiredLevel());
    });
}

// The order matters: the list fills the warnings that the material info reads. The upper bar needs
// them too, which is why RefreshMaterialInfo draws it once more at the end.
void MaterialSelectWidget::Refresh() {
    RefreshUpperBar();
    RefreshItemList();
    RefreshMaterialInfo();
}

void MaterialSelectWidget::ResetpositionItemList() {
    _itemList->ResetPosition();
}

ItemIcon* MaterialSelectWidget::GetFirstSelectableEnabledItemOrNull() const {
    return _itemList->GetFirstSelectableEnabledItemOrNull();
}

void MaterialSelectWidget::RefreshUpperBar() {
    const SlotPtr slot = _slotContainer ? _slotContainer->CurrentSlot : nullptr;
    // Without a slot the bar keeps its former texts.
    if (!slot)
        return;
    _marketSearchButton->Object().SetActive(MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Market));
    _textMaterialName->SetText(slot->Name);
    _textMaterialCount->SetText(Concat(slot->CurrentCount(), " / ", slot->TotalCount()));
    const std::string tags = Util::LocalizedTagRequiredMsg(slot->RequiredTags(), false);
    const std::string materials = Util::LocalizedTagRequiredMsg(slot->RequiredMaterials(), false);
    const ItemPtr& item = _itemList->LastClickedItem;
    const auto warning = item ? _warningDictionary.find(item->Id) : _warningDictionary.end();
    // The level is coloured as a warning only if the item clicked last fails for its level. Any
    // other reason leaves it plain.
    const bool isTooWeak = warning != _warningDictionary.end() && warning->second == WarningType::InsufficientTagLevel;
    std::string text;
    // A required level of 1 or less isn't mentioned.
    if (slot->RequiredLevel() > 1)
        text = Concat(isTooWeak ? "[E4573D]" : "", T::_("{0:lv:} 이상", slot->RequiredLevel()),
                      isTooWeak ? "[-]  " : "  ");
    // Materials take the place of missing tags. If both are required, the tags come first and the
    // materials follow under their own caption.
    text += tags.empty() ? materials : tags;
    if (!tags.empty() && !materials.empty())
        text += Concat("  [A29166]", T::_("재질"), "[-] ", materials);
    _textRequirement->SetText(text);
}

// --- The items

void MaterialSelectWidget::RefreshItemList() {
    const SlotPtr slot = _slotContainer ? _slotContainer->CurrentSlot : nullptr;
    // While this is set, OnUpdateSelectItem does nothing. Otherwise clearing and restoring the
    // selection could write a half-restored one into the slot. Both ways out of the method have to
    // reset it.
    _refreshingItemList = true;
    _warningDictionary.clear();
    _itemList->DeselectAllItems(false);
    // Equipment can be chosen only for a slot that is a RecipeToolInfo.
    _itemList->EquipmentsSelectable = slot && dynamic_cast<const RecipeToolInfo*>(slot.get());
    if (!slot) {
        _itemList->SetItemList(ItemList::SetStruct{});
        _refreshingItemList = false;
        return;
    }
    // Items put in earlier use up part of the total: of 5 with 2 already in, 3 can be chosen. The
    // limit never goes below zero.
    _itemList->SetSelectableCount(std::max(slot->TotalCount() - slot->PreviouslyAssignedItemsCount(), 0));
    // Two sources make up the list: items of the container that pass the looser suitability check,
    // and those already put into this slot. The latter are marked as they are set up, before
    // SetWarnings runs, which relies on that mark.
    const ItemList::SetStruct sources[]{
        {.List = &_slotContainer->Items(),
         .Predicate = [&](const ItemData& item) { return slot->IsSuitableItem(item, true); },
         .Comparer = [this](const ItemData& a,
                            const ItemData& b) { return _slotContainer->ItemPriorityComparison(a, b); }},
        {.List = &slot->PreviouslyAssignedItems(), .OnInit = [this](ItemIcon& icon) {
             icon.SetIconMode(ItemIcon::Mode::DisabledWithSelectionMark);
             _warningDictionary[icon.Item()->Id] = WarningType::PreviouslyAssigned;
         }}};
    _itemList->SetItemList(sources);
    // Goes over a copy, so the loop doesn't depend on the slot's own list staying unchanged while
    // items are selected.
    for (const ItemPtr& item : ItemDataList(slot->SelectedItems()))
        _itemList->SelectItem(item->Id, false, false);
    // What has left the bag meanwhile drops out.
    if (_itemList->SelectedList().size() != slot->SelectedItems().size())
        slot->SetSelectedItems(_itemList->SelectedList());
    // Comes after the list is built, as it goes through the icons and must find the items put in
    // earlier already marked.
    SetWarnings();
    _emptyLabel->Object().SetActive(_itemList->Count() == 0);
    _itemList->Reposition(false, true);
    _refreshingItemList = false;
}

// The last reason counts.
void MaterialSelectWidget::SetWarnings() {
    // Needs a current slot. RefreshItemList calls it only after checking for one.
    const SlotInfo& slot = *_slotContainer->CurrentSlot;
    const auto elsewhere = _slotContainer->GatherOtherSlotsSelectedItemIds(&slot);
    const auto* craftSlot = dynamic_cast<const CraftSlotInfo*>(&slot);
    for (ItemIcon* icon : _itemList->Icons()) {
        const ItemData& item = *icon->Item();
        // An item without an entry gets one here with a zero value, and the checks below write
        // their reason through the reference.
        WarningType& warning = _warningDictionary[item.Id];
        // Items already put in keep their reason and their look, whatever else holds for them.
        if (warning == WarningType::PreviouslyAssigned)
            continue;
        // Being locked gives a reason only, while the checks after it also change the icon's mode.
        // A locked item that is chosen in another slot and too weak ends up with the level as its
        // reason.
        if (item.Locked())
            warning = WarningType::Locked;
        if (elsewhere.contains(item.Id)) {
            icon->SetIconMode(ItemIcon::Mode::DisabledWithSelectionMark);
            warning = WarningType::SelectedByOtherSlot;
        }
        // The stricter check. An item that passed the looser one for the list but fails here is
        // shown, though disabled. The level mark is set either way, so an icon that had it before
        // loses it.
        const bool isTooWeak = !slot.IsSuitableItem(item, false);
        icon->SetLevelWarning(isTooWeak);
        if (isTooWeak) {
            icon->SetIconMode(ItemIcon::Mode::Disabled);
            warning = WarningType::InsufficientTagLevel;
        }
        // The base of a modification needs at least one modification left. This comes last, so it
        // replaces a level reason and takes the level mark off again.
        if (craftSlot && craftSlot->IsModifyBase() && item.ModifiableCount < 1) {
            icon->SetIconMode(ItemIcon::Mode::Disabled);
            icon->SetLevelWarning(false);
            warning = WarningType::Unmodifiable;
        }
    }
}

void MaterialSelectWidget::OnUpdateSelectItem() {
    if (_refreshingItemList)
        return;
    if (const SlotPtr slot = _slotContainer ? _slotContainer->CurrentSlot : nullptr) {
        // The slot takes over the selection before its count is read and before the signal goes
        // out, so listeners find it up to date. The signal is also sent without a slot.
        slot->SetSelectedItems(_itemList->SelectedList());
        _textMaterialCount->SetText(Concat(slot->CurrentCount(), " / ", slot->TotalCount()));
        RefreshMaterialInfo();
    }
    ItemSelectionUpdated();
}

// --- What he touched

std::string MaterialSelectWidget::TextOf(WarningType warning) {
    switch (warning) {
        case WarningType::InsufficientTagLevel:
            return std::string(T::_("속성 레벨이 부족합니다."));
        case WarningType::Unmodifiable:
            return std::string(T::_("더 이상 가공할 수 없습니다."));
        case WarningType::SelectedByOtherSlot:
            return std::string(T::_("다른 재료로 선택했습니다."));
        case WarningType::PreviouslyAssigned:
            return std::string(T::_("이미 넣은 재료입니다."));
        case WarningType::Locked:
            return std::string(T::_("잠긴 아이템입니다."));
        // For an item with none of these reasons the text is empty, and so is the warning line in
        // the panel.
        default:
            return {};
    }
}

void MaterialSelectWidget::RefreshMaterialInfo() {
    // The colour of the required level depends on the item clicked last, so the bar is redrawn
    // even if there is no item and the panel gets hidden.
    RefreshUpperBar();
    const ItemPtr& item = _itemList->LastClickedItem;
    _itemInfo->SetActive(item != nullptr);
    if (!item)
        return;
    const auto warning = _warningDictionary.find(item->Id);
    _itemInfoIcon->SetIcon(*item);
    _itemInfoName->SetText(T::Format("{0} {1:lv:}", item->Name, item->Level));
    _itemInfoWarning->SetText(warning == _warningDictionary.end() ? std::string() : TextOf(warning->second));
}

void MaterialSelectWidget::OnClickHelpLink() {
    const SlotPtr slot = _slotContainer ? _slotContainer->CurrentSlot : nullptr;
    // Without a current slot there is nothing to explain, and the tap has no effect.
    auto* popup = slot ? UIManager::Popup()->Tooltip<UI::SlotInfoPopup>() : nullptr;
    if (!popup)
        return;
    popup->Set(
        {slot->Name, slot->RequiredLevel(), slot->RequiredTags(), slot->RequiredMaterials(), slot->SlotSourceInfo()});
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Sign = -1;
    popup->Show(*_textMaterialName, {0, 10});
    popup->BlurAllBut({&_textMaterialName->Object(), &_textMaterialCount->Object(), _helpLinkSprite});
}
