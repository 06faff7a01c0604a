/*
 * Keeps the land of the home region in one map of estates, keyed by kind and owner, and answers
 * the requests that read or change it. A change finds the estate, takes the money, alters the
 * cells, then settles the deposit and tells the players. Size and end dates of a paid licence are
 * derived in Pay from cells and deposit, so a change of cells has to be followed by it. Questions
 * about rights go from tile to cell to estate to licence. OnPoll drops land that has run out and
 * carries the wars over bases on.
 */
#include "testservers/rules/EstateRules.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/text/Concat.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "messages/entities/PlayerNotices.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"
#include "testservers/World.h"

using R7Network::PacketHeader;
using Shared::Estate::AccessRights;
using Shared::Estate::OwnerType;

namespace TestServers {
namespace {
constexpr int CellTiles = 4;
constexpr int ChunkCells = 4;
constexpr double LongestDays = 30;  // what is paid for more comes back when the land shrinks
constexpr const char* IsNotHis = "내 땅이 아닙니다.";
constexpr double Grace = 3 * Day;  // after the last day that is paid for
constexpr const char* Enemy = "dune";

const Yaml::CostsYaml& AllCosts() {
    static const auto costs = World::Read<Yaml::CostsYaml>("/assets/costs");
    return costs;
}

const Yaml::EstateCost& Costs() {
    return AllCosts().Estate;
}

// What is paid for with the declaration.
int FirstDays(OwnerType type) {
    static const auto constants = World::Read<Yaml::Constants>("/assets/constants");
    return constants.Estate.ActivationPeriod.Get(type);
}

// The price of a cell is looked up by size, so the cost of another size has to be asked for anew,
// not scaled. Pay divides by the result.
double DailyCost(OwnerType type, int size) {
    return static_cast<double>(size * Costs().GetExtendingCost(type, size));
}

// Nobody holds two estates of a kind, because both would get the same key. Land of players and of
// tribes shares "estate-", so the owner ids alone keep those apart.
std::string IdOf(const std::string& ownerId, OwnerType type) {
    return engine::Concat(type == OwnerType::ClanWarphole ? "base-" : "estate-", ownerId);
}

// Four cells make a chunk: the cell (20, 11) lies in the chunk (5, 2), and is near to the chunks 4
// to 6 across and 1 to 3 down.
bool IsNear(const Point2& cell, const Point2& chunk) {
    return std::abs(cell.x / ChunkCells - chunk.x) <= 1 && std::abs(cell.y / ChunkCells - chunk.y) <= 1;
}
}

EstateRules::EstateRules(GameServer& server) : _server(server) {
    const Point2 entry(server.EntryPoint.x / CellTiles, server.EntryPoint.y / CellTiles);
    Estate& camp = _estates["camp"];
    // No end date is set, so time doesn't take the camp away in OnPoll. Its key has neither prefix
    // of IdOf, so a search by owner doesn't find it.
    camp.License = {.EstateId = "camp", .Type = OwnerType::System, .Size = 1, .RegionId = GameServer::HomeId};
    camp.Cells = {entry};

    // A neighbour's land: whoever comes may use what stands there, and take nothing.
    Estate& garden = _estates["estate-haru"];
    // The cells come first, as Tile is taken from them: 20 * 4 and 11 * 4 make the tile (80, 44).
    garden.Cells = {{20, 11}};
    garden.License = {.EstateId = "estate-haru",
                      .Type = OwnerType::Player,
                      .OwnerId = "haru",
                      .AccessRights = Messages::AccessRights{.ForOthers = Shared::Estate::AccessRights::UseFacility},
                      .RegionId = GameServer::HomeId,
                      .Tile = garden.Cells.front() * CellTiles};
    // There is no deposit yet, so Pay starts counting now and all 1000 are left. Unlike the camp,
    // this land gets an end date by it.
    Pay(garden, 1000);

    AnswerOwners();
    AnswerTaxes();
}

void EstateRules::AnswerOwners() {
    _server.On<Messages::GetEstateLicenses>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::EstateLicenses licenses;
        // Who has no tribe has an empty owner here, for whom Declare makes no estate, so the
        // licence stays unset.
        const auto find = [&](OwnerType type, auto& license, int& largestSize) {
            const std::string owner = OwnerOf(session, type);
            if (const Estate* estate = OwnedBy(owner, type))
                license = estate->License;
            largestSize = _largestSizes[owner];
        };
        find(OwnerType::Player, licenses.Private, licenses.LargestPrivateEstateSize);
        find(OwnerType::ClanEstate, licenses.ClanEstate, licenses.LargestClanEstateSize);
        if (const auto* tribe = _server.Tribes->Of(session.PlayerId))
            licenses.ClanCargoWaphole = tribe->Base;
        licenses.ClanCargoWarpholeVisitAvailableAt = _freeWarps[session.PlayerId];
        session.Send(licenses, header.Seq);
    });
    _server.On<Messages::GetEstateLicenseById>(
        [this](Session& session, const Messages::GetEstateLicenseById& message, const PacketHeader& header) {
            if (const Estate* estate = Find(message.EstateId))
                session.Send(estate->License, header.Seq);
        });
    _server.On<Messages::DeclareEstate>([this](Session& session, const Messages::DeclareEstate& message,
                                               const PacketHeader& header) { Declare(session, message, header.Seq); });
    _server.On<Messages::ExpandEstate>(
        [this](Session& session, const Messages::ExpandEstate& message, const PacketHeader& header) {
            Estate* estate = FindOwn(session, message.EstateId);
            if (!estate || !IsFree(message.Cell))
                return session.Refuse("이미 주인이 있는 땅입니다.", header.Seq);
            const Messages::EstateLicense& license = estate->License;
            // What the owner once had he gets back for nothing. With 5 as the largest size and 3
            // cells now, two more are free, and the third costs what growing from 5 costs.
            const bool isFree = license.Size < _largestSizes[license.OwnerId];
            const std::int64_t price = isFree ? 0 : Costs().GetExpandingCost(license.Type, license.Size);
            if (!Charge(session, license.Type, price, header.Seq))
                return;
            // License.Size is still the old one here. Tell settles the days so far at that size,
            // and only then takes over the new one.
            estate->Cells.push_back(message.Cell);
            Tell(session, *estate, header.Seq);
        });
    _server.On<Messages::ShrinkEstate>(
        [this](Session& session, const Messages::ShrinkEstate& message, const PacketHeader& header) {
            Estate* estate = FindOwn(session, message.EstateId);
            if (!estate)
                return session.Refuse(IsNotHis, header.Seq);
            if (!std::ranges::count(estate->Cells, Point2(message.Cell)))
                return session.Refuse(IsNotHis, header.Seq);
            if (estate->Cells.size() == 1) {
                // Remove erases the estate and its licence, so what is sent afterwards has to be a
                // copy.
                const Messages::EstateLicense given = estate->License;
                Remove(session, *estate);
                return session.Send(given, header.Seq);
            }
            std::erase(estate->Cells, Point2(message.Cell));
            estate->License.Tile = estate->Cells.front() * CellTiles;
            // The order counts. This settles the days so far at the old size and takes over the
            // new one; PayBack then reckons its thirty days at the new cost; the second Pay fits
            // the end dates to the smaller deposit.
            Pay(*estate, 0);
            PayBack(session, estate->License, LongestDays);
            Pay(*estate, 0);
            Tell(session, *estate, header.Seq);
        });
    _server.On<Messages::RemoveEstate>(
        [this](Session& session, const Messages::RemoveEstate& message, const PacketHeader& header) {
            Estate* estate = FindOwn(session, message.EstateId);
            if (!estate)
                return session.Refuse(IsNotHis, header.Seq);
            Remove(session, *estate);
            session.Send(Messages::OK{}, header.Seq);
        });
    _server.On<Messages::ExtendEstateActivation>(
        [this](Session& session, const Messages::ExtendEstateActivation& message, const PacketHeader& header) {
            // Whoever pays need not own the land, hence Find and not FindOwn.
            Estate* estate = Find(message.EstateId);
            if (!estate)
                return session.Refuse(IsNotHis, header.Seq);
            if (Charge(session, estate->License.Type, message.Cost, header.Seq)) {
                Pay(*estate, message.Cost);
                Tell(session, *estate, header.Seq);
            }
        });
    _server.On<Messages::SetEstateLicense>(
        [this](Session& session, const Messages::SetEstateLicense& message, const PacketHeader& header) {
            Estate* estate = FindOwn(session, message.EstateId);
            if (!estate)
                return session.Refuse(IsNotHis, header.Seq);
            estate->License.AccessRights = message.AccessRights;
            session.Send(Messages::OK{}, header.Seq);
            _server.TellHome(estate->License);
        });
}

