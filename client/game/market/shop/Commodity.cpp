/*
 * Turns a catalogue record into something that labels can show. The constructor works out the
 * price text, discount, tags, sale period and previews once, and the getters choose among them at
 * each call. How many this character may still buy is not in the record: ShopSystem writes it in
 * when the server replies.
 */
#include "market/shop/Commodity.h"

#include <array>

#include "core/DateTimeOffset.h"
#include "core/Times.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "items/Inventory.h"
#include "items/WalletExtension.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIExtension.h"
#include "uikit/PresetColor.h"

using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::Item::Inventory;

namespace Logic::Shop {
namespace {
CommodityContents Read(const Yaml::Commodity::RawContents& contents) {
    return contents ? CommodityContents(contents->Root()) : CommodityContents();
}
}

Commodity::Commodity(std::string id, const Yaml::Commodity& record)
    : Id(std::move(id)),
      Type(record.Type),
      Icon(record.Icon),
      IconColor(record.IconColors),
      Title(record.Name),
      Warning(record.Warning),
      Caption(record.Description),
      Description(record.RecommendDescription),
      Category(record.Category),
      CoinAmount(record.CoinAmount),
      GemAmount(record.GemAmount),
      BonusMileage(record.BonusMileage),
      Order(record.Order),
      PurchaseLimit(record.PurchaseLimit),
      VoucherAmount(record.VoucherAmount),
      VoucherId(record.VoucherId),
      Contents(Read(record.Contents)),
      DailyContents(Read(record.DailyContents)) {
    // Without a price, Currency stays empty and no original price or discount is kept, even if the
    // record has one.
    if (record.PriceAmount > 0) {
        Currency = Inventory::CurrencyFormat(record.PriceAmount, record.PriceCurrency);
        OriginalPriceAmount = record.OriginalPriceAmount;
        Money = ::Money(record.PriceAmount, record.PriceCurrency);
        // For example, 7500 now and 10000 before give 1 - 0.75 = 0.25. The check also keeps zero
        // out of the division.
        if (record.OriginalPriceAmount > 0)
            DiscountRate = 1 - static_cast<float>(record.PriceAmount) / static_cast<float>(record.OriginalPriceAmount);
    }
    // Tags are joined as bits, which lets HasTag test for one of them with a single AND.
    for (const Tags tag : record.Tags)
        SalesTag = static_cast<Tags>(static_cast<int>(SalesTag) | static_cast<int>(tag));
    if (PurchaseLimit.IsShowPeriod) {
        // A time that cannot be read becomes 0. If the end is 0, GetRemainingTime stays empty.
        SalesUtcStartTime = ParseDateTimeOffset(PurchaseLimit.PurchaseStartsAt).value_or(0);
        SalesUtcEndTime = ParseDateTimeOffset(PurchaseLimit.PurchaseEndsAt).value_or(0);
    }
    // Create reads Title and Contents from this object while it is still being built, so both must
    // be filled before this loop.
    for (const Yaml::ContentDescriptions& description : record.ContentDescriptions)
        PreviewData.push_back(CommodityPreview::Create(*this, description));
}

bool Commodity::IsRandomBox() const {
    return Type == CommodityType::RandomItemBox || Type == CommodityType::RandomEmotionBox ||
           Type == CommodityType::RandomBoxBundle;
}

std::string Commodity::PurchasedCaption() const {
    std::string caption;
    if (!Contents.StatusEffects.empty())
        caption = T::_("패키지 효과가 즉시 적용됩니다.");
    if (DailyContents.HasContents())
        caption =
            engine::Concat(caption, caption.empty() ? "" : " ", T::_("매일 받는 아이템은 우편함에서 확인하세요."));
    return caption;
}

std::string Commodity::GetCurrenyText(int discountedFontSize) const {
    // The tag alone is not enough: a commodity tagged as free that costs 1 or more still shows its
    // price.
    if (HasTag(Tags::Free) && Money.Amount < 1)
        return std::string(T::_("무료!"));
    if (!HasTag(Tags::Discounted) || OriginalPriceAmount <= 0)
        return Currency;
    return engine::Concat(Currency, " [size=", discountedFontSize, "][s]",
                          UIExtension::ToEncodedColor(engine::Concat(OriginalPriceAmount), PresetColor::UISilverGray),
                          "[/s][/size]");
}

std::pair<std::string, ItemColor> Commodity::GetIcon() const {
    // The second test also guards front(), which must not be called on an empty list.
    if (!Icon.empty() || PreviewData.empty())
        return {Icon, IconColor};
    return {PreviewData.front().Icon, PreviewData.front().IconColor};
}

std::string Commodity::GetRemainingTime() const {
    const double now = Times::ServerTime();
    // The start itself is outside the period and the end is inside. With a start of 0, the time
    // shows until the end.
    return now > SalesUtcStartTime && now <= SalesUtcEndTime
               ? TimedeltaFormatter::FormatTimedelta(SalesUtcEndTime - now, 2, "min")
               : std::string();
}

int Commodity::Compare(const Commodity& x, const Commodity& y) {
    // Ids break ties, so that goods with the same Order keep a fixed sequence. Comparing, unlike
    // subtracting, cannot overflow.
    return x.Order != y.Order ? (x.Order < y.Order ? -1 : 1) : x.Id.compare(y.Id);
}
}

int WalletExtension::PurchasableVoucherCount(const Messages::Wallet& wallet, const Logic::Shop::Commodity& commodity) {
    // Whole payments only: 7 vouchers at 3 each make 2, and 2 vouchers make 0. VoucherPurchasable
    // rules out a division by zero.
    return commodity.VoucherPurchasable() ? GetVoucherCount(wallet, commodity.VoucherId) / commodity.VoucherAmount : 0;
}
