// What is around the avatar of a player: tiles, houses, water, bushes.
#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerCondition.h"
#include "player/riding/Driver.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "render/shadows/ContactShadowManager.h"
#include "render/shadows/PlaneShadows.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"
#include "world/WaterRipple.h"
#include "world/WeatherManager.h"

using engine::Vec3;

TileObject* PlayerBehavior::CurrentTileObject() const {
    return TerrainA6::GetTileObject(CurrentTile);
}

void PlayerBehavior::OnTileChanged(const Point2&, const Point2& current) {
    CurrentBiome = TerrainA6::TilePositionToBiome(current);
    const TileObject* tile = CurrentTileObject();
    // Whoever hovers above a house is not inside it.
    const bool isIndoor = tile && tile->IsIndoor && !(_driver && _driver->IsHovering());
    // The player may have a new avatar since the last time.
    if (IsLocalPlayer() && CustomColorCorrectionEffect::Exist())
        CustomColorCorrectionEffect::Instance()->SetIndoors(isIndoor);
    // Told at every change of tile, before the early return below, which is for the parts that
    // matter only when indoors and outdoors change.
    if (IsLocalPlayer() && WeatherManager::Exist())
        WeatherManager::Instance()->SetIndoors(isIndoor);
    if (std::exchange(_isIndoor, isIndoor) == isIndoor)
        return;
    if (Shadows)
        Shadows->SetVisible(!isIndoor, VisibleObject::Inside);
    if (ContactShadowManager* shadows = ContactShadowManager::Exist() ? ContactShadowManager::Instance() : nullptr) {
        constexpr float FloorHeight = 10;
        // Indoors a contact shadow takes the place of the one hidden above; outdoors it is removed
        // again.
        if (!isIndoor)
            shadows->Remove(Object());
        else if (ContactShadowModel* shadow = shadows->Create(Object(), IsLocalPlayer(), !IsLocalPlayer()))
            shadow->SetHeight(FloorHeight);
    }
    // Comes last, so listeners find _isIndoor and the shadows already up to date.
    IsIndoorChanged(isIndoor);
}

void PlayerBehavior::SetWaterDepthLevel(DepthLevel level) {
    if (std::exchange(_waterDepthLevel, level) != level)
        MotionConditionChanged();
}

void PlayerBehavior::ProcessWaterDepth() {
    if (_driver && _driver->IsHovering())
        return;
    const Vec3 before = CurrentPosition();
    // A height from the path goes first, and the depth of the water is then not looked at. Zero
    // means that the path gives none.
    if (const float height = PathMovable().Height; height != 0)
        return SetCurrentPosition({before.x, height, before.z});
    CharacterBehavior::ProcessWaterDepth();
    const ClipInfo* motion = LastPlayerClipInfo();
    // From here on it is only about the dead, in water at least up to the waist and with a motion
    // tagged as Dead.
    if (IsAlive() || WaterDepthLevel() < DepthLevel::Waist || !motion ||
        !motion->HasAnimTag(PlayerAnimationClipTag::Dead))
        return;
    // Once it has fallen, the body comes up and floats where it can be found.
    constexpr float RiseSpeed = 60;
    // Bobs between -13 and -7, once in about 3.1 seconds.
    const float surface = std::sin(2 * engine::Time::Now) * 3 - 10;
    const bool isFalling = GetCurrentAnimationClipInfo().AnimTime > 0;
    // The height stays while the clip is under way. Then the body rises by 60 a second, from -70
    // in about one second, and min stops it at the surface. before.y was read ahead of the base
    // class, so what that did to the height does not count.
    const float height = isFalling ? before.y : std::min(surface, before.y + RiseSpeed * engine::Time::Delta);
    SetCurrentPosition({before.x, height, before.z});
}

void PlayerBehavior::ProcessWaterRipple() {
    // Both ripples are made together at the first contact with water and then kept, so testing one
    // is enough. Who never gets wet needs none.
    if (!_rippleOnRiver) {
        if (WaterDepthLevel() == DepthLevel::Land)
            return;
        _rippleOnRiver = std::make_unique<WaterRipple>("Particle/FX_WaterRipple_Moving_01.prefab", true);
        _rippleOnOcean = std::make_unique<WaterRipple>("Particle/FX_WaterRipple_standing_01.prefab", false);
    }
    for (WaterRipple* ripple : {_rippleOnRiver.get(), _rippleOnOcean.get()}) {
        // These ripples are for somebody who stands still on his own feet.
        if (IsMoving || IsRiding())
            ripple->Stop();
        else
            ripple->Process(GetBiome(), WaterDepthLevel(), CurrentPosition());
    }
}

void PlayerBehavior::ProcessAffectNearObject() {
    if (_driver && _driver->IsHovering())
        return;
    // The base class sets both flags anew, so the old values are needed to see whether the motion
    // has to be chosen again.
    const bool wasInBush = IsBushWhacking, wasOnRoad = IsRoadRunning;
    CharacterBehavior::ProcessAffectNearObject();
    if (wasInBush != IsBushWhacking || wasOnRoad != IsRoadRunning)
        MotionConditionChanged();
}

float PlayerBehavior::SwimmableDepthRatio() const {
    return PlayerCondition::SwimmableDepthRatio();
}
