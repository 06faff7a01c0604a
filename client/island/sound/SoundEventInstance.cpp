/*
 * Plays one sound event at a time on a scene object of its own and goes through the states Stop,
 * Loading and Playing. Play keeps the position and switches, then posts the event at once or waits
 * until its bank is there. Post applies both to the sound object before the engine starts, and the
 * engine's end callback leads back to Stop. Requests and posts share the counter _lastPost, by
 * which callbacks of earlier ones are recognized and ignored.
 */
#include "sound/SoundEventInstance.h"

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/sound/SoundEngine.h"
#include "sound/SoundManager.h"

using engine::SoundEngine;

SoundEventInstance::SoundEventInstance(engine::Ref<engine::SceneObject> soundObjectTemplate,
                                       engine::SceneObject& defaultParent)
    : _template(soundObjectTemplate), _defaultParent(defaultParent), _lastUsedTime(engine::Time::Now) {}

void SoundEventInstance::Play(std::string_view eventName, const SoundPosition& position,
                              const std::vector<SoundSwitch>& switches, bool exclusive) {
    // Switches may be left from a call that never got as far as ApplySwitches; they must not
    // colour this sound.
    _switches.clear();
    for (const SoundSwitch& soundSwitch : switches)
        if (!soundSwitch.Group.empty())
            _switches.push_back(soundSwitch);
    _position = position;
    _exclusive = exclusive;
    Play(eventName);
}

void SoundEventInstance::Play(std::string_view eventName) {
    if (SoundManager::IsPrepared(eventName))
        return Post(std::string(eventName));
    if (!SoundManager::HasEvent(eventName))
        return BackToStop();
    // Set before the request, in case the callback runs within the call: it gives up in any other
    // state.
    _state = State::Loading;
    // An end of the sound before does not count any more, nor does a request before this one.
    SoundManager::PrepareEvent(eventName,
                               [self = engine::Ref(this), name = std::string(eventName), request = ++_lastPost] {
                                   // A Stop during loading has changed the state, and a newer Play
                                   // has raised the number; either one cancels this request.
                                   if (!self || self->_state != State::Loading || self->_lastPost != request)
                                       return;
                                   // The callback only says that the wait is over, which can also
                                   // mean a failed load.
                                   if (SoundManager::IsPrepared(name))
                                       self->Post(name);
                                   else
                                       self->BackToStop();
                               });
}

void SoundEventInstance::Post(const std::string& eventName) {
    // The sound must be in its place before it starts. This fails when the object to follow is
    // gone.
    if (!ApplyPosition())
        return BackToStop();
    ApplySwitches();
    // Whoever took this place over still hears that the sound before has ended: only the newest one counts.
    _playingId = SoundEngine::Current().Post(eventName, SoundObject(), [self = engine::Ref(this), post = ++_lastPost] {
        if (self && self->_lastPost == post)
            self->BackToStop();
    });
    // An id of 0 means that the engine has not started the sound, so no end is awaited.
    if (_playingId == 0)
        return BackToStop();
    _state = State::Playing;
    _lastUsedTime = engine::Time::Now;
}

// Resets the bookkeeping only: it stops nothing in the engine, and the sound object stays for the
// next Play.
void SoundEventInstance::BackToStop() {
    _playingId = 0;
    _exclusive = false;
    _state = State::Stop;
}

void SoundEventInstance::Stop(float transitionDuration) {
    // Nothing sounds yet while loading, so the change of state is enough. A playing sound stays in
    // Playing until the engine reports its end; a transition of 0.5 seconds is passed on as 500.
    if (_state == State::Loading)
        BackToStop();
    else if (_state == State::Playing)
        SoundEngine::Current().Stop(_playingId, static_cast<int>(transitionDuration * 1000));
}

void SoundEventInstance::SetPosition(const SoundPosition& position) {
    _position = position;
    // In the other states the position is just kept, and Post applies it when the sound starts.
    if (_state == State::Playing)
        ApplyPosition();
}

void SoundEventInstance::SetSwitch(const SoundSwitch& soundSwitch) {
    _switches.push_back(soundSwitch);
    // While the bank is loading, the switch waits in the list for Post.
    if (_state == State::Playing)
        ApplySwitches();
}

engine::SceneObject& SoundEventInstance::SoundObject() {
    // Made at first use, and again whenever the reference is empty, as after DestroySoundObject.
    if (!_soundObject) {
        _soundObject = _template ? &engine::Clone(*_template, &_defaultParent)
                                 : &_defaultParent.Owner().Create("Sound", &_defaultParent);
        _soundObject->SetActive(true);
        // A template may come without an emitter, but ApplySwitches uses it without a check.
        if (!_soundObject->Get<engine::SoundEmitter>())
            _soundObject->AddComponent<engine::SoundEmitter>();
    }
    return *_soundObject;
}

bool SoundEventInstance::ApplyPosition() {
    engine::SceneObject& object = SoundObject();
    const auto put = [&](engine::SceneObject& parent, const engine::Vec3& place) {
        object.SetParent(&parent, false);
        object.Place().SetLocalPosition(place);
    };
    switch (_position.PositionType) {
        case SoundPosition::Type::ChaseObject:
            if (!_position.Target)
                return false;
            put(*_position.Target, _position.Position);
            break;
        case SoundPosition::Type::Position3D:
            // Back to the default parent first, so that the object no longer moves with a target
            // it followed before.
            put(_defaultParent, {});
            object.Place().SetPosition(_position.Position);
            break;
        case SoundPosition::Type::None:
            // A sound without a position sits on the listener and moves along with it, or lies at
            // the world's origin when there is none.
            if (SoundManager::ListenerObject) {
                put(*SoundManager::ListenerObject, {});
            } else {
                put(_defaultParent, {});
                object.Place().SetPosition({});
            }
            break;
    }
    return true;
}

void SoundEventInstance::ApplySwitches() {
    auto& states = SoundObject().Get<engine::SoundEmitter>()->Switches;
    // The emitter holds one state for each group, so the later of two switches for a group wins.
    // What is set here stays there for later sounds too, which is why the list can be emptied.
    for (SoundSwitch& soundSwitch : _switches)
        states[std::move(soundSwitch.Group)] = std::move(soundSwitch.State);
    _switches.clear();
}

void SoundEventInstance::DestroySoundObject() {
    if (_soundObject)
        engine::Destroy(*_soundObject);
    // Cleared so that the next call of SoundObject makes a new one.
    _soundObject = nullptr;
}
