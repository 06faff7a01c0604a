#pragma once

#include "punching/PunchingLeaderboardSystem.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Widget;
}
class InteractionObject;
class KScrollView;
class LeaderboardCategoryListWidget;
class PunchRankingItemWidget;

// The rankings of a punching machine: the latest blows, the best of this island and the best of all. It also opens by
// itself after a blow.
class PunchingLeaderboardGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PunchingLeaderboardGroup)

protected:
    void OnScreenResized() override;

private:
    using Category = PunchingLeaderboardSystem::Category;

    void OnViewRanking(const InteractionObject& target);
    void OnLeaderboardsUpdated();
    void ClearLeaderboards();
    void ShowLoadingRing(bool isShown);
    void RefreshLeaderboards();

    engine::Ref<LeaderboardCategoryListWidget> _categoryList;
    engine::Ref<KScrollView> _kScrollView;
    engine::Ref<engine::ui::Widget> _myScore;
    engine::Ref<PunchRankingItemWidget> _myRankingItemWidget;
    engine::Ref<engine::SceneObject> _noData;
    float _delaySecForOpen = 2;  // after a blow, so that it is seen
    bool _isLoading = false;
};
