/*
 * Labels a timer gauge with the time left until closing, by formatting the remaining ticks into a
 * translated sentence.
 */
#include "buildings/CraterProgressGauge.h"

#include "engine/objects/ReflectComponent.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"

using L10N::T;

REFLECT_COMPONENT(CraterProgressGauge, TimerProgressGauge, FIELDS(), CALLS())

std::string CraterProgressGauge::GetLabelText(int remainTick) const {
    return T::_("{0} 후 닫힘", L10N::TimedeltaFormatter::FormatTimedelta(remainTick, 2, "sec"));
}
