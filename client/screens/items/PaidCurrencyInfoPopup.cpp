/*
 * Shows for each requested currency the total, the paid and the unpaid balance in columns of equal
 * width. Currencies and caption are collected before the popup is shown, FillData turns them into
 * widgets, and OnHide empties them for the next showing.
 */
#include "items/PaidCurrencyInfoPopup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(PaidCurrencyInfoWidget, engine::ui::Widget,
                  FIELDS(_currencyNameLabel, _currencyIconSprite, _totalAmountLabel, _paidLabel, _paidAmountLabel,
                         _unpaidLabel, _unpaidAmountLabel),
                  CALLS())
REFLECT_COMPONENT(PaidCurrencyInfoPopup, TooltipBase, FIELDS(_titleLabel, _infoBase, _captionLabel, _confirmButton),
                  CALLS())

using L10N::T;
using Logic::Item::Inventory;
using Shared::Economy::Currency;

void PaidCurrencyInfoWidget::OnFirstFrame() {
    UIUtility::SetLabelText(_paidLabel, T::_("유료분"));
    UIUtility::SetLabelText(_unpaidLabel, T::_("무료분"));
}

void PaidCurrencyInfoWidget::Set(Currency type) {
    // Reads the wallet at this moment; a later change shows only after another call.
    const Messages::Wallet& wallet = InventorySystem::Wallet();
    UIUtility::SetLabelText(_currencyNameLabel, T::GetName(type));
    _currencyIconSprite->SetSpriteName(Inventory::GetIcon(type));
    const auto show = [](const auto& label, std::int64_t amount) {
        UIUtility::SetLabelText(label, Inventory::CurrencyFormat(amount));
    };
    show(_totalAmountLabel, WalletExtension::GetBalance(wallet, type));
    show(_paidAmountLabel, WalletExtension::GetPaidBalance(wallet, type));
    show(_unpaidAmountLabel, WalletExtension::GetUnpaidBalance(wallet, type));
}

PaidCurrencyInfoPopup& PaidCurrencyInfoPopup::DefaultSetting() {
    // Adds to what is already requested and clears nothing, so one call per showing is enough.
    SetCurrency(Currency::Coin);
    SetCurrency(Currency::Gem);
    SetCaption(T::_("유료분부터 먼저 소비됩니다."));
    return *this;
}

void PaidCurrencyInfoPopup::OnAwake() {
    UIUtility::SetLabelText(_titleLabel, T::_("소지재화 확인"));
    _confirmButton->SetText(T::_("확인"));
    _confirmButton->Clicked.Add(*this, [this] { Hide(); });
    _infos.SetBase(_infoBase);
    _infos.SetUseBase(true);
}

void PaidCurrencyInfoPopup::FillData() {
    constexpr int Gap = 20;
    const int count = static_cast<int>(_types.size());
    _infos.Set(count);
    // One gap goes before each column and one after the last. With a width of 640 and two columns,
    // (640 - 40 - 20) / 2 gives 290. The test for zero avoids a division by zero when nothing was
    // requested.
    const int width = count > 0 ? (Widget().Width() - Gap * count - Gap) / count : 0;
    for (int i = 0; i < count; ++i) {
        PaidCurrencyInfoWidget& info = *_infos[i];
        info.SetWidth(width);
        info.Set(_types[static_cast<std::size_t>(i)]);
        // Counted from the middle of the popup: in that example the columns start at -300 and 10,
        // and the second ends at 300.
        const float left = static_cast<float>(-Widget().Width() / 2 + Gap + i * (width + Gap));
        UIUtility::SetPosition(info, {left, info.Place().LocalPosition().y, 0}, {0, 0.5f});
    }
    _captionLabel->Object().SetActive(!_caption.empty());
    _captionLabel->SetText(_caption);
    UIUtility::UpdateAnchors(&Object());
}

void PaidCurrencyInfoPopup::OnHide() {
    TooltipBase::OnHide();
    // Without this the next showing would list these currencies again before its own.
    _types.clear();
    _caption.clear();
}
