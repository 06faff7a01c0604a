#pragma once

#include "engine/events/Signal.h"
#include "events/Calendar.h"

namespace engine::ui {
class Label;
class Widget;
}
class AnimationWidget;
class GiftWidget;
class GlitteringDots;

namespace UI {

// A day of a calendar, or one of the gifts to choose from in the end.
class CalendarNodeWidget : public engine::Component {
public:
    engine::Signal<const Logic::Event::CalenderReward&> Clicked;

    void Set(const Logic::Event::CalenderReward& reward, bool isDay, bool isHighlighted = false);

    void OnCreate() override;

    REFLECTED_COMPONENT(CalendarNodeWidget)

private:
    engine::Ref<GiftWidget> _gift;
    engine::Ref<engine::ui::Label> _attendanceDateLabel;
    engine::Ref<engine::SceneObject> _emBackground;  // of rare gifts
    engine::Ref<GlitteringDots> _readyEffectObject;
    engine::Ref<AnimationWidget> _completedEffecObject;
    engine::Ref<engine::SceneObject> _restorableMarker;
    Logic::Event::CalenderReward _reward;
};
}
