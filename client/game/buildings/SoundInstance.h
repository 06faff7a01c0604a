#pragma once

#include "engine/objects/Component.h"
#include "sound/SoundTypes.h"

// On an object that sounds for as long as it is shown: a campfire, a machine.
class SoundInstance : public engine::Component {
public:
    enum class SwitchType { None, LevelAndRegion };  // what the sound follows
    REFLECTED_MEMBER_ENUM(SwitchType)

    void Play();
    void Stop();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(SoundInstance)

private:
    void StatisticsSystem_LevelChanged(int prev, int current);

    AudioClipType _audioClip;
    engine::Vec3 _offset{};
    SwitchType _switchType = SwitchType::None;

    std::uint32_t _playingId = 0;
    bool _playDelegator = false;  // waits until the player's level is known
};
