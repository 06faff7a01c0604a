/*
 * Lets a player choose things from the bag, set one price for each of them and put them on the
 * market after a confirmation. PriceInputWidget holds the price and signals each time it is set;
 * SellItemWidget listens to that, to the item list and to the inventory, and brings them together
 * in UpdateRegisterButton. That method does nothing while the widget is closed, so Open raises its
 * flag before it refreshes anything. A click on the register button reads selection and price
 * afresh, works out the fee, asks the player and registers only on a yes.
 */
#include "market/SellItemWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweener.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/NumberInputPopup.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfo.h"
#include "market/Commodity.h"
#include "market/MarketSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::ui::EventListener;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Item::SafeLevel;
using Currency = Shared::Economy::Currency;

namespace UI::Market {

REFLECT_COMPONENT(PriceInputWidget, engine::Component,
                  FIELDS(_priceContainer, _priceInput, _clearBtn, _taxTooltip, _taxTooltipLabel, _insertAlarm), CALLS())
REFLECT_COMPONENT(SellItemWidget, AnimationWidget,
                  FIELDS(_itemList, _itemInfo, _priceInput, _registerButton, _multiselectButton), CALLS())

namespace {
// In seconds: 24 * 60 * 60 = 86,400. It is passed on with each registration.
constexpr float Day = 86'400;
constexpr float FadeInDelay = 0.2f;
}

// --- The price

void PriceInputWidget::Init() {
    // These handlers are added on each call, so Init is meant to run once. The owner calls it,
    // from SellItemWidget::OnCreate.
    EventListener::Get(*_priceContainer).Clicked.Add(*this, [this](engine::SceneObject*) { OnClickPriceInput(); });
    _clearBtn->Clicked.Add(*this, &PriceInputWidget::ClearPrice);
    _taxTooltip->Clicked.Add(*this, &PriceInputWidget::ExplainFee);
    _taxTooltipLabel->SetText(T::_("수수료 {0:P0}", MarketSystem::GetMarketListingFeeRate()));
    UpdatePrice();
}

void PriceInputWidget::SetPrice(std::int64_t price) {
    _price = price;
    UpdatePrice();
}

// Brings label and clear button in line with _price, then signals. The signal also goes out when
// the same price is set again, so listeners must bear repeated calls.
void PriceInputWidget::UpdatePrice() {
    _priceInput->SetText(T::Format("{0:N0}", _price));
    // The button is hidden by its alpha alone; at a price of 0 there is nothing to clear.
    _clearBtn->Widget()->SetAlpha(_price > 0 ? 1.0f : 0.0f);
    PriceChanged();
}

void PriceInputWidget::OnClickPriceInput() {
    if (auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<NumberInputPopup>() : nullptr)
        popup->Show(
            _price, Currency::TStone, T::_("가격 설정"),
            [self = engine::Ref(this)](std::int64_t price) {
                // The popup answers later, when this widget may be gone, hence the Ref instead of
                // a bare this.
                if (self)
                    self->SetPrice(price);
            },
            Logic::Market::Commodity::HighestPrice);
}

void PriceInputWidget::ExplainFee() {
    constexpr float Duration = 10;
    auto* tooltip = UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Set({}, T::_("물품 등록시 수수료를 {0:P0} 지불합니다", MarketSystem::GetMarketListingFeeRate()), 300);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    // The sign stays selected for as long as the tooltip is up. The callback holds its own Ref to
    // the sign, so it doesn't depend on this widget still being there.
    tooltip->AddOnFinished([sign = _taxTooltip] {
        if (sign)
            sign->SetSelected(false);
    });
    _taxTooltip->SetSelected(true);
    tooltip->Show(*_taxTooltip->Widget(), {}, Duration);
}

void PriceInputWidget::InsertAlarm(bool on) {
    engine::SceneObject& alarm = _insertAlarm->Object();
    // UpdateRegisterButton calls this on every change. Without the early return, each call would
    // start the animation over.
    if (alarm.OwnActive() == on)
        return;
    alarm.SetActive(on);
    if (on) {
        _insertAlarm->PlayForward();
        _insertAlarm->ResetToBeginning();
    }
}

// --- The things

bool SellItemWidget::IsTradable(const ItemData& item) {
    // An item exactly at the durability limit still passes. UpdateRegisterButton tells the player
    // which of these three conditions failed, so a new condition here needs a message there.
    return item.Tradable() && !item.IsEquipments &&
           item.DurabilityRatio() >= MarketSystem::RegistrationLimitedDurability;
}

void SellItemWidget::OnCreate() {
    _itemList->SetSelectableCount(1);
    _itemList->OnUpdateSelectItem.Add(*this, &SellItemWidget::UpdateRegisterButton);
    _itemList->OnLongPress.Add(*this, &SellItemWidget::OnLongPress);
    _multiselectButton->Clicked.Add(*this, [this] { MultiselectMode(!IsMultiselect()); });
    _priceInput->Init();
    // Init has already raised PriceChanged once by now, before anyone listened.
    _priceInput->PriceChanged.Add(*this, &SellItemWidget::UpdateRegisterButton);
    _registerButton->Clicked.Add(*this, &SellItemWidget::OnClickRegisterButton);
}

void SellItemWidget::OnEnable() {
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &SellItemWidget::OnUpdateInventory);
}

