/*
 * Runs the market window: the chosen tab decides which of three panels is open, and signals from
 * MarketSystem become markers, chat lines and alarms. Choices from the tab list, from links and
 * from the sale alarm meet in SelectMenuTab, while opening and searching go through ShowMainPage,
 * which resets the window to buying. OnFirstFrame must set up the panels and tabs before the first
 * markers are drawn. News also arrives while the window is closed, so the handlers that reload or
 * redraw the history list first ask whether it is open.
 */
#include "market/MarketGroup.h"

#include "core/Enums.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "hud/alarms/AlarmGroup.h"
#include "items/CurrencyWidget.h"
#include "items/Inventory.h"
#include "login/OptionSystem.h"
#include "market/CommodityListWidget.h"
#include "market/MarketHistoryWidget.h"
#include "market/MarketSystem.h"
#include "market/SellItemWidget.h"
#include "messages/items/Trade.h"
#include "social/SocialSystem.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"

using L10N::T;
using Logic::Item::Inventory;
using Logic::Market::ProductType;
using Shared::Economy::Currency;

namespace UI::Market {

REFLECT_MEMBER_ENUM(MarketGroup, Menu, Buy, MyMarket, Sell)
REFLECT_COMPONENT(MarketGroup, UIBase,
                  FIELDS(_titleWidget, _balance, _menuList, _goodsList, _historyList, _sellItemWidget), CALLS())

namespace {
constexpr float MessageTime = 3;

void Tell(const std::string& text) {
    SocialSystem::Instance().AddSystemChat(text, {}, true);
}
}

void MarketGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _goodsList->Init();
    // Builds the history tabs. SetNotification skips a tab that doesn't exist yet, so the markers
    // set at the end of this method would be lost if this came later.
    _historyList->Init();
    _balance->SetCurrencyType(Currency::TStone);
    FillTabs();
    _menuList->OnChosen(*this, &MarketGroup::SelectMenuTab);
    _historyList->PrototypeSearched.Add(*this, [this](const std::string& prototype) { OpenAndSearch(prototype); });
    auto& market = MarketSystem::Instance();
    // Changed tells only of later changes, so what already holds at the start is read here.
    _onExpiredNotification = market.HasExpired();
    _onPaymentPendingNotification = market.HasCollectiblePayment();
    market.HasExpired().Changed.Add(*this, [this](bool hasExpired) {
        _onExpiredNotification = hasExpired;
        UpdateNotifiactionMarkers();
    });
    market.OnProductCollectiblePaymentExists.Add(*this, &MarketGroup::OnProductCollectiblePaymentExists);
    market.OnProductSold.Add(*this, &MarketGroup::OnProductSold);
    market.OnProductPaymentReceived.Add(*this, &MarketGroup::OnProductPaymentReceived);
    market.OnProductStateUpdated.Add(*this, &MarketGroup::OnProductStateUpdated);
    UpdateNotifiactionMarkers();
}

void MarketGroup::FillTabs() {
    _menuList->BeginLoad();
    for (const Menu menu : Utils::Enums<Menu>::All()) {
        // One key serves both icon and caption: Menu::Buy gives "#MarketGroup+Menu.Buy".
        const std::string key = engine::Concat("#MarketGroup+Menu.", Utils::Enums<Menu>::NameOf(menu));
        _menuList->Add(menu, IconMap::Get(key), std::string(LocalizeSystem::Get(key)));
    }
    _menuList->EndLoad();
}

// --- Opening and closing

bool MarketGroup::TryOpen() {
    ShowMainPage(true);
    return UIBase::TryOpen();
}

bool MarketGroup::TryClose() {
    // The goods list is asked first. While its Back returns false the window stays open and the
    // base class isn't asked.
    return _goodsList->Back() && UIBase::TryClose();
}

void MarketGroup::OpenAndSearch(const Logic::Item::OrTagFilter& tagFilter, const Logic::Item::OrTagFilter& material,
                                int level) {
    Open();
    ShowMainPage(true);
    // Has to come last: ShowMainPage opens the goods list too and would replace the search.
    _goodsList->Open(tagFilter, material, level, true);
}

void MarketGroup::OpenAndSearch(const std::string& prototype) {
    OpenAndSearch(prototype, 0, {});
}

void MarketGroup::OpenAndSearch(const std::string& prototype, int prototypeLevel, const std::string& itemTag) {
    Open();
    ShowMainPage(true);
    _goodsList->Open(prototype, prototypeLevel, itemTag, true);
}

void MarketGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("Menu", *this, &MarketGroup::SelectMenuUri);
}

void MarketGroup::SelectMenuUri(std::string_view menu) {
    // A name that is no Menu value leaves the window as it is, without opening it.
    if (const auto type = Utils::Extensions::TryEnum<Menu>(menu)) {
        Open();
        SelectMenuTab(*type);
    }
}

// --- Its three panels

