/*
 * Moves players between places on one island or over the sea, and keeps the points they can return
 * to. Handlers registered at construction check a request, take payment where there is a price,
 * then either queue a trip through Warp or call Arrive at once. OnPoll carries out queued trips
 * when their time has come, and Arrive alone changes a player's position and island here. The
 * points and the islands found stay for as long as this object does, while a queued trip is
 * dropped when its session leaves.
 */
#include "testservers/rules/TravelRules.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Concat.h"
#include "gamedata/Blueprints.h"
#include "gamedata/InteractionVerbs.h"
#include "gamedata/Regions.h"
#include "messages/buildings/Artifact.h"
#include "messages/buildings/Cargo.h"
#include "messages/entities/Death.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/Wallet.h"
#include "messages/world/Session.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "messages/world/Travel.h"
#include "messages/world/Warp.h"
#include "net/ProtocolMessages.h"
#include "testservers/Archipelago.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/World.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/LossRules.h"
#include "testservers/rules/MapRules.h"
#include "testservers/rules/SurvivalRules.h"

using InteractionData::Interaction;
using R7Network::PacketHeader;
using Shared::Economy::Currency;
using Shared::Region::Role;
using Shared::Teleport::TeleportType;

namespace TestServers {
using Archipelago::RoleOf;

namespace {
// OnChunk sends the first two types and OnTouch recognises all but the cargo one, so a number
// changed here affects both what clients are shown and what a touch offers.
constexpr int PortType = 6090, CargoWarpholeType = 6094, WarpholeType = 10101, WarpholeGateType = 6091;
// The same for any distance. GetWarpBackCost quotes it and WarpBack charges it.
constexpr std::int64_t WayBackPrice = 120;

// Counts the steps along both axes, not the straight line. From (10, 10) to (30, 15) that is 20 +
// 5 = 25 tiles, 25 / 4 gives 6, and the price is 16. A warp to the very same tile still costs 10.
std::int64_t WarpPrice(const Point2& from, const Point2& to) {
    constexpr int Least = 10, TilesForOne = 4;
    return Least + (std::abs(from.x - to.x) + std::abs(from.y - to.y)) / TilesForOne;
}

// Where he is at this moment. Read it before Arrive, which overwrites the position.
Point2 TileOf(GameServer& server, const Session& session) {
    return TileAt(server.Places[session.PlayerId].Position);
}

bool IsForSettlers(Role role) {
    return role == Role::Rural || role == Role::Urban;
}
}

// The handlers capture this, so the object must stay at its address for as long as the server may
// call them. The other rules are held by reference and must live as long too.
TravelRules::TravelRules(GameServer& server, const MapRules& map, SurvivalRules& bodies, LossRules& losses)
    : _server(server), _map(map), _bodies(bodies), _losses(losses) {
    AnswerTheDead();
    AnswerWarps();
    AnswerVoyages();
    AnswerRecommendations();
    server.On<Messages::GetRegion>(
        [this](Session& session, const Messages::GetRegion& request, const PacketHeader& header) {
            const Messages::Region region = FindRegion(request.RegionId);
            if (region.Id.empty())
                return session.Refuse("사라진 섬입니다.", header.Seq);
            session.Send(region, header.Seq);
        });
    server.On<Messages::SetReturningPoint>(
        [this](Session& session, const Messages::SetReturningPoint& place, const PacketHeader&) {
            // The request names just a tile; the island is the one the server has him on. OnEnter
            // sets this point back to the entry of the home island.
            _points[session.PlayerId].ReturningPoint = {_server.RegionOf(session.PlayerId), place.Tile};
            TellPoints(session);
        });
    server.On<Messages::RemoveDeathPoint>([this](Session& session, const auto&, const PacketHeader&) {
        _points[session.PlayerId].DeathPoint.reset();
        TellPoints(session);
    });
}

void TravelRules::AnswerWarps() {
    _server.On<Messages::IsWarpholeAvailable>(
        [](Session& session, const auto&, const PacketHeader& header) { session.Send(Messages::OK{}, header.Seq); });
    // Prices are reckoned from where he stands now. Warp reckons again when he chooses, so he pays
    // another sum if he has walked in between.
    _server.On<Messages::GetWarpCosts>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::WarpCosts answer;
        for (const Place& place : _map.KnownPlaces(session.PlayerId, _server.RegionOf(session.PlayerId)))
            if (place.Type == Shared::System::PointOfInterest::Warphole)
                answer.Costs.push_back({place.Tile, WarpPrice(TileOf(_server, session), place.Tile)});
        session.Send(answer, header.Seq);
    });
    _server.On<Messages::Warp>([this](Session& session, const Messages::Warp& warp, const PacketHeader& header) {
        const Messages::Region region = _server.RegionOf(session.PlayerId);
        // The tile comes from the client, so it must be among the places he knows on this island.
        // Checked before Pay, so that a refusal costs nothing.
        if (!std::ranges::count(_map.KnownPlaces(session.PlayerId, region), warp.Tile, &Place::Tile))
            return session.Refuse("찾지 못한 워프홀입니다.", header.Seq);
        // Pay has already answered the request when it returns false. The goal lies two tiles off
        // on both axes: a warphole at (40, 40) sends him to (42, 42), and Arrive asks RoomAt for
        // the final place.
        if (Pay(session, WarpPrice(TileOf(_server, session), warp.Tile), header.Seq))
            Warp(session, {region, warp.Tile + Point2(2, 2)}, TeleportType::Warp, header.Seq);
    });
    _server.On<Messages::WarpToPort>([this](Session& session, const auto&, const PacketHeader& header) {
        const Messages::Region region = _server.RegionOf(session.PlayerId);
        Warp(session, {region, Archipelago::Like(region).Landing}, TeleportType::Warp, header.Seq);
    });
    _server.On<Messages::ReturnToHome>([this](Session& session, const auto&, const PacketHeader& header) {
        // Goes through ReturnTo rather than Warp, so that the place he leaves is remembered for
        // WarpBack.
        ReturnTo(session, HomeOf(session.PlayerId), TeleportType::Returning, header.Seq);
    });
    _server.On<Messages::ReturnToEstate>([this](Session& session, const auto&, const PacketHeader& header) {
        VisitEstate(session, session.PlayerId, Shared::Estate::OwnerType::Player, header.Seq);
    });
    _server.On<Messages::VisitEstate>(
        [this](Session& session, const Messages::VisitEstate& visit, const PacketHeader& header) {
            // PayForWarp runs for clan warpholes alone, since the first test cuts the others
            // short. When it returns false there is no visit.
            if (visit.OwnerType != Shared::Estate::OwnerType::ClanWarphole ||
                _server.Buildings->Land->PayForWarp(session, visit, header.Seq))
                VisitEstate(session, visit.OwnerId, visit.OwnerType, header.Seq);
        });
    _server.On<Messages::ReturnToCamp>([this](Session& session, const auto&, const PacketHeader& header) {
        // Set by OnEnter on a Risky island and not cleared in these rules, so it can lead back
        // there from another island.
        if (const auto& camp = _points[session.PlayerId].CampPoint)
            Warp(session, *camp, TeleportType::Returning, header.Seq);
    });
    _server.On<Messages::GetWarpBackCost>([this](Session& session, const auto&, const PacketHeader& header) {
        if (const auto& last = _points[session.PlayerId].LastReturnPoint)
            session.Send(Messages::WarpCosts{{{last->Tile, WayBackPrice}}}, header.Seq);
    });
    _server.On<Messages::WarpBack>([this](Session& session, const auto&, const PacketHeader& header) {
        // ReturnTo writes this point. Warp does not, so the trip back leaves it as it was.
        const auto last = _points[session.PlayerId].LastReturnPoint;
        if (last && Pay(session, WayBackPrice, header.Seq))
            Warp(session, *last, TeleportType::WarpBack, header.Seq);
    });
    _server.On<Messages::CheckUnstableItem>([this](Session& session, const auto&, const PacketHeader& header) {
        // These are the things Arrive makes him lose when he changes islands, so the count is
        // worth asking for before a voyage.
        session.Send(Messages::ResultCheckUnstableItem{true, _server.Things().CountUnstable(session)}, header.Seq);
    });
}

