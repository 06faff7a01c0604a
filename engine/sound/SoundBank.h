#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/AssetTypes.h"
#include "engine/math/Curve.h"
#include "engine/sound/SoundClip.h"
#include "engine/types/OrderedMap.h"

namespace engine {

class AssetLoad;
class ZipArchive;

// How a game parameter, such as the hour of the day, makes a sound louder and softer.
struct SoundCurve {
    std::string Parameter;
    Curve Volume;
    REFLECTED
};

// What is heard when an event is played: one sound, or others chosen and joined. The first of these that is given
// counts.
struct SoundNode {
    std::string Play;                          // a sound of the bank, by its file's name without the ending
    std::vector<SoundNode> Together;           // all at once
    std::vector<SoundNode> OneOf;              // by chance, never the same twice in a row
    std::vector<SoundNode> InTurn;             // one after the other
    std::string Switch;                        // by the emitter's switch of that group, else by the global state
    OrderedMap<std::string, SoundNode> Cases;  // "" is for every other state
    std::string Stop;                          // ends that event on the same emitter

    float Volume = 0;      // decibels
    float Pitch = 0;       // half tones
    float PitchRange = 0;  // up to so many half tones more or less, by chance
    float Delay = 0;       // seconds
    float Fade = 0;        // seconds until it has its volume; of Stop, until silence
    bool Loops = false;
    std::vector<SoundCurve> Curves;

    // Of the whole event.
    std::string Bus = "sfx";  // the parameter with its volume, from 0 to 100
    float Range = 0;          // how far it is heard; 0 everywhere alike
    REFLECTED
};

// Events with their sounds: a zip file with "bank.json" and the recordings. Workers decode them: short ones at once,
// long ones when they are first played.
class SoundBank {
public:
    explicit SoundBank(std::string bytes);  // throws what is wrong with it

    const SoundNode* Find(std::string_view event) const;                   // letter case does not count
    std::shared_ptr<const SoundClip> Clip(const std::string& name) const;  // null for a broken one, which is logged
    bool IsReady(const std::string& name) const;                           // if not, it is soon

private:
    void ReadClips(const SoundNode& node, ZipArchive& archive);

    OrderedMap<std::string, SoundNode> _events;  // by their names in lower case
    struct Recording {
        mutable std::function<AnyAsset()> Decode;  // until it has begun
        mutable std::shared_ptr<AssetLoad> Load;
    };
    std::map<std::string, Recording> _clips;
};
}
