#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// A line of even width through points of the world, turned towards the camera, with its joints closed.
class Polyline : public Renderer {
public:
    // The points may be shared with whoever draws the line, and grow at any time.
    std::shared_ptr<std::vector<Vec3>> Points = std::make_shared<std::vector<Vec3>>();
    float Width = 4;
    engine::Color Color;
    float TextureLength = 0;  // units that one picture covers; 0 stretches it over the whole line

    Bounds LocalBounds() const override;
    Bounds WorldBounds() const override;

    REFLECTED_COMPONENT(Polyline)

protected:
    void AddParts(const Camera& camera, DrawList& list) override;

private:
    Mesh _mesh;
};
}