void EstateRules::AnswerTaxes() {
    _server.On<Messages::CargoWarpholeTaxToClanFund>([this](Session& session, const auto&, const PacketHeader& header) {
        auto* tribe = _server.Tribes->Of(session.PlayerId);
        if (!tribe || !tribe->Base)
            return session.Refuse(IsNotHis, header.Seq);
        // The tax becomes 0 in the same step in which it goes to the fund, so asking twice doesn't
        // add it twice.
        tribe->Record.Fund += std::exchange(tribe->Base->RewardInfo.ReceivableTax, 0);
        session.Send(*tribe->Base, header.Seq);
    });
}

// The way to the base is free again after a while; in times of war, whoever can't wait pays.
bool EstateRules::PayForWarp(Session& session, const Messages::VisitEstate& visit, std::uint32_t request) {
    constexpr double SecondsUntilFree = 7200;
    const auto* tribe = _server.Tribes->Of(session.PlayerId);
    // Base and BattleInfo are read below without another look, so this has to come first.
    if (!tribe || tribe->Record.Id != visit.OwnerId || !tribe->HoldsBase()) {
        session.Refuse("부족의 거점이 아닙니다.", request);
        return false;
    }
    // Who has never warped has 0 in the map, so he has nothing left to wait for.
    const double now = _server.Now(), left = _freeWarps[session.PlayerId] - now;
    // The wait matters only once the truce is over. While that lasts, warps are free, however soon
    // they follow each other.
    if (left > 0 && tribe->Base->BattleInfo->CycleProtectionUntil <= now) {
        const std::int64_t price = AllCosts().ClanWarpholeVisit.GetAmount({{"left_time", left}});
        // What he has agreed to must cover the price, which depends on the time still left; he
        // pays the price, not his offer. Without his consent Pay isn't tried at all.
        const bool hasAgreed = visit.Cost && visit.Cost->Amount >= price;
        if (!hasAgreed || !_server.Things().Pay(session, AllCosts().ClanWarpholeVisit.Currency, price)) {
            session.Refuse(hasAgreed ? "젬이 부족합니다." : "전쟁 기간에는 거점으로 자주 워프할 수 없습니다.", request);
            return false;
        }
    }
    // A warp starts the wait anew, paid or not. After one at 1000 the next is free at 8200; who
    // pays at 5000 instead waits until 12200.
    _freeWarps[session.PlayerId] = now + SecondsUntilFree;
    return true;
}

