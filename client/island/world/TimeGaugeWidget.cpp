/*
 * Moves a cursor along a bar on which the day is folded in two, so a spot between the ends stands
 * for two hours. OnFrame moves the cursor, while the split and the day part are set in OnEnable,
 * so changed day hours reach them at the next enabling.
 */
#include "world/TimeGaugeWidget.h"

#include <algorithm>
#include <cmath>

#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "world/TimeGauge.h"

REFLECT_COMPONENT(TimeGaugeWidget, engine::Component, FIELDS(_bgLine, _cursor, _split, _day), CALLS())

TimeGaugeWidget::Place TimeGaugeWidget::PlaceOf(float hour, float dayBegin, float nightBegin) {
    // With day from 6 to 21, mid-day is 13.5. Hour 21 gives 0.3125, so share 0.625; hour 6 gives
    // -0.3125, wrapped to 0.6875, so 1.375, which is 0.625 on the way back. Both meet the split at
    // 15/24.
    const float sinceMidDay = (hour - (dayBegin + nightBegin) / 2) / 24;
    const float share = 2 * (sinceMidDay - std::floor(sinceMidDay));
    return share <= 1 ? Place{share, false} : Place{2 - share, true};
}

void TimeGaugeWidget::OnEnable() {
    const float dayLength = static_cast<float>(TimeGauge::NightBegin() - TimeGauge::DayBegin()) / 24;
    PutAt(*_split, dayLength);
    if (_day)
        _day->SetWidth(static_cast<int>(std::lround(static_cast<float>(_bgLine->Width()) * dayLength)));
}

void TimeGaugeWidget::OnFrame() {
    const Place place = PlaceOf(TimeGauge::GetNormalizedTime() * 24, static_cast<float>(TimeGauge::DayBegin()),
                                static_cast<float>(TimeGauge::NightBegin()));
    PutAt(*_cursor, place.Share);
    _cursor->Place().SetLocalEulerAngles({0, 0, place.IsReturning ? 90 : -90});
}

void TimeGaugeWidget::PutAt(engine::SceneObject& marker, float share) const {
    const engine::Rect bar = _bgLine->LocalRect();
    marker.Place().SetLocalPosition(
        Utils::Extensions::WithX(marker.Place().LocalPosition(), bar.X + bar.Width * std::clamp(share, 0.0f, 1.0f)));
}
