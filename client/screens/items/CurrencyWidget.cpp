/*
 * Shows one amount with its icon: a currency balance, a voucher count, the clan fund or the skill
 * points. The setters store the subject through Set, which ends in Refresh, and Refresh picks the
 * text for that subject. While the widget is enabled, wallet and skill events lead to the same
 * Refresh. The clan fund arrives in a callback, so its amount may appear after its icon. A tap
 * opens the shop if the charge button is active.
 */
#include "items/CurrencyWidget.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Vouchers.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "market/shop/ShopGroup.h"
#include "market/shop/ShopTabs.h"
#include "menus/MenuSystem.h"
#include "messages/buildings/Cost.h"
#include "progression/SkillSystem.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"

REFLECT_COMPONENT(CurrencyWidget, PurseWidget, FIELDS(_iconSprite, _amountLabel, _chargeButton), CALLS())

using engine::Concat;
using Logic::Item::Inventory;

void CurrencyWidget::SetCurrencyType(Currency type) {
    Set(Subject::Currency, type);
}
void CurrencyWidget::SetVoucherType(std::string_view voucherId) {
    Set(Subject::Voucher, Currency::Invalid, voucherId);
}
void CurrencyWidget::SetClanFund() {
    // The icon goes up with an empty amount first, so that the number of the previous subject does
    // not stand there while the fund is fetched.
    Show(Inventory::ClanFundIcon, {});
    Set(Subject::ClanFund);
}
void CurrencyWidget::SetSkillPoint() {
    Set(Subject::SkillPoint);
}

// The defaults matter: going from Gem to SkillPoint resets the type to Invalid, and that hides the
// charge button in Refresh.
void CurrencyWidget::Set(Subject subject, Currency type, std::string_view voucherId) {
    _subject = subject;
    _currencyType = type;
    _voucherId = voucherId;
    Refresh();
}

void CurrencyWidget::Refresh() {
    const bool isSold = _currencyType == Currency::Gem || _currencyType == Currency::Coin;
    if (_chargeButton)
        _chargeButton->SetActive(isSold && MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Shop));
    switch (_subject) {
        case Subject::Currency:
            return ShowBalance();
        case Subject::Voucher:
            return ShowVoucher();
        case Subject::ClanFund:
            return AskForClanFund();
        case Subject::SkillPoint: {
            const auto& skills = Logic::SkillSystem::Instance();
            // RemainSkillPoint of 3 and SkillPoint of 10 read as 3/10.
            return Show("icon_sp",
                        Concat("<em>", skills.RemainSkillPoint(), "</em>[FFFFFF7F]/[-]", skills.SkillPoint()));
        }
    }
}

void CurrencyWidget::Show(std::string_view icon, std::string_view amount) {
    if (_iconSprite)
        _iconSprite->SetSpriteName(icon);
    if (_amountLabel)
        _amountLabel->SetText(amount);
}

void CurrencyWidget::ShowBalance() {
    // The state of a widget that was enabled before a setter ran; it stays blank.
    if (_currencyType == Currency::Invalid)
        return Show({}, {});
    Show(Inventory::GetIcon(_currencyType),
         Inventory::CurrencyFormat(WalletExtension::GetBalance(InventorySystem::Wallet(), _currencyType)));
}

void CurrencyWidget::ShowVoucher() {
    const auto voucher = Yaml::Vouchers::Get(_voucherId);
    const int count = WalletExtension::GetVoucherCount(InventorySystem::Wallet(), _voucherId);
    // A CountMax below 1 means that there is no limit to show: 5 vouchers read "5", with a
    // CountMax of 20 "5/20".
    Show(voucher->Icon, voucher->CountMax < 1 ? Concat(count) : Concat(count, '/', voucher->CountMax));
}

void CurrencyWidget::AskForClanFund() {
    ClanSystem::GetClanFund([self = engine::Ref(this)](const Messages::Costs& fund) {
        // By the time the answer comes, the widget may be destroyed or show something else, which
        // the fund must not overwrite.
        if (self && self->_subject == Subject::ClanFund)
            self->Show(Inventory::ClanFundIcon, Inventory::CurrencyFormat(fund._Costs.Get(Currency::TStone)));
    });
}

void CurrencyWidget::OnClick() {
    using UI::Shop::ShopGroup;
    // Refresh activates the button for Gem and Coin alone, so other subjects stop here.
    auto* shop = _chargeButton && _chargeButton->OwnActive() ? UIManager::FindScript<ShopGroup>() : nullptr;
    if (!shop)
        return;
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    const auto open = [shop = engine::Ref(shop), isCoin = _currencyType == Currency::Coin] {
        if (shop)
            shop->Open(isCoin ? UI::Shop::TabType::Coin : UI::Shop::TabType::Gem);
    };
    // An open shop just changes its tab. Otherwise the rest of the interface closes first and the
    // shop opens from the callback.
    if (shop->IsOpened())
        open();
    else
        UIBase::CloseAllUI(open);
}

void CurrencyWidget::OnEnable() {
    InventorySystem::Instance().WalletUpdated.Add(*this, &CurrencyWidget::Refresh);
    Logic::SkillSystem::Instance().SkillListUpdated.Add(*this, &CurrencyWidget::Refresh);
    // Catches up with what changed while the widget was disabled and not subscribed.
    Refresh();
}

void CurrencyWidget::OnDisable() {
    // The systems may be gone before the widget, so each is asked for only while it exists.
    if (InventorySystem::HasInstance())
        InventorySystem::Instance().WalletUpdated.Remove(*this);
    if (Logic::SkillSystem::HasInstance())
        Logic::SkillSystem::Instance().SkillListUpdated.Remove(*this);
}
