/*
 * Draws a scale of score rewards of which only a window around the next reward is visible, and
 * slides that window on when a reward has been taken. BeginLoading empties the marks, and
 * UpdateScoreInfo fills them, compares the new states with the previous ones and starts the
 * movement. PlayScrollAnim places each mark, and the routine CoSlide moves the marks, the strip
 * beneath them and the fill of the bar together. A tap on an available reward locks further
 * requests until the slide has ended or Unlock reports a refusal.
 */
#include "progression/quests/QuestBottomWidget.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "hud/alarms/AlarmGroup.h"
#include "items/Inventory.h"
#include "progression/QuestSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/effects/GlitteringDots.h"

using engine::Vec3;
using L10N::T;
using Messages::QuestScoreReward;
using State = Shared::Quest::QuestScoreRewardState;
namespace ui = engine::ui;

REFLECT_COMPONENT(QuestBottomRewardWidget, engine::Component,
                  FIELDS(_targetScoreLabel, _buttonRoot, _iconSprite, _countLabel, _checkedSprite, _frameSprite,
                         _arrowSprite, _notification, _glitteringEffect),
                  CALLS())
REFLECT_COMPONENT(QuestBottomWidget, engine::Component,
                  FIELDS(_contents, _moveTransform, _loadingIcon, _descriptionLabel, _totalScoreLabel, _progress,
                         _rewardBase),
                  CALLS())

namespace {
// Seconds. The marks' own shift and the slide of the scale share it, so that they take equally
// long.
constexpr float SlideTime = 1;

void MoveX(engine::SceneObject& object, float x, float duration, float delay = 0) {
    // Starts from the present position so that only x changes and y and z stay as they are laid
    // out.
    Vec3 target = object.Place().LocalPosition();
    target.x = x;
    auto& tween = ui::TweenPosition::Begin(object, duration, target);
    tween.Method = ui::TweenMethod::EaseInOut;
    tween.Delay = delay;
}
}

void QuestBottomRewardWidget::OnCreate() {
    // The resting places are stored once, and PlayAnim counts from them; shifting from the current
    // position instead would add up with every call.
    _defaultScoreX = _targetScoreLabel->Place().LocalPosition().x;
    _defaultButtonX = _buttonRoot->Place().LocalPosition().x;
    ui::EventListener::Get(_buttonRoot->Object()).Clicked.Add(*this, [this](engine::SceneObject* button) {
        if (_scoreReward.State == State::Available && QuestRewardRequested)
            QuestRewardRequested(*button, _scoreReward.QuestScore);
    });
}

void QuestBottomRewardWidget::SetData(const QuestScoreReward& reward, bool isHide, bool immediate) {
    // Has to be stored first, since SetState and the click handler read it from the member.
    _scoreReward = reward;
    _buttonRoot->SetAlpha(reward.State == State::Invalid || isHide ? 0.0f : 1.0f);
    SetState(immediate);
    _targetScoreLabel->SetText(std::to_string(reward.QuestScore));
    _countLabel->SetText(engine::Concat("x ", reward.Money.Amount));
    _iconSprite->SetSpriteName(Logic::Item::Inventory::GetIcon(reward.Money.Currency));
}

void QuestBottomRewardWidget::SetState(bool immediate) {
    const bool isAvailable = _scoreReward.State == State::Available, isTaken = _scoreReward.State == State::Taken;
    const engine::Color color = isAvailable ? engine::Color() : PresetColor::QuestGray;
    _frameSprite->SetColor(color);
    _arrowSprite->SetColor(color);
    _targetScoreLabel->SetColor(isAvailable ? color : PresetColor::UINomad);  // the grey of the frame can't be read
    _notification->SetActive(isAvailable);
    // The effect is optional and may not be assigned.
    if (_glitteringEffect)
        _glitteringEffect->Object().SetActive(isAvailable);
    // The check mark pops from 1.33 times its size down to normal only when it newly appears. That
    // is why its active flag is tested before it is switched on below.
    if (isTaken && !immediate && !_checkedSprite->OwnActive()) {
        _checkedSprite->Place().SetLocalScale(Vec3(1.33f));
        ui::TweenScale::Begin(*_checkedSprite, 0.33f, Vec3(1)).Method = ui::TweenMethod::EaseOut;
    }
    _checkedSprite->SetActive(isTaken);
}

void QuestBottomRewardWidget::PlayAnim(bool isHide, bool immediate) {
    // A passed mark moves right by the width of its number less 12: a number 40 wide shifts it by
    // 28. A mark that isn't passed returns to its resting place.
    const float shift = isHide ? _targetScoreLabel->PrintedSize().x - 12 : 0;
    const float duration = immediate ? 0 : SlideTime, delay = immediate ? 0 : 1;
    MoveX(_targetScoreLabel->Object(), _defaultScoreX + shift, duration, delay);
    MoveX(_buttonRoot->Object(), _defaultButtonX + shift, duration, delay);
    // The button fades within 0.8 of the slide, so it is gone before the movement ends.
    ui::TweenAlpha::Begin(_buttonRoot->Object(), duration * 0.8f, isHide ? 0.0f : 1.0f).Delay = delay;
}

