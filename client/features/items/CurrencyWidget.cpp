/*
 * Fills a small display with the picture and amount of a currency, a voucher or the clan's fund.
 * The three setters go through Set, which stores the whole choice at once and redraws through
 * Refresh. Between OnEnable and OnDisable the widget also redraws when WalletUpdated fires. Wallet
 * amounts are read on the spot, while the clan's fund is requested and written into the label when
 * the answer comes. A click leads to the shop if the charge button is showing.
 */
#include "items/CurrencyWidget.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Vouchers.h"
#include "hud/MenuSystem.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "market/WalletExtension.h"
#include "market/shop/screens/ShopGroup.h"
#include "market/shop/screens/ShopTabs.h"
#include "messages/buildings/Cost.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"

REFLECT_COMPONENT(CurrencyWidget, PurseWidget, FIELDS(_iconSprite, _amountLabel, _chargeButton), CALLS())

using Logic::Item::Inventory;

void CurrencyWidget::SetCurrencyType(Currency type) {
    Set(type, {}, false);
}
void CurrencyWidget::SetVoucherType(std::string_view voucherId) {
    Set(Currency::Invalid, voucherId, false);
}
void CurrencyWidget::SetClanFund() {
    Set(Currency::Invalid, {}, true);
}

void CurrencyWidget::Set(Currency type, std::string_view voucherId, bool isClanFund) {
    _currencyType = type;
    _voucherId = voucherId;
    _clanFund = isClanFund;
    Refresh();
}

void CurrencyWidget::Refresh() {
    const Messages::Wallet& wallet = InventorySystem::Wallet();
    std::string_view icon = Inventory::GetIcon(_currencyType);
    const auto voucher = Yaml::Vouchers::Get(_voucherId);
    std::string amount;
    if (_clanFund)
        icon = "tstone_icon_clan";
    else if (!_voucherId.empty())
        icon = voucher->Icon;
    // A voucher with a CountMax of 20, of which the player has 3, reads "3/20"; a CountMax below 1
    // means no limit is shown, so just "3". For the clan's fund neither branch applies and the
    // text stays empty.
    if (!_voucherId.empty())
        amount = engine::Concat(WalletExtension::GetVoucherCount(wallet, _voucherId),
                                voucher->CountMax < 1 ? "" : engine::Concat('/', voucher->CountMax));
    else if (_currencyType != Currency::Invalid)
        amount = Inventory::CurrencyFormat(WalletExtension::GetBalance(wallet, _currencyType));
    if (_iconSprite)
        _iconSprite->SetSpriteName(icon);
    if (_amountLabel)
        _amountLabel->SetText(amount);
    const bool isSold = _currencyType == Currency::Gem || _currencyType == Currency::Coin;
    if (_chargeButton)
        _chargeButton->SetActive(isSold && MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Shop));
    // Asked for after the label was emptied above, so that even an immediate answer is not wiped
    // again.
    if (_clanFund)
        AskForClanFund();
}

void CurrencyWidget::AskForClanFund() {
    // By the time of the answer the widget may be gone or show something else, hence the checks.
    ClanSystem::GetClanFund([self = engine::Ref(this)](const Messages::Costs& fund) {
        if (self && self->_clanFund && self->_amountLabel)
            self->_amountLabel->SetText(Inventory::CurrencyFormat(fund._Costs.Get(Currency::TStone)));
    });
}

void CurrencyWidget::OnClick() {
    using UI::Shop::ShopGroup;
    // The button's own active flag, set in Refresh, decides whether a click does anything.
    auto* shop = _chargeButton && _chargeButton->OwnActive() ? UIManager::FindScript<ShopGroup>() : nullptr;
    if (!shop)
        return;
    if (!shop->IsOpened())
        UIBase::CloseAllUI();
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    shop->Open(_currencyType == Currency::Coin ? UI::Shop::TabType::Coin : UI::Shop::TabType::Gem);
}

void CurrencyWidget::OnEnable() {
    InventorySystem::Instance().WalletUpdated.Add(*this, &CurrencyWidget::Refresh);
    // Catches up on changes of the wallet missed while the widget was disabled.
    Refresh();
}

void CurrencyWidget::OnDisable() {
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().WalletUpdated.Remove(*this);
}
