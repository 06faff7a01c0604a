/*
 * Computes a value that runs through timed nodes, so nothing has to be updated as time passes:
 * reading interpolates for the moment asked about. The bounds are fixed numbers or gauges with
 * courses of their own; they serve ratios and texts and don't clamp the value. When() goes the
 * other way, from a value to its time. The nodes are expected in ascending order of time, which
 * isn't checked here.
 */
#include "core/Gauge.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "core/Times.h"
#include "engine/math/Curve.h"
#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"

using engine::PackItem;
using engine::PackReader;
using engine::PackWriter;

namespace {
// The tolerance is a millionth of the larger number. Its tiny lower bound matters for 0 against 0,
// since the comparison is strict and 0 < 0 would fail.
bool IsNearly(float a, float b) {
    const float tolerance =
        std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
    return std::abs(a - b) < tolerance;
}

float Rounded(float value, Gauge::Type type) {
    switch (type) {
        case Gauge::Type::Round:
            // Under the default rounding mode halves go to the even number: 2.5 becomes 2, where
            // std::round in WholeNumber would make it 3.
            return std::nearbyint(value);
        case Gauge::Type::Floor:
            return std::floor(value);
        case Gauge::Type::Ceil:
            return std::ceil(value);
    }
    return value;
}

// Never "-0".
std::string WholeNumber(float value) {
    // -0.4 rounds to negative zero, and adding 0.0 turns that into a positive one.
    return engine::Fixed(std::round(static_cast<double>(value)) + 0.0, 0);
}

void PackBound(PackWriter& writer, const GaugePtr& gauge, float fixed) {
    if (gauge)
        Gauge::PackTo(gauge.get(), writer);
    else
        writer.Float(fixed);
}

// The counterpart of PackBound: an array can only be a nested gauge, anything else is read as the
// fixed number.
void UnpackBound(PackReader& reader, GaugePtr& gauge, float& fixed) {
    if (reader.Next() == PackItem::Array)
        gauge = Gauge::UnpackFrom(reader);
    else
        fixed = static_cast<float>(reader.Number());
}

// Returns the actual count, so that callers can skip elements beyond those they know.
std::size_t ArrayOfAtLeast(PackReader& reader, std::size_t expected) {
    const std::size_t count = reader.Array();
    if (count < expected)
        throw engine::PackError("a gauge has too few elements");
    return count;
}
}

double Gauge::CurrentTime() {
    return Times::ServerTime();
}

float Gauge::Get(double at) const {
    float value, velocity;
    CurrentValueAndVelocity(at, value, velocity);
    return value;
}

float Gauge::Velocity(double at) const {
    float value, velocity;
    CurrentValueAndVelocity(at, value, velocity);
    return velocity;
}

void Gauge::CurrentValueAndVelocity(double at, float& value, float& velocity) const {
    CurrentValueAndVelocity(Determination, at, value, velocity);
}

void Gauge::CurrentValueAndVelocity(std::span<const GaugeNode> nodes, double at, float& value, float& velocity) {
    velocity = 0;
    value = 0;
    if (nodes.empty())
        return;
    // The first node strictly later than `at`. Its predecessor is therefore not later, which keeps
    // the duration below above zero even if several nodes share one time; the last of those
    // counts.
    const auto next = std::ranges::find_if(nodes, [at](const GaugeNode& node) { return node.Time > at; });
    // Outside the course the value rests at the nearest end, with a velocity of 0.
    if (next == nodes.begin() || next == nodes.end()) {
        value = next == nodes.end() ? nodes.back().Value : next->Value;
        return;
    }
    const GaugeNode& from = next[-1];
    const GaugeNode& to = *next;
    const double duration = to.Time - from.Time;
    // From 0 at time 10 to 50 at time 20, time 14 gives 0 + 50 * 0.4 = 20, with a velocity of 5.
    // Times are subtracted as doubles before narrowing, since a float is too coarse for Unix
    // times.
    value = from.Value + (to.Value - from.Value) * static_cast<float>((at - from.Time) / duration);
    velocity = (to.Value - from.Value) / static_cast<float>(duration);
}

float Gauge::Max(double at) const {
    return MaxGauge ? MaxGauge->Get(at) : _max;
}
float Gauge::Min(double at) const {
    return MinGauge ? MinGauge->Get(at) : _min;
}
// Follows the chain of gauges down to the fixed number at its end, whatever the time.
float Gauge::RealMax() const {
    return MaxGauge ? MaxGauge->RealMax() : _max;
}
float Gauge::RealMin() const {
    return MinGauge ? MinGauge->RealMin() : _min;
}

