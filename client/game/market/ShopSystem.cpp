/*
 * Keeps the client's view of the shop: a catalogue built from game data, the goods now on offer,
 * and the box of purchases. The catalogue is filled when the shop menu becomes enabled, and the
 * server's offers are matched against it by id, so an offer that it lacks is left out. Buying
 * loads the box again whether it succeeds or not, and each change to the box is announced through
 * PurchasesUpdated.
 */
#include "market/ShopSystem.h"

#include <algorithm>

#include "core/Session.h"
#include "gamedata/Commodities.h"
#include "items/InventorySystem.h"
#include "login/OptionSystem.h"
#include "menus/MenuSystem.h"
#include "messages/items/Purchases.h"
#include "messages/items/Shop.h"
#include "messages/items/Wallet.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;
using Logic::Shop::Commodity;
using Logic::Shop::Purchase;
using R7Network::Packet;
using MenuType = MenuSystem::MenuType;

void ShopSystem::OnCreate() {
    Session::MainSceneLoaded.Add(*this, &ShopSystem::CheckAvailable);
    OptionSystem::Instance().ShopEnabled.Add(*this, &ShopSystem::CheckAvailable);
}

void ShopSystem::CheckAvailable() {
    auto& menu = MenuSystem::Instance();
    menu.EnableMenu(MenuType::Shop, OptionSystem::IsShopEnabled(), true);
    // The exchange stores the new state and yields the old one, so the rest runs just on the
    // change from unavailable to available. Repeated signals do no harm, while a shop that was
    // turned off and on again gets its catalogue and purchases anew.
    if (std::exchange(_isAvailable, menu.IsEnabled(MenuType::Shop)) || !_isAvailable)
        return;
    InitCommodityList();
    Session::AddOnReady(*this, &ShopSystem::GetPurchases);
}

void ShopSystem::InitCommodityList() {
    // This can run more than once, so old entries go first. Without game data the catalogue stays
    // empty.
    _commodityDict = {};
    const auto& catalogue = Yaml::Commodities::Instance();
    if (!catalogue)
        return;
    const auto add = [this](const auto& records) {
        for (const auto& [id, record] : records)
            _commodityDict.Add(id, std::make_shared<Commodity>(id, record));
    };
    add(catalogue->PostedCommodities);
    if (OptionSystem::Instance().GetServerBool("cashshop.open_test_commodities", false))
        add(catalogue->TestCommodities);
}

void ShopSystem::GetCommodities(std::function<void(const CommodityList&)> callback) {
    // The callback gets a reference to the member list, which the next reply clears and refills. A
    // caller that wants to keep the list must copy it.
    Connections::Frontend()
        .Ask(Messages::GetCommodities{})
        .On<Messages::Commodities>(*this,
                                   [this, callback](const Messages::Commodities& reply) {
                                       OnCommodities(reply.CommodityInfos);
                                       callback(_commodities);
                                   })
        .Rest(*this, [this, callback](const Packet&) {
            // Any other answer still reaches the callback, with an empty list, so the caller is
            // not left with goods from an earlier reply.
            _commodities.clear();
            callback(_commodities);
        });
}

void ShopSystem::OnCommodities(const std::vector<Messages::CommodityInfo>& infos) {
    _commodities.clear();
    for (const Messages::CommodityInfo& info : infos)
        if (const CommodityPtr commodity = GetCommodity(info.Id)) {
            // The object is shared with the catalogue, so these values also reach those who got it
            // through GetCommodity, and they stay until a later reply overwrites them.
            commodity->PurchasableCount = info.PurchasableCount;
            commodity->PurchasableAt = info.PurchasableAt;
            _commodities.push_back(commodity);
        }
}

// --- Buying

void ShopSystem::PurchaseCommodity(const Commodity& commodity, OnPurchased onSuccess, std::function<void()> onFail) {
    // Enough vouchers for one payment decide for vouchers. This is settled before sending, so that
    // onSuccess hears how the purchase was requested even if the wallet has changed by then.
    const bool withVoucher = WalletExtension::PurchasableVoucherCount(InventorySystem::Wallet(), commodity) > 0;
    auto& server = Connections::Frontend();
    const auto reply = withVoucher ? server.Send(Messages::PurchaseCommodityWithVoucher{commodity.Id})
                                   : server.Send(Messages::PurchaseCommodity{commodity.Id});
    reply
        .On<Messages::Purchased>(*this,
                                 [this, onSuccess = std::move(onSuccess), withVoucher](const Messages::Purchased& got) {
                                     if (onSuccess)
                                         onSuccess(got, withVoucher);
                                     GetPurchases();
                                 })
        .Rest(*this, [this, onFail = std::move(onFail)](const Packet& answer) {
            // Who lost the line may well have bought it.
            const bool isLost = answer.Header.TypeCode == Messages::TimedOut::TypeCode;
            UIManager::SystemMsg(
                isLost ? T::_("구매 결과를 받지 못했습니다. 보관함을 확인해 주세요.") : T::_("구매하지 못했습니다."),
                3);
            if (onFail)
                onFail();
            // Loaded even after a failure, so that a purchase whose answer was lost still turns up
            // in the box.
            GetPurchases();
        });
}

