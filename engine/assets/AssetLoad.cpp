#include "engine/assets/AssetLoad.h"

#include "engine/routines/Routine.h"
#include "engine/threads/MainThread.h"
#include "engine/threads/Workers.h"

namespace engine {

std::shared_ptr<AssetLoad> AssetLoad::Start(Workers& workers, std::function<AnyAsset()> load) {
    auto started = std::make_shared<AssetLoad>(std::move(load));
    workers.Run([load = started]() mutable {
        load->Decode();
        // The worker keeps no share of anything: what nobody wants any more has to go on the main thread.
        MainThread::Post([load = std::move(load)] {
            load->_isDone = true;
            load->_load = nullptr;
        });
    });
    return started;
}

void AssetLoad::Decode() {
    std::call_once(_isDecoded, [this] { _result = _load(); });
}

AnyAsset AssetLoad::Finish() {
    Decode();
    _isDone = true;
    return _result;
}

Wait AssetLoad::Ended() {
    return Until([load = shared_from_this()] { return load->IsDone(); });
}
}
