/*
 * Decides which commodities belong to which tab of the shop, and runs the strip of tabs with the
 * purchases box at its end. The owner fills the strip with SettingBegin, AddTab and SettingFinish
 * in that order, and listens to Selected and PurchaseSelected. Taps only raise these signals;
 * SelectTab and SelectPurchaseTab mark the choice and keep the two sides from being marked
 * together. The arrangement follows the screen as long as the list is enabled.
 */
#include "market/shop/ShopTabs.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconTabList.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Shop::Commodity;
using Shared::Economy::Currency;

namespace UI::Shop {

REFLECT_ENUM(TabType, Recommend, Coin, Gem, Package, Animal, Item, Random, Mileage)
REFLECT_COMPONENT(PurchaseTabWidget, SelectableWidget, FIELDS(_textLabel, _iconSprite, _notificationObject), CALLS())
REFLECT_COMPONENT(TabList, engine::Component, FIELDS(_tabs, _purchaseTab), CALLS())

bool IsValidCommodity(TabType type, const Commodity& commodity) {
    using enum Commodity::UICategory;
    // Coupons are refused before the tab is looked at. What costs mileage is in the Mileage tab
    // whatever its category, and Random leaves it out, but an Item paid with mileage is on both
    // Item and Mileage. Coin has no case and so takes no commodity from here.
    const bool isForMileage = commodity.Money.Currency == Currency::CashshopMileage;
    if (commodity.Category == Coupon)
        return false;
    switch (type) {
        case TabType::Recommend:
            return commodity.IsInRecommendedTab();
        case TabType::Gem:
            return commodity.Category == Gem;
        case TabType::Package:
            return commodity.Category == Package;
        case TabType::Animal:
            return commodity.Category == Pet;
        case TabType::Item:
            return commodity.Category == Item;
        case TabType::Random:
            return commodity.Category == Random && !isForMileage;
        case TabType::Mileage:
            return isForMileage;
        default:
            return false;
    }
}

void PurchaseTabWidget::OnInit() {
    ClickSound = UISound::ClickType::ButtonMedium;
    _textLabel->SetText(T::_("보관함"));
}

void PurchaseTabWidget::SetMode(bool isSimple) {
    constexpr float Above = 12;
    _textLabel->Object().SetActive(!isSimple);
    // The icon moves up by 12 to leave room for the name, and back to 0 when the name is hidden.
    // Its other coordinates stay.
    _iconSprite->Place().SetLocalPosition(
        Utils::Extensions::WithY(_iconSprite->Place().LocalPosition(), isSimple ? 0 : Above));
}

void PurchaseTabWidget::SetNotifiation(bool on) {
    _notificationObject->Object().SetActive(on);
    _notificationObject->SetColor(Logic::Notification::GetTypeColor(Logic::Notification::Type::Important));
}

void TabList::Init() {
    _tabs->OnChosen(*this, &TabList::Choose);
    _purchaseTab->Clicked.Add(*this, [this] { PurchaseSelected(); });
}

void TabList::OnEnable() {
    // Paired with the removal in OnDisable, so that a disabled list is not arranged.
    UIManager::AddOnScreenResized(*this, [this] { OnResizeScreen(); });
}

void TabList::OnDisable() {
    UIManager::ScreenResized.Remove(*this);
}

// Below the tabs where they stand in a column, behind them where they lie in a row. There only whole tabs are seen.
void TabList::OnResizeScreen() {
    constexpr int Height = 84;
    engine::SceneObject* place = &Object();
    const bool isRow = UIManager::IsPortrait;
    const auto& area = *place->Get<engine::ui::Widget>();
    const int length = isRow ? area.Height() : Height;
    constexpr int TabWidth = 112;
    // In a row, an area 800 wide and 84 high leaves 716 beside the box; 716 % 112 = 44 is cut off,
    // and the 672 left hold six tabs. The max keeps an area narrower than the box from giving a
    // negative rest.
    const int cutOff = std::max(0, area.Width() - length) % TabWidth;
    _tabs->Anchor.Right.Set(place, 1, isRow ? -length - cutOff : 0);
    _tabs->Anchor.Bottom.Set(place, 0, isRow ? 0 : length);
    UIUtility::UpdateAnchors(&_tabs->Object());
    engine::ui::Widget& tab = *_purchaseTab->Widget();
    // In a row the box is a square at the right end, as wide as the area is high. In a column it
    // takes the full width and the lowest 84.
    tab.Anchor.Left.Set(place, isRow ? 1.0f : 0.0f, isRow ? -length : 0);
    tab.Anchor.Bottom.Set(place, 0, 0);
    tab.Anchor.Right.Set(place, 1, 0);
    tab.Anchor.Top.Set(place, isRow ? 1.0f : 0.0f, isRow ? 0 : length);
    _purchaseTab->SetMode(isRow);
    UIUtility::UpdateAnchors(&tab.Object());
    _tabs->ScrollView()->Reposition();
}

TabList& TabList::SettingBegin() {
    _tabs->BeginLoad();
    return *this;
}

TabList& TabList::AddTab(TabType type) {
    // The icon name is built from the enumerator, such as shop_Gem, so renaming a TabType also
    // changes the sprite that is asked for.
    _tabs->Add(type, engine::Concat("shop_", Utils::Enums<TabType>::NameOf(type)), T::GetName(type));
    return *this;
}

TabList& TabList::SettingFinish() {
    _tabs->EndLoad();
    return *this;
}

void TabList::SelectTab(TabType type) {
    _tabs->Select(type);
    _purchaseTab->SetSelected(false);
}

void TabList::SelectPurchaseTab() {
    _tabs->ClearSelection();
    _purchaseTab->SetSelected(true);
}

void TabList::SetVoucherNotification(bool on) {
    // The mark for vouchers is put on the Random tab.
    _tabs->SetNotification(TabType::Random, on, Logic::Notification::Type::Normal);
}
}