// The pointer leads into the map, so it stays good while other estates come and go, until this one
// is erased.
EstateRules::Estate* EstateRules::Find(const std::string& id) {
    const auto found = _estates.find(id);
    return found == _estates.end() ? nullptr : &found->second;
}

EstateRules::Estate* EstateRules::OwnedBy(const std::string& ownerId, OwnerType type) {
    return Find(IdOf(ownerId, type));
}

std::string EstateRules::OwnerOf(const Session& session, OwnerType type) const {
    if (type == OwnerType::Player)
        return session.PlayerId;
    const auto* tribe = _server.Tribes->Of(session.PlayerId);
    return tribe ? tribe->Record.Id : std::string();
}

const EstateRules::Estate* EstateRules::At(const Point2& cell) const {
    // Goes through the estates in the order of their ids. If two held the same cell, the first
    // would count: "base-" comes before "camp", and "camp" before "estate-".
    const auto found = std::ranges::find_if(
        _estates, [&cell](const auto& estate) { return std::ranges::count(estate.second.Cells, cell) > 0; });
    return found == _estates.end() ? nullptr : &found->second;
}

// The ground of a warphole is won, not declared.
bool EstateRules::IsFree(const Point2& cell) const {
    // A warphole that no tribe holds may have no estate, so At alone would call its cell free.
    return !At(cell) && std::ranges::none_of(_server.Buildings->All, [&](const auto& entry) {
        const Point2& tile = entry.second.Look.Tile;
        return Point2(tile.x / CellTiles, tile.y / CellTiles) == cell &&
               _server.Buildings->Has(entry.second, "CargoWarphole");
    });
}

