/*
 * Loads assets through the workers and hands them to callbacks. A request that may wait is listed
 * in _requests, and the routine Answer calls back after the load, provided that the request is
 * still listed. Taking a request off the list is therefore enough to keep a late load from
 * answering it.
 */
#include "login/AssetBundleManager.h"

#include <utility>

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
    // The path is copied because the caller's view may end before the load does. The type is held
    // by reference, so it must outlive the load.
    const auto load =
        engine::AssetLoad::Start(*engine::Services::Current().Workers,
                                 [path = std::string(assetPath), &type] { return engine::Assets::Load(path, type); });
    // The callback runs before this returns, so the request is never listed and ClearRequests
    // can't reach it.
    if (immediately) {
        callback(load->Finish());
        return true;
    }
    const auto request = std::make_shared<const Callback>(std::move(callback));
    manager->_requests.push_back(request);
    manager->StartRoutine(manager->Answer(load, request));
    return true;
}

engine::Routine AssetBundleManager::Answer(std::shared_ptr<engine::AssetLoad> load,
                                           std::shared_ptr<const Callback> request) {
    co_await load->Ended();
    // Compares pointers, so two requests for the same path stay apart. The entry is erased before
    // the call, so a callback that clears the requests doesn't get a second answer.
    if (std::erase(_requests, request) > 0)
        (*request)(load->Result());
}

bool AssetBundleManager::Contains(std::string_view assetPath) {
    return engine::Assets::Load<std::string>(assetPath) != nullptr;
}

void AssetBundleManager::UnloadAsset(std::string_view) {
    engine::Assets::DropUnused();
}

void AssetBundleManager::ClearRequests() {
    // The list is taken away first, so callbacks may ask for new assets without disturbing this
    // loop. The newest request hears first.
    const auto requests = std::exchange(_requests, {});
    for (auto request = requests.rbegin(); request != requests.rend(); ++request)
        (**request)({});
}

void AssetBundleManager::ClearAll() {
    _requests.clear();
    StopAllRoutines();
}
