#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "core/KSingleton.h"
#include "map/indicators/MapIndicator.h"
#include "uikit/ListObjectPool.h"

// The markers on the map, of every kind that has a template below this object.
//
//   if (auto* icon = MapIndicators::GetOrAdd<MapIconIndicator>("myhome", IndicatorType::MyHome)) ...
class MapIndicators : public KSingleton<MapIndicators> {
public:
    using IndicatorType = Logic::Map::IndicatorType;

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

    std::vector<std::unique_ptr<Pool>> _pools;
    std::vector<engine::Ref<MapIndicator>> _indicators;
};
