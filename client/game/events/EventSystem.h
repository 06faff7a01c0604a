#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "events/Calendar.h"

namespace Messages {
struct TodayAttendanceRewards;
}

namespace Logic {

// The calendars that are open for the player now, and what he asks of them.
class EventSystem : public GameSystem<EventSystem> {
public:
    using Calendar = Event::Calendar;
    using CategoryType = Shared::Attendance::CategoryType;

    engine::Signal<> CalendarUpdated;  // also after each answer of the server

    const std::vector<std::shared_ptr<Calendar>>& Calendars() const { return _calendars; }
    Event::RewardState GetRewardState(CategoryType category, int index) const;

    // For the calendars. The callbacks end with them.
    void RequestAttendanceRewards(const Calendar& calendar,
                                  std::function<void(const Messages::AttendanceRewards*)> callback);  // null on failure
    void TakeTodayAttendanceReward(const Calendar& calendar, int index, bool useMoney,
                                   std::function<void(bool)> callback);
    void TakeAppendixReward(const Calendar& calendar, int index, std::function<void(bool)> callback);
    void CallLater(const Calendar& calendar, double seconds, std::function<void()> call);

    void OnCreate() override;

private:
    void OnTodayAttendanceRewards(const Messages::TodayAttendanceRewards& message);
    void OnCalendarsUpdated();
    std::weak_ptr<const Calendar> LifeOf(const Calendar& calendar) const;

    std::vector<std::shared_ptr<Calendar>> _calendars;
};
}
