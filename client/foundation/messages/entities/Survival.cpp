/*
 * Reflects the full set of gauges and its updates, which list removed gauges by name.
 */
#include "messages/entities/Survival.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Survival, EntityId, Life, Gauges)
REFLECT(SurvivalUpdated, EntityId, Updated, Removed)
}
