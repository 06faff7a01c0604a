#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Ref.h"

namespace engine {

class SceneObject;
class SoundBank;
class SoundEngine;
class Voice;
struct SoundNode;

// Plays one node of an event, with all that it joins.
class SoundPlayer {
public:
    SoundPlayer(SoundEngine& engine, const SoundBank& bank, const SoundNode& node, SceneObject* emitter);
    ~SoundPlayer();

    // False when nothing is left to be heard. Volume and pan come from whoever plays this.
    bool Update(float elapsed, float volume, float pan);

private:
    void Begin();
    void Add(const SoundNode& node);
    float OwnVolume() const;

    SoundEngine& _engine;
    const SoundBank& _bank;
    const SoundNode& _node;
    const Ref<SceneObject> _emitter;
    std::unique_ptr<Voice> _voice;
    std::vector<std::unique_ptr<SoundPlayer>> _parts;
    std::size_t _next = 0;  // of the nodes in turn
    int _lastChosen = -1;
    float _age = 0;
    bool _hasBegun = false;
};
}
