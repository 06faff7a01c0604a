#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/ui/Widget.h"
#include "map/routes/ChartRandom.h"
#include "map/routes/RouteNodes.h"
#include "uikit/ListObjectPool.h"

class WorldRoutesViewer;

// The chart of the world is cut into four areas that lie side by side. In each, a place stands the higher, the colder
// its climate is.
namespace WorldRoutes {

inline constexpr int BiomeRows = 5;
int GetBiomeGridIndex(Shared::Region::Biome biome);  // -1 for those that no island is made of
engine::Vec2 GetRandomPositionOffset(ChartRandom& random);

using Role = Shared::Region::Role;
using Biome = Shared::Region::Biome;

// The first islands of every player, and the villages.
class BeginnerStableArea : public engine::ui::Widget {
public:
    engine::Signal<const RoutePtr&> RouteClicked;

    void Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes, WorldRoutesViewer& parent);
    void UpdateLayout(ChartRandom& random);
    const std::vector<ExploreRegionNode*>& Nodes() const { return _shown; }

    REFLECTED_COMPONENT(BeginnerStableArea)

private:
    engine::Vec2 _tutorialPosition{0};  // shares of the area, like the others
    engine::Vec2 _safehousePosition{0};
    std::vector<engine::Vec2> _stablePositions;
    engine::Ref<engine::SceneObject> _tutorialRegion;
    engine::Ref<engine::SceneObject> _safehouseRegion;
    engine::Ref<engine::ui::Label> _tutorialRegionNameLabel;
    engine::Ref<engine::ui::Label> _safehouseRegionNameLabel;

    std::vector<ExploreRegionNode*> _stableRegions;  // one for each position
    std::vector<ExploreRegionNode*> _shown;
};

// The islands for towns. While there are none, three signs stand for those that may be found.
class ExpertStableArea : public engine::ui::Widget {
public:
    engine::Signal<const RoutePtr&> RouteClicked;
    engine::Signal<> RecommendUrbanClicked;

    void Set(const ExploreData::Region& myRegion, const std::vector<RoutePtr>& routes, WorldRoutesViewer& parent);
    void UpdateLayout(ChartRandom& random);
    bool IsLocked() const;
    std::vector<ExploreRegionNode*> Nodes() const;

    REFLECTED_COMPONENT(ExpertStableArea)

private:
    struct Place {
        ExploreRegionNode* Node;
        int Row;
        int Column = -1;
    };
    void OnNodeClick(ExploreRegionNode& node);
    int ChooseColumn(const Place& place, std::size_t runStart, std::size_t previousRun, ChartRandom& random) const;

    ListObjectPool<ExploreRegionNode> _regions;
    std::vector<Place> _list;
};

// The seas of the islands that don't last, by their levels.
class UnstableArea : public engine::ui::Widget {
public:
    engine::Signal<const std::shared_ptr<const Yaml::RegionTemplate>&> RoutesSelected;

    void Set(const std::vector<RoutePtr>& routes, WorldRoutesViewer& parent);
    void UpdateLayout(ChartRandom& random);
    float GetShadowOffset() const { return _shadowOffset; }  // where it begins to be out of reach
    const std::vector<RoutePtr>* GetUnstableRoutes(const Yaml::RegionTemplate& area) const;
    engine::SceneObject* FindRoutesArea(Role role, Biome biome, int level) const;

    REFLECTED_COMPONENT(UnstableArea)

private:
    struct Area {
        std::shared_ptr<const Yaml::RegionTemplate> Template;
        ExploreAreaNode* Node;
    };
    void MakeNodes(WorldRoutesViewer& parent);

    float _xMargin = 200;  // of a column
    int _minLevel = -1;    // below 0 for any
    int _maxLevel = -1;
    std::array<std::vector<Area>, BiomeRows> _routes;  // by rows, the lowest level first
    bool _isInit = false;
    float _shadowOffset = 0;
};
}
