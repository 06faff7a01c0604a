/*
 * Keeps the estates around the player and a grid that tells for a tile which estate it belongs to.
 * Messages from the server change the cells and licences; UpdateEstateInfos then drops what has
 * ended, fills the grid anew, refreshes the fences and lines, and tells the listeners. Two timers
 * on the engine's clock bring further work when a licence begins, ends or loses its protection,
 * and when a cycle ends. The grid covers only the chunks around the centre, so _tileOffset must be
 * set before it is filled or read.
 */
#include "estates/EstateSystem.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "estates/EstateInfo.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

using R7Network::PacketHeader;

namespace {
constexpr int UnitsInChunk = TerrainA6::NumTilesInChunkX / EstateSystem::EstateGridSize;

Point2 ChunkOf(const Point2& unit) {
    // Division rounds towards zero, so this holds for cells from 0 upwards.
    return {unit.x / UnitsInChunk, unit.y / UnitsInChunk};
}

double ServerTime() {
    return Connections::Frontend().GetPredictedServerTime();
}

// The next of several moments.
class EarlyTime {
public:
    // Times that are missing or not after now are left out: with now at 100, adding 90, 130 and
    // 120 keeps 120.
    explicit EarlyTime(double now) : _now(now) {}
    void Add(const std::optional<double>& time) {
        if (time && *time > _now && (!_time || *time < *_time))
            _time = time;
    }
    // Moves the moment from server time to engine time by the span still to go, 20 seconds in that
    // example. 0 means that nothing is to come, and OnFrame takes it so.
    float OnEngineClock() const { return _time ? static_cast<float>(engine::Time::Now + (*_time - _now)) : 0; }

private:
    const double _now;
    std::optional<double> _time;
};
}

void EstateSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::EstateGrids>(
        [this](const Messages::EstateGrids& grids, const PacketHeader&) { OnEstateGrid(grids); });
    frontend.On<Messages::EstateLicense>(
        [this](const Messages::EstateLicense& license, const PacketHeader&) { SetLicense(license); });
    ClanSystem::Instance().ClanChanged.Add(*this, &EstateSystem::UpdateEstateInfos);  // other land is his tribe's now
    // The player is looked up when the main scene has loaded, as his tile can be followed only
    // once he exists.
    Session::MainSceneLoaded.Add(*this, [this] {
        if (!Session::IsPrologueMode() && PlayerBehavior::LocalPlayer)
            PlayerBehavior::LocalPlayer->TileChanged.Add(
                *this, [this](const Point2&, const Point2& tile) { LocalPlayer_TileChanged(tile); });
    });
}

void EstateSystem::OnFrame() {
    // The update sets this time anew, to a later moment or to 0, so it does not run again in every
    // frame.
    if (_gridUpdateTime > 0 && _gridUpdateTime < engine::Time::Now)
        UpdateEstateInfos();
    if (_gridInvalidatedTime > 0 && engine::Time::Now > _gridInvalidatedTime)
        RefershInvalidateEstateInfo();
}

void EstateSystem::OnEstateGrid(const Messages::EstateGrids& grids) {
    constexpr int Chunk = TerrainA6::NumTilesInChunkX;
    const TerrainA6* terrain = TerrainA6::Instance();
    const Point2 centre = terrain ? terrain->CenterChunkCoords() : Point2();
    // The lowest corner of the window, one chunk before the centre on both axes: a centre of {5,7}
    // puts it at the start of chunk {4,6}.
    _tileOffset = centre * Chunk - Point2(Chunk, Chunk);

    for (const Point2& chunk : grids.Chunks) {
        LandChanged(chunk);
        // Old cells go before the new ones are added below; otherwise cells that an estate has
        // lost would stay.
        RemoveUnits(chunk, centre);
    }
    for (const auto& [unit, id] : grids.Cells) {
        auto estate = GetEstateInfo(id);
        if (!estate)
            _estates.push_back(estate = std::make_shared<EstateInfo>(id));
        estate->AddUnit(unit);
    }
    // After the cells, since these may have created the estate. A licence for an estate without an
    // entry is dropped.
    for (const Messages::EstateLicense& license : grids.EstateLicenses)
        if (const auto estate = GetEstateInfo(license.EstateId))
            estate->Set(license);
    UpdateEstateInfos();
}

// The cells of a chunk that is told anew, and all that the player has left behind.
void EstateSystem::RemoveUnits(const Point2& chunk, const Point2& centre) {
    // From the back, since RemoveAt moves the later cells down. With the centre at {5,5}, cells in
    // chunks 4 to 6 on both axes stay, except those in the chunk told anew.
    for (const auto& estate : _estates)
        for (std::size_t i = estate->Units().size(); i-- > 0;) {
            const Point2 own = ChunkOf(estate->Units()[i]);
            if (own == chunk || std::abs(own.x - centre.x) > 1 || std::abs(own.y - centre.y) > 1)
                estate->RemoveAt(i);
        }
}

