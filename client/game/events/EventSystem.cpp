/*
 * Owns the calendars and carries their requests to the server. Each list of today's rewards
 * replaces all calendars, and the event menu is open only while there are some. Answers and timers
 * may arrive after such a replacement, so each call takes a weak pointer from LifeOf and skips its
 * callback when the calendar has gone. CalendarUpdated goes out after an answer either way.
 */
#include "events/EventSystem.h"

#include <algorithm>

#include "menus/MenuSystem.h"
#include "messages/progression/Attendance.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"

namespace Logic {

using MenuType = MenuSystem::MenuType;
using R7Network::Packet;

void EventSystem::OnCreate() {
    // The menu stays closed until the server has named at least one calendar.
    MenuSystem::Instance().EnableMenu(MenuType::Event, false, true);
    Connections::Frontend().On<Messages::TodayAttendanceRewards>(*this, &EventSystem::OnTodayAttendanceRewards);
}

void EventSystem::OnTodayAttendanceRewards(const Messages::TodayAttendanceRewards& message) {
    // The old objects end here unless somebody else still holds them, and with them the callbacks
    // of their open requests.
    _calendars.clear();
    for (const auto& [category, today] : message.Rewards)
        _calendars.push_back(std::make_shared<Calendar>(category, today));
    OnCalendarsUpdated();
}

void EventSystem::OnCalendarsUpdated() {
    MenuSystem::Instance().EnableMenu(MenuType::Event, !_calendars.empty(), true);
    CalendarUpdated();
}

std::weak_ptr<const Event::Calendar> EventSystem::LifeOf(const Calendar& calendar) const {
    // Compares addresses, so the calendar has to be one of _calendars. For another one the pointer
    // is empty and its callback would never run.
    const auto found = std::ranges::find(_calendars, &calendar, &std::shared_ptr<Calendar>::get);
    return found == _calendars.end() ? std::weak_ptr<const Calendar>() : *found;
}

Event::RewardState EventSystem::GetRewardState(CategoryType category, int index) const {
    // Without calendars nothing can be told, hence Invalid; a category that is missing among known
    // calendars gives None.
    if (_calendars.empty())
        return Event::RewardState::Invalid;
    const auto found = std::ranges::find(_calendars, category, [](const auto& calendar) { return calendar->Category; });
    return found == _calendars.end() ? Event::RewardState::None : (*found)->GetRewardState(index);
}

void EventSystem::RequestAttendanceRewards(const Calendar& calendar,
                                           std::function<void(const Messages::AttendanceRewards*)> callback) {
    const auto answer = [this, life = LifeOf(calendar),
                         callback = std::move(callback)](const Messages::AttendanceRewards* rewards) {
        if (life.lock())
            callback(rewards);
        // Comes after the callback, so that listeners already see the states which the answer has
        // changed.
        OnCalendarsUpdated();
    };
    // Both handlers share one answer: a reply of another type ends as null, which lets the
    // calendar clear its loading mark and ask again.
    Connections::Frontend()
        .Ask(Messages::GetAttendanceRewards{calendar.Category})
        .On<Messages::AttendanceRewards>(*this,
                                         [answer](const Messages::AttendanceRewards& rewards) { answer(&rewards); })
        .Rest(*this, [answer](const Packet&) { answer(nullptr); });
}

void EventSystem::TakeTodayAttendanceReward(const Calendar& calendar, int index, bool useMoney,
                                            std::function<void(bool)> callback) {
    Connections::Frontend()
        .Send(Messages::GiveAttendanceReward{calendar.Category, index, useMoney})
        .All(*this, [this, life = LifeOf(calendar), callback = std::move(callback)](const Packet& packet) {
            // Only an OK packet counts as done; any other reply reaches the calendar as false and
            // leaves its states alone.
            if (life.lock())
                callback(packet.Header.TypeCode == Messages::OK::TypeCode);
            OnCalendarsUpdated();
        });
}

void EventSystem::TakeAppendixReward(const Calendar& calendar, int index, std::function<void(bool)> callback) {
    Connections::Frontend()
        .Send(Messages::GiveAttendanceAppendix{calendar.Category, index})
        .All(*this, [this, life = LifeOf(calendar), callback = std::move(callback)](const Packet& packet) {
            if (life.lock())
                callback(packet.Header.TypeCode == Messages::OK::TypeCode);
            OnCalendarsUpdated();
        });
}

void EventSystem::CallLater(const Calendar& calendar, double seconds, std::function<void()> call) {
    // The timer is registered for the system, which outlives single calendars, so the calendar's
    // life is checked when it fires.
    Object().Owner().CallLater(*this, static_cast<float>(seconds), [life = LifeOf(calendar), call = std::move(call)] {
        if (life.lock())
            call();
    });
}
}