// Voyages go straight to Arrive, without the delay and the timer that Warp brings.
void TravelRules::AnswerVoyages() {
    _server.On<Messages::GetRoutes>([this](Session& session, const auto&, const PacketHeader& header) {
        const std::string here = _server.RegionOf(session.PlayerId).Id;
        Messages::Routes answer;
        // Ships look for new islands of the wild, and know the way to others.
        static const auto templates = World::Read<Yaml::RegionTemplateDict>("/assets/region_templates");
        // Item1 says whether an island of this template exists at all. RecommendRegion looks by
        // the same OfTemplate, so a template marked false here would be refused there.
        for (const auto& [id, region] : templates)
            if (region.Active && (region.Role == Role::Risky || region.Role == Role::Outpost))
                answer._Routes[region.Role][id].Item1 = Archipelago::OfTemplate(id) != nullptr;
        // Item2 lists the islands themselves, under their role and template. The one he is on and
        // the tutorial ones are left out, and a price of 0 is sent as no price instead of a sum of
        // zero.
        const auto add = [&](const Messages::Region& region) {
            const Role role = RoleOf(region.TemplateId);
            const int price = Archipelago::Like(region).Price;
            if (region.Id != here && role != Role::Tutorial)
                answer._Routes[role][region.TemplateId].Item2.push_back(
                    {region.Id, price > 0 ? std::optional(Money(price, Currency::TStone)) : std::nullopt});
        };
        for (const Isle& isle : Archipelago::All())
            add(isle.Region());
        // Islands that RecommendRegion has made for one player are offered to everybody.
        for (const auto& [_, region] : _found)
            add(region);
        session.Send(answer, header.Seq);
    });
    _server.On<Messages::TravelByRegion>(
        [this](Session& session, const Messages::TravelByRegion& voyage, const PacketHeader& header) {
            const Messages::Region region = FindRegion(voyage.RegionId);
            // Both tests come before Pay, so nobody pays for a voyage that goes nowhere.
            if (region.Id.empty() || region.Id == _server.RegionOf(session.PlayerId).Id)
                return session.Refuse("그 섬으로 가는 배가 없습니다.", header.Seq);
            const Isle& isle = Archipelago::Like(region);
            if (Pay(session, isle.Price, header.Seq))
                Arrive({&session, {region, isle.Landing}, TeleportType::Unknown});
        });
    _server.On<Messages::Withdraw>([this](Session& session, const auto&, const PacketHeader&) {
        // The first island of the archipelago serves as home throughout these rules. Withdrawing
        // costs nothing.
        const Messages::Region home = Archipelago::All().front().Region();
        Arrive({&session, {home, Archipelago::Like(home).Landing}, TeleportType::Unknown});
    });
}

