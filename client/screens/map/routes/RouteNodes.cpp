/*
 * Dresses the nodes that stand for islands and sea areas on the charts with a name, level, biome
 * look, season emblem and mark for new ones. Set gives a node its route, region or area, and the
 * looks are then found in the lists of RouteLooks, which all nodes share. Those lists must be
 * filled before nodes are set, or the nodes get default looks. Area nodes also derive a state from
 * their routes and the player's level, and turn their background each frame.
 */
#include "map/routes/RouteNodes.h"

#include <algorithm>
#include <cmath>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Regions.h"
#include "progression/SeasonSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UISound.h"

using L10N::T;
using Shared::Region::Biome;
using Shared::Region::Role;

namespace RouteLooks {
REFLECT_ENUM(AreaType, Risky, RiskyUnlink, RiskyLock, Outpost, OutpostUnlink, OutpostLock)
REFLECT(RegionLayout, Biome, Sprite, Color)
REFLECT(AreaLayout, Type, Sprite, SpriteColor, SpriteBgColor, Background, BackgroundRotateSpeed)

std::vector<RegionLayout> BiomeLayouts;
std::vector<AreaLayout> TypeLayouts;
// Decides what an ExploreRegionNode without a region says: that an island can be found there, or
// nothing.
bool ReadyToUrbanExplore = false;

const RegionLayout& Get(Shared::Region::Biome biome) {
    // Being static, the default can be returned by reference like an entry of the list. A
    // reference to an entry holds only as long as BiomeLayouts is not changed.
    static const RegionLayout Unknown;
    const auto found = std::ranges::find(BiomeLayouts, biome, &RegionLayout::Biome);
    return found == BiomeLayouts.end() ? Unknown : *found;
}
}

REFLECT_COMPONENT(RouteNodeBase, engine::Component,
                  FIELDS(_nameLabel, _regionSprite, _biomeSprite, _newMaker, _seasonEmblem), CALLS())
REFLECT_COMPONENT(ExploreRegionNode, RouteNodeBase, FIELDS(), CALLS())
REFLECT_COMPONENT(UnstableRegionNode, RouteNodeBase, FIELDS(), CALLS())
REFLECT_COMPONENT(ExploreAreaNode, RouteNodeBase, FIELDS(_decorationBg), CALLS())

namespace {
engine::Color Mixed(const engine::Color& color, const engine::Color& other) {
    // The alpha of the second colour is the strength of the tint and not a transparency: at 0 the
    // first colour stays as it is. The result keeps the alpha of the first.
    engine::Color mixed = engine::ui::Mix(color, other, other.A);
    mixed.A = color.A;
    return mixed;
}
}

void RouteNodeBase::OnClick() {
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    Click();
}

void RouteNodeBase::SetText(std::string_view name, int level) {
    std::string text(name);
    // A level of 0 or less is left out, and without a name the level stands alone with no empty
    // line above it.
    if (level > 0)
        text += engine::Concat(text.empty() ? "" : "\n", LocalizeUtil::FormatLevel(level));
    _nameLabel->SetText(text);
}

void RouteNodeBase::SetSeason(const Yaml::RegionTemplate* region) {
    Logic::Season::Util::SetIcon(_seasonEmblem, region ? std::string_view(region->Season) : std::string_view(), true);
}

void ExploreRegionNode::Set(RoutePtr route, bool isBig) {
    _route = std::move(route);
    // The region is copied out of the route, so that Show works alike for both forms of Set.
    _region = _route ? std::optional(_route->Region) : std::nullopt;
    Show(isBig);
}

void ExploreRegionNode::Set(const ExploreData::Region& region) {
    // A node used before may still hold a route, which a click would then follow to the wrong
    // island.
    _route = nullptr;
    _region = region;
    Show(false);
}

void ExploreRegionNode::Show(bool isBig) {
    constexpr float BelowBigIslands = 20;
    // The place of the label is remembered once and each offset counts from it. Counting from the
    // current place would lower the label by 20 more each time a big island is set.
    if (!_baseNamePosition)
        _baseNamePosition = _nameLabel->Place().LocalPosition();
    // The island the player is on is drawn big, whatever the caller asked for.
    isBig |= _region && _region->Id == Session::Region.Id;
    if (_region)
        SetText(_region->Name, _region->Level());
    else
        SetText(RouteLooks::ReadyToUrbanExplore ? T::_("발견가능") : std::string_view(), 0);
    const auto& look = RouteLooks::Get(_region ? _region->MajorBiome() : Biome::Invalid);
    _regionSprite->SetSpriteName(isBig ? "explore_map_myisland" : "explore_map_island");
    // The size is taken from the sprite, so this must follow the choice of its name.
    _regionSprite->MakePixelPerfect();
    _regionSprite->SetColor(look.Color);
    look.Sprite.Set(_biomeSprite);
    _nameLabel->Place().SetLocalPosition(*_baseNamePosition - engine::Vec3(0, isBig ? BelowBigIslands : 0, 0));
    SetSeason(_region ? _region->Template.get() : nullptr);
    _newMaker->SetActive(_region && _region->IsNew());
}

