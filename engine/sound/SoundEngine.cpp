/*
 * Starts sounds by event name and carries them from frame to frame. Post finds the event's node in
 * a bank and adds a Playing, which Update places, fades and mixes until its player has nothing
 * left. Stop, UnloadBank and a node's own Stop merely set a fade, so such sounds go in a later
 * Update, which also calls their onEnd. One engine may exist at a time, and it must exist before
 * Current is called.
 */
#include "engine/sound/SoundEngine.h"

#include <cassert>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundPlayer.h"
#include "engine/sound/Voice.h"
#include "engine/text/LetterCase.h"

namespace engine {

REFLECT_COMPONENT(SoundEmitter, Component, FIELDS(), CALLS())
REFLECT_COMPONENT(SoundListener, Component, FIELDS(), CALLS())

namespace {
SoundEngine* TheCurrent = nullptr;
std::vector<SoundListener*> listeners;
}

SoundListener* SoundListener::Current() {
    return listeners.empty() ? nullptr : listeners.front();
}
void SoundListener::OnEnable() {
    listeners.push_back(this);
}
void SoundListener::OnDisable() {
    std::erase(listeners, this);
}

SoundEngine::Hearing SoundEngine::Hear(const Vec3& place, float range) {
    const SoundListener* listener = SoundListener::Current();
    if (range <= 0 || !listener)
        return {};
    const Vec3 offset = place - listener->Place().Position();
    // Squared below: with a range of 20, a distance of 5 gives 0.75 and a volume of 0.5625, and
    // from 20 on there is silence.
    const float near = 1 - std::min(glm::length(offset) / range, 1.0f);
    const Camera* camera = Camera::First();
    const Vec3 right = camera ? camera->Place().Right() : Vec3(1, 0, 0);
    // The side is measured against the range, not as an angle: 2 to the right in a range of 20
    // gives 0.2, and from 8 on the pan stays at 0.8.
    return {near * near, std::clamp(glm::dot(offset, right) / range * 2, -0.8f, 0.8f)};
}

// Shares the bank because Player refers to it and UnloadBank drops it from the map first. Player
// is declared after Bank and so destroyed before it.
struct SoundEngine::Playing {
    PlayingId Id;
    std::string Event;  // in lower case
    std::shared_ptr<const SoundBank> Bank;
    const SoundNode& Node;
    Ref<SceneObject> Emitter;
    std::function<void()> OnEnd;
    SoundPlayer Player;
    Hearing Heard{};
    float FadeOut = -1;  // seconds from full volume to silence, once it is to end
    float Fading = 1;

    void End(float seconds) {
        // A shorter fade replaces a longer one, so Update can ask for the same end in each frame
        // without prolonging it.
        if (FadeOut < 0 || seconds < FadeOut)
            FadeOut = seconds;
    }
};

SoundEngine::SoundEngine() {
    assert(!TheCurrent);
    TheCurrent = this;
}

SoundEngine::~SoundEngine() {
    TheCurrent = nullptr;
}

SoundEngine& SoundEngine::Current() {
    assert(TheCurrent);
    return *TheCurrent;
}

SoundEngine::BankId SoundEngine::LoadBank(std::string bytes) {
    try {
        // The bank is made before the map gets its entry, so a throw leaves neither an entry nor a
        // used id.
        _banks[_lastId + 1] = std::make_shared<SoundBank>(std::move(bytes));
        return ++_lastId;
    } catch (...) {
        Log::CurrentException("A sound bank is broken");
        return 0;
    }
}

void SoundEngine::UnloadBank(BankId id) {
    const auto bank = _banks.find(id);
    if (bank == _banks.end())
        return;
    for (const auto& playing : _playing)
        if (playing->Bank == bank->second)
            playing->End(0);
    _banks.erase(bank);
}

SoundEngine::PlayingId SoundEngine::Post(std::string_view event, SceneObject& emitter, std::function<void()> onEnd) {
    for (const auto& [id, bank] : _banks) {
        const SoundNode* node = bank->Find(event);
        if (!node)
            continue;
        // Done before the new sound is added, so an event that names itself ends only its earlier
        // playings. The old sounds fade out over the same Fade in which the new one fades in.
        if (!node->Stop.empty())
            for (const auto& playing : _playing)
                if (playing->Event == ToLowerAscii(node->Stop) && playing->Emitter.Get() == &emitter)
                    playing->End(node->Fade);
        _playing.push_back(std::unique_ptr<Playing>(new Playing{
            ++_lastId, ToLowerAscii(event), bank, *node, &emitter, std::move(onEnd), {*this, *bank, *node, &emitter}}));
        return _lastId;
    }
    return 0;
}

void SoundEngine::Stop(PlayingId id, int fadeMilliseconds) {
    for (const auto& playing : _playing)
        if (playing->Id == id)
            playing->End(static_cast<float>(fadeMilliseconds) / 1000);
}

void SoundEngine::StopAll() {
    _playing.clear();
}

void SoundEngine::SetState(std::string_view group, std::string_view state) {
    _states[std::string(group)] = state;
}

void SoundEngine::SetParameter(std::string_view name, float value) {
    _parameters[std::string(name)] = value;
}

float SoundEngine::Parameter(std::string_view name, float otherwise) const {
    const auto found = _parameters.find(name);
    return found == _parameters.end() ? otherwise : found->second;
}

std::string_view SoundEngine::StateOf(std::string_view group, const SceneObject* emitter) const {
    if (const auto* own = emitter ? emitter->Get<SoundEmitter>() : nullptr)
        if (const auto found = own->Switches.find(group); found != own->Switches.end())
            return found->second;
    const auto found = _states.find(group);
    return found == _states.end() ? std::string_view() : found->second;
}

void SoundEngine::Update() {
    const double now = RealTime();
    // The first frame has no earlier time, so its elapsed time is 0.
    const auto elapsed = static_cast<float>(now - std::exchange(_updatedAt, now).value_or(now));
    SoundOutput::Advance(elapsed);

    // Ended sounds are moved out and told only after the loop, since a Post from onEnd would grow
    // _playing while it is walked.
    std::vector<std::unique_ptr<Playing>> ended;
    for (auto& playing : _playing) {
        if (const SceneObject* emitter = playing->Emitter.Get())
            playing->Heard = Hear(emitter->Place().Position(), playing->Node.Range);
        else if (playing->Node.Loops)
            playing->End(0.2f);  // nobody is left who could end it
        // With a FadeOut of 0.2, a frame of 0.05 seconds takes 0.25 off. A FadeOut of 0 takes
        // everything at once instead of being divided by.
        if (playing->FadeOut >= 0)
            playing->Fading -= playing->FadeOut > 0 ? elapsed / playing->FadeOut : 1;
        // A bus that was never set counts as 100, full volume. A bus of 50 gives 0.5, and squared
        // 0.25.
        const float bus = Parameter(playing->Node.Bus, 100) / 100;
        const float volume = playing->Heard.Volume * bus * bus * std::max(playing->Fading, 0.0f);
        if (playing->Fading <= 0 || !playing->Player.Update(elapsed, volume, playing->Heard.Pan))
            ended.push_back(std::move(playing));
    }
    std::erase(_playing, nullptr);
    for (const auto& playing : ended)  // they may post and stop others
        if (playing->OnEnd)
            playing->OnEnd();
}
}
