#include "testservers/rules/EstateRules.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Costs.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/world/Timer.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Tribes.h"
#include "testservers/World.h"

using R7Network::PacketHeader;
using Shared::Estate::OwnerType;

namespace TestServers {
namespace {
constexpr int CellTiles = 4;
constexpr int ChunkCells = 4;
constexpr double Day = 86400;
constexpr double Grace = 3 * Day;  // after the last day that is paid for

const Yaml::EstateCost& Costs() {
    static const auto costs = World::Read<Yaml::CostsYaml>("/assets/costs");
    return costs.Estate;
}

double DailyCost(int size) {
    return static_cast<double>(size * Costs().GetExtendingCost(OwnerType::Player, size));
}

bool IsNear(const Point2& cell, const Point2& chunk) {
    return std::abs(cell.x / ChunkCells - chunk.x) <= 1 && std::abs(cell.y / ChunkCells - chunk.y) <= 1;
}
}

EstateRules::EstateRules(GameServer& server) : _server(server) {
    const Point2 entry(server.EntryPoint.x / CellTiles, server.EntryPoint.y / CellTiles);
    Estate& camp = _estates["camp"];
    camp.License = {.EstateId = "camp", .Type = OwnerType::System, .Size = 1, .RegionId = GameServer::HomeId};
    camp.Cells = {entry};

    server.On<Messages::GetEstateLicenses>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::EstateLicenses licenses{.LargestPrivateEstateSize = _largestSizes[session.PlayerId]};
        if (const Estate* estate = OwnedBy(session.PlayerId))
            licenses.Private = estate->License;
        if (const auto* tribe = _server.Tribes->Of(session.PlayerId))
            licenses.ClanCargoWaphole = tribe->Base;
        session.Send(licenses, header.Seq);
    });
    server.On<Messages::DeclareEstate>([this](Session& session, const Messages::DeclareEstate& message,
                                              const PacketHeader& header) { Declare(session, message, header.Seq); });
    server.On<Messages::ExpandEstate>(
        [this](Session& session, const Messages::ExpandEstate& message, const PacketHeader& header) {
            Estate* estate = Find(message.EstateId);
            if (!estate || At(message.Cell))
                return session.Send(Messages::Error{.Text = ServerText::MessageId("이미 주인이 있는 땅입니다.")}, header.Seq);
            if (!Charge(session, Costs().GetExpandingCost(estate->License.Type, estate->License.Size), header.Seq))
                return;
            estate->Cells.push_back(message.Cell);
            Tell(session, *estate, header.Seq);
        });
    server.On<Messages::ShrinkEstate>(
        [this](Session& session, const Messages::ShrinkEstate& message, const PacketHeader& header) {
            if (Estate* estate = Find(message.EstateId)) {
                std::erase(estate->Cells, Point2(message.Cell));
                Tell(session, *estate, header.Seq);
            }
        });
    server.On<Messages::RemoveEstate>(
        [this](Session& session, const Messages::RemoveEstate& message, const PacketHeader& header) {
            _estates.erase(message.EstateId);
            session.Send(Messages::OK{}, header.Seq);
            TellRegion(session);
        });
    server.On<Messages::ExtendEstateActivation>(
        [this](Session& session, const Messages::ExtendEstateActivation& message, const PacketHeader& header) {
            Estate* estate = Find(message.EstateId);
            if (estate && Charge(session, message.Cost, header.Seq)) {
                Pay(*estate, message.Cost);
                Tell(session, *estate, header.Seq);
            }
        });
    server.On<Messages::SetEstateLicense>(
        [this](Session& session, const Messages::SetEstateLicense& message, const PacketHeader& header) {
            if (Estate* estate = Find(message.EstateId)) {
                estate->License.AccessRights = message.AccessRights;
                session.Send(Messages::OK{}, header.Seq);
                session.Send(estate->License);
            }
        });
    server.On<Messages::ReturnToEstate>(
        [this](Session& session, const auto&, const PacketHeader& header) { Return(session, header.Seq); });
}

