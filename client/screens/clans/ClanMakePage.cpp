/*
 * Offers the founding of a tribe with one button per price. Enabling the page clears the prices
 * and asks for them again; the answer fills them and rebuilds the buttons, where button i stands
 * for price i. A tap leads through a check of the wallet, an input for the name and a final
 * question before the request is sent.
 */
#include "clans/ClanMakePage.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "messages/buildings/Cost.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/TextInputPopup.h"

using engine::Concat;
using L10N::T;
using Logic::Item::Inventory;

REFLECT_COMPONENT(ClanMakePage, ClanMenuPage, FIELDS(_makeButton), CALLS())

void ClanMakePage::OnCreate() {
    _buttons.SetBase(_makeButton);
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // The index is looked up at the tap. A negative one would turn into a huge unsigned
            // number and fail the check below, as would a button without a price.
            const auto index = static_cast<std::size_t>(_buttons.IndexOf(&button));
            if (index < _costs.size())
                OnClickMakeButton(_costs[index]);
        });
    });
}

void ClanMakePage::OnEnable() {
    // Prices from an earlier visit must not be tapped while the new ones are on their way, so
    // there are no buttons until the answer comes.
    _costs.clear();
    UpdateButtonState();
    ClanSystem::GetClanMakeCost([self = engine::Ref(this)](const Messages::Costs& costs) {
        if (self)
            self->OnMakeClanCost(costs);
    });
}

void ClanMakePage::OnMakeClanCost(const Messages::Costs& costs) {
    _costs.assign(costs._Costs.begin(), costs._Costs.end());
    UpdateButtonState();
}

void ClanMakePage::UpdateButtonState() {
    constexpr int Gap = 12;
    _buttons.Set(static_cast<int>(_costs.size()));
    for (int i = 0; i < _buttons.Count(); ++i) {
        const auto& [currency, amount] = _costs[static_cast<std::size_t>(i)];
        // A price beyond the balance is only marked in the text. The button can still be tapped,
        // and OnClickMakeButton then says what is needed.
        const bool isPoor = WalletExtension::GetBalance(InventorySystem::Wallet(), currency) < amount;
        const std::string price = Inventory::CurrencyFormat(amount, currency);
        _buttons[i]->SetText(Concat(T::_("부족 창설"), isPoor ? " <alert>" : " ", price, isPoor ? "</alert>" : ""));
    }
    _buttons.Reposition({1, 0, 0}, Gap);
}

void ClanMakePage::OnClickMakeButton(const Cost& cost) {
    const auto& [currency, amount] = cost;
    if (WalletExtension::GetBalance(InventorySystem::Wallet(), currency) < amount)
        return UIManager::SystemMsg(T::_("{0} 이 필요합니다", Inventory::CurrencyFormat(amount, currency)), 3);
    // The price is copied, since the reference points into _costs, which may be replaced while the
    // name is being typed.
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [cost](const std::string& name) { OnSubmitClanName(cost, name); },
        std::string(T::_("부족의 이름을 입력해주세요")));
}

void ClanMakePage::OnSubmitClanName(const Cost& cost, const std::string& clanName) {
    if (clanName.empty())
        return;
    const auto& [currency, amount] = cost;
    // The amount only serves the question. The request carries just the currency and the name.
    UIManager::MessageBox()->Show(T::_("<em>{0}</em> 부족을 {1} 을 사용하여 만드시겠습니까?", clanName,
                                       Inventory::CurrencyFormat(amount, currency)),
                                  [clanName, currency = currency](bool isSure) {
                                      if (isSure)
                                          ClanSystem::MakeClan(currency, clanName, {});
                                  });
}
