/*
 * Registers the names of the NPCType values for reflection.
 */
#include "guide/NPCType.h"

#include "engine/types/Reflect.h"

REFLECT_ENUM(NPCType, Optimistic, Chief, TheFirm, ChlorophylForum, ChamberOfPioneer, TheCommittee, Lama, Concierge,
             Compi, RescueTf, Unknown)
