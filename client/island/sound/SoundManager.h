#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "sound/SoundBanksLoader.h"
#include "sound/SoundTypes.h"

class SoundEventInstance;

// Plays sound events by name: at the listener, at a place, or from an object. Whoever wants to end a sound, or give it
// another place, keeps the id that PlayEvent gave. Nothing happens for an empty name, and in scenes without a sound
// manager.
//
//   SoundManager::PlayEvent("ui_click");
//   _engineSound = SoundManager::PlayEvent("boat_engine", SoundPosition::Chase(&Object()), SoundSwitch::Empty, true);
//   SoundManager::StopEvent(_engineSound, 0.5f);
class SoundManager : public KSingleton<SoundManager> {
public:
    static constexpr std::uint32_t InvalidInstanceId = 0;

    static bool HasEvent(std::string_view eventName);
    static void PrepareEvent(std::string_view eventName, std::function<void()> callback = {});  // loads its bank
    static bool IsPrepared(std::string_view eventName);

    static void PlayEvent(std::string_view eventName);
    static std::uint32_t PlayEvent(std::string_view eventName, const SoundPosition& position,
                                   const SoundSwitch& soundSwitch = SoundSwitch::Empty, bool exclusive = false);
    static std::uint32_t PlayEvent(std::string_view eventName, const SoundPosition& position,
                                   const std::vector<SoundSwitch>& switches, bool exclusive);
    static bool PlayEvent(std::uint32_t instanceId, std::string_view eventName);  // in place of what it played
    static void StopEvent(std::uint32_t instanceId, float transitionDuration);
    static bool IsPlaying(std::uint32_t instanceId);  // or about to
    static void SetPosition(std::uint32_t instanceId, const SoundPosition& position);
    static void SetSwitch(std::uint32_t instanceId, const SoundSwitch& soundSwitch);

    static void SetState(const SoundStates& state);
    static void SetRTPC(const SoundParameters& parameter);
    static void SetListenerObject(engine::SceneObject* listener);  // only one that has a listener
    static void SetSfxVolume(float val);                           // from 0 to 1, like the next
    static void SetBgmVolume(float val);

    static inline float VolumeForSfx = 1;
    static inline float VolumeForBgm = 1;
    static inline bool IgnorePreparedCheck = false;  // for the banks that the title scene brings itself
    static inline engine::Ref<engine::SceneObject> ListenerObject;

    void Initialize();  // loads the index and the banks that every scene needs
    SoundBanksLoader::State BankLoadState() const { return _soundBanksLoader.LoadState(); }
    void ClearAll();

    SoundManager();
    ~SoundManager() override;
    REFLECTED_COMPONENT(SoundManager)

protected:
    bool CheckDontDestroyOnLoad() override { return true; }

private:
    SoundEventInstance* Find(std::uint32_t instanceId) const;
    SoundEventInstance& GetSoundInstance();
    SoundEventInstance* GetSoundInstanceFromPool(bool mayGrow) const;
    SoundEventInstance& AddNewSoundInstaceToPool();

    int _maxInstanceCount = 24;  // 0 for any number
    engine::Ref<engine::SceneObject> SoundObjectTemplate;
    std::uint32_t _instanceIdGenerator = 1;
    SoundBanksLoader _soundBanksLoader;
    std::vector<std::unique_ptr<SoundEventInstance>> _soundInstancePool;  // in the order of their making
    std::map<std::uint32_t, SoundEventInstance*> _soundInstanceDictionary;
};
