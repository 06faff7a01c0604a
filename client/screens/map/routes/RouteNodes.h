#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "gamedata/ExploreData.h"
#include "uikit/SpriteData.h"

namespace engine::ui {
class Label;
class Sprite;
}

using RoutePtr = std::shared_ptr<const ExploreData::Route>;

// How islands and sea areas look on the charts, from the layout of the sea-route screen.
namespace RouteLooks {

enum class AreaType { Risky, RiskyUnlink, RiskyLock, Outpost, OutpostUnlink, OutpostLock };
REFLECTED_ENUM(AreaType)

struct RegionLayout {
    Shared::Region::Biome Biome = Shared::Region::Biome::Invalid;
    SpriteData Sprite;
    engine::Color Color;
    REFLECTED
};
struct AreaLayout {
    AreaType Type = AreaType::Risky;
    SpriteData Sprite;                        // in place of that of the biome
    engine::Color SpriteColor{0, 0, 0, 0};    // mixed in by its alpha
    engine::Color SpriteBgColor{0, 0, 0, 0};  // likewise
    SpriteData Background;                    // turns behind the area
    float BackgroundRotateSpeed = 0;          // turns a second
    REFLECTED
};

extern std::vector<RegionLayout> BiomeLayouts;
extern std::vector<AreaLayout> TypeLayouts;
extern bool ReadyToUrbanExplore;  // a new island for towns can be found from this port

const RegionLayout& Get(Shared::Region::Biome biome);
}

// What all nodes of a chart have: they are tapped, and show a name, a climate and a season.
class RouteNodeBase : public engine::Component, public engine::ui::TouchHandler {
public:
    void OnClick() override;

    REFLECTED_COMPONENT(RouteNodeBase)

protected:
    virtual void Click() = 0;
    void SetText(std::string_view name, int level);
    void SetSeason(const Yaml::RegionTemplate* region);

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Sprite> _regionSprite;
    engine::Ref<engine::ui::Sprite> _biomeSprite;
    engine::Ref<engine::SceneObject> _newMaker;
    engine::Ref<engine::ui::Sprite> _seasonEmblem;
};

// An island.
class ExploreRegionNode : public RouteNodeBase {
public:
    engine::Signal<ExploreRegionNode&> Clicked;

    void Set(RoutePtr route, bool isBig = false);  // null for one that may be found
    void Set(const ExploreData::Region& region);   // there is no way there: the player is on it
    const RoutePtr& Route() const { return _route; }
    const ExploreData::Region* Region() const { return _region ? &*_region : nullptr; }

    REFLECTED_COMPONENT(ExploreRegionNode)

protected:
    void Click() override { Clicked(*this); }

private:
    void Show(bool isBig);

    RoutePtr _route;
    std::optional<ExploreData::Region> _region;
    std::optional<engine::Vec3> _baseNamePosition;
};

// An island that does not last, among others of its sea area.
class UnstableRegionNode : public RouteNodeBase {
public:
    engine::Signal<UnstableRegionNode&> Clicked;

    void Set(RoutePtr route);
    const RoutePtr& Route() const { return _route; }

    REFLECTED_COMPONENT(UnstableRegionNode)

protected:
    void Click() override { Clicked(*this); }

private:
    RoutePtr _route;
};

// A sea area, with all islands of one kind in it.
class ExploreAreaNode : public RouteNodeBase {
public:
    engine::Signal<ExploreAreaNode&> Clicked;

    void Set(std::shared_ptr<const Yaml::RegionTemplate> area, std::vector<RoutePtr> routes);
    const std::shared_ptr<const Yaml::RegionTemplate>& Template() const { return _template; }
    const std::vector<RoutePtr>& Routes() const { return _routes; }

    void OnFrame() override;

    REFLECTED_COMPONENT(ExploreAreaNode)

protected:
    void Click() override { Clicked(*this); }

private:
    engine::Ref<engine::ui::Sprite> _decorationBg;
    std::shared_ptr<const Yaml::RegionTemplate> _template;
    std::vector<RoutePtr> _routes;
    float _rotateSpeed = 0;
    float _turn = 0;
};
