#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Curve;
class PackReader;
class PackWriter;
}

struct Gauge;

// A gauge as messages and models hold it: shared, and never changed after it was built. A missing one is written as an
// empty gauge.
using GaugePtr = std::shared_ptr<const Gauge>;

// The same where a missing gauge is written as nil.
struct OptionalGaugePtr : GaugePtr {
    using GaugePtr::shared_ptr;
    OptionalGaugePtr() = default;
    OptionalGaugePtr(GaugePtr gauge) : GaugePtr(std::move(gauge)) {}
};

// The value of a gauge at one moment of server time, in seconds.
struct GaugeNode {
    double Time = 0;
    float Value = 0;

    friend bool operator==(const GaugeNode&, const GaugeNode&) = default;
};

// A quantity whose course over time the server decided in advance. Between two nodes the value changes evenly.
struct Gauge {
    using Nodes = std::vector<GaugeNode>;

    Gauge() = default;
    explicit Gauge(Nodes determination) : Determination(std::move(determination)) {}
    Gauge(float max, float min, Nodes determination) : _max(max), _min(min), Determination(std::move(determination)) {}
    Gauge(GaugePtr max, GaugePtr min, Nodes determination)
        : MaxGauge(std::move(max)), MinGauge(std::move(min)), Determination(std::move(determination)) {}
    Gauge(float max, GaugePtr min, Nodes determination)
        : _max(max), MinGauge(std::move(min)), Determination(std::move(determination)) {}
    Gauge(GaugePtr max, float min, Nodes determination)
        : _min(min), MaxGauge(std::move(max)), Determination(std::move(determination)) {}

    // How the text form rounds.
    enum class Type { Round = 0, Floor = 1, Ceil = 2 };

    // The game server's time now. The operations below that take no time mean this one.
    static double CurrentTime();

    float Get(double at) const;
    float Get() const { return Get(CurrentTime()); }
    float Velocity(double at) const;  // change of the value per second
    float Velocity() const { return Velocity(CurrentTime()); }
    void CurrentValueAndVelocity(double at, float& value, float& velocity) const;
    static void CurrentValueAndVelocity(std::span<const GaugeNode> nodes, double at, float& value, float& velocity);

    float Max(double at) const;
    float Max() const { return Max(CurrentTime()); }
    float Min(double at) const;
    float Min() const { return Min(CurrentTime()); }
    float RealMax() const;  // the fixed bound at the end of the chain of bounds
    float RealMin() const;

    // Where the value lies between the bounds: 0 at the lower one, 1 at the upper one.
    float Ratio(double at) const;
    float Ratio() const { return Ratio(CurrentTime()); }

    // The value at the end of the course; throws when there is none.
    float Goal() const;

    // The first time, after `at` if given, at which the course reaches `value`; 0 when it never does.
    double When(float value, std::optional<double> at = {}) const;
    static double When(std::span<const GaugeNode> nodes, float value, std::optional<double> at = {});

    // "15/100", or "15/80/120" while the upper bound itself has not reached its own.
    std::string ToString(Type type = Type::Floor) const;

    // The course from now on, in seconds and as a curve with corners at the nodes.
    static engine::Curve ToAnimationCurve(const Gauge& gauge);

    static void PackTo(const Gauge* gauge, engine::PackWriter& writer);
    static GaugePtr UnpackFrom(engine::PackReader& reader);

    float _max = 0;  // the bounds, unless they are gauges themselves
    float _min = 0;
    GaugePtr MaxGauge;
    GaugePtr MinGauge;
    Nodes Determination;  // in order of time
};
