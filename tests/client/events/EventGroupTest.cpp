/*
 * Sends the attendance rewards twice to an open screen and expects the widget to show the first
 * calendar of the current list each time, so it must not hold on to a calendar from the message
 * before.
 */
#include "events/EventGroup.h"

#include "events/CalendarWidget.h"
#include "events/EventSystem.h"
#include "messages/progression/Attendance.h"
#include "net/Connections.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"

namespace {

TEST_F(OnTheIsland, AnOpenCalendarWorksOnWhenTheServerSendsThemAnew) {
    const auto* screen = UIManager::Open<UI::EventGroup>();
    const auto& calendars = Logic::EventSystem::Instance().Calendars();
    Messages::TodayAttendanceRewards message;
    message.Rewards.Add(Shared::Attendance::CategoryType::Monthly, {.RewardNumber = 1});
    for (int i = 0; i < 2; ++i) {
        Connections::Frontend().Handle(message);
        EXPECT_EQ(screen->Object().GetInChildren<UI::CalendarWidget>()->Shown(), calendars.front());
    }
}
}
