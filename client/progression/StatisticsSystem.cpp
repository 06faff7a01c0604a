/*
 * Sorts the player's level into one of three bands for the sound engine.
 */
#include "progression/StatisticsSystem.h"

SoundSwitch StatisticsSystem::GetPlayerLevelSoundSwitch() const {
    // Level 9 still gives LessThanOrEqual9, 10 to 29 give Above10 and 30 gives Above30;
    // NotInitialized (-1) falls into the lowest band.
    return SoundSwitch::Set(SoundSwitch::PlayerLevel, Level < 10   ? SoundSwitch::LessThanOrEqual9
                                                      : Level < 30 ? SoundSwitch::Above10
                                                                   : SoundSwitch::Above30);
}
