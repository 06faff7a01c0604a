#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Widget;
}

// Shows the time of day on a bar. Its marker goes from mid-day at the left end to the middle of the night at the right
// one, and back.
class TimeGaugeWidget : public engine::Component {
public:
    // How far along the bar an hour is, and whether the marker is on its way back.
    struct Place {
        float Share = 0;
        bool IsReturning = false;
    };
    static Place PlaceOf(float hour, float dayBegin, float nightBegin);

    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(TimeGaugeWidget)

private:
    void PutAt(engine::SceneObject& marker, float share) const;

    engine::Ref<engine::ui::Widget> _bgLine;
    engine::Ref<engine::SceneObject> _cursor;
    engine::Ref<engine::SceneObject> _split;  // where day and night meet
    engine::Ref<engine::ui::Widget> _day;     // the part of the bar before that
};
