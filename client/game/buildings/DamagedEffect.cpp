/*
 * Plays one of two configured sets of motions, particles and sounds on a building's model. Play
 * starts the motions and whatever has no delay at once, and queues the rest with the game time at
 * which it is due; OnFrame plays what is due and drops it. Both sets share the queues, so a second
 * Play adds to what still waits.
 */
#include "buildings/DamagedEffect.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "render/animation/AnimatingProp.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

REFLECT(DamagedEffect::Particle, Value, Delay)
REFLECT(DamagedEffect::Audio, Value, Delay)
REFLECT(DamagedEffect::Effect, Animation, Particles, Audios)
REFLECT_COMPONENT(DamagedEffect, engine::Component, FIELDS(_damagedEffects, _destroyedEffects), CALLS())

using engine::Time;

void DamagedEffect::Play(const Effect& effect) {
    auto* prop = Object().GetInChildren<AnimatingProp>();
    for (const std::string& motion : effect.Animation)
        if (prop && !motion.empty())
            prop->Play(motion, false, 0, 1);
    // A delay of 0.5 at game time 10 is queued for 10.5 and goes off in the first frame later than
    // that.
    for (const Particle& particle : effect.Particles)
        if (particle.Delay > 0)
            _particles.emplace_back(Time::Now + particle.Delay, particle.Value);
        else
            PlayParticle(particle.Value);
    for (const Audio& audio : effect.Audios)
        if (audio.Delay > 0)
            _audios.emplace_back(Time::Now + audio.Delay, audio.Value);
        else
            PlayAudio(audio.Value);
}

void DamagedEffect::PlayParticle(const ParticleType& type) const {
    // The position is read when the particle starts, not when it was queued.
    ParticleManager::Emit(type, {.Position = Place().Position()});
}
void DamagedEffect::PlayAudio(const AudioClipType& type) const {
    SoundManager::PlayEvent(type, SoundPosition::Fix(Place().Position()));
}

void DamagedEffect::OnFrame() {
    std::erase_if(_particles, [this](const auto& particle) {
        const bool isDue = particle.first < Time::Now;
        if (isDue)
            PlayParticle(particle.second);
        return isDue;
    });
    std::erase_if(_audios, [this](const auto& audio) {
        const bool isDue = audio.first < Time::Now;
        if (isDue)
            PlayAudio(audio.second);
        return isDue;
    });
}
