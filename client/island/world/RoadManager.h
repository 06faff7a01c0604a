#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Rect.h"

namespace engine {
class Material;
}
class RoadGrid;
struct Point2;
struct RoadTile;

// How roads look, and where there are any.
class RoadManager : public KSingleton<RoadManager> {
public:
    struct KeyRectStruct {
        std::string Key;  // the name of a kind of road
        engine::Rect Rect;
        REFLECTED
    };

    // Of the world; null and false where no chunk is.
    static RoadTile* GetRoad(const Point2& worldTile);
    static bool HasRoad(const Point2& worldTile) { return GetRoad(worldTile); }

    static void ForceUpdateRoads();  // where they bend, in all chunks around the player

    engine::Rect GetRoadRect(std::string_view sprite) const;  // of the surface, in the material's texture
    engine::Rect GetMaskingRect(int linkCount) const;         // of the outline, in its mask

    int CurveLineCount() const { return _curveLineCount; }
    float RoadWidth() const { return _roadWidth; }
    float PivotRatio() const { return _pivotRatio; }
    float RandomOffset() const { return _randomOffset; }
    bool IsTileRoad() const { return _isTileRoad; }
    const std::shared_ptr<engine::Material>& Material() const { return _material; }

    REFLECTED_COMPONENT(RoadManager)

private:
    int _curveLineCount = 1;     // pieces of half a link
    float _roadWidth = 180;      // in units
    float _pivotRatio = 0.3f;    // how far bends and ends move, in tiles
    float _randomOffset = 0.1f;  // likewise
    bool _isTileRoad = false;    // squares that don't join
    std::shared_ptr<engine::Material> _material;
    std::vector<KeyRectStruct> _spriteUvs;
    std::vector<engine::Rect> _linkUvs;  // for roads without links, for ends, and for all others
};
