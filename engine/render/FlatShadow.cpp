/*
 * Builds the matrix that presses things flat along the light, gives it to shaders through the
 * global values and widens boxes by their shadows. Set changes `current` and the global values
 * together; until then `current` is the shadow of Noon, which SharedMaterial publishes if no
 * matrix is set.
 */
#include "engine/render/FlatShadow.h"

#include <glm/geometric.hpp>

#include "engine/render/Material.h"

namespace engine::FlatShadow {

namespace {
const Property ProjectionMatrix("_projectionMatrix");
const Property PlaneNormal("_planeNormal");
const Vec3 Noon(0.46f, -1, -0.40f);  // to the right of the usual view, 0.6 of the height long

glm::mat4 current = Projection(Noon);
}

glm::mat4 Projection(const Vec3& light, const Vec3& up) {
    const Vec3 along = glm::normalize(light), normal = -glm::normalize(up);
    const float steepness = glm::dot(along, normal);
    glm::mat4 projection(0);
    // Light along (1, -1, 0) takes the point (0, 2, 0) to (2, 0, 0) after division by w. Light
    // parallel to the plane makes w zero.
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row)
            projection[column][row] = (row == column ? steepness : 0) - along[row] * normal[column];
    projection[3][3] = steepness;
    return projection;
}

void Set(const Vec3& light, const Vec3& up) {
    current = Projection(light, up);
    GlobalValues().Set(ProjectionMatrix, current);
    GlobalValues().Set(PlaneNormal, up);
}

const std::shared_ptr<Material>& SharedMaterial() {
    static const auto material = [] {
        if (!GlobalValues().ValueOf(ProjectionMatrix))
            Set(Noon);
        return std::make_shared<Material>("Shadow/Flat");
    }();
    return material;
}

Bounds WithShadow(const Bounds& box) {
    Bounds both = box;
    // Above level ground the upper corners throw furthest, and shadows of the lower ones fall in
    // between.
    for (int corner = 0; corner < 4; ++corner) {
        const Vec4 top(corner & 1 ? box.Max.x : box.Min.x, box.Max.y, corner & 2 ? box.Max.z : box.Min.z, 1);
        const Vec4 fallen = current * top;
        both.Include(Vec3(fallen) / fallen.w);
    }
    return both;
}
}
