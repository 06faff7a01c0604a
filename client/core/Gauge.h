#pragma once

#include <memory>
#include <vector>

// The value of a gauge at one moment of server time, in seconds.
struct GaugeNode {
    double Time = 0;
    float Value = 0;
};

// A quantity whose course over time the server decided in advance. Built once, then only read, and shared by whoever
// shows it: messages hold it as GaugePtr.
struct Gauge {
    float _max = 0;
    float _min = 0;
    std::shared_ptr<const Gauge> MaxGauge;
    std::shared_ptr<const Gauge> MinGauge;
    std::vector<GaugeNode> Determination;
};

// A gauge as messages hold it. A missing one is written as an empty gauge.
using GaugePtr = std::shared_ptr<const Gauge>;

// The same where a missing gauge is written as nil.
struct OptionalGaugePtr : GaugePtr {
    using GaugePtr::shared_ptr;
    OptionalGaugePtr() = default;
    OptionalGaugePtr(GaugePtr gauge) : GaugePtr(std::move(gauge)) {}
};