EstateRules::Estate* EstateRules::Find(const std::string& id) {
    const auto found = _estates.find(id);
    return found == _estates.end() ? nullptr : &found->second;
}

EstateRules::Estate* EstateRules::OwnedBy(const std::string& playerId) {
    return Find(engine::Concat("estate-", playerId));
}

const EstateRules::Estate* EstateRules::At(const Point2& cell) const {
    const auto found = std::ranges::find_if(
        _estates, [&cell](const auto& estate) { return std::ranges::count(estate.second.Cells, cell) > 0; });
    return found == _estates.end() ? nullptr : &found->second;
}

void EstateRules::Declare(Session& session, const Messages::DeclareEstate& message, std::uint32_t request) {
    constexpr int FirstDays = 14;
    if (OwnedBy(session.PlayerId) || At(message.Cell))
        return session.Send(Messages::Error{.Text = ServerText::MessageId("이미 주인이 있는 땅입니다.")}, request);
    const auto price = static_cast<std::int64_t>(FirstDays * DailyCost(1));
    if (!Charge(session, price, request))
        return;
    const std::string id = engine::Concat("estate-", session.PlayerId);
    Estate& estate = _estates[id];
    estate.Cells = {message.Cell};
    estate.License = {.EstateId = id,
                      .Type = message.OwnerType,
                      .OwnerId = session.PlayerId,
                      .Deposit = {{0, _server.Now()}},
                      .RegionId = GameServer::HomeId,
                      .Tile = message.Cell * CellTiles};
    Pay(estate, price);
    Tell(session, estate, request);
}

bool EstateRules::Charge(Session& session, std::int64_t amount, std::uint32_t request) {
    if (_server.Things().Pay(session, Shared::Economy::Currency::TStone, amount))
        return true;
    session.Send(Messages::Error{.Text = ServerText::MessageId("티스톤이 모자랍니다.")}, request);
    return false;
}

void EstateRules::Pay(Estate& estate, std::int64_t amount) {
    Messages::EstateLicense& license = estate.License;
    const double now = _server.Now();
    const auto [before, since] = license.Deposit.value_or(Pair<std::int32_t, double>{0, now});
    const double used = (now - since) / Day * DailyCost(license.Size);
    const auto left = static_cast<std::int32_t>(before - static_cast<std::int64_t>(used) + amount);
    license.Size = static_cast<int>(estate.Cells.size());
    license.Deposit = {left, now};
    license.DepositRunsOutAt = now + left / DailyCost(license.Size) * Day;
    license.ExpiresAt = *license.DepositRunsOutAt + Grace;
}

void EstateRules::Tell(Session& session, Estate& estate, std::uint32_t request) {
    Pay(estate, 0);
    int& largest = _largestSizes[session.PlayerId];
    largest = std::max(largest, estate.License.Size);
    session.Send(estate.License, request);
    TellRegion(session);
}

void EstateRules::OnChunk(Session& session, const Point2& chunk) {
    _chunks[session.PlayerId] = chunk;
    TellRegion(session);
}

void EstateRules::TellRegion(Session& session) {
    const Point2 centre = _chunks[session.PlayerId];
    Messages::EstateGrids grids;
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            if (centre.x + x >= 0 && centre.y + y >= 0)
                grids.Chunks.push_back(centre + Point2(x, y));
    for (const auto& [id, estate] : _estates) {
        bool isNear = false;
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

void EstateRules::Return(Session& session, std::uint32_t request) {
    constexpr float WarpTime = 2;
    const Estate* estate = OwnedBy(session.PlayerId);
    if (!estate)
        return session.Send(Messages::Error{.Text = ServerText::MessageId("사유지가 없습니다.")}, request);
    session.Send(Messages::Timer{WarpTime}, request);
    session.Send(
        Messages::Teleported{estate->Cells.front() * CellTiles + Point2(2, 2), Shared::Teleport::TeleportType::Warp});
}
}
