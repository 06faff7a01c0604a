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
        _events[ToLowerAscii(name)] = std::move(event);
    }
}

void SoundBank::ReadClips(const SoundNode& node, ZipArchive& archive) {
    if (!node.Play.empty() && !_clips.contains(node.Play)) {
        const auto decode = [name = node.Play, file = archive.Read(node.Play + ".ogg")]() -> AnyAsset {
            try {
                return std::make_shared<SoundClip>(SoundClip::Read(file));
            } catch (const std::exception& error) {
                Log::Error(Concat("The recording \"", name, "\" is broken: ", std::string_view(error.what())));
                return {};
            }
        };
        _clips[node.Play] = AssetLoad::Start(*Services::Current().Workers, decode);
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
    return _clips.at(name)->Finish().As<SoundClip>();
}
}
