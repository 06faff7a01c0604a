/*
 * Declares the shop window, which other screens open by tab, by commodity or on the purchases box,
 * and which handles buying from there on. The chosen page lives in _isPurchasePage and
 * _selectedTab, and the offers in _commodities. Opening stores the choice, the server's answer
 * fills the offers, and Refresh shows the two together.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "market/shop/ShopTabs.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Messages {
struct Purchase;
struct Purchased;
}
namespace engine::ui {
class Widget;
}

class CurrencyWidget;

namespace UI::Shop {

class CommoditiesPage;
class PurchasedPage;
class PurchasesPage;
class ShopPortraitWidget;

// The shop: its commodities by tabs, the purchases box, and what came out of random boxes. It leads the player from the
// first tap to what he has bought.
class ShopGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    using Commodity = Logic::Shop::Commodity;
    using CommodityPtr = Logic::Shop::CommodityPtr;
    using CommodityList = Logic::Shop::CommodityList;
    using Purchases = std::vector<Messages::Purchase>;

    // Without a tab given, the window starts on Recommend, not on the tab last used.
    void Open() override { Open(TabType::Recommend); }
    void Open(TabType type);
    void Open(TabType type, const std::string& id);  // and offers that commodity
    void OpenPurchases();
    void BuyCommodity(const std::string& id);
    // Does nothing while another purchase is under way. Otherwise it opens a popup or a slot
    // check, and nothing is paid before the player confirms.
    void BuyCommodity(const CommodityPtr& commodity);
    // Hides the main widget, so it is to be undone with HidePurchasedPage and not on the page
    // itself.
    void ShowPurchasedPage(const CommodityPtr& commodity, const Purchases& purchases, bool withVoucher);
    void HidePurchasedPage();

    Logic::Notification::Notification& GetNotification() override { return _notification; }
    std::string_view UriAttribute() const override { return "Shop"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ShopGroup)

protected:
    // False when it only left the results page, with the window still open.
    bool TryClose() override;
    void OnScreenResized() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void CategoryUri(std::string_view category);
    void ListenToNews();
    void ShowChosenPage();
    void OnOpened();
    void MakeTabs();
    // Builds a fresh, sorted list at each call and leaves _commodities as it is.
    CommodityList FilterCommodities(TabType type) const;
    // Shows the page chosen by the fields below; reset is passed on to that page.
    void Refresh(bool reset);
    void SetIsBuying(bool isBuying);
    void CheckPlayerSlots(const CommodityPtr& commodity);
    void Confirm(const CommodityPtr& commodity);
    void OnBuyCommodity(const CommodityPtr& commodity);
    void OnPurchased(const CommodityPtr& commodity, const Messages::Purchased& purchased, bool withVoucher);

    engine::Ref<TabList> _tabList;
    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<PurchasedPage> _purchasedPage;
    engine::Ref<CommoditiesPage> _commoditiesPage;
    engine::Ref<PurchasesPage> _purchasesPage;
    engine::Ref<ShopPortraitWidget> _portraitWidget;
    // May hold fewer or more than two, since OnFirstFrame sets only as many as there are
    // currencies.
    std::vector<engine::Ref<CurrencyWidget>> _balances;  // of gems, then of coins

    CommodityList _commodities;  // as the server last offered them
    // Takes precedence over _selectedTab, which keeps its value while the purchases box is shown.
    bool _isPurchasePage = false;
    TabType _selectedTab = TabType::Recommend;
    // Change it through SetIsBuying, which keeps the loading icon in step.
    bool _isBuying = false;
    // True from a successful purchase, other than a random box, until its popup is finished.
    bool _isCheckingBoughtItems = false;
    // On while purchases wait to be accepted.
    Logic::Notification::Toggle _purchsesNotifiaction{Logic::Notification::Type::Important};
    Logic::Notification::Toggle _voucherNotifiaction{Logic::Notification::Type::Normal};
    // Sums up the two toggles above, which are attached in ListenToNews.
    Logic::Notification::Container _notification;
};
}
