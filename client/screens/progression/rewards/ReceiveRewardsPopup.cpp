/*
 * Queues reward announcements and shows them one at a time in a single popup. The Show... methods
 * turn a message into rows and pass an Argument to AddQueue; ProcessQueue moves the front entry
 * into _shown and calls Show. FillData and OnShow read just _shown, so entries still waiting can't
 * disturb the one on screen. Entries stay queued while the parent screen is hidden, and Hide moves
 * on to the next entry before it lets the popup close.
 */
#include "progression/rewards/ReceiveRewardsPopup.h"

#include <algorithm>
#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "gamedata/Quests.h"
#include "hud/TalkWindow.h"
#include "hud/alarms/ChapterGroup.h"
#include "messages/progression/Quest.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/SupportRequest.h"
#include "progression/Advice.h"
#include "progression/rewards/AdviceRewardItemWidget.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/SelectableButton.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

REFLECT_COMPONENT(ReceiveRewardsPopup, TooltipBase,
                  FIELDS(_showTweener, _rewardTitle, _kScrollView, _bottomWidget, _button, _rewardedEffect, _layout),
                  CALLS())

namespace {
constexpr const char* QuestSound = "ui_menu_quest_recieve";
constexpr const char* FactionSound = "ui_menu_faction_recieve";
}

void ReceiveRewardsPopup::OnAwake() {
    RaisePanels();
    _button->Clicked.Add(*this, &ReceiveRewardsPopup::Hide);
    _button->SetEffect(PresetButton::Effect::Emphasis);
    _parent = UIUtility::FindComponentInParent<UIBase>(&Object());
    // Rewards may arrive while the parent is hidden, and ProcessQueue leaves them waiting then.
    // This starts them once the parent is back. Without the IsVisible test, an entry that the
    // player hasn't confirmed yet would be replaced.
    if (auto* visibility = _parent ? _parent->VisibleController() : nullptr)
        visibility->Changed.Add(*this, [this](bool isVisible) {
            if (isVisible && !IsVisible())
                ProcessQueue();
        });
}

void ReceiveRewardsPopup::ShowQuestRewarded(const Messages::QuestRewardResults& results) {
    // A quest that isn't in the design data is titled with its raw id. A result without a reward
    // still gets its popup, with no rows.
    const auto quest = Yaml::QuestsYml::Get(results.QuestId);
    RewardRows rows;
    if (results.Reward)
        rows.Add(*results.Reward, false);
    AddQueue({T::_("{0} 완료", quest ? std::string(quest->Subject) : results.QuestId), rows.Take(),
              std::string(T::_("확인")), true, QuestSound});
}

void ReceiveRewardsPopup::ShowAdviceReward(const Logic::LearningGuide::Advice& advice, bool isRewarded) {
    RewardRows rows;
    rows.Add(advice);
    // The same popup serves as a preview: with isRewarded false the button has no text, which
    // makes FillData switch off the bottom part, and the effect stays off.
    AddQueue({T::_("{0} 달성 보상", advice.Name()), rows.Take(),
              std::string(isRewarded ? T::_("확인") : std::string_view()), isRewarded, isRewarded ? QuestSound : ""});
}

void ReceiveRewardsPopup::ShowAcceptedSupportRewards(const Messages::AcceptedSupportRewards& rewards) {
    RewardRows rows;
    rows.Add(rewards.RandomRewards, true);
    rows.Add(rewards.Rewards, false);
    AddQueue({std::string(T::_("지원 요청 성공")), rows.Take(), std::string(T::_("확인")), true, FactionSound});
}

void ReceiveRewardsPopup::ShowMissionRewarded(const Messages::Rewarded& rewarded, const Messages::Rewarded* bonus) {
    RewardRows rows;
    rows.Add(rewarded.Reward, false);
    // The bonus may be null. Its rows are added last, but Take moves them to the front.
    if (bonus)
        rows.Add(bonus->Reward, true);
    AddQueue({std::string(T::_("임무 완료")), rows.Take(), std::string(T::_("확인")), true, QuestSound});
}

void ReceiveRewardsPopup::ShowAttachmentReceived(const Messages::Rewarded& rewarded) {
    RewardRows rows;
    rows.Add(rewarded.Reward, false);
    std::vector<RewardRow> received = rows.Take();
    if (received.empty())  // a letter without anything in it
        return;
    AddQueue({std::string(T::_("우편 받기")), std::move(received), std::string(T::_("확인")), false, QuestSound});
}

