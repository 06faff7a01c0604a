#pragma once

#include <memory>
#include <optional>

#include "map/routes/RouteNodes.h"
#include "ui/UIBase.h"

namespace Messages {
struct Routes;
}
class RouteInfoTooltip;
class UnstableRoutesViewer;
class WorldRoutesViewer;

// The charts: that of the world, and that of the sea area which the player looks into.
class RoutesViewer : public engine::Component {
public:
    using Role = Shared::Region::Role;
    using Biome = Shared::Region::Biome;

    engine::Signal<const RoutePtr&> RouteClicked;
    engine::Signal<> RecommendUrbanClicked;

    void InitializeStaticData();  // how islands look, also for charts elsewhere
    void Set(const Messages::Routes& routes);
    bool Back();  // true when there was nothing to go back to
    bool HasBack() const { return _selectedTemplate != nullptr; }
    engine::SceneObject* GetIslandTransoform(Role role, Biome biome, int level) const;

    void OnEnable() override;

    REFLECTED_COMPONENT(RoutesViewer)

private:
    void Init();
    void ViewerReset();
    void OnLoaded();
    void RefreshPage();
    void SelectUnstableRoutes(const std::shared_ptr<const Yaml::RegionTemplate>& area);

    std::vector<RouteLooks::RegionLayout> _regionBiomeLayouts;
    std::vector<RouteLooks::AreaLayout> _areaTypeLayouts;
    engine::Ref<WorldRoutesViewer> _worldViewer;
    engine::Ref<UnstableRoutesViewer> _unstableViewer;

    std::vector<RoutePtr> _routeList;
    int _fills = 0;                                                 // what was asked for an earlier list comes too late
    std::shared_ptr<const Yaml::RegionTemplate> _selectedTemplate;  // null on the chart of the world
    bool _isResetLayout = true;
    bool _isInit = false;
};

// Where the player sails from a port: he looks at the charts, picks an island and pays the fare.
class ExploreGroup : public UIBase {
public:
    using Role = Shared::Region::Role;
    using Biome = Shared::Region::Biome;

    engine::Signal<const ExploreData::Route&> TravelRequested;  // who listens delays the voyage a little

    std::string_view UriAttribute() const override { return "Explore"; }

    void Open(const std::string& entityId, const Point2& tile);  // of the port
    void TravelRegion(const RoutePtr& route);

    // For the guide's hand.
    engine::SceneObject* GetIslandTransoform(Role role, Biome biome, int level) const;
    bool IsTargetToolTipVisible(Role role, Biome biome, int level) const;
    engine::SceneObject* GetTooltipButtonTransoform() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ExploreGroup)

protected:
    void Open() override { UIBase::Open(); }
    bool TryOpen() override;
    bool TryClose() override;

private:
    void AddInteractionHandlers();
    void CheckFoundRegion();
    void Recommend(Role role, const std::string* templateId);
    static void AskToWithdraw(const std::string& entityId, const Point2& tile);

    engine::Ref<RoutesViewer> _routesViewer;
    std::optional<ExploreData::Port> _port;  // while it is open
    engine::Ref<RouteInfoTooltip> _lastTooltip;
};
