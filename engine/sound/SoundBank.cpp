/*
 * Opens a zip archive, reads its tree of events from JSON and collects the recordings that the
 * events name. ReadClips keeps each recording's encoded bytes inside a function that decodes them,
 * and IsReady hands that function to a worker on first use. Clip goes the same way but returns the
 * finished sound.
 */
#include "engine/sound/SoundBank.h"

#include "engine/app/Services.h"
#include "engine/assets/AssetLoad.h"
#include "engine/files/ZipArchive.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

namespace engine {

namespace {
constexpr std::size_t LongFile = 50'000;  // bytes, some five seconds
}

REFLECT(SoundCurve, Parameter, Volume)
REFLECT(SoundNode, Play, Together, OneOf, InTurn, Switch, Cases, Stop, Volume, Pitch, PitchRange, Delay, Fade, Loops,
        Curves, Bus, Range)

SoundBank::SoundBank(std::string bytes) {
    ZipArchive archive(std::move(bytes));
    const JsonDocument document(archive.Read("bank.json"));
    OrderedMap<std::string, SoundNode> events;
    ReadJson(TypeOf<OrderedMap<std::string, SoundNode>>(), document.Root(), &events);
    for (auto& [name, event] : events) {
        ReadClips(event, archive);
        // Moved only after ReadClips has walked through it. Of names that differ just in letter
        // case, the last one counts.
        _events[ToLowerAscii(name)] = std::move(event);
    }
}

void SoundBank::ReadClips(const SoundNode& node, ZipArchive& archive) {
    // Many nodes may play the same recording; it is read once.
    if (!node.Play.empty() && !_clips.contains(node.Play)) {
        std::string file = archive.Read(node.Play + ".ogg");
        // Measured before the bytes are moved into the function below.
        const bool isShort = file.size() < LongFile;
        Recording& recording = _clips[node.Play];
        recording.Decode = [name = node.Play, file = std::move(file)]() -> AnyAsset {
            // An exception is logged here and becomes an empty asset, so one broken recording does
            // not spoil the bank.
            try {
                auto clip = std::make_shared<SoundClip>(SoundClip::Read(file));
                clip->IsOnlyHeard = true;
                return clip;
            } catch (const std::exception& error) {
                Log::Error(Concat("The recording \"", name, "\" is broken: ", std::string_view(error.what())));
                return {};
            }
        };
        // Called for its effect: it starts the decoding.
        if (isShort)
            IsReady(node.Play);
    }
    for (const auto* list : {&node.Together, &node.OneOf, &node.InTurn})
        for (const SoundNode& child : *list)
            ReadClips(child, archive);
    for (const auto& [state, child] : node.Cases)
        ReadClips(child, archive);
}

const SoundNode* SoundBank::Find(std::string_view event) const {
    return _events.Find(ToLowerAscii(event));
}

std::shared_ptr<const SoundClip> SoundBank::Clip(const std::string& name) const {
    // Makes sure that Load is set before it is used below.
    IsReady(name);
    return _clips.at(name).Load->Finish().As<SoundClip>();
}

bool SoundBank::IsReady(const std::string& name) const {
    // Throws for a name that no event plays.
    const Recording& recording = _clips.at(name);
    if (!recording.Load)
        recording.Load = AssetLoad::Start(*Services::Current().Workers, std::move(recording.Decode));
    return recording.Load->IsDone();
}
}
