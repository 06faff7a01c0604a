/*
 * Carries items from a player's bag to a station kept for the player or for his tribe, for a fee
 * by size. Sent things wait in a queue of arrival times that no timer empties: whoever reads a
 * station goes through Arrived, which first lands what is due and recounts the load. Part of the
 * fee goes to the tribe that holds the warphole, if one does. Taking the warphole has two steps:
 * the request records an occupation, and OnPoll completes it seconds later if the warphole is
 * still free.
 */
#include "testservers/rules/CargoRules.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "gamedata/Costs.h"
#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/ClanWarphole.h"
#include "messages/items/ItemTransfer.h"
#include "messages/world/Notice.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Archipelago.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"
#include "testservers/World.h"

using InteractionData::Interaction;
using R7Network::PacketHeader;

namespace TestServers {
namespace {
constexpr int WarpholeType = 6094, StationType = 6095;
// A station holds 40 units of size, and sending costs 3 TStone per unit, so things of size 5 cost
// 15.
constexpr int StationSize = 40, CostPerSize = 3;
// This is the time for one thing. Those in a queue travel one after another, so three sent
// together to an empty station need 60 seconds.
constexpr double SecondsOnTheWay = 20;
constexpr float SecondsToOccupy = 5;
}

CargoRules::CargoRules(GameServer& server) : _server(server) {
    AnswerCargo();
    AnswerTribes();
}

void CargoRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    const auto offer = [&touched](Interaction verb) { touched.Interactions.push_back(static_cast<int>(verb)); };
    if (touch.EntityType == WarpholeType) {
        offer(Interaction::WarpCargoToPrivate);
        if (const auto* tribe = _server.Tribes->Of(session.PlayerId)) {
            offer(Interaction::WarpCargoToClan);
            // Occupying is offered only in the home region and while no tribe holds the warphole.
            // This is just the offer; the request itself asks CanOccupy again.
            if (CanOccupy(*tribe) && _server.RegionOf(session.PlayerId).Id == GameServer::HomeId)
                offer(Interaction::StartToOccupyCargoWarphole);
        }
    } else if (touch.EntityType == StationType) {
        offer(Interaction::GetCargoItems);
    }
}

// The owner passed in isn't used: the ids are looked for in the player's own station and in his
// tribe's. What is still travelling sits in ReceivingItems and can't be taken yet. The result is
// false when nothing was found.
bool CargoRules::OnTakeOut(Session& session, const std::string&, const std::vector<std::string>& itemIds) {
    Belongings::Items taken;
    for (const std::string& owner : OwnersFor(session.PlayerId))
        std::ranges::move(Belongings::Remove(Arrived(owner)._ReceivedItems, itemIds), std::back_inserter(taken));
    if (!taken.empty())
        _server.Things().Give(session, taken);
    return !taken.empty();
}

// There is one warphole, and its tuners keep others out.
bool CargoRules::CanOccupy(const Tribes::Tribe& tribe) const {
    // The tribe that asks is among those searched, so a holder can't occupy again and reset its
    // own battle and rewards.
    return tribe.Exists() &&
           std::ranges::none_of(_server.Tribes->All, [](const auto& other) { return other.second.HoldsBase(); });
}

void CargoRules::OnPoll() {
    const double now = _server.Now();
    // The predicate also does the work: true drops the entry, whether it succeeded or lapsed. If
    // two run out in the same poll, the first takes the base and the second then fails CanOccupy.
    std::erase_if(_occupations, [&](const Occupation& occupation) {
        if (occupation.Until > now)
            return false;
        // Looked up now and not at the request, because the player may have left his tribe during
        // the wait.
        auto* tribe = _server.Tribes->Of(occupation.PlayerId);
        if (!tribe || !CanOccupy(*tribe))
            return true;
        tribe->Base = Messages::ClanCargoWarphole{
            .Location = Messages::RegionTile{Archipelago::Find(GameServer::HomeId)->Region(), occupation.Tile},
            .OccupiedAt = now,
            .BattleInfo = Messages::ClanBattle{1, now, now + 2 * Day, now + Day, 2, 0.8f},
            .RewardInfo = {0.1f, 0, 0}};
        Announce(*tribe);
        return true;
    });
}

void CargoRules::Announce(const Tribes::Tribe& owner) {
    // Built once per player, since the text depends on his locale.
    for (const auto& player : _server.Everybody())
        player->Send(Messages::Announce{
            .Text = {World::Translate("{0} 부족이 화물 워프홀을 차지했습니다.", player->Locale, owner.Record.Name)}});
}

// He takes out what is his own, and what belongs to his tribe.
std::vector<std::string> CargoRules::OwnersFor(const std::string& playerId) const {
    std::vector<std::string> owners{playerId};
    if (const auto* tribe = _server.Tribes->Of(playerId))
        owners.push_back(tribe->Record.Id);
    return owners;
}

