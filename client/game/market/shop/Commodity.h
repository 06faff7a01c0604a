#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "gamedata/Commodities.h"
#include "gamedata/ItemColor.h"
#include "market/shop/CommodityContents.h"
#include "market/shop/CommodityPreview.h"

namespace Messages {
struct Wallet;
}

namespace Logic::Shop {

// Something that the shop sells.
class Commodity {
public:
    using CommodityType = Shared::Purchaser::CommodityType;
    using UICategory = Shared::Purchaser::UICategory;
    using Tags = Shared::Purchaser::Tags;

    Commodity() = default;
    Commodity(std::string id, const Yaml::Commodity& record);

    std::string Id;
    CommodityType Type{};
    std::string Icon;  // may be empty: see GetIcon
    ItemColor IconColor;
    std::string Title;
    std::string Currency;                  // the price as labels show it; empty when there is none
    std::int64_t OriginalPriceAmount = 0;  // before the discount
    std::string Warning;
    ::Money Money;           // the price
    float DiscountRate = 0;  // a share of the original price
    std::string Caption;
    std::string Description;
    UICategory Category{};
    Tags SalesTag{};  // all that hold
    std::int64_t CoinAmount = 0;
    std::int64_t GemAmount = 0;
    int BonusMileage = 0;
    int Order = 0;
    Yaml::PurchaseLimit PurchaseLimit;
    int VoucherAmount = 0;  // so many pay for it, too
    std::string VoucherId;
    double SalesUtcStartTime = 0;  // Unix time; 0 for none that is shown
    double SalesUtcEndTime = 0;
    CommodityContents Contents;
    CommodityContents DailyContents;  // what comes every day from then on
    std::vector<CommodityPreview> PreviewData;

    // For this character, as the server last said.
    std::optional<int> PurchasableCount;
    std::optional<double> PurchasableAt;  // server time

    bool HasTag(Tags tag) const { return (static_cast<int>(SalesTag) & static_cast<int>(tag)) != 0; }
    bool IsInRecommendedTab() const { return HasTag(Tags::Recommended) || HasTag(Tags::Event); }
    bool IsRandomBox() const;
    bool VoucherPurchasable() const { return !VoucherId.empty() && VoucherAmount > 0; }
    std::string PurchasedCaption() const;                        // for somebody who has bought it; may be empty
    std::string GetCurrenyText(int discountedFontSize) const;    // with the price before the discount, crossed out
    std::pair<std::string, ItemColor> GetIcon() const;           // its own, else that of what is in it
    std::string GetRemainingTime() const;                        // how long it is still sold; empty for any time
    static int Compare(const Commodity& x, const Commodity& y);  // negative when `x` comes first
};

using CommodityPtr = std::shared_ptr<Commodity>;
using CommodityList = std::vector<CommodityPtr>;
}

namespace WalletExtension {
int PurchasableVoucherCount(const Messages::Wallet& wallet, const Logic::Shop::Commodity& commodity);
}
