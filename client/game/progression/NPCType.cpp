/*
 * Turns a faction into the NPC type of the same name, with TheFirm as the fallback for names
 * without a match.
 */
#include "progression/NPCType.h"

#include "core/Enums.h"
#include "engine/types/Reflect.h"

REFLECT_ENUM(NPCType, Optimistic, Chief, TheFirm, ChlorophylForum, ChamberOfPioneer, TheCommittee, Lama, Concierge,
             Compi, RescueTf, Unknown)

NPCType FactionTypeToNPCType(Shared::Faction::FactionType faction) {
    return Utils::Extensions::ToEnum(Utils::Enums<Shared::Faction::FactionType>::NameOf(faction), NPCType::TheFirm);
}
