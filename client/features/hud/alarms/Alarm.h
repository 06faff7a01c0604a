#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace UI::Alarm {

class AlarmWidget;

// News that the player may want to act on: cards that pile up, the newest at the bottom.
class Alarm : public engine::Component {
public:
    // A tap on the card does `viewMoreAction`, if there is one.
    void ShowAlarm(std::string_view text, std::string_view icon, float duration, std::function<void()> viewMoreAction);
    void ClearAlarms();  // those that wait still come

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Alarm)

private:
    struct AlarmStruct {
        std::string Text;
        std::string Icon;
        float Duration = 0;
        std::function<void()> ViewmoreAction;
    };
    void Show(const AlarmStruct& alarm);
    AlarmWidget* GetAlarmWidget();
    void UpdatePosition();
    engine::Vec3 GetPosition(int index) const;

    engine::Ref<AlarmWidget> _baseAlarmWidget;
    int _margin = 10;

    std::vector<AlarmWidget*> _alarmWidgets;  // on screen, the newest first
    std::vector<AlarmWidget*> _alarmWidgetPool;
    std::deque<AlarmStruct> _alarmQueue;
};
}
