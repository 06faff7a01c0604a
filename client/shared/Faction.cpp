/*
 * Gives reflection the enumerator names of the faction and mission enums, so that their values can
 * be named at runtime.
 */
#include "shared/Faction.h"

#include "engine/types/Reflect.h"

namespace Shared::Faction {

REFLECT_ENUM(FactionType, Invalid, ChlorophylForum, ChamberOfPioneer, TheFirm, TheCommittee, Lama, RescueTf)
REFLECT_ENUM(MissionTodoType, Invalid, Hunt, Collect, ObjectFound, PoiFound, Delivery, TraceObject, GetItem,
             CustomEvent)
REFLECT_ENUM(MissionTodoOrder, Invalid, StartAfterPrev, StartWithPrev)
}
