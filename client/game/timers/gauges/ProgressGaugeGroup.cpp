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
    const auto isOfKind = [&kind](const auto& gauge) { return &gauge->Class() == &kind; };
    const auto resting = std::ranges::find_if(_gaugePool, isOfKind);
    if (resting != _gaugePool.end()) {
        ProgressGauge* gauge = *resting;
        _gaugePool.erase(resting);
        gauge->Object().SetActive(true);
        return gauge;
    }
    const auto pattern = std::ranges::find_if(_progressGaugeBase, isOfKind);
    if (pattern == _progressGaugeBase.end())
        return nullptr;
    auto* gauge = engine::Clone((*pattern)->Object(), (*pattern)->Object().Parent()).Get<ProgressGauge>();
    gauge->Ended.Add(*this, [this](ProgressGauge& ended) {
        _gaugePool.emplace_back(&ended);
        ended.Object().SetActive(false);
    });
    gauge->Object().SetActive(true);
    return gauge;
}