// --- What others may do there

bool EstateRules::IsOwner(const Session& session, const Messages::EstateLicense& license) const {
    // For a tribe it takes a role of the type Root. Other members are no owners, and get what
    // Given finds for their role.
    if (license.Type == OwnerType::Player)
        return license.OwnerId == session.PlayerId;
    const auto* tribe = _server.Tribes->Find(license.OwnerId);
    const auto* role = tribe ? tribe->RoleOf(session.PlayerId) : nullptr;
    return role && role->UserType == Shared::Clan::UserType::Root;
}

bool EstateRules::Owns(const Session& session, const Point2& tile) const {
    const Estate* estate = At({tile.x / CellTiles, tile.y / CellTiles});
    // A base is nobody's own in this sense, not even the chief's, though Allows lets him pass
    // there.
    return estate && estate->License.Type != OwnerType::ClanWarphole && IsOwner(session, estate->License);
}

// Null stands for an unknown id as well as for somebody else's land, so callers can't tell the two
// apart.
EstateRules::Estate* EstateRules::FindOwn(const Session& session, const std::string& id) {
    Estate* estate = Find(id);
    return estate && IsOwner(session, estate->License) ? estate : nullptr;
}

// Tribes tell their members apart by role, players their friends by how close they are.
template <class T>
T EstateRules::Given(const Session& session, const Messages::EstateLicense& license, T others,
                     const std::optional<engine::OrderedMap<Shared::Player::FriendType, T>>& friends,
                     const std::optional<engine::OrderedMap<std::int32_t, T>>& members) const {
    // A stranger gets what others get, a friend or member what the table holds for him. Without a
    // table he gets T{}, which is zero, and not what others get: where others may use things and
    // no table for friends is set, a friend may do nothing.
    if (license.Type == OwnerType::Player) {
        const auto* friendship = _server.Society->Of(license.OwnerId).FriendEntities.Find(session.PlayerId);
        return !friendship ? others : friends ? friends->Get(*friendship) : T{};
    }
    const auto* tribe = _server.Tribes->Find(license.OwnerId);
    const auto* role = tribe ? tribe->RoleOf(session.PlayerId) : nullptr;
    return !role ? others : members ? members->Get(role->Id) : T{};
}

// What a tribe allows on its land, it allows at its base.
std::optional<Messages::AccessRights> EstateRules::RightsOn(const Messages::EstateLicense& license) const {
    if (license.Type != OwnerType::ClanWarphole)
        return license.AccessRights;
    // Looked up at each question, so a change on the tribe's land holds at its base at once. A
    // licence may have no rights at all, like that of a player who has just declared his land;
    // Grants then says no.
    const auto land = _estates.find(IdOf(license.OwnerId, OwnerType::ClanEstate));
    return land == _estates.end() ? RightsOfMembers(license.OwnerId) : land->second.License.AccessRights;
}

// They build and live there together, until the chief says otherwise.
Messages::AccessRights EstateRules::RightsOfMembers(const std::string& tribeId) const {
    using enum AccessRights;
    // Take and Destruct are left out, so what members take from a building of somebody else is up
    // to RationOf.
    constexpr int Members =
        static_cast<int>(Enter) | static_cast<int>(UseFacility) | static_cast<int>(Give) | static_cast<int>(Occupy);
    Messages::AccessRights rights;
    // The table goes by role.Id, since Given looks there by it. Declare stores it in the licence,
    // so roles that come later are missing from it, while a base without land gets a new table at
    // each question.
    rights.ForClanMembers.emplace();
    if (const auto* tribe = _server.Tribes->Find(tribeId))
        for (const auto& [key, role] : tribe->Record.RoleInfos)
            (*rights.ForClanMembers)[role.Id] = static_cast<AccessRights>(Members);
    return rights;
}

