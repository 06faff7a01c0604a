/*
 * Plays one sound that follows its object from OnEnable to OnDisable. With LevelAndRegion the
 * sound needs the player's level; while that is unknown, Play only sets _playDelegator, and the
 * level's signal starts the sound later.
 */
#include "buildings/SoundInstance.h"

#include "core/Enums.h"
#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "progression/StatisticsSystem.h"
#include "sound/SoundManager.h"

REFLECT_MEMBER_ENUM(SoundInstance, SwitchType, None, LevelAndRegion)
REFLECT_COMPONENT(SoundInstance, engine::Component, FIELDS(_audioClip, _offset, _switchType), CALLS(Play, Stop))

void SoundInstance::OnCreate() {
    SoundManager::PrepareEvent(_audioClip);
}

void SoundInstance::OnEnable() {
    if (_switchType == SwitchType::LevelAndRegion)
        StatisticsSystem::Instance().LevelChanged.Add(*this, &SoundInstance::StatisticsSystem_LevelChanged);
    Play();
}

void SoundInstance::OnDisable() {
    // The system may be gone before this object is disabled, and then there is nothing to leave.
    if (_switchType == SwitchType::LevelAndRegion && StatisticsSystem::HasInstance())
        StatisticsSystem::Instance().LevelChanged.Remove(*this);
    Stop();
}

void SoundInstance::Play() {
    if (_audioClip.Path.empty())
        return;
    // _playingId holds a single sound, so the old one must end before its id is overwritten.
    Stop();
    std::vector<SoundSwitch> switches;
    if (_switchType == SwitchType::LevelAndRegion) {
        const StatisticsSystem& statistics = StatisticsSystem::Instance();
        _playDelegator = statistics.Level() == StatisticsSystem::NotInitialized;
        if (_playDelegator)
            return;
        switches = {statistics.GetPlayerLevelSoundSwitch(),
                    SoundSwitch::Set(SoundSwitch::RegionRole,
                                     std::string(Utils::Enums<Shared::Region::Role>::NameOf(Session::Region.Role())))};
    }
    _playingId = SoundManager::PlayEvent(_audioClip, SoundPosition::Chase(&Object(), _offset), switches, true);
}

void SoundInstance::Stop() {
    SoundManager::StopEvent(std::exchange(_playingId, SoundManager::InvalidInstanceId), 0);
}

void SoundInstance::StatisticsSystem_LevelChanged(int, int) {
    // Only a start that was put off is made up for; later levels don't restart a running sound.
    // The flag is cleared first, since Play may set it again.
    if (std::exchange(_playDelegator, false))
        Play();
}
