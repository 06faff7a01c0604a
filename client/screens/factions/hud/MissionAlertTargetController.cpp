/*
 * Floats a marker on the screen over the building that a faction mission calls for, and colours
 * its indicator on the map to match. The controller listens to missions, buildings and indicators
 * and hands the news to its widgets. A widget holds one state, one building and one indicator,
 * which can arrive in any order, so each arrival triggers Refresh. The place on the screen is
 * worked out anew each late frame.
 */
#include "factions/hud/MissionAlertTargetController.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "crafting/RecipeSystem.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "factions/Faction.h"
#include "factions/MissionToDo.h"
#include "map/MapSystem.h"
#include "map/indicators/MapIndicators.h"
#include "render/MainCamera.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "uikit/PresetColor.h"
#include "world/TerrainMeta.h"

using Logic::Map::IndicatorType;

namespace UI {

REFLECT_COMPONENT(MissionAlertTargetWidget, engine::Component,
                  FIELDS(_body, _icon, _idleIcon, _border, _arrow, _component, _offset), CALLS())
REFLECT_COMPONENT(MissionAlertTargetController, engine::Component, FIELDS(_widgets), CALLS())

void MissionAlertTargetWidget::Set(MissionState state) {
    if (std::exchange(_currentState, state) != state)
        Refresh();
}

void MissionAlertTargetWidget::Meet(Artifact& building) {
    // The first building with the wanted component stays; others are passed over while it is held.
    if (_building || !building.Blueprint || !building.Blueprint->HasComponent(_component))
        return;
    _building = &building;
    Refresh();
}

void MissionAlertTargetWidget::Release(const MapIndicator& indicator) {
    // Without this the widget would go on using an indicator that has been given back.
    // UpdateIndicator can then look for another.
    if (_indicator.Get() == &indicator)
        _indicator = nullptr;
}

// The building may be known to everybody, or only since the player has seen it.
void MissionAlertTargetWidget::UpdateIndicator() {
    if (_indicator)
        return;
    // Places from the terrain data go by their tile as text, the building that was met by its
    // EntityId. A Get that yields nothing leaves the search going.
    for (const TerrainData::Indicator& known : TerrainMeta::Indicators) {
        const auto blueprint = RecipeSystem::Instance().GetBlueprint(known.EntityType);
        if (blueprint && blueprint->HasComponent(_component) && known.Tile.size() == 2 && !_indicator)
            _indicator = MapIndicators::Get(Point2(known.Tile[0], known.Tile[1]).ToString(), IndicatorType::Artifact);
    }
    if (!_indicator && _building)
        _indicator = MapIndicators::Get(_building->EntityId, IndicatorType::Artifact);
    // The state may have been set before there was an indicator to colour.
    if (_indicator)
        Refresh();
}

void MissionAlertTargetWidget::Refresh() {
    constexpr float Radius = 32;
    const bool isReady = _currentState == MissionState::Ready;
    if (_indicator && MapIndicators::HasInstance()) {
        // Taken off first in either case, so a repeated Refresh does not add a second effect and
        // leaving Ready clears it.
        MapIndicators::Instance()->RemoveAreaEffectIndicator(*_indicator);
        if (isReady)
            MapIndicators::Instance()->AddAreaEffectIndicator(*_indicator, PresetColor::UIYellow, Radius, 0, true);
    }
    _icon->Object().SetActive(isReady);
    _idleIcon->Object().SetActive(!isReady);
    for (engine::ui::Sprite* sprite : {_border.Get(), _arrow.Get()})
        sprite->SetColor(isReady ? PresetColor::UIYellow : PresetColor::UIWhite);
}

void MissionAlertTargetWidget::UpdatePosition() {
    if (_currentState == MissionState::Disabled || !_building)
        return _body->SetActive(false);
    UpdateIndicator();
    const engine::Vec3 place = MainCamera::WorldToUIPos(_building->InteractionPosition() + _offset);
    const engine::Vec2 half = engine::Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) / 2.0f;
    // The place is measured from the middle of the screen, and the limit is half the diagonal: for
    // 1920 by 1080 that is about 1101, so 1100 passes and 1102 does not.
    _body->SetActive(glm::length(engine::Vec2(place)) < glm::length(half) &&
                     ScreenAreaManager::Instance()->IsFree(place));
    Object().Place().SetLocalPosition({place.x, place.y, 0});
}

void MissionAlertTargetController::OnFirstFrame() {
    auto& factions = FactionSystem::Instance();
    // The radio station takes its state as it is sent; Delivery has its own worked out from the
    // factions.
    factions.MissionStateUpdated.Add(
        *this, [this](FactionSystem::MissionState state) { GetWidget(Type::RadioStation).Set(state); });
    factions.FactionsUpdated.Add(*this, &MissionAlertTargetController::OnFactionsUpdated);
    if (MapIndicators* indicators = MapIndicators::Instance())
        indicators->Released.Add(*this, [this](const MapIndicator& indicator) {
            for (const auto& widget : _widgets)
                widget->Release(indicator);
        });
    MapSystem::Instance().IndicatorsInitialized.Add(*this, [this] {
        for (const auto& widget : _widgets)
            widget->UpdateIndicator();
    });
    if (ArtifactManager* buildings = ArtifactManager::Instance())
        buildings->Added.Add(*this, [this](Artifact& building) {
            for (const auto& widget : _widgets)
                widget->Meet(building);
        });
}

// Things are wanted when the next step of a mission is to bring them.
void MissionAlertTargetController::OnFactionsUpdated() {
    using enum FactionSystem::MissionState;
    const auto& factions = FactionSystem::Instance().GetFactions();
    const bool hasMission =
        std::ranges::any_of(factions, [](const auto& faction) { return faction->Mission.has_value(); });
    // A faction without a list of steps or a current step does not count. One mission whose step
    // is not a delivery gives Idle; without a mission the state is Disabled, whatever the steps
    // say.
    const bool isWanted = std::ranges::any_of(factions, [](const auto& faction) {
        const auto entry = FactionSystem::FindFactionToDoCollection(faction->Type());
        const auto* step = entry ? entry->GetCurrentToDo() : nullptr;
        return step && step->MissionType == Shared::Faction::MissionTodoType::Delivery;
    });
    GetWidget(Type::Delivery).Set(!hasMission ? Disabled : isWanted ? Ready : Idle);
}

void MissionAlertTargetController::OnLateFrame() {
    for (const auto& widget : _widgets)
        widget->UpdatePosition();
}
}