bool EstateRules::Grants(const Session& session, const Point2& tile, AccessRights rights) const {
    const Estate* estate = At({tile.x / CellTiles, tile.y / CellTiles});
    const bool isBase = estate && estate->License.Type == OwnerType::ClanWarphole;
    const auto all = estate ? RightsOn(estate->License) : std::nullopt;
    // Nobody's land grants nothing, while Allows lets everybody act there. Whether the land is his
    // own isn't asked here either: that, too, is left to Allows.
    if (!all || (isBase && rights == AccessRights::Destruct))
        return false;  // the next tribe wants the warphole, too
    const AccessRights given = Given(session, estate->License, all->ForOthers, all->ForFriends, all->ForClanMembers);
    // One right in common is enough. Who has been given Enter and Give passes when asked for Give
    // or Take.
    return (static_cast<int>(given) & static_cast<int>(rights)) != 0;
}

bool EstateRules::Allows(const Session& session, const Point2& tile, AccessRights right) const {
    const Estate* estate = At({tile.x / CellTiles, tile.y / CellTiles});
    // Land without an estate is settled before the licence is read, as the pointer is null there.
    // System land lets everybody do everything.
    return right == AccessRights::None || !estate || estate->License.Type == OwnerType::System ||
           IsOwner(session, estate->License) || Grants(session, tile, right);
}

bool EstateRules::Allows(const Session& session, const Buildings::Building& building, AccessRights right) const {
    const Point2& tile = building.Look.Tile;
    if (Buildings::IsOf(session, building) || Allows(session, tile, right))
        return true;
    // Past the check above there is an estate under the building, since Allows says yes where
    // there is none. So At can't give null below.
    const auto& access = building.Look.States.Access;
    // The building's own access is a mere yes or no. It opens the building for other rights, but
    // doesn't let anybody occupy or tear it down.
    return access && right != AccessRights::Occupy && right != AccessRights::Destruct &&
           Given(session, At({tile.x / CellTiles, tile.y / CellTiles})->License, access->Others, access->Friends,
                 access->ClanMembers);
}

std::optional<int> EstateRules::RationOf(const Session& session, const Buildings::Building& building) const {
    const Point2& tile = building.Look.Tile;
    const auto& access = building.Look.States.Access;
    // An empty answer means no limit: for his own building, for who may Take on this land, and
    // where no rations are set. Afterwards At can't give null, as Allows has said no.
    if (Buildings::IsOf(session, building) || Allows(session, tile, AccessRights::Take) || !access ||
        !access->InventoryAccess)
        return {};
    const Messages::InventoryAccess& rations = *access->InventoryAccess;
    const int ration = Given(session, At({tile.x / CellTiles, tile.y / CellTiles})->License, rations.Others,
                             rations.Friends, rations.ClanMembers);
    // A negative ration is no limit, either, while 0 means nothing at all: -1 gives an empty
    // answer, 5 gives 5.
    return ration < 0 ? std::nullopt : std::optional(ration);
}

void EstateRules::Declare(Session& session, const Messages::DeclareEstate& message, std::uint32_t request) {
    const std::string owner = OwnerOf(session, message.OwnerType);
    // All checks come before Charge, as money once taken isn't given back here. The owner is empty
    // when somebody without a tribe asks for tribe land.
    if (owner.empty() || OwnedBy(owner, message.OwnerType) || !IsFree(message.Cell))
        return session.Refuse("이미 주인이 있는 땅입니다.", request);
    // At 10 a day and with 7 first days this makes 70. Pay turns the same sum into 7 days again,
    // so the land expires on day 10, after Grace.
    const auto price = static_cast<std::int64_t>(FirstDays(message.OwnerType) * DailyCost(message.OwnerType, 1));
    if (!Charge(session, message.OwnerType, price, request))
        return;
    const std::string id = IdOf(owner, message.OwnerType);
    Estate& estate = _estates[id];
    // Pay takes the size from the cells, so they have to be there before it. The deposit starts at
    // 0 and gets the whole price there.
    estate.Cells = {message.Cell};
    estate.License = {.EstateId = id,
                      .Type = message.OwnerType,
                      .OwnerId = owner,
                      .Deposit = {{0, _server.Now()}},
                      .RegionId = GameServer::HomeId,
                      .Tile = message.Cell * CellTiles};
    if (message.OwnerType == OwnerType::ClanEstate)
        estate.License.AccessRights = RightsOfMembers(owner);
    Pay(estate, price);
    Tell(session, estate, request);
}

