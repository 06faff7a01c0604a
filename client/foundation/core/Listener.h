#pragma once

#include <memory>
#include <utility>

#include "engine/objects/Ref.h"

// Hears of events for somebody until it is told to stop, or goes. The signals may go before it.
class Listener {
public:
    template <class Signal, class Call>
    void Hear(Signal& signal, Call call) {
        if (!_life)
            _life = std::make_unique<Life>();
        signal.Add(*_life, std::move(call));
    }
    void Stop() { _life.reset(); }

private:
    struct Life : engine::Referable {};
    std::unique_ptr<Life> _life;
};
