/*
 * Sells the commodities of a catalogue for money or vouchers and keeps what was bought in a box
 * per player. Both ways of buying check the limit, take the price and then meet in Deliver, which
 * credits money and effects at once and puts the rest into the box. Random boxes are drawn at the
 * time of purchase, while fixed contents are made only when the player accepts them. Accepting
 * moves a purchase from the box to his bag, or leaves it there when the bag is full. Coins can
 * also be sent from one player to another.
 */
#include "testservers/rules/ShopRules.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "gamedata/Commodities.h"
#include "gamedata/Social.h"
#include "items/WalletExtension.h"
#include "market/shop/CommodityContents.h"
#include "messages/items/Shop.h"
#include "messages/social/Emotions.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/SurvivalRules.h"

using Logic::Shop::CommodityContents;
using R7Network::PacketHeader;
using Shared::Economy::Currency;
using Shared::Purchaser::CommodityType;

namespace TestServers {
namespace {

constexpr const char* IsSoldOut = "더 살 수 없는 상품입니다.";
constexpr double SecondsInTheBox = 30 * Day;

// Empty contents stand for none, so callers can loop over them without asking first.
CommodityContents ContentsOf(const Yaml::Commodity& commodity) {
    return commodity.Contents ? CommodityContents(commodity.Contents->Root()) : CommodityContents();
}
}

ShopRules::ShopRules(GameServer& server, SurvivalRules& bodies)
    : _server(server),
      _bodies(bodies),
      _catalogue(std::make_unique<Yaml::Commodities>(World::Read<Yaml::Commodities>("/assets/purchaser/commodities"))) {
    AnswerCatalogue();
    AnswerBuyers();
    AnswerBox();
    AnswerCoins();
}

ShopRules::~ShopRules() = default;

const Yaml::Commodity* ShopRules::Find(const std::string& id) const {
    return _catalogue->PostedCommodities.Find(id);
}

// Player slots are limited by the account and not by the catalogue. For the rest a limit below 1
// means none; with a limit of 3, a player who has bought 2 may buy once more.
bool ShopRules::IsOnSale(const std::string& playerId, const std::string& id, const Yaml::Commodity& commodity) {
    if (commodity.Type == CommodityType::PlayerSlot) {
        const auto* account = _server.FindAccount(playerId);
        return account && account->PlayerSlotCount < account->MaxPlayerSlotCount;
    }
    const int limit = commodity.PurchaseLimit.MaxCount;
    return limit < 1 || _players[playerId].Bought[id] < limit;
}

void ShopRules::AnswerCatalogue() {
    _server.On<Messages::GetCommodities>(
        [this](Session& session, const Messages::GetCommodities&, const PacketHeader& header) {
            Messages::Commodities answer;
            for (const auto& [id, commodity] : _catalogue->PostedCommodities) {
                Messages::CommodityInfo& info = answer.CommodityInfos.emplace_back(Messages::CommodityInfo{id, {}, {}});
                // Only limited commodities get a count: with a limit of 3 and one bought, it is 2.
                if (commodity.PurchaseLimit.MaxCount > 0)
                    info.PurchasableCount = commodity.PurchaseLimit.MaxCount - _players[session.PlayerId].Bought[id];
            }
            session.Send(answer, header.Seq);
        });
}

// --- Buying

void ShopRules::AnswerBuyers() {
    _server.On<Messages::PurchaseCommodity>(
        [this](Session& session, const Messages::PurchaseCommodity& request, const PacketHeader& header) {
            const Yaml::Commodity* commodity = Find(request.CommodityId);
            // Tested before the price is taken, so nobody pays for what he can't get.
            if (!commodity || !IsOnSale(session.PlayerId, request.CommodityId, *commodity))
                return session.Refuse(IsSoldOut, header.Seq);
            // Charge gets the request number, and nothing more is sent from here when it fails.
            if (!_server.Things().Charge(session, commodity->PriceCurrency, commodity->PriceAmount, header.Seq))
                return;
            Deliver(session, request.CommodityId, *commodity, header.Seq);
        });
    _server.On<Messages::PurchaseCommodityWithVoucher>(
        [this](Session& session, const Messages::PurchaseCommodityWithVoucher& request, const PacketHeader& header) {
            const Yaml::Commodity* commodity = Find(request.CommodityId);
            // A reference into the wallet, so that lowering the count below changes what the
            // player really holds.
            auto& vouchers = _server.Things().Of(session).Wallet.Vouchers;
            // Searched before the commodity is known to exist, hence the fallback. The result is
            // looked at only after a missing commodity was refused.
            const auto held =
                std::ranges::find(vouchers, commodity ? commodity->VoucherId : "", &Messages::VoucherInfo::VoucherId);
            if (!commodity || !IsOnSale(session.PlayerId, request.CommodityId, *commodity))
                return session.Refuse(IsSoldOut, header.Seq);
            if (held == vouchers.end() || held->Count < commodity->VoucherAmount)
                return session.Refuse("교환권이 부족합니다.", header.Seq);
            held->Count -= commodity->VoucherAmount;
            // The count was changed directly and not through Charge, so the wallet has to be sent
            // from here.
            _server.Things().SendWallet(session);
            Deliver(session, request.CommodityId, *commodity, header.Seq);
        });
}

// Content stays unset here. Draw fills it for random boxes; for other purchases TakeOut reads the
// catalogue when they are accepted.
Messages::Purchase ShopRules::MakePurchase(const std::string& commodityId) {
    const double now = _server.Now();
    return {.Id = engine::Concat("purchase-", ++_made),
            .CommodityId = commodityId,
            .PurchasedAt = now,
            .ExpiresAt = now + SecondsInTheBox};
}

// Items by their weight; all motions are as likely.
void ShopRules::Draw(const Yaml::Commodity& box, std::vector<Messages::Purchase>& purchases) {
    const CommodityContents contents = ContentsOf(box);
    // A linear congruential step. Its lowest bits repeat in short cycles, so 16 higher ones are
    // used, which makes a share from 0 up to but not including 1.
    _luck = _luck * 1103515245u + 12345u;
    const float share = static_cast<float>(_luck >> 8 & 0xFFFF) / 0x10000;
    Messages::Purchase& purchase = purchases.back();
    if (!contents.Motions.empty()) {
        // As share stays below 1, the place stays within the list: with 4 motions, 0.5 gives place
        // 2.
        const auto place = static_cast<std::size_t>(share * static_cast<float>(contents.Motions.size()));
        purchase.Content = Messages::EmotionPurchaseContent{contents.Motions[place]};
        return;
    }
    float sum = 0;
    for (const auto& outcome : contents.RandomBoxList)
        sum += outcome.Weight;
    float left = share * sum;
    // Takes weights off until nothing is left. With weights 1 and 3 and a share of 0.5, left
    // starts at 2, is 1 after the first and -2 after the second, which is drawn. The weights
    // needn't add up to any fixed sum.
    for (const auto& outcome : contents.RandomBoxList) {
        left -= outcome.Weight;
        if (left > 0)
            continue;
        purchase.Content = Messages::ItemPurchaseContent{_server.Things().Make(outcome.PrototypeId, outcome.Level)};
        return;
    }
}

// Expects that the limit was checked and the price taken, and does neither itself.
void ShopRules::Deliver(Session& session, const std::string& id, const Yaml::Commodity& commodity,
                        std::uint32_t replyOf) {
    Belongings& things = _server.Things();
    ++_players[session.PlayerId].Bought[id];
    // Goes straight to the wallet and never through the box, like the money among the contents
    // below.
    for (const auto& [currency, amount] : {std::pair(Currency::Gem, commodity.GemAmount),
                                           {Currency::Coin, commodity.CoinAmount},
                                           {Currency::CashshopMileage, std::int64_t(commodity.BonusMileage)}})
        if (amount > 0)
            things.Earn(session, currency, amount);
    const CommodityContents contents = ContentsOf(commodity);
    for (const Money& money : contents.Money)
        things.Earn(session, money.Currency, money.Amount);
    // Day is in seconds, as in SecondsInTheBox, so this passes the length in minutes.
    for (const auto& blessing : contents.StatusEffects)  // works from now on, also while the things lie in the box
        _bodies.Feel(session, blessing.StatusEffectId, blessing.DurationDays * Day / 60);

    Messages::Purchased purchased;
    auto& purchases = purchased.Purchases;
    switch (commodity.Type) {
        case CommodityType::RandomItemBox:
        case CommodityType::RandomEmotionBox:
            purchases.push_back(MakePurchase(id));
            Draw(commodity, purchases);
            break;
        case CommodityType::RandomBoxBundle:
            // Here the items name other commodities, and each is drawn as a box of its own: counts
            // of 2 and 1 make three purchases. They carry the bundle's id, and names that aren't
            // in the catalogue are left out.
            for (const auto& bundled : contents.Items)
                for (int i = 0; i < bundled.Count; ++i)
                    if (const Yaml::Commodity* box = Find(bundled.PrototypeId)) {
                        purchases.push_back(MakePurchase(id));
                        Draw(*box, purchases);
                    }
            break;
        case CommodityType::PlayerSlot:
            // The account exists, because IsOnSale refuses a player slot without one.
            ++_server.FindAccount(session.PlayerId)->PlayerSlotCount;
            break;
        case CommodityType::EquipSlot:
            things.Of(session).Worn.Presets[Shared::Item::EquipSlotType::Slot4].IsLocked = false;
            session.Send(things.Of(session).Worn);
            break;
        default:
            // Packs of gems or coins were paid out above, so they leave nothing in the box.
            if (contents.HasContents() && commodity.GemAmount == 0 && commodity.CoinAmount == 0)
                purchases.push_back(MakePurchase(id));
    }
    auto& box = _players[session.PlayerId].Box;
    box.insert(box.end(), purchases.begin(), purchases.end());
    // Sent even when the list is empty, so that the buyer of a gem pack gets his answer too.
    session.Send(purchased, replyOf);
}

// --- The purchases box

void ShopRules::AnswerBox() {
    _server.On<Messages::GetPurchases>(
        [this](Session& session, const Messages::GetPurchases&, const PacketHeader& header) {
            session.Send(Messages::Purchases{_players[session.PlayerId].Box}, header.Seq);
        });
    _server.On<Messages::AcceptPurchase>(
        [this](Session& session, const Messages::AcceptPurchase& request, const PacketHeader& header) {
            auto& box = _players[session.PlayerId].Box;
            const auto found = std::ranges::find(box, request.PurchaseId, &Messages::Purchase::Id);
            if (found == box.end())
                return session.Refuse("이미 받은 물건입니다.", header.Seq);
            // Erased only after it was handed over, so a full bag loses nothing. TakeOut must not
            // change the box, or found would no longer be valid.
            if (!TakeOut(session, *found, header.Seq))
                return;
            box.erase(found);
            session.Send(Messages::OK{}, header.Seq);
        });
}

// False, and he is told, when the bag is full.
bool ShopRules::TakeOut(Session& session, const Messages::Purchase& purchase, std::uint32_t request) {
    Belongings& things = _server.Things();
    Belongings::Player& player = things.Of(session);
    if (const auto* emotion = std::get_if<Messages::EmotionPurchaseContent>(&purchase.Content)) {
        static const auto emotions = World::Read<Yaml::Emotions>("/assets/emotions");
        const Yaml::Motion motion = emotions.Motions.Get(emotion->Emotion);
        // Motions worth 30 mileage or less are always paid back and never learned, because the
        // insert isn't reached. One worth 31 is learned the first time and paid back when it comes
        // again.
        if (motion.PaybackMileage <= 30 || !player.Motions.insert(emotion->Emotion).second)
            things.Earn(session, Currency::CashshopMileage, motion.PaybackMileage);
        else
            _server.Did(session, "learn_motion", emotion->Emotion);
        return true;
    }
    Belongings::Items items;
    if (const auto* item = std::get_if<Messages::ItemPurchaseContent>(&purchase.Content))
        items.push_back(item->Item);
    else if (const Yaml::Commodity* commodity = Find(purchase.CommodityId)) {
        const CommodityContents contents = ContentsOf(*commodity);
        for (const auto& content : contents.Items)
            for (int i = 0; i < content.Count; ++i)
                items.push_back(things.Make(content.PrototypeId, content.Level));
    }
    if (!items.empty()) {
        // Room is asked for all items together, so a purchase is handed over whole or not at all.
        // One without items counts as accepted.
        if (!things.HasRoom(session, request, Belongings::SizeOf(items)))
            return false;
        things.Give(session, std::move(items));
    }
    return true;
}

void ShopRules::AnswerCoins() {
    _server.On<Messages::TransferSelvoraCoin>(
        [this](Session& session, const Messages::TransferSelvoraCoin& request, const PacketHeader& header) {
            // A negative amount would take coins from the recipient, so it is refused along with
            // zero and gifts to oneself.
            if (request.Amount <= 0 || request.RecipientEntityId == session.PlayerId)
                return session.Refuse("받을 사람을 찾을 수 없습니다.", header.Seq);
            if (!_server.Things().Charge(session, Currency::Coin, request.Amount, header.Seq))
                return;
            // Found by id and not by session, so the recipient needn't be connected. The balance
            // is changed directly, so if he is here, his wallet is sent below.
            _server.Things().Of(request.RecipientEntityId).Wallet.PaidBalances[Currency::Coin] += request.Amount;
            session.Send(Messages::OK{}, header.Seq);
            for (const auto& player : _server.Everybody())
                if (player->PlayerId == request.RecipientEntityId)
                    _server.Things().SendWallet(*player);
        });
}
}