void TravelRules::AnswerRecommendations() {
    _server.On<Messages::RecommendRegion>(
        [this](Session& session, const Messages::RecommendRegion& wish, const PacketHeader& header) {
            // A template in the wish decides alone: if no island has it, the role is not tried
            // instead. Without a template, the first island of the wished role is taken, as the
            // loop stops choosing once isle is set.
            const Isle* isle = wish.TemplateId ? Archipelago::OfTemplate(*wish.TemplateId) : nullptr;
            for (const Isle& other : Archipelago::All())
                if (!isle && !wish.TemplateId && wish.Role && RoleOf(other.Template) == *wish.Role)
                    isle = &other;
            if (!isle)
                return session.Refuse("새로운 섬을 찾지 못했습니다.", header.Seq);
            Messages::Region region = isle->Region();
            if (RoleOf(isle->Template) == Role::Risky) {
                // Nothing is removed from _found, so each number is new. The first island found
                // gets 2 and the next 3, whatever their templates: an island with the id "wild"
                // gives "wild-2". The entry in _found is what lets FindRegion recognise the id
                // when he sets sail.
                const auto number = _found.size() + 2;
                region.Id = engine::Concat(isle->Id, '-', number);
                region.Name = {World::Translate("이름 없는 섬 {0}", session.Locale, std::to_string(number))};
                region.CreatedAt = _server.Now();
                _found[region.Id] = region;
            }
            session.Send(region, header.Seq);
        });
    _server.On<Messages::RecommendStableRegions>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::RecommendedStableRegions answer;
        for (const Isle& isle : Archipelago::All())
            if (IsForSettlers(RoleOf(isle.Template)) && isle.Id != _server.RegionOf(session.PlayerId).Id)
                answer.Routes.push_back({isle.Id, {}});
        session.Send(answer, header.Seq);
    });
    _server.On<Messages::TravelToStableRegion>(
        [this](Session& session, const Messages::TravelToStableRegion& voyage, const PacketHeader& header) {
            // Looks among the fixed islands alone, not in _found, and takes no payment.
            const Isle* isle = Archipelago::Find(voyage.RegionId);
            if (!isle)
                return session.Refuse("사라진 섬입니다.", header.Seq);
            Arrive({&session, {isle->Region(), isle->Landing}, TeleportType::Unknown});
        });
}

