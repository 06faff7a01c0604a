/*
 * Binds three panels, for goods, history and selling, to one tab choice and one notification
 * marker. Outside code enters through OpenAndSearch, SelectMenuTab or a link, and each of these
 * ends with one panel open. The private signal handlers keep the marker flags up to date and pass
 * changes on to the history panel.
 */
#pragma once

#include <string>

#include "market/Commodities.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Logic::Item {
class OrTagFilter;
}
namespace Messages {
struct MarketPaymentReceived;
struct ProductSold;
struct ProductStateUpdated;
}
namespace UI::Control {
class IconTabList;
}
class CurrencyWidget;
class UITitleWidget;

namespace UI::Market {

class CommodityListWidget;
class MarketHistoryWidget;
class SellItemWidget;

// The window of the island market: to buy, to look at the own dealings, and to sell. It tells the player what he has
// sold wherever he is.
class MarketGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    // The names matter at run time: links are parsed into them and the keys for icons and captions
    // are built from them, so renaming one changes both. SelectMenuTab treats whatever is neither
    // Buy nor MyMarket as Sell, so a new value needs its own branch there.
    enum class Menu { Buy, MyMarket, Sell };
    REFLECTED_MEMBER_ENUM(Menu)

    // For whoever lacks something: opens the window at what would help him.
    void OpenAndSearch(const Logic::Item::OrTagFilter& tagFilter, const Logic::Item::OrTagFilter& material, int level);
    void OpenAndSearch(const std::string& prototype);
    void OpenAndSearch(const std::string& prototype, int prototypeLevel, const std::string& itemTag);

    // Choosing Buy while it is already chosen resets the page.
    void SelectMenuTab(Menu menu);
    Logic::Notification::Notification& GetNotification() override { return _notification; }
    std::string_view UriAttribute() const override { return "Market"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MarketGroup)

protected:
    bool TryOpen() override;
    // False keeps the window open, as when the goods list still has a step to go back.
    bool TryClose() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void ShowMainPage(bool reset);
    void OpenGoodsList();
    void OpenHistoryList(Logic::Market::ProductType type);
    void OpenSellItem();
    void SelectMenuUri(std::string_view menu);
    void FillTabs();
    void UpdateNotifiactionMarkers();
    bool IsSoldTabShown() const;

    void OnProductCollectiblePaymentExists(bool exists);
    void OnProductSold(const Messages::ProductSold& sold);
    void OnProductPaymentReceived(const Messages::MarketPaymentReceived& received);
    void OnProductStateUpdated(const Messages::ProductStateUpdated& updated);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<CurrencyWidget> _balance;
    engine::Ref<UI::Control::IconTabList> _menuList;
    engine::Ref<CommodityListWidget> _goodsList;
    engine::Ref<MarketHistoryWidget> _historyList;
    engine::Ref<SellItemWidget> _sellItemWidget;
    Logic::Notification::Toggle _notification{Logic::Notification::Type::Important};
    Menu _selectedTab = Menu::Buy;
    // Kept apart from the marker, since either can change alone and the marker must stay on while
    // the other holds.
    bool _onExpiredNotification = false;
    bool _onPaymentPendingNotification = false;
};
}
