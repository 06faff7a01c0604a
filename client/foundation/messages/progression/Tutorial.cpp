/*
 * Gives REFLECT the field names of the tutorial messages.
 */
#include "messages/progression/Tutorial.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(TutorialEvent, Event)
REFLECT(GuideProgress, Seq)
}
