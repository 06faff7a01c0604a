#pragma once

#include <memory>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
class Polyline;
}

// The lines that a player draws on the world. They fade after a while.
class WorldLineRenderer : public engine::Component {
public:
    void AddLineSegment();                            // begins a new stroke
    void AddLinePoint(const engine::Vec3& position);  // in the scene
    bool IsDrawing() const { return !_lineSegmentList.empty(); }

    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(WorldLineRenderer)

private:
    struct LineSegment {
        engine::Ref<engine::Polyline> Line;
        float BeginTime = 0;
    };
    static void Remove(const LineSegment& segment);

    std::vector<LineSegment> _lineSegmentList;  // oldest first
    float _fadeTime = 2;                        // seconds
    float _fadeBeginTime = 10;
    int _maxPointCount = 100;  // of a segment, which has less than that
    float _width = 4;
    std::shared_ptr<engine::Material> _lineMaterial;
    engine::Vec3 _prevAddedLineWorldPos{0};
};
