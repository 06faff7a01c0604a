/*
 * Makes swayable shrubs near the viewer sway, either when a timer comes due in OnFrame or at once
 * when someone calls RiseWind. Both ways lead to SwayNearShrubs, which walks the tiles around the
 * viewer, filters what grows there and passes the length of the gust to the shrubs it finds.
 */
#include "world/WindManager.h"

#include "engine/objects/ReflectComponent.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/ShrubComponent.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"
#include "world/Viewer.h"

REFLECT_COMPONENT(WindManager, engine::Component, FIELDS(_windPeriod, _windForce, _windCurve, _windTime), CALLS())

void WindManager::OnFrame() {
    if (_windTimer.CheckTime())
        SwayNearShrubs();
}

bool WindManager::IsSwayable(const NaturalSpriteObject& natural) {
    return natural.KSprite && natural.KSprite->IsSwayable;
}

void WindManager::SwayNearShrubs() const {
    const Viewer* viewer = Viewer::Current();
    // Without a viewer there is no middle to search around, so this gust is dropped.
    if (!viewer)
        return;
    constexpr int NearRange = 5;  // tiles
    const engine::Vec2 under = TerrainA6::ClientPositionToTilePosition(viewer->CurrentPosition());
    const Point2 middle(under.x, under.y);
    // From -5 to 5 in both directions, corners included, makes 11 by 11, or 121 tiles for a gust.
    for (int x = -NearRange; x <= NearRange; ++x)
        for (int y = -NearRange; y <= NearRange; ++y) {
            const TileObject* tile = TerrainA6::GetTileObject(middle + Point2(x, y));
            // A missing tile, a tile without a natural object and an object of another class all
            // end up as null here, so one test below covers them.
            auto* natural = tile ? dynamic_cast<NaturalSpriteObject*>(tile->NaturalObject()) : nullptr;
            if (!natural || !IsSwayable(*natural))
                continue;
            if (auto* shrub = dynamic_cast<ShrubComponent*>(natural->NaturalComponent()))
                shrub->Sway(_windTime);
        }
}
