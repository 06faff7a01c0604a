/*
 * Takes a pin from a line of chat to an open map with the sharer's balloon on it. Two answers have
 * to come in first: the map, which SharedMapContext reports with InitFinished, and then the
 * sharer's player info. The window opens only after both, so a failed request leaves it as it was.
 * While it is open, gestures of panning and zooming are passed on to the context.
 */
#include "map/shared/SharedMapGroup.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRoot.h"
#include "input/InputSystem.h"
#include "map/WorldMapGroup.h"
#include "map/WorldMapScaleInfo.h"
#include "map/indicators/AnnounceBalloon.h"
#include "map/shared/SharedMapContext.h"
#include "player/PlayerInfo.h"
#include "social/ChatData.h"
#include "social/PlayerInfoManager.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(SharedMapGroup, UIBase, FIELDS(_sharedMapContext, _regionName, _scaleInfo), CALLS())

void SharedMapGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    // Has to be in place before a map is asked for: for an island already loaded, InitFinished
    // fires within InitTerrain itself.
    _sharedMapContext->InitFinished.Add(*this, &SharedMapGroup::SharedMapContextInitFinished);
    _sharedMapContext->ZoomChanged.Add(*this, &SharedMapGroup::RefreshScaleInfo);
    // Gestures are listened to only between opening and closing, so that a closed map does not
    // take them.
    OnOpenSucceed.Add(*this, &SharedMapGroup::Listen);
    OnCloseSucceed.Add(*this, [this] {
        InputSystem::Instance().Off(InputCommand::GesturePanning, *this);
        InputSystem::Instance().Off(InputCommand::GestureZoom, *this);
    });
}

void SharedMapGroup::OpenSharedPoint(const ChatData::ChatStruct& chat) {
    const auto open = [&chat](const auto& pin) {
        const Vec2 tile = pin.Tile.ToVector2();
        auto* worldMap = UIManager::FindScript<WorldMapGroup>();
        auto* sharedMap = UIManager::FindScript<SharedMapGroup>();
        // Without a world map, even a pin on the player's own island goes to the shared map. If
        // neither is found, nothing happens.
        if (pin.RegionId == Session::Region.Id && worldMap)
            worldMap->OpenForAnnounceBalloon(AnnounceType::SharePinPoint, tile, chat.EntityId);
        else if (sharedMap)
            sharedMap->Open(pin.RegionId, pin.RegionName, chat.EntityId, tile);
    };
    if (const auto* pin = chat.As<Messages::RadioPin>())
        open(*pin);
    else if (const auto* told = chat.As<Messages::RadioPinWithText>())
        open(*told);
}

void SharedMapGroup::Open(const std::string& regionId, std::string_view regionName, const std::string& entityId,
                          const Vec2& pin) {
    _entityId = entityId;
    _regionName->SetText(regionName);
    _sharedMapContext->InitTerrain(regionId, pin);
}

void SharedMapGroup::SharedMapContextInitFinished() {
    PlayerInfoManager::RequestPlayerInfo(
        _entityId, [self = engine::Ref(this), pin = _sharedMapContext->FocusPoint()](const Player::PlayerInfo& info) {
            // The answer may come after this window is gone, or after Open has been called for
            // another sharer.
            if (!self || !info.Valid || info.EntityId != self->_entityId)
                return;
            SharedMapContext& map = *self->_sharedMapContext;
            map.SetPinPoint(info, pin);
            // A new map may have another size without any change of zoom, so ZoomChanged cannot be
            // relied on here.
            self->RefreshScaleInfo();
            self->Open();
            // Minus its place brings the pin to the middle. InitTerrain has put it within the
            // range, so the clamp leaves it there.
            map.SetOffset(-map.TileToMapPosition(pin));
        });
}

void SharedMapGroup::Listen() {
    auto& input = InputSystem::Instance();
    input.On(InputCommand::GesturePanning, *this,
             [this](const InputCommandMessage& message) { OnGesturePanningProcess(message); });
    input.On(InputCommand::GestureZoom, *this,
             [this](const InputCommandMessage& message) { OnGestureZoomProcess(message); });
}

void SharedMapGroup::RefreshScaleInfo() {
    constexpr float UnitsPerMeter = 100;
    const auto meters = static_cast<float>(_sharedMapContext->MapSize() * TerrainA6::SingleTileSize) / UnitsPerMeter;
    // Metres for one unit of the map at zoom 1: an island 2560 metres wide gives 2560 / 1280 = 2.
    // The zoom is handed over apart from it.
    _scaleInfo->Refresh(_sharedMapContext->ZoomScale(), meters / SharedMapContext::MapUISize);
}

void SharedMapGroup::OnGesturePanningProcess(const InputCommandMessage& message) {
    const float unitsPerPixel = UIManager::Instance()->UIRoot()->PixelSizeAdjustment();
    // The gesture is in pixels, the offset in UI units. At 0.5 units per pixel, a drag of 40
    // pixels moves the map by 20.
    _sharedMapContext->SetOffset(_sharedMapContext->Offset() + Vec2(message.GestureVector) * unitsPerPixel);
    InputSystem::Instance().Gesture().NotifyGestureProcessed();
}

void SharedMapGroup::OnGestureZoomProcess(const InputCommandMessage& message) {
    // z holds the relative change of zoom, x and y its centre in pixels: z = 0.5 takes zoom 1 to
    // 1.5.
    _sharedMapContext->Zoom(message.GestureVector.z, Vec2(message.GestureVector));
    InputSystem::Instance().Gesture().NotifyGestureProcessed();
    InputSystem::Instance().StopPropagation();
}
