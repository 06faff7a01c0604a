/*
 * Shows one tab of the shop: picks a list that suits the tab, fills it, and puts a bar below it
 * with the mileage balance and up to two buttons. Init comes first, as it gives the lists their
 * callback and the button pool its base. Show makes the bar before it fills the list, because the
 * bar's height decides how much room the list has. MakeBottomBar also leaves state for later
 * events: a flag that lets wallet updates refresh the balance, and the actions in button order, by
 * which a click is resolved.
 */
#include "market/shop/CommoditiesPage.h"

#include <algorithm>

#include "accountkit/ZimAPI.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/PaidCurrencyInfoPopup.h"
#include "items/WalletExtension.h"
#include "market/shop/CommodityLists.h"
#include "market/shop/ShopVouchersPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/Notification.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::Item::Inventory;
using Logic::Shop::CommodityContents;
using Logic::Shop::CommodityPtr;
using Shared::Economy::Currency;
using Shared::Voucher::GuideType;

namespace UI::Shop {

REFLECT_COMPONENT(CommoditiesPage, engine::Component,
                  FIELDS(_lists, _bottomBarWidget, _buttonBase, _mileableAmountLabel, _notReadyYet), CALLS())

namespace {
// Something that other players have paid for with money.
bool HoldsPaidCurrency(const CommodityPtr& commodity) {
    // An entry counts by its currency alone and its amount is not looked at, whereas CoinAmount
    // and GemAmount below have to be above zero.
    const auto holds = [](const CommodityContents& contents) {
        return std::ranges::any_of(contents.Money, [](const Money& money) {
            return money.Currency == Currency::Gem || money.Currency == Currency::Coin;
        });
    };
    return commodity->CoinAmount > 0 || commodity->GemAmount > 0 || holds(commodity->Contents) ||
           holds(commodity->DailyContents);
}
}

void CommoditiesPage::Init(std::function<void(const std::string&)> selected) {
    // Has to happen before the lists are filled: SetList hands copies of the callback down to the
    // widgets, and a later change would not reach those copies.
    for (const auto& list : _lists)
        list->Selected = selected;
    _buttons.SetBase(_buttonBase);
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) {
        // The index is looked up at the click, not when the button is made, so a pooled button
        // that now stands for another action runs the current one.
        button.Clicked.Add(*this, [this, &button] { OnClickActionButton(_buttons.IndexOf(&button)); });
    });
}

void CommoditiesPage::OnEnable() {
    InventorySystem::Instance().WalletUpdated.Add(*this, &CommoditiesPage::UpdateMileageAmountLabel);
}

void CommoditiesPage::OnDisable() {
    // Instance() is asked for only when there is one, so a page that is disabled after the system
    // has gone has nothing to undo.
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().WalletUpdated.Remove(*this);
}

// The result is used as an index into _lists, so the order of the enum and of the lists set up for
// the page must agree: Animal gives Full, which is entry 1. A tab that is not named here gets the
// grid.
CommoditiesPage::ListType CommoditiesPage::ListOf(TabType tabType) {
    switch (tabType) {
        case TabType::Recommend:
            return ListType::Recommend;
        case TabType::Package:
        case TabType::Animal:
            return ListType::Full;
        case TabType::Item:
        case TabType::Mileage:
            return ListType::Single;
        default:
            return ListType::Grid;
    }
}

void CommoditiesPage::Show(TabType tabType, const Logic::Shop::CommodityList& commodities, bool reset) {
    Object().SetActive(true);
    const auto shown = static_cast<std::size_t>(ListOf(tabType));
    for (std::size_t i = 0; i < _lists.size(); ++i)
        _lists[i]->Object().SetActive(i == shown);
    MakeBottomBar(commodities);
    CommodityListBase& list = *_lists[shown];
    // Comes before SetList, which updates anchors and repositions the view and so needs the final
    // area. A hidden bar gives the room back with 0; a list without a scroll view has no panel to
    // adjust.
    if (engine::ui::Panel* panel = list.Panel())
        panel->Anchor.Bottom.Absolute = _bottomBarWidget->Object().OwnActive() ? _bottomBarWidget->Height() : 0;
    list.SetList(commodities, reset);
    _notReadyYet->SetActive(commodities.empty());
}

