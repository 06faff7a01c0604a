/*
 * Fills the bar for one picked product: its price on the buy button, whether the wallet covers it,
 * the favourite button and a note on the sales fee. OnCreate wires the clicks, Show refreshes the
 * contents for each product, and buying and searching leave as signals for the owner to handle.
 */
#include "market/CommodityListBottomBar.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "gamedata/Constants.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "market/MarketFavoritesButton.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/LineTooltip.h"

using L10N::T;
using Logic::Item::Inventory;
using Shared::Region::Role;

namespace UI::Market {

REFLECT_COMPONENT(CommodityListBottomBar, engine::Component,
                  FIELDS(_buyButton, _animationWidget, _searchButton, _favoritesButton, _taxTooltip, _taxTooltipLabel),
                  CALLS())

void CommodityListBottomBar::OnCreate() {
    _buyButton->Clicked.Add(*this, [this] {
        // Show suppresses the button when the balance is short, and this test keeps such a click
        // from reaching the owner.
        if (!_buyButton->Suppressed())
            BuyButtonClicked();
    });
    _searchButton->Clicked.Add(*this, [this] { PrototypeSearchClicked(); });
    _taxTooltip->Clicked.Add(*this, [this] {
        if (!UIManager::Popup())
            return;
        constexpr float Duration = 10;
        auto* tooltip = UIManager::Popup()->Tooltip<LineTooltip>();
        tooltip->Set("", T::_("표시된 가격은 불안정섬 장터 수수료 {0:P0}가 포함된 가격입니다.",
                              Yaml::Constants::Instance()->Market.UnstableRegionSalesFeeRate));
        tooltip->MaxWidth = 200;
        tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
        // The tooltip may outlast this bar, so the callback holds its own Ref and tests it before
        // clearing the selected look.
        tooltip->AddOnFinished([note = _taxTooltip] {
            if (note)
                note->SetSelected(false);
        });
        _taxTooltip->SetSelected(true);
        tooltip->Show(*_taxTooltip->Widget(), {}, Duration);
    });
}

// Prices on islands that do not stay have a fee in them.
void CommodityListBottomBar::InitTaxTooltip() {
    const Role role = Session::Region.Role();
    const auto& constants = Yaml::Constants::Instance();
    const bool hasFee = constants && role != Role::Rural && role != Role::Urban;
    _taxTooltip->Object().SetActive(hasFee);
    if (hasFee)
        _taxTooltipLabel->SetText(T::_("수수료 {0:P0}", constants->Market.UnstableRegionSalesFeeRate));
}

void CommodityListBottomBar::Show(const CommodityPtr& commodity,
                                  std::function<void(const CommodityPtr&)> favoriteChanged) {
    if (!commodity)
        return Hide();
    Object().SetActive(true);
    InitTaxTooltip();
    // SetText below overwrites the template, so it is read once and kept. With "Buy {0}" a second
    // read would find "Buy 500", with no place left for the next price.
    if (_buyButtonTextFormat.empty())
        _buyButtonTextFormat = _buyButton->Text();
    _buyButton->SetText(
        T::Format(_buyButtonTextFormat, Inventory::CurrencyFormat(commodity->FinalPrice, commodity->CurrencyType)));
    // A balance equal to the price is enough: 500 against 500 leaves the button usable, 499
    // suppresses it.
    _buyButton->SetSuppressed(WalletExtension::GetBalance(InventorySystem::Wallet(), commodity->CurrencyType) <
                              commodity->FinalPrice);
    _animationWidget->SetAlpha(1);
    _favoritesButton->Set(commodity, std::move(favoriteChanged));
}

void CommodityListBottomBar::Hide() {
    // Only the alpha changes; the object stays active.
    _animationWidget->SetAlpha(0);
}
}
