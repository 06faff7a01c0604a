/*
 * Plays a tree of nodes, one player for each: a node has either a clip, heard through a Voice, or
 * child players in _parts. Update runs down the tree in every frame, multiplying the volume at
 * each level, and its false tells the parent to drop that branch. Begin runs once the delay is
 * over, and again for each round of a looping node without a clip.
 */
#include "engine/sound/SoundPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Random.h"
#include "engine/objects/SceneObject.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundEngine.h"
#include "engine/sound/Voice.h"

namespace engine {

SoundPlayer::SoundPlayer(SoundEngine& engine, const SoundBank& bank, const SoundNode& node, SceneObject* emitter)
    : _engine(engine), _bank(bank), _node(node), _emitter(emitter) {}

SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Add(const SoundNode& node) {
    _parts.push_back(std::make_unique<SoundPlayer>(_engine, _bank, node, _emitter.Get()));
}

void SoundPlayer::Begin() {
    _next = 0;
    if (!_node.Play.empty()) {
        const auto clip = _bank.Clip(_node.Play);
        if (!clip)
            return;
        _voice = std::make_unique<Voice>(clip);
        _voice->SetLoops(_node.Loops);
        // Pitch counts in semitones: 12 gives 2, an octave up, and -12 gives 0.5.
        _voice->SetPitch(std::exp2((_node.Pitch + Random::Range(-_node.PitchRange, _node.PitchRange)) / 12));
    } else if (!_node.Together.empty()) {
        for (const SoundNode& node : _node.Together)
            Add(node);
    } else if (!_node.OneOf.empty()) {
        const int count = static_cast<int>(_node.OneOf.size());
        int chosen = Random::Range(0, count);
        // Avoids the same choice twice running: of three, a repeated 2 becomes 0. A single one
        // still repeats, as 1 % 1 is 0.
        if (chosen == _lastChosen)
            chosen = (chosen + 1) % count;
        _lastChosen = chosen;
        Add(_node.OneOf[static_cast<std::size_t>(chosen)]);
    } else if (!_node.InTurn.empty()) {
        Add(_node.InTurn[_next++]);
    } else if (!_node.Switch.empty()) {
        // The state is read only here, so a change during play counts from the next Begin.
        const SoundNode* node = _node.Cases.Find(_engine.StateOf(_node.Switch, _emitter.Get()));
        if (!node)
            node = _node.Cases.Find("");
        if (node)
            Add(*node);
    }
}

float SoundPlayer::OwnVolume() const {
    // Volume is in decibels: -20 gives a factor of 0.1.
    float volume = std::pow(10.0f, _node.Volume / 20);
    // Update waits for the delay first, so this is not negative: Delay 1, Fade 2 and an age of 2
    // give half.
    if (_node.Fade > 0)
        volume *= std::min((_age - _node.Delay) / _node.Fade, 1.0f);
    for (const SoundCurve& curve : _node.Curves)
        volume *= curve.Volume.At(_engine.Parameter(curve.Parameter, 0));
    return volume;
}

bool SoundPlayer::Update(float elapsed, float volume, float pan) {
    _age += elapsed;
    if (_age < _node.Delay)
        return true;
    if (!_hasBegun && !_node.Play.empty() && !_bank.IsReady(_node.Play))
        return true;
    const bool isNew = !std::exchange(_hasBegun, true);
    if (isNew)
        Begin();
    volume *= OwnVolume();
    if (_voice) {
        // Set before Play, or the voice would start at full volume in the middle.
        _voice->SetVolume(volume);
        _voice->SetPan(pan);
        if (isNew)
            _voice->Play();
        return _voice->IsPlaying();
    }
    std::erase_if(_parts, [&](const auto& part) { return !part->Update(elapsed, volume, pan); });
    if (!_parts.empty())
        return true;
    // The next node joins only when the one before has ended, and is first updated in the next
    // frame.
    if (!_node.InTurn.empty() && _next < _node.InTurn.size()) {
        Add(_node.InTurn[_next++]);
        return true;
    }
    // What has nothing to play must not begin again for ever.
    if (!_node.Loops || isNew)
        return false;
    Begin();
    return !_parts.empty();
}
}
