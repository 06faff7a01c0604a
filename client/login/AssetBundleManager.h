#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/assets/AssetTypes.h"

namespace engine {
class AssetLoad;
}

// Brings assets to whoever asks for them by path, as soon as they are loaded.
class AssetBundleManager : public KSingleton<AssetBundleManager> {
public:
    // `callback` hears null when there is no such asset. False when that is known at once.
    template <class T>
    static bool RequestAsset(std::string_view assetPath, std::function<void(std::shared_ptr<T>)> callback,
                             bool immediately = false) {
        return RequestAsset(
            assetPath, engine::AssetTypeOf<T>(),
            [callback = std::move(callback)](const engine::AnyAsset& asset) { callback(asset.As<T>()); }, immediately);
    }

    static bool Contains(std::string_view assetPath);
    static void UnloadAsset(std::string_view assetPath);  // once nobody needs it any more

    void ClearRequests();  // whoever waits hears null
    void ClearAll();       // nobody hears anything any more

protected:
    bool CheckDontDestroyOnLoad() override { return true; }

private:
    using Callback = std::function<void(const engine::AnyAsset&)>;
    static bool RequestAsset(std::string_view assetPath, const engine::AssetType& type, Callback callback,
                             bool immediately);
    engine::Routine Answer(std::shared_ptr<engine::AssetLoad> load, std::shared_ptr<const Callback> request);

    std::vector<std::shared_ptr<const Callback>> _requests;  // oldest first
};