void QuestBottomWidget::OnCreate() {
    _rewardItemPool.SetBase(_rewardBase.Get());
    _rewardItemPool.Init([this](QuestBottomRewardWidget& mark) {
        // Set once for each pooled mark, so new data needs no new callback; the score comes from
        // the mark's current data.
        mark.QuestRewardRequested = [this](engine::SceneObject& button, int score) {
            OnRewardRequested(button, score);
        };
    });
    _rewardItemPool.Clear();
    _progress->SetFillAmount(0);
    // The bar has its new length a frame later.
    UIManager::ScreenResized.Add(*this, [this] {
        // Both conditions are tested when the call arrives, not when the size changes: by then the
        // widget may be inactive, or BeginLoading may have emptied the rewards, and GetItemList
        // can't work on an empty list.
        Object().Owner().CallLater(*this, 0, [this] {
            if (Object().IsActive() && !_scoreRewards.empty())
                PlayScrollAnim(-1, true);
        });
    });
}

void QuestBottomWidget::BeginLoading() {
    // The empty list also tells the next UpdateScoreInfo that it is the first, so it neither
    // announces a reward nor animates.
    _scoreRewards.clear();
    _loadingIcon->Object().SetActive(true);
    _loadingIcon->SetAlpha(0, false);
    // Set between the two SetAlpha calls so that it holds back the fade-in, and a quick answer
    // hardly shows the icon.
    _loadingIcon->Delay = 0.2f;
    _loadingIcon->SetAlpha(1);
    _contents->SetAlpha(0);
}

void QuestBottomWidget::UpdateScoreInfo(const Messages::QuestScoreInfos& infos) {
    _loadingIcon->Delay = 0;
    _loadingIcon->SetAlpha(0);
    ui::TweenAlpha::Begin(_contents->Object(), 0.2f, 1);
    if (UIManager::Popup() && UIManager::Popup()->LoadingRing())
        UIManager::Popup()->LoadingRing()->Hide();

    // Must be read before the list is refilled below.
    const bool isFirst = _scoreRewards.empty();
    const Messages::QuestScoreInfos before = std::exchange(_scoreInfos, infos);
    // A blank reward goes in front so that the scale begins at 0. It shifts everything by one:
    // entry i here is entry i - 1 of QuestScoreRewards.
    _scoreRewards = {QuestScoreReward{}};
    _scoreRewards.insert(_scoreRewards.end(), infos.QuestScoreRewards.begin(), infos.QuestScoreRewards.end());
    _totalScoreLabel->SetText(engine::Concat("[icon=crown:0.8] ", infos.CurQuestScore));
    // An index into QuestScoreRewards, not into the shifted list. The first load has nothing valid
    // to compare with, as the old infos may belong to another category.
    const int received = isFirst ? -1 : FindReceived(before);
    if (received >= 0) {
        const Money& money = infos.QuestScoreRewards[static_cast<std::size_t>(received)].Money;
        UI::Alarm::AlarmGroup::RewardAlarm({.Main = T::_("{0} {1}개", T::GetName(money.Currency), money.Amount),
                                            .Sub = std::string(T::_("보상 획득")),
                                            .Icon = std::string(Logic::Item::Inventory::GetIcon(money.Currency))},
                                           UI::Alarm::RewardEffectType::QuestScoreReward);
    }
    PlayScrollAnim(received, isFirst);
}

int QuestBottomWidget::FindReceived(const Messages::QuestScoreInfos& before) const {
    const auto& now = _scoreInfos.QuestScoreRewards;
    // Rewards are matched by score rather than by position, so a changed order does no harm. If
    // several were taken since, only the first one found is reported.
    for (const QuestScoreReward& old : before.QuestScoreRewards)
        for (std::size_t i = 0; i < now.size(); ++i)
            if (old.State == State::Available && now[i].State == State::Taken && now[i].QuestScore == old.QuestScore)
                return static_cast<int>(i);
    return -1;
}

float QuestBottomWidget::ScoreAt(int index) const {
    return static_cast<float>(_scoreRewards[static_cast<std::size_t>(index)].QuestScore);
}

