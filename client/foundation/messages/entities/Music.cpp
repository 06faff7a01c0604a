/*
 * Reflects the music messages, in which a song is a list of bytes; StopMusic has no fields.
 */
#include "messages/entities/Music.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Musician, EntityId, Music, PlayedAt, Timbre, OctaveMin, OctaveMax)
REFLECT(PlayMusic, Music, Duration, InstrumentId)
REFLECT_EMPTY(StopMusic)
REFLECT(SaveMusicToSlot, Slot, Music, Duration)
REFLECT(RemoveMusicFromSlot, Slot)
}
