/*
 * Keeps its own copy of a gauge's nodes and evaluates them against the gauge clock in each frame,
 * so the bar moves without further calls. Set replaces the nodes, for a smooth change with a
 * bridge from the shown value to the new course. OnFrame then derives bars, trails, label and
 * arrows from them. Empty nodes mean there is no gauge, or for the second bar no moving bound.
 */
#include "hud/gauges/HyperGaugeViewer.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"
#include "ui/UIManager.h"

using engine::Concat;

REFLECT_COMPONENT(HyperGaugeViewer, engine::Component,
                  FIELDS(_background, _mainUpper, _mainTrailSprite, _subUpper, _subTrailSprite, _label, _labelColors,
                         _labelColorRatios, _velocityArrows, _velocityPoints, _smoothPeriod),
                  CALLS())

void HyperGaugeViewer::Set(const GaugePtr& gauge, bool smooth, float gaugeScale) {
    const float period = smooth ? _smoothPeriod : 0;
    SetSmooth(_current, gauge.get(), period);
    SetSmooth(_max, gauge ? gauge->MaxGauge.get() : nullptr, period);
    _realMax = gauge ? gauge->RealMax() : 0;
    _gaugeScale = gaugeScale;
    if (_mainUpper)
        _mainUpper->Object().SetActive(!_current.empty());
    for (engine::ui::Sprite* part : {_subUpper.Get(), _subTrailSprite.Get()})
        if (part)
            part->Object().SetActive(!_max.empty());
    for (const auto& arrow : _velocityArrows)
        arrow->Object().SetActive(!_current.empty());
    // Draws at once, so the new gauge doesn't wait for the next frame.
    OnFrame();
}

// From what the bar shows to where the gauge will be then; from there on it follows the gauge.
void HyperGaugeViewer::SetSmooth(Gauge::Nodes& nodes, const Gauge* gauge, float seconds) {
    if (!gauge) {
        nodes.clear();
        return;
    }
    const double now = Gauge::CurrentTime();
    float shown = 0;
    float velocity = 0;
    // The old nodes have to be read before they are replaced below, or the starting point of the
    // glide is lost.
    Gauge::CurrentValueAndVelocity(nodes, now, shown, velocity);
    // With no nodes before, there is nothing to glide from and the new gauge shows directly.
    const bool glides = seconds > 0 && !nodes.empty();
    nodes = gauge->Determination;
    if (!glides)
        return;
    // Showing 30 at time 100, with a gauge that will be at 50 after 0.5 seconds, this adds (100,
    // 30) and (100.5, 50). Each goes behind nodes of equal time, which keeps the list sorted.
    for (const GaugeNode& node : {GaugeNode{now, shown}, GaugeNode{now + seconds, gauge->Get(now + seconds)}})
        nodes.insert(std::ranges::upper_bound(nodes, node.Time, {}, &GaugeNode::Time), node);
    // What lies between the two would make the bar jump.
    std::erase_if(nodes, [&](const GaugeNode& node) { return node.Time > now && node.Time < now + seconds; });
}

void HyperGaugeViewer::OnFrame() {
    if (_current.empty() || !_background)
        return;
    const double now = Gauge::CurrentTime();
    float current = 0, velocity = 0, max = 0, maxVelocity = 0;
    Gauge::CurrentValueAndVelocity(_current, now, current, velocity);
    Gauge::CurrentValueAndVelocity(_max, now, max, maxVelocity);
    // Both bars are measured against the same maximum, so their lengths can be compared. Without a
    // positive maximum they are empty.
    const auto ratio = [this](float value) { return _realMax > 0 ? std::clamp(value / _realMax, 0.0f, 1.0f) : 0; };
    Draw({_mainUpper, _mainTrailSprite, _mainTrailRatio}, ratio(current));
    if (!_max.empty())
        Draw({_subUpper, _subTrailSprite, _subTrailRatio}, ratio(max));
    DrawLabel(current);
    // Where the bound moves, the arrows show its speed instead of the value's.
    DrawArrows(_max.empty() ? velocity : maxVelocity);
}

void HyperGaugeViewer::Draw(const Bar& bar, float ratio) const {
    constexpr float TrailSpeed = 0.2f;  // shares of the full width a second
    if (bar.Upper)
        DrawPart(*bar.Upper, ratio);
    // Falling from 0.8 to 0.5, the trail needs 1.5 seconds to follow; on a rise it is lifted along
    // at once. TrailRatio refers to the viewer's own field, so the result lasts until the next
    // frame.
    bar.TrailRatio = std::max(bar.TrailRatio - engine::Time::Delta * TrailSpeed, ratio);
    if (bar.Trail)
        DrawPart(*bar.Trail, bar.TrailRatio);
}

void HyperGaugeViewer::DrawPart(engine::ui::Sprite& sprite, float ratio) const {
    const int width = static_cast<int>(static_cast<float>(_background->Width()) * ratio);
    sprite.SetVisible(width >= 1);
    if (width >= 1 && width != sprite.Width())
        sprite.SetWidth(width);
}

void HyperGaugeViewer::RemoveTrail() {
    // Drawing raises a trail to at least its bar's share, so from 0 it ends level with the bar.
    _mainTrailRatio = _subTrailRatio = 0;
    OnFrame();
}

void HyperGaugeViewer::DrawLabel(float current) {
    if (!_label)
        return;
    const auto toInt = [this](float value) {
        const float scaled = value * _gaugeScale;
        // The scale comes before the rounding, so a custom function gets the scaled value.
        return ToIntFunction ? ToIntFunction(scaled) : static_cast<int>(std::floor(scaled));
    };
    const int now = toInt(current);
    const int max = toInt(_realMax);
    // The value may move in each frame, but the text is rebuilt only when one of its whole numbers
    // changes.
    if (now == _lastGaugeCur && max == _lastGaugeMax)
        return;
    _lastGaugeCur = now;
    _lastGaugeMax = max;
    std::size_t band = 0;
    // With ratios 0.3 and 0.6, a share of 0.3 stays in band 0, 0.5 falls into band 1 and 0.9 into
    // band 2, which needs a third colour. A band without a colour leaves the number plain.
    while (band < _labelColorRatios.size() && _realMax > 0 && current / _realMax > _labelColorRatios[band])
        ++band;
    const std::string value =
        band < _labelColors.size() ? Concat(UIManager::ColorBBCode(_labelColors[band]), now, "[-]") : Concat(now);
    _label->SetText(Concat(value, " [b7b7b7]/[-] ", max));
}

void HyperGaugeViewer::DrawArrows(float velocity) {
    const float sign = velocity < 0 ? -1.0f : 1.0f;
    for (std::size_t i = 0; i < _velocityArrows.size() && i < _velocityPoints.size(); ++i) {
        // Each arrow has its own threshold: with points 1 and 5, a velocity of -3 shows only the
        // first, mirrored by the negative scale. Arrows without a point are left alone.
        _velocityArrows[i]->SetVisible(std::abs(velocity) > _velocityPoints[i]);
        _velocityArrows[i]->Place().SetLocalScale({sign, 1, 1});
    }
}
