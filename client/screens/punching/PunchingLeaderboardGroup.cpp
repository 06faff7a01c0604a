/*
 * Shows the punching rankings of the selected category, with the player's own score in a row of
 * its own. Viewing a machine requests its data, opens the window and shows a loading ring until
 * the leaderboard system reports an update. That update, a change of category, a successful
 * opening and a resize all end in RefreshLeaderboards, which rebuilds the list from the system's
 * stored results. The loading flag holds back such rebuilds while an answer is awaited.
 */
#include "punching/PunchingLeaderboardGroup.h"

#include "core/KUtility.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerInfo.h"
#include "punching/LeaderboardCategoryListWidget.h"
#include "punching/PunchRankingItem.h"
#include "social/PlayerInfoManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/scroll/KScrollView.h"
#include "world/ImmovableBase.h"

REFLECT_COMPONENT(PunchingLeaderboardGroup, UIBase,
                  FIELDS((_categoryList, Required), _kScrollView, _myScore, _myRankingItemWidget, _noData,
                         _delaySecForOpen),
                  CALLS())

void PunchingLeaderboardGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    PunchingLeaderboardSystem::Instance().LeaderboardsUpdated.Add(*this,
                                                                  &PunchingLeaderboardGroup::OnLeaderboardsUpdated);
    InteractionSystem::Instance().AddInteractionHandler(InteractionData::Interaction::ViewPunchRanking,
                                                        [self = engine::Ref(this)](const InteractionObject& target) {
                                                            if (self)
                                                                self->OnViewRanking(target);
                                                        });
    _categoryList->SelectionChanged.Add(*this, [this](Category) { RefreshLeaderboards(); });
    OnOpenSucceed.Add(*this, &PunchingLeaderboardGroup::RefreshLeaderboards);
    // A loading flag left set would make RefreshLeaderboards return early, so closing clears it
    // along with the ring.
    OnCloseSucceed.Add(*this, [this] { ShowLoadingRing(false); });
}

void PunchingLeaderboardGroup::OnViewRanking(const InteractionObject& target) {
    const ImmovableBase* machine = target.ImmovableTarget();
    if (!machine)
        return;
    PunchingLeaderboardSystem::UpdateLeaderboards(*machine);
    Open();
    // Clearing comes after Open on purpose. If the opening succeeds at once, its refresh has
    // already filled in old results, which are removed here; if it succeeds later, the loading
    // flag set here stops that refresh.
    ClearLeaderboards();
}

void PunchingLeaderboardGroup::OnLeaderboardsUpdated() {
    const auto refresh = [this] {
        // The flag has to fall first, or the refresh on the next line would do nothing.
        ShowLoadingRing(false);
        RefreshLeaderboards();
    };
    if (IsOpened())
        return refresh();
    // While the window is closed, the update waits for the configured delay, 2 seconds by default,
    // before it opens the window and fills it.
    KUtility::DelayedCall(
        *this,
        [this, refresh] {
            Open();
            refresh();
        },
        _delaySecForOpen);
}

void PunchingLeaderboardGroup::ClearLeaderboards() {
    _kScrollView->Nodes().Clear();
    _kScrollView->ResetPosition();
    _myScore->Object().SetActive(false);
    _noData->SetActive(false);
    ShowLoadingRing(true);
}

void PunchingLeaderboardGroup::ShowLoadingRing(bool isShown) {
    // The flag is set even when there is no popup group to lend a ring, since the refresh logic
    // depends on the flag and not on the ring.
    _isLoading = isShown;
    auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
    if (ring && isShown)
        ring->AttachToWidget(_kScrollView->Object());
    else if (ring)
        ring->DetachFromWidget(_kScrollView->Object());
}

// Players whom nobody knows are left out.
void PunchingLeaderboardGroup::RefreshLeaderboards() {
    if (_isLoading)
        return;
    const Category category = _categoryList->CurrentCategory;
    PunchingLeaderboardSystem::Contents shown = PunchingLeaderboardSystem::Instance().GetLeaderboard(category);
    std::erase_if(shown, [](const Messages::LeaderboardContent& entry) {
        return !PlayerInfoManager::GetCachedPlayerInfoOrEmpty(entry.UserId).Valid;
    });
    // Ranks are computed after unknown players were removed, so ranks[i] belongs to shown[i] and
    // both lists have the same length.
    const std::vector<int> ranks = PunchingLeaderboardSystem::RanksOf(shown);
    const bool isRanked = category != Category::Recently;

    const auto& mine = PunchingLeaderboardSystem::Instance().MyScore();
    _myScore->Object().SetActive(mine.has_value());
    if (mine) {
        int rank = 0;
        // Both user and damage must match, so another entry of the same player with a different
        // score does not lend its rank. If nothing matches, rank stays 0 and the row shows "-".
        for (std::size_t i = 0; i < shown.size() && rank == 0; ++i)
            if (shown[i].UserId == mine->UserId && shown[i].Damage.value_or(0) == mine->Damage.value_or(0))
                rank = ranks[i];
        if (const auto& me = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(mine->UserId); me.Valid)
            _myRankingItemWidget->Refresh(*mine, me, isRanked ? std::optional(rank) : std::nullopt);
    }
    // Makes room for the player's own row below the list: a row 80 high gives an offset of 92, no
    // own score gives 0. The anchors must be updated afterwards for this to show.
    _kScrollView->Object().Get<engine::ui::Panel>()->Anchor.Bottom.Absolute = mine ? _myScore->Height() + 12 : 0;
    UIUtility::UpdateAnchors(&_kScrollView->Object());

    auto& nodes = _kScrollView->Nodes();
    nodes.BeginLoad();
    for (std::size_t i = 0; i < shown.size(); ++i)
        nodes.GetNext()->Get<PunchRankingItemWidget>()->Refresh(
            shown[i], PlayerInfoManager::GetCachedPlayerInfoOrEmpty(shown[i].UserId),
            isRanked ? std::optional(ranks[i]) : std::nullopt);
    nodes.EndLoad();
    _kScrollView->ResetPosition();
    _noData->SetActive(shown.empty());
}

void PunchingLeaderboardGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // During loading this changes nothing, because the refresh returns early.
    if (IsOpened())
        RefreshLeaderboards();
}
