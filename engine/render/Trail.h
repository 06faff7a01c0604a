#pragma once

#include <deque>

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// Where a trail was at a moment.
struct TrailPoint {
    Vec3 Position{0};
    Vec3 Position2{0};  // the other edge, for trails that record both; zero for a ribbon that turns towards the camera
    Vec3 Forward{0};
    int PointNumber = 0;
    float Age = 0;
    float Distance = 0;  // from the trail's start
};

// A ribbon that an object leaves behind while it emits. Each time it begins anew, an own trail starts; older ones fade.
class Trail : public Renderer {
public:
    bool Emit = false;
    float Lifetime = 1;        // seconds that a point stays
    float MinDistance = 0.1f;  // that the object has to move before a point is added
    float Width = 10;
    int MostPoints = 150;
    Curve SizeOverLife;  // times half the width; it stays without keys
    Gradient ColorOverLife;
    float TextureLength = 0;  // units along the trail that one picture covers; 0 stretches it over the whole
    bool IsPaused = false;    // its points do not age

    bool HasActiveTrail() const { return _isEmitting; }
    const std::deque<TrailPoint>& ActivePoints() const;
    void Clear();

    Bounds LocalBounds() const override;
    Bounds WorldBounds() const override { return _box; }
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(Trail)

protected:
    virtual void OnStartEmit() {}
    virtual void OnNewPoint(TrailPoint&) {}
    // Adds points as the object moves; classes of their own may do it otherwise.
    virtual void Record();
    void AddPoint(TrailPoint point);  // to the active trail; number and distance follow from the last one
    void UpdatePoints(float delta);   // starts and ends trails by `Emit` and lets their points age

    void AddParts(const Camera& camera, DrawList& list) override;

private:
    void AddRibbon(const std::deque<TrailPoint>& points, const Vec3& toCamera);

    std::deque<std::deque<TrailPoint>> _trails;  // the newest last
    bool _isEmitting = false;
    Bounds _box;
    Mesh _mesh;
};
}
