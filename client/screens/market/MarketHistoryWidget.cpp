/*
 * Shows five lists of the player's dealings in one panel, one tab at a time. SelectTab puts the
 * tab's type and sort condition into _commodities.Request and asks for the goods; GoodsListUpdated
 * later fills the list and brings the buttons in line with the selection. _currentTab decides what
 * the action button says and does, and whether the bar for receiving payments is there. Init has
 * to run once before the panel is opened, since it makes the tabs and connects the signals.
 */
#include "market/MarketHistoryWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "market/CommodityList.h"
#include "market/MarketCategories.h"
#include "market/MarketFavoritesButton.h"
#include "market/MarketSystem.h"
#include "messages/items/Trade.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Item::Inventory;
using Logic::Market::CommodityPtr;
using Logic::Market::ProductType;

namespace UI::Market {

REFLECT_COMPONENT(MarketHistoryWidget, AnimationWidget,
                  FIELDS(_tabList, _commodityList, _buttonContainer, _actionButton, _searchButton, _favoritesButton,
                         _receiveButtonBar, _receiveAllButton, _layout),
                  CALLS())

namespace {
// The order here is the order of the tabs, and TabOf relies on it: Registered is tab 2. Captions
// are only marked for translation here and translated in Init.
constexpr std::pair<ProductType, std::string_view> ProductTabsOrder[] = {
    {ProductType::Sold, T::N_("판매 내역")},
    {ProductType::Purchased, T::N_("구매 내역")},
    {ProductType::Registered, T::N_("등록된 물품")},
    {ProductType::Expired, T::N_("만료된 물품")},
    {ProductType::Favorites, T::N_("찜 목록")}};

// A type that isn't in the table gives 5, one past the last tab, which the range check in
// SetNotification turns away.
int TabOf(ProductType type) {
    const auto tab = std::ranges::find(ProductTabsOrder, type, &std::pair<ProductType, std::string_view>::first);
    return static_cast<int>(tab - std::begin(ProductTabsOrder));
}
}

void MarketHistoryWidget::Init() {
    _commodityList->Init();
    // Leaves room below the last product, so that it can be scrolled clear of the buttons.
    _commodityList->SetScrollEndPadding(_buttonContainer->Widget()->Height());
    _commodityList->CommoditySelected.Add(*this, &MarketHistoryWidget::OnCommoditySelected);
    _commodities.GoodsListUpdated.Add(*this, [this] {
        // The answer can arrive after the panel was closed, and must not bring its buttons back.
        if (!_isOpen)
            return;
        _commodityList->Set(_commodities);
        // The new goods may have changed or emptied the selection, and the buttons depend on it.
        OnCommoditySelected(_commodityList->Selected());
    });
    _commodities.Request.Condition = _commodityList->GetSortCondition();
    _actionButton->Clicked.Add(*this, &MarketHistoryWidget::OnActionButtonClicked);
    _searchButton->Clicked.Add(*this, &MarketHistoryWidget::OnSearchButtonClicked);
    _receiveAllButton->Clicked.Add(*this, &MarketHistoryWidget::OnReceiveAllButtonClicked);
    auto& tabs = _tabList->Nodes();
    tabs.BeginLoad();
    for (const auto& [type, caption] : ProductTabsOrder) {
        auto* tab = tabs.GetNext()->Get<CategoryNodeWidget>();
        tab->Set(T::_(caption));
        tab->Clicked.Add(*this, [this, tab, type = type] {
            // Touching the chosen tab doesn't load it again; Refresh calls SelectTab directly
            // where a reload is wanted.
            if (!tab->Selected())
                SelectTab(type);
        });
    }
    tabs.EndLoad();
    _tabList->ResetPosition();
    UIManager::AddOnScreenResized(*this, [this] {
        _layout->UpdateLayout();
        _commodityList->UpdateItemsActivate();  // in the room that it has now
    });
}

void MarketHistoryWidget::Open(ProductType type) {
    _isOpen = true;
    Object().SetActive(true);
    SetAlpha(1);
    // The anchors are updated twice: first so that the layout works with the present size, then so
    // that what is anchored to its parts follows the result.
    UIUtility::UpdateAnchors(&Object());
    _layout->UpdateLayout();  // in the room that it has now
    UIUtility::UpdateAnchors(&Object());
    SelectTab(type);
}

void MarketHistoryWidget::Refresh() {
    // A sale takes a product from the registered goods to the sold ones, so the other three lists
    // are still right.
    if (_isOpen && (_currentTab == ProductType::Registered || _currentTab == ProductType::Sold))
        SelectTab(_currentTab);
}

void MarketHistoryWidget::Close(bool instant) {
    // An instant close goes on even if the panel counts as closed, so that the window's reset also
    // hides a panel that was never opened.
    if (!instant && !_isOpen)
        return;
    _isOpen = false;
    Delay = 0;
    SetAlpha(0, !instant);
}

void MarketHistoryWidget::SetNotification(ProductType type, bool on, Logic::Notification::Type notificationType) {
    const int index = TabOf(type);
    if (index >= _tabList->Nodes().Count())
        return;
    engine::SceneObject* sign = _tabList->Nodes()[index]->FindBelow("Notification");
    sign->SetActive(on);
    sign->Get<engine::ui::Sprite>()->SetColor(Logic::Notification::GetTypeColor(notificationType));
}

void MarketHistoryWidget::SelectTab(ProductType type) {
    // Has to come first: RefreshReceiveAllButton reads it below, and so does OnCommoditySelected
    // once the goods arrive.
    _currentTab = type;
    _buttonContainer->SetAlpha(0);
    RefreshReceiveAllButton();
    const int index = TabOf(type);
    for (int i = 0; i < _tabList->Nodes().Count(); ++i)
        _tabList->Nodes().Get<CategoryNodeWidget>(i)->SetSelected(i == index);
    _tabList->MoveToVisibleArea(index, false);
    _commodities.Request.Type = type;
    _commodityList->SetLoading();
    _commodityList->SetProductType(type);
    // Read after the list knows its new type and before the request goes out, so that the request
    // carries the order that belongs to this tab.
    _commodities.Request.Condition = _commodityList->GetSortCondition();
    _commodities.Get(true);
}

// --- What can be done with a product

void MarketHistoryWidget::OnCommoditySelected(const CommodityPtr& commodity) {
    if (!commodity)
        return _buttonContainer->SetAlpha(0);
    _buttonContainer->Object().SetActive(true);
    _buttonContainer->SetAlpha(1);
    // Sold and purchased goods have no action, and the empty text hides the button.
    // OnActionButtonClicked chooses by the same tabs, so a new action has to be added in both
    // places.
    const std::string action = _currentTab == ProductType::Registered ? std::string(T::_("등록 취소"))
                               : _currentTab == ProductType::Expired  ? std::string(T::_("받기"))
                               : _currentTab == ProductType::Favorites
                                   ? T::_("<t_stone> {0} 구매", T::Format("{0:N0}", commodity->FinalPrice))
                                   : std::string();
    _actionButton->Object().SetActive(!action.empty());
    if (!action.empty())
        _actionButton->SetText(action);
    // Outside the favourites tab null is passed, which hides the favourite button.
    _favoritesButton->Set(_currentTab == ProductType::Favorites ? commodity : nullptr,
                          [this](const CommodityPtr& changed) { _commodityList->UpdateCommodity(changed); });
}

void MarketHistoryWidget::OnActionButtonClicked() {
    const CommodityPtr commodity = _commodityList->Selected();
    if (!commodity)
        return;
    if (_currentTab == ProductType::Registered)
        _commodities.Unregister(commodity);
    else if (_currentTab == ProductType::Expired)
        _commodities.Withdraw(commodity);
    else if (_currentTab == ProductType::Favorites)
        AskToBuy(commodity);
}

void MarketHistoryWidget::AskToBuy(const CommodityPtr& commodity) {
    const auto item = commodity->GetItem();
    if (!item)
        return;
    // The handler keeps the product it asked about, so a selection changed meanwhile doesn't alter
    // what is bought. The Ref covers a panel that is gone before the answer.
    UIManager::MessageBox()->Show(
        T::_("{0:으로} <em>{1}</em>{1:-을} 구매합니다",
             Inventory::CurrencyFormat(commodity->FinalPrice, Inventory::Currency::TStone), item->Name),
        [self = engine::Ref(this), commodity](bool isOk) {
            if (isOk && self)
                self->_commodities.Buy(commodity);
        },
        T::_("확인"));
}

void MarketHistoryWidget::OnSearchButtonClicked() {
    const CommodityPtr commodity = _commodityList->Selected();
    if (const auto item = commodity ? commodity->GetItem() : nullptr)
        PrototypeSearched(item->PrototypeId);
}

// --- Payments

void MarketHistoryWidget::RefreshReceiveAllButton() {
    const bool isSold = _currentTab == ProductType::Sold;
    // The bar takes room from the list, so the layout is worked out again, but only when the bar
    // really comes or goes.
    if (_receiveButtonBar->OwnActive() != isSold) {
        _receiveButtonBar->SetActive(isSold);
        _layout->UpdateLayout();
        UIUtility::UpdateAnchors(&Object());
    }
    _receiveAllButton->SetSuppressed(!MarketSystem::Instance().HasCollectiblePayment());
}

void MarketHistoryWidget::OnReceiveAllButtonClicked() {
    // The list changes only when the answer arrives, not at the click.
    if (!_receiveAllButton->Suppressed())
        MarketSystem::Send(Messages::MarketCollectAllPayments{}).On<Messages::Products>(*this, [this] {
            PaymentReceived({});
        });
}

// Serves both the answer for all payments and the news of a single one from MarketGroup, so the
// button is brought up to date either way.
void MarketHistoryWidget::PaymentReceived(const std::string& productId) {
    _commodityList->PaymentReceived(productId);
    RefreshReceiveAllButton();
}
}
