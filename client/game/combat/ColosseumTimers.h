#pragma once

#include <functional>
#include <map>
#include <string>

#include "net/ReplyMessageHandlerRegistrar.h"
#include "timers/TimerSystem.h"

namespace Messages {
struct ColosseumReplyUpdated;
}

// Shows how long it takes until something that was asked of the game server happens. Its reply tells when that is;
// until then a guess runs.
class ColosseumTimers {
public:
    // `Gauge` is the kind of gauge, which floats over `target`; null for none.
    template <class Gauge>
    static Gauge* Play(const std::string& requestKey, const R7Network::ReplyMessageHandlerRegistrar& request,
                       engine::SceneObject* target, const engine::Vec3& offset = engine::Vec3(0),
                       std::function<void()> onReply = {}) {
        const TimerData::TimerPtr timer = Start(requestKey, request, std::move(onReply));
        Gauge* gauge = timer && target ? TimerSystem::Play<Gauge>(timer) : nullptr;
        if (gauge)
            gauge->SetTarget(target, offset);
        return gauge;
    }
    static void ClearAll();  // something else has begun
    static void OnReplyUpdated(const Messages::ColosseumReplyUpdated& message);

private:
    static TimerData::TimerPtr Start(const std::string& requestKey,
                                     const R7Network::ReplyMessageHandlerRegistrar& request,
                                     std::function<void()> onReply);

    static inline std::map<std::string, TimerData::TimerPtr> _timers;  // by the key of the request
};
