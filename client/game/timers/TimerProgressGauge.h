#pragma once

#include <string>

#include "timers/gauges/ProgressGauge.h"

namespace engine::ui {
class Label;
class Sprite;
}

// A clock that runs down, with the time that is left: for farms and buildings.
class TimerProgressGauge : public ProgressGauge {
public:
    REFLECTED_COMPONENT(TimerProgressGauge)

protected:
    void InitGauge() override;
    void DrawGauge(float ratio) override;
    bool EndedGauge(float seconds) override;
    virtual std::string GetLabelText(int remainTick) const;

private:
    engine::Ref<engine::ui::Sprite> _upperSprite;
    engine::Ref<engine::SceneObject> _tickArrow;
    engine::Ref<engine::ui::Label> _timeLabel;
    int _prevRemainTick = -1;
};

// The same for what began before the client learned of it.
class UnknownSinceProgressGauge : public TimerProgressGauge {
public:
    REFLECTED_COMPONENT(UnknownSinceProgressGauge)
};
