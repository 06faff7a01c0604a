#pragma once

#include <string>

#include "market/Commodities.h"
#include "uikit/AnimationWidget.h"
#include "uikit/Notification.h"

class KScrollView;
class RectLayoutComponent;
class SelectableButton;

namespace UI::Market {

class CommodityList;
class MarketFavoritesButton;

// The player's own dealings: what he has sold, bought and offered, what came back, and what he has marked.
class MarketHistoryWidget : public AnimationWidget {
public:
    using ProductType = Logic::Market::ProductType;

    engine::Signal<const std::string&> PrototypeSearched;  // he wants to see others of that kind

    void Init();
    void Open(ProductType type);
    void Refresh();  // something was sold: shows what is left, and what came of it
    void Close(bool instant);
    bool IsOpenedInSoldTab() const { return _isOpen && _currentTab == ProductType::Sold; }
    void SetNotification(ProductType type, bool on, Logic::Notification::Type notificationType);
    void RefreshReceiveAllButton();
    void PaymentReceived(const std::string& productId);  // empty for all

    REFLECTED_COMPONENT(MarketHistoryWidget)

private:
    void SelectTab(ProductType type);
    void OnCommoditySelected(const Logic::Market::CommodityPtr& commodity);
    void OnActionButtonClicked();
    void OnSearchButtonClicked();
    void OnReceiveAllButtonClicked();
    void AskToBuy(const Logic::Market::CommodityPtr& commodity);

    engine::Ref<KScrollView> _tabList;
    engine::Ref<CommodityList> _commodityList;
    engine::Ref<AnimationWidget> _buttonContainer;
    engine::Ref<SelectableButton> _actionButton;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<MarketFavoritesButton> _favoritesButton;
    engine::Ref<engine::SceneObject> _receiveButtonBar;
    engine::Ref<SelectableButton> _receiveAllButton;
    engine::Ref<RectLayoutComponent> _layout;

    ProductType _currentTab = ProductType::Sold;
    Logic::Market::Commodities _commodities;
    bool _isOpen = false;
};
}
