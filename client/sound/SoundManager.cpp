#include "sound/SoundManager.h"

// The banks that give names their sounds are still to come.
void SoundManager::PlayEvent(std::string_view) {}
void SoundManager::PrepareEvent(std::string_view) {}
