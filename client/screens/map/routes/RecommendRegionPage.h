#pragma once

#include <optional>
#include <vector>

#include "map/routes/RouteNodes.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Widget;
}
class SelectableButton;
class UnstableRoutesWaveSprite;

// A page of the window of estates: a small chart with islands that are good to settle on, for those who live on an
// island that lasts.
class RecommendRegionPage : public engine::Component {
public:
    void Show(bool refreshRegions);
    void Hide();
    bool IsShown() const { return Object().OwnActive(); }
    void NextRecommendStableRegions();
    engine::SceneObject* GetRegionNodeTransform(Shared::Region::Role role) const;  // null for none

    void OnFrame() override;

    REFLECTED_COMPONENT(RecommendRegionPage)

private:
    void Init();
    void SetWaiting(bool isWaiting);
    void SetRoutes(const std::vector<std::optional<ExploreData::Route>>& routes);
    void OnClickHelpLabel(engine::SceneObject& label);

    engine::Ref<engine::SceneObject> _emptyPage;
    engine::Ref<engine::SceneObject> _mainPage;
    engine::Ref<ExploreRegionNode> _baseRegion;
    std::vector<engine::Ref<engine::ui::Widget>> _regionPositions;  // each for one island, somewhere in it
    engine::Ref<engine::ui::Label> _baseHelpLabel;
    engine::Ref<SelectableButton> _nextRecommendButton;
    engine::Ref<engine::ui::Widget> _mapBackground;
    engine::Ref<UnstableRoutesWaveSprite> _leftWaveSprite;  // pale bands at both sides of the chart
    engine::Ref<UnstableRoutesWaveSprite> _rightWaveSprite;

    ListObjectPool<ExploreRegionNode> _regions;
    ListObjectPool<engine::ui::Label> _helpLabels;
    bool _isWaitRecommendRoutes = false;
    bool _isSuitableRegionRole = false;
    bool _isInit = false;
    int _chartWidth = 0;  // that the bands fit
    int _asked = 0;
};