// Free and without delay; price and refusals are left to the caller.
void TravelRules::SailTo(Session& session, const std::string& regionId) {
    const Messages::Region region = FindRegion(regionId);
    if (!region.Id.empty())
        Arrive({&session, {region, Archipelago::Like(region).Landing}, TeleportType::Unknown});
}

void TravelRules::OnEnter(Session& session) {
    Messages::Points& points = _points[session.PlayerId];
    const Messages::Region region = _server.RegionOf(session.PlayerId);
    // Replaces whatever SetReturningPoint stored before he entered.
    points.ReturningPoint = {Archipelago::All().front().Region(), _server.EntryPoint};
    if (RoleOf(region.TemplateId) == Role::Risky)
        points.CampPoint = {region, Archipelago::Like(region).Landing};
    TellPoints(session);
}

// A trip holds a bare pointer to the session, so it has to go before the session does, or OnPoll
// would follow a dangling pointer. Warp also calls this to cancel an earlier trip.
void TravelRules::OnLeave(Session& session) {
    std::erase_if(_trips, [&](const Trip& trip) { return trip.Player == &session; });
}

// Every island has a port, and most have a warphole for cargo.
void TravelRules::OnChunk(Session& session, const Point2& chunk) {
    // Sends a building if its chunk is the given one or touches it, corners included. A port at
    // tile (40, 20) lies in chunk (2, 1), so it is sent for chunks 1 to 3 across and 0 to 2 down.
    const auto show = [&](std::uint16_t type, const char* what, const Point2& tile, const Point2& size) {
        constexpr int ChunkSize = 16;
        const Point2 away(tile.x / ChunkSize - chunk.x, tile.y / ChunkSize - chunk.y);
        if (std::abs(away.x) > 1 || std::abs(away.y) > 1)
            return;
        Messages::AppearArtifact building{
            .EntityId = what, .EntityType = type, .Tile = tile, .Size = size, .FounderEntityId = what};
        // The parts of the message each carry the id of the building they belong to.
        building.Display.EntityId = building.Tags.EntityId = building.States.EntityId = building.EntityId;
        building.Display.Condition = Shared::Artifact::Condition::Normal;
        building.Display.Parts["common"] = what;
        building.States.BuildingState = Shared::Artifact::BuildingState::Completed;
        building.States.Level = 1;
        session.Send(building);
    };
    // Like finds the island to take places, landing and price from, also for regions in _found,
    // which have no Isle of their own.
    const Isle& isle = Archipelago::Like(_server.RegionOf(session.PlayerId));
    for (const Place& place : isle.Places)
        if (place.Type == Shared::System::PointOfInterest::Port)
            show(PortType, "port", place.Tile, {4, 4});
    if (isle.Cargo)
        show(CargoWarpholeType, "warphole_gate", *isle.Cargo, {3, 3});
}

// A port is where voyages begin, and one warphole leads to the others.
void TravelRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    // Adds to the list instead of replacing it, so what other rules have offered for this touch
    // remains.
    if (touch.EntityType == WarpholeType || touch.EntityType == WarpholeGateType)
        touched.Interactions.push_back(static_cast<int>(Interaction::Warp));
    if (touch.EntityType != PortType)
        return;
    touched.EntityName = ServerText::MessageId("항구");
    touched.Interactions.push_back(static_cast<int>(Interaction::SailingRoutes));
    // Leads to the Withdraw handler, the free way home from the wild.
    if (RoleOf(_server.RegionOf(session.PlayerId).TemplateId) == Role::Risky)
        touched.Interactions.push_back(static_cast<int>(Interaction::SailingWithdraw));
}