void UnstableRegionNode::Set(RoutePtr route) {
    _route = std::move(route);
    // The route must not be null here, unlike in ExploreRegionNode.
    const ExploreData::Region& region = _route->Region;
    // An island not yet found still shows its level and season, but its name, biome and mark for
    // new ones are held back.
    const bool isKnown = !region.Id.empty();
    SetText(isKnown ? std::string_view(region.Name) : T::_("발견가능"), region.Level());
    const auto& look = RouteLooks::Get(isKnown ? region.MajorBiome() : Biome::Invalid);
    _regionSprite->SetColor(look.Color);
    look.Sprite.Set(_biomeSprite);
    SetSeason(region.Template.get());
    _newMaker->SetActive(isKnown && region.IsNew());
}

void ExploreAreaNode::Set(std::shared_ptr<const Yaml::RegionTemplate> area, std::vector<RoutePtr> routes) {
    using RouteLooks::AreaType;
    _template = std::move(area);
    _routes = std::move(routes);
    // The template must not be null; an empty list of routes is allowed and leads to the locked
    // and unlinked states below.
    const bool isOutpost = _template->Role == Role::Outpost;
    SetText(T::_(isOutpost ? T::N_("{0} 무법섬 해역") : T::N_("{0} 해역"), T::_(_template->ApparentClimate)),
            _template->Level);

    AreaType type = isOutpost ? AreaType::Outpost : AreaType::Risky;
    // With an AvailableLevel of 30 and no routes, a player of level 25 sees the area locked and
    // one of level 30 sees it unlinked. A single route makes it open at any level.
    if (_routes.empty() && StatisticsSystem::Instance().Level() < _template->AvailableLevel)
        type = isOutpost ? AreaType::OutpostLock : AreaType::RiskyLock;
    else if (_routes.empty())
        type = isOutpost ? AreaType::OutpostUnlink : AreaType::RiskyUnlink;
    const auto found = std::ranges::find(RouteLooks::TypeLayouts, type, &RouteLooks::AreaLayout::Type);
    const RouteLooks::AreaLayout areaLook = found == RouteLooks::TypeLayouts.end() ? RouteLooks::AreaLayout() : *found;
    const auto& biomeLook = RouteLooks::Get(_template->MajorBiome());
    (areaLook.Sprite.atlas ? areaLook.Sprite : biomeLook.Sprite).Set(_biomeSprite);
    // An area sprite without an atlas leaves the icon of the biome in place. The tint is mixed
    // into the colour the sprite has by now, so it comes after Set.
    _biomeSprite->SetColor(Mixed(_biomeSprite->Color(), areaLook.SpriteColor));
    _regionSprite->SetColor(Mixed(biomeLook.Color, areaLook.SpriteBgColor));

    _decorationBg->Object().SetActive(areaLook.Background.atlas != nullptr);
    areaLook.Background.Set(_decorationBg);
    _rotateSpeed = areaLook.BackgroundRotateSpeed;
    // A random start keeps areas with the same speed from turning in step.
    _turn = engine::Random::Value();
    SetSeason(_template.get());
    _newMaker->SetActive(std::ranges::any_of(_routes, [](const RoutePtr& route) { return route->Region.IsNew(); }));
}

void ExploreAreaNode::OnFrame() {
    // The speed is in turns per second; at 0 or below the background stands still.
    if (_rotateSpeed <= 0)
        return;
    // The turn stays below 1, so it does not lose precision over a long time. From 0.95, a frame
    // of 0.1 seconds at speed 1 gives 1.05, which wraps to 0.05 and an angle of -18 degrees.
    _turn = std::fmod(_turn + engine::Time::Delta * _rotateSpeed, 1.0f);
    _decorationBg->Place().SetLocalEulerAngles({0, 0, -360 * _turn});
}
