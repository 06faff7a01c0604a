/*
 * Makes the movements and damages of a BattleScenario known to reflection.
 */
#include "messages/entities/BattleScenario.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(BattleScenario, Moves, Damages)
}
