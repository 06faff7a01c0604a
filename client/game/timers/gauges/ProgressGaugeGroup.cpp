/*
 * Lends out gauges by kind and takes them back when they end. OnCreate switches off the gauges in
 * the layout and keeps them as patterns; GetGauge takes a resting copy or clones a pattern, and
 * AddGauge listens for Ended to return the copy to the pool.
 */
#include "timers/gauges/ProgressGaugeGroup.h"

#include <algorithm>

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ProgressGaugeGroup, UIBase, FIELDS(), CALLS())

void ProgressGaugeGroup::OnCreate() {
    for (ProgressGauge* gauge : Object().GetAllInChildren<ProgressGauge>(true)) {
        gauge->Object().SetActive(false);
        _progressGaugeBase.emplace_back(gauge);
    }
}

ProgressGauge* ProgressGaugeGroup::GetGauge(const engine::ComponentClass& kind) {
    // The class must match exactly, a subclass does not count; the static_cast in Play relies on
    // this.
    const auto isOfKind = [&kind](const auto& gauge) { return &gauge->Class() == &kind; };
    ProgressGauge* gauge = nullptr;
    if (const auto resting = std::ranges::find_if(_gaugePool, isOfKind); resting != _gaugePool.end()) {
        gauge = *resting;
        _gaugePool.erase(resting);
    } else if (const auto pattern = std::ranges::find_if(_progressGaugeBase, isOfKind);
               pattern != _progressGaugeBase.end()) {
        gauge = engine::Clone((*pattern)->Object(), (*pattern)->Object().Parent()).Get<ProgressGauge>();
        gauge->IsPooledGauge = true;
    }
    if (gauge) {
        AddGauge(*gauge);
        gauge->Object().SetActive(true);
    }
    return gauge;
}

void ProgressGaugeGroup::AddGauge(ProgressGauge& gauge) {
    if (std::ranges::find(_progressGauges, &gauge, &engine::Ref<ProgressGauge>::Get) != _progressGauges.end())
        return;
    _progressGauges.emplace_back(&gauge);
    // A pooled gauge still has the handler of its last run. This drops foreign handlers too, so
    // others must add theirs afterwards.
    gauge.Ended.Clear();
    gauge.Ended.Add(*this, [this](ProgressGauge& ended) {
        std::erase(_progressGauges, engine::Ref<ProgressGauge>(&ended));
        if (!ended.IsPooledGauge)
            return;
        _gaugePool.emplace_back(&ended);
        ended.Object().SetActive(false);
    });
}
