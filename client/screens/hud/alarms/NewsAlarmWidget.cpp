/*
 * Runs registered lines through a strip from right to left, one after the other. OnFrame moves the
 * label until its text has left the strip, sets when that line is due again and looks for the next
 * one. Lines are found by id, not by position, since the list may change during a pass. The
 * component sleeps when the list is empty, and Register wakes it.
 */
#include "hud/alarms/NewsAlarmWidget.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "hud/alarms/AlarmGroup.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"

using engine::Vec2;
using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(NewsAlarmWidget, engine::Component, FIELDS(_newsLabel, _scrollSpeed), CALLS())

AnimationWidget& NewsAlarmWidget::AnimWidget() const {
    return Object().GetOrAdd<AnimationWidget>();
}

int NewsAlarmWidget::IndexOf(std::string_view id) const {
    const auto found = std::ranges::find(_newsList, id, &NewsData::Id);
    return found == _newsList.end() ? -1 : static_cast<int>(found - _newsList.begin());
}

void NewsAlarmWidget::OnFirstFrame() {
    if (!_isShow)
        AnimWidget().SetAlpha(0, false);
}

void NewsAlarmWidget::Register(std::string_view id, std::string_view text, float since, float until, float period) {
    std::string line(text);
    std::ranges::replace(line, '\n', ' ');
    const int known = IndexOf(id);
    NewsData& news = known < 0 ? _newsList.emplace_back() : _newsList[static_cast<std::size_t>(known)];
    // The start time goes into NextShowAt, so registering a known id again also replaces the wait
    // that was left from its period.
    news = {std::string(id), std::move(line), until, period, since};
    SetEnabled(true);
}

void NewsAlarmWidget::Remove(std::string_view id) {
    std::erase_if(_newsList, [id](const NewsData& news) { return news.Id == id; });
}

void NewsAlarmWidget::OnFrame() {
    // A pass cut short here doesn't set NextShowAt, so the line stays due and later starts again
    // from the right edge.
    if (AlarmGroup::IsBadTimeForNews())
        return Hide();
    if (!_isShow)
        return ShowNextNews();
    Object().Get<ScreenAreaMask>()->Settle(Vec2(0));
    _newsLabel->Place().SetLocalPosition(_newsLabel->Place().LocalPosition() -
                                         Vec3(engine::Time::Delta * _scrollSpeed, 0, 0));
    const auto* strip = Object().Get<engine::ui::Widget>();
    // The pass ends when the right end of the text is left of the strip: with the strip's edge at
    // -300 and a text reaching 500 from its origin, at x below -800.
    const float end = _newsLabel->Place().LocalPosition().x + _newsLabel->LocalRect().Right();
    if (end >= strip->LocalRect().X)
        return;
    // The line may have been removed during its pass; then there is nothing to schedule.
    if (const int current = IndexOf(_currentNews); current >= 0) {
        NewsData& news = _newsList[static_cast<std::size_t>(current)];
        news.NextShowAt = engine::Time::Now + news.Period;
    }
    ShowNextNews();
}

// Once around the list, from the one after the last on.
void NewsAlarmWidget::ShowNextNews() {
    const float now = engine::Time::Now;
    std::erase_if(_newsList, [now](const NewsData& news) { return news.Until < now; });
    const int count = static_cast<int>(_newsList.size());
    // With three lines and the last shown at index 1, the order is 2, 0, 1, so the same line
    // repeats only if no other is due. An id that is gone gives -1 and starts at 0.
    const int first = IndexOf(_currentNews) + 1;
    for (int i = 0; i < count; ++i) {
        const NewsData& news = _newsList[static_cast<std::size_t>((first + i) % count)];
        if (news.NextShowAt <= now)
            return Show(news);
    }
    Hide();
    // Lines that are not due yet keep the component enabled, as only OnFrame checks their time.
    if (_newsList.empty())
        SetEnabled(false);
}

void NewsAlarmWidget::Show(const NewsData& news) {
    _isShow = true;
    _currentNews = news.Id;
    _newsLabel->SetText(news.Text);
    const engine::Rect strip = Object().Get<engine::ui::Widget>()->LocalRect();
    UIUtility::SetPosition(*_newsLabel, {strip.Right(), strip.Center().y, 0}, Vec2(0, 0.5f));
    AnimWidget().SetAlpha(1);
}

void NewsAlarmWidget::Hide() {
    if (std::exchange(_isShow, false))
        AnimWidget().SetAlpha(0);
}
}
