/*
 * Loads one sound bank from the engine's assets, out of the folder for the running platform, when
 * the component is created, and unloads it when the component is destroyed; a missing file is
 * logged.
 */
#include "sound/SceneSoundBank.h"

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/sound/SoundEngine.h"
#include "engine/text/Concat.h"
#include "sound/SoundBanksLoader.h"

REFLECT_COMPONENT(SceneSoundBank, engine::Component, FIELDS(_bank), CALLS())

void SceneSoundBank::OnCreate() {
    const std::string path = engine::Concat("SoundBanks/", SoundBanksLoader::GetTargetFolder(), '/', _bank, ".bytes");
    if (const auto bytes = engine::Assets::Load<std::string>(path))
        _id = engine::SoundEngine::Current().LoadBank(*bytes);
    else
        engine::Log::Error(engine::Concat("The sound bank ", path, " is missing"));
}

void SceneSoundBank::OnDestroy() {
    engine::SoundEngine::Current().UnloadBank(_id);
}
