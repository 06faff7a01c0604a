/*
 * Keeps a pool of instances to play from and a map from ids to them, and passes calls on to the
 * instance that an id still stands for. Playing at a place takes a silent instance, makes a new
 * one or takes over an old one, and gives it a fresh id. An id from before then finds nothing, and
 * calls with it do nothing. Events at the listener bypass the pool and go straight to the sound
 * engine once their bank is ready.
 */
#include "sound/SoundManager.h"

#include <algorithm>

#include "engine/log/Missing.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/sound/SoundEngine.h"
#include "sound/SoundEventInstance.h"

using engine::SoundEngine;

REFLECT_COMPONENT(SoundManager, engine::Component, FIELDS(_maxInstanceCount, SoundObjectTemplate), CALLS())

namespace {
// The manager for a named event; null when there is nothing to do.
SoundManager* ManagerFor(std::string_view eventName) {
    return SoundManager::HasInstance() && !eventName.empty() ? SoundManager::Instance() : nullptr;
}

// The same for one that is going to be heard.
SoundManager* PlayerOf(std::string_view eventName) {
    SoundManager* manager = ManagerFor(eventName);
    // An unknown event is only logged, and only once the banks are loaded; the manager is returned
    // all the same.
    if (manager && manager->BankLoadState() == SoundBanksLoader::State::Loaded && !SoundManager::HasEvent(eventName))
        engine::Log::Missing("sound", eventName);
    return manager;
}

void PostAtListener(std::string_view eventName) {
    if (SoundManager::ListenerObject)
        SoundEngine::Current().Post(eventName, *SoundManager::ListenerObject);
}
}

// Both are defined here because the pool owns its instances through unique_ptr, which needs the
// full type to destroy them, and the header only declares it.
SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

void SoundManager::Initialize() {
    _soundBanksLoader.Initialize();
}

void SoundManager::ClearAll() {
    SoundEngine::Current().StopAll();
    _soundBanksLoader.ClearAll();
    // The map holds plain pointers into the pool, so the two have to be emptied together. The id
    // generator runs on, which keeps ids from before the clearing from matching new sounds.
    for (const auto& instance : _soundInstancePool)
        instance->DestroySoundObject();
    _soundInstancePool.clear();
    _soundInstanceDictionary.clear();
}

bool SoundManager::HasEvent(std::string_view eventName) {
    const SoundManager* manager = ManagerFor(eventName);
    return manager && manager->_soundBanksLoader.ContainsEvent(eventName);
}

void SoundManager::PrepareEvent(std::string_view eventName, std::function<void()> callback) {
    if (SoundManager* manager = PlayerOf(eventName))
        manager->_soundBanksLoader.LoadBankByEventName(eventName, std::move(callback));
}

bool SoundManager::IsPrepared(std::string_view eventName) {
    const SoundManager* manager = ManagerFor(eventName);
    return manager && (IgnorePreparedCheck || manager->_soundBanksLoader.IsPreparedEvent(eventName));
}

void SoundManager::PlayEvent(std::string_view eventName) {
    if (!PlayerOf(eventName) || !ListenerObject)
        return;
    // The callback may run after the caller's text is gone, so it takes a copy of the name.
    // PostAtListener looks at the listener again, since that may have gone in the meantime too.
    if (IsPrepared(eventName))
        PostAtListener(eventName);
    else
        PrepareEvent(eventName, [name = std::string(eventName)] { PostAtListener(name); });
}

std::uint32_t SoundManager::PlayEvent(std::string_view eventName, const SoundPosition& position,
                                      const SoundSwitch& soundSwitch, bool exclusive) {
    return PlayEvent(eventName, position, std::vector{soundSwitch}, exclusive);
}

std::uint32_t SoundManager::PlayEvent(std::string_view eventName, const SoundPosition& position,
                                      const std::vector<SoundSwitch>& switches, bool exclusive) {
    SoundManager* manager = PlayerOf(eventName);
    if (!manager)
        return InvalidInstanceId;
    SoundEventInstance& instance = manager->GetSoundInstance();
    const std::uint32_t id = instance.InstanceId;
    instance.Play(eventName, position, switches, exclusive);
    return id;
}

bool SoundManager::PlayEvent(std::uint32_t instanceId, std::string_view eventName) {
    SoundManager* manager = PlayerOf(eventName);
    SoundEventInstance* instance = manager ? manager->Find(instanceId) : nullptr;
    if (instance)
        instance->Play(eventName);
    // True when the id still has an instance, which does not mean that the event exists or is
    // heard.
    return instance;
}

void SoundManager::StopEvent(std::uint32_t instanceId, float transitionDuration) {
    if (SoundEventInstance* instance = HasInstance() ? Instance()->Find(instanceId) : nullptr)
        instance->Stop(transitionDuration);
}

