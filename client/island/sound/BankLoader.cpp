#include "sound/BankLoader.h"

#include "engine/sound/SoundEngine.h"

void AssetBundleBankLoader::AddCallback(std::function<void()> callback) {
    if (!callback)
        return;
    if (IsLoaded())
        callback();
    else if (!_wasLoaded)
        _callback.push_back(std::move(callback));
}

bool AssetBundleBankLoader::Load(const std::string& binaryData) {
    _wasLoaded = true;
    _bank = engine::SoundEngine::Current().LoadBank(binaryData);
    const auto callbacks = std::exchange(_callback, {});
    if (!IsLoaded())
        return false;
    for (const auto& callback : callbacks)
        callback();
    return true;
}

void AssetBundleBankLoader::Unload() {
    if (_bank)
        engine::SoundEngine::Current().UnloadBank(std::exchange(_bank, 0));
}