// What has been long enough on its way lies there.
Messages::ReceivedItems& CargoRules::Arrived(const std::string& owner) {
    // The first access creates an empty station. A std::map doesn't move its entries, so callers
    // may keep the reference while other stations are added.
    Messages::ReceivedItems& station = _stations[owner];
    std::erase_if(station.ReceivingItems, [&](const Messages::ReceivingItem& item) {
        const bool isThere = item.ReceivingAt <= _server.Now();
        if (isThere)
            station._ReceivedItems.push_back(item.Item);
        return isThere;
    });
    station.MaxSize = StationSize;
    // Things under way count too, so their room is reserved when they are sent. With 30 lying
    // there and 8 travelling, 38 of 40 are used: size 2 still fits, size 3 doesn't.
    station.UsingSize = Belongings::SizeOf(station._ReceivedItems);
    for (const Messages::ReceivingItem& item : station.ReceivingItems)
        station.UsingSize += item.Item.Size;
    return station;
}

Messages::CargoReceiver CargoRules::ReceiverOf(const std::string& owner) {
    const Messages::ReceivedItems& station = Arrived(owner);
    // The owner's id doubles as the receiver's id. SendCargo gets it back as the destination and
    // compares it with OwnersFor.
    return {.Region = Archipelago::Find(GameServer::HomeId)->Region(),
            .EntityId = owner,
            .UsingSize = station.UsingSize,
            .MaxSize = station.MaxSize};
}

void CargoRules::AnswerCargo() {
    _server.On<Messages::GetCargoReceivers>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::CargoReceivers receivers{.PrivateReceiver = ReceiverOf(session.PlayerId), .CostPerSize = CostPerSize};
        if (const auto* tribe = _server.Tribes->Of(session.PlayerId))
            receivers.ClanReceiver = ReceiverOf(tribe->Record.Id);
        session.Send(receivers, header.Seq);
    });
    _server.On<Messages::SendCargo>(
        [this](Session& session, const Messages::SendCargo& request, const PacketHeader& header) {
            // This comes before Arrived, which would create a station for whatever id it is given.
            if (!std::ranges::count(OwnersFor(session.PlayerId), request.Destination.EntityId))
                return Buildings::RefuseStranger(session, header.Seq);
            Messages::ReceivedItems& station = Arrived(request.Destination.EntityId);
            Belongings::Items items;
            // These are copies for weighing. The things themselves stay with the player until the
            // fee is paid, so a refusal changes nothing.
            for (const Messages::Item& item : _server.Things().Of(session).Bag)
                if (std::ranges::count(request.ItemIds, item.Id) > 0)
                    items.push_back(item);
            const int size = Belongings::SizeOf(items);
            // Size 0 also covers a request in which no id matched anything in the bag.
            if (size == 0 || station.UsingSize + size > station.MaxSize)
                return session.Refuse("받을 자리가 없습니다.", header.Seq);
            if (!_server.Things().Pay(session, Shared::Economy::Currency::TStone, size * CostPerSize))
                return session.Refuse("티스톤이 부족합니다.", header.Seq);
            ShareTax(size * CostPerSize);
            for (Messages::Item& item : _server.Things().Take(session, request.ItemIds)) {
                item.Unstable = false;  // it has left the island before the island goes
                // A thing sets out when the one ahead of it arrives. Sent at 100 to an empty
                // queue, three things travel 100 to 120, 120 to 140 and 140 to 160. Arrived has
                // already cleared what landed, so the last entry is one still under way.
                const double start =
                    station.ReceivingItems.empty() ? _server.Now() : station.ReceivingItems.back().ReceivingAt;
                station.ReceivingItems.push_back({start, start + SecondsOnTheWay, std::move(item)});
            }
            session.Send(ReceiverOf(request.Destination.EntityId), header.Seq);
        });
    _server.On<Messages::GetReceivedItems>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::ReceivedItems all;
        for (const std::string& owner : OwnersFor(session.PlayerId)) {
            const Messages::ReceivedItems& station = Arrived(owner);
            std::ranges::copy(station._ReceivedItems, std::back_inserter(all._ReceivedItems));
            std::ranges::copy(station.ReceivingItems, std::back_inserter(all.ReceivingItems));
            all.UsingSize += station.UsingSize;
            all.MaxSize += station.MaxSize;
        }
        // Each station's queue was appended whole, so the two must be merged by arrival time. The
        // sizes are sums: a tribe member sees room for 80.
        std::ranges::sort(all.ReceivingItems, {}, &Messages::ReceivingItem::ReceivingAt);
        session.Send(all, header.Seq);
    });
    _server.On<Messages::ReceiveCargoImmediately>(
        [this](Session& session, const Messages::ReceiveCargoImmediately& request, const PacketHeader& header) {
            Hurry(session, request, header);
        });
    _server.On<Messages::ActivateCargoReceiver>(
        [](Session& session, const auto&, const PacketHeader& header) { session.Send(Messages::OK{}, header.Seq); });
}

