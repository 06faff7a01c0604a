/*
 * Samples the local player's tile position once a frame and thins it out into a history, which
 * pooled dots then show. A new entry and a change of the map's scale both just set _isDirty, and
 * OnLateFrame clears it as it draws. The history is in tiles, so a new scale needs a redraw but no
 * new samples.
 */
#include "map/MoveTrail.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "map/MapContext.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(MoveTrail, engine::Component, FIELDS(_dot, _maxCount, _trailDistance), CALLS())

void MoveTrail::OnFirstFrame() {
    _moveHistorySprites.SetBase(_dot);
    _moveHistorySprites.Init();
    MapContext::Instance()->ScaleChanged.Add(*this, [this] { _isDirty = true; });
}

void MoveTrail::OnLateFrame() {
    if (!PlayerBehavior::LocalPlayer || !TerrainA6::IsPlayerInitialized())
        return;
    _isDirty |= Remember(TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition()));
    if (std::exchange(_isDirty, false))
        Draw();
}

// A jump, such as a warp, begins a new trail.
bool MoveTrail::Remember(const Vec2& tile) {
    // By default 4 / 2 = 2 tiles: a position 1.5 from the newest entry is skipped, one 2.1 away is
    // added.
    const float step = static_cast<float>(_trailDistance) / 2;
    // Measured from the previous frame, so walking on from a dot isn't taken for a jump.
    if (glm::distance(std::exchange(_lastPlayerTile, tile), tile) > step)
        _moveHistory.clear();
    if (!_moveHistory.empty() && glm::distance(_moveHistory.front(), tile) <= step)
        return false;
    _moveHistory.push_front(tile);
    if (_moveHistory.size() > static_cast<std::size_t>(_maxCount))
        _moveHistory.pop_back();
    return true;
}

void MoveTrail::Draw() {
    const MapContext& map = *MapContext::Instance();
    _moveHistorySprites.Set(static_cast<int>(_moveHistory.size()));
    for (int i = 0; engine::ui::Widget * dot : _moveHistorySprites) {
        dot->Place().SetLocalPosition({map.TileToMapPosition(_moveHistory[static_cast<std::size_t>(i)], true), 0});
        // With _maxCount 20 the newest dot gets 1, the twentieth 1 - 19/20 = 0.05.
        dot->SetAlpha(1 - static_cast<float>(i++) / static_cast<float>(_maxCount));
    }
}
