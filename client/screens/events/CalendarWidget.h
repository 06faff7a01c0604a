#pragma once

#include <memory>

#include "engine/objects/SceneObject.h"
#include "events/Calendar.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class TextureWidget;
}
class KGridScrollView;
class SelectableButton;

namespace UI {

class CalendarNodeWidget;

// A calendar with its days. A tap takes what today brings; days that were missed can be bought back; at the end of some
// calendars the player chooses one more gift.
class CalendarWidget : public engine::Component {
public:
    using Calendar = Logic::Event::Calendar;

    const std::shared_ptr<Calendar>& Shown() const { return _calendar; }
    void Set(const std::shared_ptr<Calendar>& calendar);
    engine::SceneObject* GetNodeWidget(int index) const;  // null for a day that it does not have

    void OnCreate() override;

    REFLECTED_COMPONENT(CalendarWidget)

private:
    void RefreshRewards();
    void SetRewards(const Calendar::Rewards& days, const Calendar::Rewards& appendices);
    void MakeRoomForAppendices(bool areThere);
    void TakeTodayAtendanceReward(bool useMoney);
    void ChooseAppendix(const Logic::Event::CalenderReward& reward);
    static void ShowPicture(engine::ui::TextureWidget& texture, std::string_view name);
    static void ShowRewardAlarm(const Logic::Event::CalenderReward& reward);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subTitleLabel;  // from when to when
    engine::Ref<engine::ui::Label> _bottomLabel;
    engine::Ref<KGridScrollView> _scrollView;
    engine::Ref<SelectableButton> _takeButton;
    engine::Ref<SelectableButton> _restoreButton;
    engine::Ref<engine::SceneObject> _appendixPlace;
    engine::Ref<CalendarNodeWidget> _appendixBase;
    engine::Ref<engine::ui::TextureWidget> _foregroundTexture;  // the calendar's own pictures
    engine::Ref<engine::ui::TextureWidget> _backgroundTexture;

    ListObjectPool<CalendarNodeWidget> _appendices;
    std::shared_ptr<Calendar> _calendar;
};
}