// Who has died lives again at home, or at the warphole of his choice.
void TravelRules::AnswerTheDead() {
    _server.On<Messages::Revive>([this](Session& session, const Messages::Revive& revive, const PacketHeader& header) {
        if (_bodies.Life(session) > 0)
            return session.Refuse("쓰러져 있지 않습니다.", header.Seq);
        const Messages::Region region = _server.RegionOf(session.PlayerId);
        // Everything that can be refused is tested before Pay, and Pay comes before the first
        // change, so a failed request leaves him lying where he was with nothing lost.
        if (revive.WarpholeTile &&
            !std::ranges::count(_map.KnownPlaces(session.PlayerId, region), *revive.WarpholeTile, &Place::Tile))
            return session.Refuse("찾지 못한 워프홀입니다.", header.Seq);
        if (revive.WarpholeTile && !Pay(session, WarpPrice(TileOf(_server, session), *revive.WarpholeTile), header.Seq))
            return;
        session.Send(Messages::Revived{}, header.Seq);
        // The death point, and the things he leaves, are dealt with while his position is still
        // the place where he fell. Arrive below overwrites it.
        _points[session.PlayerId].DeathPoint = {region, TileOf(_server, session)};
        TellPoints(session);
        _losses.LeaveThings(session);
        const auto place = revive.WarpholeTile ? Messages::RegionTile{region, *revive.WarpholeTile + Point2(2, 2)}
                                               : HomeOf(session.PlayerId);
        // No timer here: he is moved within the request, and then his body is revived.
        Arrive({&session, place, TeleportType::Revive});
        _bodies.Revive(session);
    });
}

void TravelRules::OnPoll() {
    const double now = _server.Now();
    std::vector<Trip> over;
    // Due trips are first moved to a list of their own. Arrive sets off a deed and sends messages,
    // and nothing that follows from them may change _trips while erase_if is still walking it.
    std::erase_if(_trips, [&](const Trip& trip) {
        const bool isOver = trip.At <= now;
        if (isOver)
            over.push_back(trip);
        return isOver;
    });
    for (const Trip& trip : over)
        Arrive(trip);
}

// "travel first_beach": to where new players begin, or any other island. "em volcano": to one of that template.
bool TravelRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // Exactly two words are needed. Anything else, or an unknown island, returns false, which says
    // that the words were not handled here.
    const Isle* isle = words.size() != 2      ? nullptr
                       : words[0] == "travel" ? Archipelago::Find(words[1])
                       : words[0] == "em"     ? Archipelago::OfTemplate(words[1])
                                              : nullptr;
    if (!isle)
        return false;
    session.Send(Messages::Info{.Text = {isle->Name}}, request);
    Arrive({&session, {isle->Region(), isle->Landing}, TeleportType::Unknown});
    return true;
}

void TravelRules::Warp(Session& session, Messages::RegionTile to, TeleportType type, std::uint32_t request) {
    constexpr float Duration = 2;
    session.Send(Messages::Timer{Duration}, request);
    // One trip at a time: a new warp replaces the one still waiting.
    OnLeave(session);
    // With the clock at 100 the trip is due at 102, and the first OnPoll from then on carries it
    // out.
    _trips.push_back({&session, std::move(to), type, _server.Now() + Duration});
}

void TravelRules::Arrive(const Trip& trip) {
    const std::string& player = trip.Player->PlayerId;
    // On the same island he just changes position, and keeps his unstable things.
    if (trip.To.Region.Id == _server.RegionOf(player).Id) {
        const WorldPosition place = _server.RoomAt(trip.To.Tile, player);
        _server.Places[player].Position = place;
        return trip.Player->Send(Messages::Teleported{TileAt(place), trip.Type});
    }
    _server.Things().LoseUnstable(*trip.Player);
    // Abroad holds the players who are away, so coming home means erasing the entry. This is
    // settled before RoomAt below, which is given a tile and a player but no island.
    if (trip.To.Region.Id == GameServer::HomeId)
        _server.Abroad.erase(player);
    else
        _server.Abroad[player] = trip.To.Region;
    _server.Places[player].Position = _server.RoomAt(trip.To.Tile, player);
    trip.Player->Send(Messages::Emigrated{trip.Type});
    // The deed names the island he has come to, and is told after island and position are both
    // set.
    _server.Did(*trip.Player, "sail", trip.To.Region.Id);
}

