/*
 * Rebuilds a row of buttons from the state of the picked faction's mission and reports clicks
 * through signals, without acting on them itself. SetFaction looks the faction up, clears the row
 * and adds the buttons that fit; the pointer it keeps is read again at each click. The refresh
 * button is remembered apart, since its text and the timer beside it are renewed every second from
 * OnFrame. A second label tells whether the reward for the day's first mission is ready, and
 * follows FactionsUpdated.
 */
#include "factions/MissionActionBar.h"

#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/TimeLeft.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(MissionActionBar, engine::Component, FIELDS(_baseButton, _timerWidget, _timerLabel, _infoLabel),
                  CALLS())

void MissionActionBar::Init() {
    // Both OnEnable and SetFaction call this, so whichever comes first prepares the pool and the
    // other finds it done.
    if (std::exchange(_isInit, true))
        return;
    _buttons.SetBase(_baseButton);
    _buttons.SetUseBase(true);
    _buttons.Init();
    _buttons.Clear();
    engine::ui::EventListener::Get(_infoLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        auto* popups = UIManager::Popup();
        auto* tooltip = popups ? popups->Tooltip<WidgetTooltipControl>() : nullptr;
        if (!tooltip)
            return;
        constexpr int MaxWidth = 360;
        constexpr float ReadingTime = 60;
        tooltip->Set({}, std::string(T::_("매일 처음 완료하는 임무는 평소보다 더 많은 보상을 받습니다!")), MaxWidth);
        tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
        tooltip->Show(*_infoLabel, engine::Vec2(0), ReadingTime);
    });
}

void MissionActionBar::OnEnable() {
    Init();
    FactionSystem::Instance().FactionsUpdated.Add(*this, &MissionActionBar::UpdateDailyMissionAvailableState);
    UpdateDailyMissionAvailableState();
}

void MissionActionBar::OnDisable() {
    if (FactionSystem::HasInstance())
        FactionSystem::Instance().FactionsUpdated.Remove(*this);
}

void MissionActionBar::UpdateDailyMissionAvailableState() {
    const double at = FactionSystem::Instance().DailyMissionAvailableAt;
    // Once the moment has come the reward is announced; before that the label counts down to it.
    if (at <= Times::ServerTime())
        SyncString(
            engine::Concat("[icon=warpgem_icon:1.2]  ", T::_("<link>오늘의 첫 임무</link> 보상을 받을 수 있습니다.")))
            .ShowIn(*_infoLabel);
    else
        TimeLeft(std::string(T::_("<link>오늘의 첫 임무</link> 보상까지 <em>{0}</em> 남음")), at).ShowIn(*_infoLabel);
}

void MissionActionBar::RaiseWithMission(const MissionEvent& event) const {
    // The mission is looked up at the click, not when the button was made, and nothing is raised
    // if it has gone by then.
    if (_faction && _faction->Mission)
        event(Messages::Mission(*_faction->Mission));  // the answer may replace it
}

SelectableButton& MissionActionBar::AddButton(std::string_view text, bool isSolid, std::function<void()> onClick) {
    SelectableButton& button = *_buttons.Add();
    button.SetStyle(isSolid ? PresetButton::Style::Solid : PresetButton::Style::Border);
    button.SetText(std::string(text));
    button.Clicked.Set(std::move(onClick));
    return button;
}

void MissionActionBar::AddButton(std::string_view text, bool isSolid, const MissionEvent& event) {
    // The signal is held by reference for as long as the button keeps its handler, so it must be a
    // member of this bar and not a temporary.
    AddButton(text, isSolid, [this, &event] { RaiseWithMission(event); });
}

void MissionActionBar::SetFaction(FactionType type) {
    constexpr int ButtonMargin = 10;
    Init();
    // The row is about to be cleared, and the pointer must not lead to a button of the old one. It
    // stays null unless a mission waits to be started.
    _refreshMissionButton = nullptr;
    _faction = FactionSystem::Instance().GetFaction(type);
    _buttons.Clear();
    // A running mission can be viewed or stopped, a waiting one started or exchanged, and with
    // none the next can be fetched early if AvailableAt is set. An unknown faction leaves the row
    // empty.
    if (_faction && _faction->Mission && _faction->Mission->StartedAt) {
        AddButton(T::_("자세히 보기"), false, MissionDetailClicked);
        AddButton(T::_("임무 중단"), false, MissionCancelClicked);
    } else if (_faction && _faction->Mission) {
        // This one has to be added first, because GetStartButton returns the button at index 0.
        AddButton(T::_("임무 시작"), true, MissionStartClicked);
        // The text stays blank here, as UpdateRefreshButtonState writes it with the current count
        // at the end of this method.
        _refreshMissionButton = &AddButton("", false, [this] { RaiseWithMission(MissionRefreshClicked); });
    } else if (_faction && _faction->AvailableAt > 0) {
        AddButton(T::_("임무 바로 받기"), false, [this, type] { MissionResetCooltimeClicked(type); });
    }
    _buttons.Reposition({-1, 0, 0}, ButtonMargin);
    UpdateRefreshButtonState();
}

SelectableButton* MissionActionBar::GetStartButton() const {
    const bool canStart = _faction && _faction->Mission && !_faction->Mission->StartedAt;
    // The mission is read live while the buttons date from the last SetFaction, so the row is
    // checked for being empty too.
    return canStart && _buttons.Count() > 0 ? _buttons[0] : nullptr;
}

void MissionActionBar::OnFrame() {
    if (engine::Time::Now >= _nextUpdateAt)
        UpdateRefreshButtonState();
}

void MissionActionBar::UpdateRefreshButtonState() {
    constexpr float UpdatePeriod = 1;  // seconds
    // Set on every call, also the one from SetFaction, so the next renewal comes a full second
    // after the latest.
    _nextUpdateAt = engine::Time::Now + UpdatePeriod;
    const auto& shuffles = FactionSystem::Instance().ShuffleCount;
    // Without a refresh button the time counts as 0, which also hides the timer.
    const double left = _refreshMissionButton ? shuffles.UntilAll() : 0;
    _timerWidget->Object().SetActive(left > 0);
    if (!_refreshMissionButton)
        return;
    _refreshMissionButton->SetText(
        T::_("다른 임무 받기({0}/{1})", shuffles.Now(), FactionSystem::MissionShuffleCount::Max()));
    if (left <= 0)
        return;
    constexpr float Overlap = 15;
    // The timer is attached by its middle three quarters of the way across the button, shifted by
    // 15 so that the two overlap. It is placed anew each time, as the button may have moved.
    const engine::Vec3 place = UIUtility::GetPosition(*_refreshMissionButton->Widget(), {0.75f, 1});
    UIUtility::SetPosition(*_timerWidget, place - engine::Vec3(0, Overlap, 0), {0.5f, 0});
    _timerLabel->SetText(L10N::TimedeltaFormatter::ColonFormatTimedelta(left));
}
}