void SellItemWidget::OnDisable() {
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    // The flag falls before the price is cleared, because ClearPrice signals and
    // UpdateRegisterButton would otherwise refresh a widget that is being disabled.
    _isOpen = false;
    if (_priceInput)
        _priceInput->ClearPrice();
}

void SellItemWidget::Open(bool instant) {
    // An instant call goes through even when the widget is open, and so resets selection and list.
    if (!instant && _isOpen)
        return;
    _isOpen = true;
    Object().SetActive(true);
    Delay = instant ? 0 : FadeInDelay;
    SetAlpha(1, !instant);
    UIUtility::UpdateAnchors(&Object());
    // Each opening starts in single selection with nothing selected.
    MultiselectMode(false);
    OnUpdateInventory();
    UpdateRegisterButton();
}

void SellItemWidget::Close(bool instant) {
    // An instant close is carried out even when already closed, which forces the alpha to 0. The
    // object isn't deactivated here, so the price stays until OnDisable.
    if (!instant && !_isOpen)
        return;
    _isOpen = false;
    Delay = 0;
    SetAlpha(0, !instant);
}

bool SellItemWidget::IsMultiselect() const {
    return _itemList->IsMultiSelectMode();
}

void SellItemWidget::MultiselectMode(bool enable) {
    // The list itself keeps the mode, and IsMultiselect asks it, so there is no second flag here
    // that could disagree.
    _itemList->SetSelectableCount(enable ? -1 : 1);
    // A click from before the switch must not bring up a warning afterwards.
    _itemList->LastClickedItem = nullptr;
    _itemList->DeselectAllItems(true);
    _multiselectButton->SetSelected(enable);
}

void SellItemWidget::OnLongPress(const Logic::Item::ItemPtr& item) {
    if (IsMultiselect() || !item)
        return;
    _itemList->SelectItem(item->Id, true, true);
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
}

void SellItemWidget::OnUpdateInventory() {
    // Both lists are rebuilt from the whole bag. Things that can't be sold stay visible in a
    // section of their own, shown as disabled, and a click on one explains why.
    _validItems.clear();
    _invalidItems.clear();
    for (const auto& item : InventorySystem::Instance().PlayerItemList())
        (IsTradable(*item) ? _validItems : _invalidItems).push_back(item);
    const ItemList::SetStruct sections[] = {
        {.List = &_validItems, .OnInit = [](ItemIcon& icon) { icon.SetIconMode(ItemIcon::Mode::Enabled); }},
        {.List = &_invalidItems, .OnInit = [](ItemIcon& icon) { icon.SetIconMode(ItemIcon::Mode::Disabled); }}};
    _itemList->SetItemList(sections);
    UpdateRegisterButton();
}

