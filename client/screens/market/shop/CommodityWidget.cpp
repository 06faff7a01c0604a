/*
 * Fills the widget of one commodity: texts, price, icon, previews, purchase limit and a button
 * that opens a model preview. Set runs through the parts in turn, and each helper copes with a
 * part that this layout does not have, or hides one that has nothing to say. The layout and the
 * anchors are updated last, when it is settled which parts are visible. The detail button is the
 * one part that acts later: its handler keeps copies and leads from the popup back to the caller's
 * callback.
 */
#include "market/shop/CommodityWidget.h"

#include <algorithm>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Vouchers.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "market/shop/CommodityPreviews.h"
#include "market/shop/ShopPopups.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/RectLayout.h"
#include "uikit/VerticalLayoutWidget.h"

using engine::ui::EventListener;
using engine::ui::Label;
using L10N::T;
using L10N::TimedeltaFormatter;

namespace UI::Shop {

REFLECT_COMPONENT(RecommendMarker, engine::ui::Widget, FIELDS(_textLabel, _background), CALLS())
REFLECT_COMPONENT(CommodityWidget, SelectableWidget,
                  FIELDS(_captionLabel, _captionObject, _titleLabel, _remainingTime, _subTitleLabel, _pricePlate,
                         _iconPreview, _descriptionLabel, _detailButton, _iconSprite, _iconTexture, _purchaseLimitLabel,
                         _recommendObject, _voucherPurchasableLabel, _dcSticker, _layout),
                  CALLS())

namespace {
// What has nothing to say is not there.
void ShowText(Label* label, const std::string& text) {
    // Layouts may leave the label out, so null is accepted and the callers need not check.
    if (!label)
        return;
    label->Object().SetActive(!text.empty());
    label->SetText(text);
}

int VoucherPurchases(const Logic::Shop::Commodity& commodity) {
    // Both the price and the free count ask here, so a voucher price and the text about free
    // purchases appear under the same condition.
    return WalletExtension::PurchasableVoucherCount(InventorySystem::Wallet(), commodity);
}
}

void RecommendMarker::Set(Tags tags) {
    // Tags are bit flags, so several can be set at once: a value of 6 contains both 2 and 4, but
    // not 1.
    const auto has = [tags](Tags tag) { return (static_cast<int>(tags) & static_cast<int>(tag)) != 0; };
    const auto show = [this](std::string_view text, const engine::Color& color, const engine::Color& background) {
        _textLabel->SetText(text);
        _textLabel->SetColor(color);
        _background->SetColor(background);
    };
    // Event wins when both tags are set, the same order in which CommodityListWithPromotion sorts
    // its blocks. With neither, the old text stays but the marker is hidden.
    if (has(Tags::Event))
        show(T::_("이벤트"), {0, 0, 0}, PresetColor::UIGrass);
    else if (has(Tags::Recommended))
        show(T::_("추천"), {1, 1, 1}, PresetColor::UIDarkRed);
    Object().SetActive(has(Tags::Event) || has(Tags::Recommended));
}

void CommodityWidget::Set(const Commodity& commodity, Chosen selected) {
    Init();
    UIUtility::SetLabelText(_titleLabel, commodity.Title);
    ShowPrice(commodity);
    const std::string time = commodity.GetRemainingTime();
    // An empty time is passed on as it is; formatted, it would no longer be empty and the label
    // would stay visible.
    ShowText(_remainingTime, time.empty() ? time : T::_("{0} 남음", time));
    // The caption stands in for a missing description only where the layout has no caption label,
    // or it would be shown twice.
    UIUtility::SetLabelText(
        _descriptionLabel, commodity.Description.empty() && !_captionLabel ? commodity.Caption : commodity.Description);
    if (_recommendObject)
        _recommendObject->Set(commodity.SalesTag);
    const auto [icon, colors] = commodity.GetIcon();
    ShowIcon(icon, colors, _iconSprite, _iconTexture);
    if (_captionObject)
        _captionObject->SetActive(!commodity.Caption.empty());
    ShowText(_captionLabel, commodity.Caption);
    ShowPreviews(commodity);
    ShowText(_purchaseLimitLabel, PurchaseLimitText(commodity));
    const int free = VoucherPurchases(commodity);
    ShowText(_voucherPurchasableLabel, free >= 1 ? T::_("{0}회 무료", free) : std::string());
    ShowDetailButton(commodity, selected);
    // Without a discount the text is empty, which hides the sticker.
    ShowText(_dcSticker, commodity.DiscountRate > 0 ? T::Format("{0:P0}", commodity.DiscountRate) : std::string());
    if (_layout)
        _layout->UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
}

// Whoever has vouchers for it sees those.
void CommodityWidget::ShowPrice(const Commodity& commodity) {
    if (!_subTitleLabel)
        return;
    // The argument is four fifths of the font size: 30 gives 120 / 5 = 24. Multiplying first
    // matters in whole numbers, where 4 / 5 alone would be 0.
    std::string price = commodity.GetCurrenyText(_subTitleLabel->FontSize() * 4 / 5);
    // The voucher price replaces the money price when at least one purchase can be paid with
    // vouchers. A voucher without an icon leaves the money price in place.
    if (VoucherPurchases(commodity) >= 1)
        if (const auto voucher = Yaml::Vouchers::Get(commodity.VoucherId); !voucher->Icon.empty())
            price = engine::Concat(voucher->GetIconText(), ' ', commodity.VoucherAmount);
    if (_pricePlate)
        _pricePlate->SetActive(!price.empty());
    _subTitleLabel->SetText(price);
}

void CommodityWidget::ShowPreviews(const Commodity& commodity) {
    if (!_iconPreview)
        return;
    // Works on a copy, as entries without a description are dropped from the lines.
    // ShowDetailButton still sees the full list, so its first entry may be one that has no line
    // here.
    std::vector<CommodityPreview> previews = commodity.PreviewData;
    std::erase_if(previews, [](const CommodityPreview& preview) { return preview.IconDescription.empty(); });
    _iconPreview->SetGrids<CommodityModelPreviewWidget>(
        previews, [](const CommodityPreview& preview, CommodityModelPreviewWidget& line, int) { line.Set(preview); });
    _iconPreview->UpdateLayout();
}

std::string CommodityWidget::PurchaseLimitText(const Commodity& commodity) {
    const Yaml::PurchaseLimit& limit = commodity.PurchaseLimit;
    const Yaml::PeriodicCountsLimit& periodic = limit.PeriodicCountsLimit;
    // A total limit takes precedence over a periodic one. With MaxCount 3, 3 left shows the limit
    // itself, 2 left shows the remaining 2, and 0 or an unknown count shows that it is sold out
    // for this player.
    if (limit.MaxCount >= 1) {
        const int left = commodity.PurchasableCount.value_or(0);
        if (left <= 0)
            return std::string(T::_("구매 완료"));
        return left < limit.MaxCount ? T::_("남은 구매 가능 횟수 {0}회", left)
                                     : T::_("캐릭터당 {0}회 구매가능", limit.MaxCount);
    }
    if (periodic.Counts < 1)
        return {};
    // A set time means the player has to wait, so the text counts from server time to it.
    // Otherwise the rule itself is shown: 7 days and 2 counts read as "7일 2회 구매가능".
    if (commodity.PurchasableAt)
        return T::_("{0} 후 구매가능",
                    TimedeltaFormatter::FormatTimedelta(*commodity.PurchasableAt - Times::ServerTime(), 1, "day"));
    return T::_("{0}일 {1}회 구매가능", periodic.Days, periodic.Counts);
}

void CommodityWidget::ShowDetailButton(const Commodity& commodity, const Chosen& selected) {
    if (!_detailButton)
        return;
    // The first preview alone decides: a body followed by a vehicle shows no button.
    const bool hasModel = !commodity.PreviewData.empty() &&
                          commodity.PreviewData.front().ModelType == CommodityPreview::ModelPreview::Vehicle;
    _detailButton->SetActive(hasModel);
    if (!hasModel)
        return;
    // The preview, the callback and the id are copied, because the click comes after the commodity
    // reference has ended.
    EventListener::Get(*_detailButton)
        .Clicked.Set([preview = commodity.PreviewData.front(), selected, id = commodity.Id](engine::SceneObject*) {
            auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<CommodityModelPreviewPopup>() : nullptr;
            if (!popup)
                return;
            // The popup hides before the callback runs, so whatever that opens does not compete
            // with it. The raw pointer holds because the popup's own button calls this.
            popup->Set(preview, [popup, selected, id] {
                popup->Hide();
                if (selected)
                    selected(id);
            });
            popup->Show(engine::Vec2(0));
        });
}
}
