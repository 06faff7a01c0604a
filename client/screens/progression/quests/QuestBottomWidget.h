#pragma once

#include <functional>
#include <string>
#include <vector>

#include "messages/progression/Quest.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class Tweener;
class Widget;
}
class AnimationWidget;
class GlitteringDots;

// A score that brings money, marked on the bar.
class QuestBottomRewardWidget : public engine::Component {
public:
    std::function<void(engine::SceneObject& button, int score)> QuestRewardRequested;

    void SetData(const Messages::QuestScoreReward& reward, bool isHide, bool immediate);
    void PlayAnim(bool isHide, bool immediate);  // a score that has been passed makes room

    void OnCreate() override;

    REFLECTED_COMPONENT(QuestBottomRewardWidget)

private:
    void SetState(bool immediate);

    engine::Ref<engine::ui::Label> _targetScoreLabel;
    engine::Ref<engine::ui::Widget> _buttonRoot;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::SceneObject> _checkedSprite;
    engine::Ref<engine::ui::Widget> _frameSprite;
    engine::Ref<engine::ui::Widget> _arrowSprite;
    engine::Ref<engine::SceneObject> _notification;
    engine::Ref<GlitteringDots> _glitteringEffect;
    Messages::QuestScoreReward _scoreReward;
    float _defaultScoreX = 0;
    float _defaultButtonX = 0;
};

// The score that the player has gathered with the quests of a category. It shows the part of the scale around the next
// reward, and slides on when that has been taken.
class QuestBottomWidget : public engine::Component {
public:
    void Unlock();  // after a reward was refused
    void BeginLoading();
    void UpdateScoreInfo(const Messages::QuestScoreInfos& infos);

    void OnCreate() override;

    REFLECTED_COMPONENT(QuestBottomWidget)

private:
    struct Window {  // the first and the last mark that are shown
        int First = 0;
        int Last = 0;
    };
    static float GetRatio(float start, float end, float value) {
        return end == start ? 1 : (value - start) / (end - start);
    }
    Window GetItemList() const;
    float ScoreAt(int index) const;
    int FindReceived(const Messages::QuestScoreInfos& before) const;  // the reward that was taken since, or -1
    void PlayScrollAnim(int receivedIndex, bool immediate);
    engine::Routine CoSlide(std::vector<float> places, float strip, float fill, float delay, bool immediate);
    void OnRewardRequested(engine::SceneObject& button, int score);

    engine::Ref<engine::ui::Widget> _contents;
    engine::Ref<engine::SceneObject> _moveTransform;  // at 0 while the scale begins with a score of 0
    engine::Ref<AnimationWidget> _loadingIcon;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<engine::ui::Label> _totalScoreLabel;
    engine::Ref<engine::ui::Sprite> _progress;
    engine::Ref<QuestBottomRewardWidget> _rewardBase;
    ListObjectPool<QuestBottomRewardWidget> _rewardItemPool;
    std::vector<Messages::QuestScoreReward> _scoreRewards;  // the first stands for a score of 0
    Messages::QuestScoreInfos _scoreInfos;
    bool _interactionLock = false;
    engine::RoutineHandle _slide;
};