bool EstateRules::Charge(Session& session, OwnerType type, std::int64_t amount, std::uint32_t request) {
    auto* tribe = type == OwnerType::Player ? nullptr : _server.Tribes->Of(session.PlayerId);
    // A tribe with too small a fund is refused, and its member's purse isn't touched: that is for
    // players' land, or for who has no tribe. When this returns false, the refusal has been sent
    // already, so callers just return.
    if (tribe && tribe->Record.Fund >= amount) {
        tribe->Record.Fund -= amount;
        return true;
    }
    if (!tribe && _server.Things().Pay(session, Shared::Economy::Currency::TStone, amount))
        return true;
    session.Refuse("티스톤이 모자랍니다.", request);
    return false;
}

void EstateRules::Pay(Estate& estate, std::int64_t amount) {
    Messages::EstateLicense& license = estate.License;
    const double now = _server.Now();
    const auto [before, since] = license.Deposit.value_or(Pair<std::int32_t, double>{0, now});
    // The days so far cost what the old License.Size costs, so this has to come before the size is
    // taken from the cells.
    const double used = (now - since) / Day * DailyCost(license.Type, license.Size);
    const auto left = static_cast<std::int32_t>(before - static_cast<std::int64_t>(used) + amount);
    license.Size = static_cast<int>(estate.Cells.size());
    license.Deposit = {left, now};
    // Debts count, too. With 20 paid at 10 a day, a look after 3 days finds -10 left: the deposit
    // ran out on day 2, and the land expires on day 5. The cells must not be empty, or this
    // divides by the cost of no land.
    license.DepositRunsOutAt = now + left / DailyCost(license.Type, license.Size) * Day;
    license.ExpiresAt = *license.DepositRunsOutAt + Grace;
}

// What is left of the deposit after so many days that stay paid for goes back to who has paid it.
void EstateRules::PayBack(Session& session, Messages::EstateLicense& license, double days) {
    // Rounded up, so that the days that stay are covered in full. With 5000 left and 30 days at
    // 100 each, 3000 are kept and 2000 go back; with 0 days, all goes back. With a debt there is
    // nothing to give.
    const auto kept = static_cast<std::int32_t>(std::ceil(days * DailyCost(license.Type, license.Size)));
    const std::int32_t back = license.Deposit ? license.Deposit->Item1 - kept : 0;
    if (back <= 0)
        return;
    // The end dates still fit the old sum until the next Pay.
    license.Deposit->Item1 = kept;
    auto* tribe = license.Type == OwnerType::Player ? nullptr : _server.Tribes->Find(license.OwnerId);
    if (tribe)
        tribe->Record.Fund += back;
    else
        _server.Things().Earn(session, Shared::Economy::Currency::TStone, back);
}

void EstateRules::Remove(Session& session, Estate& estate) {
    // Without this, the days since the last reckoning would be paid back as well.
    Pay(estate, 0);
    PayBack(session, estate.License, 0);
    // The id lives in the entry that is erased, so the key is a copy. The reference to the estate
    // is dead from here on.
    _estates.erase(std::string(estate.License.EstateId));
    TellEverybody();
}

void EstateRules::Tell(Session& session, Estate& estate, std::uint32_t request) {
    Pay(estate, 0);
    int& largest = _largestSizes[estate.License.OwnerId];
    // The largest size doesn't shrink with the land and outlives its removal, so who declares
    // again may grow back to it for nothing.
    largest = std::max(largest, estate.License.Size);
    session.Send(estate.License, request);
    TellEverybody();
}

