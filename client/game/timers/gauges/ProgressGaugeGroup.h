#pragma once

#include <vector>

#include "timers/gauges/ProgressGauge.h"
#include "ui/UIBase.h"

// The gauges over things in the world. The layout has one pattern of each kind; its copies are used again.
class ProgressGaugeGroup : public UIBase {
public:
    // Null when there is no gauge of that kind.
    template <class T>
    T* Play(const TimerData::TimerPtr& timer) {
        auto* gauge = static_cast<T*>(GetGauge(engine::ClassOf<T>));
        if (gauge)
            gauge->Play(timer);
        return gauge;
    }

    // Looks after a gauge, also one that lies elsewhere, until it ends. Its own go to rest then.
    void AddGauge(ProgressGauge& gauge);

    void OnCreate() override;

    REFLECTED_COMPONENT(ProgressGaugeGroup)

private:
    ProgressGauge* GetGauge(const engine::ComponentClass& kind);

    std::vector<engine::Ref<ProgressGauge>> _progressGaugeBase;
    std::vector<engine::Ref<ProgressGauge>> _progressGauges;  // those that run
    std::vector<engine::Ref<ProgressGauge>> _gaugePool;       // those that rest
};