// One thing jumps the queue, for gems; those behind it travel sooner.
void CargoRules::Hurry(Session& session, const Messages::ReceiveCargoImmediately& request, const PacketHeader& header) {
    static const auto costs = World::Read<Yaml::CostsYaml>("/assets/costs");
    const auto isMeant = [&](const Messages::ReceivingItem& entry) { return entry.Item.Id == request.ItemId; };
    // Kept in a variable because the iterator found below points into it.
    const auto owners = OwnersFor(session.PlayerId);
    // Arrived lands what is due before the search, so a thing that is already there isn't found
    // and costs no gems.
    const auto owner = std::ranges::find_if(
        owners, [&](const std::string& id) { return std::ranges::any_of(Arrived(id).ReceivingItems, isMeant); });
    if (owner == owners.end())
        return session.Refuse("이미 도착했습니다.", header.Seq);
    std::vector<Messages::ReceivingItem>& queue = Arrived(*owner).ReceivingItems;
    const auto hurried = std::ranges::find_if(queue, isMeant);
    // Only the thing's own travel time counts, not its wait in the queue. With 100 to 120 and 120
    // to 140 queued at 110, the first has 10 seconds left and the second 20.
    const double left = hurried->ReceivingAt - std::max(_server.Now(), hurried->WarpStartsAt);
    // Paying comes before the queue is touched, so a refusal leaves the times as they were.
    if (!_server.Things().Pay(session, Shared::Economy::Currency::Gem, costs.Cargo.GetImmediateReceivingCost(left)))
        return session.Refuse("젬이 부족합니다.", header.Seq);
    // Those behind move up by the time saved, which leaves no gap: if the first of that example is
    // hurried at 110, the second now travels 110 to 130. Those ahead keep their times.
    for (auto later = hurried + 1; later != queue.end(); ++later) {
        later->WarpStartsAt -= left;
        later->ReceivingAt -= left;
    }
    // Time 0 is long past, so the next call of Arrived puts it among the received things.
    hurried->WarpStartsAt = hurried->ReceivingAt = 0;
    session.Send(Messages::OK{}, header.Seq);
}

// Whose tribe holds the warphole earns from it.
void CargoRules::ShareTax(int fee) {
    for (auto& [id, tribe] : _server.Tribes->All) {
        if (!tribe.HoldsBase() || !tribe.Exists())
            continue;
        // Rounded up to whole coins: a fee of 15 at a rate of 0.1 gives 1.5, so 2 go to the fund.
        const auto tax = static_cast<int>(std::ceil(static_cast<float>(fee) * tribe.Base->RewardInfo.TaxRate));
        tribe.Base->RewardInfo.TotalTax += tax;
        tribe.Record.Fund += tax;
        // Shares are counted apart from the fund, by whole division but at least 1: a tax of 2
        // among 4 members credits 1 each, a tax of 9 credits 2.
        for (const auto& [member, roleId] : *tribe.Record.Members) {
            tribe.Shares[member] += std::max(tax / tribe.Record.MemberCount, 1);
            _server.Society->TribeRewardNews.insert(member);
            _server.Society->TribeNews.insert(member);
        }
    }
}

void CargoRules::AnswerTribes() {
    _server.On<Messages::OccupyCargoWarphole>(
        [this](Session& session, const Messages::OccupyCargoWarphole& request, const PacketHeader& header) {
            auto* tribe = _server.Tribes->Of(session.PlayerId);
            if (!tribe)
                return session.Refuse("부족에 속해 있지 않습니다.", header.Seq);
            if (!CanOccupy(*tribe))
                return session.Refuse("이미 어느 부족의 거점입니다.", header.Seq);
            // A player has one attempt at a time, so asking again starts the wait anew.
            std::erase_if(_occupations, [&](const Occupation& other) { return other.PlayerId == session.PlayerId; });
            _occupations.push_back({session.PlayerId, request.Tile, _server.Now() + SecondsToOccupy});
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::StartTimer{
                .EntityId = session.PlayerId, .Subject = "occupy_cargo_warphole", .Time = SecondsToOccupy});
        });
    _server.On<Messages::SetCargoWarpholeTaxRate>(
        [this](Session& session, const Messages::SetCargoWarpholeTaxRate& request, const PacketHeader& header) {
            auto* tribe = _server.Tribes->Of(session.PlayerId);
            // RoleOf can be followed without a check because the tribe was found through this same
            // player. Role id 0 is the one let through.
            if (!tribe || !tribe->HoldsBase() || tribe->RoleOf(session.PlayerId)->Id != 0)
                return session.Refuse("족장만 할 수 있습니다.", header.Seq);
            // Above 1 the tax would exceed the fee it is taken from, so 1.5 becomes 1.
            tribe->Base->RewardInfo.TaxRate = std::clamp(request.Rate, 0.f, 1.f);
            session.Send(Messages::OK{}, header.Seq);
        });
}
}
