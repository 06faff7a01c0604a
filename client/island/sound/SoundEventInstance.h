#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "sound/SoundTypes.h"

// A place from which one event at a time is played. There are few of them, and they are used again and again.
class SoundEventInstance : public engine::Referable {
public:
    enum class State { Stop, Loading, Playing };

    SoundEventInstance(engine::Ref<engine::SceneObject> soundObjectTemplate, engine::SceneObject& defaultParent);

    void Play(std::string_view eventName, const SoundPosition& position, const std::vector<SoundSwitch>& switches,
              bool exclusive);
    void Play(std::string_view eventName);  // as before, from where the last one came
    void Stop(float transitionDuration);
    void SetPosition(const SoundPosition& position);
    void SetSwitch(const SoundSwitch& soundSwitch);
    void DestroySoundObject();

    std::uint32_t InstanceId = 0;                  // a new one whenever it is handed out
    bool Exclusive() const { return _exclusive; }  // nobody else may take it over
    State CurrentState() const { return _state; }
    float LastUsedTime() const { return _lastUsedTime; }

private:
    void Post(const std::string& eventName);
    void BackToStop();
    bool ApplyPosition();
    void ApplySwitches();
    engine::SceneObject& SoundObject();

    const engine::Ref<engine::SceneObject> _template;
    engine::SceneObject& _defaultParent;
    engine::Ref<engine::SceneObject> _soundObject;
    std::uint32_t _playingId = 0;
    int _lastPost = 0;
    std::vector<SoundSwitch> _switches;
    SoundPosition _position;
    bool _exclusive = false;
    State _state = State::Stop;
    float _lastUsedTime;
};
