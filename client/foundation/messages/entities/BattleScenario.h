#pragma once

#include <vector>

#include "engine/types/Reflected.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Movement.h"

namespace Messages {

// Movements and then damages, to be handled as if each had come alone.
struct BattleScenario {
    std::vector<Move> Moves;
    std::vector<Damaged> Damages;
    REFLECTED_MESSAGE(798135)
};
}
