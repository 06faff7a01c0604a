#pragma once

#include "shared/Attendance.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace UI::Control {
class IconTabList;
}

namespace UI {

class CalendarWidget;

// The events: a calendar on each tab.
class EventGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    std::string_view UriAttribute() const override { return "Event"; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }  // calendars with a gift

    // For pointers of the guide; null for what is not there.
    Shared::Attendance::CategoryType GetCurrenCategoryType() const;
    engine::SceneObject* GetCategoryTransform(Shared::Attendance::CategoryType category) const;
    engine::SceneObject* GetCategoryNodeWidget(int index) const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(EventGroup)

protected:
    void OnScreenResized() override;

private:
    void OnCalendarUpdate();
    void RefreshTabs();
    void SelectTab(int index);

    engine::Ref<UI::Control::IconTabList> _tabList;
    engine::Ref<CalendarWidget> _calendarWidget;
    int _selectedTab = 0;
    Logic::Notification::Countable _notification{Logic::Notification::Type::Important};
};
}
