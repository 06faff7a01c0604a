/*
 * Declares the factions, the kinds of mission step and how a step starts relative to the one
 * before. Each enum counts from 0 without gaps and keeps -1 for Invalid.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Faction {

enum class FactionType {
    Invalid = -1,
    ChlorophylForum = 0,
    ChamberOfPioneer = 1,
    TheFirm = 2,
    TheCommittee = 3,
    Lama = 4,
    RescueTf = 5,
};
REFLECTED_ENUM(FactionType)

enum class MissionTodoType {
    Invalid = -1,
    Hunt = 0,
    Collect = 1,
    ObjectFound = 2,
    PoiFound = 3,
    Delivery = 4,
    TraceObject = 5,
    GetItem = 6,
    CustomEvent = 7,
};
REFLECTED_ENUM(MissionTodoType)

enum class MissionTodoOrder { Invalid = -1, StartAfterPrev = 0, StartWithPrev = 1 };
REFLECTED_ENUM(MissionTodoOrder)
}