void EstateSystem::UpdateEstateInfos() {
    const double now = ServerTime();
    const Point2 offset{_tileOffset.x / EstateGridSize, _tileOffset.y / EstateGridSize};
    EarlyTime next(now);
    _grid = {};
    for (const auto& estate : _estates)  // also those that end now
        for (const Point2& unit : estate->Units())
            LandChanged(ChunkOf(unit));
    // One that has not begun yet, or whose licence is still on its way, waits.
    std::erase_if(_estates, [now](const auto& estate) {
        // An end of 0 or none means that the licence does not run out.
        const double end = estate->License().ExpiresAt.value_or(0);
        const bool isOver = estate->Units().empty() || (end > 0 && end <= now);
        // Takes the fence and lines away now, because CurrentEstate or a caller may keep the
        // object alive.
        if (isOver)
            estate->Dispose();
        return isOver;
    });
    // Where two estates claim a cell, the one that came first has it.
    for (auto estate = _estates.rbegin(); estate != _estates.rend(); ++estate) {
        const Messages::EstateLicense& license = (*estate)->License();
        // Added before the check for validity, so that an estate that has not begun yet still sets
        // the timer for its start.
        next.Add(license.ActivatedAt);
        next.Add(license.ExpiresAt);
        next.Add(license.ProtectedUntil);
        if (!IsValidEstateInfo(**estate, now))
            continue;
        for (const Point2& unit : (*estate)->Units()) {
            const Point2 at = unit - offset;
            // Cells may lie outside the window, and the grid has no place for them. The loop runs
            // from the newest estate to the oldest, so the oldest writes last.
            if (at.x >= 0 && at.x < GridSize && at.y >= 0 && at.y < GridSize)
                _grid[static_cast<std::size_t>(at.x)][static_cast<std::size_t>(at.y)] = *estate;
        }
        (*estate)->RefreshEstateArea();
    }
    _gridUpdateTime = next.OnEngineClock();
    CalcNextInvalidateAtEstateInfo();
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get())
        RefreshCurrentEstate(player->CurrentTile);
    EstateGridUpdated();
}

// The ids agree only when the estate's own licence has been set. With a start at 100 and an end at
// 200 it is valid between the two, not at either moment; a start or an end of 0 sets no limit.
bool EstateSystem::IsValidEstateInfo(const EstateInfo& estate, double now) {
    const Messages::EstateLicense& license = estate.License();
    return !estate.Id.empty() && estate.Id == license.EstateId && !estate.Units().empty() &&
           (license.ActivatedAt <= 0 || license.ActivatedAt < now) &&
           (license.ExpiresAt.value_or(0) <= 0 || now < *license.ExpiresAt);
}

void EstateSystem::CalcNextInvalidateAtEstateInfo() {
    // Cycles that end after this moment are the ones RefershInvalidateEstateInfo will ask about.
    _gridValidSince = ServerTime();
    EarlyTime next(_gridValidSince);
    for (const auto& estate : _estates)
        next.Add(estate->License().CycleEndsAt);
    _gridInvalidatedTime = next.OnEngineClock();
}

// The war over a tribe's warphole has ended: the server knows how.
void EstateSystem::RefershInvalidateEstateInfo() {
    const double now = ServerTime();
    // Asks once for each end: with the grid valid since 100, an end at 150 is asked about at 151,
    // and then the mark moves on past it.
    for (const auto& estate : _estates)
        if (const auto& end = estate->License().CycleEndsAt; end && *end > _gridValidSince && *end < now)
            Connections::Frontend().Ask(Messages::GetEstateLicenseById{estate->Id});
    CalcNextInvalidateAtEstateInfo();
}

void EstateSystem::SetLicense(const Messages::EstateLicense& license) {
    if (const auto estate = GetEstateInfo(license.EstateId)) {
        estate->Set(license);
        // OnFrame wants a time before now, so the update comes in a later frame, and several
        // licences that arrive together share one.
        _gridUpdateTime = engine::Time::Now;
    }
}

std::shared_ptr<EstateInfo> EstateSystem::GetEstateInfo(std::string_view id) const {
    const auto found = std::ranges::find(_estates, id, [](const auto& estate) { return std::string_view(estate->Id); });
    return found == _estates.end() ? nullptr : *found;
}

// Null both for free land and for a tile outside the window; TryGetEstateInfo tells the two apart.
std::shared_ptr<EstateInfo> EstateSystem::GetEstateInfo(const Point2& tile) {
    std::shared_ptr<EstateInfo> estate;
    TryGetEstateInfo(tile, estate);
    return estate;
}

bool EstateSystem::TryGetEstateInfo(const Point2& tile, std::shared_ptr<EstateInfo>& estate) {
    constexpr int Tiles = GridSize * EstateGridSize;
    const Point2 local = tile - Instance()._tileOffset;
    estate = nullptr;
    // Checked in tiles, before the division: -1 would be rounded to 0 and find the first cell.
    if (local.x < 0 || local.x >= Tiles || local.y < 0 || local.y >= Tiles)
        return false;
    estate = Instance()._grid[static_cast<std::size_t>(local.x / EstateGridSize)]
                             [static_cast<std::size_t>(local.y / EstateGridSize)];
    // True means only that the tile is inside the window; the estate is null on free land.
    return true;
}

void EstateSystem::RefreshCurrentEstate(const Point2& tile) {
    const auto estate = GetEstateInfo(tile);
    // The ids are compared too, so listeners hear only of a change to another estate, or to or
    // from free land.
    if (estate == CurrentEstate || (estate && CurrentEstate && estate->Id == CurrentEstate->Id))
        return;
    // Land of the system gets no lines, but entering it is still announced.
    const auto isShown = [](const auto& info) { return info && info->License().Type != OwnerType::System; };
    if (isShown(CurrentEstate))
        CurrentEstate->HideEstateLines();
    CurrentEstate = estate;
    if (isShown(estate))
        estate->ShowEstateLines();
    CurrentEstateChanged(estate.get());
}

// On his own estate the owner needs nothing more. For the tribe's, membership is not enough: his
// role must be a superuser's, and while player, tribe or role is unknown the answer is no.
bool EstateSystem::IsAdmin(const EstateInfo* estate) {
    if (!estate || !estate->IsLocalPlayers())
        return false;
    if (estate->License().Type == OwnerType::Player)
        return true;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const auto& clan = ClanSystem::Instance().PlayerClan();
    const auto* role = player && clan ? clan->GetRole(player->Clan.RoleId) : nullptr;
    return role && MemberRoleExtension::IsSuperuser(*role);
}