// Call it as the last test before acting, since nothing here gives money back. A balance equal to
// the price is enough: 120 stones pay 120 and leave 0, while 119 are refused.
bool TravelRules::Pay(Session& session, std::int64_t price, std::uint32_t request) {
    Messages::Wallet& wallet = _server.Things().Of(session).Wallet;
    // A reference into the wallet, so the subtraction below already shows in the wallet that is
    // sent.
    std::int64_t& stones = wallet.UnpaidBalances[Currency::TStone];
    if (stones < price) {
        session.Refuse("티스톤이 부족합니다.", request);
        return false;
    }
    stones -= price;
    session.Send(Messages::WalletUpdated{session.PlayerId, wallet});
    return true;
}

// The fixed islands come first, then those found. An unknown id gives a default region, which
// callers recognise by its empty Id.
Messages::Region TravelRules::FindRegion(const std::string& id) const {
    if (const Isle* isle = Archipelago::Find(id))
        return isle->Region();
    const auto found = _found.find(id);
    return found == _found.end() ? Messages::Region() : found->second;
}

void TravelRules::ReturnTo(Session& session, Messages::RegionTile place, TeleportType type, std::uint32_t request) {
    // Must come before the trip begins, while he is still at the place to remember. It overwrites
    // the previous point.
    _points[session.PlayerId].LastReturnPoint = {_server.RegionOf(session.PlayerId), TileOf(_server, session)};
    Warp(session, std::move(place), type, request);
}

// All estates are at home.
void TravelRules::VisitEstate(Session& session, const std::string& ownerId, Shared::Estate::OwnerType type,
                              std::uint32_t request) {
    // Without a value there is no such estate, and he is refused before ReturnTo can overwrite his
    // way back.
    const std::optional<Point2> entry = _server.Buildings->Land->EntryTo(ownerId, type);
    if (!entry)
        return session.Refuse("사유지가 없습니다.", request);
    ReturnTo(session, {Archipelago::All().front().Region(), *entry}, TeleportType::Warp, request);
}

const Buildings::Building* TravelRules::HouseOf(const std::string& player) const {
    // Walks through all buildings and gives the first one where he is a resident. The pointer
    // leads into the server's own collection, so use it at once and don't store it.
    for (const auto& [id, building] : _server.Buildings->All)
        if (const auto& home = building.Look.States.Home; home && std::ranges::count(home->ResidentEntityIds, player))
            return &building;
    return nullptr;
}

// Before his door, or on the shore.
Messages::RegionTile TravelRules::HomeOf(const std::string& player) const {
    const Buildings::Building* house = HouseOf(player);
    // A house with no free tile around it counts like no house: he is put at the entry point.
    const auto around = house ? _server.Buildings->FreeTilesAround(*house) : std::vector<Point2>();
    return {Archipelago::All().front().Region(), around.empty() ? _server.EntryPoint : around.front()};
}

void TravelRules::OnDeed(Session& session, const std::string& deed, const std::string&) {
    // Moving in changes the home point, which the client would otherwise learn at the next
    // occasion.
    if (deed == "move_in")
        TellPoints(session);
}

void TravelRules::TellPoints(Session& session) {
    Messages::Points& points = _points[session.PlayerId];
    // Reckoned anew each time, so a home he no longer lives in vanishes. The point is the tile of
    // the house itself, while HomeOf gives a free one beside it.
    points.HomePoint.reset();
    if (const Buildings::Building* house = HouseOf(session.PlayerId))
        points.HomePoint = {
            .Region = Archipelago::All().front().Region(),
            .Tile = house->Look.Tile,
            .EntityId = house->Look.EntityId,
            .EntityName = {ServerText::MessageId(_server.Buildings->BlueprintOf(house->Blueprint).name)}};
    session.Send(points);
}
}
