#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {

class SceneObject;
class SoundBank;
class SoundPlayer;

// An object that sounds come from, with switches of its own.
class SoundEmitter : public Component {
public:
    std::map<std::string, std::string, std::less<>> Switches;  // group and state
    REFLECTED_COMPONENT(SoundEmitter)
};

// The object at whose place the player hears. Which way left and right are, the camera tells.
class SoundListener : public Component {
public:
    static SoundListener* Current();  // the one that has been listening longest

    void OnEnable() override;
    void OnDisable() override;
    REFLECTED_COMPONENT(SoundListener)
};

// Plays events of sound banks by name. What an event sounds like follows the switches of its emitter, global states,
// and parameters that change while it plays; its bank says how.
class SoundEngine {
public:
    using PlayingId = std::uint32_t;  // 0: nothing plays
    using BankId = std::uint32_t;

    SoundEngine();
    ~SoundEngine();
    static SoundEngine& Current();  // of the running program

    BankId LoadBank(std::string bytes);  // 0 when they are no bank; the log says why
    void UnloadBank(BankId bank);        // and ends its sounds

    // 0 when no bank has the event. Afterwards `onEnd` is called once, in a later frame.
    PlayingId Post(std::string_view event, SceneObject& emitter, std::function<void()> onEnd = {});
    void Stop(PlayingId playing, int fadeMilliseconds);
    void StopAll();  // at once; nobody is told

    void SetState(std::string_view group, std::string_view state);
    void SetParameter(std::string_view name, float value);
    float Parameter(std::string_view name, float otherwise) const;
    std::string_view StateOf(std::string_view group, const SceneObject* emitter) const;  // its switch, else the global

    std::string Language = "Korean";  // of the voices

    // How loud something at a place is for the listener, and on which side. A range of 0 is heard everywhere alike.
    struct Hearing {
        float Volume = 1;
        float Pan = 0;
    };
    static Hearing Hear(const Vec3& place, float range);

    void Update();  // in every frame

private:
    struct Playing;

    std::map<BankId, std::shared_ptr<const SoundBank>> _banks;
    std::vector<std::unique_ptr<Playing>> _playing;
    std::map<std::string, std::string, std::less<>> _states;
    std::map<std::string, float, std::less<>> _parameters;
    std::uint32_t _lastId = 0;
    std::optional<double> _updatedAt;
};
}
