/*
 * Numbers the factions, the kinds and order of their mission tasks, and the speakers and forms of
 * their talks.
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
    // Not the number of the messenger `Lama`, which is 5, so a cast from one enum to the other
    // gives a different name.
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

// How a faction's talk reaches the player.
enum class TalkType { Invalid = -1, Modal = 0, Prompt = 1 };
REFLECTED_ENUM(TalkType)

// Who speaks in the talks of factions.
enum class Messenger {
    Invalid = -1,
    Player = 0,
    Liu = 1,
    Nowak = 2,
    K = 3,
    X = 4,
    Lama = 5,
    Rodriguez = 6,
    Sawarat = 7,
    Mccain = 8,
    Zein = 9,
    Pia = 10,
    E = 11,
    F = 12,
    G = 13,
    // A C++ identifier can't begin with a digit, hence the underscore here and on the next two.
    _924s = 14,
    _628s = 15,
    _415s = 16,
    Hauata = 17,
    Maki = 18,
    Josipovic = 19,
    Charlie = 20,
    Unknown1 = 21,
    Unknown2 = 22,
    Unknown3 = 23,
};
REFLECTED_ENUM(Messenger)
}
