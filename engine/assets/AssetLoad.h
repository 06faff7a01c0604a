#pragma once

#include <functional>
#include <memory>
#include <mutex>

#include "engine/assets/AssetTypes.h"

namespace engine {

class Workers;
struct Wait;

// An asset on its way: decoded by a worker, there in a later frame. Main thread only.
class AssetLoad : public std::enable_shared_from_this<AssetLoad> {
public:
    explicit AssetLoad(std::function<AnyAsset()> load) : _load(std::move(load)) {}
    static std::shared_ptr<AssetLoad> Start(Workers& workers, std::function<AnyAsset()> load);

    bool IsDone() const { return _isDone; }
    Wait Ended();  // co_await load->Ended();

    // Empty before it is done, and when the asset is missing or broken.
    AnyAsset Result() const { return _isDone ? _result : AnyAsset(); }

    // Does not wait for another frame; loads the asset here if no worker has begun with it.
    AnyAsset Finish();

private:
    void Decode();

    std::function<AnyAsset()> _load;
    std::once_flag _isDecoded;
    AnyAsset _result;
    bool _isDone = false;
};
}
