/*
 * Names the fields of the messages about estates: reading licenses and grids, changing the cells
 * or the access rights, paying for more time, and visiting.
 */
#include "messages/buildings/Estate.h"

#include "net/WireTypes.h"

namespace Messages {

// Many dates here are optional, so an absent one differs from 0. `GetEstateLicenses` and
// `ReturnToEstate` have no fields and use the empty form.
REFLECT(EstateLicense, EstateId, Type, OwnerId, ActivatedAt, DepositRunsOutAt, ExpiresAt, Deposit, AccessRights, Size,
        RegionId, Tile, ProtectedUntil, CycleStartsAt, CycleEndsAt)
REFLECT_EMPTY(GetEstateLicenses)
REFLECT(EstateLicenses, Private, LargestPrivateEstateSize, ClanEstate, LargestClanEstateSize, ClanCargoWaphole,
        ClanCargoWarpholeVisitAvailableAt)
REFLECT(GetEstateLicenseById, EstateId)
REFLECT(SetEstateLicense, EstateId, AccessRights)
REFLECT(EstateGrids, Chunks, Cells, EstateLicenses)
REFLECT(DeclareEstate, OwnerType, Cell)
REFLECT(ExpandEstate, EstateId, Cell)
REFLECT(ShrinkEstate, EstateId, Cell)
REFLECT(RemoveEstate, EstateId)
REFLECT(ExtendEstateActivation, EstateId, Cost)
REFLECT(VisitEstate, OwnerId, OwnerType, Cost)
REFLECT_EMPTY(ReturnToEstate)
}
