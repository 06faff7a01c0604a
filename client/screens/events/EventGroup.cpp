/*
 * Shows the event calendars one at a time, with a tab for each, and counts those whose reward for
 * today is still to be taken. EventSystem owns the list, and tabs, selection and count are derived
 * from it by index, so a tab index is also an index into Calendars(). Opening the window rebuilds
 * the tabs and selects one, which hands that calendar to the CalendarWidget. A CalendarUpdated
 * signal always renews the count, but rebuilds the tabs only when the list has been replaced.
 */
#include "events/EventGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "events/CalendarWidget.h"
#include "events/EventSystem.h"
#include "uikit/IconTabList.h"

using Logic::EventSystem;

namespace UI {

REFLECT_COMPONENT(EventGroup, UIBase, FIELDS((_tabList, Required), _calendarWidget), CALLS())

void EventGroup::OnFirstFrame() {
    _tabList->Clicked.Add(*this, [this](int index) {
        if (index != _selectedTab)
            SelectTab(index);
    });
    OnOpenSucceed.Add(*this, [this] {
        RefreshTabs();
        SelectTab(_selectedTab);
    });
    EventSystem::Instance().CalendarUpdated.Add(*this, [this] {
        OnCalendarUpdate();
        const auto& calendars = EventSystem::Instance().Calendars();
        // Calendars are compared by pointer: while the one on show is still in the list, the tabs
        // still stand and the new count is enough.
        const bool isShown = std::ranges::count(calendars, _calendarWidget->Shown()) > 0;
        if (!IsOpened() || isShown)
            return;
        RefreshTabs();  // the server has sent them anew
        SelectTab(_selectedTab);
    });
    OnCalendarUpdate();
}

void EventGroup::OnCalendarUpdate() {
    const auto& calendars = EventSystem::Instance().Calendars();
    // The list may have shrunk: with 2 calendars a _selectedTab of 4 becomes 1. With none, the max
    // turns -1 into 0, as clamp needs an upper bound that is not below the lower.
    _selectedTab = std::clamp(_selectedTab, 0, std::max(static_cast<int>(calendars.size()) - 1, 0));
    int count = 0;
    for (int i = 0; i < std::ssize(calendars); ++i) {
        const bool hasReward = calendars[static_cast<std::size_t>(i)]->HasTodayReward();
        count += hasReward ? 1 : 0;
        if (IsOpened())
            _tabList->SetNotification(i, hasReward, Logic::Notification::Type::Important);
    }
    _notification.SetCount(count);
}

void EventGroup::RefreshTabs() {
    _tabList->BeginLoad();
    for (const auto& calendar : EventSystem::Instance().Calendars())
        _tabList->Add("calendar", calendar->TabName);
    _tabList->EndLoad();
    // Runs after EndLoad, because the notification marks are set on the tabs by index.
    OnCalendarUpdate();
}

void EventGroup::SelectTab(int index) {
    const auto& calendars = EventSystem::Instance().Calendars();
    // Comes before the range check, so that an empty list hides the calendar although nothing is
    // selected.
    _calendarWidget->Object().SetActive(!calendars.empty());
    if (index >= std::ssize(calendars))
        return;
    _selectedTab = index;
    _tabList->Select(index);
    _calendarWidget->Set(calendars[static_cast<std::size_t>(index)]);
}

void EventGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        SelectTab(_selectedTab);
}

Shared::Attendance::CategoryType EventGroup::GetCurrenCategoryType() const {
    const auto& calendars = EventSystem::Instance().Calendars();
    const auto at = static_cast<std::size_t>(_selectedTab);
    return at < calendars.size() ? calendars[at]->Category : Shared::Attendance::CategoryType::Monthly;
}

engine::SceneObject* EventGroup::GetCategoryTransform(Shared::Attendance::CategoryType category) const {
    const auto& calendars = EventSystem::Instance().Calendars();
    const auto found = std::ranges::find(calendars, category, [](const auto& calendar) { return calendar->Category; });
    const auto* tab = _tabList->Get(static_cast<int>(found - calendars.begin()));
    return tab ? &tab->Object() : nullptr;
}

engine::SceneObject* EventGroup::GetCategoryNodeWidget(int index) const {
    return _calendarWidget->GetNodeWidget(index);
}
}
