/*
 * Presents the results of one purchase as a page with buttons and a mileage balance, a list inside
 * it and one pooled widget per result. PurchasedPage::Show hands commodity and purchases to
 * PurchasedListWidget::Set, which fills the widgets, staggers their animations and sounds, and
 * then arranges them in a grid. Voucher count, payment label and balance are read from the wallet
 * at that moment and do not follow later changes. The buttons just raise signals, so the owner of
 * the page has to hide it or buy again.
 */
#include "market/shop/PurchasedPage.h"

#include <algorithm>

#include "core/KUtility.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Vouchers.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "messages/items/Purchases.h"
#include "social/SocialSystem.h"
#include "sound/SoundManager.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/SelectableButton.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/effects/Glitter.h"

using engine::Concat;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Shop::Commodity;
using Shared::Economy::Currency;

namespace UI::Shop {

REFLECT(PurchasedWidget::WidgetColor, Icon, Background)
REFLECT_COMPONENT(PurchasedWidget, engine::ui::Widget,
                  FIELDS(_bgSprite, _textLabel, _newObject, _iconSprite, _itemTexture, _levelLabel, _tweenerPlayer,
                         _mileageLabel, _mileageTweener, _colorNormal, _colorRare),
                  CALLS())
REFLECT_COMPONENT(PurchasedListWidget, engine::ui::Widget,
                  FIELDS(_titleLabel, _voucherWidget, _voucherNameLabel, _voucherCountLabel, _resultsContainer,
                         _resultBase),
                  CALLS())
REFLECT_COMPONENT(PurchasedPage, engine::ui::Widget,
                  FIELDS(_purchasedList, _mileageLabel, _mileageAmountLabel, _closeButton, _moveToPurchasedButton,
                         _retryButton),
                  CALLS())

namespace {
// Both the animation delays and the delayed sounds are built from this step, so they stay in time
// with each other when it changes.
constexpr float Interval = 0.25f;  // between two results
}

// --- One of them

void PurchasedWidget::SetColors(const WidgetColor& colors, bool isGlittering) {
    _bgSprite->SetColor(colors.Background);
    _iconSprite->SetColor(colors.Icon);
    // Off matters as much as On: the list reuses its widgets, and a glitter left from a rare
    // result would otherwise stay on a common one.
    if (isGlittering)
        WidgetEffect::Glitter::On(*_iconSprite);
    else
        WidgetEffect::Glitter::Off(*_iconSprite);
}

// Sorts the content into item, emotion or neither, and sets the visibility of every optional part
// in each case, because a reused widget still carries the state of its last result.
void PurchasedWidget::Set(const Messages::Purchase& purchase) {
    // get_if gives null for the alternative that is not held, so at most one of item and emotion
    // is set.
    const auto* item = std::get_if<Messages::ItemPurchaseContent>(&purchase.Content);
    const auto* emotion = std::get_if<Messages::EmotionPurchaseContent>(&purchase.Content);
    // Stays null for items, and the code below also copes with an emotion for which no motion is
    // found.
    const auto* motion = emotion ? SocialSystem::Instance().Emotional.GetMotion(emotion->Emotion) : nullptr;
    _iconSprite->Object().SetActive(emotion != nullptr);
    _itemTexture->Object().SetActive(item != nullptr);
    _levelLabel->Object().SetActive(item != nullptr);
    // An item counts as new in any case, a motion only while it is not yet available to the
    // player. An emotion without a known motion gets no mark.
    _newObject->SetActive(item || (motion && !motion->Available));
    // Mileage is paid back for a motion the player had already. A motion with PaybackMileage 30
    // shows the label if Available, while otherwise paidBack is 0 and the label is hidden.
    const int paidBack = motion && motion->Available ? motion->PaybackMileage : 0;
    _mileageLabel->Object().SetActive(paidBack >= 1);
    _mileageLabel->SetText(Inventory::CurrencyFormat(paidBack, Currency::CashshopMileage));
    if (item) {
        const Messages::Item& got = item->Item;
        _textLabel->SetText(got.Name);
        _levelLabel->SetText(LocalizeUtil::FormatLevel(got.Level));
        _itemTexture->SetIcon(got.Icon, got.ColorR.value_or(""), got.ColorG.value_or(""), got.ColorB.value_or(""));
    } else if (emotion) {
        // Without a motion the raw emotion key serves as the text, so the result is never
        // nameless.
        _textLabel->SetText(motion ? motion->Name : emotion->Emotion);
        _iconSprite->SetSpriteName(Logic::Social::Motion::Icon);
    } else {
        // Neither item nor emotion: icon, texture and level are hidden by now, and the purchase id
        // is all there is to show.
        _textLabel->SetText(purchase.Id);
    }
    // Rarity comes from motions alone, so items get the normal colours and no glitter.
    const bool isRare = motion && motion->IsRare();
    SetColors(isRare ? _colorRare : _colorNormal, isRare);
}

void PurchasedWidget::PlayAnimation(float delay) {
    // Rewound before the delay runs, so that a reused widget does not wait in the end state of its
    // last animation.
    _tweenerPlayer->ResetToFirst();
    _tweenerPlayer->Play(delay);
}

void PurchasedWidget::PlayPaybackAnimation(float delay) {
    // Set switches this label on when mileage was paid back, so Set has to run first. For other
    // results the call does nothing.
    if (!_mileageLabel->Object().OwnActive())
        return;
    _mileageTweener->ResetToFirst();
    _mileageTweener->Play(delay);
}

// --- All of them

void PurchasedListWidget::OnCreate() {
    // The pool needs its template before Init. Clear then leaves the list empty until the first
    // Set.
    _results.SetBase(_resultBase);
    _results.SetUseBase(true);
    _results.Init();
    _results.Clear();
}

void PurchasedListWidget::ShowVouchers(const Commodity& commodity) {
    const Messages::Wallet& wallet = InventorySystem::Wallet();
    // Asks whether the vouchers in the wallet still pay for at least one more of this commodity,
    // not merely whether some are left.
    const bool hasMore = WalletExtension::PurchasableVoucherCount(wallet, commodity) >= 1;
    _voucherWidget->SetActive(hasMore);
    if (!hasMore)
        return;
    // Looked up after the check above, so a commodity that vouchers cannot buy never gets here.
    const auto voucher = Yaml::Vouchers::Get(commodity.VoucherId);
    _voucherNameLabel->SetText(Concat(voucher->GetIconText(), ' ', voucher->Name));
    // With 3 vouchers of at most 10 the text is "[ffd85b]3[-]/10", where the colour covers the
    // player's own count alone.
    _voucherCountLabel->SetText(
        Concat("[ffd85b]", WalletExtension::GetVoucherCount(wallet, commodity.VoucherId), "[-]/", voucher->CountMax));
}

void PurchasedListWidget::Set(const Commodity& commodity, const Purchases& purchases) {
    _titleLabel->SetText(commodity.Title);
    ShowVouchers(commodity);
    SoundManager::PlayEvent("ui_random_box_item_open");
    // Paybacks start together after the last result has begun. With 10 purchases the results start
    // at 0 to 2.25 and the paybacks at 12 * 0.25 = 3.
    const float end = static_cast<float>(purchases.size() + 2) * Interval;
    float delay = 0;
    // Widgets from an earlier purchase are taken again between BeginLoad and EndLoad, hence the
    // explicit activation of each one below.
    _results.BeginLoad();
    for (const Messages::Purchase& purchase : purchases) {
        PurchasedWidget& result = *_results.GetNext();
        result.Object().SetActive(true);
        result.Set(purchase);
        result.PlayAnimation(delay);
        result.PlayPaybackAnimation(end);
        delay += Interval;
        // The delay has already moved on by one step, so the first result starts at 0 and its
        // sound at 0.25 + 0.05 = 0.3.
        KUtility::DelayedCall(
            *this, [] { SoundManager::PlayEvent("ui_random_box_item"); }, delay + 0.05f);
    }
    _results.EndLoad();
    // Has to follow EndLoad, since the grid is computed from the number of results in the pool.
    UpdateLayout();
}

// In rows of up to five, as a block in the middle.
void PurchasedListWidget::UpdateLayout() {
    constexpr int MostColumns = 5;
    constexpr float LeastGap = 20, Below = 15;
    // The grid may use 80% of the width and 70% of the height. In a list of 1000 x 600 that is 800
    // x 420, the numbers used in the examples below with cells of 120 x 150.
    const engine::Vec2 area = LocalSize() * engine::Vec2(0.8f, 0.7f), cell = _resultBase->LocalSize();
    const int count = _results.Count();
    // Must stay ahead of the clamp: with no results its upper bound would be 0, below the lower
    // bound 1, which std::clamp does not allow.
    if (count == 0)
        return;
    // One gap is added to the area because n cells have only n - 1 gaps between them: (800 + 20) /
    // (120 + 20) = 5.86, so 5 fit.
    const int fitting = static_cast<int>((area.x + LeastGap) / (cell.x + LeastGap));
    // At least one column remains even if a single cell is wider than the area, and there are
    // never more columns than results.
    const int columns = std::clamp(fitting, 1, std::min(MostColumns, count));
    // Division rounded up: 10 results in 5 columns take 14 / 5 = 2 rows.
    const int rows = (count + columns - 1) / columns;
    // Spreads the room left over by the cells evenly between them. A single cell has no gap, which
    // also avoids dividing by zero.
    const auto gapOf = [](float room, float size, int number) {
        return number >= 2 ? (room - size * static_cast<float>(number)) / static_cast<float>(number - 1) : 0;
    };
    // Across: (800 - 600) / 4 = 50, under the cap of 60. Down: (420 - 300) / 1 = 120. LeastGap
    // holds even when the rows do not fit, so the block may then grow taller than the area.
    const engine::Vec2 gap(std::min(gapOf(area.x, cell.x, columns), cell.x / 2),
                           std::max(LeastGap, gapOf(area.y, cell.y, rows)));
    // Caps the gap at half a cell in both directions, which cuts 120 down to 75 and makes the step
    // 170 x 225.
    const engine::Vec2 step = cell + glm::min(gap, cell / 2.0f);
    // The last column and row have no gap behind them, so one is taken off: 850 - 50 = 800 by 450
    // - 75 = 375.
    const engine::Vec2 size = step * engine::Vec2(columns, rows) - (step - cell);
    // Cells are placed by their centres, rightwards and downwards from the container's origin. A
    // short last row starts at the left and is not centred.
    for (int i = 0; i < count; ++i)
        _results[i]->Place().SetLocalPosition({cell.x / 2 + step.x * static_cast<float>(i % columns),
                                               -cell.y / 2 - step.y * static_cast<float>(i / columns), 0});
    // Puts the origin at the block's top left corner, half its size from the middle and slightly
    // lowered: (-400, 172.5) in the example.
    _resultsContainer->Place().SetLocalPosition({-size.x / 2, size.y / 2 - Below, 0});
}

// --- The page

void PurchasedPage::OnCreate() {
    _closeButton->SetText(T::_("나가기"));
    _closeButton->Clicked.Add(*this, [this] { Closed(); });
    _moveToPurchasedButton->SetText(T::_("보관함 열기"));
    _moveToPurchasedButton->Clicked.Add(*this, [this] { BoxOpened(); });
    // Reads _commodity at the time of the click, so it is the one from the latest Show.
    _retryButton->Clicked.Add(*this, [this] { Retried(_commodity); });
    _mileageLabel->SetText(T::Format("[icon={0}] {1}", Inventory::GetIcon(Currency::CashshopMileage),
                                     T::GetName(Currency::CashshopMileage)));
}

void PurchasedPage::Show(const Logic::Shop::CommodityPtr& commodity, const Purchases& purchases, bool withVoucher) {
    _commodity = commodity;
    _isShow = true;
    Object().SetActive(true);
    // The list's layout reads LocalSize, so the anchors are brought up to date before the list is
    // filled.
    UIUtility::UpdateAnchors(&Object());
    _purchasedList->Set(*commodity, purchases);
    _retryButton->SetText(T::_("재구매 {0}", GetPaymentMethod(*commodity)));
    const std::int64_t balance = WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::CashshopMileage);
    // A purchase paid with a voucher earns no bonus mileage.
    const int bonus = withVoucher ? 0 : commodity->BonusMileage;
    // The balance is taken to contain the bonus already, so it is split for display: 1200 with a
    // bonus of 200 reads as 1000 and (+200).
    _mileageAmountLabel->SetText(bonus < 1 ? T::Format("{0:N0}", balance)
                                           : T::Format("{0:N0} <em>(+{1:N0})</em>", balance - bonus, bonus));
}

void PurchasedPage::Hide() {
    _isShow = false;
    Object().SetActive(false);
}

std::string PurchasedPage::GetPaymentMethod(const Commodity& commodity) {
    // The same test as in ShowVouchers, so the retry button names a voucher exactly when the list
    // shows the voucher count.
    if (WalletExtension::PurchasableVoucherCount(InventorySystem::Wallet(), commodity) < 1)
        return commodity.Currency;
    return Concat(Yaml::Vouchers::Get(commodity.VoucherId)->GetIconText(), ' ', commodity.VoucherAmount);
}
}
