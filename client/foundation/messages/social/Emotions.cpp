/*
 * Gives REFLECT the field names of the emotion messages.
 */
#include "messages/social/Emotions.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetAvailableEmotions)
REFLECT(AvailableEmotions, Motions, Emoticons)
REFLECT(PlayEmoticon, EntityId, EmoticonId)
}
