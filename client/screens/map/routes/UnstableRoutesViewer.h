/*
 * Declares the page for one sea area and its discovery panel. The page owns the flow: its Set
 * hands routes to pooled nodes and the area to the panel, which gets its numbers from the server
 * later.
 */
#pragma once

#include <vector>

#include "map/routes/ChartPage.h"
#include "map/routes/RouteNodes.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class DragScrollView;
class Label;
class Sprite;
}
class DiscoverAnimalInfoWidget;
class DiscoverBiocomInfoWidget;

// What the player has discovered of a kind of islands: animals and plants.
class RegionDiscoverInfoWidget : public engine::Component {
public:
    // May be called again before the server has answered; only an answer for the latest region is
    // shown.
    void Set(const Yaml::RegionTemplate& region);

    REFLECTED_COMPONENT(RegionDiscoverInfoWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _progressLabel;
    engine::Ref<engine::ui::Sprite> _progressGauge;
    engine::Ref<DiscoverBiocomInfoWidget> _life;
    engine::Ref<DiscoverAnimalInfoWidget> _animals;
    // The region last set, against which answers are checked.
    std::string _templateId;
};

// One sea area: its islands, in rings around the middle.
class UnstableRoutesViewer : public ChartPage {
public:
    engine::Signal<const RoutePtr&> RouteClicked;

    // Places the islands anew and scrolls back to the start each time.
    void Set(const Yaml::RegionTemplate& area, const std::vector<RoutePtr>& routes);
    // Null if no island here matches.
    engine::SceneObject* GetIslandTransform(Shared::Region::Role role, Shared::Region::Biome biome, int level) const;

    REFLECTED_COMPONENT(UnstableRoutesViewer)

private:
    void UpdateLayout();

    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::Ref<UnstableRegionNode> _baseNode;
    engine::Ref<RegionDiscoverInfoWidget> _discoverInfo;
    ListObjectPool<UnstableRegionNode> _nodes;
};