float Gauge::Ratio(double at) const {
    const float max = Max(at);
    const float min = Min(at);
    // An empty range would divide by zero and gives 0, as does a maximum of 0. The result isn't
    // clamped: 150 between 0 and 100 gives 1.5.
    return max == 0 || max == min ? 0 : (Get(at) - min) / (max - min);
}

float Gauge::Goal() const {
    if (Determination.empty())
        throw std::out_of_range("a gauge without a course has no goal");
    return Determination.back().Value;
}

double Gauge::When(float value, std::optional<double> at) const {
    return When(Determination, value, at);
}

// The first time the course reaches `value`, and if `at` is given, the first one after it. 0 means
// that it doesn't happen.
double Gauge::When(std::span<const GaugeNode> nodes, float value, std::optional<double> at) {
    if (nodes.empty())
        return 0;
    // The loop below counts only the end of each stretch, so the very first node needs its own
    // check.
    if (IsNearly(nodes.front().Value, value) && (!at || nodes.front().Time > *at))
        return nodes.front().Time;
    for (std::size_t i = 1; i < nodes.size(); ++i) {
        const GaugeNode& a = nodes[i - 1];
        const GaugeNode& b = nodes[i];
        // The start is excluded and the end included, so a node's value is found once, by the
        // stretch that leads to it. Level stretches match neither case, which keeps the division
        // below from having a zero divisor.
        const bool rises = a.Value < value && value <= b.Value;
        const bool falls = a.Value > value && value >= b.Value;
        if (!rises && !falls)
            continue;
        const float fraction = (value - a.Value) / (b.Value - a.Value);
        // From 0 at time 10 to 50 at time 20, the value 20 has the fraction 0.4 and gives time 14.
        const double time = a.Time + (b.Time / 100 - a.Time / 100) * static_cast<double>(fraction) * 100;
        if (!at || time > *at)
            return time;
    }
    return 0;
}

std::string Gauge::ToString(Type type) const {
    // One moment for all parts of the text, so that value and bounds belong together.
    const double at = CurrentTime();
    const float max = Max(at);
    std::string text = WholeNumber(Rounded(Get(at), type));
    // With a maximum of 100, 74.6 rounded up reads "75/100"; without a real range the value stands
    // alone.
    if (!(Min(at) < max))
        return text;
    text += engine::Concat('/', WholeNumber(max));
    // When the maximum itself moves, the fixed number behind it follows as a third part.
    if (MaxGauge)
        text += engine::Concat('/', RealMax());
    return text;
}

engine::Curve Gauge::ToAnimationCurve(const Gauge& gauge) {
    const double now = CurrentTime();
    engine::Curve curve;
    for (const GaugeNode& node : gauge.Determination) {
        // Relative to now, so that the times are small enough for a float; nodes in the past come
        // out negative.
        engine::CurveKey key{.Time = static_cast<float>(node.Time - now), .Value = node.Value};
        if (!curve.Keys.empty()) {
            engine::CurveKey& before = curve.Keys.back();
            // Both ends of a stretch get the angle of the straight line between them, in radians.
            // The first key's incoming and the last key's outgoing tangent keep their defaults.
            before.OutTangent = key.InTangent = std::atan2(key.Value - before.Value, key.Time - before.Time);
        }
        curve.Keys.push_back(key);
    }
    return curve;
}

void Gauge::PackTo(const Gauge* gauge, PackWriter& writer) {
    writer.Array(3);
    // No gauge is written as bounds of 0 and an empty course, so it comes back as an empty gauge
    // and not as null.
    if (!gauge) {
        writer.Signed(0);
        writer.Signed(0);
        return writer.Array(0);
    }
    PackBound(writer, gauge->MaxGauge, gauge->_max);
    PackBound(writer, gauge->MinGauge, gauge->_min);
    writer.Array(gauge->Determination.size());
    for (const GaugeNode& node : gauge->Determination) {
        writer.Array(2);
        writer.Double(node.Time);
        writer.Float(node.Value);
    }
}

GaugePtr Gauge::UnpackFrom(PackReader& reader) {
    const PackReader::Level level(reader);
    auto gauge = std::make_shared<Gauge>();
    const std::size_t elements = ArrayOfAtLeast(reader, 3);
    // The order must match PackTo: maximum, minimum, course.
    UnpackBound(reader, gauge->MaxGauge, gauge->_max);
    UnpackBound(reader, gauge->MinGauge, gauge->_min);
    gauge->Determination.resize(reader.Array());
    for (GaugeNode& node : gauge->Determination) {
        const std::size_t parts = ArrayOfAtLeast(reader, 2);
        node.Time = reader.Number();
        node.Value = static_cast<float>(reader.Number());
        // Further elements are passed over, here and after the course, so that longer arrays can
        // still be read.
        reader.Skip(parts - 2);
    }
    reader.Skip(elements - 3);
    return gauge;
}
