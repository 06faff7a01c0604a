#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "player/appearance/PortraitBuilder.h"

class ScreenAreaMask;

namespace UI::Alarm {

class AlarmWidget;

// News that the player may want to act on: cards that pile up, the newest at the bottom. The pile keeps clear of
// buttons.
class Alarm : public engine::Component {
public:
    struct AlarmStruct {
        std::string Text;
        std::string Icon;
        std::optional<PortraitBuilder::Argument> Portrait;  // in place of the icon
        float Duration = 0;                                 // seconds
        std::function<void()> ViewmoreAction;               // after a tap; none when there is no more to see
    };
    void ShowAlarm(AlarmStruct alarm);
    void ClearAlarms();  // those that wait still come

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Alarm)

private:
    std::optional<engine::Vec2> Home() const;  // where the pile would stand if nothing else did
    void Settle();
    void PutAway();  // until there is time for news
    void SetSeen(bool isSeen);
    void TellLater();
    void Show(const AlarmStruct& alarm);
    AlarmWidget* GetAlarmWidget();
    void UpdatePosition();
    engine::Vec3 GetPosition(int index) const;

    engine::Ref<AlarmWidget> _baseAlarmWidget;
    engine::Ref<ScreenAreaMask> _room;  // of the whole pile
    int _margin = 10;
    bool _isCrowded = false;  // until all is told

    std::vector<AlarmWidget*> _alarmWidgets;  // on screen, the newest first
    std::map<const AlarmWidget*, AlarmStruct> _told;
    std::vector<AlarmWidget*> _alarmWidgetPool;
    std::deque<AlarmStruct> _alarmQueue;
};
}
