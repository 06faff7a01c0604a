/*
 * Shows an attendance calendar: its days in a grid, the gifts to choose from in the end, and
 * buttons to take today's gift or pay for missed days. Set binds a calendar and calls
 * RefreshRewards, which asks it for the rewards and lets SetRewards lay them out. Taking a gift,
 * choosing one and the signal that rewards have expired all lead back to RefreshRewards, so what
 * is shown comes from the calendar's own state.
 */
#include "events/CalendarWidget.h"

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextureWidget.h"
#include "events/CalendarNodeWidget.h"
#include "events/EventPicture.h"
#include "gamedata/Constants.h"
#include "hud/alarms/AlarmGroup.h"
#include "items/Inventory.h"
#include "messages/items/Item.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KGridScrollView.h"

using L10N::T;
using Logic::Event::CalenderReward;
using Logic::Event::RewardState;

namespace UI {

REFLECT_COMPONENT(CalendarWidget, engine::Component,
                  FIELDS(_titleLabel, _subTitleLabel, _bottomLabel, _scrollView, (_takeButton, Required),
                         (_restoreButton, Required), _appendixPlace, _appendixBase, _foregroundTexture,
                         _backgroundTexture),
                  CALLS())

void CalendarWidget::OnCreate() {
    _appendices.SetBase(_appendixBase);
    _appendices.SetUseBase(true);
    // Subscribed in the pool's setup rather than in SetRewards, which runs at every refresh and
    // would subscribe again each time.
    _appendices.Init([this](CalendarNodeWidget& node) {
        node.Clicked.Add(*this, [this](const CalenderReward& reward) { ChooseAppendix(reward); });
    });
    _takeButton->SetText(T::_("오늘 선물 받기"));
    _takeButton->Clicked.Add(*this, [this] { TakeTodayAtendanceReward(false); });
    // Gets its text in SetRewards, as that contains the price. The argument true stands for
    // paying.
    _restoreButton->Clicked.Add(*this, [this] { TakeTodayAtendanceReward(true); });
}

void CalendarWidget::Set(const std::shared_ptr<Calendar>& calendar) {
    // Without this, the calendar shown before would go on refreshing the widget when its own
    // rewards expire.
    if (_calendar)
        _calendar->RewardsExpired.Remove(*this);
    _calendar = calendar;
    _calendar->RewardsExpired.Add(*this, &CalendarWidget::RefreshRewards);
    _titleLabel->SetText(calendar->TitleName);
    std::string period = Times::GetDateString(calendar->Since, calendar->Until, "m");
    if (calendar->Category == Calendar::CategoryType::Returner)
        period = engine::Concat(period, '\n',
                                T::_("복귀일로부터 2주 이내에 7일 이상 접속하면 모든 상품을 수령할 수 있습니다."));
    _subTitleLabel->SetText(period);
    ShowPicture(*_foregroundTexture, calendar->CharacterImageName);
    ShowPicture(*_backgroundTexture, calendar->BackgroundImageName);
    // A node remembers the state of its last reward. If it were reused for another calendar,
    // CalendarNodeWidget::Set could play the stamp for a day that was taken long ago.
    _scrollView->Nodes().Clear();
    RefreshRewards();
}

void CalendarWidget::ShowPicture(engine::ui::TextureWidget& texture, std::string_view name) {
    texture.SetMaterial(nullptr);  // of the calendar before
    texture.Object().SetActive(!name.empty());
    ShowEventPicture(&texture, name);
}

void CalendarWidget::RefreshRewards() {
    // The plain pointer asked is only compared, never followed. If Set has changed the calendar by
    // the time the answer comes, the answer is dropped.
    _calendar->GetRewards([self = engine::Ref<CalendarWidget>(this), asked = _calendar.get()](
                              const Calendar::Rewards& days, const Calendar::Rewards& appendices) {
        if (self && self->_calendar.get() == asked)
            self->SetRewards(days, appendices);
    });
}

void CalendarWidget::SetRewards(const Calendar::Rewards& days, const Calendar::Rewards& appendices) {
    const int restorable = _calendar->CountDays(RewardState::Restorable);
    _bottomLabel->SetText(
        engine::Concat(T::_("이벤트 기간 출석 [FFFFFF]{0}일[-]", _calendar->CountDays(RewardState::Completed)),
                       UIManager::IsPortrait ? "\n" : " / ", T::_("재출석 가능 [FFD85B]{0}일[-]", restorable)));
    constexpr int BesideButtons = 34, AboveButtons = 96;  // which fill the width of an upright screen
    _bottomLabel->Anchor.Bottom.Absolute = UIManager::IsPortrait ? AboveButtons : BesideButtons;
    UIUtility::UpdateAnchors(&Object());
    MakeRoomForAppendices(!appendices.empty());
    auto& nodes = _scrollView->Nodes();
    nodes.BeginLoad();
    const bool endsWell = _calendar->Category == Calendar::CategoryType::Returner;
    for (const CalenderReward& day : days)
        nodes.GetNext()->Get<CalendarNodeWidget>()->Set(day, true, endsWell && &day == &days.back());
    nodes.EndLoad();
    _scrollView->ResetPosition();

    // With nothing to take, this button stays visible but disabled, while the one for missed days
    // disappears.
    _takeButton->SetSuppressed(_calendar->CountDays(RewardState::Ready) == 0);
    _restoreButton->Object().SetActive(restorable > 0);
    // Until the constants are there, the button keeps the text it has.
    if (const auto& constants = Yaml::Constants::Instance()) {
        const Yaml::RestoreCost& cost = constants->Attendance.RestoreCost;
        _restoreButton->SetText(
            Logic::Item::Inventory::ToCurrencyButtonText(T::_("재출석"), cost.Amount, cost.Currency));
    }

    _appendixPlace->SetActive(!appendices.empty());
    _appendices.BeginLoad();
    for (const CalenderReward& reward : appendices)
        _appendices.GetNext()->Set(reward, false);
    _appendices.EndLoad();
    _appendices.Reposition({1, 0, 0}, 12);
}

// They lie in the lower right corner: the days end beside them, or above them on an upright screen.
void CalendarWidget::MakeRoomForAppendices(bool areThere) {
    constexpr int Foot = 100, Gap = 12;
    const auto* place = _appendixPlace->Get<engine::ui::Widget>();
    auto& days = _scrollView->Panel()->Anchor;
    // Only one side gives way. With a place 300 wide and 150 high, a wide screen gets a right edge
    // of -312 and a bottom of 100, an upright one a right edge of 0 and a bottom of 262.
    days.Right.Absolute = areThere && !UIManager::IsPortrait ? -place->Width() - Gap : 0;
    days.Bottom.Absolute = areThere && UIManager::IsPortrait ? Foot + place->Height() + Gap : Foot;
    UIUtility::UpdateAnchors(&Object());
}

engine::SceneObject* CalendarWidget::GetNodeWidget(int index) const {
    auto& nodes = _scrollView->Nodes();
    // Null for an index outside the grid, which includes every index as long as no rewards have
    // arrived.
    return index >= 0 && index < nodes.Count() ? nodes[index] : nullptr;
}

void CalendarWidget::TakeTodayAtendanceReward(bool useMoney) {
    if (_calendar)
        _calendar->TakeTodayAttendanceReward(useMoney,
                                             [self = engine::Ref<CalendarWidget>(this)](const CalenderReward& reward) {
                                                 // The gift has been taken whether or not the widget
                                                 // still exists, so the alarm is shown in any case
                                                 // and only the refresh depends on self.
                                                 ShowRewardAlarm(reward);
                                                 if (self)
                                                     self->RefreshRewards();
                                             });
}

void CalendarWidget::ChooseAppendix(const CalenderReward& reward) {
    // A gift that is not ready, such as one already taken, ignores the click.
    if (reward.State != RewardState::Ready)
        return;
    UIManager::MessageBox()->Show(
        T::_("최종 보상으로 <em>{0} {1}개</em>를 선택하시겠습니까?", reward.Gift.Name(), reward.Gift.Count()),
        T::_("[icon=sign_warning] 한번 선택한 보상은 되돌릴 수 없습니다."),
        [self = engine::Ref<CalendarWidget>(this), calendar = _calendar, reward](bool isSure) {
            if (!isSure)
                return;
            calendar->TakeAppendixReward(reward, [self, reward] {
                ShowRewardAlarm(reward);
                if (self)
                    self->RefreshRewards();
            });
        });
}

void CalendarWidget::ShowRewardAlarm(const CalenderReward& reward) {
    const Messages::Item* item = reward.Gift.Item();
    Alarm::AlarmGroup::RewardAlarm(
        {.Main = T::_("{0} {1}개", reward.Gift.Name(), reward.Gift.Count()),
         .Sub = {},
         .Icon = reward.Gift.Icon(),
         .Colors = item ? ItemColor::Of(*item) : ItemColor(reward.Gift.IconColor().value_or(engine::Color()))},
        Alarm::RewardEffectType::TodayAttendanceReward);
}
}
