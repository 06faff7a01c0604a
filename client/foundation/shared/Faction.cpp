/*
 * Lists the enumerators of factions, their missions and their talks for the engine's reflection.
 */
#include "shared/Faction.h"

#include "engine/types/Reflect.h"

namespace Shared::Faction {

// `Lama` stands in two lists with different numbers, 4 as a faction and 5 as a messenger; the enum
// named first keeps them apart.
REFLECT_ENUM(FactionType, Invalid, ChlorophylForum, ChamberOfPioneer, TheFirm, TheCommittee, Lama, RescueTf)
REFLECT_ENUM(MissionTodoType, Invalid, Hunt, Collect, ObjectFound, PoiFound, Delivery, TraceObject, GetItem,
             CustomEvent)
REFLECT_ENUM(MissionTodoOrder, Invalid, StartAfterPrev, StartWithPrev)
REFLECT_ENUM(TalkType, Invalid, Modal, Prompt)
REFLECT_ENUM(Messenger, Invalid, Player, Liu, Nowak, K, X, Lama, Rodriguez, Sawarat, Mccain, Zein, Pia, E, F, G, _924s,
             _628s, _415s, Hauata, Maki, Josipovic, Charlie, Unknown1, Unknown2, Unknown3)
}
