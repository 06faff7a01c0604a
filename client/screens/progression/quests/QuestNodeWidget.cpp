/*
 * Fills one quest row and sends the request for its reward. Init prepares the reward pool and the
 * button once; after that Set may be called again and again to turn the row to another quest. Set
 * stores a copy of the quest first, because the update steps and the later click read that copy
 * and take no arguments. A click locks the button until the next Set, and an expired deadline
 * suppresses it.
 */
#include "progression/quests/QuestNodeWidget.h"

#include <algorithm>
#include <cmath>

#include "core/Gauge.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Quests.h"
#include "progression/QuestCategory.h"
#include "progression/QuestSystem.h"
#include "progression/quests/QuestItemWidget.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/SyncString.h"

using L10N::T;
using L10N::TimedeltaFormatter;

REFLECT_COMPONENT(QuestNodeWidget, engine::Component,
                  FIELDS(_contents, _fgSprite, _titleLabel, _subscriptionLabel, _iconSprite, _scoreLabel, _rewardLabel,
                         _remainTimeLabel, _progress, _progressCountLabel, _receiveButton, _itemRoot, _questItemBase),
                  CALLS())

void QuestNodeWidget::Init() {
    // The pool needs its base object before Init. Set draws from this pool, so Init has to come
    // before the first Set, and a second Init would add the click handler twice.
    _questItemPool.SetBase(_questItemBase.Get());
    _questItemPool.SetUseBase(true);
    _questItemPool.Init();
    _questItemPool.Clear();
    _receiveButton->Clicked.Add(*this, &QuestNodeWidget::OnClickReceiveButton);
    _receiveButton->SetText(T::_("받기"));
    _receiveButton->SetEffect(PresetButton::Effect::Emphasis);
}

SelectableButton* QuestNodeWidget::ReceiveButton() const {
    return _receiveButton;
}

void QuestNodeWidget::Set(const Messages::QuestToDo& quest) {
    _quest = quest;
    // The row may have been waiting for another quest's reward. Without this reset the new quest
    // would inherit the lock and the loading ring.
    _isWaitRewardRequest = false;
    _receiveButton->ShowLoadingRing(false);
    UpdateProgressAndLabel();
    UpdateQuestRewards();
    UpdateQuestTime();
    // Comes last because it measures the description, which UpdateProgressAndLabel has just
    // written.
    UpdateNodeHeight();
}

void QuestNodeWidget::UpdateProgressAndLabel() {
    // A quest without a row in the data still appears, with its id as title and no icon name or
    // description.
    const auto row = Yaml::QuestsYml::Get(_quest.Id);
    const std::string subject = row ? std::string(row->Subject) : _quest.Id;
    _iconSprite->SetSpriteName(row ? row->Icon : std::string());
    _titleLabel->SetText(_quest.Finished ? engine::Concat(subject, " [247332][icon=icon_autoguidegroup_complete][-]")
                                         : subject);
    _titleLabel->SetColor(_quest.Finished ? PresetColor::UILightSilverGray : PresetColor::UIYellow);
    _subscriptionLabel->SetText(row ? std::string_view(row->Description) : std::string_view());

    // The divisor is at least 1, so a goal of 0 does not divide by zero: 0 of 0 gives 0 / 1 = 0.
    // Normally 3 of 4 gives 0.75. The clamp keeps the fill between 0 and 1.
    const float ratio = static_cast<float>(_quest.Progress) / static_cast<float>(std::max(_quest.GoalCount, 1));
    _progress->SetFillAmount(std::clamp(ratio, 0.0f, 1.0f));
    // Finished is tested first, since a finished quest may have reached its goal too and must
    // still turn gray.
    _progress->SetColor(_quest.Finished ? ProgressGray : IsReached() ? PresetColor::UIYellow : ProgressBlue);
    _progressCountLabel->SetText(engine::Concat(_quest.Progress, "/", _quest.GoalCount));
    _contents->SetAlpha(_quest.Finished ? 0.7f : 1);
    _fgSprite->SetActive(_quest.Finished);
    // Visible between reaching the goal and finishing the quest, the time in which the reward can
    // be collected.
    _receiveButton->Object().SetActive(IsReached() && !_quest.Finished);
}

