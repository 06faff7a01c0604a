/*
 * Lends out markers from pools, one pool for each template found in OnAwake, and keeps those in
 * use in _indicators. GetOrAddIndicator finds a marker by id and type or takes one from the pool
 * of its kind. Removal goes through RemoveWhere, which keeps the list and the pools in step.
 * OnLateFrame drops markers without a target and places the others.
 */
#include "map/indicators/MapIndicators.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/objects/ReflectComponent.h"
#include "map/MapContext.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(MapIndicators, engine::Component, FIELDS(), CALLS())

namespace {
// In tiles from the player.
constexpr float MinimapReach = 48;
constexpr float RevealReach = 9;
}

void MapIndicators::OnAwake() {
    for (MapIndicator* indicator : Object().GetAllInChildren<MapIndicator>(true)) {
        auto& pool = *_pools.emplace_back(std::make_unique<Pool>());
        pool.SetBase(indicator);
        pool.Init();
    }
    GameManager::PreReconnect.Add(*this, [this] { RemoveWhere([](const MapIndicator&) { return true; }); });
}

// Compares the exact class of each template, so one of a derived class does not serve for its
// base. Null if no template has that class.
MapIndicators::Pool* MapIndicators::PoolOf(const std::type_info& kind) {
    const auto found = std::ranges::find_if(_pools, [&](const auto& pool) {
        const MapIndicator* base = pool->BaseObject() ? pool->BaseObject()->template Get<MapIndicator>() : nullptr;
        return base && typeid(*base) == kind;
    });
    return found == _pools.end() ? nullptr : found->get();
}

MapIndicator* MapIndicators::Get(const std::string& id, IndicatorType type) {
    if (!HasInstance())
        return nullptr;
    for (const auto& indicator : Instance()->_indicators)
        if (indicator && indicator->Type == type && indicator->Id == id)
            return indicator;
    return nullptr;
}

MapIndicator* MapIndicators::GetOrAddIndicator(const std::type_info& kind, const std::string& id, IndicatorType type) {
    if (MapIndicator* known = Get(id, type)) {
        if (typeid(*known) == kind)
            return known;
        // The same id and type with another class: the old marker goes back to its own pool before
        // a new one is taken.
        Remove(id, type);
    }
    Pool* pool = PoolOf(kind);
    MapIndicator* added = pool ? pool->Add() : nullptr;
    if (!added)
        return nullptr;
    added->Id = id;
    added->Type = type;
    // Clears the target, so the caller has to set one before the next OnLateFrame, or the marker
    // is removed again.
    added->OnInitialized();
    _indicators.emplace_back(added);
    return added;
}

void MapIndicators::Release(MapIndicator& indicator) {
    indicator.OnInitialized();  // lets go of what it has followed
    if (Pool* pool = PoolOf(typeid(indicator)))
        pool->Remove(pool->IndexOf(&indicator));
}

template <class Matches>
void MapIndicators::RemoveWhere(Matches matches) {
    // Entries whose marker no longer exists are erased along the way, whatever is being looked
    // for. A live one is erased only if it matches, and is released first.
    std::erase_if(_indicators, [&](const engine::Ref<MapIndicator>& indicator) {
        if (!indicator || !matches(*indicator))
            return !indicator;
        Release(*indicator);
        return true;
    });
}

void MapIndicators::Remove(const std::string& id, IndicatorType type) {
    if (HasInstance())
        Instance()->RemoveWhere(
            [&](const MapIndicator& indicator) { return indicator.Type == type && indicator.Id == id; });
}

void MapIndicators::Remove(IndicatorType type) {
    if (HasInstance())
        Instance()->RemoveWhere([type](const MapIndicator& indicator) { return indicator.Type == type; });
}

void MapIndicators::OnLateFrame() {
    const MapContext* map = MapContext::HasInstance() ? MapContext::Instance() : nullptr;
    if (!map || !PlayerBehavior::LocalPlayer)
        return;
    // Has to come before the loop, which uses each reference without testing it.
    RemoveWhere([](const MapIndicator& indicator) { return !indicator.IsValid(); });
    const Vec2 player = TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition());
    for (const auto& indicator : _indicators) {
        const Vec2 tile = indicator->GetTile();
        const float away = glm::distance(tile, player);
        // A marker 50 tiles away is hidden on the small map but not for this reason on the world
        // map. The limit for Reveal holds on both.
        indicator->ToggleHideFlag(MapIndicator::Minimap, !map->IsWorldMapMode() && away >= MinimapReach);
        indicator->ToggleHideFlag(MapIndicator::Reveal, indicator->CheckReveal && away >= RevealReach);
        // A hidden marker keeps its old position, and gets a new one in the same frame in which it
        // shows again.
        if (!indicator->IsHidden())
            indicator->Place().SetLocalPosition({map->TileToMapPosition(tile, true), 0});
    }
}
