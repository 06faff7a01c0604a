#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"
#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"

class AnimatingProp;

// In a building's model: what is seen and heard when it is hit, and when it falls.
class DamagedEffect : public engine::Component {
public:
    struct Particle {
        ParticleType Value;
        float Delay = 0;  // seconds
        REFLECTED
    };
    struct Audio {
        AudioClipType Value;
        float Delay = 0;
        REFLECTED
    };
    struct Effect {
        std::vector<std::string> Animation;  // motions of its animated prop
        std::vector<Particle> Particles;
        std::vector<Audio> Audios;
        REFLECTED
    };

    void Damaged() { Play(_damagedEffects); }
    void Destoryed() { Play(_destroyedEffects); }

    void OnFrame() override;

    REFLECTED_COMPONENT(DamagedEffect)

private:
    void Play(const Effect& effect);
    void PlayParticle(const ParticleType& type) const;
    void PlayAudio(const AudioClipType& type) const;

    Effect _damagedEffects;
    Effect _destroyedEffects;
    std::vector<std::pair<float, ParticleType>> _particles;  // game times at which they are due
    std::vector<std::pair<float, AudioClipType>> _audios;
};
