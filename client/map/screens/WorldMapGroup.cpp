/*
 * Takes over the shared map context while the big map is open and lets gestures move and zoom it.
 * TryOpen docks the map before the base class opens the screen. Opened then centres it on the
 * local player and subscribes to gestures, exploration and scale changes, and Closed ends those
 * subscriptions and hands the map back to the minimap. What Opened subscribes to, Closed has to
 * drop again, or a closed screen would go on reacting.
 */
#include "map/screens/WorldMapGroup.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "map/MapContext.h"
#include "map/MapSystem.h"
#include "map/screens/MinimapGroup.h"
#include "map/screens/WorldMapScaleInfo.h"
#include "player/InputSystem.h"
#include "player/PlayerBehavior.h"
#include "ui/UIExtension.h"
#include "ui/UIGaugeWithPercentage.h"
#include "ui/UIManager.h"
#include "ui/text/T.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

using L10N::T;

REFLECT_COMPONENT(WorldMapGroup, UIBase,
                  FIELDS(_attachDock, _worldMapBG, _exploreGaugeElement, _indicatorLabel, _scaleInfo), CALLS())

void WorldMapGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    OnOpenSucceed.Add(*this, &WorldMapGroup::Opened);
    OnCloseSucceed.Add(*this, &WorldMapGroup::Closed);
    engine::ui::EventListener::Get(*_worldMapBG).DoubleClicked.Add(*this, [this](engine::SceneObject*) {
        ZoomInSteps();
    });
    _indicatorLabel->SetText(
        T::Format("{0} {1}  [icon=icon_map_otherplayer] {2}  [icon=icon_map_house] {3}  [icon=icon_map_port] {4}  "
                  "[FF6A00][icon=icon_map_bonfire][-] {5}",
                  UIExtension::ToEncodedColor("[icon=icon_map_myplayer]", PresetColor::UIPaleRed), T::_("내 위치"),
                  T::_("다른 유저"), T::_("숙소"), T::_("항구"), T::_("모닥불")));
}

bool WorldMapGroup::TryOpen() {
    // Opened and the gesture handlers use the instance without a check, so the screen must not
    // open when there is none.
    if (!MapContext::HasInstance())
        return false;
    MapContext::Instance()->Attach(true, *_attachDock);
    return UIBase::TryOpen();
}

void WorldMapGroup::Opened() {
    MapContext& map = *MapContext::Instance();
    // Without a local player the map keeps the focus it had.
    if (PlayerBehavior::LocalPlayer)
        map.FocusToTilePostion(TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition()));
    auto& input = InputSystem::Instance();
    input.On(InputCommand::GesturePanning, *this,
             [this](const InputCommandMessage& message) { OnGesturePanningProcess(message); });
    input.On(InputCommand::GestureZoom, *this,
             [this](const InputCommandMessage& message) { OnGestureZoomProcess(message); });
    MapSystem::Instance().ExploredPOIsUpdated.Add(*this, &WorldMapGroup::UpdateExploredPOIs);
    map.ScaleChanged.Add(*this, &WorldMapGroup::RefreshScaleInfo);
    // The signals report later changes, so both displays are filled once by hand here.
    UpdateExploredPOIs();
    RefreshScaleInfo();
}

void WorldMapGroup::Closed() {
    auto& input = InputSystem::Instance();
    input.Off(InputCommand::GesturePanning, *this);
    input.Off(InputCommand::GestureZoom, *this);
    MapSystem::Instance().ExploredPOIsUpdated.Remove(*this);
    // The map context may already be gone when the screen closes, so it is checked here although
    // Opened relies on it.
    if (MapContext::HasInstance())
        MapContext::Instance()->ScaleChanged.Remove(*this);
    if (auto* minimap = UIManager::FindScript<MinimapGroup>())
        minimap->AttachMapContext();
}

void WorldMapGroup::UpdateExploredPOIs() {
    const auto& map = MapSystem::Instance();
    using POI = Shared::System::PointOfInterest;
    const int found =
        map.GetPOICount(POI::Warphole) + map.GetPOICount(POI::CargoWarphole) + map.GetPOICount(POI::Crater);
    const int total = map.EntireWarpholeCount() + map.EntireCraterCount();
    // With nothing to discover there is no ratio to show, so the gauge is switched off.
    if (total < 1)
        _exploreGaugeElement->Deactivate();
    else
        _exploreGaugeElement->SetTitle(T::_("발견한 탐험지점")).SetGauge(found, total);
}

void WorldMapGroup::RefreshScaleInfo() {
    constexpr float UnitsPerMeter = 100;
    // The terrain's length in metres, at 100 units to the metre. Divided by WorldMapSize below, it
    // tells how many metres one unit of the map stands for; the zoom is passed separately.
    const auto meters = static_cast<float>(TerrainMeta::TileCount * TerrainA6::SingleTileSize) / UnitsPerMeter;
    _scaleInfo->Refresh(MapContext::Instance()->CurrentZoomScale(), meters / MapContext::WorldMapSize);
}

void WorldMapGroup::OnGesturePanningProcess(const InputCommandMessage& message) {
    MapContext& map = *MapContext::Instance();
    // The adjustment turns the gesture from screen pixels into UI units, so the map keeps pace
    // with the finger.
    map.Focus(map.Offset() +
              engine::Vec2(message.GestureVector) * UIManager::Instance()->UIRoot()->PixelSizeAdjustment());
    InputSystem::Instance().Gesture().NotifyGestureProcessed();
}

void WorldMapGroup::OnGestureZoomProcess(const InputCommandMessage& message) {
    // The z of the gesture is the change of scale, while x and y are the point to zoom around.
    MapContext::Instance()->Zoom(message.GestureVector.z, engine::Vec2(message.GestureVector));
    auto& input = InputSystem::Instance();
    input.Gesture().NotifyGestureProcessed();
    input.StopPropagation();
}

void WorldMapGroup::ZoomInSteps() {
    MapContext& map = *MapContext::Instance();
    const float scale = map.CurrentZoomScale();
    // Zoom takes a difference, so the current scale is subtracted from the target. The target is
    // the next multiple of 0.5 above the current scale: 1.0 gives floor(3.0) * 0.5 = 1.5, and 1.2
    // left by a pinch gives floor(3.4) * 0.5 = 1.5 too.
    map.Zoom(std::floor((scale + 0.5f) * 2) * 0.5f - scale, engine::ui::TouchRouter::LastPosition);
}
