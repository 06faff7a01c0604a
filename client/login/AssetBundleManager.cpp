#include "login/AssetBundleManager.h"

#include "engine/app/Services.h"
#include "engine/assets/AssetLoad.h"
#include "engine/assets/Assets.h"
#include "engine/routines/Routine.h"
#include "engine/threads/Workers.h"

bool AssetBundleManager::RequestAsset(std::string_view assetPath, const engine::AssetType& type, Callback callback,
                                      bool immediately) {
    AssetBundleManager* manager = assetPath.empty() ? nullptr : Instance();
    if (!manager) {
        callback({});
        return false;
    }
    const auto load =
        engine::AssetLoad::Start(*engine::Services::Current().Workers,
                                 [path = std::string(assetPath), &type] { return engine::Assets::Load(path, type); });
    if (immediately)
        callback(load->Finish());
    else
        manager->StartRoutine(manager->Answer(load, std::move(callback)));
    return true;
}

engine::Routine AssetBundleManager::Answer(std::shared_ptr<engine::AssetLoad> load, Callback callback) {
    co_await load->Ended();
    callback(load->Result());
}
