#pragma once

#include <functional>
#include <vector>

#include "core/Gauge.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

// Draws a gauge as a bar that moves on its own, since the server says in advance how the value will run. A second bar
// shows an upper bound that moves as well. What is lost stays visible for a moment.
class HyperGaugeViewer : public engine::Component {
public:
    std::function<int(float)> ToIntFunction;  // how the label rounds; down unless it is set

    // Null empties the bar. A smooth change glides to where the new gauge will be.
    void Set(const GaugePtr& gauge, bool smooth, float gaugeScale = 1);
    void RemoveTrail();  // for another target: nothing slides there from the old one

    void OnFrame() override;

    REFLECTED_COMPONENT(HyperGaugeViewer)

private:
    struct Bar {
        engine::ui::Sprite* Upper;
        engine::ui::Sprite* Trail;
        float& TrailRatio;
    };
    static void SetSmooth(Gauge::Nodes& nodes, const Gauge* gauge, float seconds);
    void Draw(const Bar& bar, float ratio) const;
    void DrawPart(engine::ui::Sprite& sprite, float ratio) const;
    void DrawLabel(float current);
    void DrawArrows(float velocity);

    engine::Ref<engine::ui::Widget> _background;  // as wide as a full bar
    engine::Ref<engine::ui::Sprite> _mainUpper;
    engine::Ref<engine::ui::Sprite> _mainTrailSprite;
    engine::Ref<engine::ui::Sprite> _subUpper;
    engine::Ref<engine::ui::Sprite> _subTrailSprite;
    engine::Ref<engine::ui::Label> _label;
    std::vector<engine::Color> _labelColors;  // for each share up to that of _labelColorRatios, and one for more
    std::vector<float> _labelColorRatios;
    std::vector<engine::Ref<engine::ui::Sprite>> _velocityArrows;  // the faster, the more of them
    std::vector<float> _velocityPoints;
    float _smoothPeriod = 0;

    Gauge::Nodes _current;
    Gauge::Nodes _max;  // empty for a fixed bound
    float _realMax = 0;
    float _gaugeScale = 1;
    float _mainTrailRatio = 0;
    float _subTrailRatio = 0;
    int _lastGaugeCur = -1;
    int _lastGaugeMax = -1;
};
