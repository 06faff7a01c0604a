#pragma once

#include <vector>

#include "map/routes/ChartPage.h"
#include "map/routes/WorldRoutesAreas.h"
#include "messages/buildings/Estate.h"
#include "uikit/ListObjectPool.h"

class KWidgetScrollView;
class WorldRoutesBackground;
class WorldRoutesViewerShadow;

// The chart of the world: all islands that the player can sail to, and the seas of those that come and go. One island
// always gives the same picture.
class WorldRoutesViewer : public ChartPage {
public:
    using Role = Shared::Region::Role;
    using Biome = Shared::Region::Biome;

    engine::Signal<const RoutePtr&> RouteClicked;
    engine::Signal<const std::shared_ptr<const Yaml::RegionTemplate>&> UnstableAreaClicked;
    engine::Signal<> RecommendUrbanClicked;

    // `reset` brings the player's own island into the middle.
    void Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes, bool reset);
    const std::vector<RoutePtr>* GetUnstableRoutes(const Yaml::RegionTemplate& area) const;

    // For the guide's hand; null when there is none.
    engine::SceneObject* GetIslandTransform(Role role, Biome biome, int level) const;
    engine::SceneObject* GetUnstableRoutesTransform(Role role, Biome biome, int level) const;

    // For the areas.
    void SetCurrentCursor(ExploreRegionNode& node);
    ExploreRegionNode& RegionNodeBase() const { return *_regionNodebase; }
    ExploreAreaNode& AreaNodeBase() const { return *_areaNodeBase; }

    REFLECTED_COMPONENT(WorldRoutesViewer)

private:
    void Init();
    void UpdateLayout();
    void ApplyShadow();
    void ScrollToCursor();
    void RefreshRegionPoint();
    void DrawRegionPoint(ExploreRegionNode& node, const char* sprite, int index);
    std::vector<ExploreRegionNode*> RegionNodes() const;

    engine::Ref<ExploreRegionNode> _regionNodebase;
    engine::Ref<ExploreAreaNode> _areaNodeBase;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<WorldRoutes::BeginnerStableArea> _beginnerStableArea;
    engine::Ref<WorldRoutes::UnstableArea> _beginnerUnstableArea;
    engine::Ref<WorldRoutes::ExpertStableArea> _expertStableArea;
    engine::Ref<WorldRoutes::UnstableArea> _expertUnstableArea;
    engine::Ref<engine::SceneObject> _currentCursor;
    engine::Ref<WorldRoutesBackground> _background;
    engine::Ref<WorldRoutesViewerShadow> _shadowSprite;
    engine::Ref<engine::ui::Sprite> _pointSpriteBase;

    bool _isInit = false;
    std::uint32_t _randomSeed = 0;
    bool _isValidCurrentCursor = false;
    Messages::EstateLicenses _estateLicenses;
    ListObjectPool<engine::ui::Sprite> _pointSprites;
};
