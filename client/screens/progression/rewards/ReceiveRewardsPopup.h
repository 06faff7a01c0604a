#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "progression/rewards/RewardRows.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"

namespace Messages {
struct AcceptedSupportRewards;
struct QuestRewardResults;
struct Rewarded;
}
namespace engine::ui {
class Label;
}
class KScrollView;
class SelectableButton;
class TweenerPlayer;
class UIBase;

// Tells the player what he has just received. Several rewards wait for each other: each confirmation shows the next.
class ReceiveRewardsPopup : public TooltipBase {
public:
    engine::Signal<bool> VisibleChanged;

    void ShowQuestRewarded(const Messages::QuestRewardResults& results);
    void ShowAdviceReward(const Logic::LearningGuide::Advice& advice, bool isRewarded);  // else it only shows them
    void ShowAcceptedSupportRewards(const Messages::AcceptedSupportRewards& rewards);
    void ShowMissionRewarded(const Messages::Rewarded& rewarded, const Messages::Rewarded* bonus);
    void ShowAttachmentReceived(const Messages::Rewarded& rewarded);

    void OnEnable() override;
    void Hide() override;
    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(ReceiveRewardsPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    struct Argument {
        std::string Title;
        std::vector<RewardRow> Items;
        std::string Button;  // none for a preview
        bool EffectOn = false;
        std::string Sound;
    };

    void AddQueue(Argument argument);
    bool ProcessQueue();  // whether something is shown, or waits for the screen below

    engine::Ref<TweenerPlayer> _showTweener;
    engine::Ref<engine::ui::Label> _rewardTitle;
    engine::Ref<KScrollView> _kScrollView;
    engine::Ref<engine::ui::Widget> _bottomWidget;
    engine::Ref<SelectableButton> _button;
    engine::Ref<TweenerPlayer> _rewardedEffect;
    RectLayout _layout;
    std::deque<Argument> _queue;
    Argument _shown;
    engine::Ref<UIBase> _parent;
};