// From the mark before the next reward on, as many as leave that reward to the right of the words on the bar.
QuestBottomWidget::Window QuestBottomWidget::GetItemList() const {
    // Most covers the mark before the next reward, that reward and up to three after it: with the
    // next at index 3 of 10, the window runs from 2 to 6.
    constexpr int Most = 5, Fewest = 2;
    const int count = static_cast<int>(_scoreRewards.size());
    // The blank entry at index 0 must not match here, because the window begins one before the
    // match.
    const auto next = std::ranges::find_if(_scoreRewards, [](const QuestScoreReward& reward) {
        return reward.State != State::Taken && reward.State != State::Invalid;
    });
    // With no reward left to reach, the last two marks are shown, or the blank one alone if there
    // are no others.
    if (next == _scoreRewards.end())
        return {std::max(count - Fewest, 0), count - 1};
    const int index = static_cast<int>(next - _scoreRewards.begin());
    // Share of the bar hidden by the words, plus a margin: words 120 wide on a bar of 600 give 0.2
    // + 0.15 = 0.35. The lower bound of 1 prevents a division by zero.
    const float covered =
        _descriptionLabel->PrintedSize().x / static_cast<float>(std::max(_progress->Width(), 1)) + 0.15f;
    int last = std::min(index + Most - 2, count - 1);
    // Fewer marks spread the scale and push the next reward right. For scores 0, 100, 200, 300 and
    // 400 with 100 next and 0.35 covered, its place goes from 0.25 to 0.33 to 0.5, so the window
    // ends at 200. At last == index the ratio is 1.
    while (last > index && GetRatio(ScoreAt(index - 1), ScoreAt(last), ScoreAt(index)) <= covered)
        --last;
    return {index - 1, last};
}

void QuestBottomWidget::PlayScrollAnim(int receivedIndex, bool immediate) {
    const auto [first, last] = GetItemList();
    const float from = ScoreAt(first), to = ScoreAt(last);
    // Width per point of score; 0 when the window spans less than a point, to avoid dividing by
    // zero. A bar of 600 for scores 200 to 400 gives 3, so the mark for 300 lies at 900 and the
    // strip at -600, which puts it at 300, the middle of the bar.
    const float unit = to - from < 1 ? 0 : static_cast<float>(_progress->Width()) / (to - from);
    std::vector<float> places;
    _rewardItemPool.Set(static_cast<int>(_scoreRewards.size()));
    for (int i = 0; i < _rewardItemPool.Count(); ++i) {
        const bool isPassed = i <= first;
        QuestBottomRewardWidget& mark = *_rewardItemPool[i];
        // A reward that was just taken stays visible here although it is passed; PlayAnim then
        // fades it out after its delay. The i - 1 undoes the shift by the blank entry.
        mark.SetData(_scoreRewards[static_cast<std::size_t>(i)], isPassed && i - 1 != receivedIndex, immediate);
        mark.PlayAnim(isPassed, immediate);
        places.push_back(unit * ScoreAt(i));
    }
    // What was just taken is looked at for a moment.
    const float delay = receivedIndex >= 0 ? 1 : 0;
    // Two routines running together would pull the same fill and marks in different directions.
    StopRoutine(_slide);
    _slide = StartRoutine(CoSlide(std::move(places), -unit * from,
                                  GetRatio(from, to, static_cast<float>(_scoreInfos.CurQuestScore)), delay, immediate));
}

engine::Routine QuestBottomWidget::CoSlide(std::vector<float> places, float strip, float fill, float delay,
                                           bool immediate) {
    // Matches the second that PlayAnim waits, so that after a taken reward the marks and the scale
    // set off together.
    if (delay > 0)
        co_await engine::Seconds(delay);
    const float duration = immediate ? 0 : SlideTime;
    for (int i = 0; i < _rewardItemPool.Count(); ++i)
        MoveX(_rewardItemPool[i]->Object(), places[static_cast<std::size_t>(i)], duration);
    MoveX(*_moveTransform, strip, duration);
    const float begin = _progress->FillAmount();
    // The fill eases in and out with share² · (3 - 2 · share): a quarter of the time covers about
    // 0.16 of the way, half the time 0.5. An immediate call skips the loop, so the duration of 0
    // is never divided by.
    for (float share = 0; !immediate && share < 1; share += engine::Time::Delta / duration) {
        _progress->SetFillAmount(begin + (fill - begin) * share * share * (3 - 2 * share));
        co_await engine::NextFrame();
    }
    // Lands on the exact value whatever the last frame was, and keeps a score outside the window
    // within the bar.
    _progress->SetFillAmount(std::clamp(fill, 0.0f, 1.0f));
    // Released only now, so that no further reward can be requested while the marks are moving.
    _interactionLock = false;
}

void QuestBottomWidget::OnRewardRequested(engine::SceneObject& button, int score) {
    if (_interactionLock)
        return;
    // Taken before the request goes out, so that a second tap can't send it twice.
    _interactionLock = true;
    if (UIManager::Popup() && UIManager::Popup()->LoadingRing())
        UIManager::Popup()->LoadingRing()->AttachToWidget(button);
    Logic::QuestSystem::Instance().RequestQuestScoreReward(_scoreInfos.Category, score);
}

void QuestBottomWidget::Unlock() {
    _interactionLock = false;
    if (UIManager::Popup() && UIManager::Popup()->LoadingRing())
        UIManager::Popup()->LoadingRing()->Hide();
}
