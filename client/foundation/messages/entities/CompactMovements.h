#pragma once

#include <vector>

namespace Messages {

struct Movement;

// Joins neighbouring movements that play the same motion in the same way into one. The joined paths keep only
// locations that lie at least 0.02 s apart; a movement without such a neighbour keeps its path as it is.
std::vector<Movement> CompactMovements(std::vector<Movement> movements);
}