void EstateRules::TellEverybody() {
    for (const auto& player : _server.Players())
        TellRegion(*player);
}

void EstateRules::OnChunk(Session& session, const Point2& chunk) {
    // Kept for TellEverybody, which sends each player what lies around the chunk he was last seen
    // in.
    _chunks[session.PlayerId] = chunk;
    TellRegion(session);
}

void EstateRules::TellRegion(Session& session) {
    const Point2 centre = _chunks[session.PlayerId];
    Messages::EstateGrids grids;
    // Fewer than nine chunks remain at the edge: four around (0, 0). They are named even when no
    // estate lies in them.
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            if (centre.x + x >= 0 && centre.y + y >= 0)
                grids.Chunks.push_back(centre + Point2(x, y));
    for (const auto& [id, estate] : _estates) {
        bool isNear = false;
        // Of a large estate only the cells nearby are sent, but its licence goes out once, however
        // many they are.
        for (const Point2& cell : estate.Cells)
            if (IsNear(cell, centre)) {
                grids.Cells[cell] = id;
                isNear = true;
            }
        if (isNear)
            grids.EstateLicenses.push_back(estate.License);
    }
    session.Send(grids);
}

std::optional<Point2> EstateRules::EntryTo(const std::string& ownerId, OwnerType type) const {
    const auto estate = _estates.find(IdOf(ownerId, type));
    if (estate == _estates.end())
        return {};
    constexpr Point2 Middle(CellTiles / 2, CellTiles / 2);
    // All six spots of a cell are tried before the next cell, the middle first: for the cell (20,
    // 11) the tile (82, 46), then (81, 45). The way from a tile to itself tests just that spot.
    for (const Point2& cell : estate->second.Cells)
        for (const Point2& step : {Middle, Point2(1, 1), Point2(2, 1), Point2(1, 2), Point2(0, 0), Point2(3, 3)}) {
            const Point2 tile = cell * CellTiles + step;
            if (_server.Buildings->IsFree(tile, {1, 1}, false) &&
                _server.Home().IsWayFree(CentreOf(tile), CentreOf(tile)))
                return tile;
        }
    // When every spot is taken, he arrives in the middle of the first cell all the same.
    return estate->second.Cells.front() * CellTiles + Middle;
}

bool EstateRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    constexpr double Hour = 3600;
    auto* tribe = _server.Tribes->Of(session.PlayerId);
    Estate* own = OwnedBy(session.PlayerId, OwnerType::Player);
    const std::string word = words.empty() ? std::string() : words.front();
    if (word == "war" && tribe && tribe->HoldsBase()) {
        // Any second word counts as "lost".
        FightForBase(*tribe->Base, tribe->Record.Id, words.size() > 1);
    } else if (word == "lease" && words.size() > 1 && own) {
        const double left = std::atof(words[1].c_str()) * Hour, now = _server.Now();
        // The dates come from the hours themselves, as whole coins are too coarse: at 10 a day,
        // ten hours make only 4. With more than three days below zero even Grace is over, and the
        // next OnPoll takes the land.
        own->License.Deposit = {static_cast<int>(left / Day * DailyCost(OwnerType::Player, own->License.Size)), now};
        own->License.DepositRunsOutAt = now + left;
        own->License.ExpiresAt = now + left + Grace;
        session.Send(own->License);
    } else {
        return false;
    }
    session.Send(Messages::OK{}, request);
    return true;
}

// --- Bases

void EstateRules::FightForBase(Messages::ClanCargoWarphole& base, const std::string& tribeId, bool isLost) {
    constexpr double Truce = 8, War = 12;
    // The truce ends in 8 and the war 12 later, 20 from now. Both are set before WatchBase, which
    // copies them to the licence and would otherwise judge the old cycle.
    base.BattleInfo->CycleProtectionUntil = _server.Now() + Truce;
    base.BattleInfo->CycleUntil = base.BattleInfo->CycleProtectionUntil + War;
    _lostBase = isLost ? tribeId : std::string();
    WatchBase(tribeId, base);
    // WatchBase has made the estate if there was none, so this can't be null.
    _server.TellHome(OwnedBy(tribeId, OwnerType::ClanWarphole)->License);
}

