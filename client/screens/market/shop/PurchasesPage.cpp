/*
 * Lists the purchases that wait to be accepted, each with its icon, any mileage paid back and a
 * running countdown to its expiry. PurchasesPage::Show takes the list from ShopSystem and gives it
 * to a scroll view, which fills its widgets through PurchaseWidget::Set. A click travels from the
 * button through the widget's signal to OnClickPurchase, which asks ShopSystem to accept the
 * purchase. Nothing here renews the list afterwards; ShopGroup calls Show again when the purchases
 * are updated.
 */
#include "market/shop/PurchasesPage.h"

#include <cmath>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "market/ShopSystem.h"
#include "market/shop/ShopPopups.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"
#include "uikit/SelectableButton.h"
#include "uikit/SyncString.h"

using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::Item::Inventory;

namespace UI::Shop {

REFLECT_COMPONENT(PurchaseWidget, engine::Component,
                  FIELDS(_iconSprite, _iconTexture, _newIconObject, _mainText, _subText, _button), CALLS())
REFLECT_COMPONENT(PurchasesPage, engine::Component, FIELDS(_scrollView, _noData, _warningLabel), CALLS())

void PurchaseWidget::OnCreate() {
    // Connected once, but reads _purchase at the click, so it reports whatever the widget shows by
    // then.
    _button->Clicked.Add(*this, [this] { Clicked(_purchase); });
    _button->SetText(T::_("받기"));
}

void PurchaseWidget::Set(const PurchasePtr& purchase) {
    _purchase = purchase;
    int mileage = 0;
    // The result and the amount are separate: a purchase paid back with 0 mileage loses the new
    // mark but gets no "+" text.
    const bool isPaidBack = purchase->GetPayBackMileage(mileage);
    _newIconObject->SetActive(!isPaidBack);
    _mainText->SetText(isPaidBack && mileage > 0
                           ? T::Format("{0} [FFFFFF7F]+{1}[-]", purchase->GetName(),
                                       Inventory::CurrencyFormat(mileage, Inventory::Currency::CashshopMileage))
                           : purchase->GetName());
    const auto [icon, colors] = purchase->GetIcon();
    // Items are drawn by the texture, so ShowIcon gets no sprite for them. The sprite is then
    // switched off by hand, as it may still be on from the widget's previous purchase.
    ShowIcon(icon, colors, purchase->Item ? nullptr : _iconSprite.Get(), _iconTexture);
    if (purchase->Item)
        _iconSprite->Object().SetActive(false);
    // The expiry is captured by value, so the countdown does not depend on the purchase object.
    // Server time is used because a wrong clock on the device would falsify it.
    SyncString([until = purchase->ExpiresAt](float& period) {
        const double remaining = std::max(0.0, until - Times::ServerTime());
        const std::string text = TimedeltaFormatter::FormatTimedelta(remaining, 2, "sec");
        // Sets the period to the part beyond the smallest unit: with 125 remaining and a unit of
        // 60 it is 5, when the shown text next changes. At expiry it is 0.
        period = remaining > 0 ? static_cast<float>(std::fmod(remaining, TimedeltaFormatter::CurrentMinUnit())) : 0;
        return T::_("{0} 내 수령 필요", text);
    }).ShowIn(*_subText);
}

void PurchasesPage::OnCreate() {
    // The first callback fills a widget with a purchase, the second hooks up its click. Show
    // relies on _view, so this has to come before it.
    _view = &_scrollView->Initialize<PurchasePtr, PurchaseWidget>(
        [](PurchaseWidget& widget, const PurchasePtr& purchase) { widget.Set(purchase); },
        [this](PurchaseWidget& widget) { widget.Clicked.Add(*this, &PurchasesPage::OnClickPurchase); });
    _warningLabel->SetText(T::_("기간이 지나면 상품이 사라집니다."));
}

void PurchasesPage::Show(bool reset) {
    Object().SetActive(true);
    const auto& purchases = ShopSystem::Instance().Purchases();
    _noData->SetActive(purchases.empty());
    _scrollView->Object().SetActive(!purchases.empty());
    _view->SetList(purchases);
    _scrollView->Reposition(reset);
}

// Coins are in the wallet already.
void PurchasesPage::OnClickPurchase(const PurchasePtr& purchase) {
    constexpr float MessageTime = 3;
    ShopSystem& shop = ShopSystem::Instance();
    // A commodity that is no longer known does not stop the player: null skips the coin test and
    // the purchase is accepted as usual.
    const auto commodity = shop.GetCommodity(purchase->CommodityId);
    if (commodity && commodity->CoinAmount > 0)
        return;
    // The text is copied before the request, so the answer needs neither the purchase nor the
    // page. Sound and message come only on success.
    shop.AcceptPurchase(purchase->Id, [text = purchase->GetAcceptPurchaseDescritpion()](bool isDone) {
        if (!isDone)
            return;
        SoundManager::PlayEvent("ui_menu_store_item_recieve");
        UIManager::SystemMsg("AcceptPurchase", text, MessageTime);
    });
}
}
