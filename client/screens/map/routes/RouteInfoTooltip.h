#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "map/routes/RouteNodes.h"

class InfoTooltip;

// Fills the tooltip of the charts with one island: what it is, how long it lasts, what the player has explored there,
// and the way to it.
class RouteInfoTooltip : public engine::Component {
public:
    using OnClick = std::function<void(const RoutePtr&)>;

    // Null stands for an island that is still to be found. What is known of others is asked for first.
    static RouteInfoTooltip* Show(const RoutePtr& route, OnClick onClick);

    bool IsVisible() const;
    engine::SceneObject* ButtonTransform() const;  // null while it is hidden
    const RoutePtr& Route() const { return _route; }
    Shared::Region::Role GetRouteRole() const;  // Invalid without a route

    void OnFrame() override;

    REFLECTED_COMPONENT(RouteInfoTooltip)

private:
    struct CountStruct {
        int Value = 0;
        int Max = 0;
    };
    void Set(const RoutePtr& route, OnClick onClick);
    void Refresh();
    bool UpdateTimerLabel();
    void OnClickButton();
    bool IsUnknownRegion() const { return !_route || _route->Region.Id.empty(); }

    engine::Ref<InfoTooltip> _tooltip;
    RoutePtr _route;
    OnClick _onClick;
    int _shown = 0;  // answers about an island that was shown before come too late
    bool _isWaiting = false;
    bool _hasTimer = false;
    double _timeLabelUpdateAt = 0;  // real time
    CountStruct _explored;          // warpholes and craters
};
