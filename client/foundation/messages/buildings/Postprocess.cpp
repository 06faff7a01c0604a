/*
 * Names the fields of the finishing time and of the messages that shorten or skip it.
 */
#include "messages/buildings/Postprocess.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Postprocess, StartedAt, EndsAt, Helpers, MaxHelperCount)
REFLECT(HelpPostprocess, EntityId, Tile)
REFLECT(HelpedPostprocess, Timedelta, LeftHelpableCount)
REFLECT(SkipPostprocess, EntityId, Tile, Cost)
}
