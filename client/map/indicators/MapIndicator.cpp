/*
 * Gives a marker its place, its look and its visibility. It either follows an object or stands on
 * a tile, and each SetTarget clears what the other has set. Reasons to hide are bits of one
 * number, and the object is active only while that is zero.
 */
#include "map/indicators/MapIndicator.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "player/PlayerBehavior.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(MapIndicator, engine::Component, FIELDS(_sprite), CALLS())
REFLECT_COMPONENT(MapIconIndicator, MapIndicator, FIELDS(), CALLS())
REFLECT_COMPONENT(MapPlayerIndicator, MapIndicator, FIELDS(), CALLS())

void MapIndicator::SetTarget(engine::SceneObject* worldObject) {
    _target = worldObject;
    // Without an object this tile makes IsValid false, which is how SetTarget(nullptr) leaves a
    // marker without a place.
    _tile = {-1, -1};
}

void MapIndicator::SetTarget(const Point2& tile) {
    _target = nullptr;
    _tile = tile;
}

void MapIndicator::ToggleHideFlag(HideFlag flag, bool hide) {
    // With Reveal (1) and Minimap (2) the number is 3; taking Minimap away leaves 1, so the marker
    // stays hidden.
    _hideFlag = hide ? _hideFlag | flag : _hideFlag & ~flag;
    Object().SetActive(!IsHidden());
}

engine::Vec2 MapIndicator::GetTile() const {
    if (_target)
        return TerrainA6::ClientPositionToTilePosition(_target->Place().Position());
    // The middle of the tile: (4, 7) gives (4.5, 7.5).
    return _tile.ToVector2() + 0.5f;
}

void MapIndicator::OnInitialized() {
    _hideFlag = 0;
    CheckReveal = false;
    SetTarget(nullptr);
    Object().SetActive(true);
}

void MapIndicator::SetSprite(const std::string& icon, const engine::Color& color, int size, int depth) {
    _sprite->SetSpriteName(icon);
    _sprite->SetColor(color);
    _sprite->SetDimensions(size, size);
    _sprite->SetDepth(depth);
}

void MapPlayerIndicator::OnInitialized() {
    MapIndicator::OnInitialized();
    SetPlayer(nullptr);
}

void MapPlayerIndicator::SetPlayer(PlayerBehavior* player) {
    constexpr engine::Color Others = engine::Color::FromBytes(188, 185, 183);
    // Otherwise the earlier player would go on hiding and showing this marker.
    if (_player)
        _player->VisibleChanged.Remove(*this);
    _player = player;
    SetTarget(player ? &player->Object() : nullptr);
    if (!player)
        return;
    CheckReveal = !player->IsLocalPlayer();
    if (player->IsLocalPlayer())
        SetSprite("icon_map_myplayer", PresetColor::UIPaleRed, 30, 90);
    else
        SetSprite("icon_map_otherplayer", Others, 20, 20);
    player->VisibleChanged.Add(*this, [this](bool isVisible) { ToggleHideFlag(EntityVisible, !isVisible); });
    // The event tells only of changes, so the present state is applied here.
    ToggleHideFlag(EntityVisible, !player->GetVisible());
}
