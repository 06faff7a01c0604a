/*
 * Holds a marker's target and its reasons to be hidden. The target is either a world object or a
 * tile, and the object is active exactly while no hide flag is set.
 */
#include "map/indicators/MapIndicator.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(MapIndicator, engine::Component, FIELDS(), CALLS())

void MapIndicator::SetTarget(engine::SceneObject* worldObject) {
    _target = worldObject;
    // Drops the old tile, so a marker whose object is gone becomes invalid instead of jumping back
    // there.
    if (worldObject)
        _tile = {-1, -1};
}

void MapIndicator::SetTarget(const Point2& tile) {
    _target = nullptr;
    _tile = tile;
}

void MapIndicator::ToggleHideFlag(HideFlag flag, bool hide) {
    const bool wasHidden = IsHidden();
    _hideFlag = hide ? _hideFlag | static_cast<int>(flag) : _hideFlag & ~static_cast<int>(flag);
    // Reached on a change only, so the old hidden state is the new active state.
    if (IsHidden() != wasHidden)
        Object().SetActive(wasHidden);
}

engine::Vec2 MapIndicator::GetTile() const {
    if (_target)
        return TerrainA6::ClientPositionToTilePosition(_target->Place().Position());
    // The middle of the tile: {10, 4} gives (10.5, 4.5).
    return IsValid() ? _tile.ToVector2() + 0.5f : engine::Vec2(0);
}

engine::ui::Widget* MapIndicator::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

void MapIndicator::OnInitialized() {
    _hideFlag = 0;
    Tooltip.clear();
    CheckReveal = StickToBoundary = false;
    SetTarget(Point2(-1, -1));
    // Flags were reset without `ToggleHideFlag`, so the object has to be switched on by hand.
    Object().SetActive(true);
}
