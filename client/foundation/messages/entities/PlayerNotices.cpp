/*
 * Reflects the notices about players. Most embed a PlayerInfo, but PlayerVoice has just a PlayerId
 * and Teleported names no player; PlayerChangeGender has no SentAt.
 */
#include "messages/entities/PlayerNotices.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(PlayerInfo, PlayerId, Position)
REFLECT(PlayerBattle, SentAt, PlayerInfo, IsAimMode)
REFLECT(PlayerAimTarget, SentAt, PlayerInfo, Target)
REFLECT(PlayerVoice, PlayerId, VoiceData)
REFLECT(Teleported, Tile, Type)
REFLECT(PlayerCharge, SentAt, PlayerInfo, Target)
REFLECT(PlayerChangeCostume, SentAt, PlayerInfo, Name)
REFLECT(PlayerChangeEquip, SentAt, PlayerInfo, Name)
REFLECT(PlayerChangeGender, PlayerInfo, Male)
REFLECT(PlayerUseCampfire, SentAt, PlayerInfo)
}
