/*
 * Loads one bank from its bytes into the sound engine, holds its id until Unload, and lets
 * callbacks wait until the first attempt is over, whether it worked or not.
 */
#include "sound/BankLoader.h"

#include "engine/log/Guarded.h"
#include "engine/sound/SoundEngine.h"

void AssetBundleBankLoader::AddCallback(std::function<void()> callback) {
    if (!callback)
        return;
    if (_wasLoaded)
        callback();
    else
        _callback.push_back(std::move(callback));
}

bool AssetBundleBankLoader::Load(const std::string& binaryData) {
    // Set before the callbacks run, so that one added by a callback is called at once instead of
    // waiting in the list.
    _wasLoaded = true;
    _bank = engine::SoundEngine::Current().LoadBank(binaryData);
    engine::CallAll(std::exchange(_callback, {}));
    return IsLoaded();
}

void AssetBundleBankLoader::Unload() {
    if (_bank)
        engine::SoundEngine::Current().UnloadBank(std::exchange(_bank, 0));
}
