/*
 * Keeps a sign over the spot where the player died and reports when he has come back to it.
 * Changes of the map points, dying and respawning lead to Refresh, which works out the place and
 * sets or clears the sign. The end of a move leads to OnPlayerMoveEnded, which measures against
 * the place that Refresh stored.
 */
#include "map/navigation/DeathPointHelper.h"

#include "map/MapSystem.h"
#include "map/PointsExtension.h"
#include "map/navigation/NavigateGroup.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

namespace Logic::Map {

namespace {
constexpr const char* DeathPointKey = "Points:Death";
}

DeathPointHelper::DeathPointHelper(MapSystem& parent) : _parent(parent) {
    parent.PointsUpdated.Add(*this, [this] { Refresh(); });
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        player->Died.Add(*this, [this](PlayerBehavior&) { Refresh(); });
        player->Respawned.Add(*this, [this](PlayerBehavior&) { Refresh(); });
    }
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveEnded.Add(*this, [this] { OnPlayerMoveEnded(); });
}

void DeathPointHelper::Refresh() {
    auto* signs = UIManager::FindScript<UI::NavigateGroup>();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    _deathPosition.reset();
    if (player && player->IsAlive() && PointsExtension::HasReachableDeathPoint(_parent.Points))
        _deathPosition = TerrainA6::TilePositionToClientPosition(_parent.Points.DeathPoint->Tile, true);
    // The place is stored even when there is no NavigateGroup to show it, since OnPlayerMoveEnded
    // needs it too.
    if (!signs)
        return;
    if (_deathPosition)
        signs->Point().SetTarget(DeathPointKey, "todo_icon_player_dead", 0, {}, {}, *_deathPosition,
                                 PointTargetController::NavigateType::Point);
    else
        signs->Point().ClearTarget(DeathPointKey);
}

void DeathPointHelper::OnPlayerMoveEnded() {
    // Six metres, at the 100 units per metre that PointTargetWidget counts with.
    constexpr float Reach = 600;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!_deathPosition || !player || glm::distance(*_deathPosition, player->CurrentPosition()) > Reach)
        return;
    // Forgotten along with the message, so that further moves nearby send nothing until a Refresh
    // finds a death point again.
    _deathPosition.reset();
    Connections::Frontend().Send(Messages::RemoveDeathPoint{});
}
}
