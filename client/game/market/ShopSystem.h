#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "market/shop/Commodity.h"
#include "market/shop/Purchase.h"

namespace Messages {
struct CommodityInfo;
struct Purchased;
}

// The shop: what it sells, and the box in which purchases wait until the player takes them out.
class ShopSystem : public GameSystem<ShopSystem> {
public:
    using CommodityPtr = Logic::Shop::CommodityPtr;
    using CommodityList = Logic::Shop::CommodityList;
    using PurchasePtr = Logic::Shop::PurchasePtr;

    // Stands for the transfer of coins to another character, which is offered among the commodities.
    static constexpr std::string_view SendCoinKey = "SendCoinKey";

    engine::Signal<> PurchasesUpdated;

    const std::vector<PurchasePtr>& Purchases() const { return _purchases; }  // the newest first
    CommodityPtr GetCommodity(std::string_view id) const { return _commodityDict.Get(id); }

    // What this character can buy now, as the server says; nothing when it does not answer.
    void GetCommodities(std::function<void(const CommodityList&)> callback);
    void GetPurchases();

    // Vouchers pay where there are enough of them.
    using OnPurchased = std::function<void(const Messages::Purchased&, bool withVoucher)>;
    void PurchaseCommodity(const Logic::Shop::Commodity& commodity, OnPurchased onSuccess,
                           std::function<void()> onFail);
    // Takes a purchase out of the box. It is gone at once, and comes back when the server refuses.
    void AcceptPurchase(const std::string& purchaseId, std::function<void(bool)> callback);

    static void SendSelvoraCoin(const std::string& targetPlayerId, int amount, std::function<void()> onSuccess);
    static CommodityPtr CreateSendCoinCommodity();

    void OnCreate() override;

private:
    void CheckAvailable();
    void InitCommodityList();
    void OnCommodities(const std::vector<Messages::CommodityInfo>& infos);
    void SetPurchases(const std::vector<Messages::Purchase>& records);

    engine::OrderedMap<std::string, CommodityPtr> _commodityDict;
    CommodityList _commodities;  // on sale, in the server's order
    bool _isAvailable = false;
    std::vector<PurchasePtr> _purchases;
};