void EstateRules::OnPoll() {
    for (auto& [id, tribe] : _server.Tribes->All) {
        if (!tribe.Exists())
            tribe.Base.reset();
        if (tribe.HoldsBase())
            WatchBase(id, *tribe.Base);
    }
    const auto isFree = [this](const auto& entry) {
        const Messages::EstateLicense& license = entry.second.License;
        const auto* tribe = license.Type == OwnerType::Player ? nullptr : _server.Tribes->Find(license.OwnerId);
        // A licence without ExpiresAt, as a new base has it, doesn't run out. Whatever is left of
        // a deposit isn't paid back here.
        return (tribe && !tribe->Exists()) || (license.ExpiresAt && *license.ExpiresAt < _server.Now());
    };
    if (std::erase_if(_estates, isFree) > 0)
        TellEverybody();
}

void EstateRules::WatchBase(const std::string& tribeId, Messages::ClanCargoWarphole& base) {
    Estate* known = OwnedBy(tribeId, OwnerType::ClanWarphole);
    // A new base has no owner yet, so the first look counts as a change of owner below, and
    // everybody hears of it.
    Messages::EstateLicense& license = (known ? *known : MakeBase(tribeId, base.Location->Tile)).License;
    const std::string ownerBefore = license.OwnerId;
    const bool isOver = base.BattleInfo->CycleUntil <= _server.Now();
    // While the cycle runs, _lostBase isn't touched. When it is over, the name is used up, so that
    // it decides one war and not the next.
    const bool isLost = isOver && std::exchange(_lostBase, {}) == tribeId;
    license.OwnerId = isLost ? Enemy : tribeId;
    // Has to leave early: the dates below come from BattleInfo, which is empty now. The estate
    // keeps the id made from the tribe that lost it, but names the enemy as its owner.
    if (isLost) {
        base.OccupiedUntil = _server.Now();
        base.UnoccupiedBy = Enemy;
        base.BattleInfo.reset();
        return TellEverybody();
    }
    // The new cycle has to be there before its dates are copied to the licence.
    if (isOver)
        BeginNextCycle(base);
    license.ProtectedUntil = base.BattleInfo->CycleProtectionUntil;
    license.CycleStartsAt = base.BattleInfo->CycleSince;
    license.CycleEndsAt = base.BattleInfo->CycleUntil;
    if (license.OwnerId == ownerBefore)
        return;
    // Compared by address, so the licence at hand stays, and erasing others from the map leaves
    // the reference to it good.
    std::erase_if(_estates, [&license](const auto& other) {  // whoever had the warphole before
        return other.second.License.Type == OwnerType::ClanWarphole && &other.second.License != &license;
    });
    TellEverybody();
}

EstateRules::Estate& EstateRules::MakeBase(const std::string& tribeId, const Point2& tile) {
    const std::string id = IdOf(tribeId, OwnerType::ClanWarphole);
    Estate& base = _estates[id];
    base.Cells = {{tile.x / CellTiles, tile.y / CellTiles}};
    // OwnerId is left out for WatchBase to fill in. Tile is that of the warphole itself, not the
    // corner of its cell as for declared land.
    base.License = {
        .EstateId = id, .Type = OwnerType::ClanWarphole, .Size = 1, .RegionId = GameServer::HomeId, .Tile = tile};
    return base;
}

// Who has defended his base in one cycle has peace at the beginning of the next. Clients know when a cycle ends, and
// ask how it went.
void EstateRules::BeginNextCycle(Messages::ClanCargoWarphole& base) const {
    // A copy, as the new cycle is made from the old one and takes its place. It starts now and not
    // when the old one ended, so a late poll moves all its dates.
    const Messages::ClanBattle before = *base.BattleInfo;
    const double now = _server.Now();
    base.BattleInfo = {before.Cycle + 1, now, now + 2 * Day, now + Day, before.TunerCount, before.TunerStrength};
    ++base.MaxDefensedDays;
}
}
