#pragma once

#include "engine/types/Reflected.h"

namespace EncyclopediaData {

// The memos of the encyclopedia. From 100 on, the server decides which of them the player has.
enum class MemoType { Invalid = -1, Fiction = 0, Tooltip = 1, Survival = 2, Collect = 100, Faction = 101 };
REFLECTED_ENUM(MemoType)
}