void SellItemWidget::UpdateRegisterButton() {
    constexpr float MessageTime = 3;
    if (!_isOpen)
        return;
    // Taking the clicked item out of the list as it is read makes the warning appear once per
    // click, not again on the next price or inventory change.
    if (const auto clicked = std::exchange(_itemList->LastClickedItem, nullptr); clicked && !IsTradable(*clicked)) {
        UIManager::SystemMsg("MarketWarning",
                             !clicked->Tradable() ? std::string(T::_("거래할 수 없는 아이템입니다."))
                             : clicked->IsEquipments ? std::string(T::_("착용중인 아이템은 등록할 수 없습니다."))
                                                     : T::_("내구도가 {0:P0} 미만인 아이템은 등록할 수 없습니다",
                                                            MarketSystem::RegistrationLimitedDurability),
                             MessageTime);
        // A refused click leaves the item info, button and alarm as they were.
        return;
    }
    const auto item = _itemList->LastSelectedItem();
    const bool hasPrice = _priceInput->GetPrice() > 0;
    _itemInfo->Show(item);
    _registerButton->Object().SetActive(item != nullptr);
    // With an item but no price, the button is visible yet suppressed, and the alarm points at the
    // price. Without an item, the button is hidden and the alarm is off.
    _registerButton->SetSuppressed(!item || !hasPrice);
    _priceInput->InsertAlarm(item && !hasPrice);
    const std::size_t count = _itemList->SelectedList().size();
    _registerButton->SetText(count < 2 ? std::string(T::_("등록")) : T::_("{0}개 등록", count));
}

// --- Offering them

std::int64_t SellItemWidget::FeeFor(std::int64_t price, double rate) {
    // The fraction is dropped, but the fee is at least 1. At a rate of 0.05, a price of 150 gives
    // 7.5 and so 7, while a price of 10 gives 0.5, then 0, and so 1.
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(static_cast<double>(price) * rate));
}

// Needs at least one item, since the result of max_element is dereferenced unchecked;
// OnClickRegisterButton turns empty selections away first.
std::string SellItemWidget::QuestionFor(const ItemDataList& items, std::int64_t price) {
    const std::string priceText = Inventory::CurrencyFormat(price, Currency::TStone);
    // The first of those that are best protected stands for all.
    const ItemData& item = **std::ranges::max_element(items, {}, [](const auto& one) { return one->SafeLevel; });
    if (items.size() == 1)
        switch (item.SafeLevel) {
            case SafeLevel::Protected:
                return T::_("<em>임무</em> 수행에 필요한 <em>{0}</em>{0:-을} <em>{1:N0}</em> 에 등록하시겠습니까?",
                            item.Name, priceText);
            case SafeLevel::Locked:
                return T::_("<em>잠금</em> 설정된 <em>{0}</em>{0:-을} <em>{1:N0}</em> 에 등록하시겠습니까?", item.Name,
                            priceText);
            default:
                return T::_("<em>{0}</em>{0:-을} <em>{1:N0}</em> 에 등록하시겠습니까?", item.Name, priceText);
        }
    // The named item isn't counted: with three selected, the text names one and speaks of 2
    // others.
    const std::size_t others = items.size() - 1;
    switch (item.SafeLevel) {
        case SafeLevel::Protected:
            return T::_(
                "<em>임무</em> 수행에 필요한 <em>{0}</em> 외 {1}개 물품을 각각 <em>{2:N0}</em>에 등록하시겠습니까?",
                item.Name, others, priceText);
        case SafeLevel::Locked:
            return T::_("<em>잠금</em> 설정된 <em>{0}</em> 외 {1}개 물품을 각각 <em>{2:N0}</em>에 등록하시겠습니까?",
                        item.Name, others, priceText);
        default:
            return T::_("<em>{0}</em> 외 {1}개 물품을 각각 <em>{2:N0}</em>에 등록하시겠습니까?", item.Name, others,
                        priceText);
    }
}

void SellItemWidget::OnClickRegisterButton() {
    const ItemDataList items = _itemList->SelectedList();
    const std::int64_t price = _priceInput->GetPrice();
    if (_registerButton->Suppressed() || price <= 0 || items.empty())
        return;
    const std::int64_t fee = FeeFor(price, MarketSystem::GetMarketListingFeeRate());
    const std::string notice = T::_("\n[size=24][ffffffb2]선불 수수료 {0}{0:-은} 환불되지 않습니다.[-][/size]",
                                    Inventory::CurrencyFormat(fee, Currency::TStone));
    // Items and price are captured by value, so what gets registered is what the player was asked
    // about, even if selection or price change while the box is open.
    UIManager::MessageBox()->Show(engine::Concat(QuestionFor(items, price), notice), [items, price](bool isOk) {
        if (isOk)
            MarketSystem::RegisterCommodity(items, price, Day);
    });
}
}
