/*
 * Names for reflection the fields of a chat line, of the bodies it can hold and of the speaker's
 * `RadioId`.
 */
#include "messages/social/Radio.h"

#include "net/WireTypes.h"

namespace Messages {

// A new kind of chat body needs a list here and a place in the `Body` variant of `Message_`.
REFLECT(RadioId, Name, Freq)
REFLECT(RadioTalk, Text)
REFLECT(RadioDictation, Text)
REFLECT(RadioText, Text)
REFLECT(RadioNotice, Text)
REFLECT(RadioPin, RegionId, RegionName, Tile)
REFLECT_EMPTY(RadioChannelUpdated)
REFLECT(RadioEntered, EntityIds)
REFLECT(RadioLeft, EntityIds)
REFLECT(RadioPinWithText, RegionId, RegionName, Tile, Text)
REFLECT(RadioAlert, Text)
REFLECT(Message_, EntityId, Time, Body, Speaker)
REFLECT_EMPTY(RadioBody)
REFLECT(Say, Message)
}
