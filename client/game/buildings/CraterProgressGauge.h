#pragma once

#include "timers/TimerProgressGauge.h"

// Over a crack: how long it stays open.
class CraterProgressGauge : public TimerProgressGauge {
public:
    REFLECTED_COMPONENT(CraterProgressGauge)

protected:
    std::string GetLabelText(int remainTick) const override;
};
