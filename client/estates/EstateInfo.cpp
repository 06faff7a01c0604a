/*
 * Keeps an estate's list of cells free of duplicates, marking it dirty on changes, and judges by
 * the licence whether the estate is the local player's or his clan's.
 */
#include "estates/EstateInfo.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/GameManager.h"
#include "engine/objects/SceneObject.h"

using Shared::Estate::OwnerType;

void EstateInfo::AddUnit(const Point2& unit) {
    if (HasUnit(unit))
        return;
    _units.push_back(unit);
    SetDirtyUnits();
}

void EstateInfo::RemoveAt(std::size_t index) {
    // The index must be below the number of cells; later cells move down by one, so indexes to
    // them go stale.
    _units.erase(_units.begin() + static_cast<std::ptrdiff_t>(index));
    SetDirtyUnits();
}

bool EstateInfo::HasUnit(const Point2& unit) const {
    return std::ranges::count(_units, unit) > 0;
}

bool EstateInfo::IsLocalPlayers() const {
    // OwnerId is compared with a player id or a clan id, depending on the type; other types are
    // not his.
    switch (_license.Type) {
        case OwnerType::Player:
            return _license.OwnerId == GameManager::PlayerId;
        case OwnerType::ClanEstate:
        case OwnerType::ClanWarphole:
            return ClanSystem::Instance().IsMyClan(_license.OwnerId);
        default:
            return false;
    }
}

void EstateInfo::SetActiveEstateLines(bool on) {
    if (_estateLines)
        _estateLines->SetActive(on);
}