// --- What the player has

void CommoditiesPage::MakeBottomBar(const Logic::Shop::CommodityList& commodities) {
    constexpr int Gap = 10;
    // One commodity priced in mileage is enough. The flag must be set before
    // UpdateMileageAmountLabel is called below, which does nothing without it.
    _isMileageInfo = std::ranges::any_of(commodities, [](const CommodityPtr& commodity) {
        return commodity->Money.Currency == Currency::CashshopMileage;
    });
    // Position in this vector is the button's index. With both actions the voucher button is 0 and
    // the currency button 1; without vouchers the currency button becomes 0.
    _buttonActions.clear();
    if (std::ranges::any_of(commodities, [](const CommodityPtr& commodity) { return !commodity->VoucherId.empty(); }))
        _buttonActions.push_back(ButtonAction::Voucher);
    if (ZimAPI::GetCountry() == QPCountry::Japan && std::ranges::any_of(commodities, HoldsPaidCurrency))
        _buttonActions.push_back(ButtonAction::PaidCurrency);
    _bottomBarWidget->Object().SetActive(_isMileageInfo || !_buttonActions.empty());
    _mileableAmountLabel->Object().SetActive(_isMileageInfo);
    UpdateMileageAmountLabel();

    std::vector<engine::ui::Widget*> row{_mileableAmountLabel.Get()};
    _buttons.BeginLoad();
    for (const ButtonAction action : _buttonActions) {
        SelectableButton& button = *_buttons.GetNext();
        button.SetText(action == ButtonAction::Voucher ? T::_("이용권 보기") : T::_("소지재화 확인"));
        // Set to true or false on each pass, since a reused button may still show the sign from
        // its earlier action.
        const bool hasNews = action == ButtonAction::Voucher &&
                             WalletExtension::HasVouchers(InventorySystem::Wallet(), GuideType::Cashshop);
        engine::SceneObject* sign = button.Object().FindBelow("Notification");
        sign->SetActive(hasNews);
        sign->Get<engine::ui::Sprite>()->SetColor(Logic::Notification::GetTypeColor(Logic::Notification::Type::Normal));
        // The size follows the text, so it comes after SetText and before the row is laid out.
        button.ToPreferredSize();
        row.push_back(button.Widget());
    }
    _buttons.EndLoad();
    const engine::Rect bar = _bottomBarWidget->LocalRect();
    UIUtility::WidgetsReposition(row, engine::Vec3(bar.X + Gap, bar.Center().y, 0), {1, 0, 0}, Gap);
}

void CommoditiesPage::UpdateMileageAmountLabel() {
    // The wallet signal also arrives while a tab without mileage is shown; the label is hidden
    // then and needs no text.
    if (!_isMileageInfo)
        return;
    constexpr Currency Mileage = Currency::CashshopMileage;
    _mileableAmountLabel->SetText(T::Format("[icon={0}:1.2] {1}  {2}", Inventory::GetIcon(Mileage), T::GetName(Mileage),
                                            WalletExtension::GetBalance(InventorySystem::Wallet(), Mileage)));
}

void CommoditiesPage::OnClickActionButton(int index) {
    // Ignores an index that has no action, and a click while there is no popup group to show
    // anything in.
    if (index < 0 || index >= std::ssize(_buttonActions) || !UIManager::Popup())
        return;
    if (_buttonActions[static_cast<std::size_t>(index)] == ButtonAction::Voucher)
        return UIManager::Popup()->Tooltip<ShopVouchersPopup>()->Show(engine::Vec2(0));
    UIManager::Popup()->Tooltip<PaidCurrencyInfoPopup>()->DefaultSetting().Show(engine::Vec2(0));
}
}