void ReceiveRewardsPopup::AddQueue(Argument argument) {
    _queue.push_back(std::move(argument));
    // While the popup is open the new entry just waits; the player's next confirmation reaches it
    // through Hide.
    if (!IsVisible())
        ProcessQueue();
}

bool ReceiveRewardsPopup::ProcessQueue() {
    if (_parent && !_parent->Visible())
        return true;
    if (_queue.empty())
        return false;
    // The entry has to be in _shown before Show, as the text, rows, effect and sound are taken
    // from there.
    _shown = std::move(_queue.front());
    _queue.pop_front();
    Show();
    return true;
}

// Nobody talks meanwhile, and no chapter begins.
static void ShowStory(bool isShown) {
    constexpr float ReturnTime = 0.2f;
    // Either screen may be absent, hence the null tests. They vanish at once (time 0) and come
    // back over ReturnTime.
    for (const UIBase* screen : std::initializer_list<UIBase*>{UIManager::FindScript<TalkWindow>(),
                                                               UIManager::FindScript<UI::Alarm::ChapterGroup>()})
        if (screen && screen->VisibleController())
            screen->VisibleController()->SetVisible(isShown, "ReceiveRewardsPopup", isShown ? ReturnTime : 0);
}

void ReceiveRewardsPopup::OnEnable() {
    TooltipBase::OnEnable();
    // OnShow doesn't raise the signal itself, so listeners hear of an open popup here; OnHide
    // sends the matching false.
    if (IsVisible())
        VisibleChanged(true);
}

void ReceiveRewardsPopup::Hide() {
    // With A on screen and B queued, the first click puts B into the open popup, and the second
    // finds the queue empty and closes it.
    if (!ProcessQueue())
        TooltipBase::Hide();
}

void ReceiveRewardsPopup::OnHide() {
    TooltipBase::OnHide();
    ShowStory(true);
    VisibleChanged(false);
}

void ReceiveRewardsPopup::FillData() {
    _rewardTitle->SetText(_shown.Title);
    _bottomWidget->Object().SetActive(!_shown.Button.empty());
    if (!_shown.Button.empty())
        _button->SetText(_shown.Button);
    auto& nodes = _kScrollView->Nodes();
    nodes.BeginLoad();
    for (const RewardRow& row : _shown.Items) {
        auto& node = *nodes.GetNext()->Get<AdviceRewardItemWidget>();
        node.SetTitle(row.Title, row.SubTitle).SetSupText(row.Sup).SetBonus(row.IsBonus);
        row.Item ? node.SetIcon(*row.Item) : node.SetIcon(row.Icon);
    }
    nodes.EndLoad();
}

// As high as designed, or as all rewards need, if the screen has room for them.
void ReceiveRewardsPopup::UpdateLayout() {
    constexpr float ScreenMargins = 32;
    // The first pass lays the popup out at its designed size, because both the missing height and
    // the room left are measured from that.
    const engine::Vec2 designed = _layout.UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
    _kScrollView->UpdateLayout(true);
    const float missing = _kScrollView->ContentsLength() - UIUtility::PanelInnerSize(*_kScrollView->Panel()).y;
    const float room = static_cast<float>(UIManager::SafeHeight()) - ScreenMargins - designed.y;
    // Example: designed 500 high, rows 700 long in a panel of 400, safe height 720. Missing is 300
    // and room is 720 - 32 - 500 = 188, so the popup grows by 188 and the rest is scrolled. If the
    // rows fit, missing isn't positive and the design stands.
    if (const float more = std::min(missing, room); more > 0) {
        _layout.UpdateLayout(designed.x, designed.y + more);
        UIUtility::UpdateAnchors(&Object());
    }
    _kScrollView->ResetPosition();
}

void ReceiveRewardsPopup::OnShow() {
    TooltipBase::OnShow();
    ShowStory(false);
    if (_showTweener)
        _showTweener->Play();
    if (_rewardedEffect) {
        // Set on each showing, since one popup object is used for previews and for received
        // rewards in turn.
        _rewardedEffect->Object().SetActive(_shown.EffectOn);
        if (_shown.EffectOn)
            _rewardedEffect->Play();
    }
    SoundManager::PlayEvent(_shown.Sound, SoundPosition::Empty);
}