void MarketGroup::ShowMainPage(bool reset) {
    if (reset) {
        // Only tells the player; the page is still opened.
        if (!OptionSystem::IsMarketEnabled())
            UIManager::SystemMsg(T::_("현재 섬 장터를 점검하고 있습니다. 이용에 불편을 드려 죄송합니다."), MessageTime);
        _goodsList->Open(true);
        _historyList->Close(true);
        _sellItemWidget->Close(true);
        _menuList->Select(Menu::Buy);
        // Set directly, because SelectMenuTab would find Buy chosen after Buy and call this method
        // again without end.
        _selectedTab = Menu::Buy;
    }
    _titleWidget->SetTitle(T::_("{0} 섬", Session::Region.Name));
}

void MarketGroup::OpenGoodsList() {
    _goodsList->Open(false);
    _historyList->Close(false);
    _sellItemWidget->Close(false);
}

void MarketGroup::OpenHistoryList(ProductType type) {
    _goodsList->Close(false);
    _sellItemWidget->Close(false);
    _historyList->Open(type);
}

void MarketGroup::OpenSellItem() {
    _goodsList->Close(false);
    _historyList->Close(false);
    _sellItemWidget->Open(false);
}

void MarketGroup::SelectMenuTab(Menu menu) {
    // The former tab is needed to tell a repeated choice. Buy after Buy resets the whole page; Buy
    // after Sell or MyMarket only brings the goods list back through OpenGoodsList.
    const Menu before = std::exchange(_selectedTab, menu);
    if (menu == Menu::Buy && before == Menu::Buy)
        return ShowMainPage(true);
    _menuList->Select(menu);
    if (menu == Menu::Buy)
        OpenGoodsList();
    else if (menu == Menu::MyMarket)
        OpenHistoryList(ProductType::Sold);
    else
        OpenSellItem();
}

// --- News

void MarketGroup::UpdateNotifiactionMarkers() {
    // The tab of the window shows either kind of news, while the history tabs show their own. With
    // only expired goods, MyMarket and Expired are marked and Sold is not.
    _notification.SetOn(_onExpiredNotification || _onPaymentPendingNotification);
    const auto type = _notification.GetType();
    _menuList->SetNotification(Menu::MyMarket, _notification.On(), type);
    _historyList->SetNotification(ProductType::Expired, _onExpiredNotification, type);
    _historyList->SetNotification(ProductType::Sold, _onPaymentPendingNotification, type);
}

bool MarketGroup::IsSoldTabShown() const {
    // Closing the window leaves the history panel's own open flag as it was, so the window has to
    // be asked as well.
    return IsOpened() && _historyList->IsOpenedInSoldTab();
}

void MarketGroup::OnProductCollectiblePaymentExists(bool exists) {
    _onPaymentPendingNotification = exists;
    UpdateNotifiactionMarkers();
    if (IsSoldTabShown())
        _historyList->RefreshReceiveAllButton();
}

void MarketGroup::OnProductSold(const Messages::ProductSold& sold) {
    constexpr float AlarmTime = 4;
    const std::string text = T::_("<em>{0}</em> 아이템이 팔렸습니다.", std::string(sold.Item.Name),
                                  Inventory::CurrencyFormat(sold.Price, Currency::TStone));
    // The alarm can be touched long after the sale, so the handler holds a Ref and does nothing if
    // the window object is gone.
    UI::Alarm::AlarmGroup::ShowAlarm(text, "alarm_market", AlarmTime, [self = engine::Ref(this)] {
        if (!self)
            return;
        // Opening resets the window to Buy, so the tab is chosen afterwards.
        if (!self->IsOpened())
            self->Open();
        self->SelectMenuTab(Menu::MyMarket);
    });
    Tell(text);
    if (IsOpened())
        _historyList->Refresh();
}

void MarketGroup::OnProductPaymentReceived(const Messages::MarketPaymentReceived& received) {
    const std::string total = Inventory::CurrencyFormat(received.TotalPrice, Currency::TStone);
    const std::string name = received.FirstItemName;
    // For several items the text names the first and counts the rest: an ItemCount of 3 gives the
    // first name and 2 more.
    const std::string text = received.ItemCount > 1
                                 ? T::_("<em>{0}</em> 외 {1}개의 아이템을 팔아 <em>{2}</em>을 받았습니다.", name,
                                        received.ItemCount - 1, total)
                                 : T::_("<em>{0}</em> 아이템을 팔아 <em>{1}</em>을 받았습니다.", name, total);
    UIManager::SystemMsg(text, MessageTime);
    Tell(text);
}

void MarketGroup::OnProductStateUpdated(const Messages::ProductStateUpdated& updated) {
    // Only the Sold tab shows payments, so other states and other tabs need no redraw.
    if (updated.State == Shared::Market::ProductState::PaymentReceived && IsSoldTabShown())
        _historyList->PaymentReceived(updated.ProductId);
}
}
