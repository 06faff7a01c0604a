#pragma once

#include <array>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "map/indicators/IndicatorKinds.h"
#include "uikit/ListObjectPool.h"

namespace ChatData {
struct ChatStruct;
}
namespace Player {
struct PlayerInfo;
}
class AreaEffectIndicator;
class BalloonContainer;
class FadeOutLabel;
class IndicatorLabel;
class MapContext;
class ToDoCollection;
enum class AnnounceType;
struct SpriteData;

// The markers on the map, of every kind that has a template below this object, with what is attached to them.
//
//   if (auto* icon = MapIndicators::GetOrAdd<MapIconIndicator>("myhome", IndicatorType::MyHome)) ...
class MapIndicators : public KSingleton<MapIndicators> {
public:
    using IndicatorType = Logic::Map::IndicatorType;
    using HideFlag = MapIndicator::HideFlag;

    engine::Signal<MapIndicator&> IndicatorClicked;  // on the world map
    // It goes, and may serve for something else at once: whoever keeps a marker lets go of it now.
    engine::Signal<const MapIndicator&> Released;

    // Null where there is no map. An own tile serves as the id of what stands there.
    template <class T>
    static T* GetOrAdd(const std::string& id, IndicatorType type) {
        return HasInstance() ? dynamic_cast<T*>(Instance()->GetOrAddIndicator(typeid(T), id, type)) : nullptr;
    }
    template <class T>
    static T* GetOrAdd(const Point2& tile, IndicatorType type) {
        return GetOrAdd<T>(tile.ToString(), type);
    }
    static MapIndicator* Get(const std::string& id, IndicatorType type);
    static void Remove(const std::string& id, IndicatorType type);
    static void Remove(IndicatorType type);
    std::vector<MapIndicator*> Indicators(IndicatorType type) const;
    bool HasOneOrMoreWarpHoles() const { return !Indicators(IndicatorType::Warphole).empty(); }

    void Hide(IndicatorType type, bool hide);  // also those that are still to come
    void HideTypesClear();

    void AddAreaEffectIndicator(MapIndicator& indicator, const engine::Color& color, float radius, float validRadius,
                                bool fixedScale);
    void RemoveAreaEffectIndicator(const MapIndicator& indicator);
    void AddIndicatorLabel(MapIndicator& indicator, const SpriteData& icon, std::string_view text);
    void ClearIndicatorLabels();
    void HideToolTipLabel();
    void AddAnnounceBalloon(AnnounceType type, const engine::Vec2& tile, const Player::PlayerInfo& player);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MapIndicators)

protected:
    void OnAwake() override;

private:
    using Pool = ListObjectPool<MapIndicator>;

    Pool* PoolOf(const std::type_info& kind);
    MapIndicator* GetOrAddIndicator(const std::type_info& kind, const std::string& id, IndicatorType type);
    void Release(MapIndicator& indicator);
    template <class Matches>
    void RemoveWhere(Matches matches);

    void UpdateIndicators(const engine::Vec2& player);
    void MakeRoom(const MapContext& map);
    void UpdateZoom();
    void OnAttached();
    void BroadcastRefresh(MapIndicator::Refresh reason);
    void OnClick();
    void ParseAnnouncePosition(const ChatData::ChatStruct& chat);
    void ShowMissions(const ToDoCollection& collection, bool isAdded);

    engine::Ref<AreaEffectIndicator> _areaEffectIndicator;
    engine::Ref<IndicatorLabel> _indicatorLabel;
    engine::Ref<FadeOutLabel> _fadeOutTooltipLabel;
    engine::Ref<BalloonContainer> _balloonContainer;

    std::vector<std::unique_ptr<Pool>> _pools;
    std::vector<engine::Ref<MapIndicator>> _indicators;
    ListObjectPool<AreaEffectIndicator> _areaEffectIndicators;
    ListObjectPool<IndicatorLabel> _indicatorLabels;
    std::array<bool, static_cast<std::size_t>(IndicatorType::Count)> _hideTypes{};
};
