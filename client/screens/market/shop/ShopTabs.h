#pragma once

#include "engine/events/Signal.h"
#include "engine/types/Reflected.h"
#include "market/shop/Commodity.h"
#include "uikit/SelectableWidget.h"

namespace UI::Control {
class IconTabList;
}
namespace engine::ui {
class Label;
class Sprite;
}

namespace UI::Shop {

enum class TabType { Recommend, Coin, Gem, Package, Animal, Item, Random, Mileage };
REFLECTED_ENUM(TabType)

// Whether a commodity is offered on that tab.
bool IsValidCommodity(TabType type, const Logic::Shop::Commodity& commodity);

// The way to the purchases box.
class PurchaseTabWidget : public SelectableWidget {
public:
    void SetMode(bool isSimple);  // without its name
    void SetNotifiation(bool on);

    REFLECTED_COMPONENT(PurchaseTabWidget)

protected:
    void OnInit() override;

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Sprite> _notificationObject;
};

// The tabs of the shop, and at their end the one of the purchases box.
class TabList : public engine::Component {
public:
    engine::Signal<TabType> Selected;
    engine::Signal<> PurchaseSelected;

    void Init();
    TabList& SettingBegin();
    TabList& AddTab(TabType type);
    TabList& SettingFinish();
    void SelectTab(TabType type);
    void SelectPurchaseTab();
    void SetVoucherNotification(bool on);
    PurchaseTabWidget& PurchaseTab() const { return *_purchaseTab; }

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(TabList)

private:
    void Choose(TabType type) { Selected(type); }
    void OnResizeScreen();

    engine::Ref<UI::Control::IconTabList> _tabs;
    engine::Ref<PurchaseTabWidget> _purchaseTab;
};
}