void QuestNodeWidget::UpdateQuestRewards() {
    _questItemPool.BeginLoad();
    if (const auto& reward = _quest.Reward) {
        // Each of the three lists is optional, and a missing one adds no widgets.
        const auto each = [](const auto& list, auto show) {
            if (list)
                for (const auto& entry : *list)
                    show(entry);
        };
        const bool finished = _quest.Finished;
        // The order of these calls is the order on screen: items, then recipes, then blueprints.
        // One pool serves all three kinds, so a widget can change its kind between two quests.
        each(reward->Items, [&](const auto& item) { _questItemPool.GetNext()->SetItem(item, finished); });
        each(reward->RecipeIds, [&](const auto& id) { _questItemPool.GetNext()->SetRecipe(id, finished); });
        each(reward->BlueprintIds, [&](const auto& id) { _questItemPool.GetNext()->SetBlueprint(id, finished); });
    }
    // Runs without a reward too, so that the widgets of the previous quest do not stay. The count
    // below is read after it.
    _questItemPool.EndLoad();
    _itemRoot->Object().SetActive(_questItemPool.Count() > 0);
    constexpr int Margin = 10;
    // The sign gives the direction along x: rewards run to positive x in portrait and to negative
    // x otherwise.
    _questItemPool.Reposition({UIManager::IsPortrait ? 1.0f : -1.0f, 0, 0}, Margin);

    _rewardLabel->SetText(_quest.Reward ? Logic::Quest::Util::RewardToString(*_quest.Reward) : std::string());
    // No reward, no score and a score of 0 all end as an empty label, without the crown.
    const int score = _quest.Reward ? _quest.Reward->QuestScore.value_or(0) : 0;
    _scoreLabel->SetText(score > 0 ? engine::Concat("[icon=crown:0.66] ", score) : std::string());
}

void QuestNodeWidget::UpdateQuestTime() {
    // Lifts the suppression that an expired quest may have left on this row.
    _receiveButton->SetSuppressed(false);
    // An end time that is infinite, NaN, zero or negative means no deadline. An empty text is then
    // shown in place of a countdown.
    if (!std::isfinite(_quest.EndAt) || _quest.EndAt <= 0) {
        SyncString().ShowIn(*_remainTimeLabel);
        return;
    }
    // The function outlives this call, so it keeps the end time by value and checks its reference
    // to the row before touching the button.
    const SyncString left([self = engine::Ref(this), endAt = _quest.EndAt](float& period) -> std::string {
        const double remaining = endAt - Gauge::CurrentTime();
        if (remaining <= 0) {
            if (self)
                self->_receiveButton->SetSuppressed(true);
            return std::string(T::_("만료"));
        }
        constexpr double Soon = 600;
        // Ten minutes is the border: 600 seconds left are still told in minutes, 599 in seconds.
        const std::string text = TimedeltaFormatter::FormatTimedelta(remaining, 2, remaining >= Soon ? "min" : "sec");
        // The time until the remaining time reaches a whole unit, which is when the text next
        // changes. With a unit of 60, 754 seconds left give 34.
        period = static_cast<float>(std::fmod(remaining, TimedeltaFormatter::CurrentMinUnit()));
        return T::_("{0} 남음", text);
    });
    left.ShowIn(*_remainTimeLabel);
}

// As high as its texts need, in the room that the layout leaves around them.
void QuestNodeWidget::UpdateNodeHeight() {
    auto& node = *Object().Get<engine::ui::Widget>();
    // The layout is brought up to date before measuring, and once more below so that the children
    // follow the new height.
    UIUtility::UpdateAnchors(&Object());
    constexpr float Room = 112;
    constexpr int Lowest = 168;
    // A text 80.2 high gives 192.2, rounded up to 193. One of 50 gives 162 and is raised to 168,
    // so texts up to 56 high share the lowest height.
    node.SetHeight(std::max(Lowest, static_cast<int>(std::ceil(_subscriptionLabel->PrintedSize().y + Room))));
    UIUtility::UpdateAnchors(&Object());
}

void QuestNodeWidget::OnClickReceiveButton() {
    // Stops a second request while one is under way, and any request once the countdown has
    // suppressed the button.
    if (_isWaitRewardRequest || _receiveButton->Suppressed())
        return;
    // Nothing in this method releases the lock; the next Set does.
    _isWaitRewardRequest = true;
    _receiveButton->ShowLoadingRing(true);
    Logic::QuestSystem::Instance().RequestQuestReward(_quest.Id);
}
