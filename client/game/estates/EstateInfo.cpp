/*
 * Holds the cells and the licence of one estate and brings its two boundaries, fence and lines, up
 * to date with them. Changes to the cells only set a flag; the pieces move when RefreshEstateArea
 * is called. A new licence sets no flag, since the colour is worked out each time the lines are
 * shown.
 */
#include "estates/EstateInfo.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "net/Connections.h"

using Shared::Estate::OwnerType;

EstateInfo::EstateInfo(std::string id)
    : Id(std::move(id)), _fence("models/estates/Fence.prefab"), _lines("models/estates/Line.prefab") {}

void EstateInfo::AddUnit(const Point2& unit) {
    if (HasUnit(unit))
        return;
    _units.push_back(unit);
    SetDirtyUnits();
}

// The index must be valid. Later cells move down by one, so who removes several goes from the
// back.
void EstateInfo::RemoveAt(std::size_t index) {
    _units.erase(_units.begin() + static_cast<std::ptrdiff_t>(index));
    SetDirtyUnits();
}

bool EstateInfo::HasUnit(const Point2& unit) const {
    return std::ranges::count(_units, unit) > 0;
}

bool EstateInfo::IsLocalPlayers() const {
    switch (_license.Type) {
        case OwnerType::Player:
            return _license.OwnerId == Session::PlayerId;
        case OwnerType::ClanEstate:
        case OwnerType::ClanWarphole:
            return ClanSystem::IsMyClan(_license.OwnerId);
        default:
            return false;
    }
}

void EstateInfo::RefreshEstateArea() {
    if (_areUnitsDirty && _license.Type != OwnerType::System)
        _fence.Show(_units);
    if (_areLinesShown)
        ShowEstateLines();
    // Cleared last, because ShowEstateLines reads it to see whether the lines must be placed
    // again.
    _areUnitsDirty = false;
}

void EstateInfo::ShowEstateLines() {
    // Must come before the colour is chosen, which compares this time with the end of the
    // protection.
    _linesUpdatedAt = Connections::Frontend().GetPredictedServerTime();
    if (_areUnitsDirty || !_areLinesShown)
        _lines.Show(_units);
    _lines.SetColor(GetEstateLineColor());
    _areLinesShown = true;
}

void EstateInfo::HideEstateLines() {
    _areLinesShown = false;
    _lines.Clear();
}

void EstateInfo::Dispose() {
    HideEstateLines();
    _fence.Clear();
}

engine::Color EstateInfo::GetEstateLineColor() const {
    constexpr engine::Color Own = engine::Color::FromBytes(0, 139, 196);
    constexpr engine::Color OwnClan = engine::Color::FromBytes(53, 189, 0);
    constexpr engine::Color Others = engine::Color::FromBytes(255, 131, 0);
    constexpr engine::Color AtWar = engine::Color::FromBytes(255, 0, 0);
    constexpr engine::Color White{1, 1, 1, 1};
    switch (_license.Type) {
        case OwnerType::Player:
            return IsLocalPlayers() ? Own : Others;
        case OwnerType::ClanWarphole:
            if (!_license.ProtectedUntil)
                return White;
            // With protection until 1000, lines refreshed at 1001 are red; at 1000 they still have
            // the tribe's colours.
            if (_linesUpdatedAt > *_license.ProtectedUntil)
                return AtWar;
            [[fallthrough]];
        case OwnerType::ClanEstate:
            return IsLocalPlayers() ? OwnClan : Others;
        default:
            return White;
    }
}
