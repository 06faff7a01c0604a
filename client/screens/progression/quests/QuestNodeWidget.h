/*
 * Declares the row that shows a single quest and lets the player collect its reward. Init comes
 * once before the first Set, and each Set replaces the stored quest, from which the private update
 * methods redraw the row.
 */
#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "messages/progression/Quest.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class QuestItemWidget;
class SelectableButton;

// A quest in the window: what it asks, how far the player is, what it brings, and the button that collects it.
class QuestNodeWidget : public engine::Component {
public:
    // Colour of the bar while the goal is not reached; the gray below is for finished quests, and
    // a reached but unfinished one takes a preset yellow.
    static constexpr engine::Color ProgressBlue = engine::Color::FromBytes(59, 96, 123);
    static constexpr engine::Color ProgressGray = engine::Color::FromBytes(93, 93, 93);

    void Init();  // once
    void Set(const Messages::QuestToDo& quest);
    // Names the quest of the latest Set. The reference follows the row to its next quest, so copy
    // the id to keep it.
    const std::string& QuestId() const { return _quest.Id; }
    SelectableButton* ReceiveButton() const;

    REFLECTED_COMPONENT(QuestNodeWidget)

private:
    // Also true for 0 of 0. It says nothing about the reward, which is why callers test Finished
    // beside it.
    bool IsReached() const { return _quest.Progress == _quest.GoalCount; }
    void UpdateProgressAndLabel();
    void UpdateQuestRewards();
    void UpdateQuestTime();
    void UpdateNodeHeight();
    void OnClickReceiveButton();

    engine::Ref<engine::ui::Widget> _contents;
    engine::Ref<engine::SceneObject> _fgSprite;  // over a finished one
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subscriptionLabel;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _scoreLabel;
    engine::Ref<engine::ui::Label> _rewardLabel;
    engine::Ref<engine::ui::Label> _remainTimeLabel;
    engine::Ref<engine::ui::Sprite> _progress;
    engine::Ref<engine::ui::Label> _progressCountLabel;
    engine::Ref<SelectableButton> _receiveButton;
    engine::Ref<engine::ui::Widget> _itemRoot;
    // The object from which the pool below is set up in Init.
    engine::Ref<QuestItemWidget> _questItemBase;
    ListObjectPool<QuestItemWidget> _questItemPool;
    Messages::QuestToDo _quest;
    // True from an accepted click until the next Set.
    bool _isWaitRewardRequest = false;
};