void ShopSystem::SendSelvoraCoin(const std::string& targetPlayerId, int amount, std::function<void()> onSuccess) {
    Connections::Frontend()
        .Send(Messages::TransferSelvoraCoin{targetPlayerId, amount})
        .On<Messages::OK>(std::move(onSuccess))
        .Rest([](const Packet& answer) {
            // After a timeout the coins may or may not have gone, so the player is sent to look at
            // the balance and is not told of a failure.
            if (answer.Header.TypeCode == Messages::TimedOut::TypeCode)
                UIManager::SystemMsg(T::_("코인 전송 결과를 받지 못했습니다. 잔액을 확인해 주세요."), 5);
        });
}

ShopSystem::CommodityPtr ShopSystem::CreateSendCoinCommodity() {
    // Made by hand and not added to the catalogue. It has no price, and SendCoinKey is what tells
    // it apart.
    auto commodity = std::make_shared<Commodity>();
    commodity->Id = SendCoinKey;
    commodity->Type = Commodity::CommodityType::Invalid;
    commodity->Icon = "cashshop_transfercoin";
    commodity->Caption = T::_("셀보라 코인을 전송합니다.");
    commodity->Title = T::_("셀보라 코인 전송");
    commodity->Order = 1;
    return commodity;
}

// --- The purchases box

void ShopSystem::GetPurchases() {
    // With any other answer the box stays as it is.
    Connections::Frontend()
        .Ask(Messages::GetPurchases{})
        .On<Messages::Purchases>(*this, [this](const Messages::Purchases& reply) { SetPurchases(reply._Purchases); });
}

// Whoever shows a purchase that is still there keeps it.
void ShopSystem::SetPurchases(const std::vector<Messages::Purchase>& records) {
    // Built beside the old list, which is still searched for known ids. A purchase that the
    // records no longer name drops out.
    std::vector<PurchasePtr> purchases;
    for (const Messages::Purchase& record : records) {
        const auto known = std::ranges::find(_purchases, record.Id, &Purchase::Id);
        if (known == _purchases.end()) {
            purchases.push_back(std::make_shared<Purchase>(record));
        } else {
            (*known)->Set(record);
            purchases.push_back(*known);
        }
    }
    // The stable sort leaves purchases of the same time in the server's order.
    std::ranges::stable_sort(purchases, std::greater(), &Purchase::PurchasedAt);
    _purchases = std::move(purchases);
    PurchasesUpdated();
}

void ShopSystem::AcceptPurchase(const std::string& purchaseId, std::function<void(bool)> callback) {
    const auto found = std::ranges::find(_purchases, purchaseId, &Purchase::Id);
    // Worked out before the erase, which makes the iterator invalid. It is needed to put the
    // purchase back where it was.
    const auto place = found - _purchases.begin();
    PurchasePtr taken;
    if (found != _purchases.end()) {
        taken = *found;
        _purchases.erase(found);
    }
    PurchasesUpdated();
    // The handler runs after this method has returned, so it holds its own copies of the id, the
    // place and the purchase.
    Connections::Frontend()
        .Send(Messages::AcceptPurchase{purchaseId})
        .All(*this, [=, this, callback = std::move(callback)](const Packet& reply) {
            const bool isDone = Packet::IsSuccess(reply);
            // A reply to GetPurchases may have brought the purchase back in the meantime.
            // Inserting it again would then show it twice.
            if (!isDone && taken && std::ranges::count(_purchases, purchaseId, &Purchase::Id) == 0) {
                // The box may have shrunk since: a purchase from place 4 goes to the end, at 2,
                // when only two are left.
                _purchases.insert(_purchases.begin() + std::min(place, std::ssize(_purchases)), taken);
                PurchasesUpdated();
            }
            if (callback)
                callback(isDone);
        });
}