bool SoundManager::IsPlaying(std::uint32_t instanceId) {
    const SoundEventInstance* instance = HasInstance() ? Instance()->Find(instanceId) : nullptr;
    return instance && instance->CurrentState() != SoundEventInstance::State::Stop;
}

void SoundManager::SetPosition(std::uint32_t instanceId, const SoundPosition& position) {
    if (SoundEventInstance* instance = HasInstance() ? Instance()->Find(instanceId) : nullptr)
        instance->SetPosition(position);
}

void SoundManager::SetSwitch(std::uint32_t instanceId, const SoundSwitch& soundSwitch) {
    SoundEventInstance* instance = HasInstance() ? Instance()->Find(instanceId) : nullptr;
    // SoundSwitch::Empty has no group and is dropped here, so callers may pass on what a lookup
    // gave them without checking it.
    if (instance && !soundSwitch.Group.empty())
        instance->SetSwitch(soundSwitch);
}

void SoundManager::SetState(const SoundStates& state) {
    // This and SetRTPC go to the engine directly, so unlike the calls by event name they also work
    // without a manager.
    SoundEngine::Current().SetState(state.Group, state.State);
}

void SoundManager::SetRTPC(const SoundParameters& parameter) {
    SoundEngine::Current().SetParameter(parameter.Name, parameter.Value);
}

void SoundManager::SetListenerObject(engine::SceneObject* listener) {
    // Null, or an object without a SoundListener, leaves the listener from before in place.
    if (listener && listener->Get<engine::SoundListener>())
        ListenerObject = listener;
}

void SoundManager::SetSfxVolume(float val) {
    // The field keeps 0 to 1 while the engine's parameter runs from 0 to 100: 0.5 is sent as 50,
    // and 1.7 is clamped to 1 and sent as 100. Ambience has no volume of its own and follows this
    // one.
    VolumeForSfx = std::clamp(val, 0.0f, 1.0f);
    SetRTPC({SoundParameters::Sfx, VolumeForSfx * 100});
    SetRTPC({SoundParameters::Ambience, VolumeForSfx * 100});
}

void SoundManager::SetBgmVolume(float val) {
    VolumeForBgm = std::clamp(val, 0.0f, 1.0f);
    SetRTPC({SoundParameters::Bgm, VolumeForBgm * 100});
}

SoundEventInstance* SoundManager::Find(std::uint32_t instanceId) const {
    const auto found = _soundInstanceDictionary.find(instanceId);
    return found == _soundInstanceDictionary.end() ? nullptr : found->second;
}

SoundEventInstance& SoundManager::GetSoundInstance() {
    // With a limit of 24 the pool may grow while it holds 23 or fewer. If it may not grow and
    // every instance is exclusive, none comes back from the pool, and one is added beyond the
    // limit.
    const bool mayGrow = _maxInstanceCount == 0 || std::ssize(_soundInstancePool) < _maxInstanceCount;
    SoundEventInstance* instance = GetSoundInstanceFromPool(mayGrow);
    if (!instance)
        instance = &AddNewSoundInstaceToPool();
    // The old id has to go before the new one is set, or its holder could stop or move a sound
    // that is no longer theirs. A new instance still has id 0, for which there is nothing to
    // erase.
    _soundInstanceDictionary.erase(instance->InstanceId);
    instance->InstanceId = _instanceIdGenerator++;
    _soundInstanceDictionary[instance->InstanceId] = instance;
    return *instance;
}

// The first that is silent; when there may be no more of them, else the one that began longest ago, whose sound goes
// on.
SoundEventInstance* SoundManager::GetSoundInstanceFromPool(bool mayGrow) const {
    SoundEventInstance* oldest = nullptr;
    for (const auto& instance : _soundInstancePool) {
        // This comes before the look at the state, so an instance that counts as exclusive is
        // passed over even while it is silent.
        if (instance->Exclusive())
            continue;
        if (instance->CurrentState() == SoundEventInstance::State::Stop)
            return instance.get();
        // When the pool may grow, oldest stays null, which tells GetSoundInstance to make a new
        // instance rather than take over one that plays.
        if (!mayGrow && (!oldest || instance->LastUsedTime() < oldest->LastUsedTime()))
            oldest = instance.get();
    }
    return oldest;
}

SoundEventInstance& SoundManager::AddNewSoundInstaceToPool() {
    // Each instance lives on the heap by itself, so the references and the pointers in the map
    // stay valid when the vector grows.
    return *_soundInstancePool.emplace_back(std::make_unique<SoundEventInstance>(SoundObjectTemplate, Object()));
}
